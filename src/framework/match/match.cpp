#include "framework/match/match.h"

namespace framework::match {

// Each folder registers its own classes, in its register.cpp.
void RegisterCutScenes();
void RegisterHints();
void RegisterGuide();
void RegisterMatchModels();
void RegisterBoardInput();
void RegisterNodeCommands();

void RegisterFrameworkMatch() {
  RegisterMatch();
  RegisterFrameworkUi();
  RegisterFrameworkOnline();
  RegisterCutScenes();
  RegisterHints();
  RegisterGuide();
  RegisterMatchModels();
  RegisterBoardInput();
  RegisterNodeCommands();
}

}  // namespace framework::match
