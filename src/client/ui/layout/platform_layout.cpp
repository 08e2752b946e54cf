/*
 * Decides which kind of screen the interface is laid out for, and applies this to texts,
 * properties, animators and events. The choice is one value for the whole process, and
 * SetCurrentPlatform() pushes it to the labels, adjusters and animators. Components that were
 * inactive at that time catch up in onEnable(). Adjusters and events look up their entries by the
 * platform's name and may fall back to those of the default platform.
 */
#include "client/ui/layout/platform_layout.h"

#include <memory>
#include <optional>
#include <vector>

#include "client/core/scene/or_throw.h"
#include "client/core/screen/resolution.h"
#include "client/ui/text/rich_text_localizer.h"
#include "platform/animation/animator.h"
#include "platform/animation/member_track.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "platform/ui/layout.h"
#include "platform/ui/text_styles.h"
#include "platform/window/window.h"
#include "runtime/scene.h"

namespace client::ui {
namespace {

// While this is empty, CurrentPlatform() works out the platform anew at each call, so the result
// follows the window's size.
std::optional<LayoutPlatform> chosenPlatform;

// On a phone, texts are enlarged by this factor. If a label has no room for that, its text is enlarged less.
constexpr float phoneLetterScale = 1.25f;

// Includes labels that are hidden now, because they may be shown again.
void redrawLabels(const std::vector<std::unique_ptr<SceneObject>>& objects) {
  for (const auto& object : objects)
    for (Label* label : object->FindAllBelow<Label>(Inactive::Include)) {
      // Other letter sizes can change the room that a label needs, so its layout is invalidated
      // too.
      label->Redraw();
      InvalidateLayout(*label);
    }
}

}  // namespace

LayoutPlatform PlatformUtil::CurrentPlatform() { return chosenPlatform ? *chosenPlatform : NaturalPlatform(); }

void PlatformUtil::SetCurrentPlatform(LayoutPlatform platform) {
  // The choice has to be stored before the adjusters and animators run, because they read it
  // through CurrentPlatform(). Likewise, the letter scale is set before the labels are redrawn.
  chosenPlatform = platform;
  SetLetterScale(platform == LayoutPlatform::Phone ? phoneLetterScale : 1);
  for (const auto& scene : Scenes::Main().Loaded()) redrawLabels(scene->Objects());
  redrawLabels(Scenes::Main().Persistent());
  for (auto* adjuster : Scenes::Main().FindAll<PlatformDependentAdjuster>()) adjuster->Adjust();
  for (auto* animator : Scenes::Main().FindAll<PlatformDependentAnimator>()) animator->SetPlatform();
}

// Unlike SetCurrentPlatform(), this doesn't go through the labels, adjusters and animators that
// already exist.
void PlatformUtil::ResetCurrentPlatform() {
  chosenPlatform.reset();
  SetLetterScale(1);
}

LayoutPlatform PlatformUtil::NaturalPlatform() {
  const bool small =
      IsMobile(Device::Main().facts.platform) && !IsTabletSized(Window::Main().Size(), ScreenResolution::DPI());
  return small ? LayoutPlatform::Phone : LayoutPlatform::Tablet;
}

bool PlatformUtil::IsTabletSized(ivec2 pixels, float dotsPerInch) {
  // 1920 x 1080 pixels have a diagonal of about 2203 pixels. At 400 dots per inch, that is 5.5
  // inches, which isn't tablet-sized.
  return glm::length(vec2(pixels)) / dotsPerInch > 6.5f;
}

// The current platform may have changed while this component was inactive.
void PlatformDependentAdjuster::onEnable() {
  if (adjustedFor != PlatformUtil::CurrentPlatform()) Adjust();
}

void PlatformDependentAdjuster::Adjust() {
  // Recorded even if no values are found below, so that onEnable() doesn't search again for the
  // same platform.
  adjustedFor = PlatformUtil::CurrentPlatform();
  const Value::Map* values = platforms.Find(EnumUtil::ToString(adjustedFor));
  // The fallback applies to the whole set, not to single properties. If "Phone" has an entry, a
  // property that only "Tablet" lists isn't touched on a phone.
  if (!values) values = platforms.Find(EnumUtil::ToString(PlatformUtil::DefaultPlatform));
  if (!values) return;

  for (const auto& [path, value] : *values) {
    // A track with a single key, shown at time 0, sets the property at once through the same paths
    // that animations use.
    const MemberTrack track{.path = path, .keys = {{.value = JSON::ToJSON(value)}}};
    MovingMember(track, Object()).Show(0);
  }
  // The loop may have set the localization key of a text, which is only shown after Refresh().
  for (RichTextLocalizer* localizer : Object().FindAllBelow<RichTextLocalizer>()) localizer->Refresh();
}

void PlatformDependentAnimator::SetPlatform() {
  // The animator gets the enum's number, for example 2 for Phone, so conditions in animators
  // depend on the order of LayoutPlatform.
  OrThrow(Object().Find<Animator>()).SetInt("Platform", static_cast<int>(PlatformUtil::CurrentPlatform()));
}

void PlatformDependentEvents::Input_FirePlatformEvent() {
  const SceneEvent<>* event = platformEvents.Find(EnumUtil::ToString(PlatformUtil::CurrentPlatform()));
  // If there is no event here either, nothing is raised.
  if (!event && allowFallbackToDefault) event = platformEvents.Find(EnumUtil::ToString(PlatformUtil::DefaultPlatform));
  if (event) event->Raise();
}

DESCRIBE_RECORD(PlatformDependentAdjuster, void, MEMBER(platforms, "platforms"))
DESCRIBE_RECORD(PlatformDependentAnimator, void)
DESCRIBE_RECORD(PlatformDependentEvents, void, MEMBER(platformEvents, "platformEvents"),
                MEMBER(allowFallbackToDefault, "allowFallbackToDefault"),
                OPERATION(Input_FirePlatformEvent, "Input_FirePlatformEvent"))

}  // namespace client::ui
