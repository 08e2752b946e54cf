#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/match/data/game_options_data.h"
#include "client/match/lessons/goals_panel.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt.h"
#include "engine/entities/game_log.h"
#include "foundation/commands/command.h"
#include "foundation/util/ordered_map.h"

namespace game {
struct GameResults;
struct GameResultsEntry;
}  // namespace game

namespace client::match {

// Who sat at the table: the winners first, those by points before those by dominance; then the higher score.
std::vector<GameResultsEntry> RankedSeats(const GameResults& results);

// How a match has ended. Its data has the title as a BasicName, and the FactionData of each winner, or else of the
// best.
class GameResultsPrompt final : public DismissablePrompt, public IVignetteScenePrompt {
 public:
  // `viewers` are the persons at this device.
  GameResultsPrompt(const GameResults& results, std::shared_ptr<const GameOptionsData> options,
                    const std::vector<AccountID>& viewers);

  std::string SceneName() const override { return "3dMenu_GameResults"; }
  std::string CameraAnimName() const override { return "GameResultsPrompt"; }

  // One for each player, with a BasicName, FactionData, VFXTagsTemplateLookupData, MatchResultsScoreData and
  // IDComponent<AccountID>, in the order of RankedSeats().
  std::vector<DataCompositionPtr> PlayerData;
  // Those of them who have won or lost together; none where each has played alone.
  std::vector<DataCompositionPtr> Team;
  const std::vector<SerializedGameLog> ActionLog;
  const std::shared_ptr<const GameOptionsData> GameOptions;
  // Of a lesson, which is won by them and not by points.
  std::vector<ObjectiveData> Goals;
  // What no points tell: how it was won, or what was missing; and of a challenge that was won, what is open now.
  std::string Ending;
  // Persons have played here, and none of them has won.
  bool Lost = false;
  // The names of those that this match has completed.
  std::vector<std::string> Achievements;
};

// Ends a match: deletes its saved game, records what the person has achieved, and changes from the playmat to the
// results. From there the menus take over. It completes at once, and what it has begun goes on. For a player who is
// leaving already it does nothing.
//
// It also shows the stored results of an online match, where there is no playmat. What such a match counts for is up to
// EndedMatches.
class GameResultsCommand final : public Command {
 public:
  // As the rules tell it last of all.
  explicit GameResultsCommand(std::shared_ptr<const GameResults> message) : message(std::move(message)) {}
  // With the options of a match that isn't on the playmat, where another one may be.
  GameResultsCommand(std::shared_ptr<const GameResults> message, OrderedMap<std::string, std::string> options)
      : message(std::move(message)), storedOptions(std::move(options)) {}

 private:
  Steps<Wait> execute() override;

  const std::shared_ptr<const GameResults> message;
  const std::optional<OrderedMap<std::string, std::string>> storedOptions;
};

}  // namespace client::match
