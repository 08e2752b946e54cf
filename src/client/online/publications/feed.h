#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/online/online.h"
#include "foundation/util/enum_names.h"

namespace client::online {

struct OlvyBytesFound;

// The shape of a tile's picture. Horizontal and Rectangle are also the layouts of tiles.
VORN_ENUM(TileShape, Vertical, Horizontal, Rectangle, Subpage);

struct TileImage {
  TileShape shape;
  std::string token;  // the name of a picture that comes with the client
  std::string path;   // the path on the picture server
};

// A tile of the news, with its texts in the user's language.
struct NewsTile {
  static constexpr std::string_view AlertType = "Alert";

  std::string id;
  std::string internalName;
  // Identifies the tile in the preferences that store which tiles were seen, so the way to compute it must never
  // change.
  std::int32_t hash = 0;
  int priority = 0;
  std::string type;  // AlertType for an alert, otherwise the type from the feed in lower case
  TileShape layout = TileShape::Horizontal;

  std::string title, description;
  // The page that opens when the user clicks the tile. If the feed has no title or text for the page, the page shows
  // those of the tile.
  std::string pageTitle, pageText, link;
  // The screen of the game that the page leads to if `link` is empty: see news_screen.cpp.
  std::string sceneLink;
  std::vector<TileImage> images;
  // When the news or the offer ends, in milliseconds since 1970. Alerts have no end.
  std::optional<std::int64_t> endTime;
  std::string alertName;
  // The products that a tile of the shop advertises.
  std::vector<std::string> products;

  bool IsAlert() const { return type == AlertType; }
  // Returns nullptr if the tile has no picture of this shape.
  const TileImage* Image(TileShape shape) const;
};

// The hash of a text, over its UTF-16 units.
std::int32_t StringHash(std::string_view text);

constexpr int MaxTileCount = 8;

// Returns the tiles to show: the first alert, if there is one, and then the first eight tiles that aren't alerts, in
// the feed's order. Tiles of the shop are left out unless `isOffered` returns true for them.
std::vector<NewsTile> ChooseTiles(const OlvyBytesFound& feed, const std::string& locale,
                                  const std::function<bool(const NewsTile&)>& isOffered = {});

// Returns the name of the file in which a picture is stored on the device, or nullopt if the path gives no safe name.
std::optional<std::string> ImageFileName(std::string_view path);

}  // namespace client::online
