/*
 * Exercises downloaded bundles from end to end: a tar archive built in memory is served by a local
 * HTTP server, fetched into the device's cache folder and opened as content below "bundles/news/".
 * Tests of downloading go through the fixture's server and Fetch, while tests of what a bundle may
 * hold write files to an "elsewhere" folder and open that directly. The latter instantiate
 * templates and compare the resulting objects with the messages gathered in complaints. Where that
 * list is matched element by element, an additional message fails the test just as a missing one
 * does.
 */
#include "platform/content/bundle.h"

#include <fmt/format.h>

#include "platform/content/text_content.h"
#include "platform/device/device.h"
#include "platform/drawing/raster.h"
#include "platform/frame_picture.h"
#include "platform/platform_test.h"
#include "platform/scene/canvas.h"
#include "platform/scene/template.h"
#include "platform/storage/compression.h"
#include "platform/storage/files.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text_input.h"
#include "runtime/object_path.h"
#include "support/servers/test_http_server.h"

namespace platform {
namespace {

using testing::HasSubstr;

// Builds a tar archive: for each file a header block of 512 bytes and the contents padded to whole
// blocks, then two blocks of zeros as the end mark. A name must fit into the header's first 100
// bytes, or it would run into the fields behind it.
std::string Archive(const std::vector<std::pair<std::string, std::string>>& files) {
  std::string archive;
  for (const auto& [name, bytes] : files) {
    std::string head(512, '\0');
    // Each replacement is as long as what it replaces, so the header stays at 512 bytes. The size
    // is written as eleven octal digits: 600 bytes become "00000001130".
    head.replace(0, name.size(), name).replace(124, 11, fmt::format("{:011o}", bytes.size()));
    head.replace(156, 1, "0").replace(257, 5, "ustar");
    // Negating the unsigned size gives the distance to the next multiple of 512: 600 bytes get 424
    // zeros, while 0 or 512 bytes get none.
    archive += head + bytes + std::string(-bytes.size() % 512, '\0');
  }
  return archive + std::string(1024, '\0');
}

std::string BlankPicture(ivec2 size) { return EncodePng(*CreateSurface(size)); }

class BundleTest : public PlatformTest {
 protected:
  BundleTest() {
    Write("ui/sign.json", R"({"name": "Sign", "components": [{"type": "Image"}]})");
    Write("ui/field.json", R"({"name": "Field", "components": [{"type": "Image"}, {"type": "TextInput"}]})");
    Start();
    device.emplace(DeviceSettings{.home = folder / "home"});
    // TextInput and SetInteractable aren't in this list, and ItsTemplatesShowAndDoNothingElse
    // depends on both being refused.
    AllowInBundles({"Image", "Button", "Button.Click"});
  }

  // Runs the main loop until the download has ended, well or badly, so callers look at Error()
  // themselves. If the limit of 60 passes first, the test is marked as failed but the unfinished
  // download is still returned.
  std::unique_ptr<BundleDownload> Fetch(std::string version, std::optional<std::uint32_t> checksum = {}) {
    auto download = std::make_unique<BundleDownload>(BundleRequest{server.Address("/news"), version, checksum});
    EXPECT_TRUE(app->MainLoop().RunUntil([&] { return download->Done(); }, 60));
    return download;
  }
  // The download and the bundle are temporaries that live until the text is copied into the
  // result, so the name "news" is free again for the next call.
  std::string Headline(std::string version) {
    return Bundle("news", Fetch(std::move(version))->Folder()).Find<TextContent>("headline")->text;
  }

