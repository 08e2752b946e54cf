#pragma once

#include "client/ui/input/press.h"
#include "platform/scene/scene_event.h"
#include "platform/scene/scene_json.h"

namespace client::ui {

// Says which presses the other components of its object care about.
class PressFilter : public Component {
 public:
  virtual bool Matches(const Press& press) const = 0;

  // Whether all filters on an object let a press through.
  static bool AllMatch(const SceneObject& object, const Press& press);
};

// Fingers, or buttons of the mouse.
class PressKindFilter final : public PressFilter {
 public:
  bool touch = false, left = false, right = false, middle = false;

  bool Matches(const Press& press) const override;

  RECORD(PressKindFilter);
};

VORN_ENUM(PressType, Touch, Click);

// Any press, while the person uses fingers, or while they use the mouse.
class FilterPressByTouch final : public PressFilter {
 public:
  PressType RespondsTo = PressType::Touch;

  bool Matches(const Press& press) const override;

  RECORD(FilterPressByTouch);
};

// Those on its object or below it: one that has ended by where it went up, any other by where it went down.
class FilterPressWithinHierarchy final : public PressFilter {
 public:
  bool Matches(const Press& press) const override {
    return (press.Ended ? press.Current : press.Down).Contains(Object());
  }

  RECORD(FilterPressWithinHierarchy);
};

// Tells of each press anywhere whether the filters on its object let it through. Of those in `matchAny` one is enough.
// The operations that a scene file calls get the press as its place on the screen.
class FilteredPressEventActions final : public Component {
 public:
  bool handlePressStart = true, handlePressEnd = true;
  std::vector<Ref<PressFilter>> matchAny;
  SceneEvent<PressPtr> onSuccess, onFail;

  RECORD(FilteredPressEventActions);

 private:
  void onStart() override;
  bool letsThrough(const Press& press) const;

  Subscription listening;
};

}  // namespace client::ui

// For the operations that scene files name, it is where it is now.
template <>
struct foundation::Json<client::ui::PressPtr> {
  static void Write(JsonWriter& writer, const client::ui::PressPtr& press) {
    Json<platform::vec2>::Write(writer, press->Current.Position);
  }
};
