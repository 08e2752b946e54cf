#include "framework/online/online.h"

#include "framework/online/line/register.h"

namespace framework::online {

void RegisterFrameworkOnline() {
  RegisterOnline();
  RegisterLine();
}

}  // namespace framework::online
