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
// It ends when idle() does, or is interrupted because another step is current. Either way all that it has put up with
// keep(), hint(), display() and their like is taken down; so most commands need no exitNode(). The undo is answered
// here, for all of them.
//
// Build on BasicEntityListSelectionCommand for a choice on the board, on prompt_commands.h for one in a prompt.
class KavonSelectionCommand : public Command {
 public:
  explicit KavonSelectionCommand(SelectionNode& node);

  SelectionNode& Node() const { return *node; }
  // False while the camera flies, a lesson speaks or a dialog lies over the table, and once the step is over.
  bool TakesInput() const;
  bool HasPrompt() const { return displayed != nullptr; }
  bool HasOpenPrompt() const;

  // Each answers whether it had an effect.
  bool SubmitSelection(EntityID entity);
  bool CancelSelection();
  // Ends it now. A second call does nothing.
  void Interrupted();
  // What goes on once it has been left, or none. The next step is shown only after that.
  const CommandPtr& Exit() const { return exit; }

 protected:
  // Answers the step without showing it, where there is nothing to ask, and says whether it did.
  virtual bool autoAdvance() { return false; }
  // The flight before the step is shown, or none. Unless overridden, back to where the player last looked.
  virtual CommandPtr moveCamera();
  virtual void enterNode() {}
  virtual Steps<Wait> showTutorialActions() { return runLesson(); }
  // Waits for the player. It is not resumed once the command has been interrupted.
  virtual Steps<Wait> idle() = 0;
  virtual bool submitSelection(EntityID /*entity*/) { return false; }
  // Whether a lesson lets the player tap this now.
  virtual bool isAllowed(EntityID entity) const;
  // Once, if enterNode() has run. Answers what the next step has to wait for, or none.
  virtual CommandPtr exitNode() { return nullptr; }

  // ---- Each of these lasts until the step is left. ----

  void keep(Subscription held) { kept.push_back(std::move(held)); }
  void hint(EntityID entity, std::string_view name);
  // Marks the place and the figures that the move in progress starts from.
  void hintMovingPieces();
  // The prompt line tells what is asked.
  void showPromptLine();
  // Takes an entity from CreateTemporaryEntity().
  EntityComponent& temporary(EntityComponent& entity);
  // Opens a prompt, which is withdrawn unless it has been resolved.
  void display(KavonModalScope scope, std::shared_ptr<SelectionPrompt> prompt);

  // ---- For the stages ----

  // Whether what was displayed has been resolved, or can't be shown, which then counts as dismissed.
  bool closed() const;
  Steps<Wait> untilSeen();
  Steps<Wait> untilResolved();
  // Taps are refused meanwhile.
  Steps<Wait> runLesson(std::optional<int> stage = {});
  // A lesson points at the entity while the answer is held.
  [[nodiscard]] static Subscription pointAt(EntityID entity);
  // None without a camera.
  static CommandPtr flyTo(EntityID entity, const std::string& location);

  void answer(EntityID entity) const;
  void answer(int number) const;
  // Goes back, or else on without a choice. Where the rules allow neither, the match is stuck.
  void decline() const;
  // For autoAdvance(): answers a step that can't be cancelled and offers one entity.
  bool takeOnlyChoice() const;

  // The step as what its kind is known to be. Throws std::bad_cast for another one.
  template <class T>
  T& nodeAs() const {
    return dynamic_cast<T&>(*node);
  }
  IEntityListSelection& list() const { return nodeAs<IEntityListSelection>(); }
  // What the step asks, or else its question, as a person reads it.
  std::string promptText() const;
  Factions localFaction() const;

  KavonEntities& entities;
  KavonSelectionResponder& responder;
  bool selectionAllowed = false;
  // A press that began before wasn't meant for it.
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

// Replaces what the kind had.
void Register(const std::string& kind, Maker maker);
template <class T>
void Register(const std::string& kind) {
  Register(kind, [](SelectionNode& node) { return std::make_shared<T>(node); });
}
std::set<std::string> Kinds();

// A list of entities of any other kind is chosen on the board. None for any other step.
SelectionCommandPtr Create(SelectionNode& node);

}  // namespace SelectionCommands

}  // namespace client::match
