#pragma once

#include <map>
#include <set>
#include <string>

namespace client::menus {

// Tells players apart who have the same name.
class FriendCodes {
 public:
  // Adds a name with its friend code, such as "Ada+1001".
  void Add(const std::string& username);
  // Returns the friend code, such as "+1001", if another added name differs from this one only in its code. Otherwise
  // returns an empty text.
  std::string Of(const std::string& username) const;

 private:
  std::map<std::string, std::set<std::string>> usernames;  // by their names without friend codes
};

}  // namespace client::menus
