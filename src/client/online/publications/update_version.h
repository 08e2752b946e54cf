#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/online/online.h"
#include "foundation/json/class_info.h"

namespace client::online {

// A version of the client; with all its members, the document that names the newest one.
struct UpdateVersionInfo {
  int majorVersion = 0;
  int minorVersion = 0;
  int hotfixVersion = 0;
  // The page from which it can be had.
  std::string upgradeURL;
  // Older clients may not go on.
  bool forceClose = false;

  // From the first three numbers of "1.28.0.1373"; none for a text without them.
  static std::optional<UpdateVersionInfo> FromString(std::string_view text);

  bool IsNewerThan(const UpdateVersionInfo& other) const;
  std::string ToVersionString() const;

  RECORD(UpdateVersionInfo);
};

}  // namespace client::online
