/*
 * Keeps the dialogs shown through it in a list, whose length sets the depth of the one shown last.
 * Showing a dialog moves it to the end of the list, and hiding one takes it out and puts it back
 * to depth 0. Both also drop entries whose dialog no longer exists.
 */
#include "framework/ui/dialogs/dialog_stack.h"

#include <algorithm>

#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/object_path.h"

namespace framework::ui {
namespace {

void setDepth(const DialogRenderer& dialog, float depth) {
  Transform& transform = TransformOf(dialog);
  transform.SetLocalPosition(vec3(vec2(transform.LocalPosition()), depth));
}

}  // namespace

Steps<Wait> DialogRendererStack::ShowOnStack(Ref<DialogRenderer> dialog) {
  const Ref<DialogRendererStack> self = this;
  if (dialog) co_yield Each(dialog->Show());
  // The stack or the dialog may have been destroyed while Show() ran.
  if (!self || !dialog) co_return;
  std::erase_if(dialogs, [&](const auto& each) { return !each || each == dialog; });
  dialogs.push_back(dialog);
  // With the default of -500, the first dialog gets depth -500 and the second -1000.
  setDepth(*dialog, stackZBuffer * static_cast<float>(dialogs.size()));
}

Steps<Wait> DialogRendererStack::HideOnStack(Ref<DialogRenderer> dialog) {
  std::erase_if(dialogs, [&](const auto& each) { return !each || each == dialog; });
  if (!dialog) co_return;
  setDepth(*dialog, 0);
  co_yield Each(dialog->HideAndWait());
}

DialogRenderer* DialogRendererStack::Named(std::string_view name) const {
  const SceneObject* place = runtime::FindChild(Object(), name);
  return place ? place->FindBelow<DialogRenderer>() : nullptr;
}

DESCRIBE_RECORD(DialogRendererStack, void, MEMBER(stackZBuffer, "stackZBuffer"))

}  // namespace framework::ui
