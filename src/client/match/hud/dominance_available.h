#pragma once

#include <cstddef>

#include "client/match/match.h"
#include "client/ui/views/observer.h"
#include "platform/animation/animator.h"

namespace client::match {

// Draws attention to each new card in a view of the dominance cards that can be claimed.
class DominanceAvailable final : public Observer {
 public:
  Ref<Animator> dominanceAnimator;

  void DirtyUpdate() override;

  RECORD(DominanceAvailable);

 private:
  std::size_t previousChildCount = 0;
};

}  // namespace client::match
