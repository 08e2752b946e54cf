/*
 * Fills the results screen and the scene behind it from a GameResultsPrompt. Once the player sees
 * the prompt, reveal() adds rows one after another: the goals of a lesson or else the players,
 * then the ending, and at last the achievements. Each player's row is made from a template and
 * gets its data through a SubscriptionProvider, from which renderers such as
 * MatchResultsScoreRenderer take what they show. The prompt may still change while the rows
 * appear, so the loops that wait between rows go through copies of its lists.
 */
#include "client/match/results/results_screen.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/shell/settings/audio_controller.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/text/rich_text_localizer.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "platform/content/picture.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/rich_text.h"

namespace client::match {
namespace {

bool hasWon(const DataCompositionPtr& player) { return player->GetOne<MatchResultsScoreData>().DidWin; }

// The template must have a SubscriptionProvider on the object that Find() searches, or this throws
// after the object was made.
SceneObject& instantiateFor(const DataCompositionPtr& player, const TemplatePtr& look, SceneObject& parent) {
  SceneObject& made = look->Instantiate(&parent);
  OrThrow(made.Find<SubscriptionProvider>()).SetData(player);
  return made;
}

}  // namespace

void GameResultsPromptBehaviour::initialize() {
  victory->SetActive(!Prompt()->Lost);
  defeat->SetActive(Prompt()->Lost);
  // A lost lesson counts as completed all the same, so the title is friendlier.
  if (Prompt()->Lost && Prompt()->GameOptions->IsTutorial())
    OrThrow(defeat->FindBelow<RichTextLocalizer>()).SetLocKey("prompts.gameresults.tutoriallost");
  actionLog->Initialize(Prompt()->ActionLog);
  Start(reveal());
}

// Sound and rows wait until the prompt has been seen, so that none of them is missed behind the
// curtain.
Steps<Wait> GameResultsPromptBehaviour::reveal() {
  while (!Prompt()->TheySeenMe) co_yield NextFrame{};
  if (auto* audio = Finder::TryFind<VaskoAudioController>())
    audio->PlayOverMusic(Prompt()->Lost ? "Defeat" : "Victory");
  for (const ObjectiveData& goal : std::vector(Prompt()->Goals)) {
    co_yield RealSeconds{secondsBetweenRows};
    OrThrow(goalEntry->Instantiate(entriesAnchor.Get()).Find<ReachedGoal>()).Show(goal);
  }
  // A lesson with goals shows no players, because its points don't decide it.
  if (Prompt()->Goals.empty()) co_yield Each(revealPlayers());
  if (!Prompt()->Ending.empty()) {
    co_yield RealSeconds{secondsBetweenRows};
    // The ending follows `Lost`, not the row above it. A lost cooperative match has winning
    // opponents but still uses defeatEntry.
    const TemplatePtr& look = Prompt()->Lost ? defeatEntry : victoryEntry;
    OrThrow(look->Instantiate(entriesAnchor.Get()).FindBelow<Label>()).SetText(Prompt()->Ending);
  }
  // The achievements may be known only later, because it takes a moment to find out whether another device has already
  // counted the match.
  while (Prompt()->Achievements.empty()) co_yield NextFrame{};
  // If the match has completed no achievements, the loop above goes on waiting and this is never
  // reached. Steps that must always happen belong before that loop.
  achievements->SetText(L::LT("achievements.earned", {JoinString(Prompt()->Achievements, ", ")}));
  achievements->Object().Parent()->SetActive(true);
}

Steps<Wait> GameResultsPromptBehaviour::revealPlayers() {
  const std::vector<DataCompositionPtr> team = Prompt()->Team;
  for (const DataCompositionPtr& player : std::vector(Prompt()->PlayerData)) {
    // Members of the team are skipped here, since they share one row below. This works because
    // both lists hold the same pointers.
    if (std::ranges::count(team, player)) continue;
    co_yield RealSeconds{secondsBetweenRows};
    instantiateFor(player, hasWon(player) ? winnerEntry : loserEntry, *entriesAnchor);
  }
  if (team.empty()) co_return;
  co_yield RealSeconds{secondsBetweenRows};
  // The members win or lose together, so the first one speaks for all.
  const bool won = hasWon(team.front());
  CoopWinnerPlayerData together;
  for (const DataCompositionPtr& player : team) {
    together.Names.push_back(player->GetOne<BasicName>());
    together.Factions.push_back(player->GetOne<FactionData>());
    together.ScoreData.push_back(player->GetOne<MatchResultsScoreData>());
  }
  SceneObject& row =
      instantiateFor(Compose(std::move(together)), won ? coopWinnerEntry : coopLoserEntry, *entriesAnchor);
  // The row of a winning team is made last but moves to the top. A losing team stays below its
  // opponents.
  if (won) row.SetSiblingIndex(0);
}

void GameResultsPromptBehaviour::Event_ToggleLog() {
  actionLog->Event_ToggleExpanded();
  // Ask for the state of the log after it was toggled. The rows are shown exactly when the log
  // isn't.
  entriesAnchor->SetActive(!actionLog->Object().ActiveInHierarchy());
  // Players who use keys begin to read the log at its end.
  const auto rows = actionLog->Object().FindAllBelow<ActionLogEntry>();
  if (!rows.empty()) SelectIfAllowed(rows.back()->Object().Find<Selectable>());
}

void GameResultsBackdrop::initialize() {
  victory->SetActive(!Prompt()->Lost);
  defeat->SetActive(Prompt()->Lost);
  if (Prompt()->Lost) onDefeat.Raise();
}

void GameResultsScenePromptBehaviour::initialize() {
  // Losers are put alternately at the front and at the end, which keeps a winner who comes first
  // near the middle. With the winner W and then the losers A, B and C, the order becomes A W, A W
  // B, and finally C A W B.
  bool toTheLeft = true;
  for (const DataCompositionPtr& player : Prompt()->PlayerData) {
    SceneObject& figure = instantiateFor(player, hasWon(player) ? winnerFigure : loserFigure, Object());
    if (hasWon(player)) continue;
    if (toTheLeft) figure.SetSiblingIndex(0);
    toTheLeft = !toTheLeft;
  }
}

void CoopMatchResultsDataRenderer::modelChanged() {
  const CoopWinnerPlayerData& together = *Model();
  // The three lists run in parallel. revealPlayers() adds to each of them once per member, so the
  // length of `Names` holds for the others too.
  for (std::size_t at = 0; at < together.Names.size(); ++at)
    instantiateFor(Compose(together.Names[at], together.Factions[at], together.ScoreData[at]), member, Object());
}

void ReachedGoal::Show(const ObjectiveData& goal) {
  const std::string max = std::to_string(goal.objective.max);
  // A completed goal shows its maximum, whatever the counter says. Otherwise the counter is kept
  // between 0 and the maximum: with a maximum of 5, 7 becomes 5 and -1 becomes 0.
  const std::string reached =
      goal.complete ? max : std::to_string(std::max(0, std::min(goal.objective.current, goal.objective.max)));
  text->SetText(L::LT(goal.objective.locStr, {reached, max}));
  count->SetText(L::LT("lessons.progress", {reached, max}));
  // A goal that is reached in a single step needs no counter such as 0 of 1.
  count->Object().SetActive(goal.objective.max > 1);
  done->SetActive(goal.complete);
}

void MatchResultsScoreRenderer::modelChanged() {
  const std::string name = Data()->GetOne<NameLookup>().Name();
  const std::string faction =
      L::LT("factionnames." + EnumUtil::ToString(Data()->GetOne<FactionData>().Faction().value()));
  playerName->SetText(AsPlainText(name));
  factionName->SetText(faction);
  // A player whose name is that of the faction would otherwise have the same text twice.
  factionName->Object().SetActive(faction != name);

  const MatchResultsScoreData& result = *Model();
  // A coalition takes precedence over a dominance suit if a player has both. Either sign takes the
  // place of the score, and the score is shown only if there is neither.
  const std::string instead =
      result.CoalitionFaction != Factions::Invalid ? "art/badges/" + EnumUtil::ToString(result.CoalitionFaction)
      : result.DominanceSuit != Suits::Invalid     ? "art/suits/" + EnumUtil::ToString(result.DominanceSuit)
                                                   : "";
  sign->Object().SetActive(!instead.empty());
  if (!instead.empty()) sign->SetShown(Content::Main().Load<Picture>(instead));
  score->Object().SetActive(instead.empty());
  // The text is set even while the score is hidden. A dash stands for points that the match
  // doesn't show.
  score->SetText(result.HideScore ? "–" : std::to_string(result.Score));
}

DESCRIBE_RECORD(GameResultsPromptBehaviour, void, MEMBER(winnerEntry, "winnerEntry"), MEMBER(loserEntry, "loserEntry"),
                MEMBER(coopWinnerEntry, "coopWinnerEntry"), MEMBER(coopLoserEntry, "coopLoserEntry"),
                MEMBER(goalEntry, "goalEntry"), MEMBER(victoryEntry, "victoryEntry"),
                MEMBER(defeatEntry, "defeatEntry"), MEMBER(entriesAnchor, "entriesAnchor"),
                MEMBER(secondsBetweenRows, "secondsBetweenRows"), MEMBER(victory, "victory"), MEMBER(defeat, "defeat"),
                MEMBER(actionLog, "actionLog"), MEMBER(achievements, "achievements"),
                OPERATION(Event_ToggleLog, "Event_ToggleLog"))
DESCRIBE_RECORD(GameResultsBackdrop, void, MEMBER(victory, "victory"), MEMBER(defeat, "defeat"),
                MEMBER(onDefeat, "onDefeat"))
DESCRIBE_RECORD(GameResultsScenePromptBehaviour, void, MEMBER(winnerFigure, "winnerFigure"),
                MEMBER(loserFigure, "loserFigure"))
DESCRIBE_RECORD(CoopMatchResultsDataRenderer, void, MEMBER(member, "member"))
DESCRIBE_RECORD(ReachedGoal, void, MEMBER(text, "text"), MEMBER(count, "count"), MEMBER(done, "done"))
DESCRIBE_RECORD(MatchResultsScoreRenderer, void, MEMBER(playerName, "playerName"), MEMBER(factionName, "factionName"),
                MEMBER(score, "score"), MEMBER(sign, "sign"))

}  // namespace client::match
