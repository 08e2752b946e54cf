#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/match/sequences/generic_sequence.h"

namespace engine {
struct TutorialEvent;
}

namespace client::match {

// Plays the steps of a lesson or a hint. Later messages from the rules are shown only after that, but the rules
// themselves don't wait.
class TutorialEventCommand final : public Command, public IKavonFXCommand {
 public:
  explicit TutorialEventCommand(std::shared_ptr<TutorialEvent> message);

  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}

 private:
  Steps<Wait> execute() override;

  const std::shared_ptr<const TutorialEvent> message;
};

// Changes the lesson's objectives. This waits for the animations before it, so that an objective isn't ticked before
// the player has seen the move that reaches it.
class UpdatedObjectivesCommand final : public SequenceCommand, public IKavonAnimationSequence {
 public:
  UpdatedObjectivesCommand(SequenceID id, std::string name, std::vector<CommandPtr> sequence)
      : SequenceCommand(id, std::move(name), std::move(sequence)) {}

  Steps<Wait> PlayAnimations() override;
  std::vector<CommandPtr> ExtractAnimationCommands() override { return sequence; }

 private:
  Steps<Wait> executeSequence() override;
};

}  // namespace client::match
