/*
 * Puts static content on the test network: news, update notices, a message of the day, broadcasts,
 * bundles, a catalogue and an expansion file. Each Publish function builds its documents as text,
 * serves them, and returns lines of the form key=address that point a client to them. The lines
 * end with a line break, so results can be joined, as PublishSamples() does to set up everything
 * at once. Versions and checksums are computed from the bytes, so they follow changes to the
 * content.
 */
#include "support/service/publications.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "platform/content/content.h"
#include "platform/drawing/raster.h"
#include "platform/storage/cipher.h"
#include "platform/storage/compression.h"
#include "runtime/clock.h"

namespace standin {
namespace {

// An empty text becomes a bare null, without quotes, so that the client sees no value rather than
// an empty one. ToJSON() supplies the quotes and escapes of a real text.
std::string englishBundle(const std::string& text) {
  return text.empty() ? "null" : fmt::format(R"({{"token":"","bundle":{{"en_US":{}}}}})", JSON::ToJSON(text));
}

// The placeholders are numbered because several values appear twice: the title, for example, is
// both mainTitle and subPageTitle. Literal braces are doubled for fmt. An endTime of 0 is written
// as null.
std::string tileText(const Tile& tile) {
  return fmt::format(
      R"({{"id":{0},"release":"1","properties":{{"internalName":{0},"layout":"{10}","priority":1,"tileType":{{)"
      R"("typeName":{1},"mainTitle":{2},"subPageTitle":{2},"mainDescription":{3},"subPageDescription":{4},)"
      R"("mainImageHorizontal":{5},"subPageImage":{5},"urlButtonLink":{6},"sceneLink":{11},"PrefabName":{7},)"
      R"("predicates":{{"productId":{8}}},"endTime":{9}}}}}}})",
      JSON::ToJSON(tile.id), JSON::ToJSON(tile.type), englishBundle(tile.title), englishBundle(tile.description),
      englishBundle(tile.article), englishBundle(tile.picture), JSON::ToJSON(tile.link), JSON::ToJSON(tile.alertName),
      JSON::ToJSON(tile.product), tile.endTime ? std::to_string(tile.endTime) : "null",
      tile.isLarge ? "large" : "small", JSON::ToJSON(tile.sceneLink));
}

// Builds a tar archive in memory: for each file a header of 512 bytes, then its content, filled up
// to whole blocks.
std::string archiveOf(const BundleFiles& files) {
  std::string archive;
  for (const auto& [name, bytes] : files) {
    std::string head(512, '\0');
    // Both replacements keep the length, so the header stays at 512 bytes. The name must fit into
    // tar's field of 100 bytes. The size is octal with 11 digits: 1000 bytes give "00000001750".
    head.replace(0, name.size(), name).replace(124, 11, fmt::format("{:011o}", bytes.size()));
    // Type "0" marks a regular file, and "ustar" at offset 257 names the format.
    head.replace(156, 1, "0").replace(257, 5, "ustar");
    // The size is unsigned, so the negation wraps and the remainder is the gap to the next block:
    // 24 for 1000 bytes, and 0 for 512.
    archive += head + bytes + std::string(-bytes.size() % 512, '\0');
  }
  // Two empty blocks mark the end of a tar archive.
  return archive + std::string(1024, '\0');
}

std::string checksumOf(const std::string& bytes) { return ToHex(HashOf(HashKind::MD5, bytes)); }

std::string samplePicture(std::string_view name) {
  return PngOf(Content::ReadFile(Content::FindFolder() / fmt::format("art/challenges/groups/{}.svg", name)));
}

constexpr std::int64_t newYear = 1'798'804'800'000;  // noon on the first of January 2027

constexpr char samplePanel[] = R"({
  "name": "Panel", "rect": {"fill": [0, 0, 0, 0]},
  "components": [{"type": "Image", "picture": "bundles/assets/market"}],
  "children": [{
    "name": "Text", "rect": {"at": [0.5, 1], "position": [0, -24], "size": [1000, 90]},
    "components": [
      {"type": "Label", "style": "title", "color": "cream", "outline": "ink", "outlineWidth": 4, "alignment": "Center"},
      {"type": "RichTextLocalizer", "locKey": "broadcast.market"}
    ]
  }, {
    "template": "menus/small_button", "name": "Visit", "rect": {"at": [0.5, 0], "position": [0, 24]},
    "components": [{"type": "OpenURLButton"}],
    "set": {
      "Label/RichTextLocalizer.locKey": "broadcast.visit",
      "Button.onClick": [{"object": ".", "call": "OpenMoreInfoUrl", "argument": "https://example.org/market"}]
    }
  }]
})";

