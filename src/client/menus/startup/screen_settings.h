#pragma once

#include <cstdint>

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::menus {

// Applies the quality that was chosen. Where none was, a weak device gets the lowest.
class KavonAutoDetectQuality final : public Component {
 public:
  RECORD(KavonAutoDetectQuality);

 private:
  void onStart() override;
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
