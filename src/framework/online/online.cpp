#include "framework/online/online.h"

namespace framework::online {

// Each folder registers its own classes, in its register.cpp.
void RegisterLine();
void RegisterAccount();
void RegisterService();
void RegisterCardData();
void RegisterRankings();

void RegisterFrameworkOnline() {
  RegisterOnline();
  RegisterLine();
  RegisterAccount();
  RegisterService();
  RegisterCardData();
  RegisterRankings();
}

}  // namespace framework::online