// Its text, broadcast.more, comes from the same en_us.txt as the texts of samplePanel.
constexpr char moreGamesPanel[] = R"({
  "name": "Panel", "rect": {"fill": [0, 0, 0, 0]}, "components": [{"type": "Image", "picture": "ui/panel"}],
  "children": [{
    "name": "Text", "rect": {"fill": [30, 30, 30, 30]},
    "components": [
      {"type": "Label", "style": "heading", "alignment": "Center"},
      {"type": "RichTextLocalizer", "locKey": "broadcast.more"}
    ]
  }]
})";

}  // namespace

std::string PngOf(std::string drawing) {
  const ImageSource source(std::move(drawing));
  // Draws the whole image at its own size, so nothing is cropped or scaled.
  return EncodePng(*source.Draw({0, 0, source.Size().x, source.Size().y}, source.Size()));
}

std::string PublishNews(Network& network, const std::vector<Tile>& tiles) {
  std::vector<std::string> texts;
  for (const Tile& tile : tiles) texts.push_back(tileText(tile));
  // This is plain concatenation and not a format string, so the braces are single. Without tiles
  // the list is a valid empty array.
  network.Serve("/news/get", R"({"name":"OlvyBytesFound","value":{"tiles":[)" + JoinString(texts, ",") + "]}}");
  // The {0} is in an argument, which fmt doesn't parse again, so it reaches the client's settings
  // as it stands.
  return fmt::format("OlvyBytesURL={}\nOlvyBytesImageURL={}\n", network.Address("/news/"),
                     network.Address("/news/pictures/{0}"));
}

std::string PublishUpdate(Network& network, int major, int minor, int hotfix, bool forceClose) {
  const std::string document =
      fmt::format(R"({{"majorVersion":{},"minorVersion":{},"hotfixVersion":{},"upgradeURL":"{}","forceClose":{}}})",
                  major, minor, hotfix, "https://example.org/vorn", forceClose);
  // All platforms get the same document. Their names stand in the served paths where the returned
  // address has {0}.
  for (const char* platform : {"android", "ios", "linux", "steam", "switch"})
    network.Serve(fmt::format("/update/{}.json", platform), document);
  return fmt::format("UpdateCheckURL={}\n", network.Address("/update/{0}.json?cb={1}"));
}

std::string PublishMessageOfTheDay(Network& network, std::string_view text, bool severe) {
  // The date is the time of this call, so publishing the same text again gives it a new date.
  network.Serve("/versions/motd/motd.json", fmt::format(R"({{"MessageMap":{{"en_US":{}}},"Urgency":"{}","Date":{}}})",
                                                        JSON::ToJSON(std::string(text)), severe ? "severe" : "normal",
                                                        Clock::Main().UtcMilliseconds()));
  return fmt::format("versionURL={}\n", network.Address("/versions/"));
}