  TestHttpServer server;
  // Optional because the device is made in the constructor's body, after Start() has run.
  std::optional<Device> device;
};

TEST_F(BundleTest, ItsFilesAreContentWhileItIsOpen) {
  // The leading "./" must vanish from the content path, since the panel asks for
  // "bundles/news/pictures/fox".
  const std::string archive = Archive(
      {{"./pictures/fox.png", BlankPicture({30, 20})},
       {"panel.json",
        R"({"template": "ui/sign", "components": [{"type": "Image", "picture": "bundles/news/pictures/fox"}]})"}});
  server.Answer("/news", {.body = archive});
  // The checksum covers the whole archive as it is sent, headers and padding included.
  const auto download = Fetch("1", Crc32(archive));
  EXPECT_EQ(download->Error(), "");
  EXPECT_EQ(download->Progress(), 1);

  // Names are matched without regard to case: the bundle opens as "News" and is addressed as
  // "bundles/news", and "Panel" finds panel.json.
  std::optional<Bundle> news(std::in_place, "News", download->Folder());
  const PicturePtr shown = news->Find<Template>("Panel")->Instantiate().Find<Image>()->Shown();
  EXPECT_EQ(shown->Size(), vec2(30, 20));
  EXPECT_EQ(news->Find<Template>("nothing"), nullptr);
  // Two open bundles can't share a name, even when the second one has another folder.
  EXPECT_THROW(Bundle("news", folder), std::logic_error);
  // Closing the bundle takes its picture out of the content, although the pointer held here keeps
  // the picture itself alive.
  news.reset();
  EXPECT_EQ(Content::Main().Find<Picture>(shown->Path()), nullptr);
  EXPECT_THAT(complaints, testing::IsEmpty());
}

TEST_F(BundleTest, ItsTemplatesShowAndDoNothingElse) {
  using namespace std::string_literals;
  // Only the start of a PNG file, which is enough for the picture to be refused as too large. The
  // suffix keeps the zero bytes, at which a plain literal would end.
  Write("elsewhere/huge.png", "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x75\x30\0\0\0\x08\x01\0\0\0\0"s);
  // "In" clicks its sibling "Out", which stays inside the panel. From "Out", "../.." passes the
  // panel and reaches the menu it is placed in, so that call must be dropped. "Off" calls an
  // operation that isn't allowed.
  Write("elsewhere/panel.json", R"({
    "name": "Panel", "components": [{"type": "Image", "picture": "bundles/news/huge"}, {"type": "TextInput"}],
    "children": [
      {"template": "ui/field", "name": "Field"},
      {"name": "In", "components": [{"type": "Button", "onClick": [{"object": "../Out", "call": "Click"}]}]},
      {"name": "Out", "components": [{"type": "Button", "onClick": [{"object": "../..", "call": "Click"}]}]},
      {"name": "Off", "components": [
        {"type": "Button", "onClick": [{"object": ".", "call": "SetInteractable", "argument": false}]}]}]})");
  SceneObject& menu = Create("Menu");
  // Stays at 0 unless a click gets out of the panel to the menu's own button.
  int heard = 0;
  const Subscription hearing = menu.Add<Button>().OnClick.Listen([&] { ++heard; });

