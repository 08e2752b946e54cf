/*
 * Registers the classes of all menu folders, and of the match library below them, through a single
 * call.
 */
#include "client/menus/menus.h"

#include "client/menus/challenges/challenge_menu.h"
#include "client/menus/landing/landing.h"
#include "client/menus/lessons/lesson_menu.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/settings/settings_flow.h"

namespace client::menus {

// These functions are defined in the register.cpp of their folders.
void RegisterStartUp();
void RegisterUpdates();
void RegisterNews();
void RegisterAccountScreens();
void RegisterFriends();
void RegisterSetup();
void RegisterLobby();
void RegisterContinueGames();

// A new folder needs its own registration function and a call in this list, because content files
// and messages can only refer by name to classes that are registered.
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
