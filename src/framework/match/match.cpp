#include "framework/match/match.h"

#include "framework/match/input/register.h"

namespace framework::match {

void RegisterFrameworkMatch() {
  RegisterMatch();
  RegisterFrameworkUi();
  RegisterFrameworkOnline();
  RegisterBoardInput();
}

}  // namespace framework::match
