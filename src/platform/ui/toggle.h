#pragma once

#include <vector>

#include "platform/scene/scene_event.h"
#include "platform/ui/selectable.h"

namespace platform {

class Toggle;

// A group of toggles of which at most one is on.
class ToggleGroup final : public Component {
 public:
  // Whether all may be off; else the last one stays on.
  bool allowSwitchOff = false;

  std::vector<Toggle*> Toggles() const;
  Toggle* Active() const;
  // Turns all toggles off, even if `allowSwitchOff` is false.
  void SetAllOff();

  RECORD(ToggleGroup);
};

class Toggle : public Selectable, public ClickHandler, public SubmitHandler {
 public:
  // An object that is shown only while the toggle is on.
  Ref<SceneObject> mark;
  Ref<ToggleGroup> group;
  SceneEvent<bool> OnChanged;

  bool IsOn() const { return on; }
  // Raises OnChanged if the value has changed.
  void SetOn(bool wanted);
  void SetOnQuietly(bool wanted);

  void Flip() { SetOn(!IsOn()); }
  void Clicked(PointerData& pointer) override;
  void Submitted(EventData& data) override;

  RECORD(Toggle);

 protected:
  void onStart() override;

 private:
  friend class ToggleGroup;
  void show();

  bool on = false;
};

}  // namespace platform
