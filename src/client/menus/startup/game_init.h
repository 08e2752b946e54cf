#pragma once

#include <string_view>

#include "client/core/localization/locale.h"
#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::menus {

inline constexpr char KavonClientVersion[] = "1.28.0.1373";

// Returns the locale for the first start on a device with this language, such as "fr".
Locale LocaleForFirstStart(std::string_view language);

// Sets up everything that the first screen needs: device, texts, services, and the matches of this device.
Steps<Wait> BringUpServices();

// In the main scene: starts the parts of the client in a fixed order, and changes to the splash.
class KavonGameInit final : public Component {
 public:
  RECORD(KavonGameInit);

 private:
  void onStart() override;
};

}  // namespace client::menus
