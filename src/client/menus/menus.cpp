#include "client/menus/menus.h"

#include "client/menus/account/register.h"
#include "client/menus/challenges/challenge_menu.h"
#include "client/menus/continue/register.h"
#include "client/menus/friends/register.h"
#include "client/menus/landing/landing.h"
#include "client/menus/lessons/lesson_menu.h"
#include "client/menus/lobby/register.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/news/register.h"
#include "client/menus/settings/settings_flow.h"
#include "client/menus/setup/register.h"
#include "client/menus/startup/register.h"
#include "client/menus/updates/register.h"

namespace client::menus {

void RegisterMenus() {
  RegisterMatch();
  RegisterStartUp();
  RegisterUpdates();
  RegisterNews();
  RegisterLanding();
  RegisterAccountScreens();
  RegisterFriends();
  RegisterSetup();
  RegisterLocalPlay();
  RegisterLobby();
  RegisterContinueGames();
  RegisterLessonMenu();
  RegisterChallengeMenu();
  RegisterSettingsScreens();
}

}  // namespace client::menus
