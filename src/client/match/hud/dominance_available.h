#pragma once

#include <cstddef>

#include "client/match/match.h"
#include "client/ui/views/observer.h"
#include "platform/animation/animator.h"

namespace client::match {

// In a view of the open dominance cards: draws attention to another one that can be claimed.
class DominanceAvailable final : public Observer {
 public:
  Ref<Animator> dominanceAnimator;

  void DirtyUpdate() override;

  RECORD(DominanceAvailable);

 private:
  std::size_t previousChildCount = 0;
};

}  // namespace client::match
