#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/match/sequences/generic_sequence.h"

namespace client::match {

// Runs a command without its animation: a group of moves ends at once. Any other command runs as it is.
class DontAnimate final : public Command {
 public:
  explicit DontAnimate(CommandPtr innerCommand) : inner(std::move(innerCommand)) {}

 private:
  Steps<Wait> execute() override;

  const CommandPtr inner;
};

// What nobody is to see. The tree and the piles are afterwards as if it had been shown.
class NoopSequence final : public KavonGenericSequence {
 public:
  NoopSequence(SequenceID id, std::string name, const std::vector<CommandPtr>& sequence);

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override;
};

}  // namespace client::match