  const Bundle news("news", folder / "elsewhere");
  const SceneObject& panel = news.Find<Template>("panel")->Instantiate(&menu);
  for (const char* name : {"In", "Out", "Off"}) FindChild(panel, name)->Find<Button>()->Click();
  EXPECT_EQ(heard, 0);
  EXPECT_EQ(panel.Find<TextInput>(), nullptr);
  // The limits also hold for the program's own template when a bundle places it: ui/field loses
  // its TextInput here but keeps its Image.
  EXPECT_EQ(FindChild(panel, "Field")->Find<TextInput>(), nullptr);
  EXPECT_NE(FindChild(panel, "Field")->Find<Image>(), nullptr);
  EXPECT_EQ(FindChild(panel, "In")->Find<Button>()->OnClick.calls.size(), 1u);
  EXPECT_TRUE(FindChild(panel, "Off")->Find<Button>()->Interactable());
  EXPECT_THAT(complaints, testing::UnorderedElementsAre(
                              HasSubstr("Panel: what is published can't have the component \"TextInput\""),
                              HasSubstr("Field: what is published can't have"), HasSubstr("too large"),
                              HasSubstr("leads out"), HasSubstr("no operation SetInteractable")));
}

TEST_F(BundleTest, ItBringsPhotographsButNeitherDrawingsNorFonts) {
  Write("elsewhere/fox.svg", R"(<svg width="30" height="20"></svg>)");
  // A drawing under the name of a photograph, so the contents must decide and not the extension.
  Write("elsewhere/hen.png", R"(<svg width="30" height="20"></svg>)");
  Write("elsewhere/owl.png", BlankPicture({30, 20}));
  Write("elsewhere/edge.png", BlankPicture({30, 20}));
  // These borders add up to only 20, so a check of their sum alone wouldn't notice that one is
  // negative and another larger than the picture of 30 by 20.
  Write("elsewhere/sheet.json", R"({"edge": {"border": [-80, 100, 0, 0]}})");
  Write("elsewhere/font.json", R"({"regular": ["/dev/stdin"]})");
  const Bundle news("news", folder / "elsewhere");
  for (const char* name : {"fox", "hen", "edge"})
    EXPECT_TRUE(Content::Main().Load<Picture>(news.PathOf(name))->Missing()) << name;
  EXPECT_FALSE(Content::Main().Load<Picture>(news.PathOf("owl"))->Missing());
  EXPECT_TRUE(Content::Main().Load<Font>(news.PathOf("font"))->Missing());
  // The order is that of the loads above: fox, hen, edge, then the font. The owl, a real PNG
  // without a border, adds no message.
  EXPECT_THAT(complaints, testing::ElementsAre(HasSubstr("fox"), HasSubstr("no picture"), HasSubstr("border"),
                                               HasSubstr("the program's fonts")));
}

TEST_F(BundleTest, WhatIsBeyondItsBudgetIsLeftOut) {
  std::string many, deep = "{}";
  for (int i = 0; i < 1000; ++i) many += R"({"type": "Image"},)";
  // Overwrites the last comma, which JSON wouldn't allow before the closing bracket.
  many.back() = ' ';
  for (int i = 0; i < 100; ++i)
    deep = R"({"name": "a", "components": [{"type": "Image"}], "children": [)" + deep + "]}";
  std::string row, members, words(300'000, 'a');
  for (int i = 0; i < 2400; ++i) row += R"({"template": "bundles/news/many"},)";
  row.back() = ' ';
  for (int i = 0; i < 200'000; ++i) members += fmt::format(R"(,"{}":0)", i);
  Write("elsewhere/many.json", R"({"components": [)" + many + "]}");
  Write("elsewhere/wide.json", R"({"children": [)" + row + "]}");
  Write("elsewhere/deep.json", deep);
  Write("elsewhere/long.json", R"({"name": "a")" + members + "}");
  // The image makes each placement countable, while the long tag uses up the budget for text.
  Write("elsewhere/words.json", R"({"components": [{"type": "Image"}], "tag": ")" + words + "\"}");
  Write("elsewhere/more_words.json", R"({"children": [{"template": "bundles/news/words"},
    {"template": "bundles/news/words"}, {"template": "bundles/news/words"}, {"template": "bundles/news/words"}]})");
  // One byte over the limit for a file. It is reported when the bundle opens, before anything asks
  // for it.
  Write("elsewhere/en_us.txt", std::string(PublishedLimits::File + 1, 'a'));
  const Bundle news("news", folder / "elsewhere");
  EXPECT_EQ(news.Find<TextContent>("en_us"), nullptr);
  EXPECT_THAT(complaints, testing::ElementsAre(HasSubstr("en_us.txt is too long")));
  const struct {
    const char* name;
    // What fits is kept and the rest left out. In "wide", two placements of 1000 images are shown
    // out of 2400; in "deep", 60 of 100 levels; in "more_words", three texts of 300,000 characters
    // fit and the fourth doesn't. "long" holds no images, so only its message counts.
    std::size_t images;
  } cases[] = {{"wide", 2000}, {"deep", 60}, {"long", 0}, {"more_words", 3}};
  for (const auto& [name, images] : cases) {
    complaints.clear();
    const SceneObject& shown = news.Find<Template>(name)->Instantiate();
    EXPECT_EQ(shown.FindAllBelow<Image>().size(), images) << name;
    // Exactly one message per template, however many parts were left out.
    EXPECT_THAT(complaints, testing::ElementsAre(HasSubstr("too large, or nested too deep"))) << name;
  }

  // A destroyed picture no longer counts toward the limit of pixels.
  const std::string large = BlankPicture({4000, 4000});
  {
    // Each picture has 16 million pixels. Two may exist together, but a third would bring the sum
    // to 48 million and is refused.
    const PicturePtr pictures[] = {Picture::FromBytes(large), Picture::FromBytes(large)};
    EXPECT_THROW(Picture::FromBytes(large), std::runtime_error);
  }
  EXPECT_EQ(Picture::FromBytes(large)->Size(), vec2(4000));
}

