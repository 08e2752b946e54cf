#pragma once

#include <memory>
#include <vector>

#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "framework/match/match.h"
#include "runtime/component.h"

namespace framework::match {

// Something that the client shows before the rules have confirmed it.
class IPrediction {
 public:
  virtual ~IPrediction() = default;
  // Returns whether the prediction has been shown to its end.
  virtual bool Completed() const = 0;
  // Returns the command that undoes the prediction, or nullptr.
  virtual CommandPtr GetRewindCommand() = 0;
};
using PredictionPtr = std::shared_ptr<IPrediction>;

// The service that undoes predictions: what was shown before the rules had confirmed it. At the end of a question, it
// undoes all that were made meanwhile.
class PrescienceAuthority final : public Component {
 public:
  void Add(PredictionPtr prediction) { predictions.push_back(std::move(prediction)); }
  // Forgets all predictions without undoing them.
  void Clear() { predictions.clear(); }
  // Returns a command that waits until all predictions have completed, then undoes them, the newest first. Returns
  // nullptr if there are none.
  CommandPtr GetRewindCommandAndClear();

  RECORD(PrescienceAuthority);

 private:
  void onStart() override;

  std::vector<PredictionPtr> predictions;
  Subscription beginning, ending;
};

}  // namespace framework::match
