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

// Beside such a component: tells whether its pages can be turned, at first and whenever that changes.
class EventsForCanPageDisplay final : public VersionedView<IPaginatedDisplay> {
 public:
  SceneEvent<bool> onCanDecrement, onCanIncrement;

  RECORD(EventsForCanPageDisplay);

 private:
  void start() override { SetModel(Object().Find<IPaginatedDisplay>()); }
  void dirtyUpdate() override;

  std::optional<bool> couldDecrement, couldIncrement;
};

// Tells whenever an object has gained or lost a child: in the first frame, when that has happened before.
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

// In a row of a list: lets its button tell those above which row it is.
//
//   chosen = AddListener<DataCompositionEvent>(Object(), [this](DataCompositionEvent& event) { ... });
class DataCompositionEvents final : public DataSubscriber {
 public:
  void Event_FireEvent();

  RECORD(DataCompositionEvents);
};

}  // namespace client::ui
