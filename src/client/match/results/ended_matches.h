#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "runtime/component.h"

namespace game {
struct GameResults;
}

namespace client::match {

class ResignCasualGame;

// A match at the game service that is over. Its achievements must be recorded once, and the user must be told once how
// it has ended.
struct EndedMatch {
  GameID game;
  std::string results;  // the GameResults as JSON text; empty once they aren't needed any more
  OrderedMap<std::string, std::string> options;
  bool hasCounted = false, isAcknowledged = false;
  std::vector<std::string> achievements;  // the names of those that the match has completed

  RECORD(EndedMatch);
};

// The service that records the user's achievements and points for the scoreboard when an online match has ended. It
// also knows which matches the user has yet to be told about. The last matches are stored with the account, because the
// program may end before all this is done.
class EndedMatches final : public Component {
 public:
  static EndedMatches& Find();

  // Call this when the match on the playmat is over, even if its last moves have yet to be shown. Records the
  // achievements and points at once.
  void RecordEndAtTable(const GameResults& results);
  // Call this for a match that has ended while the user was away. `dismissing` is the request that removes the match
  // from the user's list. The achievements and points are recorded after this request. But if another device had
  // already removed the match from the list, that device has recorded them, so this one doesn't. If `dismissing` is
  // nullptr, they are always recorded.
  void RecordEndElsewhere(const GameResults& results, OrderedMap<std::string, std::string> options,
                          std::shared_ptr<const ResignCasualGame> dismissing);

  // Call this when the user has seen how the match ended, or doesn't want to see it.
  void MarkAcknowledged(GameID game);
  // Call this when another match has interrupted the user while they were looking at the results of this one.
  void MarkUnacknowledged(const GameResults& results);
  // Returns a match whose end the user hasn't acknowledged yet, or nullptr.
  const EndedMatch* NextUnacknowledged() const;
  // Returns whether the end of the match has been recorded.
  bool IsKnown(GameID game) const;
  // Returns whether the user has seen how the match ended, or doesn't want to see it.
  bool IsAcknowledged(GameID game) const;
  // Returns the names of the achievements that the user has completed in a match. Empty until they are recorded.
  std::vector<std::string> AchievementsOf(GameID game) const;

  RECORD(EndedMatches);

 private:
  void onUpdate() override;
  EndedMatch* find(GameID game);
  EndedMatch& add(const GameResults& results, OrderedMap<std::string, std::string> options);
  void count(EndedMatch& match);
  Steps<Wait> countInTheMenus(GameID game, std::shared_ptr<const ResignCasualGame> dismissing);
  void store();

  AccountID owner;  // the account to which the matches belong
  std::vector<EndedMatch> matches;
};

}  // namespace client::match
