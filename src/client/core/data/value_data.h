#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/core/data/versioned_list.h"
#include "runtime/event.h"

// Data components that hold a value of any type: an identifier, a list, a selection.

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
  // Setting the same items again doesn't count as a change.
  void SetData(std::vector<T> items) { list.Set(std::move(items)); }

 protected:
  VersionedList<T> list;
};

// The selected value, usually an item of a list in the same DataComposition.
template <class T = DataCompositionPtr>
class SelectedData : public VersionedDataComponent {
 public:
  explicit SelectedData(T initial = {}) : selected(std::move(initial)) {}

  const T& Selected() const { return selected; }
  // Does nothing if `choice` is already selected.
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

// Tells a list whether to restore its scroll position.
struct ScrollPositionData : DataComponent {
  explicit ScrollPositionData(bool restore) : ShouldRestoreScroll(restore) {}

  bool ShouldRestoreScroll;
};

}  // namespace client::core
