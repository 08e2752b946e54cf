#pragma once

#include <map>
#include <set>
#include <string>

namespace client::menus {

// Tells those apart who have the same name.
class FriendCodes {
 public:
  // The names as others have to write them: "Ada+1001".
  void Add(const std::string& username);
  // What has to follow the bare name: "+1001" where somebody else has that name as well, and else nothing.
  std::string Of(const std::string& username) const;

 private:
  std::map<std::string, std::set<std::string>> usernames;  // by their bare names
};

}  // namespace client::menus
