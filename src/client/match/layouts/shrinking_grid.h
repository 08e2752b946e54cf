#pragma once

#include "client/match/layouts/slot_layouts.h"

namespace client::match {

// Its slots stand in a GridLayout on a child, whose pivot is its upper left corner. When there are more than `columns`
// by `rows`, the grid is scaled down and given more columns, so that it covers no more than before.
class ShrinkingGridLayout final : public OnDemandSlottedLayout {
 public:
  // What fits at full size, both at least 1. A fraction of a row is of use once the slots are smaller.
  int columns = 1;
  float rows = 1;

  RECORD(ShrinkingGridLayout);

 private:
  void showSlots(std::size_t count) override;
};

}  // namespace client::match
