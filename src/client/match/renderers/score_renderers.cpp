/*
 * Draws scores in two places, a player's display and a row of the match results, through one
 * helper that decides between number and picture. The tooltip checks coalition, dominance and
 * points in the same order of precedence, so it explains what the display shows.
 */
#include "client/match/renderers/score_renderers.h"

#include <fmt/format.h>

#include <utility>

#include "client/match/host/local_host.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/match/kavon_match.h"
#include "game/setup/match_init_data.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

// This is the goal if neither seat nor match sets one, and also the limit above which the tooltip
// takes the text for challenges. Changing it moves both.
constexpr int defaultScore = 30;
// Only exactly this goal gets the practice text. A goal of 25 gets the usual one.
constexpr int practiceScore = 20;

// Exactly one of the two objects ends up active. The coalition is checked last, so its badge
// overrides the suit.
void showScore(Label& number, Image& icon, std::string points, Suits dominance, Factions coalition) {
  std::string picture;
  if (dominance != Suits::Invalid) picture = fmt::format("art/suits/{}", EnumUtil::ToString(dominance));
  if (coalition != Factions::Invalid) picture = fmt::format("art/badges/{}", EnumUtil::ToString(coalition));
  number.SetText(std::move(points));
  number.Object().SetActive(picture.empty());
  icon.Object().SetActive(!picture.empty());
  if (!picture.empty()) icon.SetShown(Content::Main().Load<Picture>(picture));
}

}  // namespace

void PlayerVictoryPointRenderer::versionChanged() {
  showScore(OrThrow(pointsText.Get()), OrThrow(icon.Get()), std::to_string(Model()->VictoryPoints().value_or(0)),
            Model()->DominanceSuit().value_or(Suits::Invalid), Model()->Coalition().value_or(Factions::Invalid));
}

std::string PlayerVictoryPointRenderer::GetLocalizedTooltip() {
  if (!Model()) return {};
  if (const Factions partner = Model()->Coalition().value_or(Factions::Invalid); partner != Factions::Invalid)
    return L::LT("tooltip.ui.coalitionactive", {L::LT(fmt::format("factionnames.{}", EnumUtil::ToString(partner)))});
  if (const Suits suit = Model()->DominanceSuit().value_or(Suits::Invalid); suit != Suits::Invalid)
    return L::LT(suit == Suits::Bird ? "tooltip.ui.birddominanceactive" : "tooltip.ui.suitdominanceactive");

  const int goal = scoreToWin();
  const char* key = goal > defaultScore     ? "tooltip.ui.victorypoints.altwin.challenges"
                    : goal == practiceScore ? "tooltip.ui.victorypoints.practice"
                                            : "tooltip.ui.victorypoints";
  return L::LT(key, {std::to_string(goal)});
}

// The settings of a match never change, so here the rules can't be ahead of what is shown.
int PlayerVictoryPointRenderer::scoreToWin() const {
  // A positive score of the seat settles the goal before the host is looked up. Otherwise the
  // match's score counts if it is positive: 0 at the seat and 20 for the match give 20.
  const auto seat = Data()->GetAttributeValue(KavonAttributes::PlayerMatchInitData);
  if (seat && seat->scoreToWin > 0) return seat->scoreToWin;
  const auto* host = Finder::TryFind<KavonVarneMatch>();
  const int agreed = host ? host->Rules().matchInitData->scoreToWin : 0;
  return agreed > 0 ? agreed : defaultScore;
}

// HideScore replaces just the number by a dash. A suit or badge is still shown for such a row.
void MatchResultsScoreRenderer::modelChanged() {
  const MatchResultsScoreData& row = *Model();
  showScore(OrThrow(score.Get()), OrThrow(icon.Get()), row.HideScore ? "–" : std::to_string(row.Score),
            row.DominanceSuit, row.CoalitionFaction);
  // The highlight is optional. It is set for losers too, so that a row whose model changes doesn't
  // keep an earlier winner's highlight.
  if (winnerHighlight) winnerHighlight->SetActive(row.DidWin);
}

DESCRIBE_RECORD(PlayerVictoryPointRenderer, void, MEMBER(pointsText, "pointsText"), MEMBER(icon, "icon"))
DESCRIBE_RECORD(MatchResultsScoreRenderer, void, MEMBER(score, "score"), MEMBER(icon, "icon"),
                MEMBER(winnerHighlight, "winnerHighlight"))

}  // namespace client::match
