/*
 * Tracks the active input module by checking it in each update, and child changes through a
 * callback that can climb the hierarchy.
 */
#include "client/ui/validation/scene_versions.h"

#include "foundation/json/json.h"
#include "runtime/type_name.h"

namespace client::ui {
namespace {

std::string typeOf(const InputModule* module) {
  if (!module) return {};
  const auto* typed = dynamic_cast<const ITypedInputModule*>(module);
  return typed ? typed->TypeIdentifier() : TypeName(typeid(*module));
}

}  // namespace

void CurrentInputModuleType::onUpdate() {
  const EventSystem* events = EventSystem::Current();
  const InputModule* current = events ? events->CurrentModule() : nullptr;
  // A missing module never counts as unchanged, so the type is then set to an empty text in every
  // update.
  if (current && current == module.Get()) return;
  module = current;
  type.SetValue(typeOf(current));
}

void VersionedParentTransform::onChildrenChanged() {
  ++version;
  const SceneObject* parent = propagateUpHierarchy ? Object().Parent() : nullptr;
  // Each level decides by its own flag. With A above B above C, and the flag set only on C, a
  // change below C counts for C and B, but not for A.
  if (auto* next = parent ? parent->FindAbove<VersionedParentTransform>() : nullptr) next->onChildrenChanged();
}

DESCRIBE_RECORD(CurrentInputModuleType, void)
DESCRIBE_RECORD(VersionedParentTransform, void, MEMBER(propagateUpHierarchy, "propagateUpHierarchy"))

}  // namespace client::ui
