#include "client/match/results/results_screen.h"

#include <string>

#include "client/core/scene/or_throw.h"
#include "client/match/data/piece_data.h"
#include "client/ui/audio/sounds.h"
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

SceneObject& instantiateFor(const DataCompositionPtr& player, const TemplatePtr& look, SceneObject& parent) {
  SceneObject& made = look->Instantiate(&parent);
  OrThrow(made.Find<SubscriptionProvider>()).SetData(player);
  return made;
}

}  // namespace

void GameResultsPromptBehaviour::initialize() {
  victory->SetActive(!Prompt()->Lost);
  defeat->SetActive(Prompt()->Lost);
  actionLog->Initialize(Prompt()->ActionLog);
  Start(reveal());
}

Steps<Wait> GameResultsPromptBehaviour::reveal() {
  while (!Prompt()->TheySeenMe) co_yield NextFrame{};
  AudioUtil::Play(Prompt()->Lost ? "Defeat" : "Victory");
  for (const DataCompositionPtr& player : std::vector(Prompt()->PlayerData)) {
    co_yield RealSeconds{secondsBetweenRows};
    instantiateFor(player, hasWon(player) ? winnerEntry : loserEntry, *entriesAnchor);
  }
  if (Prompt()->Achievements.empty()) co_return;
  achievements->SetText(L::LT("achievements.earned", {JoinString(Prompt()->Achievements, ", ")}));
  achievements->Object().Parent()->SetActive(true);
}

void GameResultsPromptBehaviour::Event_ToggleLog() {
  actionLog->Event_ToggleExpanded();
  entriesAnchor->SetActive(!actionLog->Object().ActiveInHierarchy());
}

void GameResultsScenePromptBehaviour::initialize() {
  bool toTheLeft = true;
  for (const DataCompositionPtr& player : Prompt()->PlayerData) {
    SceneObject& figure = instantiateFor(player, hasWon(player) ? winnerFigure : loserFigure, Object());
    if (hasWon(player)) continue;
    if (toTheLeft) figure.SetSiblingIndex(0);
    toTheLeft = !toTheLeft;
  }
}

void MatchResultsScoreRenderer::modelChanged() {
  const std::string name = Data()->GetOne<NameLookup>().Name();
  const std::string faction =
      L::LT("factionnames." + EnumUtil::ToString(Data()->GetOne<FactionData>().Faction().value()));
  playerName->SetText(AsPlainText(name));
  factionName->SetText(faction);
  factionName->Object().SetActive(faction != name);

  const MatchResultsScoreData& result = *Model();
  const std::string instead =
      result.CoalitionFaction != Factions::Invalid ? "art/badges/" + EnumUtil::ToString(result.CoalitionFaction)
      : result.DominanceSuit != Suits::Invalid     ? "art/suits/" + EnumUtil::ToString(result.DominanceSuit)
                                                   : "";
  sign->Object().SetActive(!instead.empty());
  if (!instead.empty()) sign->SetShown(Content::Main().Load<Picture>(instead));
  score->Object().SetActive(instead.empty());
  score->SetText(result.HideScore ? "–" : std::to_string(result.Score));
}

DESCRIBE_RECORD(GameResultsPromptBehaviour, void, MEMBER(winnerEntry, "winnerEntry"), MEMBER(loserEntry, "loserEntry"),
                MEMBER(entriesAnchor, "entriesAnchor"), MEMBER(secondsBetweenRows, "secondsBetweenRows"),
                MEMBER(victory, "victory"), MEMBER(defeat, "defeat"), MEMBER(actionLog, "actionLog"),
                MEMBER(achievements, "achievements"), OPERATION(Event_ToggleLog, "Event_ToggleLog"))
DESCRIBE_RECORD(GameResultsScenePromptBehaviour, void, MEMBER(winnerFigure, "winnerFigure"),
                MEMBER(loserFigure, "loserFigure"))
DESCRIBE_RECORD(MatchResultsScoreRenderer, void, MEMBER(playerName, "playerName"), MEMBER(factionName, "factionName"),
                MEMBER(score, "score"), MEMBER(sign, "sign"))

}  // namespace client::match
