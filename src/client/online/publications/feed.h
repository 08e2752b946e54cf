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

// What a picture of a tile is cut for. The first three are also the layouts of tiles.
VORN_ENUM(TileShape, Vertical, Horizontal, Rectangle, Subpage);

struct TileImage {
  TileShape shape;
  std::string token;  // names a picture that the client has itself
  std::string path;   // where the server of pictures has it
};

// A tile of the news, with its texts as a person reads them.
struct NewsTile {
  static constexpr std::string_view AlertType = "Alert";

  std::string id;
  std::string internalName;
  // Preferences remember by it which tiles were seen, so it must never be computed otherwise.
  std::int32_t hash = 0;
  int priority = 0;
  std::string type;  // AlertType, or what the feed says in lower case
  TileShape layout = TileShape::Horizontal;

  std::string title, description;
  // Its own page. Where the feed has no texts for that, they are the tile's.
  std::string pageTitle, pageText, link;
  // The screen of the game that it leads to where it has no link: see news_screen.cpp.
  std::string sceneLink;
  std::vector<TileImage> images;
  // Until when it holds, in milliseconds since 1970. An alert tells none.
  std::optional<std::int64_t> endTime;
  std::string alertName;
  // Of a tile of the shop: what it advertises.
  std::vector<std::string> products;

  bool IsAlert() const { return type == AlertType; }
  // None where the feed has none.
  const TileImage* Image(TileShape shape) const;
};

// The hash of a text, over its UTF-16 units.
std::int32_t StringHash(std::string_view text);

constexpr int MaxTileCount = 8;

// The tiles that are shown: the first alert, if there is one, and then the first eight others in the feed's order.
// Tiles of the shop are only there if `isOffered` says so of them.
std::vector<NewsTile> ChooseTiles(const OlvyBytesFound& feed, const std::string& locale,
                                  const std::function<bool(const NewsTile&)>& isOffered = {});

// The name under which a picture is kept on the device; none for a path that gives no safe one.
std::optional<std::string> ImageFileName(std::string_view path);

}  // namespace client::online
