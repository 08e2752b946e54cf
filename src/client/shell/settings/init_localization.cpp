#include "client/shell/settings/init_localization.h"

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "client/core/database/localization_db.h"
#include "client/core/localization/text_localization.h"
#include "client/shell/service/broadcast_content.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/wait_command.h"
#include "foundation/localization/locale_text.h"
#include "platform/content/content.h"
#include "platform/content/text_content.h"
#include "platform/device/device.h"
#include "platform/storage/cipher.h"
#include "runtime/log.h"

namespace client::shell {
namespace {

constexpr int localizationSchemaVersion = 3;
// How many seconds to wait for broadcast texts. The screen is empty meanwhile. Texts that arrive later are shown from
// then on.
constexpr double patienceForBroadcastTexts = 3;

std::string textsIn(Locale locale) {
  std::string lines;
  for (const std::string& folder : TextFolders())
    if (const auto file = Content::Main().File(folder + "/" + EnumUtil::ToString(locale), {".txt"}); !file.empty())
      lines += Content::ReadFile(file) + '\n';
  return lines;
}

// The English lines come first: if two lines have the same key, the later one counts.
std::string linesWithEnglishFallback(Locale locale) {
  if (!HasTexts(Locale::en_US)) LogError("The texts Localization/en_US.txt are missing.");
  return textsIn(Locale::en_US) + (locale == Locale::en_US ? "" : textsIn(locale));
}

std::string broadcastLines(const BroadcastContentProvider* broadcast, Locale locale) {
  const Bundle* bundle = broadcast ? broadcast->BroadcastedLoc() : nullptr;
  if (!bundle) return "";
  auto file = bundle->Find<TextContent>(EnumUtil::ToString(locale));
  // The operator may have published only English texts.
  if (!file) file = bundle->Find<TextContent>(EnumUtil::ToString(Locale::en_US));
  return file ? '\n' + file->text : "";
}

constexpr char release[] = "content";

std::string checksumOf(std::string_view lines) { return ToHex(HashOf(HashKind::MD5, lines)); }

// Adds the texts of `broadcast` once they have arrived. `stored` are the lines that the localizer already has.
Steps<Wait> addOnceTheyCome(Ref<BroadcastContentProvider> broadcast, Locale locale, std::string stored) {
  while (broadcast && !broadcast->InitializedLoc()) co_yield NextFrame{};
  if (locale != TextLocalization::CurrentLocale) co_return;
  const std::string late = broadcastLines(broadcast.Get(), locale);
  ILocalizer& texts = L::Localizer();
  texts.BeginTransaction();
  texts.SetPairs(ParseLocaleText(late));
  texts.SetChecksums({{release, checksumOf(stored + late)}});
  texts.EndTransaction();
}

void storeUnlessKnown(LocalizationDB& database, const std::string& lines) {
  const std::string checksum = checksumOf(lines);
  const auto texts = ParseLocaleText(lines);
  // If a key occurs twice, only its last text is stored.
  LocalizationLookup wanted;
  wanted.SetPairs(texts);
  const auto isStored = [&](const auto& text) { return database.Localize(text.first) == wanted.Localize(text.first); };
  // The checksum doesn't tell whether the texts are still in the database, or whether they are still parsed the same
  // way.
  if (database.GetChecksums()[release] == checksum && std::ranges::all_of(texts, isStored)) return;
  database.BeginTransaction();
  database.ClearAndDeleteKeys();
  database.SetPairs(texts);
  database.SetChecksums({{release, checksum}});
  database.EndTransaction();
  database.Vacuum();
}

}  // namespace

std::vector<std::string>& TextFolders() {
  static std::vector<std::string> folders = {"Localization"};
  return folders;
}

bool HasTexts(Locale locale) { return !textsIn(locale).empty(); }

Steps<Wait> InitLocalization::execute() {
  const Ref<BroadcastContentProvider> broadcast = Finder::TryFind<BroadcastContentProvider>();
  const auto settled = [broadcast] { return !broadcast || broadcast->InitializedLoc(); };
  if (!settled()) co_yield AsCommand(Until{settled}) | InterruptAfter(patienceForBroadcastTexts);

  const std::string lines = linesWithEnglishFallback(locale) + broadcastLines(broadcast.Get(), locale);
  const std::uint64_t versionBefore = L::Localizer().Version();
  // The previous database may have locked the file, so it is closed first.
  L::SetLocalizer(nullptr);
  const auto database = std::make_shared<LocalizationDB>(
      DatabaseConfig{localizationSchemaVersion, Device::Main().persistentFolder / "LocalizationDB.db"}, versionBefore);
  storeUnlessKnown(*database, lines);
  database->SetDisabled(debugMode);
  L::SetLocalizer(database);
  TextLocalization::CurrentLocale = locale;
  if (!settled()) Execute(addOnceTheyCome(broadcast, locale, lines));
}

}  // namespace client::shell
