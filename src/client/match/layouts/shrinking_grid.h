#pragma once

#include "client/match/layouts/slot_layouts.h"

namespace client::match {

// The slots are in a GridLayout on a child object, whose pivot is its upper left corner. If there are more slots than
// `columns` by `rows`, the grid is scaled down and given more columns, so that it covers no more than before.
class ShrinkingGridLayout final : public OnDemandSlottedLayout {
 public:
  // The size of the grid, measured in slots of full size. Both are at least 1. With 2.5 rows, for example, there is
  // room for two rows of full size, or for three rows of smaller slots.
  int columns = 1;
  float rows = 1;

  RECORD(ShrinkingGridLayout);

 private:
  void showSlots(std::size_t count) override;
};

}  // namespace client::match
