/*
 * Registers the component classes of the home screen, its dialogs and the challenges with the
 * scene system. The two calls differ only in the classes they list. A new component of this folder
 * belongs in one of these lists.
 */
#include "framework/menus/home/challenges_dialog.h"
#include "framework/menus/home/home.h"
#include "framework/menus/home/match_deeds.h"
#include "framework/menus/home/options.h"
#include "framework/menus/home/play_alone.h"
#include "framework/menus/home/rolling_challenges.h"
#include "framework/menus/home/tray.h"
#include "framework/menus/home/way_back.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterHome() {
  components::Register<HomePromptBehaviour, HomeDialog, HomeFlows, OptionsMenuRenderer, SoloGameTypeSelectMenu, WayBack,
                       WayBackButton>();
  components::Register<ChallengesDialog, PlatformChallengeRenderer, InstantiateByLevel, MatchDeeds, RollingChallenges,
                       TrayColor, TraySelectionDialog>();
}

}  // namespace framework::menus
