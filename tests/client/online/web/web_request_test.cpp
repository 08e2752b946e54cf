#include "client/online/web/web_request.h"

#include <sstream>

#include "client/core/quiet_test.h"
#include "client/online/web/download_handler.h"
#include "platform/device/device.h"
#include "support/servers/test_http_server.h"

namespace client::online {
namespace {

using Call = KvlWebRequestCommand;

class WebRequestTest : public QuietTest {
 protected:
  WebRequestTest() {
    Start().MainLoop().SetFrameRate(1000);
    SetNetwork(Reachability::LocalNetwork);
  }
  void SetNetwork(Reachability network) { device.emplace(DeviceSettings{.home = folder, .network = network}); }
  // Answers how many frames it took.
  int Run(Call& call) {
    int frames = 0;
    EXPECT_TRUE(app->MainLoop().RunUntil([&] { return ++frames, !call.Step(); }, 10));
    return frames;
  }

  std::optional<Device> device;
  TestHttpServer server;
};

TEST_F(WebRequestTest, APostCarriesTheClientsHeadersAndFramesGoOnMeanwhile) {
  server.Answer("/scores", {.body = "thanks", .delay = 0.1});
  SubmitWWWPostingJSON call(server.Address("/scores"), "{}", {{"x-client", "mine"}});
  EXPECT_THROW(call.Response(), std::logic_error);
  EXPECT_GT(Run(call), 2);
  EXPECT_TRUE(call.Response().Success() && call.Status().Succeeded());
  EXPECT_EQ(call.Response().Text(), "thanks");
  EXPECT_EQ(call.DownloadProgress(), 1);

  const TestRequest sent = server.Requests().at(0);
  EXPECT_EQ(sent.method + sent.body, "POST{}");
  for (const auto& [name, value] : HttpHeaders{{"Content-Type", "application/json"},
                                               {"X-Client-Platform", "Android"},
                                               {"X-Client-Version", "0.0.0.0"},
                                               {"X-Client", "mine"}})
    EXPECT_THAT(sent.headers.Find(name), testing::Pointee(value)) << name;
}

TEST_F(WebRequestTest, FailuresHaveTheirCodesAndOnlyUnexpectedStatusesAreLogged) {
  const struct {
    TestAnswer answer;
    bool ignore404;
    int code;
    bool logged;
  } cases[] = {
      {{.status = 500, .body = "why"}, true, Call::HttpError, true},
      {{.status = 404, .body = "why"}, false, Call::HttpError, true},
      {{.status = 404, .body = "why"}, true, Call::HttpError, false},
      {{.body = "why not", .cutAfter = 3}, false, Call::NetworkError, false},
  };
  for (const auto& [answer, ignore404, code, logged] : cases) {
    server.Answer("/", answer);
    Call call({.address = server.Address()});
    call.Ignore404 = ignore404;
    Run(call);
    EXPECT_EQ(call.Status().Code, code);
    EXPECT_FALSE(call.Response().Success());
    EXPECT_EQ(call.Response().Text(), "why");
    EXPECT_THAT(complaints, testing::Each(testing::EndsWith(", " + server.Address())));
    EXPECT_EQ(TakeComplaints().size(), logged);
  }
}

TEST_F(WebRequestTest, ASilentServerIsGivenUp) {
  server.Answer("/", {.delay = 1});
  Call call({.address = server.Address(), .timeout = 0.1});
  Run(call);
  EXPECT_EQ(call.Status().Code, Call::NetworkError);
  EXPECT_EQ(call.Response().Code, 0);
}

TEST_F(WebRequestTest, OfflineItEndsInItsFirstStep) {
  SetNetwork(Reachability::None);
  Call call({.address = server.Address()});
  EXPECT_FALSE(call.Step());
  EXPECT_EQ(call.Status().Code, 900952);
  EXPECT_EQ(call.Response().ErrorMessage, "internet.not.reachable");
  EXPECT_TRUE(call.Response().HasHttpError());
}

TEST_F(WebRequestTest, AFileTakesNoMoreThanItsLimitWhateverTheServerAnnounces) {
  const struct {
    bool lengthUnknown, writable;
    int limit, code;
    const char* file;
  } cases[] = {
      {false, true, -1, 0, "old12345"}, {false, true, 5, 0, "old12345"}, {false, true, 4, 800851, "old"},
      {true, true, 4, 800851, "old"},   {false, false, -1, -1, "old"},
  };
  for (const auto& [lengthUnknown, writable, limit, code, contents] : cases) {
    server.Answer("/", {.body = "12345", .lengthUnknown = lengthUnknown});
    const auto file = std::make_shared<std::ostringstream>("old", std::ios::ate);
    Call call({.address = server.Address()}, std::make_shared<KvlDownloadHandlerFile>(file, limit));
    if (!writable) file->setstate(std::ios::badbit);
    Run(call);
    EXPECT_EQ(call.Status().Code, code);
    EXPECT_EQ(file->str(), contents);
    EXPECT_EQ(call.Response().Data, std::nullopt);
  }
}

TEST(DownloadHandler, ProgressCountsWhatWasThereAndLengthsBeyond32Bits) {
  KvlDownloadHandlerFile resumed(std::make_shared<std::ostringstream>("ab", std::ios::ate));
  resumed.ReceiveContentLength(6);
  resumed.ReceiveData("cd");
  EXPECT_EQ(resumed.GetProgress(), 0.5f);
  EXPECT_FALSE(KvlDownloadHandlerFile(std::make_shared<std::ostringstream>(), 100).ReceiveContentLength(1LL << 32));
}

TEST(DownloadHandler, TheRateIsTheMeanOfTheLastSamplesRoundedToEven) {
  AverageIntFromSamples ofTen(10), ofTwo(2);
  for (int sample : {100, 200, 301}) ofTen.Add(sample), ofTwo.Add(sample);
  EXPECT_EQ(ofTen.Average(), 200);
  EXPECT_EQ(ofTwo.Average(), 250);
}

}  // namespace
}  // namespace client::online
