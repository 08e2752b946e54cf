#pragma once

#include <cstdint>
#include <vector>

#include "client/menus/menus.h"
#include "client/shell/settings/constants.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"
#include "runtime/scene_object.h"

namespace client::menus {

// Applies the graphics quality that was chosen. If none was chosen, a weak device gets the lowest quality.
class KavonAutoDetectQuality final : public Component {
 public:
  RECORD(KavonAutoDetectQuality);

 private:
  void onStart() override;
};

VORN_ENUM(QualityRequirementType, ExactMatch, MatchOrHigher, MatchOrLower);

// When it awakes, it calls one of two functions, depending on the graphics quality.
class KavonQualityDependentBehaviour : public Component {
 public:
  KavonConstants::QualityLevel qualityRequirement = KavonConstants::QualityLevel::Medium;
  QualityRequirementType requirementType = QualityRequirementType::ExactMatch;
  bool ignoreFailure = false;
  // Restrict this component to mobile devices, or to all other devices. If both are true, the component does nothing.
  bool mobileOnly = true;
  bool nonMobileOnly = false;

  RECORD(KavonQualityDependentBehaviour);

 protected:
  virtual void meetsQualityRequirement() = 0;
  virtual void failsQualityRequirement() = 0;

 private:
  void onAwake() final;
};

// If the graphics quality meets the requirement, activates `enableObjects` and deactivates `disableObjects`. Otherwise
// does the opposite, unless `ignoreFailure` is set.
class KavonEnableForQuality final : public KavonQualityDependentBehaviour {
 public:
  std::vector<Ref<SceneObject>> enableObjects, disableObjects;

  RECORD(KavonEnableForQuality);

 private:
  void meetsQualityRequirement() override { show(/*met=*/true); }
  void failsQualityRequirement() override { show(/*met=*/false); }
  void show(bool met);
};

// Keeps Prefs().Screen up to date, whether the user or the program changes the window.
class KavonWatchForScreenSettingsChanged final : public Component {
 public:
  RECORD(KavonWatchForScreenSettingsChanged);

 private:
  void onStart() override;
  void onDestroy() override { resizing.reset(); }

  Subscription resizing;
  RoutineHandle confirming;
};

// Makes the screen accept one finger or several, as the configuration says at the moment.
class ConfigureMultiTouch final : public Component {
 public:
  RECORD(ConfigureMultiTouch);

 private:
  void onUpdate() override;

  std::uint64_t applied = 0;
};

}  // namespace client::menus
