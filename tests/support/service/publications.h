#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "support/service/network.h"

// Publishes what an operator would: news, the newest version, the message of the day, broadcast content, the expansion
// file. Each function replaces what it published before, and returns the lines of "game.cfg" that point to it.
namespace standin {

// Returns an SVG drawing as a PNG file, because clients accept no published SVG files.
std::string PngOf(std::string drawing);

struct Tile {
  std::string id;
  std::string type = "news";
  std::string title, description, article;
  std::string picture;  // a path below /news/pictures/kavon/
  std::string link, sceneLink;
  std::string alertName;
  std::string product;
  std::int64_t endTime = 0;  // in milliseconds since 1970; 0 is none
  bool isLarge = false;
};
std::string PublishNews(Network& network, const std::vector<Tile>& tiles);

// Publishes this version as the newest one for all platforms.
std::string PublishUpdate(Network& network, int major, int minor, int hotfix, bool forceClose = false);
std::string PublishMessageOfTheDay(Network& network, std::string_view text, bool severe = false);

// The names of files, and what they hold.
using BundleFiles = std::vector<std::pair<std::string, std::string>>;
std::string PublishBroadcast(Network& network, const BundleFiles& assets, const BundleFiles& texts);

// A bundle for the second program, `framework`.
struct PublishedBundle {
  std::string name;
  BundleFiles files;
  bool isAlwaysLoaded = false;
  // The server lacks it, though it is listed.
  bool isLost = false;
  // The version of the copy that is shipped with the client; -1 without one.
  int shippedVersion = -1;
};
std::string PublishBundles(Network& network, const std::vector<PublishedBundle>& bundles);

// Publishes a list of other games, by their keys and versions.
std::string PublishCatalogue(Network& network, const std::vector<std::pair<std::string, std::string>>& games);

inline constexpr char ExpansionPath[] = "/store/obb/main.1373.vorn.obb";
inline constexpr char FrameworkExpansionPath[] = "/store/obb/main.1373.vorn-framework.obb";
// If `original` is given, publishes its checksum instead of that of `bytes`, as if the file were damaged.
std::string PublishExpansion(Network& network, const std::string& bytes, const std::string& original = "");

// Publishes a sample of everything above, with pictures from the game's own content.
std::string PublishSamples(Network& network);

}  // namespace standin
