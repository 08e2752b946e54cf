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

// Returns the players in the order of their ranks. Winners come first, those by points before those by dominance. Apart
// from that, the higher score comes first.
std::vector<GameResultsEntry> RankedSeats(const GameResults& results);

// Shows how a match has ended. PromptData has the title as a BasicName, and the FactionData of each winner or, if
// nobody has won, of the best player.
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
  // The entries of PlayerData whose players have won or lost together. Empty if each has played alone.
  std::vector<DataCompositionPtr> Team;
  const std::vector<SerializedGameLog> ActionLog;
  const std::shared_ptr<const GameOptionsData> GameOptions;
  // The goals of a lesson, which is won by them and not by points.
  std::vector<ObjectiveData> Goals;
  // Says what the points don't: how the match was won, or what was missing. After a challenge was won, it says which
  // one, and what this has unlocked.
  std::string Ending;
  // Whether persons have played at this device, and none of them has won.
  bool Lost = false;
  // The names of the achievements that this match has completed.
  std::vector<std::string> Achievements;
};

// Ends a match: deletes its saved game, records what the person has achieved, and changes from the playmat to the
// results. When the results are closed, the menus take over. The command itself ends before that. It does nothing if
// the player is already leaving the match.
//
// The command can also show the stored results of an online match that isn't on the playmat. It never records the
// achievements in an online match, because EndedMatches does so.
class GameResultsCommand final : public Command {
 public:
  // For the match on the playmat. `message` is the last one that the rules send.
  explicit GameResultsCommand(std::shared_ptr<const GameResults> message) : message(std::move(message)) {}
  // For a match that isn't on the playmat, with its `options`. Another match may be on the playmat now.
  GameResultsCommand(std::shared_ptr<const GameResults> message, OrderedMap<std::string, std::string> options)
      : message(std::move(message)), storedOptions(std::move(options)) {}

 private:
  Steps<Wait> execute() override;

  const std::shared_ptr<const GameResults> message;
  const std::optional<OrderedMap<std::string, std::string>> storedOptions;
};

}  // namespace client::match
