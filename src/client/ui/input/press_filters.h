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

// Lets through presses of fingers, or of certain buttons of the mouse.
class PressKindFilter final : public PressFilter {
 public:
  bool touch = false, left = false, right = false, middle = false;

  bool Matches(const Press& press) const override;

  RECORD(PressKindFilter);
};

VORN_ENUM(PressType, Touch, Click);

// Lets through all presses while the person uses a certain kind of input: fingers for PressType::Touch, the mouse for
// PressType::Click.
class FilterPressByTouch final : public PressFilter {
 public:
  PressType RespondsTo = PressType::Touch;

  bool Matches(const Press& press) const override;

  RECORD(FilterPressByTouch);
};

// Lets through presses on its object, or on an object below it in the hierarchy. For a press that has ended, the place
// where it ended counts. For any other press, it is the place where the press began.
class FilterPressWithinHierarchy final : public PressFilter {
 public:
  bool Matches(const Press& press) const override {
    return (press.Ended ? press.Current : press.Down).Contains(Object());
  }

  RECORD(FilterPressWithinHierarchy);
};

// Raises an event when a press starts or ends anywhere: `onSuccess` if the filters let it through, else `onFail`. All
// filters on its object must let the press through, except for those in `matchAny`: of these, one is enough.
//
// If a scene file connects one of these events to a function of another component, the function gets the position of
// the press on the screen.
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

// Writes a press as its current position on the screen. When a scene file connects an event to a function, the function
// gets this position instead of the press.
template <>
struct foundation::Json<client::ui::PressPtr> {
  static void Write(JsonWriter& writer, const client::ui::PressPtr& press) {
    Json<platform::vec2>::Write(writer, press->Current.Position);
  }
};
