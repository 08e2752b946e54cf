#pragma once

#include <cstdint>

#include "client/core/data/versioned_view.h"
#include "client/match/selection/responder.h"

namespace client::match {

// A control that is drawn again at each new step of a question, and after each choice within a step.
class ResponderView : public VersionedView<KavonSelectionResponder> {
 protected:
  std::uint64_t currentModelVersion() const override { return Model()->ChoiceVersion(); }

 private:
  void start() final { SetModel(&KavonSelectionResponder::Get()); }
};

}  // namespace client::match
