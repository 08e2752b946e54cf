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

// Puts the verdicts of the validators on its object together, after all updates of a frame, and acts on the result: in
// its first frame, and whenever it is another one. Of no validators all are valid, and not any is.
class AbstractValidationResolver : public Component {
 public:
  ResolveType resolveOn = ResolveType::All;

  // False before its first frame.
  bool Valid() const { return valid.value_or(false); }

  RECORD(AbstractValidationResolver);

 protected:
  virtual void onValidate() = 0;
  // Whether nobody has changed what it did.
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

  // None when there is none.
  Component* Find() const;
  RECORD(NamedComponent);
};

// Components are enabled while it is valid.
class EnableValidationResolver final : public AbstractValidationResolver {
 public:
  std::vector<NamedComponent> enableBehaviours;

  RECORD(EnableValidationResolver);

 private:
  void onValidate() override;
};

// Tells whether it is valid, after it has told the opposite to those who want that.
class EventsOnValidationResolver final : public AbstractValidationResolver {
 public:
  SceneEvent<bool> OnModuleActiveStateChangeInvert;
  SceneEvent<bool> OnModuleActiveStateChange;

  RECORD(EventsOnValidationResolver);

 private:
  void onValidate() override;
};

// Objects are active while it is valid.
class ActiveValidationResolver final : public AbstractValidationResolver {
 public:
  Ref<SceneObject> validatable;
  std::vector<Ref<SceneObject>> validatableSceneObjects;

  RECORD(ActiveValidationResolver);

 private:
  void onValidate() override;
};

// A control can be used while it is valid, whatever other code does with it.
class SelectableValidationResolver final : public AbstractValidationResolver {
 public:
  // Without one, that on its own object.
  Ref<Selectable> validatable;

  RECORD(SelectableValidationResolver);

 private:
  void onValidate() override;
  bool holds() const override;
  Selectable* control() const;
};

}  // namespace client::ui
