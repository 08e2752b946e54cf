/*
 * Takes in the news feed and shows its tiles as cards in dialogs. TilesOf() reads the current list
 * from the scene's provider and filters it by type. A dialog passes the result to
 * OlvyBytesTileProvider, which makes the cards and returns the subscriptions to their clicks. The
 * dialog has to hold these as long as the cards exist, and drops both together. NewsTilesValidator
 * asks the dialog for the same list, so a button is only valid if there is something to show.
 */
#include "framework/menus/news/tiles.h"

#include <algorithm>
#include <functional>
#include <memory>

#include "client/core/assets/template_lookup.h"
#include "client/core/scene/or_throw.h"
#include "client/core/scene/scene_objects.h"
#include "client/menus/news/news_screen.h"
#include "client/online/publications/feed_messages.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "framework/online/line/game_server.h"
#include "framework/ui/dialogs/dialog_stack.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"

namespace framework::menus {
namespace {

// Returns the index of a tile in the list of all news, even if the tile is shown in a shorter list. Alerts, which come
// first, don't count.
int positionOf(const NewsTile& tile) {
  // In a list of an alert, A and B, the position of B is 1, because only A counts before it. If
  // the tile has left the feed, the result is the number of all tiles that aren't alerts.
  const std::vector<NewsTile> all = TilesOf({});
  return static_cast<int>(
      std::count_if(all.begin(), std::ranges::find(all, tile.hash, &NewsTile::hash), std::not_fn(&NewsTile::IsAlert)));
}

}  // namespace

void OfferedNewsProvider::onStart() {
  OlvyBytesProvider::onStart();
  // The game server is asked for news only if no feed address is set.
  auto* server = Prefs().OlvyBytesURL.Get().empty() ? Finder::TryFind<GameServer>() : nullptr;
  if (!server) return;
  const auto ask = [server] { server->Write(std::make_shared<GetOlvyBytes>()); };
  // The listeners are added before the first request, so that the answer can't be missed. Each new
  // connection asks again.
  hearing = {server->AddListener<SessionProvider::Connected>(ask),
             server->AddListener<OlvyBytesFound>([this](std::shared_ptr<OlvyBytesFound> feed) { Take(feed); })};
  // If the server is already connected, the request can't wait for the next connection.
  if (server->Initialized()) ask();
}

void OfferedNewsProvider::onDestroy() {
  // The listener for the feed calls Take() on this object, so it has to go before the base class
  // shuts down.
  hearing.clear();
  OlvyBytesProvider::onDestroy();
}

TemplatePtr OlvyBytesTileProvider::GetTemplateForData(const NewsTile& tile) const {
  return OrThrow(Object().Find<TemplateByFlavorLoader>()).GetTemplate({EnumUtil::ToString(tile.layout), tile.type});
}

std::vector<Subscription> OlvyBytesTileProvider::Show(const std::vector<NewsTile>& tiles, SceneObject& anchor) const {
  std::vector<Subscription> clicks;
  for (const NewsTile& tile : tiles) {
    const TemplatePtr looks = GetTemplateForData(tile);
    // A tile without a matching template is left out, and the others are still shown.
    if (!looks) continue;
    SceneObject& card = looks->Instantiate(&anchor);
    OrThrow(card.Find<NewsTileView>()).Show(tile);
    // The tile is copied, because the list may be gone when the user clicks. The position is the
    // one at the time of showing, even if the feed changes later.
    clicks.push_back(OrThrow(card.Find<Button>()).OnClick.Listen([tile, position = positionOf(tile)] {
      OpenNewsPage(tile, position);
    }));
  }
  return clicks;
}

std::vector<NewsTile> TilesOf(const std::vector<std::string>& types) {
  const auto* news = Finder::TryFind<OlvyBytesProvider>();
  std::vector<NewsTile> tiles = news ? news->OlvyBytesData() : std::vector<NewsTile>();
  // An empty list of types means no filter. The order of the feed is kept.
  if (!types.empty()) std::erase_if(tiles, [&](const NewsTile& tile) { return !std::ranges::count(types, tile.type); });
  return tiles;
}

std::vector<NewsTile> OlvyBytesTilesDialogRenderer::shownTiles() const { return TilesOf(tileTypes); }

bool OlvyBytesTilesDialogRenderer::HasTiles() const { return !shownTiles().empty(); }

Steps<Wait> OlvyBytesTilesDialogRenderer::show() {
  // Showing the dialog again without this would add a second set of cards.
  clearTiles();
  clicks = OrThrow(Object().Find<OlvyBytesTileProvider>()).Show(shownTiles(), *tileAnchor);
  co_return;
}

void OlvyBytesTilesDialogRenderer::clearTiles() {
  clicks.clear();
  DestroyAllChildren(*tileAnchor);
}

void OlvyBytesTilesDialogRenderer::Hide() {
  clearTiles();
  DialogRenderer::Hide();
}

void OlvyBytesTilesDialogRenderer::GoBack() {
  clearTiles();
  DialogRenderer::GoBack();
}

std::vector<NewsTile> OlvyBytesAlertDialogRenderer::shownTiles() const {
  const std::vector<NewsTile> all = OlvyBytesTilesDialogRenderer::shownTiles();
  // The lowest number comes first, and the earlier tile wins a tie: priorities 3, 1 and 1 give the
  // second tile.
  const auto first = std::ranges::min_element(all, {}, &NewsTile::priority);
  return first == all.end() ? std::vector<NewsTile>() : std::vector{*first};
}

// Checked on each update, so the button follows a feed that arrives later. The named dialog has to
// be a tiles dialog, or the cast throws. For an alert dialog, HasTiles() uses its own
// shownTiles().
void NewsTilesValidator::onUpdate() {
  const DialogRenderer* there = Finder::FindOrThrow<DialogRendererStack>().Named(dialog);
  Valid = dynamic_cast<const OlvyBytesTilesDialogRenderer&>(OrThrow(there)).HasTiles();
}

std::string NewsTilesValidator::DisabledTooltip() const { return L::LT("framework.news.nothing"); }

DESCRIBE_RECORD(OfferedNewsProvider, void)
DESCRIBE_RECORD(OlvyBytesTilesDialogRenderer, DialogRenderer, MEMBER(tileAnchor, "tileAnchor"),
                MEMBER(tileTypes, "tileTypes"))
DESCRIBE_RECORD(OlvyBytesAlertDialogRenderer, OlvyBytesTilesDialogRenderer)
DESCRIBE_RECORD(OlvyBytesTileProvider, void)
DESCRIBE_RECORD(NewsTilesValidator, void, MEMBER(dialog, "dialog"))

}  // namespace framework::menus
