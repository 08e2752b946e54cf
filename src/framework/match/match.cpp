#include "framework/match/match.h"

#include "framework/match/cutscenes/register.h"
#include "framework/match/guide/register.h"
#include "framework/match/hints/register.h"
#include "framework/match/input/register.h"
#include "framework/match/model/register.h"
#include "framework/match/selection/register.h"

namespace framework::match {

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
