#pragma once

#include <cstddef>

#include "client/match/match.h"
#include "client/shell/prompts/modal_scope.h"
#include "client/ui/entities/entity_component.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/commands/command.h"
#include "game/enums.h"

namespace platform {
class Button;
class Toggle;
}  // namespace platform

// All that may be known of each player, one page at a time.

namespace client::match {

// For what is only looked at. Beneath the prompt of a question it would be half hidden, and Escape would cancel the
// question.
KavonModalScope ScopeOfPages();

class PlayerInformationPrompt final : public DismissablePrompt {
 public:
  // Whose page is shown first.
  explicit PlayerInformationPrompt(Factions faction) : Faction(faction) {}

  bool YieldsTo(const IPrompt&) const override { return true; }

  const Factions Faction;
};

// The pages come from content/match/pages/, by the flavours of their players.
class PlayerInformationPromptBehaviour final : public PromptBehaviour<PlayerInformationPrompt> {
 public:
  Ref<SceneObject> infoParent;
  // Hidden in a lesson, which shows one page only.
  Ref<SceneObject> navButtons;
  Ref<Button> closeButton;
  // Is on while the page tells how the turn goes.
  Ref<Toggle> turnTab;

  // Among the seats.
  std::size_t CurrentIndex() const { return currentIndex; }
  // Between what the faction has and, in large letters, how its turn goes.
  void Event_ToggleInfoPage();
  void Event_Increment() { turnBy(1); }
  void Event_Decrement() { turnBy(-1); }
  // To the page that was opened, wherever the player has leafed since.
  RoutineHandle TurnBack() { return Start(turnBack()); }

  RECORD(PlayerInformationPromptBehaviour);

 private:
  void initialize() override;
  std::size_t openedIndex() const;
  void turnBy(int pages);
  Steps<Wait> turnBack();
  void showFace() const;
  void allowArrows(bool on) const;
  Steps<Wait> slide(Ref<SceneObject> previous, int pages);

  std::size_t currentIndex = 0;
  bool showsTurn = false;
  Ref<SceneObject> page;
  RoutineHandle sliding;
};

// In a view of a player.
class PlayerInformationButton final : public Component {
 public:
  // Opens the player's page, unless it is open. While the question asks for a player, it chooses this one instead.
  void Event_ShowInformation();

  // An input that opens the page and never chooses; none unless set.
  std::string hotkey;

  // What shows the page, or last did.
  CommandPtr ShowPrompt;

  RECORD(PlayerInformationButton);

 private:
  void onUpdate() override;
  EntityComponent* player() const;
  void showPage();
};

}  // namespace client::match
