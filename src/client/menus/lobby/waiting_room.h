#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/menus/lobby/lobby_games.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/text/localized_string.h"
#include "platform/ui/label.h"
#include "platform/ui/selectable.h"

// The screen with the seats of one game of the lobby, where the user can join it and wait for the others.

namespace client::menus {

// Shows the waiting room, and carries out what the user chooses there, such as starting the game early or giving up the
// seat. Only call this during a visit to the lobby.
Steps<Wait> RunWaitingForPlayersFlow(GameID game);

// Cancel: the screen closes, and no seat is given up. Removed: the game is gone, or full without the user. Invalid: the
// user's faction conflicts with those of others.
VORN_ENUM(WaitingForPlayersResult, Cancel, Leave, StartEarly, Removed, Invalid);

class WaitingForPlayersPrompt final : public KavonTopLevelMenuPrompt, public IDynamicBackPrompt {
 public:
  explicit WaitingForPlayersPrompt(PendingGamePtr game);

  const PendingGamePtr Game;
  WaitingForPlayersResult Result = WaitingForPlayersResult::Cancel;

  // The first result counts.
  void Resolve(WaitingForPlayersResult result);
  // Returns false while the user's game may be about to begin.
  bool CanBack() const override;
  std::string SceneName() const override { return "3dMenu_PassAndPlay"; }
  Place Location() const override { return Place::WaitingRoom; }
};

class WaitingForPlayersPromptBehaviour final : public PromptBehaviour<WaitingForPlayersPrompt> {
 public:
  Ref<Label> title;
  Ref<SceneObject> joinButton, leaveButton;
  Ref<Selectable> startEarlyButton;
  // Shown in place of all the buttons while the game may be about to begin.
  Ref<SceneObject> starting;

  void Event_JoinGame();
  // Asks for confirmation if others would lose their match.
  void Event_LeaveGame();
  void Event_StartEarly() { Prompt()->Resolve(WaitingForPlayersResult::StartEarly); }
  void Event_Back();

  RECORD(WaitingForPlayersPromptBehaviour);

 private:
  void initialize() override;
  void onUpdate() override;
  void showGame();
  Steps<Wait> leaveGame();

  std::uint64_t shownVersion = 0;
  bool isStarting = false;
  RoutineHandle joining, leaving;
};

}  // namespace client::menus
