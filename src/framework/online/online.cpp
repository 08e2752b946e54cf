#include "framework/online/online.h"

namespace framework::online {

void RegisterFrameworkOnline() { RegisterOnline(); }

}  // namespace framework::online
