/*
 * Marks the figure of a player who has lost with a low score.
 */
#include "client/match/results/winner_status.h"

#include "client/core/scene/or_throw.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"

namespace client::match {
namespace {

constexpr int respectableScore = 15;

}  // namespace

void WinnerStatusAnimator::modelChanged() {
  // A loser with 14 points is marked, one with 15 isn't, and a winner never is.
  const bool isDead = !Model()->DidWin && Model()->Score < respectableScore;
  dead->SetActive(isDead);
  if (isDead) OrThrow(Object().Find<Image>()).SetTint(Color().WithOpacity(0.55f));
}

DESCRIBE_RECORD(WinnerStatusAnimator, void, MEMBER(dead, "dead"))

}  // namespace client::match
