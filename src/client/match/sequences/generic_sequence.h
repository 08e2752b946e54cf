#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/match/match.h"
#include "foundation/commands/sequences/sequence_command.h"

namespace client::ui {
class MirrelEntityMovedCommand;
}  // namespace client::ui

namespace client::match {

class KavonMirrelGroupCommand;

// A child command of a sequence that needs to know the sequence's name and attributes. HandleAttributes() is called
// before the command runs.
class ISequenceAttributeHandler {
 public:
  virtual ~ISequenceAttributeHandler() = default;
  virtual void HandleAttributes(const std::string& sequenceName, const ReadOnlyAttributes& attributes) = 0;
};

// A child command that counts as an animation, such as an effect, a pause or a step of a lesson. It waits for the
// animations before it, such as moves of cards, instead of running at once.
class IKavonFXCommand : public ISequenceAttributeHandler {};

// A sequence whose animations can be held back. An outer sequence uses this to play them in their turn among its own
// animations.
class IKavonAnimationSequence {
 public:
  virtual ~IKavonAnimationSequence() = default;

  // If this is false, running the sequence holds its animations back instead of playing them.
  bool RunAnimations = true;
  // Plays the animations that were held back.
  virtual Steps<Wait> PlayAnimations() = 0;
  // Returns the animations that were held back. The caller must play them, or their moves never reach the entity tree.
  virtual std::vector<CommandPtr> ExtractAnimationCommands() = 0;
};

// Plays an inner sequence as one of the animations of the outer one.
class PlaySequenceAnimationCommand final : public Command {
 public:
  explicit PlaySequenceAnimationCommand(std::shared_ptr<IKavonAnimationSequence> sequence)
      : sequence(std::move(sequence)) {}

  const std::shared_ptr<IKavonAnimationSequence> sequence;

 private:
  Steps<Wait> execute() override { return sequence->PlayAnimations(); }
};

// Plays the sequences that have no class of their own, and is the base of most classes for the others.
//
// It first folds its children into a list of animations: groups of moves, effects, and inner sequences. Consecutive
// moves between the same two piles become one group (group_command.h). Children that aren't animations, such as
// introductions and changed attributes, change the entity tree at once.
//
// Then the animations play one after another. A move changes the tree when its group plays, so moves always happen in
// the order of the rules. On another player's turn, a pause follows if there was something to read.
//
// If a step throws, even in a derived class, the exception is logged, and the tree still gets every change.
class KavonGenericSequence : public SequenceCommand, public IKavonAnimationSequence {
 public:
  KavonGenericSequence(SequenceID id, std::string name, std::vector<CommandPtr> sequence)
      : SequenceCommand(id, std::move(name), std::move(sequence)) {}

  Steps<Wait> PlayAnimations() final;
  std::vector<CommandPtr> ExtractAnimationCommands() final { return std::exchange(animations, {}); }

 protected:
  // Derived classes override these functions to add steps. `co_yield Each(KavonGenericSequence::executeSequence());`
  // runs the steps of this class.
  //
  // executeSequence() turns the sequence's children into animations, and then plays the animations if RunAnimations is
  // true. An override of runAnimationCommands() must run every KavonMirrelGroupCommand in `commands`, or pass it on to
  // other code that runs it, such as KavonGenericSequence::runAnimationCommands().
  Steps<Wait> executeSequence() override;
  virtual Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands);

 private:
  Steps<Wait> execute() final;
  Steps<Wait> fold();
  // Returns whether the sequence takes cards or pieces from a player at this device.
  bool concernsPlayer() const;
  void foldMove(const std::shared_ptr<MirrelEntityMovedCommand>& move);
  void foldIntroduction(EntityID entity);
  KavonMirrelGroupCommand& groupFor(EntityID start, EntityID dest);
  KavonMirrelGroupCommand* lastGroup() const;
  EntityID parentAfterMoves(EntityID entity) const;

  std::size_t folded = 0;
  std::vector<CommandPtr> animations;
  // Maps each entity to the pile where the moves processed so far will take it. The entity tree only changes later,
  // when these moves are played. Inner sequences share this map.
  using Destinations = std::unordered_map<EntityID, EntityID>;
  std::shared_ptr<Destinations> movedTo = std::make_shared<Destinations>();
};

// Runs a command to its end as a part of the caller's steps, so a command that doesn't wait costs no frame. Logs
// exceptions. Usage: `co_yield Each(PlayToEnd(command));`.
Steps<Wait> PlayToEnd(CommandPtr command);

// Runs commands side by side until all have ended. Unlike with ExecuteParallel, they are stopped when the match's scene
// is unloaded.
Steps<Wait> PlayTogether(std::vector<CommandPtr> commands);

}  // namespace client::match
