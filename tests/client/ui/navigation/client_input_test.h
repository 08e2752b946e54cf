#pragma once

#include "client/ui/client_ui_test.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/commands/command_executor.h"

namespace client::ui {

// Has the client's own event system, which outlives the scenes, as the services do.
class ClientInputTest : public ClientUiTest {
 protected:
  ClientInputTest() {
    events->Object().DestroyNow();
    events = Lasting("ui/event_system").Find<EventSystem>();
    events->Object().Add<CommandExecutor>();
    RunFrame();
  }

  static SceneObject& Lasting(std::string_view path) {
    SceneObject& object = Content::Main().Load<Template>(path)->Instantiate();
    Scenes::Main().Persist(object);
    return object;
  }
  void RunFor(double seconds) {
    app->MainLoop().RunUntil([] { return false; }, seconds);
  }
  void Stroke(Key key) {
    Script().Stroke(key);
    Play();
  }
  // Switches from the mouse to the gamepad, with a button that moves nothing.
  void TakeGamepad() {
    Script().Press(GamepadButton::LeftStick);
    Play();
  }
  std::string SelectedName() const { return events->Selected() ? events->Selected()->Name() : ""; }
};

}  // namespace client::ui
