/*
 * Reads, compares and prints versions of three numbers, and names their JSON members.
 */
#include "client/online/publications/update_version.h"

#include <fmt/format.h>

#include <tuple>

#include "foundation/json/json.h"
#include "foundation/util/text.h"

namespace client::online {

std::optional<UpdateVersionInfo> UpdateVersionInfo::FromString(std::string_view text) {
  const auto parts = Split(text, '.');
  // Further parts are ignored, so "1.28.0.1373" gives 1, 28 and 0, while "1.28" gives nullopt.
  if (parts.size() < 3) return std::nullopt;
  const auto first = TryParseNumber<int>(parts[0]);
  const auto second = TryParseNumber<int>(parts[1]);
  const auto third = TryParseNumber<int>(parts[2]);
  if (!first || !second || !third) return std::nullopt;
  return UpdateVersionInfo{*first, *second, *third};
}

bool UpdateVersionInfo::IsNewerThan(const UpdateVersionInfo& other) const {
  // Compares numbers, not text, and a later number matters when the earlier ones are equal: 1.28.0
  // is newer than 1.9.5, since 28 > 9. Equal versions give false.
  return std::tie(majorVersion, minorVersion, hotfixVersion) >
         std::tie(other.majorVersion, other.minorVersion, other.hotfixVersion);
}

std::string UpdateVersionInfo::ToVersionString() const {
  return fmt::format("{}.{}.{}", majorVersion, minorVersion, hotfixVersion);
}

DESCRIBE_RECORD(UpdateVersionInfo, void, MEMBER(majorVersion, "majorVersion"), MEMBER(minorVersion, "minorVersion"),
                MEMBER(hotfixVersion, "hotfixVersion"), MEMBER(upgradeURL, "upgradeURL"),
                MEMBER(forceClose, "forceClose"))

}  // namespace client::online