std::string PublishBroadcast(Network& network, const BundleFiles& assets, const BundleFiles& texts) {
  const std::string assetArchive = archiveOf(assets);
  const std::string textArchive = archiveOf(texts);
  // The checksums cover the complete archives as they are served, not the single files in them, so
  // the archives are built once and used for both.
  const std::string manifest =
      fmt::format(R"({{"assets":"{}","localization":"{}"}})", checksumOf(assetArchive), checksumOf(textArchive));
  network.Serve("/broadcast/android/manifest.tar", archiveOf({{"assetbundlemanifest.json", manifest}}));
  network.Serve("/broadcast/android/assets.tar", assetArchive);
  network.Serve("/broadcast/android/localization.tar", textArchive);
  // Address() is given a {0} of its own, which stays in the result for the client to fill in. The
  // {0} in the format string is replaced by that whole address.
  return fmt::format(
      "BroadcastingVersionURL={0}manifest.tar\nBroadcastingAssetURL={0}assets.tar\n"
      "BroadcastingLocalizationURL={0}localization.tar\n",
      network.Address("/broadcast/{0}/"));
}

std::string PublishBundles(Network& network, const std::vector<PublishedBundle>& bundles) {
  // The shift drops the lowest bit, so a 32-bit checksum fits into a signed int: 0xFFFFFFFF
  // becomes 0x7FFFFFFF.
  const auto versionOf = [](const std::string& bytes) { return Crc32(bytes) >> 1; };
  std::vector<std::string> listed, alwaysLoaded;
  // The names are bound by position, so they must follow the order of the fields in
  // PublishedBundle.
  for (const auto& [name, files, isAlwaysLoaded, isLost, shippedVersion] : bundles) {
    const std::string archive = archiveOf(files);
    // A lost bundle is still listed in the manifest below, so a client learns of it but can't load
    // it from here.
    if (!isLost) network.Serve(fmt::format("/bundles/en_US/{}.engine3d", name), archive);
    std::vector<std::string> assets;
    // Assets are listed without their extension: "framework/season.png" becomes
    // "framework/season". Without a dot, rfind() gives npos and the whole name stays.
    for (const auto& [file, bytes] : files)
      assets.push_back(fmt::format(R"({{"name":{}}})", JSON::ToJSON(file.substr(0, file.rfind('.')))));
    listed.push_back(
        fmt::format(R"({{"name":"{}","assets":[{}],"versionings":[{{"platform":"linux","locale":"en_US","version":{},)"
                    R"("alt_version":{},"CRC":{}}}],"precached":[{{"alt_locale":"en_US","alt_version":{}}}]}})",
                    name, JoinString(assets, ","), versionOf(archive), shippedVersion, Crc32(archive),
                    std::max(0, shippedVersion)));
    if (isAlwaysLoaded) alwaysLoaded.push_back(JSON::ToJSON(name));
  }
  // The lists are built without the outer braces, because their checksum is the manifest's version
  // and must exist before the manifest can contain it.
  const std::string lists =
      fmt::format(R"("bundles":[{}],"forceloadBundles":[{}])", JoinString(listed, ","), JoinString(alwaysLoaded, ","));
  // The same number must stand here and in the manifest. It changes with any change to the lists,
  // which include each archive's version and CRC.
  network.Serve("/bundles/version.txt", std::to_string(versionOf(lists)));
  network.Serve("/bundles/manifest.json",
                fmt::format(R"({{"platform":"linux","version":{},{}}})", versionOf(lists), lists));
  return fmt::format("AssetBundleURL={}\n", network.Address("/bundles/"));
}

std::string PublishCatalogue(Network& network, const std::vector<std::pair<std::string, std::string>>& games) {
  std::vector<std::string> entries;
  // Key and version are inserted without escaping, and the key is also part of addresses, so both
  // should be plain words or numbers.
  for (const auto& [key, version] : games)
    entries.push_back(fmt::format(
        R"({{"key":"{0}","version":"{1}","displayText":"Another game of the same woods: {0}","imageURL":"{0}.png",)"
        R"("androidLinkURL":"https://example.org/games/{0}"}})",
        key, version));
  network.Serve("/versions/catalog/tolvane.json", fmt::format(R"({{"catalog":[{}]}})", JoinString(entries, ",")));
  return fmt::format("versionURL={}\n", network.Address("/versions/"));
}

