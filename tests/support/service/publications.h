#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "support/service/network.h"

// What an operator publishes: news, the newest version, the message of the day, broadcast content, the expansion file.
// Each function serves one of them in place of the last, and answers the lines of "game.cfg" that lead there.
namespace standin {

// The PNG file that shows an SVG drawing: nobody takes the drawing itself from outside.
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

// For all platforms.
std::string PublishUpdate(Network& network, int major, int minor, int hotfix, bool forceClose = false);
std::string PublishMessageOfTheDay(Network& network, std::string_view text, bool severe = false);

// The names of files, and what they hold.
using BundleFiles = std::vector<std::pair<std::string, std::string>>;
std::string PublishBroadcast(Network& network, const BundleFiles& assets, const BundleFiles& texts);

// For the second program.
struct PublishedBundle {
  std::string name;
  BundleFiles files;
  bool isAlwaysLoaded = false;
  // The server lacks it, though it is listed.
  bool isLost = false;
  // Of the copy that clients come with, if they do.
  int shippedVersion = -1;
};
std::string PublishBundles(Network& network, const std::vector<PublishedBundle>& bundles);

// Other games: their keys, with their versions.
std::string PublishCatalogue(Network& network, const std::vector<std::pair<std::string, std::string>>& games);

inline constexpr char ExpansionPath[] = "/store/obb/main.1373.vorn.obb";
inline constexpr char FrameworkExpansionPath[] = "/store/obb/main.1373.vorn-framework.obb";
// With the checksum of `original`, where that is given, in place of its own.
std::string PublishExpansion(Network& network, const std::string& bytes, const std::string& original = "");

// A sample of each, with pictures of the game's own content.
std::string PublishSamples(Network& network);

}  // namespace standin
