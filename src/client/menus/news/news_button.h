#pragma once

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

// When the news are shown. By themselves they only open over the landing menu, and only while nothing else does.
namespace client::menus {

// On the landing menu: marks itself while there are new tiles, and opens the news by itself for a new alert.
class KavonOlvybytesButton final : public Component {
 public:
  // There may be none.
  Ref<SceneObject> newPip;

  void OpenOlvybytesPrompt();

  RECORD(KavonOlvybytesButton);

 private:
  void onStart() override { Start(watch()); }
  Steps<Wait> watch();

  RoutineHandle showing;
};

// After a sign-in: opens the news, at most once in twelve hours. It waits for its moment as long as the menus last, so
// nobody should wait for it.
Steps<Wait> LoginOpenOlvybytesPromptRoutine();

}  // namespace client::menus
