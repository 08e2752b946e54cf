#pragma once

#include <memory>
#include <vector>

#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "framework/match/match.h"
#include "runtime/component.h"

namespace framework::match {

// Something that the client shows before the rules have said so.
class IPrediction {
 public:
  virtual ~IPrediction() = default;
  // It has been shown to its end.
  virtual bool Completed() const = 0;
  // What takes it back, or none.
  virtual CommandPtr GetRewindCommand() = 0;
};
using PredictionPtr = std::shared_ptr<IPrediction>;

// The service that takes predictions back when the question ends during which they were made.
class PrescienceAuthority final : public Component {
 public:
  void Add(PredictionPtr prediction) { predictions.push_back(std::move(prediction)); }
  // Forgets them as they are.
  void Clear() { predictions.clear(); }
  // Waits until all have completed, and then takes them back, the newest first. None when there are none.
  CommandPtr GetRewindCommandAndClear();

  RECORD(PrescienceAuthority);

 private:
  void onStart() override;

  std::vector<PredictionPtr> predictions;
  Subscription beginning, ending;
};

}  // namespace framework::match
