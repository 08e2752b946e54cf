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

// A child command that wants to know in which sequence it plays. It is told before it runs.
class ISequenceAttributeHandler {
 public:
  virtual ~ISequenceAttributeHandler() = default;
  virtual void HandleAttributes(const std::string& sequenceName, const ReadOnlyAttributes& attributes) = 0;
};

// A child command that is an animation: it plays in its turn among the moves, not when the fold reaches it.
class IKavonFXCommand : public ISequenceAttributeHandler {};

// A sequence whose animations an outer sequence can hold back, and play in their turn among its own.
class IKavonAnimationSequence {
 public:
  virtual ~IKavonAnimationSequence() = default;

  // Off: running it only folds.
  bool RunAnimations = true;
  // Plays what was held back.
  virtual Steps<Wait> PlayAnimations() = 0;
  // Hands that over instead. Whoever takes it plays it, or the moves in it never reach the tree.
  virtual std::vector<CommandPtr> ExtractAnimationCommands() = 0;
};

// Stands for an inner sequence among the animations of an outer one.
class PlaySequenceAnimationCommand final : public Command {
 public:
  explicit PlaySequenceAnimationCommand(std::shared_ptr<IKavonAnimationSequence> sequence)
      : sequence(std::move(sequence)) {}

  const std::shared_ptr<IKavonAnimationSequence> sequence;

 private:
  Steps<Wait> execute() override { return sequence->PlayAnimations(); }
};

// How a sequence is shown unless it has a class of its own, and the base of most that have.
//
// It first folds its children: introductions, attributes and the like change the tree at once; unbroken runs of moves
// between the same two piles become one group each (group_command.h); groups, effects and inner sequences line up as
// its animations. Then it plays these, one after another. A move reaches the tree when its group plays, and so always
// in the order of the rules. Where the player only watches, a pause follows what is to be read.
//
// Whatever fails is logged and passed over, also a step of a derived class: the tree still gets every change.
class KavonGenericSequence : public SequenceCommand, public IKavonAnimationSequence {
 public:
  KavonGenericSequence(SequenceID id, std::string name, std::vector<CommandPtr> sequence)
      : SequenceCommand(id, std::move(name), std::move(sequence)) {}

  Steps<Wait> PlayAnimations() final;
  std::vector<CommandPtr> ExtractAnimationCommands() final { return std::exchange(animations, {}); }

 protected:
  // A derived class puts its own steps around either: `co_yield Each(KavonGenericSequence::executeSequence());`.
  // The first folds, and then plays unless it is held back. The second must run every group, or hand it on.
  Steps<Wait> executeSequence() override;
  virtual Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands);

 private:
  Steps<Wait> execute() final;
  Steps<Wait> fold();
  // Whether somebody at this device loses something.
  bool concernsPlayer() const;
  void foldMove(const std::shared_ptr<MirrelEntityMovedCommand>& move);
  void foldIntroduction(EntityID entity);
  KavonMirrelGroupCommand& groupFor(EntityID start, EntityID dest);
  KavonMirrelGroupCommand* lastGroup() const;
  EntityID parentAfterMoves(EntityID entity) const;

  std::size_t folded = 0;
  std::vector<CommandPtr> animations;
  // Where the moves that are held back will take their entities. Inner sequences share it.
  using Destinations = std::unordered_map<EntityID, EntityID>;
  std::shared_ptr<Destinations> movedTo = std::make_shared<Destinations>();
};

// Runs a command to its end within the steps of the caller, so that one that doesn't wait costs no frame. What it
// throws is logged: `co_yield Each(PlayToEnd(command));`.
Steps<Wait> PlayToEnd(CommandPtr command);

// Runs commands side by side until all have ended. Unlike those of ExecuteParallel, they end with the match's scene.
Steps<Wait> PlayTogether(std::vector<CommandPtr> commands);

}  // namespace client::match
