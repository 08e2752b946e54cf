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

// The seats of one game of the lobby: where the user looks at it, joins it, and waits for the others.

namespace client::menus {

// For a visit to the lobby. Shows the room, and does what it is left for.
Steps<Wait> RunWaitingForPlayersFlow(GameID game);

// Going back (Cancel) keeps the user's seat. Removed: the game is gone, or full, without them. Invalid: their faction
// doesn't go with the others'.
VORN_ENUM(WaitingForPlayersResult, Cancel, Leave, StartEarly, Removed, Invalid);

class WaitingForPlayersPrompt final : public KavonTopLevelMenuPrompt, public IDynamicBackPrompt {
 public:
  explicit WaitingForPlayersPrompt(PendingGamePtr game);

  const PendingGamePtr Game;
  WaitingForPlayersResult Result = WaitingForPlayersResult::Cancel;

  // The first result counts.
  void Resolve(WaitingForPlayersResult result);
  // Not while it is open whether the user's game begins.
  bool CanBack() const override;
  std::string SceneName() const override { return "3dMenu_PassAndPlay"; }
  Place Location() const override { return Place::WaitingRoom; }
};

class WaitingForPlayersPromptBehaviour final : public PromptBehaviour<WaitingForPlayersPrompt> {
 public:
  Ref<Label> title;
  Ref<SceneObject> joinButton, leaveButton;
  Ref<Selectable> startEarlyButton;
  // Shows in place of all the buttons then.
  Ref<SceneObject> starting;

  void Event_JoinGame();
  // Asks first where others would lose their match.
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
