/*
 * Registers the components for the menu dialogs with the scene system: first the services, helpers
 * and messages, then mostly the dialogs that run a screen of the game.
 */
#include "framework/menus/dialogs/answers.h"
#include "framework/menus/dialogs/dialog_button.h"
#include "framework/menus/dialogs/flow_dialog.h"
#include "framework/menus/dialogs/indicators.h"
#include "framework/menus/dialogs/live_games.h"
#include "framework/menus/dialogs/network_observer.h"
#include "framework/menus/dialogs/notices.h"
#include "framework/menus/dialogs/rules.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterMenuDialogs() {
  components::Register<BusyIcons, DialogButton, MultiResultDialogInt, NetworkObserver, QueuePopup, UpgradeDialog,
                       GamesListErrorDialog, LiveGamesKeepAccount>();
  // AnswersDialog and FlowDialog appear in neither list, because they have pure virtual methods
  // and can't be created themselves. Only their concrete subclasses are registered.
  components::Register<LoginForm, MultiplayerGameSelect, FriendListMenu, LeaderboardDialog, FeedBackDialog,
                       RulesChoiceDialog, RulesDialog, SettingsDialog>();
}

}  // namespace framework::menus
