#pragma once

#include <vector>

#include "client/core/data/subscriber.h"
#include "client/core/data/text_data.h"
#include "client/match/data/piece_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/log/action_log.h"
#include "client/match/results/game_results.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

namespace client::match {

// Shows the results in a table whose rows come one by one, with the title and the sound of victory or defeat.
class GameResultsPromptBehaviour final : public PromptBehaviour<GameResultsPrompt> {
 public:
  // Rows for players, each with a SubscriptionProvider for its data at its top. Players who have won or lost together
  // share a row.
  TemplatePtr winnerEntry, loserEntry, coopWinnerEntry, coopLoserEntry;
  // Other rows. `goalEntry`, for a lesson's goals, needs a ReachedGoal, the others a label for how the match has ended.
  TemplatePtr goalEntry, victoryEntry, defeatEntry;
  Ref<SceneObject> entriesAnchor;
  float secondsBetweenRows = 0.25f;
  // Only one of the two is active.
  Ref<SceneObject> victory, defeat;
  Ref<AttributeActionLog> actionLog;
  // Lists the achievements that the match has completed. If there are any, the label's parent is shown after the last
  // row of the table.
  Ref<Label> achievements;

  // Switches between the results and the match's log.
  void Event_ToggleLog();

  RECORD(GameResultsPromptBehaviour);

 private:
  void initialize() override;
  Steps<Wait> reveal();
  Steps<Wait> revealPlayers();
};

// The players' figures in a row: the winners in the middle, the others on both sides of them.
class GameResultsScenePromptBehaviour final : public PromptBehaviour<GameResultsPrompt> {
 public:
  TemplatePtr winnerFigure, loserFigure;

  RECORD(GameResultsScenePromptBehaviour);

 private:
  void initialize() override;
};

// Shows in the backdrop how the match has ended.
class GameResultsBackdrop final : public PromptBehaviour<GameResultsPrompt> {
 public:
  Ref<SceneObject> victory, defeat;
  SceneEvent<> onDefeat;

  RECORD(GameResultsBackdrop);

 private:
  void initialize() override;
};

// Players who have won or lost together. Each has the same place in all three lists.
struct CoopWinnerPlayerData : DataComponent {
  std::vector<BasicName> Names;
  std::vector<FactionData> Factions;
  std::vector<MatchResultsScoreData> ScoreData;
};

// Shows an entry for each member of a team.
class CoopMatchResultsDataRenderer final : public Subscriber<CoopWinnerPlayerData> {
 public:
  TemplatePtr member;

  RECORD(CoopMatchResultsDataRenderer);

 private:
  void modelChanged() override;
};

// A goal of a lesson, and how far it was reached.
class ReachedGoal final : public Component {
 public:
  Ref<Label> text, count;
  Ref<SceneObject> done;

  void Show(const ObjectiveData& goal);

  RECORD(ReachedGoal);
};

// Shows a player's name and faction and, as the result, the score or the sign of a coalition or a dominance card.
class MatchResultsScoreRenderer final : public Subscriber<MatchResultsScoreData> {
 public:
  Ref<Label> playerName, factionName, score;
  Ref<Image> sign;

  RECORD(MatchResultsScoreRenderer);

 private:
  void modelChanged() override;
};

}  // namespace client::match
