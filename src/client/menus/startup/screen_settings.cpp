/*
 * Connects the preferences for quality, touch input and the window with the device. Quality and
 * touch go from Prefs() to the device, whereas the window's state goes the other way, into
 * Prefs().Screen. Components that depend on the quality decide once, in onAwake(), and don't
 * follow later changes of the level.
 */
#include "client/menus/startup/screen_settings.h"

#include <utility>

#include "client/core/app/memory.h"
#include "client/core/screen/set_resolution.h"
#include "client/menus/settings/screen_change.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace client::menus {
namespace {

// Waits a moment before storing the window's state. While a corner is dragged, the size changes in each frame, and
// storing it writes a file.
Steps<Wait> confirmScreenSoon() {
  co_yield RealSeconds{0.25};
  // During a trial nothing is stored, so Prefs().Screen keeps its previous value.
  if (ScreenIsOnTrial()) co_return;
  Prefs().Screen.Set(ScreenSettings::Current());
}

}  // namespace

void KavonAutoDetectQuality::onStart() {
  PrefDefinition<int>& chosen = Prefs().QualityPreference;
  // Only a number that maps to a QualityLevel counts as a choice. Any other number leads to the
  // check of the device.
  if (EnumUtil::TryFromInt<KavonConstants::QualityLevel>(chosen.Get())) {
    QualityUtil::Apply(chosen.Get());
  } else if (MemoryWatchdog::IsCpuMinSpecDevice() || Finder::FindOrThrow<MemoryWatchdog>().IsMemoryMinSpecDevice()) {
    // The level is stored only after Apply() has succeeded, so a failed attempt leaves the
    // preference as it was.
    if (QualityUtil::Apply(0)) chosen.Set(0);
  }
}

void KavonQualityDependentBehaviour::onAwake() {
  const bool isMobile = IsMobile(Device::Main().facts.platform);
  // With the defaults, a component on a desktop calls neither function, and its objects stay as
  // they are.
  if ((mobileOnly && !isMobile) || (nonMobileOnly && isMobile)) return;
  const int now = Window::Main().qualityLevel, required = static_cast<int>(qualityRequirement);
  const bool meets = now == required || (now > required && requirementType == QualityRequirementType::MatchOrHigher) ||
                     (now < required && requirementType == QualityRequirementType::MatchOrLower);
  if (meets)
    meetsQualityRequirement();
  else if (!ignoreFailure)
    failsQualityRequirement();
}

void KavonEnableForQuality::show(bool met) {
  // Deactivation comes last, so an object in both lists ends up inactive.
  for (const Ref<SceneObject>& object : met ? enableObjects : disableObjects) object->SetActive(true);
  for (const Ref<SceneObject>& object : met ? disableObjects : enableObjects) object->SetActive(false);
}

void KavonWatchForScreenSettingsChanged::onStart() {
  const auto confirm = [this] {
    // Events during the wait start no second routine. The waiting one reads the window after its
    // pause, so a drag of one second stores about four times at most.
    if (confirming.Ended()) confirming = Start(confirmScreenSoon());
  };
  resizing = Window::Main().OnResized.Listen(confirm);
  // Also stores the window's size at the start. A headless program doesn't do this, because its window is invisible,
  // and the user hasn't chosen its size.
  if (!RunsHeadless()) confirm();
}

void ConfigureMultiTouch::onUpdate() {
  const std::uint64_t version = Prefs().EnableMultiTouch.Version();
  // exchange() returns the version applied before, so the setting is copied only when its version
  // has changed.
  if (std::exchange(applied, version) != version) Platform::Main().multiTouch = Prefs().EnableMultiTouch.Get();
}

DESCRIBE_RECORD(KavonAutoDetectQuality, void)
DESCRIBE_RECORD(ConfigureMultiTouch, void)
DESCRIBE_RECORD(KavonQualityDependentBehaviour, void, MEMBER(qualityRequirement, "qualityRequirement"),
                MEMBER(requirementType, "requirementType"), MEMBER(ignoreFailure, "ignoreFailure"),
                MEMBER(mobileOnly, "mobileOnly"), MEMBER(nonMobileOnly, "nonMobileOnly"))
DESCRIBE_RECORD(KavonEnableForQuality, KavonQualityDependentBehaviour, MEMBER(enableObjects, "enableObjects"),
                MEMBER(disableObjects, "disableObjects"))
DESCRIBE_RECORD(KavonWatchForScreenSettingsChanged, void)

}  // namespace client::menus
