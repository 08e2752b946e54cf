#include "framework/menus/menus.h"

#include "framework/menus/cards/register.h"
#include "framework/menus/dialogs/register.h"
#include "framework/menus/home/register.h"
#include "framework/menus/news/register.h"
#include "framework/menus/options/register.h"
#include "framework/menus/rankings/register.h"
#include "framework/menus/service/register.h"
#include "framework/menus/start/register.h"

namespace framework::menus {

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
