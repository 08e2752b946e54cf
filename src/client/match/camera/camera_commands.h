#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/match/sequences/generic_sequence.h"

namespace game {
struct CameraMoved;
}

// What the rules ask of the camera.

namespace client::match {

// To the place that the message names, in its turn among the animations of its sequence.
class CameraMovedCommand final : public Command, public IKavonFXCommand {
 public:
  explicit CameraMovedCommand(std::shared_ptr<CameraMoved> message) : message(std::move(message)) {}

  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}

 private:
  Steps<Wait> execute() override;

  const std::shared_ptr<const CameraMoved> message;
};

// The match is set up: the camera glides over the board, and to where all of it is seen.
class GameInitializedSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override;
  void showDrift();
};

}  // namespace client::match
