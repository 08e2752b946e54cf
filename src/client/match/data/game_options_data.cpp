/*
 * Describes a match, either from option texts or from the settings of a match on this device. The
 * first constructor parses the texts and uses defaults for what is missing. The second takes over
 * values that already have their types and sets `runsHere`, without which no match counts as
 * offline or gets a save file.
 */
#include "client/match/data/game_options_data.h"

#include <string_view>
#include <utility>

#include "client/shell/settings/prefs.h"
#include "foundation/util/text.h"
#include "game/setup/match_init_data.h"

namespace client::match {
namespace {

// `otherwise` only replaces a missing key; a key with an empty value returns the empty text.
std::string optionOr(const OrderedMap<std::string, std::string>& options, std::string_view key, const char* otherwise) {
  const std::string* value = options.Find(key);
  return value ? *value : otherwise;
}

// Ignores letter case, because a service may write the name differently.
MapLayout mapNamed(std::string_view name) {
  for (const MapLayout map : EnumUtil::Values<MapLayout>())
    if (map != MapLayout::Invalid && LowerCase(EnumUtil::ToString(map)) == LowerCase(name)) return map;
  // Also the result for an empty name and for "Invalid", which the loop skips.
  return MapLayout::Fall;
}

// Any other text counts as true, such as "True" or "1".
bool isNotFalse(const std::string& text) { return text != "False" && text != "false"; }

}  // namespace

// The class declares Options first, so it is initialized first. The other members must read it and
// not the parameter, which has been moved from by then.
GameOptionsData::GameOptionsData(OrderedMap<std::string, std::string> options)
    : Options(std::move(options)),
      MatchType(optionOr(Options, "matchType", "")),
      IsCoop(isNotFalse(optionOr(Options, "CooperativeMode", "False"))),
      MapType(mapNamed(optionOr(Options, "ChosenMap", ""))) {}

GameOptionsData::GameOptionsData(const KavonMatchInitData& settings)
    : Options(settings.options),
      // If a match without a scenario is continued, its type is only known from the options.
      MatchType(settings.gameType.empty() ? optionOr(Options, "matchType", "") : settings.gameType),
      IsCoop(settings.CooperativeMode()),
      MapType(settings.chosenMap),
      Category(settings.category),
      runsHere(true) {}

bool GameOptionsData::ShouldCreateSave() const { return IsOfflineMatch() && !Prefs().DemoBuild.Get(); }

}  // namespace client::match
