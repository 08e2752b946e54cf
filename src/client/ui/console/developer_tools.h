#pragma once

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "runtime/scene_object.h"

namespace client::ui {

// Keeps the settings for how fast game time passes, for a scene that wants some. No match has one: the time itself is
// `Clock`. No key changes them: players have the console, too.
class Timelord final : public Component {
 public:
  float DefaultTimeScale() const { return defaultTimeScale; }
  // The clock takes it at once.
  void SetDefaultTimeScale(float scale);

  bool SpeedUpActive = false;
  bool SlowDownActive() const { return slowDownActive; }
  // It can't be switched on while speeding up is.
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
