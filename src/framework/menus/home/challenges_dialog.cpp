/*
 * Lists the open rolling challenges and lets the player watch new progress before it is marked as
 * seen. RollingChallenges supplies the list, from which fill() builds one row each. show()
 * animates those rows, then updates the tracker and fills the list again. ShowAfterMatch() takes
 * the same path, but only if there is something to animate.
 */
#include "framework/menus/home/challenges_dialog.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/scene_objects.h"
#include "client/menus/challenges/achievements_screen.h"
#include "client/online/account/account_provider.h"
#include "client/ui/layout/platform_layout.h"
#include "foundation/commands/command_util.h"
#include "framework/menus/dialogs/indicators.h"
#include "framework/menus/home/rolling_challenges.h"
#include "platform/animation/tween.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

constexpr double countUpSeconds = 1, secondsToSeeItDone = 1.5;

// With no open challenges, all_of is true, so the result is false.
bool anythingGained() {
  return !std::ranges::all_of(Finder::FindOrThrow<RollingChallenges>().OpenChallenges(),
                              &ChallengeDefinition::HasBeenChecked);
}

}  // namespace

void ChallengesDialog::fill() {
  DestroyAllChildren(*rows);
  const auto open = Finder::FindOrThrow<RollingChallenges>().OpenChallenges();
  rows->SetActive(!open.empty());
  congratulations->SetActive(open.empty());
  for (const ChallengeDefinition* each : open)
    OrThrow(rowTemplate->Instantiate(rows.Get()).Find<ChallengeRenderer>()).Render(*each);
}

Steps<Wait> ChallengesDialog::show() {
  // The exchange resets the flag, so that only the first opening after a match shows the end of
  // the game.
  endOfGame->SetEndOfGame(std::exchange(isAfterMatch, false));
  fill();
  if (anythingGained()) {
    co_yield Each(RealTween(countUpSeconds, [this](float way) {
      for (const auto* row : rows->FindAllBelow<ChallengeRenderer>()) row->CountUp(way);
    }));
    co_yield RealSeconds{secondsToSeeItDone};
    // A player who has left the dialog sees the same progress again the next time.
    if (!Visible()) co_return;
    // This has to come before fill(), which reads the open challenges anew and would otherwise
    // build the same rows again.
    OfflineChallenges::Get().UpdateChallenges(ChallengeDefinition::Kind::Rolling);
    fill();
  }
  // Progress from other devices is fetched now, and shown the next time.
  if (AccountProvider::Token()) Execute(AsCommand(OfflineChallenges::Get().FetchProgress()) | WithConnectivityIcon());
}

bool ChallengesDialog::ShowAfterMatch() {
  auto* dialog = Finder::TryFind<ChallengesDialog>();
  if (!dialog || !anythingGained()) return false;
  // The flag must be set before Goto, because show() reads and clears it.
  dialog->isAfterMatch = true;
  DialogRenderer::Top()->Goto(*dialog);
  return true;
}

void PlatformChallengeRenderer::onAwake() {
  // Find gives null for a layout without an entry. The fallback uses at(), so the entry for the
  // default platform is required.
  const TemplatePtr* own = platforms.Find(EnumUtil::ToString(PlatformUtil::CurrentPlatform()));
  (own ? *own : platforms.at(EnumUtil::ToString(PlatformUtil::DefaultPlatform)))->Instantiate(&Object());
}

DESCRIBE_RECORD(PlatformChallengeRenderer, void, MEMBER(platforms, "platforms"))
DESCRIBE_RECORD(ChallengesDialog, DialogRenderer, MEMBER(rowTemplate, "rowTemplate"), MEMBER(rows, "rows"),
                MEMBER(congratulations, "congratulations"))

}  // namespace framework::menus
