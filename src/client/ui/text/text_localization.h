#pragma once

#include <string>
#include <string_view>

#include "client/core/localization/locale.h"
#include "client/ui/ui.h"

namespace client::ui::TextLocalization {

// The language in use. Whoever loads the texts of a language sets it.
inline Locale CurrentLocale = Locale::en_US;

// The locale for a language such as "de". English, and a warning, for one that has none.
Locale SystemLanguageToLocale(std::string_view language);
// That of the device's language.
Locale SystemLocale();

// "en-US"
std::string ToIETF(Locale locale);

}  // namespace client::ui::TextLocalization
