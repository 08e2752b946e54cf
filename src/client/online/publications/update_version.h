#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "client/online/online.h"
#include "foundation/json/class_info.h"

namespace client::online {

// A version of the client. The JSON document about the newest version has all of these members.
struct UpdateVersionInfo {
  int majorVersion = 0;
  int minorVersion = 0;
  int hotfixVersion = 0;
  // The page from which this version can be downloaded.
  std::string upgradeURL;
  // If this is true, older versions can no longer be used.
  bool forceClose = false;

  // Reads the first three numbers of a text like "1.28.0.1373". Returns nullopt for a text without them.
  static std::optional<UpdateVersionInfo> FromString(std::string_view text);

  bool IsNewerThan(const UpdateVersionInfo& other) const;
  std::string ToVersionString() const;

  RECORD(UpdateVersionInfo);
};

}  // namespace client::online