TEST_F(BundleTest, WhatItShowsHasABudgetOfWork) {
  Write("elsewhere/sky.png", BlankPicture({3000, 3000}));
  // Five skies stay within the budget of work for a frame, and a hundred exceed it.
  for (const int skies : {5, 100}) {
    std::string children;
    // Each sky is one unit wider than the one before, so no two are wanted in the same size.
    // Doubled braces stand for single ones in the format string.
    for (int sky = 0; sky < skies; ++sky)
      children += fmt::format(R"({{"rect": {{"size": [{}, 9]}}, "components": [
        {{"type": "Image", "picture": "bundles/news/sky", "fill": "Radial", "fillAmount": 0.5}}]}},)",
                              9 + sky);
    // The red image comes last and fills the canvas, so its pixel tells whether the budget lasted
    // to the end.
    Write("elsewhere/panel.json", R"({"rect": {"fill": [0, 0, 0, 0]}, "children": [)" + children +
                                      R"({"rect": {"fill": [0, 0, 0, 0]},
                                          "components": [{"type": "Image", "color": "#ff0000"}]}]})");
    const Bundle news("news", folder / "elsewhere");
    SceneObject& canvas = Create("Canvas");
    canvas.Add<Canvas>();
    news.Find<Template>("panel")->Instantiate(&canvas);
    RunFrame();
    EXPECT_EQ(PixelOf(*FramePicture(), {100, 50}).r, skies == 5 ? 1 : 0);
    // The canvas goes, and a frame passes, before the next round builds its own; the bundle closes
    // with the round, which frees its name.
    canvas.Destroy();
    RunFrame();
  }
  EXPECT_THAT(complaints, testing::ElementsAre(HasSubstr("takes too much work")));
}

TEST_F(BundleTest, OfManyFaultsTheFirstAreTold) {
  std::string members;
  // These unknown members are put both on the object and on its component, 100,000 in all, yet the
  // image must still be made and the messages stop at the limit.
  for (int i = 0; i < 50'000; ++i) members += fmt::format(R"(,"{}":0)", i);
  Write("elsewhere/panel.json",
        R"({"name": "Panel")" + members + R"(, "components": [{"type": "Image")" + members + "}]}");
  const Bundle news("news", folder / "elsewhere");
  EXPECT_NE(news.Find<Template>("panel")->Instantiate().Find<Image>(), nullptr);
  EXPECT_THAT(complaints, testing::SizeIs(PublishedLimits::Faults));
}

TEST_F(BundleTest, ATemplateThatPlacesItselfTwiceComesToAnEnd) {
  // Each level places two more panels, so the number doubles with depth, and a limit on depth
  // alone would still allow a huge tree.
  Write("elsewhere/panel.json", R"({
    "name": "Panel", "children": [{"template": "bundles/news/panel"}, {"template": "bundles/news/panel"}]})");
  const Bundle news("news", folder / "elsewhere");
  news.Find<Template>("panel")->Instantiate();
  EXPECT_THAT(complaints,
              testing::Each(testing::AnyOf(HasSubstr("in each other without end"), HasSubstr("too large"))));
  // Each() also holds for an empty list, so this makes sure that something was reported.
  EXPECT_FALSE(complaints.empty());
}

TEST_F(BundleTest, ATemplateThatChangesTheSameObjectsAgainAndAgainComesToAnEnd) {
  std::string line = R"({"name": "a"})";
  // Nests 41 objects, all named "a", so that the children named by the other two templates match
  // ones that the line already has.
  for (int length = 0; length < 40; ++length) line = R"({"name": "a", "children": [)" + line + "]}";
  Write("elsewhere/line.json", line);
  Write("elsewhere/twice.json", R"({
    "name": "a", "children": [{"name": "a", "template": "bundles/news/twice"},
                              {"name": "a", "template": "bundles/news/twice"}]})");
  Write("elsewhere/panel.json", R"({
    "template": "bundles/news/line", "children": [{"name": "a", "template": "bundles/news/twice"}]})");
  const Bundle news("news", folder / "elsewhere");
  news.Find<Template>("panel")->Instantiate();
  EXPECT_THAT(complaints,
              testing::Each(testing::AnyOf(HasSubstr("in each other without end"), HasSubstr("too large"))));
  EXPECT_FALSE(complaints.empty());
}

