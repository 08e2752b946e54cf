#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choices.h"
#include "client/match/selection/offers.h"
#include "client/shell/prompts/modal_scope.h"
#include "foundation/commands/command.h"

namespace client::match {

class KavonSelectionResponder;
class SelectionPrompt;

// Presents one step of a question, and turns taps into choices. It goes through these stages:
//
//   autoAdvance   moveCamera   enterNode   showTutorialActions   idle   exitNode
//
// The command ends when idle() does, or when it is interrupted because another step has become current. In both cases,
// everything that keep(), hint(), display() and similar functions have set up is removed, so most commands need no
// exitNode(). The undo is handled by this class for all commands.
//
// Derive from BasicEntityListSelectionCommand for a choice on the board, and from a class in prompt_commands.h for one
// in a prompt.
class KavonSelectionCommand : public Command {
 public:
  explicit KavonSelectionCommand(SelectionNode& node);

  SelectionNode& Node() const { return *node; }
  // Returns whether taps count now. They don't while the camera flies, a lesson speaks or a dialog is open over the
  // table, just after the step has surprised the player, and once it is over.
  bool TakesInput() const;
  bool HasPrompt() const { return displayed != nullptr; }
  bool HasOpenPrompt() const;

  // Both return whether they had an effect.
  bool SubmitSelection(EntityID entity);
  bool CancelSelection();
  // Ends the command at once. A second call does nothing.
  void Interrupted();
  // Returns the command that exitNode() has returned, or nullptr. The next step is shown only when it has ended.
  const CommandPtr& Exit() const { return exit; }

 protected:
  // If there is nothing to ask, answers the step without showing it and returns true.
  virtual bool autoAdvance() { return false; }
  // Returns the camera flight before the step is shown, or nullptr. By default, flies back to where the player last
  // looked, except during a battle.
  virtual CommandPtr moveCamera();
  virtual void enterNode() {}
  virtual Steps<Wait> showTutorialActions() { return runLesson(); }
  // Waits for the player's answer. This coroutine isn't resumed after Interrupted().
  virtual Steps<Wait> idle() = 0;
  virtual bool submitSelection(EntityID /*entity*/) { return false; }
  // Returns false if a lesson doesn't let the player tap `entity` now.
  virtual bool isAllowed(EntityID entity) const;
  // Called once to clean up when the step is left, if enterNode() has run. Returns a command that the next step has to
  // wait for, or nullptr.
  virtual CommandPtr exitNode() { return nullptr; }

  // ---- Effects that last until the step is left ----

  void keep(Subscription held) { kept.push_back(std::move(held)); }
  void hint(EntityID entity, std::string_view name);
  // Highlights the place where the current move begins, and a piece of each moving player there.
  void hintMovingPieces();
  // Shows the question in the prompt line.
  void showPromptLine();
  // Removes `entity`, which comes from CreateTemporaryEntity(), when the step is left.
  EntityComponent& temporary(EntityComponent& entity);
  // Opens a prompt. If it is still unresolved when the step is left, it is withdrawn.
  void display(KavonModalScope scope, std::shared_ptr<SelectionPrompt> prompt);

  // ---- Helpers for the stages ----

  // Returns whether the prompt from display() has ended. Also returns true if it couldn't be opened, as if it was
  // dismissed.
  bool closed() const;
  // Waits until the prompt from display() has opened. If it may surprise the player, also waits another half second.
  // Until then, presses neither answer nor close it.
  Steps<Wait> untilNoticed();
  Steps<Wait> untilResolved();
  // Runs what a lesson has to say about the step. Taps are ignored meanwhile.
  Steps<Wait> runLesson(std::optional<int> stage = {});
  // Makes a lesson point at the entity while the returned Subscription exists.
  [[nodiscard]] static Subscription pointAt(EntityID entity);
  // Returns nullptr without a camera.
  static CommandPtr flyTo(EntityID entity, const std::string& location);

  void answer(EntityID entity) const;
  void answer(int number) const;
  // Goes back. If that isn't allowed, goes on without a choice; if neither is, reports that the match is stuck.
  void decline() const;
  // Meant for autoAdvance(). Answers the step if it can't be canceled and offers only one entity, and returns whether
  // it did.
  bool takeOnlyChoice() const;

  // Returns Node() as a T. Throws std::bad_cast if it isn't one.
  template <class T>
  T& nodeAs() const {
    return dynamic_cast<T&>(*node);
  }
  IEntityListSelection& list() const { return nodeAs<IEntityListSelection>(); }
  // Returns the localized text of the step, or if it has none, that of the question.
  std::string promptText() const;
  Factions localFaction() const;

  KavonEntities& entities;
  KavonSelectionResponder& responder;
  bool selectionAllowed = false;
  // Presses that began before this time are ignored, because they weren't meant for this step.
  double allowedSince;

 private:
  Steps<Wait> execute() final;
  void leave();

  const std::shared_ptr<SelectionNode> node;
  std::vector<Subscription> kept;
  std::shared_ptr<SelectionPrompt> displayed;
  RoutineHandle displaying;
  CommandPtr exit;
  bool entered = false;
};
using SelectionCommandPtr = std::shared_ptr<KavonSelectionCommand>;

// Which command presents which kind of step.
namespace SelectionCommands {

using Maker = std::function<SelectionCommandPtr(SelectionNode& node)>;

// Registers the command for a kind of step. Replaces the command that was registered before.
void Register(const std::string& kind, Maker maker);
template <class T>
void Register(const std::string& kind) {
  Register(kind, [](SelectionNode& node) { return std::make_shared<T>(node); });
}
std::set<std::string> Kinds();

// Creates the command that is registered for the node's Kind(). For any other kind, creates a
// BasicEntityListSelectionCommand if the player chooses entities, and otherwise returns nullptr.
SelectionCommandPtr Create(SelectionNode& node);

}  // namespace SelectionCommands

}  // namespace client::match
