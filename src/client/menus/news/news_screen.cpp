/*
 * Draws the news as a list of cards and as pages of single tiles, and leads from a page to a link
 * or another screen. fill() waits for OlvyBytesProvider, arranges the grid, and lets add() create
 * the cards. A click on a card goes through OpenNewsPage(), which opens the page in another modal
 * scope than the list, so the list stays open behind it. NewsTileView draws both cards and pages,
 * and replaces a missing picture when the download has ended.
 */
#include "client/menus/news/news_screen.h"

#include <map>
#include <memory>
#include <string_view>

#include "client/core/scene/or_throw.h"
#include "client/menus/challenges/achievements_screen.h"
#include "client/menus/challenges/challenge_menu.h"
#include "client/menus/lessons/lesson_menu.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/news/news_provider.h"
#include "client/menus/news/tile_pictures.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/broadcast_content.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/device/device.h"
#include "platform/device/local_formats.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/layout_groups.h"

namespace client::menus {
namespace {

void reportTile(const std::string& eventType, const NewsTile& tile) {
  // Tiles of other types are skipped here. Their clicks are still logged by OpenNewsPage(), which
  // sends a second message for any type.
  if (tile.type != "news") return;
  const AnalyticsMOTDTile::Tile told{tile.id, tile.internalName, tile.link, tile.type};
  AnalyticsManager::Log<AnalyticsMOTDTile>(eventType, told, "kavon");
}

// Where the "sceneLink" of a news tile leads.
const std::map<std::string_view, void (*)()>& destinations() {
  static const std::map<std::string_view, void (*)()> byName = {
      {"SinglePlayer", [] { Execute(RunLocalPlayFlow()); }},
      {"Challenges", [] { Execute(RunChallengesFlow()); }},
      {"Tutorials", [] { Execute(RunTutorialFlow()); }},
      {"Achievements", [] { Execute(ShowAndUpdateChallengeDialog()); }},
      {"Multiplayer", [] { Execute(RunOnlineMatchesFlow()); }}};
  return byName;
}

// Closes the page of a news tile and the list behind it, and opens the screen that `sceneLink` names.
void leaveFor(const std::string& sceneLink) {
  // Looks up the screen before anything closes, because at() throws if the name is unknown. The
  // detail page shows its button for a tile without a link only if destinations() contains the
  // name.
  const auto open = destinations().at(sceneLink);
  for (const KavonModalScope scope : {KavonModalScope::MenusModals, KavonModalScope::Settings})
    if (auto* prompter = KavonGenericPrompter::For(scope); prompter && prompter->CurrentPrompt())
      prompter->CurrentPrompt()->Dismiss();
  open();
}

// Returns the picture that is cut for this shape, or else any other, or nullptr.
PicturePtr bestPicture(const NewsTile& tile, TileShape shape) {
  // A picture of the right shape may be listed but not downloaded yet. Then the search goes on
  // with the other shapes, and the loop skips this one because it was just tried.
  if (const TileImage* fitting = tile.Image(shape))
    if (PicturePtr picture = LoadTilePicture(*fitting)) return picture;
  for (const TileImage& image : tile.images)
    if (PicturePtr picture = image.shape == shape ? nullptr : LoadTilePicture(image)) return picture;
  return nullptr;
}

std::string pageTextOf(const NewsTile& tile) {
  if (!tile.endTime) return tile.pageText;
  const std::string date = ShortDate(*tile.endTime, EnumUtil::ToString(Prefs().SavedLocale.Get()));
  return tile.pageText + "\n\n" + L::LT("news.until", {date});
}

}  // namespace

TileShape NewsTileView::shapeOf(const NewsTile& tile) const {
  // A page ignores `isUpright` and the tile's own layout. A card in the list follows the layout
  // only if its template isn't upright.
  if (isPage) return TileShape::Subpage;
  return isUpright ? TileShape::Vertical : tile.layout;
}

void NewsTileView::Show(const NewsTile& tile, bool isNew) {
  if (newMark) newMark->SetActive(isNew);
  title->SetText(isPage ? tile.pageTitle : tile.title);
  text->SetText(isPage ? pageTextOf(tile) : tile.description);
  const PicturePtr found = bestPicture(tile, shapeOf(tile));
  if (found) picture->SetShown(found);
  // An alert without a picture starts both routines: showAlert() fills the gap with a default or
  // published picture, and showLater() looks again for the tile's own.
  if (tile.IsAlert()) Start(showAlert(tile.alertName, /*hasPicture=*/found != nullptr));
  if (!found) Start(showLater(tile));
}

// Takes a copy of the tile, because the routine may still be waiting when the caller's tile is
// gone, such as the loop variable in fill().
Steps<Wait> NewsTileView::showLater(NewsTile tile) {
  const auto* news = Finder::TryFind<OlvyBytesProvider>();
  // If the downloads have ended already, no further picture will come, and Show() has just
  // searched those that exist.
  if (!news || news->Pictures().Ended()) co_return;
  co_yield news->Pictures();
  if (PicturePtr found = bestPicture(tile, shapeOf(tile))) picture->SetShown(std::move(found));
}

// Looks for a template with the alert's name, and shows it in front of the tile's picture. If the tile has no picture,
// shows the operator's picture with the alert's name, or else the default one.
Steps<Wait> NewsTileView::showAlert(std::string name, bool hasPicture) {
  Content& content = Content::Main();
  if (!hasPicture) picture->SetShown(content.Load<Picture>("OlvyBytes/OlvyByteAlertFallback"));
  const Ref<BroadcastContentProvider> broadcast = Finder::TryFind<BroadcastContentProvider>();
  while (broadcast && !broadcast->InitializedAssets()) co_yield NextFrame{};

  const Bundle* bundle = broadcast ? broadcast->BroadcastedAssets() : nullptr;
  // The published picture is looked up only if the tile has none, so it never replaces a picture
  // that Show() has found.
  if (PicturePtr published = bundle && !hasPicture ? bundle->Find<Picture>(name) : nullptr)
    picture->SetShown(std::move(published));
  // A published template takes precedence over one with the same name in the game's own content.
  TemplatePtr ornament = bundle ? bundle->Find<Template>(name) : nullptr;
  if (!ornament) ornament = content.Find<Template>("OlvyBytes_Alerts/" + name);
  if (ornament) ornament->Instantiate(picture->Object().Parent());
}

Steps<Wait> KavonOlvybytesPromptBehaviour::fill() {
  const Ref<OlvyBytesProvider> news = Finder::TryFind<OlvyBytesProvider>();
  if (news && !news->Initialized()) {
    noAlertText->SetText(L::LT("news.loading"));
    // Does nothing if a load is already running. In that case, the next line waits for the running
    // one.
    news->Request();
    co_yield news->Loading();
  }
  // Checks both conditions again, because the provider may have disappeared during the wait, and
  // loading also ends when it fails. The text tells a missing address from a failed request.
  if (!news || !news->Initialized()) {
    noAlertText->SetText(L::LT(Prefs().OlvyBytesURL.Get().empty() ? "news.nofeed" : "news.failure"));
    co_return;
  }

  const std::vector<NewsTile>& all = news->OlvyBytesData();
  noAlertText->SetText(L::LT("news.none"));
  noAlertText->Object().SetActive(all.empty());
  tiles->Object().SetActive(!all.empty());
  // If the list is full, the first tile that isn't an alert gets a place of its own at `leadAnchor`, to the left of the
  // others.
  const auto first = std::ranges::find(all, false, &NewsTile::IsAlert);
  // An alert comes first in the list, so the distance from `first` to the end is the number of
  // tiles that aren't alerts.
  const bool isFull = all.end() - first == MaxTileCount;
  // In a full list, the lead tile stands outside the grid, so the grid holds one tile less.
  const int count = static_cast<int>(all.size()) - isFull;
  // Until the next line overwrites it, `columns` holds the template's limit for one row. With a
  // limit of 4, 3 tiles get 3 columns, while 5 tiles get (5 + 1) / 2 = 3 columns and so two rows,
  // of three and two.
  const bool fitsOneRow = count <= tiles->columns;
  tiles->columns = fitsOneRow ? count : (count + 1) / 2;
  leadAnchor->SetActive(isFull);
  // Moves the grid to the right of the lead tile. An anchor 300 wide and a spacing of 20 give a
  // padding of 320.
  if (isFull) tiles->padding.left = RectOf(*leadAnchor).Size().x + tiles->spacing.x;
  for (auto each = all.begin(); each != all.end(); ++each) {
    // The position for analytics. An alert isn't counted, so it shares position 0 with the first other tile.
    const int position = each->IsAlert() ? 0 : static_cast<int>(each - first);
    if (isFull && each == first) {
      add(*each, position, *leadTilePrototype, *leadAnchor);
      continue;
    }
    // Changes a copy, because the provider's tiles are shared with the detail pages and keep their
    // own layout.
    NewsTile tile = *each;
    if (isFull) tile.layout = TileShape::Rectangle;
    add(tile, position, fitsOneRow ? *uprightTilePrototype : *tilePrototype, tiles->Object());
  }
  // Must come after the loop: add() asks IsUnseen() for the mark on the card, and this call stores
  // all current tiles as seen.
  news->MarkSeen();
}

void KavonOlvybytesPromptBehaviour::add(const NewsTile& tile, int position, const Template& prototype,
                                        SceneObject& anchor) {
  SceneObject& card = prototype.Instantiate(&anchor);
  // The grid takes its cell size from the card's template. The lead card lies outside the grid and
  // must not change it.
  if (&anchor == &tiles->Object()) tiles->cellSize = RectOf(card).Size();
  card.SetName("Tile " + std::to_string(clicks.size() + 1));
  OrThrow(card.Find<NewsTileView>()).Show(tile, Finder::FindOrThrow<OlvyBytesProvider>().IsUnseen(tile));
  // The handler has its own copy of the tile, and uses `this`. onDestroy() therefore clears
  // `clicks`, which ends the subscriptions.
  clicks.push_back(OrThrow(card.Find<Button>()).OnClick.Listen([this, tile, position] {
    // Ignores clicks while the list is closing or a page is open, so a double click opens just one
    // page.
    if (!Prompt()->Resolved() && page.Ended()) page = OpenNewsPage(tile, position);
  }));
  reportTile("MOTDTileShown", tile);
}

RoutineHandle OpenNewsPage(const NewsTile& tile, int position) {
  reportTile("MOTDTileClicked", tile);
  AnalyticsManager::Log<AnalyticsOlvyByteTile>("OlvyByteTileClicked", "OlvyBytePrompt", tile.id, tile.internalName,
                                               tile.priority, position);
  return Execute(DisplayKavonPrompt(KavonModalScope::Settings, std::make_shared<KavonOlvybytesDetailsPrompt>(tile)));
}

void KavonOlvybytesDetailPromptBehaviour::initialize() {
  const NewsTile& tile = Prompt()->Tile;
  OrThrow(Object().Find<NewsTileView>()).Show(tile);
  // During a match, no link leads to a screen of the menus, because that would cover the match.
  const bool leadsSomewhere = !tile.link.empty() || (Whereabouts::InMenus() && destinations().contains(tile.sceneLink));
  // Tiles of other types never get the button, even if they have a link.
  linkButton->SetActive((tile.type == "news" || tile.type == "event" || tile.type == "shop") && leadsSomewhere);
}

void KavonOlvybytesDetailPromptBehaviour::Event_LinkClicked() {
  // The page may already be closing after a first click, which must not open the link twice.
  if (Prompt()->Resolved()) return;
  reportTile("MOTDTileLinkClicked", Prompt()->Tile);
  const NewsTile& tile = Prompt()->Tile;
  // A link takes precedence over `sceneLink`. leaveFor() also closes the list, while opening a
  // link closes only this page.
  if (tile.link.empty()) return leaveFor(tile.sceneLink);
  Device::Main().OpenAddress(tile.link);
  Prompt()->Dismiss();
}

DESCRIBE_RECORD(NewsTileView, void, MEMBER(isPage, "isPage"), MEMBER(isUpright, "isUpright"), MEMBER(title, "title"),
                MEMBER(text, "text"), MEMBER(newMark, "newMark"), MEMBER(picture, "picture"))
DESCRIBE_RECORD(KavonOlvybytesPromptBehaviour, void, MEMBER(uprightTilePrototype, "uprightTilePrototype"),
                MEMBER(tilePrototype, "tilePrototype"), MEMBER(leadTilePrototype, "leadTilePrototype"),
                MEMBER(leadAnchor, "leadAnchor"), MEMBER(tiles, "tiles"), MEMBER(noAlertText, "noAlertText"))
DESCRIBE_RECORD(KavonOlvybytesDetailPromptBehaviour, void, MEMBER(linkButton, "linkButton"),
                OPERATION(Event_LinkClicked, "Event_LinkClicked"))

}  // namespace client::menus
