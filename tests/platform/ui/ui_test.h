#pragma once

#include "platform/platform_test.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/template.h"
#include "platform/ui/event_system.h"
#include "platform/ui/pointer_module.h"

namespace platform {

// Has an event system and a canvas of 1000 by 600 pixels, which are its units. The content is the program's own.
class UiTest : public PlatformTest {
 protected:
  explicit UiTest(bool headless = true) {
    Options options;
    options.headless = headless;
    options.size = {1000, 600};
    app = std::make_unique<Platform>(std::move(options));
    SceneObject& systems = Create("Events");
    events = &systems.Add<EventSystem>();
    systems.Add<PointerModule>();
    screen = &Create("Canvas");
    screen->Add<Canvas>().designSize = {1000, 600};
    // The first frame only activates the input module.
    RunFrame();
  }
  ~UiTest() override { EXPECT_THAT(complaints, testing::IsEmpty()); }

  // An object on the canvas; places count from its lower left corner.
  SceneObject& Add(std::string name, const Rect& place, SceneObject* parent = nullptr) {
    SceneObject& object = (parent ? parent : screen)->CreateChild(std::move(name));
    RectOf(object).Place({0, 0}, {0, 0}, place.Min(), place.Size());
    return object;
  }
  // One of the program's templates.
  SceneObject& AddTemplate(std::string_view path, const Rect& place) {
    SceneObject& object = Content::Main().Load<Template>(path)->Instantiate(screen);
    RectOf(object).Place({0, 0}, {0, 0}, place.Min(), place.Size());
    return object;
  }

  static vec2 CenterOf(const SceneObject& object) {
    return vec2(TransformOf(object).PointToWorld(vec3(RectOf(object).Area().Center(), 0)));
  }

  InputScript& Script() { return app->Script(); }
  void Play() { app->RunScript(); }

  EventSystem* events = nullptr;
  SceneObject* screen = nullptr;
};

}  // namespace platform
