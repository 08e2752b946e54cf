/*
 * Chooses a text by locale and then treats the choice as a possible localization key.
 */
#include "client/online/publications/text_bundle.h"

#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"

namespace client::online {

std::string TextFor(const TextsByLocale& texts, const std::string& locale, std::string_view otherwise) {
  const std::string* text = texts.Find(locale);
  if (!text) text = texts.Find("en_US");
  // An empty text that was found still counts as found; `otherwise` is used when neither locale
  // has an entry.
  return std::string(text ? *text : otherwise);
}

std::string TextBundle::DisplayText(const std::string& locale) const {
  return LocalizableText(TextFor(Bundle, locale, Token)).DisplayText();
}

DESCRIBE_RECORD(TextBundle, void, MEMBER(Token, "token"), MEMBER(Bundle, "bundle"))

}  // namespace client::online
