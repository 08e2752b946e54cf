#include "client/online/online.h"

namespace client::online {

void RegisterOnline() { RegisterCore(); }

}  // namespace client::online
