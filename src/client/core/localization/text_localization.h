#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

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

// Written texts as a localizer stores them: keys in lower case, and real line breaks.
std::vector<std::pair<std::string, std::string>> LocEnumerator(std::vector<std::pair<std::string, std::string>> texts);

}  // namespace client::core::TextLocalization
