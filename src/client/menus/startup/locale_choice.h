#pragma once

#include <vector>

#include "client/core/localization/locale.h"
#include "client/menus/menus.h"
#include "platform/drawing/painter.h"
#include "platform/scene/scene_event.h"
#include "runtime/component.h"

namespace client::menus {

// Changes the language, and loads the menus again, beginning with the landing menu. Run it with Execute().
Steps<Wait> RunChangeLocale(Locale locale);

// On a Dropdown: lists the languages that have texts, each by its own name. Choosing another one leaves the scene, so
// this is not for a match.
class LocaleDropdown final : public Component {
 public:
  SceneEvent<> onLocaleChanged;

  void Event_SetLocale(int localeIndex);

  RECORD(LocaleDropdown);

 private:
  void onEnable() override;
  void onDisable() override { choosing.reset(); }

  std::vector<Locale> offered;
  Subscription choosing;
};

// On an image: shows the picture of the language in use. Without one, the image stays as it is.
class LocalizedImage final : public Component {
 public:
  struct LocaleSprite {
    Locale locale = Locale::en_US;
    PicturePtr sprite;

    RECORD(LocaleSprite);
  };
  std::vector<LocaleSprite> localeSprites;

  RECORD(LocalizedImage);

 private:
  void onStart() override;
};

}  // namespace client::menus
