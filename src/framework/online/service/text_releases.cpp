#include "framework/online/service/text_releases.h"

#include <string_view>
#include <utility>

#include "client/core/localization/text_localization.h"
#include "client/core/logging/foreign_text.h"
#include "client/online/session/session_provider.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "runtime/log.h"

namespace framework::online {
namespace {

// Marks the checksums of the server's texts. The localizer also has a checksum of the other texts.
constexpr std::string_view prefix = "release.";

OrderedMap<std::string, std::string> checksumsHeld() {
  OrderedMap<std::string, std::string> held;
  for (const auto& [name, checksum] : L::Localizer().GetChecksums())
    if (name.starts_with(prefix)) held[name.substr(prefix.size())] = checksum;
  return held;
}

}  // namespace

ObjectPtr LocalizationProvider::question() {
  locale = TextLocalization::CurrentLocale;
  const auto request = std::make_shared<GetAllLocalizationReleases>();
  request->locale = EnumUtil::ToString(locale);
  request->keyedChecksums = checksumsHeld();
  return request;
}

void LocalizationProvider::listenTo(SessionProvider& hub) {
  listening = {
      hub.AddListener<SessionProvider::Connected>([this] { Request(); }),
      hub.AddListener<AllLocalizationReleases>([this](const AllLocalizationReleases& answer) { take(answer); })};
}

// If the user has changed the language, requests the server's texts again, because the change has replaced all texts.
void LocalizationProvider::onLateUpdate() {
  if (Initialized() && locale != TextLocalization::CurrentLocale) setInitialized(false);
}

void LocalizationProvider::take(const AllLocalizationReleases& answer) {
  arrived();
  if (answer.locale != EnumUtil::ToString(TextLocalization::CurrentLocale)) return;
  if (answer.releases.empty()) {
    if (checksumsHeld().empty())
      LogInfo("The game server has no texts in {} ({}).", answer.locale, LOCALE_NOT_SUPPORTED_BY_SERVER);
    return;
  }

  ILocalizer& localizer = L::Localizer();
  OrderedMap<std::string, std::string> checksums;
  // If a checksum were stored without its texts, the server wouldn't send the texts again. So everything is stored in
  // one transaction, and the checksums are stored last.
  const bool isTransaction = localizer.BeginTransaction();
  for (const auto& [key, release] : answer.releases) {
    std::vector<std::pair<std::string, std::string>> texts;
    for (const Localization& text : release.localizationList) texts.emplace_back(text.key, text.value);
    localizer.SetPairs(TextLocalization::LocEnumerator(std::move(texts)));
    checksums[std::string(prefix) + key] = release.md5;
  }
  localizer.SetChecksums(checksums);
  if (isTransaction) localizer.EndTransaction();
  LogInfo("The texts are those of version {}.", ForLog(answer.version));
}

DESCRIBE_RECORD(Localization, void, MEMBER(key, "key"), MEMBER(value, "value"))
// clang-format off
DESCRIBE(GetAllLocalizationReleases, NetworkMessageEvent,
         MEMBER(locale, "locale"),
         MEMBER(keyedChecksums, "keyedChecksums"))
DESCRIBE_RECORD(LocalizationRelease, void,
                MEMBER(md5, "md5"),
                MEMBER(localizationList, "localizationList"))
DESCRIBE(AllLocalizationReleases, NetworkMessageEvent,
         MEMBER(locale, "locale"),
         MEMBER(releases, "releases"),
         MEMBER(version, "version"))
// clang-format on
DESCRIBE_RECORD(LocalizationProvider, void)

}  // namespace framework::online
