#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/match/sequences/generic_sequence.h"

namespace game {
struct CameraMoved;
}

// Camera movements that the rules ask for.

namespace client::match {

// Moves the camera to the place that the message names. The flight begins after the earlier animations of the sequence.
class CameraMovedCommand final : public Command, public IKavonFXCommand {
 public:
  explicit CameraMovedCommand(std::shared_ptr<CameraMoved> message) : message(std::move(message)) {}

  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}

 private:
  Steps<Wait> execute() override;

  const std::shared_ptr<const CameraMoved> message;
};

// Played when the match is set up. The camera glides over the board, and then flies to where it sees the whole board.
// Lessons can turn this off.
class GameInitializedSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
  void showDrift();
};

}  // namespace client::match
