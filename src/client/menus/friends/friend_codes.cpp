/*
 * Groups full usernames by the name without its friend code, so a code is shown only where
 * different added usernames share a name.
 */
#include "client/menus/friends/friend_codes.h"

#include "client/online/account/account.h"

namespace client::menus {

void FriendCodes::Add(const std::string& username) { usernames[online::StripFriendCode(username)].insert(username); }

std::string FriendCodes::Of(const std::string& username) const {
  const std::string name = online::StripFriendCode(username);
  const auto known = usernames.find(name);
  // After "Ada+1001" and "Ada+2002", the set under "Ada" has two entries, so substr(3) gives
  // "+1001". Adding the same username twice leaves one entry, and no code is shown.
  return known != usernames.end() && known->second.size() > 1 ? username.substr(name.size()) : "";
}

}  // namespace client::menus
