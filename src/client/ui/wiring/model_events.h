#pragma once

#include <optional>

#include "client/core/data/subscriber.h"
#include "client/core/data/versioned_view.h"
#include "client/core/events/event_bus.h"
#include "client/ui/ui.h"
#include "client/ui/validation/scene_versions.h"
#include "platform/scene/scene_event.h"

namespace client::ui {

// A component that shows its things page by page.
class IPaginatedDisplay : public IVersionedModel {
 public:
  virtual bool CanDecrementDisplay() const = 0;
  virtual bool CanIncrementDisplay() const = 0;
  virtual void Event_DecrementDisplay() = 0;
  virtual void Event_IncrementDisplay() = 0;
};

// Raises events that say whether the IPaginatedDisplay on the same object has a previous and a next page. Each event is
// raised once at the start, and then whenever its value changes.
class EventsForCanPageDisplay final : public VersionedView<IPaginatedDisplay> {
 public:
  SceneEvent<bool> onCanDecrement, onCanIncrement;

  RECORD(EventsForCanPageDisplay);

 private:
  void start() override { SetModel(Object().Find<IPaginatedDisplay>()); }
  void dirtyUpdate() override;

  std::optional<bool> couldDecrement, couldIncrement;
};

// Raises an event whenever an object has gained or lost a child, or their order has changed. If that has already
// happened before this component's first frame, the event is raised in that frame.
class EventsForVersionedParentTransformChange final : public Component {
 public:
  Ref<VersionedParentTransform> versionedTransform;
  SceneEvent<> onVersionChanged;

  RECORD(EventsForVersionedParentTransformChange);

 private:
  void onUpdate() override;

  std::uint64_t cachedVersion = 0;
};

struct DataCompositionEvent final : BubbleEvent {
  DataCompositionPtr data;

  DESCRIBED(DataCompositionEvent);
};

// Belongs on the row of a list. When the row's button calls Event_FireEvent(), the objects above the row in the
// hierarchy receive a DataCompositionEvent with the row's data. To listen for it:
//
//   chosen = AddListener<DataCompositionEvent>(Object(), [this](DataCompositionEvent& event) { ... });
class DataCompositionEvents final : public DataSubscriber {
 public:
  void Event_FireEvent();

  RECORD(DataCompositionEvents);
};

}  // namespace client::ui
