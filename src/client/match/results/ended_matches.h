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

// A match at the game service that is over. It counts once, and its user is told once how it has ended.
struct EndedMatch {
  GameID game;
  std::string results;  // the message as JSON text, until both are done
  OrderedMap<std::string, std::string> options;
  bool hasCounted = false, isAcknowledged = false;
  std::vector<std::string> achievements;  // the names of those that it has completed

  RECORD(EndedMatch);
};

// The service that sees to both. Either may take until after the program's next start, so the last matches are kept
// with the account.
class EndedMatches final : public Component {
 public:
  static EndedMatches& Find();

  // The match on the playmat is over, though its last moves may yet be shown for a while. It counts at once.
  void RecordEndAtTable(const GameResults& results);
  // The user was away when the match ended. It counts when it is off their list, unless another device has done that
  // before.
  void RecordEndElsewhere(const GameResults& results, OrderedMap<std::string, std::string> options,
                          std::shared_ptr<const ResignCasualGame> dismissing);

  // The user has seen how it ended, or doesn't want to.
  void MarkAcknowledged(GameID game);
  // Another match has taken them away from how this one ended.
  void MarkUnacknowledged(const GameResults& results);
  // A match of which the user has yet to be told; or none.
  const EndedMatch* NextUnacknowledged() const;
  // Whether the match is seen to. And whether all is done, as far as the user is concerned.
  bool IsKnown(GameID game) const;
  bool IsAcknowledged(GameID game) const;
  // The names of those that a match has completed, as soon as it has counted.
  std::vector<std::string> AchievementsOf(GameID game) const;

  RECORD(EndedMatches);

 private:
  void onUpdate() override;
  EndedMatch* find(GameID game);
  EndedMatch& add(const GameResults& results, OrderedMap<std::string, std::string> options);
  void count(EndedMatch& match);
  Steps<Wait> countInTheMenus(GameID game, std::shared_ptr<const ResignCasualGame> dismissing);
  void store();

  AccountID owner;  // whose matches these are
  std::vector<EndedMatch> matches;
};

}  // namespace client::match
