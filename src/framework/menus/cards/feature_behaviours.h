#pragma once

#include <string>

#include "client/core/data/versioned_view.h"
#include "client/ui/tooltips/tooltip_source.h"
#include "client/ui/validation/validators.h"
#include "framework/menus/menus.h"
#include "framework/online/service/switchboard.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/selectable.h"

// What a part of the screen does while the server has a feature closed, which it is until the server says otherwise.

namespace framework::menus {

class FeatureBehaviour : public VersionedView<FeatureSwitchboard>, public ISelectableValidatorWithTooltip {
 public:
  // In any letter case.
  std::string Feature;
  // A localization key; may be empty.
  std::string disabledTooltipKey;

  // Whether it is closed.
  bool Bulwarked() const { return !Valid; }
  std::string DisabledTooltip() const override;

  RECORD(FeatureBehaviour);

 protected:
  virtual void featureChanged() {}

 private:
  void start() final;
  void dirtyUpdate() final;
};

// The control on its object can't be used.
class DisableFeatureButton final : public FeatureBehaviour {
 public:
  RECORD(DisableFeatureButton);

 private:
  void featureChanged() override { Object().Find<Selectable>()->SetInteractable(!Bulwarked()); }
};

// A resolver beside it decides what that means.
class DisableFeatureValidator final : public FeatureBehaviour {
 public:
  RECORD(DisableFeatureValidator);
};

// The tooltip on its object has another text.
class DisabledFeatureTooltipChange final : public FeatureBehaviour {
 public:
  std::string disabledTooltip;

  RECORD(DisabledFeatureTooltipChange);

 private:
  void featureChanged() override;

  std::string originalTooltip;
};

// Tells whether the feature is open, once the server has told.
class EventsForFeatureState final : public FeatureBehaviour {
 public:
  SceneEvent<bool> OnFeatureStateChange;

  RECORD(EventsForFeatureState);

 private:
  void featureChanged() override {
    if (Model()->Initialized()) OnFeatureStateChange.Raise(!Bulwarked());
  }
};

// An object is there only while the feature is open; or only while it is closed.
class FeatureSceneObject final : public FeatureBehaviour {
 public:
  Ref<SceneObject> featureObject;
  bool EnabledWithFeature = true;

  RECORD(FeatureSceneObject);

 private:
  void featureChanged() override;
};

}  // namespace framework::menus
