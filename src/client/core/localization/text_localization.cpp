/*
 * Picks a Locale from the device's language code, spells locales as hyphenated tags, and
 * normalizes text pairs. SystemLocale() passes the device's language through
 * SystemLanguageToLocale(), whose fallback keeps xx_XX from being returned.
 */
#include "client/core/localization/text_localization.h"

#include <algorithm>
#include <utility>

#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::core::TextLocalization {

Locale SystemLanguageToLocale(std::string_view language) {
  using enum Locale;
  using Entry = std::pair<std::string_view, Locale>;
  // Codes are compared exactly: "de" gives de_DE, while "de-DE" isn't found and ends at en_US.
  constexpr Entry locales[] = {
      {"da", dk_DK}, {"de", de_DE}, {"el", el_GR}, {"en", en_US}, {"es", es_ES}, {"fi", fi_FI}, {"fr", fr_FR},
      {"it", it_IT}, {"ja", ja_JP}, {"ko", ko_KR}, {"nb", no_NO}, {"nl", nl_NL}, {"no", no_NO}, {"pl", pl_PL},
      {"pt", pt_BR}, {"ro", ro_RO}, {"ru", ru_RU}, {"sv", se_SE}, {"th", th_TH}, {"tr", tr_TR}, {"zh", zh_CN},
  };
  if (const Entry* found = std::ranges::find(locales, language, &Entry::first); found != std::end(locales))
    return found->second;
  // No warning if the system doesn't report a language.
  if (!language.empty()) LogWarning("Unsupported SystemLanguage {}, falling back to en_US", language);
  return en_US;
}

Locale SystemLocale() { return SystemLanguageToLocale(Device::Main().facts.language); }

std::string ToIETF(Locale locale) {
  std::string tag(EnumUtil::ToString(locale));
  std::ranges::replace(tag, '_', '-');
  return tag;
}

std::vector<std::pair<std::string, std::string>> LocEnumerator(std::vector<std::pair<std::string, std::string>> texts) {
  for (auto& [key, text] : texts) {
    // Keys that differ just in case become equal here. Both pairs stay in the list, in their
    // order.
    key = LowerCase(key);
    text = ParseNewLines(text);
  }
  return texts;
}

}  // namespace client::core::TextLocalization
