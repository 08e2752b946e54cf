#pragma once

#include <cstdint>
#include <string>

#include "client/ui/ui.h"
#include "foundation/attributes/versioned_value.h"
#include "foundation/json/class_info.h"
#include "platform/ui/event_system.h"

// Components that observe something in the scene, such as the kind of input in use. Each has a version number that
// grows with every change, so a view can notice changes by comparing version numbers.

namespace client::ui {

// An input module that names its kind of input, such as "Gamepad". Any other module goes by the name of its class.
class ITypedInputModule {
 public:
  virtual ~ITypedInputModule() = default;
  virtual std::string TypeIdentifier() const = 0;
};

// Provides the type of the active input module, or an empty text if there is none. Belongs on the event system's
// object.
class CurrentInputModuleType final : public Component, public IVersionedModel {
 public:
  const std::string& CurrentType() const { return type.Value(); }
  bool IsGamepad() const { return CurrentType() == "Gamepad"; }
  std::uint64_t Version() const override { return type.Version(); }

  RECORD(CurrentInputModuleType);

 private:
  void onUpdate() override;

  Ref<const InputModule> module;
  VersionedValue<std::string> type;
};

// Counts how often its object gained or lost a child, or their order changed.
class VersionedParentTransform final : public Component, public IVersionedModel {
 public:
  // If this is true, the next VersionedParentTransform above also counts each change, and passes it on if its own
  // `propagateUpHierarchy` is true.
  bool propagateUpHierarchy = false;

  std::uint64_t Version() const override { return version; }

  RECORD(VersionedParentTransform);

 private:
  void onChildrenChanged() override;

  std::uint64_t version = 0;
};

}  // namespace client::ui
