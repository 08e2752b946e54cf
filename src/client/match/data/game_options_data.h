#pragma once

#include <string>

#include "client/core/data/data_composition.h"
#include "client/match/match.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"

namespace game {
class KavonMatchInitData;
}

namespace client::match {

// What kind of match it is. For the running match, this is in KavonMatchHub::MatchData().
class GameOptionsData : public DataComponent {
 public:
  // For a match that the game service describes.
  explicit GameOptionsData(OrderedMap<std::string, std::string> options);
  // For a match on this device.
  explicit GameOptionsData(const KavonMatchInitData& settings);

  const OrderedMap<std::string, std::string> Options;
  const std::string MatchType;  // empty when it isn't known
  const bool IsCoop;
  const MapLayout MapType;
  const std::string Category;  // the category of the match's preset, such as "challenge.north"
  // The local player has given up.
  bool Resigned = false;

  bool IsTutorial() const { return MatchType == "Tutorial" || MatchType == "AdvancedTutorial"; }
  bool IsChallenge() const { return MatchType == "Challenge"; }
  bool IsSolo() const { return MatchType == "Solo"; }
  bool IsPassAndPlay() const { return MatchType == "PassAndPlay"; }
  bool IsLive() const { return MatchType == "Live"; }
  bool IsCasual() const { return MatchType == "Casual"; }
  bool IsFriend() const { return MatchType == "Friend"; }
  // Returns false for a match that runs on a game service, even if its MatchType is "Solo", for example.
  bool IsOfflineMatch() const { return runsHere && (IsTutorial() || IsChallenge() || IsPassAndPlay() || IsSolo()); }

  // Returns whether the match is saved in a file on this device.
  bool ShouldCreateSave() const;
  // Returns whether the match can be left and continued later.
  bool MaySaveAndExit() const { return ShouldCreateSave() || !(IsOfflineMatch() || IsLive()); }

 private:
  const bool runsHere = false;
};

}  // namespace client::match
