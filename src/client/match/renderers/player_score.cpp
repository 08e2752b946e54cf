/*
 * Shows a player's score as a number or as a picture that takes its place, and words the tooltip
 * on how that player wins. Drawing and tooltip read the coalition and the dominance suit from the
 * same model, and in both the coalition prevails if both are set. Only when neither is set does
 * the tooltip go on to the player's goal, which depends on the player's win condition, the score
 * to reach and the kind of match.
 */
#include "client/match/renderers/player_score.h"

#include <fmt/format.h>

#include <string>
#include <vector>

#include "client/match/data/game_options_data.h"
#include "client/match/host/local_host.h"
#include "client/match/lessons/goals_panel.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/match/sequences/watching.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/entities/kavon_player_entity.h"
#include "game/match/kavon_match.h"
#include "game/scenarios/win_condition.h"
#include "game/setup/match_init_data.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

// What the learner of a lesson has to do now, as the list of goals says it.
std::string goalOfLesson() {
  // Goals already complete are left out, so with two of three complete the tooltip names just the
  // third. If none is open, the text for "later" is used, which takes no list.
  std::vector<std::string> open;
  for (const ObjectiveData& goal : ObjectivesOf(*MatchEntities().Playmat()))
    if (!goal.complete) open.push_back(L::LT(goal.objective.locStr));
  return open.empty() ? L::LT("tooltip.ui.victorypoints.lesson.later")
                      : L::LT("tooltip.ui.victorypoints.lesson", {JoinString(open, ", ")});
}

}  // namespace

// An empty path means that the number is shown, any other path that the icon is. The coalition's
// path is assigned last, so its badge replaces the suit if both are set.
void PlayerVictoryPointRenderer::versionChanged() {
  const Suits dominance = Model()->DominanceSuit().value_or(Suits::Invalid);
  const Factions coalition = Model()->Coalition().value_or(Factions::Invalid);
  std::string picture;
  if (dominance != Suits::Invalid) picture = fmt::format("art/suits/{}", EnumUtil::ToString(dominance));
  if (coalition != Factions::Invalid) picture = fmt::format("art/badges/{}", EnumUtil::ToString(coalition));

  pointsText->SetText(std::to_string(Model()->VictoryPoints().value_or(0)));
  pointsText->Object().SetActive(picture.empty());
  icon->Object().SetActive(!picture.empty());
  if (!picture.empty()) icon->SetShown(Content::Main().Load<Picture>(picture));
}

std::string PlayerVictoryPointRenderer::GetLocalizedTooltip() {
  if (!Model()) return {};
  if (const Factions partner = Model()->Coalition().value_or(Factions::Invalid); partner != Factions::Invalid)
    return L::LT("tooltip.ui.coalitionactive", {L::LT(fmt::format("factionnames.{}", EnumUtil::ToString(partner)))});
  if (const Suits suit = Model()->DominanceSuit().value_or(Suits::Invalid); suit != Suits::Invalid)
    return L::LT(suit == Suits::Bird ? "tooltip.ui.birddominanceactive" : "tooltip.ui.suitdominanceactive");

  return howToWin();
}

// This reads the state of the rules, which is usually ahead of what is shown. That does no harm here, because the
// settings and goals of a match never change.
std::string PlayerVictoryPointRenderer::howToWin() const {
  // The seat data and the host may each be absent. In either case `player` is null, and the
  // tooltip falls back to a goal in points.
  const auto seat = Data()->GetAttributeValue(KavonAttributes::PlayerMatchInitData);
  const auto* host = Finder::TryFind<KavonVarneMatch>();
  const KavonPlayerEntity* player = host && seat ? host->Rules().GetPlayerForFaction(seat->faction) : nullptr;
  if (player && player->altWinCondition && player->altWinCondition != WinConditionUtils::DefaultWinCondition())
    return KavonMatchHub::Get().Options().IsTutorial() ? goalOfLesson()
                                                       : L::LT("tooltip.ui.victorypoints.altwin.challenges");
  // Zero or less counts as not set. For example, 0 at the seat and 20 for the match give 20, and 0
  // at both gives UsualScoreToWin.
  const int ofSeat = seat ? seat->scoreToWin : 0;
  const int agreed = host ? host->Rules().matchInitData->scoreToWin : 0;
  const int goal = ofSeat > 0 ? ofSeat : agreed > 0 ? agreed : UsualScoreToWin;
  // Challenges that only a dominance card can win ask for more points than anybody scores.
  constexpr int outOfReach = 99;
  if (goal >= outOfReach) return L::LT("tooltip.ui.victorypoints.altwin.challenges");
  // The team text is chosen before the goal is compared, so a team with a low goal gets it too,
  // and not the practice text.
  const bool isInTeam = KavonMatchHub::Get().Options().IsCoop && !IsAutomated(*Data());
  return L::LT(isInTeam                 ? "tooltip.ui.victorypoints.team"
               : goal < UsualScoreToWin ? "tooltip.ui.victorypoints.practice"
                                        : "tooltip.ui.victorypoints",
               {std::to_string(goal)});
}

DESCRIBE_RECORD(PlayerVictoryPointRenderer, void, MEMBER(pointsText, "pointsText"), MEMBER(icon, "icon"))

}  // namespace client::match
