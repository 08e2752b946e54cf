#include "framework/match/match.h"

#include "framework/match/input/register.h"
#include "framework/match/model/register.h"

namespace framework::match {

void RegisterFrameworkMatch() {
  RegisterMatch();
  RegisterFrameworkUi();
  RegisterFrameworkOnline();
  RegisterMatchModels();
  RegisterBoardInput();
}

}  // namespace framework::match
