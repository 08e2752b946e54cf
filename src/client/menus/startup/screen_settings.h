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

// Applies the quality that was chosen. Where none was, a weak device gets the lowest.
class KavonAutoDetectQuality final : public Component {
 public:
  RECORD(KavonAutoDetectQuality);

 private:
  void onStart() override;
};

VORN_ENUM(QualityRequirementType, ExactMatch, MatchOrHigher, MatchOrLower);

// Acts by the quality of the picture, when it awakes.
class KavonQualityDependentBehaviour : public Component {
 public:
  KavonConstants::QualityLevel qualityRequirement = KavonConstants::QualityLevel::Medium;
  QualityRequirementType requirementType = QualityRequirementType::ExactMatch;
  bool ignoreFailure = false;
  // With both it never acts.
  bool mobileOnly = true;
  bool nonMobileOnly = false;

  RECORD(KavonQualityDependentBehaviour);

 protected:
  virtual void meetsQualityRequirement() = 0;
  virtual void failsQualityRequirement() = 0;

 private:
  void onAwake() final;
};

// Switches some objects on and others off; where the quality is another one, the other way round.
class KavonEnableForQuality final : public KavonQualityDependentBehaviour {
 public:
  std::vector<Ref<SceneObject>> enableObjects, disableObjects;

  RECORD(KavonEnableForQuality);

 private:
  void meetsQualityRequirement() override { show(/*met=*/true); }
  void failsQualityRequirement() override { show(/*met=*/false); }
  void show(bool met);
};

// Keeps the preference Screen equal to the window, whoever changes that.
class KavonWatchForScreenSettingsChanged final : public Component {
 public:
  RECORD(KavonWatchForScreenSettingsChanged);

 private:
  void onStart() override;
  void onDestroy() override { resizing.reset(); }

  Subscription resizing;
  RoutineHandle confirming;
};

// Has the screen take one finger or several, as the configuration says at the moment.
class ConfigureMultiTouch final : public Component {
 public:
  RECORD(ConfigureMultiTouch);

 private:
  void onUpdate() override;

  std::uint64_t applied = 0;
};

}  // namespace client::menus
