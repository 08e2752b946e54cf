#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "client/core/localization/locale.h"

namespace client::core::TextLocalization {

// The language in use. The code that loads the texts of a language sets it.
inline Locale CurrentLocale = Locale::en_US;

// Returns the locale for a language such as "de". For a language without a locale, logs a warning and returns en_US.
Locale SystemLanguageToLocale(std::string_view language);
// Returns the locale for the device's language.
Locale SystemLocale();

// "en-US"
std::string ToIETF(Locale locale);

// Converts texts to the form in which a localizer stores them, with keys in lower case, and line breaks in place of
// "\n" and "<br>".
std::vector<std::pair<std::string, std::string>> LocEnumerator(std::vector<std::pair<std::string, std::string>> texts);

}  // namespace client::core::TextLocalization
