#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/ui/ui.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/selectable.h"

namespace client::ui {

class IValidator;

VORN_ENUM(ResolveType, Any, All);

// Combines the verdicts of the validators on its object, after all updates of a frame. Calls onValidate() in its first
// frame and whenever the result changes. Without validators, the result is true for All, and false for Any.
class AbstractValidationResolver : public Component {
 public:
  ResolveType resolveOn = ResolveType::All;

  // Returns the combined verdict of the validators; false before the first onLateUpdate().
  bool Valid() const { return valid.value_or(false); }

  RECORD(AbstractValidationResolver);

 protected:
  virtual void onValidate() = 0;
  // Returns false if other code has changed what onValidate() did. onValidate() is then called again.
  virtual bool holds() const { return true; }
  bool hasValidators() const { return !validators.empty(); }

 private:
  void onStart() final;
  void onLateUpdate() final;
  bool resolve() const;

  std::vector<Ref<IValidator>> validators;
  std::optional<bool> valid;
};

// One component among those of an object: {"object": "../Lamp", "component": "Image"}.
struct NamedComponent {
  Ref<SceneObject> object;
  std::string component;

  // Returns nullptr if there is no such component.
  Component* Find() const;
  RECORD(NamedComponent);
};

// Enables the components in `enableBehaviours` only while Valid() returns true.
class EnableValidationResolver final : public AbstractValidationResolver {
 public:
  std::vector<NamedComponent> enableBehaviours;

  RECORD(EnableValidationResolver);

 private:
  void onValidate() override;
};

// Raises both events in its first frame and whenever Valid() changes: first OnModuleActiveStateChangeInvert with
// !Valid(), then OnModuleActiveStateChange with Valid().
class EventsOnValidationResolver final : public AbstractValidationResolver {
 public:
  SceneEvent<bool> OnModuleActiveStateChangeInvert;
  SceneEvent<bool> OnModuleActiveStateChange;

  RECORD(EventsOnValidationResolver);

 private:
  void onValidate() override;
};

// Makes `validatable` and `validatableSceneObjects` active while Valid() returns true, and inactive otherwise.
class ActiveValidationResolver final : public AbstractValidationResolver {
 public:
  Ref<SceneObject> validatable;
  std::vector<Ref<SceneObject>> validatableSceneObjects;

  RECORD(ActiveValidationResolver);

 private:
  void onValidate() override;
};

// Lets a control be used only while Valid() returns true. If other code enables or disables the control, this is
// undone.
class SelectableValidationResolver final : public AbstractValidationResolver {
 public:
  // If this isn't set, the control on its own object is used.
  Ref<Selectable> validatable;

  RECORD(SelectableValidationResolver);

 private:
  void onValidate() override;
  bool holds() const override;
  Selectable* control() const;
};

}  // namespace client::ui