// An empty version is asked for anew each time, while a named one is taken from the cache. The
// four requests are the first "1", the two empty ones and the first "../2".
TEST_F(BundleTest, AVersionIsFetchedOnce) {
  server.Answer("/news", {.body = Archive({{"headline.txt", "old"}})});
  const std::filesystem::path first = Fetch("1")->Folder();
  EXPECT_EQ(Headline(""), "old");
  server.Answer("/news", {.body = Archive({{"headline.txt", "new"}})});
  EXPECT_EQ(Headline(""), "new");
  EXPECT_EQ(Headline("1"), "old");
  // A version that looks like a path is cached like any other, so the second call makes no
  // request.
  EXPECT_EQ(Headline("../2"), "new");
  EXPECT_EQ(Headline("../2"), "new");
  EXPECT_EQ(server.Requests().size(), 4u);
  // Once the later version has been fetched and opened, the folder of the first fetch must be
  // gone.
  EXPECT_FALSE(std::filesystem::exists(first));
}

TEST_F(BundleTest, ThoseThatWereUsedLeastLatelyMakeRoom) {
  server.Answer("/news", {.body = Archive({{"headline.txt", "new"}})});
  const std::filesystem::path used = Fetch("1")->Folder(), others = device->cacheFolder / "bundles/others";
  const auto grow = [](const std::filesystem::path& bundle) {
    std::filesystem::create_directories(bundle);
    files::Write(bundle / "large", "", files::Durable::No);
    // Two fifths of the storage. Three such bundles need six fifths, so one has to go, and the
    // remaining four fifths fit.
    std::filesystem::resize_file(bundle / "large", PublishedLimits::Storage / 5 * 2);
  };
  for (const int hours : {3, 1, 2}) {
    const std::filesystem::path bundle = others / std::to_string(hours);
    grow(bundle);
    // Set after the folder is filled, since creating a file in it would renew its time. The bundle
    // from three hours ago is the one to be deleted.
    std::filesystem::last_write_time(bundle, std::filesystem::file_time_type::clock::now() - std::chrono::hours(hours));
  }
  EXPECT_EQ(Fetch("2")->Error(), "");
  EXPECT_TRUE(std::filesystem::exists(others / "1") && std::filesystem::exists(others / "2"));
  EXPECT_FALSE(std::filesystem::exists(others / "3"));

  // Bundles that this program has used may still be open, so they aren't deleted.
  std::filesystem::resize_file(used / "headline.txt", PublishedLimits::Storage);
  EXPECT_THAT(Fetch("3")->Error(), HasSubstr("room"));
  EXPECT_TRUE(std::filesystem::exists(used));
}

TEST_F(BundleTest, WhatIsWrongLeavesNothingBehind) {
  const std::string good = Archive({{"a.txt", "a"}, {"b.txt", std::string(600, 'b')}});
  std::vector<std::pair<std::string, std::string>> many;
  std::string folders;
  while (folders.size() < 80) folders += "a/";
  while (many.size() * 41 <= PublishedLimits::Files) many.emplace_back(folders + std::to_string(many.size()), "");
  // The 2048 bytes end inside the second file: its contents begin at 1536, and only 512 of its 600
  // bytes are there. The 404 comes with a good archive to show that the status decides.
  const struct {
    TestAnswer answer;
    const char* error;
    std::optional<std::uint32_t> checksum;
  } cases[] = {
      {{.status = 404, .body = good}, "404"},
      {{.body = good, .cutAfter = 100}, ""},
      {{.body = good}, "checksum", Crc32(good) + 1},
      {{.body = good.substr(0, 2048)}, "cut off"},
      {{.body = std::string(2000, 'x')}, "no archive"},
      {{.body = Archive({{"a/../../out.txt", "x"}})}, "outside"},
      {{.body = Archive({{"/out.txt", "x"}})}, "outside"},
      {{.body = Archive(many)}, "too many files"},
  };
  for (const auto& [answer, error, checksum] : cases) {
    server.Answer("/news", answer);
    // An empty expected text matches every message, so the second condition demands that there is
    // an error at all.
    EXPECT_THAT(Fetch("1", checksum)->Error(), testing::AllOf(HasSubstr(error), testing::Ne("")));
    // The cases share one address and version, so a failed download that stayed in the cache would
    // also spoil those after it.
    EXPECT_FALSE(BundleDownload::IsCached({server.Address("/news"), "1"})) << error;
  }
  // Empty folders may remain, but no file may, not even a partial download.
  for (const auto& entry : std::filesystem::recursive_directory_iterator(device->cacheFolder))
    EXPECT_TRUE(entry.is_directory()) << entry.path();
}

}  // namespace
}  // namespace platform
