#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/match/sequences/generic_sequence.h"

namespace client::match {

// Runs a command. But if it is a group of moves, they are carried out at once, without an animation.
class DontAnimate final : public Command {
 public:
  explicit DontAnimate(CommandPtr innerCommand) : inner(std::move(innerCommand)) {}

 private:
  Steps<Wait> execute() override;

  const CommandPtr inner;
};

// A sequence that nobody sees. Afterwards the entity tree and the piles are as if it had been shown.
class NoopSequence final : public KavonGenericSequence {
 public:
  NoopSequence(SequenceID id, std::string name, const std::vector<CommandPtr>& sequence);

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

}  // namespace client::match