std::string PublishExpansion(Network& network, const std::string& bytes, const std::string& original) {
  // If an original is given, the header announces its checksum while other bytes are served, so a
  // test can offer a file that doesn't match. Otherwise the checksum is that of the bytes
  // themselves.
  const std::string checksum = checksumOf(original.empty() ? bytes : original);
  for (const char* path : {ExpansionPath, FrameworkExpansionPath})
    network.Serve(path, bytes, {{"x-amz-meta-s3cmd-attrs", "mode:33188,md5:" + checksum + ",mtime:1"}});
  return fmt::format("ObbURL={}\n", network.Address("/store"));
}

std::string PublishSamples(Network& network) {
  std::vector<Tile> tiles{{.id = "maintenance", .type = "alert", .alertName = "Maintenance"}};
  const char* stories[][3] = {
      {"market", "The winter market", "Stalls are going up in every clearing. Bring something to trade."},
      {"keep", "Holding the keep", "Five ways to see out a siege, from those who have lost one."},
      {"pirates", "Trouble on the river", "The Ebbling Company denies everything."},
      {"peace", "Winning without a fight", "A wanderer tells how far good manners can take you."},
      {"gardens", "Garden of the month", "The Vessa Cult opens its gates to visitors."},
      {"turmoil", "Another leader falls", "What the last decree got wrong, card by card."},
      {"scouts", "Seen in the woods", "Your stories from the last week of play."},
      {"craft", "From the workshop", "What is being mended for the next version."}};
  // The name does several jobs: it selects the drawing under art/challenges/groups, names the
  // served picture, and becomes the tile's id and the end of its link.
  for (const auto& [name, title, description] : stories) {
    const std::string picture = fmt::format("stories/{}.png", name);
    network.Serve("/news/pictures/kavon/" + picture, samplePicture(name));
    // The name is a char pointer, so the comparison for endTime needs the string_view to compare
    // characters and not addresses. Only "keep" gets an end; the other stories have 0, which
    // tileText() writes as null.
    tiles.push_back(
        {.id = name,
         .title = title,
         .description = description,
         .article = fmt::format("<p>{}</p>\n<p>This is a sample from the stand-in service.</p>", description),
         .picture = picture,
         .link = fmt::format("https://example.org/news/{}", name),
         .endTime = name == std::string_view("keep") ? newYear : 0});
  }
  // The result is dropped because PublishMessageOfTheDay() returns the same versionURL line below.
  PublishCatalogue(network, {{"keep", "1"}, {"pirates", "1"}, {"gardens", "2"}});
  // These pictures match the imageURL entries of the catalogue, so the names must be the same as
  // its keys.
  for (const char* name : {"keep", "pirates", "gardens"})
    network.Serve(fmt::format("/versions/catalog/{}.png", name), samplePicture(name));
  // The calls serve different paths, so it doesn't matter in which order the operands are
  // evaluated.
  return PublishNews(network, tiles) + PublishUpdate(network, 1, 29, 0) +
         PublishMessageOfTheDay(network, "Welcome to the stand-in. Nothing that you do here is kept.") +
         PublishBroadcast(network,
                          {{"motdpromotionpanel.json", samplePanel},
                           {"moregamespanel.json", moreGamesPanel},
                           {"market.png", samplePicture("market")}},
                          {{"en_us.txt",
                            "broadcast.market=The winter market is open\nbroadcast.visit=Visit it\n"
                            "broadcast.more=More games of the same woods"}}) +
         PublishBundles(network, {{"season", {{"framework/season.png", samplePicture("market")}}, true}}) +
         PublishExpansion(network, std::string(4'000'000, 'v'));
}

}  // namespace standin
