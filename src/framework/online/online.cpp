#include "framework/online/online.h"

#include "framework/online/cards/register.h"
#include "framework/online/line/register.h"

namespace framework::online {

void RegisterFrameworkOnline() {
  RegisterOnline();
  RegisterLine();
  RegisterCardData();
}

}  // namespace framework::online
