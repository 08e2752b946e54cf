/*
 * Checks which components AllScripted() returns, by mixing the program's own with built-in ones
 * and varying whether component and object are on.
 */
#include "platform/scene/components.h"

#include "platform/ui/dropdown.h"
#include "platform/ui/ui_test.h"

namespace platform {
namespace {

struct Plain final : Component {};
struct OwnControl final : Selectable {};

using ComponentsTest = UiTest;

TEST_F(ComponentsTest, TheScriptedOnesAreThoseOfTheProgramOnActiveObjects) {
  for (const char* path : {"ui/button", "ui/input_field", "ui/scroll_view"}) AddTemplate(path, {0, 0, 200, 50});
  auto& dropdown = *AddTemplate("ui/dropdown", {300, 400, 300, 60}).Find<Dropdown>();
  dropdown.SetOptions({"Fox", "Mouse"});
  dropdown.Open();  // its list has helpers
  // Without a built-in component in the scene, its absence from the result would prove nothing.
  ASSERT_NE(Scenes::Main().Find<components::BuiltIn>(), nullptr);
  Component& control = Add("Control", {0, 0, 10, 10}).Add<OwnControl>();
  Component& disabled = Create("Disabled").Add<Plain>();
  // Neither disabling the component nor persisting its object drops it from the result;
  // deactivating the object or destroying the component does.
  disabled.SetEnabled(false);
  Scenes::Main().Persist(disabled.Object());
  Create("Inactive").Add<Plain>().Object().SetActive(false);
  Create("Destroyed").Add<Plain>().Destroy();
  EXPECT_THAT(components::AllScripted(), testing::ElementsAre(&control, &disabled));
}

}  // namespace
}  // namespace platform
