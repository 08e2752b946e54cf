/*
 * Downloads a catalog of games, lists them in the news dialog and marks those that the user hasn't
 * seen. CatalogDialog::load() runs LoadCatalog, which passes the parsed catalog to the scene's
 * dialog through Configure(). Configure() compares it with the items saved in Prefs, and
 * remember() adds the shown items to them. The marks therefore have to be worked out before
 * remember() runs. Each row fetches its own picture when it starts.
 */
#include "framework/menus/news/catalogue.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <memory>
#include <string_view>
#include <utility>

#include "client/core/logging/foreign_text.h"
#include "client/core/scene/or_throw.h"
#include "client/core/scene/scene_objects.h"
#include "client/online/publications/feed.h"
#include "client/online/web/web_request.h"
#include "client/shell/settings/prefs.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "platform/content/picture.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace framework::menus {
namespace {

// The catalog of games also has an entry for this game itself, with this key. The entry isn't shown to the user.
constexpr char ownKey[] = "vasko";
// The catalog is cut to as many entries as there can be news tiles, including an alert.
constexpr std::size_t mostEntries = MaxTileCount + 1;
// The largest catalog that is accepted, in bytes. Only its first entries are shown, but all of it would have to be
// read.
constexpr std::size_t longestCatalogue = std::size_t{256} << 10;
// The maximum length of the saved list of games that the user has seen, in bytes.
constexpr std::size_t mostRemembered = 10'000;

// The setting has to end with a slash, because "catalog/" is appended to it directly.
std::string addressOf(std::string_view file) { return fmt::format("{}catalog/{}", Prefs().VersionURL.Get(), file); }

// The key "chess" with version "2" gives "chess:2". Neither part may contain a comma, which
// separates the items in the saved list.
std::string itemOf(const CatalogEntry& entry) { return entry.key + ":" + entry.version; }

OrderedSet<std::string> seenItems() {
  OrderedSet<std::string> items;
  const std::string seen = Prefs().SeenCatalogTitles.Get();
  for (const std::string_view item : Split(seen, ','))
    if (!item.empty()) items.insert(std::string(item));
  return items;
}

}  // namespace

Steps<Wait> LoadCatalog::execute() {
  // The time makes each address different, so that no cache answers with an old catalog.
  const std::string address = addressOf(fmt::format("tolvane.json?{}", Clock::Main().UtcMilliseconds()));
  const auto request = std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = address, .onlyReads = true, .longestAnswer = longestCatalogue});
  request->Ignore404 = true;
  co_yield request;
  status = request->Status();
  Catalog catalog;
  // Only a successful download is parsed, so a failed one keeps its own error.
  if (status.Succeeded() && !JSON::TryDeserialize(request->Response().Text(), catalog))
    status = FailureWith(CoreErrors::UNEXPECTED_EXCEPTION, "The catalogue can't be read.");
  if (status.Succeeded()) Finder::FindOrThrow<CatalogDialog>().Configure(std::move(catalog));
}

void CatalogEntryRenderer::Configure(const CatalogEntry& entry, bool entryIsNew, bool entryIsUpdated) {
  displayText->SetText(Ellipsify(entry.displayText, 150, "…"));  // what the row has room for
  isNew->SetActive(entryIsNew);
  // A new entry also counts as updated, because its item isn't in the saved list. The badge for
  // new ones wins.
  isUpdated->SetActive(entryIsUpdated && !entryIsNew);
  // Every platform other than iOS gets the Android page.
  linkURL = Device::Main().facts.platform == PlatformKind::IOS ? entry.iOSLinkURL : entry.androidLinkURL;
  // Only stores the address. onStart() begins the download, so the row has to be configured before
  // it starts.
  if (!entry.imageURL.empty()) imageAddress = addressOf(entry.imageURL);
}

void CatalogEntryRenderer::onStart() {
  if (!imageAddress.empty()) Start(loadImage());
}

Steps<Wait> CatalogEntryRenderer::loadImage() {
  const auto request = std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = imageAddress, .onlyReads = true});
  request->Ignore404 = true;
  co_yield request;
  if (!request->Response().Success()) co_return;
  // A damaged picture costs the row only its image. The text and the link still work.
  try {
    image->SetShown(Picture::FromBytes(request->Response().Data));
  } catch (const std::exception& damage) {
    LogWarning("{} is no picture: {}", ForLog(imageAddress), damage.what());
  }
}

