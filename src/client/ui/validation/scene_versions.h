#pragma once

#include <cstdint>
#include <string>

#include "client/ui/ui.h"
#include "foundation/attributes/versioned_value.h"
#include "foundation/json/class_info.h"
#include "platform/ui/event_system.h"

// Facts of a scene as versioned models, so that views can follow them.

namespace client::ui {

// An input module that stands for a kind of input, such as "Gamepad". Any other goes by the name of its class.
class ITypedInputModule {
 public:
  virtual ~ITypedInputModule() = default;
  virtual std::string TypeIdentifier() const = 0;
};

// Which kind of input module is at work; empty when none is. It stands beside the event system.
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
  // The next one above it counts the same, and so on up to one that doesn't hand it on.
  bool propagateUpHierarchy = false;

  std::uint64_t Version() const override { return version; }

  RECORD(VersionedParentTransform);

 private:
  void onChildrenChanged() override;

  std::uint64_t version = 0;
};

}  // namespace client::ui
