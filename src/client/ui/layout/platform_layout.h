#pragma once

#include <string>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "foundation/json/value.h"
#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"
#include "platform/geometry.h"
#include "platform/scene/scene_event.h"
#include "runtime/component.h"

namespace client::ui {

// The kind of screen that the interface is laid out for. Preferences store these numbers.
VORN_ENUM(LayoutPlatform, Tablet = 1, Phone, Desktop, Switch);

namespace PlatformUtil {

// The platform whose values are used where a scene has none for the current platform.
constexpr LayoutPlatform DefaultPlatform = LayoutPlatform::Tablet;

// Returns NaturalPlatform() until SetCurrentPlatform() is called.
LayoutPlatform CurrentPlatform();
// Also updates all text sizes at once, and the PlatformDependentAdjusters and PlatformDependentAnimators on active
// objects. The others are updated when their objects become active.
void SetCurrentPlatform(LayoutPlatform platform);
// Makes NaturalPlatform() the current platform again, so that the next client in the same process begins with it.
void ResetCurrentPlatform();

// Returns Phone on a mobile device with a small screen, otherwise Tablet.
LayoutPlatform NaturalPlatform();
// Whether a screen's diagonal is longer than 6.5 inches.
bool IsTabletSized(ivec2 pixels, float dotsPerInch);

}  // namespace PlatformUtil

// Sets properties of its object, and of the objects below it, to the values for the current platform. In this example,
// a phone gets a larger object, and the child "Hint" is hidden there:
//
//   {"type": "PlatformDependentAdjuster", "platforms": {"Tablet": {"rect.size": [300, 76], "Hint/active": true},
//                                                       "Phone": {"rect.size": [420, 110], "Hint/active": false}}}
//
// The names of the properties are explained at MemberTrack. For the key of a localized text, the name is
// "RichTextLocalizer.locKey".
class PlatformDependentAdjuster final : public Component {
 public:
  OrderedMap<std::string, Value::Map> platforms;

  void Adjust();

  RECORD(PlatformDependentAdjuster);

 private:
  void onAwake() override { Adjust(); }
  void onEnable() override;

  LayoutPlatform adjustedFor = PlatformUtil::DefaultPlatform;
};

// Sets the parameter "Platform" of the animator on its object to the number of the current platform.
class PlatformDependentAnimator final : public Component {
 public:
  void SetPlatform();

  RECORD(PlatformDependentAnimator);

 private:
  // An animator without `keepsState` resets its parameters when its object is deactivated.
  void onEnable() override { SetPlatform(); }
};

// Raises the event of the current platform when it starts, and at each call of Input_FirePlatformEvent().
class PlatformDependentEvents final : public Component {
 public:
  OrderedMap<std::string, SceneEvent<>> platformEvents;
  bool allowFallbackToDefault = true;

  void Input_FirePlatformEvent();

  RECORD(PlatformDependentEvents);

 private:
  void onStart() override { Input_FirePlatformEvent(); }
};

}  // namespace client::ui
