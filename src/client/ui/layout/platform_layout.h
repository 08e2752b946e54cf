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

// Which kind of screen the interface is laid out for. Preferences keep the number.
VORN_ENUM(LayoutPlatform, Tablet = 1, Phone, Desktop, Switch);

namespace PlatformUtil {

// What a scene says for this one counts wherever it says nothing for the current one.
constexpr LayoutPlatform DefaultPlatform = LayoutPlatform::Tablet;

// Until it is set, the natural one.
LayoutPlatform CurrentPlatform();
// The adjusters and letters of all scenes follow at once.
void SetCurrentPlatform(LayoutPlatform platform);
// It is the natural one again: for a client that starts anew.
void ResetCurrentPlatform();

// A phone's on a handheld device with a small screen, else a tablet's.
LayoutPlatform NaturalPlatform();
// Whether a screen's diagonal is longer than 6.5 inches.
bool IsTabletSized(ivec2 pixels, float dotsPerInch);

}  // namespace PlatformUtil

// Sets members of its object, and of those below it, by the current platform; a text's "RichTextLocalizer.locKey", too.
// They are named as clips name them:
//
//   {"type": "PlatformDependentAdjuster", "platforms": {"Tablet": {"rect.size": [300, 76], "Hint/active": true},
//                                                       "Phone": {"rect.size": [420, 110], "Hint/active": false}}}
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

// Tells the animator on its object the current platform's number, in the parameter "Platform".
class PlatformDependentAnimator final : public Component {
 public:
  void SetPlatform();

  RECORD(PlatformDependentAnimator);

 private:
  // An animator forgets its parameters with its object.
  void onEnable() override { SetPlatform(); }
};

// Tells by the current platform: when it starts, and when it is asked to.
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
