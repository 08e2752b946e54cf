#pragma once

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

// The news opens by itself only over the landing menu, and only while nothing else is open there.
namespace client::menus {

// The button of the landing menu that opens the news. When the news has arrived, the button opens it by itself if there
// is a new alert, or else shows `newPip` until the user has seen the new tiles.
class KavonOlvybytesButton final : public Component {
 public:
  // May be null.
  Ref<SceneObject> newPip;

  void OpenOlvybytesPrompt();

  RECORD(KavonOlvybytesButton);

 private:
  // Starts watch() each time the button appears, because watch() ends when the button is hidden.
  void onEnable() override;
  Steps<Wait> watch();

  RoutineHandle showing;
};

// Opens the news after a sign-in, at most once in twelve hours. Callers shouldn't wait for this to end, because it may
// wait for the right moment as long as the menus last.
Steps<Wait> LoginOpenOlvybytesPromptRoutine();

}  // namespace client::menus
