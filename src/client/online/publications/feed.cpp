/*
 * Turns the tiles of a feed message into the tiles that the news shows. ChooseTiles() picks them
 * by type and order, and converts each one for the given locale, filling empty texts from others
 * and computing the hash under which the tile is remembered as seen. Nothing is kept between
 * calls. The names of picture files are derived here too.
 */
#include "client/online/publications/feed.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "client/online/publications/feed_messages.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "foundation/util/utf16.h"
#include "runtime/log.h"

namespace client::online {
namespace {

constexpr std::string_view shopType = "shop";

std::string typeOf(const OlvyByteTile& tile) { return LowerCase(tile.properties.tileType.typeName); }

std::int32_t hashOf(const OlvyByteTile& tile) {
  // The shift keeps an id and a name that are equal from cancelling each other to 0. An empty name
  // isn't a missing one: it still changes the hash, since StringHash("") is 371857150.
  if (const auto& name = tile.properties.internalName) return StringHash(tile.id) ^ (StringHash(*name) << 1);
  LogError(
      "OlvyBytes tile internal name is null. Ensure that data is properly constructed. Inserting placeholder value to "
      "continue.");
  return StringHash(tile.id);
}

NewsTile toNewsTile(const OlvyByteTile& sent, const std::string& locale) {
  const OlvyByteTileType& content = sent.properties.tileType;
  const auto prose = [&](const TextBundle& text) { return Without(Without(text.DisplayText(locale), "<p>"), "</p>"); };
  // There is room for one line.
  const auto heading = [&](const TextBundle& text) {
    return Replace(ParseNewLines(text.DisplayText(locale)), "\n", " ");
  };
  // The layout is compared as it was sent, so "Large" gives Horizontal, while the type is
  // recognized in any letter case.
  NewsTile tile{.id = sent.id,
                .internalName = sent.properties.internalName.value_or(""),
                .hash = hashOf(sent),
                .priority = sent.properties.priority,
                .type = typeOf(sent),
                .layout = sent.properties.layout == "large" ? TileShape::Rectangle : TileShape::Horizontal,
                .title = heading(content.mainTitle),
                .description = prose(content.mainDescription),
                .pageTitle = heading(content.subPageTitle),
                .pageText = prose(content.subPageDescription),
                .link = content.urlButtonLink,
                .sceneLink = content.sceneLink};

  const auto add = [&](TileShape shape, const std::optional<TextBundle>& image) {
    if (image) tile.images.push_back({shape, image->Token, image->DisplayText(locale)});
  };
  if (tile.type == "alert") {
    // The feed has only two texts for an alert, the title and the text of the page, and the tile shows the same ones.
    // If they are empty, the client uses its own texts for the alert with this name.
    const std::string key = "olvybytes." + content.prefabName;
    // For the name "Update" the title is looked up as "olvybytes.Update.alert.tile.header" and the
    // text as "olvybytes.Update". Without an entry, the title is the general one and the text
    // stays empty.
    if (tile.pageTitle.empty())
      tile.pageTitle = L::TryLocalize(key + ".alert.tile.header").value_or(L::LT("news.alert"));
    if (tile.pageText.empty()) tile.pageText = L::TryLocalize(key).value_or("");
    // From here on the type is "Alert", which IsAlert() compares, and no longer the lower-case
    // "alert" of the feed.
    tile.type = NewsTile::AlertType;
    tile.alertName = content.prefabName;
    // Copied only after the default texts are filled in, so that the tile shows those too.
    tile.title = tile.pageTitle;
    tile.description = tile.pageText;
  } else {
    add(TileShape::Vertical, content.mainImageVertical);
    add(TileShape::Horizontal, content.mainImageHorizontal);
    add(TileShape::Rectangle, content.mainImageRectangle);
    // A shop tile without timeToLive falls back to endTime.
    tile.endTime = tile.type == shopType && content.timeToLive ? content.timeToLive : content.endTime;
  }
  add(TileShape::Subpage, content.subPageImage);

  if (const auto& wares = content.predicates; wares && tile.type == shopType) {
    tile.products = wares->productIds;
    // The single product goes last, and is listed twice if productIds names it as well.
    if (!wares->productId.empty()) tile.products.push_back(wares->productId);
  }

  // Tile and page lend each other their text, so both are empty only if neither was sent. The
  // title goes one way: a page title doesn't fill an empty tile title.
  if (tile.description.empty()) tile.description = tile.pageText;
  if (tile.pageText.empty()) tile.pageText = tile.description;
  if (tile.pageTitle.empty()) tile.pageTitle = tile.title;
  return tile;
}

}  // namespace

const TileImage* NewsTile::Image(TileShape shape) const {
  // The result points into `images`, so it is valid only as long as the tile lives and its
  // pictures aren't changed.
  const auto found = std::ranges::find(images, shape, &TileImage::shape);
  return found == images.end() ? nullptr : &*found;
}

std::int32_t StringHash(std::string_view text) {
  const std::u16string units = ToUtf16(text);
  // Units at even places go into the first half, those at odd places into the second, and a null
  // unit ends the text. Unsigned numbers are used because the arithmetic is meant to wrap around.
  // For "a" the first half becomes (5381 * 33) ^ 97 = 177604, the second stays 5381, and the
  // result is 372029373.
  std::uint32_t halves[] = {5381, 5381};
  for (std::size_t at = 0; at < units.size() && units[at] != 0; ++at)
    halves[at % 2] = (halves[at % 2] * 33) ^ units[at];
  return static_cast<std::int32_t>(halves[0] + halves[1] * 1566083941);
}

std::vector<NewsTile> ChooseTiles(const OlvyBytesFound& feed, const std::string& locale,
                                  const std::function<bool(const NewsTile&)>& isOffered) {
  std::vector<NewsTile> tiles;
  if (const auto alert = std::ranges::find(feed.tiles, "alert", typeOf); alert != feed.tiles.end())
    tiles.push_back(toNewsTile(*alert, locale));

  // The alert doesn't use up a place: with one the limit is 9, without one 8.
  const std::size_t most = tiles.size() + MaxTileCount;
  for (const OlvyByteTile& tile : feed.tiles) {
    const std::string type = typeOf(tile);
    if (type == "event") LogWarning("OlvyBytes Event Tiles currently not supported");
    // Further alerts are dropped. A full list doesn't end the loop, so events later in the feed
    // are still logged.
    if (type == "alert" || tiles.size() == most) continue;
    NewsTile chosen = toNewsTile(tile, locale);
    // The tile is converted before the question because isOffered looks at the finished tile, with
    // its products. Without a function, no shop tile is shown.
    if (type != shopType || (isOffered && isOffered(chosen))) tiles.push_back(std::move(chosen));
  }
  return tiles;
}

std::optional<std::string> ImageFileName(std::string_view path) {
  // A preference stores the names of all downloaded pictures in one text, separated by commas. So a name can't contain
  // a comma. It can't contain a null character either, because the operating system would cut the name off there.
  if (path.empty() || path == "." || path == ".." || path.find(',') != path.npos || path.find('\0') != path.npos)
    return std::nullopt;
  // The whole path becomes one file name: "news/a.png" is stored as "news-a.png".
  return Replace(path, "/", "-");
}

}  // namespace client::online
