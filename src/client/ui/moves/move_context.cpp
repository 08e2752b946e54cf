/*
 * Holds the data of one move. The lists of views and slots grow together in AddView(), so the same
 * index belongs to the same view in both.
 */
#include "client/ui/moves/move_context.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "runtime/entropy.h"

namespace client::ui {

MoveContext::MoveContext(std::string sequenceName, ContainerView* start, ContainerView* dest)
    : sequenceName(std::move(sequenceName)),
      start(start),
      dest(dest),
      newSize(dest ? static_cast<int>(dest->Views().size()) : 0) {}

void MoveContext::AddView(int slot, UnitView& view) {
  views.emplace_back(&view);
  slots.push_back(slot);
}

float MoveContext::GetStagger() const {
  // Equal or reversed limits give the upper one, without a random number.
  if (stagger.least >= stagger.most) return stagger.most;
  // A remainder of 500 gives the middle, for example 0.2 for limits of 0.1 and 0.3.
  return std::lerp(stagger.least, stagger.most, static_cast<float>(entropy::Next() % 1001) / 1000);
}

bool MoveContext::Overlaps(const MoveContext& other) const {
  // Empty references are skipped, otherwise two views that are gone would count as a common one.
  return std::ranges::any_of(views, [&](const auto& view) { return view && std::ranges::count(other.views, view); });
}

}  // namespace client::ui
