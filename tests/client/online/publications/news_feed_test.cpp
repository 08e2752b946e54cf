/*
 * Checks which tiles of a news feed are chosen and which texts and pictures they get, and also
 * text hashes, names of picture files and the comparison of versions. The fixture writes the JSON
 * by hand: tile() makes one entry, read() wraps entries in a feed and passes it to ChooseTiles,
 * and ids() joins the chosen IDs, so that one string shows both selection and order. A log
 * listener counts the entries that aren't plain ones, which tells a tile dropped quietly from one
 * reported as broken.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <random>

#include "client/online/publications/feed.h"
#include "client/online/publications/feed_messages.h"
#include "client/online/publications/update_version.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "runtime/log.h"

namespace client::online {
namespace {

class NewsFeed : public testing::Test {
 protected:
  NewsFeed() { RegisterOnline(); }

  // The additional text lands inside tileType, right behind typeName, and so has to start with a
  // comma.
  static std::string tile(std::string_view id, std::string_view type, std::string_view more = "") {
    return fmt::format(R"({{"id":"{}","properties":{{"internalName":"n","tileType":{{"typeName":"{}"{}}}}}}})", id,
                       type, more);
  }
  // Entries are joined as raw text, so a test can pass broken ones, such as a bare null or 7.
  static std::vector<NewsTile> read(const std::vector<std::string>& tiles, const std::string& locale = "en_US") {
    return ChooseTiles(JSON::Parse<OlvyBytesFound>(R"({"tiles":[)" + JoinString(tiles, ",") + "]}"), locale);
  }
  static std::string ids(const std::vector<NewsTile>& tiles) {
    std::string text;
    for (const NewsTile& one : tiles) text += one.id;
    return text;
  }

  int complaints = 0;
  // Declared after the counter, so it stops listening before the counter is gone.
  const Subscription log = ListenToLog([this](const LogEntry& entry) { complaints += entry.Kind != LogKind::Log; });
};

TEST_F(NewsFeed, TheFirstAlertLeadsEightOthers) {
  std::vector<std::string> sent{tile("s", "shop"), tile("0", "News"), tile("A", "ALERT"), tile("B", "alert")};
  for (int number = 1; number < 10; ++number) sent.push_back(tile(std::to_string(number), "news"));
  const auto tiles = read(sent);
  // Of the 13 tiles sent, the shop and the second alert drop out. Behind A there is room for
  // eight, 0 to 7, so 8 and 9 are left over.
  EXPECT_EQ(ids(tiles), "A01234567");
  EXPECT_EQ(tiles[0].type, "Alert");
  EXPECT_EQ(tiles[1].type, "news");
  EXPECT_EQ(complaints, 0);
}

TEST_F(NewsFeed, ABrokenTileCostsOnlyItself) {
  const auto tiles =
      read({R"({"id":"x"})", tile("a", "news"), R"({"id":"x","properties":{}})", tile("", "news"), "null",
            tile("x", ""), tile("x", "news", R"(,"mainTitle":{"bundle":[[7]]})"), "7", tile("b", "poll")});
  EXPECT_EQ(ids(tiles), "ab");
  // Nine entries went in and two came out, which makes one complaint for each of the other seven.
  EXPECT_EQ(complaints, 7);
}

TEST_F(NewsFeed, TextsFallBackOnEnglishTheTokenAndEachOther) {
  const std::string sent = tile("a", "news",
                                R"(,"mainTitle":{"token":"T","bundle":{"en_US":"Hello","de_DE":"Hallo"}},)"
                                R"("subPageDescription":{"token":"<p>One</p> <p>two</p>"},)"
                                R"("mainImageRectangle":{"token":"own","bundle":{"en_US":"a/B.png"}})");
  EXPECT_EQ(read({sent}, "de_DE")[0].title, "Hallo");
  const NewsTile french = read({sent}, "fr_FR")[0];
  // No subPageTitle was sent, so the page takes the main title, here in English for want of
  // French.
  EXPECT_EQ(french.pageTitle, "Hello");
  EXPECT_EQ(french.description, "One two");
  // The picture sent is the rectangle, which this layout doesn't use. The large layout below finds
  // it, and its English text wins over its token.
  EXPECT_EQ(french.Image(french.layout), nullptr);
  const NewsTile large = read({Replace(sent, R"("internalName")", R"("layout":"large","internalName")")})[0];
  EXPECT_EQ(large.Image(large.layout)->path, "a/B.png");
}

TEST_F(NewsFeed, ATitleKeepsToOneLine) {
  // The raw string hands JSON a backslash and an n, which become a line break when read. That
  // break and the tag each end up as a space.
  const NewsTile broken = read({tile("a", "news", R"(,"mainTitle":{"token":"Seen in<br>the\nwoods"})")})[0];
  EXPECT_EQ(broken.title, "Seen in the woods");
  EXPECT_EQ(broken.pageTitle, "Seen in the woods");
}

TEST_F(NewsFeed, DamagedFeedsAreReadOrRefused) {
  const std::string sound = R"({"name":"OlvyBytesFound","value":{"tiles":[)" +
                            tile("a", "alert", R"(,"subPageTitle":{"bundle":{"en_US":"$é$"}},"PrefabName":"x")") + ',' +
                            tile("b", "news", R"(,"subPageImage":{"token":"a/b"})") + "]}}";
  // Isn't seeded again, so each repetition of the test damages the feed in other ways.
  static std::mt19937 dice;
  SetLogToStderr(false);
  int readable = 0;
  for (int round = 0; round < 2000; ++round) {
    std::string text = sound;
    // Overwrites up to 11 bytes with up to 11 copied from elsewhere in the feed, which can also
    // cut the two-byte é in half.
    text.replace(dice() % text.size(), dice() % 12, sound.substr(dice() % sound.size(), dice() % 12));
    const auto feed = JSON::Deserialize<OlvyBytesFound>(text);
    if (!feed) continue;
    ++readable;
    for (const NewsTile& one : ChooseTiles(*feed, "en_US")) EXPECT_FALSE(one.id.empty() || one.type.empty()) << text;
  }
  SetLogToStderr(true);
  // Without this, the test would also pass if each damaged feed were refused.
  EXPECT_GT(readable, 50);
}

TEST_F(NewsFeed, HashesAreThoseThatDevicesHaveStored) {
  EXPECT_EQ(StringHash("abc"), 1099313834);
  EXPECT_EQ(StringHash(""), 371857150);
  // Hashing stops at the zero character, although the view goes on behind it.
  EXPECT_EQ(StringHash(std::string_view("abc\0d", 5)), 1099313834);
  // A name that is present but empty still changes the hash: 743714300 is twice 371857150, the
  // value above for the empty text. Without the key, the hash of the ID stands alone.
  EXPECT_EQ(read({Replace(tile("abc", "news"), R"("n")", R"("")")})[0].hash, 1099313834 ^ 743714300);
  EXPECT_EQ(read({Without(tile("abc", "news"), R"("internalName":"n",)")})[0].hash, 1099313834);
}

TEST_F(NewsFeed, NoPictureIsKeptOutsideItsFolder) {
  EXPECT_EQ(ImageFileName("a/b.png"), "a-b.png");
  // Slashes become dashes, so the result is a single file name and no longer a path that climbs
  // out.
  EXPECT_EQ(ImageFileName("../../token.json"), "..-..-token.json");
  for (const char* refused : {"", ".", "..", "a,b.png"}) EXPECT_EQ(ImageFileName(refused), std::nullopt) << refused;
}

TEST(UpdateVersion, CountsFromTheLeft) {
  const UpdateVersionInfo newest{1, 4, 2};
  for (const char* older : {"1.4.1", "1.3.10.77", "0.9.9"})
    EXPECT_TRUE(newest.IsNewerThan(*UpdateVersionInfo::FromString(older))) << older;
  // Parts are compared as numbers, not as text: 1.10.0 is ahead of 1.4.2 because 10 is more than
  // 4.
  for (const char* current : {"1.4.2", "1.4.2.1", "1.5.0", "1.10.0", "2.0.0"})
    EXPECT_FALSE(newest.IsNewerThan(*UpdateVersionInfo::FromString(current))) << current;
  for (const char* nonsense : {"1.4", "1.4.x", ""}) EXPECT_FALSE(UpdateVersionInfo::FromString(nonsense)) << nonsense;
}

}  // namespace
}  // namespace client::online
