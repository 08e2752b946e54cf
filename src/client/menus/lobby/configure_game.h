#pragma once

#include <memory>
#include <string>

#include "client/menus/lobby/online_game_setup.h"
#include "client/menus/setup/setup_prompts.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"

// The screen on which a game of the lobby is created.

namespace client::menus {

// Shows the screen for a new game, asks the lobby to create the game, and opens its waiting room. Only call this during
// a visit to the lobby.
Steps<Wait> RunConfigureGameFlow();

class ConfigureGamePrompt final : public KavonTopLevelMenuPrompt {
 public:
  ConfigureGamePrompt();

  // nullptr if the user left the screen without creating a game.
  std::shared_ptr<CreateLobbyGame> Result;

  OnlineGameSetup& Setup() const { return PromptData->GetOne<OnlineGameSetup>(); }
  std::string SceneName() const override { return "3dMenu_PassAndPlay"; }
};

class ConfigureGamePromptBehaviour final : public PromptBehaviour<ConfigureGamePrompt> {
 public:
  void Event_CreateGame();
  void Event_Back() { Prompt()->Dismiss(); }

  RECORD(ConfigureGamePromptBehaviour);

 private:
  void initialize() override { ShowSeatTipOnce(*this); }
  Steps<Wait> createGame();

  RoutineHandle creating;
};

}  // namespace client::menus
