#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/core/data/versioned_list.h"
#include "runtime/event.h"

// The facets that hold a value of any type: an identifier, a list, a choice.

namespace client::core {

template <class T>
struct IDComponent : DataComponent {
  explicit IDComponent(T id) : ID(std::move(id)) {}

  T ID;
};

template <class T>
class ListData : public VersionedDataComponent {
 public:
  explicit ListData(std::vector<T> items = {}) : list(std::move(items)) {}

  std::uint64_t Version() const override { return VersionedDataComponent::Version() + list.Version(); }
  const VersionedList<T>& List() const { return list; }
  // The same items are no change.
  void SetData(std::vector<T> items) { list.Set(std::move(items)); }

 protected:
  VersionedList<T> list;
};

// What is chosen; as a rule one of the compositions of a list beside it.
template <class T = DataCompositionPtr>
class SelectedData : public VersionedDataComponent {
 public:
  explicit SelectedData(T initial = {}) : selected(std::move(initial)) {}

  const T& Selected() const { return selected; }
  // Choosing what is chosen does nothing.
  void SetSelected(T choice) {
    if (SameValue(selected, choice)) return;
    selected = choice;
    markDirty();
    OnSelectionChanged.Raise(choice);
  }

  Event<const T&> OnSelectionChanged;

 private:
  T selected;
};

// Tells a list whether to come back to where it was scrolled.
struct ScrollPositionData : DataComponent {
  explicit ScrollPositionData(bool restore) : ShouldRestoreScroll(restore) {}

  bool ShouldRestoreScroll;
};

}  // namespace client::core
