/*
 * Computes the `Valid` flags that the resolvers read in their late update. The platform is checked
 * once on awaking, while the selection and the visibility are checked in every update. The
 * validators that are versioned views compute their flag at the start and again through
 * dirtyUpdate() when their model changes.
 */
#include "client/ui/validation/validators.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace client::ui {

void PlatformValidator::onAwake() {
  const PlatformKind kind = Device::Main().facts.platform;
  // One matching flag is enough. With the default values only `editor` is set, so the result is
  // true in the editor and false elsewhere.
  Valid = (editor && kind == PlatformKind::Editor) || (mobile && IsMobile(kind)) || (desktop && IsDesktop(kind)) ||
          (nintendoSwitch && kind == PlatformKind::Switch) || (playstation && kind == PlatformKind::Playstation) ||
          (xbox && kind == PlatformKind::Xbox);
}

void InputModuleValidator::start() {
  // The model must be set before dirtyUpdate(), which reads it. The direct call gives `Valid` a
  // correct value at once, without waiting for the first change.
  SetModel(&OrThrow(OrThrow(EventSystem::Current()).Object().Find<CurrentInputModuleType>()));
  dirtyUpdate();
}

void ChildIndexValidator::start() {
  SetModel(Object().FindAbove<VersionedParentTransform>());
  dirtyUpdate();
}

void ChildIndexValidator::dirtyUpdate() {
  const SceneObject* parent = Object().Parent();
  // The size can't be 0 here, because this object is itself a child of `parent`. With three
  // children and a `validIndex` of 7, the smaller of 7 and 2 is used, so the last child is valid.
  // An object without a parent is invalid.
  Valid = parent && Object().SiblingIndex() == std::min<std::size_t>(validIndex, parent->Children().size() - 1);
}

void SelectedObjectValidator::onUpdate() {
  const EventSystem* events = EventSystem::Current();
  // Only the object itself counts; a selected child doesn't make this valid.
  Valid = events && events->Selected() == &Object();
}

void OnScreenValidator::onStart() {
  camera = Camera::Main();
  if (!visibilityCollider) visibilityCollider = Object().Find<BoxCollider>();
  if (!visibilityCollider)
    WriteLog(LogKind::Error, "[OnScreenSelectable] No Collider set to use for visibility. This component will noop",
             this);
}

void OnScreenValidator::onUpdate() {
  // Without a camera or a collider the result is false, so a resolver that needs all validators
  // stays invalid too.
  Valid = camera && visibilityCollider && camera->Sees(visibilityCollider->WorldBounds());
}

// clang-format off
DESCRIBE_RECORD(PlatformValidator, void,
                MEMBER(mobile, "Mobile"),
                MEMBER(desktop, "Desktop"),
                MEMBER(desktop, "PC"),  // as older files call it
                MEMBER(nintendoSwitch, "NintendoSwitch"),
                MEMBER(playstation, "Playstation"),
                MEMBER(xbox, "XBOX"),
                MEMBER(editor, "Editor"))
// clang-format on
DESCRIBE_RECORD(InputModuleValidator, void, MEMBER(inputModuleType, "inputModuleType"))
DESCRIBE_RECORD(ChildIndexValidator, void, MEMBER(validIndex, "validIndex"))
DESCRIBE_RECORD(SelectedObjectValidator, void)
DESCRIBE_RECORD(WhileActiveValidator, void, MEMBER(activeObject, "activeObject"))
DESCRIBE_RECORD(OnScreenValidator, void, MEMBER(visibilityCollider, "visibilityCollider"))

}  // namespace client::ui
