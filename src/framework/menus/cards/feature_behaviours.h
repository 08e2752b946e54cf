#pragma once

#include <string>

#include "client/core/data/versioned_view.h"
#include "client/ui/tooltips/tooltip_source.h"
#include "client/ui/validation/validators.h"
#include "framework/menus/menus.h"
#include "framework/online/service/switchboard.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/selectable.h"

// Components for parts of the screen that depend on a feature of the server. Each feature is closed until the server
// says otherwise.

namespace framework::menus {

class FeatureBehaviour : public VersionedView<FeatureSwitchboard>, public ISelectableValidatorWithTooltip {
 public:
  // The name of the feature, in any letter case.
  std::string Feature;
  // A localization key; may be empty.
  std::string disabledTooltipKey;

  // Returns whether the feature is unavailable, because the server has closed it or hasn't opened it yet.
  bool Bulwarked() const { return !Valid; }
  std::string DisabledTooltip() const override;

  RECORD(FeatureBehaviour);

 protected:
  virtual void featureChanged() {}

 private:
  void start() final;
  void dirtyUpdate() final;
};

// Disables the control on its object while `Feature` is closed.
class DisableFeatureButton final : public FeatureBehaviour {
 public:
  RECORD(DisableFeatureButton);

 private:
  void featureChanged() override { Object().Find<Selectable>()->SetInteractable(!Bulwarked()); }
};

// Stores in `Valid` whether the server's feature `Feature` is available. A validation resolver on the same object can
// then disable a button, for example.
class DisableFeatureValidator final : public FeatureBehaviour {
 public:
  RECORD(DisableFeatureValidator);
};

// Changes the tooltip text of its object while the server's feature `Feature` isn't available.
class DisabledFeatureTooltipChange final : public FeatureBehaviour {
 public:
  std::string disabledTooltip;

  RECORD(DisabledFeatureTooltipChange);

 private:
  void featureChanged() override;

  std::string originalTooltip;
};

// Tells its listeners whether `Feature` is open, once the server has answered.
class EventsForFeatureState final : public FeatureBehaviour {
 public:
  SceneEvent<bool> OnFeatureStateChange;

  RECORD(EventsForFeatureState);

 private:
  void featureChanged() override {
    if (Model()->Initialized()) OnFeatureStateChange.Raise(!Bulwarked());
  }
};

// Shows an object only while the feature is open, or only while it is closed.
class FeatureSceneObject final : public FeatureBehaviour {
 public:
  Ref<SceneObject> featureObject;
  bool EnabledWithFeature = true;

  RECORD(FeatureSceneObject);

 private:
  void featureChanged() override;
};

}  // namespace framework::menus
