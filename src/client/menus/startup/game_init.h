#pragma once

#include <string_view>

#include "client/core/localization/locale.h"
#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::menus {

inline constexpr char KavonClientVersion[] = "1.28.0.1373";

// The locale of a first start on a device whose language is such as "fr".
Locale LocaleForFirstStart(std::string_view language);

// Everything that must be up before the first screen: device, texts, services, and the matches of this device.
Steps<Wait> BringUpServices();

// In the main scene: brings the client up in a fixed order, and leaves for the splash.
class KavonGameInit final : public Component {
 public:
  RECORD(KavonGameInit);

 private:
  void onStart() override;
};

}  // namespace client::menus
