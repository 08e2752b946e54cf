/*
 * Loads the feed of the news, chooses the tiles to show, and remembers which of them the user has
 * seen. A fetched feed and a pushed one both pass through `arrived`, which takeArrived() empties
 * in a loop, while `loading` keeps a second such routine from starting. What was seen is stored as
 * hashes in two preferences, one for alerts and one for other tiles, so that one list can be
 * rewritten without the other.
 */
#include "client/menus/news/news_provider.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "client/core/localization/text_localization.h"
#include "client/menus/news/tile_pictures.h"
#include "client/online/account/account_provider.h"
#include "client/online/publications/feed_messages.h"
#include "client/online/session/session_provider.h"
#include "client/online/web/client_version.h"
#include "client/online/web/web_request.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/wait_command.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "platform/device/local_formats.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

// The news waits at most this many seconds for its pictures. Later ones are shown when they arrive.
constexpr double patienceForPictures = 10;

// Follows each hash in a stored list of tiles, also the last one.
constexpr char hashDelimiter = '|';

PrefDefinition<std::string>& seenList(bool ofAlerts) {
  return ofAlerts ? KavonPrefs().SeenOlvybyteAlerts : KavonPrefs().SeenOlvybytesTiles;
}

}  // namespace

void OlvyBytesProvider::Request() {
  if (!Prefs().OlvyBytesURL.Get().empty() && loading.Ended()) loading = Start(load());
}

Steps<Wait> OlvyBytesProvider::load() {
  const std::string client = ClientVersion::Main().Client;
  const auto request = std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = Prefs().OlvyBytesURL.Get() + "get?client=" + client + "&platform=Android",
                  .headers = AccountProvider::TokenHeader(),
                  .onlyReads = true});
  const FailablePtr asking = request | WithTimeLimit();
  co_yield asking;
  if (asking->Status().Succeeded()) {
    if (auto feed = JSON::Deserialize<OlvyBytesFound>(request->Response().Text()))
      arrived = std::move(feed);
    else
      LogWarning("The news can't be read.");
  }
  // Runs even if the request failed, because Take() starts no routine while this one is running. A
  // feed that was pushed in the meantime is still waiting in `arrived`.
  co_yield Each(takeArrived());
}

void OlvyBytesProvider::onStart() {
  pushed = SessionProvider::Find().AddListener<OlvyBytesFound>(
      [this](std::shared_ptr<OlvyBytesFound> feed) { Take(std::move(feed)); });
}

void OlvyBytesProvider::Take(std::shared_ptr<const OlvyBytesFound> feed) {
  arrived = std::move(feed);
  // If a routine is already running, it finds the new feed in `arrived` by itself.
  if (loading.Ended()) loading = Start(takeArrived());
}

Steps<Wait> OlvyBytesProvider::takeArrived() {
  // Another feed may arrive while the pictures are being fetched.
  while (const auto feed = std::exchange(arrived, nullptr)) {
    tiles = ChooseTiles(*feed, EnumUtil::ToString(TextLocalization::CurrentLocale),
                        [this](const NewsTile& tile) { return EvaluatePredicateForData(tile); });
    std::vector<TileImage> images;
    for (const NewsTile& tile : tiles) images.insert(images.end(), tile.images.begin(), tile.images.end());
    pictures = Start(KeepTilePictures(std::move(images), ClientVersion::Main().Client));
    // The time limit ends only this wait. `pictures` is a routine of its own and continues, which
    // is why views can wait for Pictures() later.
    co_yield AsCommand(Until{[fetching = pictures] { return fetching.Ended(); }}) | InterruptAfter(patienceForPictures);
    initialized = true;
    // A feed that brings only known tiles leaves `wereSeen` as it is, so the news isn't offered
    // again for it.
    if (HaveUnseenAlerts() || HaveUnseenTiles()) wereSeen = false;
  }
}

bool OlvyBytesProvider::IsUnseen(const NewsTile& tile) const {
  const std::string stored = seenList(tile.IsAlert()).Get();
  auto seen = Split(stored, hashDelimiter);
  // The delimiter also follows the last hash: "12|34|" is split into "12", "34" and an empty rest,
  // which is dropped here.
  if (!seen.empty()) seen.pop_back();
  return !std::ranges::count(seen, std::to_string(tile.hash));
}

bool OlvyBytesProvider::HaveUnseenAlerts() const {
  return std::ranges::any_of(tiles, [&](const NewsTile& tile) { return tile.IsAlert() && IsUnseen(tile); });
}

bool OlvyBytesProvider::HaveUnseenTiles() const {
  return std::ranges::any_of(tiles, [&](const NewsTile& tile) { return !tile.IsAlert() && IsUnseen(tile); });
}

void OlvyBytesProvider::MarkSeen() {
  wereSeen = true;
  // LoginOpenOlvybytesPromptRoutine() measures its twelve hours from this moment.
  KavonPrefs().LastOlvybytesPopupTimestamp.Set(MomentText(Clock::Main().UtcMilliseconds()));
  for (const bool alerts : {true, false}) storeSeen(alerts);
}

void OlvyBytesProvider::storeSeen(bool alerts) {
  // Starts from an empty list, so the hashes of tiles that have left the feed are forgotten. If
  // such a tile returns, it counts as new.
  std::string hashes;
  for (const NewsTile& tile : tiles)
    if (tile.IsAlert() == alerts) hashes += std::to_string(tile.hash) + hashDelimiter;
  seenList(alerts).Set(hashes);
}

DESCRIBE_RECORD(OlvyBytesProvider, void)

}  // namespace client::menus
