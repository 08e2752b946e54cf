#include "framework/match/match.h"

namespace framework::match {

void RegisterFrameworkMatch() {
  RegisterMatch();
  RegisterFrameworkUi();
  RegisterFrameworkOnline();
}

}  // namespace framework::match
