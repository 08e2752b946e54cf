#pragma once

#include <string>
#include <string_view>

#include "client/online/online.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"

namespace client::online {

// Texts by the names of their locales: "en_US".
using TextsByLocale = OrderedMap<std::string, std::string>;

// The text for a locale, else the English one, else `otherwise`.
std::string TextFor(const TextsByLocale& texts, const std::string& locale, std::string_view otherwise = {});

// A text that a service sends in several languages.
struct TextBundle {
  std::string Token;
  TextsByLocale Bundle;

  // Returns the text to show to the user: the text for `locale`, else the English one, else `Token`. If this is a
  // localization key, returns the client's text for the key.
  std::string DisplayText(const std::string& locale) const;

  RECORD(TextBundle);
};

}  // namespace client::online