void CatalogDialog::Configure(Catalog given) {
  catalog = std::move(given);
  // The cut comes before this game's own entry is skipped, so that entry uses up one of the
  // places.
  catalog.catalog.resize(std::min(catalog.catalog.size(), mostEntries));
  const OrderedSet<std::string> seen = seenItems();
  // Removes the rows of an earlier call, which would otherwise be listed twice.
  DestroyAllChildren(*catalogAnchor);
  updatedItems = 0;
  for (const CatalogEntry& entry : catalog.catalog) {
    if (entry.key == ownKey) continue;
    // The colon keeps the key "chess" from matching the item "chess2:1".
    const auto isOfEntry = [&](const std::string& item) { return item.starts_with(entry.key + ":"); };
    // If "chess:1" was seen, "chess:2" is updated but not new, while "go:1" is both. Either way,
    // the entry adds one to the count.
    const bool isNew = std::ranges::none_of(seen, isOfEntry);
    const bool isUpdated = !seen.contains(itemOf(entry));
    updatedItems += isNew || isUpdated;
    SceneObject& row = catalogEntryTemplate->Instantiate(catalogAnchor.Get());
    OrThrow(row.Find<CatalogEntryRenderer>()).Configure(entry, isNew, isUpdated);
  }
  if (updatedMark) updatedMark->SetActive(updatedItems > 0);
  // If the dialog was opened before the catalog came, Show() had nothing to remember, so it is
  // done now. The badges of the rows are already set and stay visible.
  if (Visible()) remember();
}

Steps<Wait> CatalogDialog::Show() {
  remember();
  // An empty catalog is requested again whenever the dialog opens, unless a download is still
  // running.
  if (catalog.catalog.empty() && loading.Ended()) loading = Start(load());
  return DialogRenderer::Show();
}

void CatalogDialog::remember() {
  if (catalog.catalog.empty()) return;
  OrderedSet<std::string> seen = seenItems();
  // Items of earlier versions stay in the list, so going back to one of them doesn't mark the
  // entry again.
  for (const CatalogEntry& entry : catalog.catalog) seen.insert(itemOf(entry));
  std::string titles = JoinString(seen, ",");
  // Cuts the front of the list at a comma, so that no item is left in half. With 10,050 bytes, the
  // search starts at 50. If it finds a comma at 57, 58 bytes go and 9,992 remain. Without a comma,
  // everything goes.
  if (titles.size() > mostRemembered) {
    const std::size_t oldest = titles.find(',', titles.size() - mostRemembered);
    titles.erase(0, oldest == titles.npos ? oldest : oldest + 1);
  }
  Prefs().SeenCatalogTitles.Set(titles);
  if (updatedMark) updatedMark->SetActive(false);
}

Steps<Wait> CatalogDialog::load() {
  const auto tell = [this](const char* key) { emptyText->SetText(L::LT(key)); };
  // Without an address there is nothing to download. The text then depends on whether a news feed
  // is set up instead.
  if (Prefs().VersionURL.Get().empty())
    co_return tell(Prefs().OlvyBytesURL.Get().empty() ? "framework.news.none" : "framework.catalogue.none");
  tell("framework.catalogue.loading");
  const auto loaded = std::make_shared<LoadCatalog>();
  co_yield loaded;
  if (loaded->Status().Failed()) LogWarning("The catalogue of games didn't come: {}", loaded->Status().ToString());
  // LoadCatalog has already called Configure() by now. A catalog with nothing but this game's own
  // entry has no rows, so it gets the text for an empty one.
  const bool hasRows = std::ranges::any_of(catalog.catalog, [](const auto& entry) { return entry.key != ownKey; });
  if (hasRows) co_return emptyText->SetText("");
  tell(loaded->Status().Failed() ? "framework.catalogue.failure" : "framework.catalogue.none");
}

// clang-format off
DESCRIBE_RECORD(CatalogEntry, void,
                MEMBER(key, "key"),
                MEMBER(version, "version"),
                MEMBER(displayText, "displayText"),
                MEMBER(imageURL, "imageURL"),
                MEMBER(iOSLinkURL, "iOSLinkURL"),
                MEMBER(androidLinkURL, "androidLinkURL"))
DESCRIBE_RECORD(Catalog, void,
                MEMBER(catalog, "catalog"))
DESCRIBE_RECORD(CatalogEntryRenderer, void,
                MEMBER(image, "image"),
                MEMBER(displayText, "displayText"),
                MEMBER(isNew, "isNew"),
                MEMBER(isUpdated, "isUpdated"),
                MEMBER(openLink, "openLink"),
                OPERATION(OpenLink, "OpenLink"))
DESCRIBE_RECORD(CatalogDialog, DialogRenderer,
                MEMBER(catalogEntryTemplate, "catalogEntryTemplate"),
                MEMBER(catalogAnchor, "catalogAnchor"),
                MEMBER(emptyText, "emptyText"),
                MEMBER(updatedMark, "updatedMark"))
// clang-format on

}  // namespace framework::menus
