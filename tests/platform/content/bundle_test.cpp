#include "platform/content/bundle.h"

#include <fmt/format.h>

#include "platform/content/text_content.h"
#include "platform/device/device.h"
#include "platform/platform_test.h"
#include "platform/scene/template.h"
#include "platform/storage/compression.h"
#include "platform/ui/image.h"
#include "support/servers/test_http_server.h"

namespace platform {
namespace {

using testing::HasSubstr;

std::string Archive(std::initializer_list<std::pair<std::string, std::string>> files) {
  std::string archive;
  for (const auto& [name, bytes] : files) {
    std::string head(512, '\0');
    head.replace(0, name.size(), name).replace(124, 11, fmt::format("{:011o}", bytes.size()));
    head.replace(156, 1, "0").replace(257, 5, "ustar");
    archive += head + bytes + std::string(-bytes.size() % 512, '\0');
  }
  return archive + std::string(1024, '\0');
}

class BundleTest : public PlatformTest {
 protected:
  BundleTest() {
    Write("ui/sign.json", R"({"name": "Sign", "components": [{"type": "Image"}]})");
    Start();
    device.emplace(DeviceSettings{.home = folder / "home"});
  }

  std::unique_ptr<BundleDownload> Fetch(std::string version, std::optional<std::uint32_t> checksum = {}) {
    auto download = std::make_unique<BundleDownload>(BundleRequest{server.Address("/news"), version, checksum});
    EXPECT_TRUE(app->MainLoop().RunUntil([&] { return download->Done(); }, 60));
    return download;
  }
  std::string Headline(std::string version) {
    return Bundle("news", Fetch(std::move(version))->Folder()).Find<TextContent>("headline")->text;
  }

  TestHttpServer server;
  std::optional<Device> device;
};

TEST_F(BundleTest, ItsFilesAreContentWhileItIsOpen) {
  const std::string archive = Archive(
      {{"./pictures/fox.svg", R"(<svg width="30" height="20"></svg>)"},
       {"panel.json",
        R"({"template": "ui/sign", "components": [{"type": "Image", "picture": "bundles/news/pictures/fox"}]})"}});
  server.Answer("/news", {.body = archive});
  const auto download = Fetch("1", Crc32(archive));
  EXPECT_EQ(download->Error(), "");
  EXPECT_EQ(download->Progress(), 1);

  std::optional<Bundle> news(std::in_place, "News", download->Folder());
  const PicturePtr shown = news->Find<Template>("Panel")->Instantiate().Find<Image>()->Shown();
  EXPECT_EQ(shown->Size(), vec2(30, 20));
  EXPECT_EQ(news->Find<Template>("nothing"), nullptr);
  EXPECT_THROW(Bundle("news", folder), std::logic_error);
  news.reset();
  EXPECT_EQ(Content::Main().Find<Picture>(shown->Path()), nullptr);
  EXPECT_THAT(complaints, testing::IsEmpty());
}

TEST_F(BundleTest, AVersionIsFetchedOnce) {
  server.Answer("/news", {.body = Archive({{"headline.txt", "old"}})});
  const std::filesystem::path first = Fetch("1")->Folder();
  EXPECT_EQ(Headline(""), "old");
  server.Answer("/news", {.body = Archive({{"headline.txt", "new"}})});
  EXPECT_EQ(Headline(""), "new");
  EXPECT_EQ(Headline("1"), "old");
  EXPECT_EQ(Headline("../2"), "new");
  EXPECT_EQ(Headline("../2"), "new");
  EXPECT_EQ(server.Requests().size(), 4u);
  EXPECT_FALSE(std::filesystem::exists(first));
}

TEST_F(BundleTest, WhatIsWrongLeavesNothingBehind) {
  const std::string good = Archive({{"a.txt", "a"}, {"b.txt", std::string(600, 'b')}});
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
  };
  for (const auto& [answer, error, checksum] : cases) {
    server.Answer("/news", answer);
    EXPECT_THAT(Fetch("1", checksum)->Error(), testing::AllOf(HasSubstr(error), testing::Ne("")));
    EXPECT_FALSE(BundleDownload::IsCached({server.Address("/news"), "1"})) << error;
  }
  for (const auto& entry : std::filesystem::recursive_directory_iterator(device->cacheFolder))
    EXPECT_TRUE(entry.is_directory()) << entry.path();
}

}  // namespace
}  // namespace platform
