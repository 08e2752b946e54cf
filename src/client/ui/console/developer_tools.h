#pragma once

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "runtime/scene_object.h"

namespace client::ui {

// Settings for the speed of game time, for scenes that need them. Matches use only `Clock`, not this component. There
// is no keyboard shortcut for these settings, because players could press it, too.
class Timelord final : public Component {
 public:
  float DefaultTimeScale() const { return defaultTimeScale; }
  // Also changes the speed of the clock at once.
  void SetDefaultTimeScale(float scale);

  bool SpeedUpActive = false;
  bool SlowDownActive() const { return slowDownActive; }
  // Slowing down can't be switched on while SpeedUpActive is true.
  void SetSlowDownActive(bool on) {
    if (!on || !SpeedUpActive) slowDownActive = on;
  }

  RECORD(Timelord);

 private:
  float defaultTimeScale = 1;
  bool slowDownActive = false;
};

// Marks an object that is only for those who make the scene: the game destroys it as soon as it awakes.
class DestroyInRelease final : public Component {
 public:
  RECORD(DestroyInRelease);

 private:
  void onAwake() override { Object().Destroy(); }
};

}  // namespace client::ui
