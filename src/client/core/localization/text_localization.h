#pragma once

#include <string>
#include <string_view>

#include "client/core/core.h"
#include "client/core/localization/locale.h"

namespace client::core::TextLocalization {

// The language in use. Whoever loads the texts of a language sets it.
inline Locale CurrentLocale = Locale::en_US;

// The locale for a language such as "de". English, and a warning, for one that has none.
Locale SystemLanguageToLocale(std::string_view language);
// That of the device's language.
Locale SystemLocale();

// "en-US"
std::string ToIETF(Locale locale);

}  // namespace client::core::TextLocalization
