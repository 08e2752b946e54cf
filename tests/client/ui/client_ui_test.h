#pragma once

#include <utility>

#include "client/ui/ui.h"
#include "foundation/commands/finder.h"
#include "platform/device/device.h"
#include "platform/scene/scene_text.h"
#include "platform/ui/label.h"
#include "platform/ui/ui_test.h"

namespace client::ui {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A canvas on a desktop device, with the components of the client.
class ClientUiTest : public UiTest {
 protected:
  ClientUiTest() { RegisterUi(); }

  void RunFrames(int frames) {
    while (frames-- > 0) RunFrame();
  }
  // Builds the objects that a template file with this text describes.
  SceneObject& Build(const std::string& json) { return BuildTemplate(SceneText("test", json), screen, {}); }
  template <class T>
  T& AddService() {
    SceneObject& object = Create("Service");
    object.SetTag(Finder::Tag);
    return object.Add<T>();
  }
  // Returns and clears the warnings and errors so far.
  std::vector<std::string> TakeComplaints() { return std::exchange(complaints, {}); }

  // Returns the texts of the active labels below an object, from top to bottom.
  static std::vector<std::string> TextsBelow(const SceneObject& object) {
    std::vector<std::string> texts;
    for (const Label* label : object.FindAllBelow<Label>()) texts.push_back(label->Text());
    return texts;
  }

  Device device{{.platform = PlatformKind::Linux, .home = folder}};
};

}  // namespace client::ui
