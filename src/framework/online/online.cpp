#include "framework/online/online.h"

#include "framework/online/account/register.h"
#include "framework/online/cards/register.h"
#include "framework/online/line/register.h"
#include "framework/online/rankings/register.h"
#include "framework/online/service/register.h"

namespace framework::online {

void RegisterFrameworkOnline() {
  RegisterOnline();
  RegisterLine();
  RegisterAccount();
  RegisterService();
  RegisterCardData();
  RegisterRankings();
}

}  // namespace framework::online
