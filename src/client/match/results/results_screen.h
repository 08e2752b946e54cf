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

// The table of the results, whose rows come one by one, and the mood of the screen around it.
class GameResultsPromptBehaviour final : public PromptBehaviour<GameResultsPrompt> {
 public:
  // Each has a SubscriptionProvider at its top. Those who have won or lost together share a row.
  TemplatePtr winnerEntry, loserEntry, coopWinnerEntry, coopLoserEntry;
  // With a ReachedGoal; with a label for how the match has ended.
  TemplatePtr goalEntry, victoryEntry, defeatEntry;
  Ref<SceneObject> entriesAnchor;
  float secondsBetweenRows = 0.25f;
  // One of the two is switched on.
  Ref<SceneObject> victory, defeat;
  Ref<AttributeActionLog> actionLog;
  // Its parent comes after the rows, if there are any.
  Ref<Label> achievements;

  // The log takes the place of the table, and gives it back.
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

// In the backdrop: how the match has ended.
class GameResultsBackdrop final : public PromptBehaviour<GameResultsPrompt> {
 public:
  Ref<SceneObject> victory, defeat;
  SceneEvent<> onDefeat;

  RECORD(GameResultsBackdrop);

 private:
  void initialize() override;
};

// Those who have won together, or lost together. Each has the same place in all three lists.
struct CoopWinnerPlayerData : DataComponent {
  std::vector<BasicName> Names;
  std::vector<FactionData> Factions;
  std::vector<MatchResultsScoreData> ScoreData;
};

// Has an entry for each of them.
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

// A row's name and faction; and its score, or the sign of what the player has put in its place.
class MatchResultsScoreRenderer final : public Subscriber<MatchResultsScoreData> {
 public:
  Ref<Label> playerName, factionName, score;
  Ref<Image> sign;

  RECORD(MatchResultsScoreRenderer);

 private:
  void modelChanged() override;
};

}  // namespace client::match
