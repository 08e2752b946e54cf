/*
 * Registers this folder's component types in three calls: the account and service components
 * together with the queue button, then those for games by mail, then the two text components. One
 * call to RegisterServiceNews() makes the whole set available.
 */
#include "framework/menus/service/demo_build.h"
#include "framework/menus/service/expansion_installer.h"
#include "framework/menus/service/guest.h"
#include "framework/menus/service/mail_games.h"
#include "framework/menus/service/queue_button.h"
#include "framework/menus/service/server_alerts.h"
#include "framework/menus/service/server_news.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterServiceNews() {
  components::Register<AccountButtons, DisableOnDemoBuild, ExpansionInstaller, GameServerNews, LeaveQueueButton,
                       ServerAlerts>();
  components::Register<MailGamesDialog, MailGameRow, MailTurnsMark>();
  components::Register<ServerNewsText, ServerVersionNumberText>();
}

}  // namespace framework::menus
