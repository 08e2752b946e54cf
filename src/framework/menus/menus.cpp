/*
 * Joins the registration of the underlying libraries and of each folder here in one call,
 * RegisterFramework(). A new folder needs both a declaration and a call in this list.
 */
#include "framework/menus/menus.h"

namespace framework::menus {

// Each folder registers its own classes, in its register.cpp.
void RegisterStart();
void RegisterMenuDialogs();
void RegisterCardsDialog();
void RegisterHome();
void RegisterPublishedNews();
void RegisterOptions();
void RegisterRankingDialogs();
void RegisterServiceNews();

void RegisterFramework() {
  RegisterMenus();
  RegisterFrameworkMatch();
  RegisterStart();
  RegisterMenuDialogs();
  RegisterCardsDialog();
  RegisterHome();
  RegisterPublishedNews();
  RegisterOptions();
  RegisterRankingDialogs();
  RegisterServiceNews();
}

}  // namespace framework::menus
