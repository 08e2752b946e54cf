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

// A prompt with all that may be known about each player, one page at a time.

namespace client::match {

// Returns the layer for prompts that only show information, such as the pages about the players. It lies above the
// prompt of an open question. Otherwise, the question would hide half of the information, and Escape would cancel the
// question instead of closing the information.
KavonModalScope ScopeOfPages();

// Closes all pages, the shop and shown cards, and returns whether any were open. Prompts that ask a question stay open.
// Notices stay open, too: they are in the same scope as the curtain between two players of a shared device, which must
// not be closed.
bool PutPagesAway();

// Part of the object of VarneOnlineMatch. A live match doesn't wait while a page covers the board. So this closes all
// pages when the player's turn begins, or when the player is asked something during another turn.
class CallToTable final : public Component {
 public:
  RECORD(CallToTable);

 private:
  void onUpdate() override;

  bool wasCalled = false;
};

class PlayerInformationPrompt final : public DismissablePrompt {
 public:
  // Shows the page of `faction` first.
  explicit PlayerInformationPrompt(Factions faction) : Faction(faction) {}

  bool YieldsTo(const IPrompt&) const override { return true; }

  const Factions Faction;
};

// Shows one page for each player. The template of the page is chosen from content/match/pages/ by the player's faction
// and other flavors.
class PlayerInformationPromptBehaviour final : public PromptBehaviour<PlayerInformationPrompt> {
 public:
  Ref<SceneObject> infoParent;
  // Hidden in lessons that show only one page.
  Ref<SceneObject> navButtons;
  Ref<Button> closeButton;
  // Is on while the page shows how the faction's turn goes.
  Ref<Toggle> turnTab;

  // The index of the page, in the order of the seats.
  std::size_t CurrentIndex() const { return currentIndex; }
  // Switches the page between two views: what the faction has, and a large text that explains how the faction's turn
  // goes.
  void Event_ToggleInfoPage();
  void Event_Increment() { turnBy(1); }
  void Event_Decrement() { turnBy(-1); }
  // Returns to the page that was opened first, and hides the text about the faction's turn.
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

// A button in a view of a player.
class PlayerInformationButton final : public Component {
 public:
  // Opens the player's page, unless it is open. If the open question offers this player, chooses the player instead.
  void Event_ShowInformation();

  // The id of an input that also opens the player's page. Unlike a click on the button, this input never chooses the
  // player as the answer to a question. May be empty.
  std::string hotkey;

  // The command that shows the page, or showed it last.
  CommandPtr ShowPrompt;

  RECORD(PlayerInformationButton);

 private:
  void onUpdate() override;
  EntityComponent* player() const;
  void showPage();
};

}  // namespace client::match
