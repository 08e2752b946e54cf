/*
 * Steps KvlWebRequestCommand against a local HTTP server and checks its status code, its response
 * and what it logs. A command moves on by one Step in each frame until Step returns false, and
 * only then may its response be read. With a KvlDownloadHandlerFile the body goes into a file
 * instead. Two smaller classes are tested without the server: CertificateValidator, which decides
 * by the findings on a certificate or by its bytes, and AverageIntFromSamples.
 */
#include "client/online/web/web_request.h"

#include "client/core/quiet_test.h"
#include "client/online/web/certificate_validator.h"
#include "client/online/web/download_handler.h"
#include "platform/device/device.h"
#include "support/servers/test_http_server.h"

namespace client::online {
namespace {

using Call = KvlWebRequestCommand;

class WebRequestTest : public QuietTest {
 protected:
  WebRequestTest() {
    // Short frames let even a wait of 0.1 seconds span many of them, which the first test counts
    // on.
    Start().MainLoop().SetFrameRate(1000);
    SetNetwork(Reachability::LocalNetwork);
  }
  // The network state is fixed when a Device is built, so changing it means building a new one
  // over the same folder.
  void SetNetwork(Reachability network) { device.emplace(DeviceSettings{.home = folder, .network = network}); }
  // Answers how many frames it took.
  int Run(Call& call) {
    int frames = 0;
    // Step returns true as long as there is more to do. The comma counts the frame first, so a
    // call that ends in its first step took one frame.
    EXPECT_TRUE(app->MainLoop().RunUntil([&] { return ++frames, !call.Step(); }, 10));
    return frames;
  }

  std::optional<Device> device;
  TestHttpServer server;
};

TEST_F(WebRequestTest, APostCarriesTheClientsHeadersAndFramesGoOnMeanwhile) {
  server.Answer("/scores", {.body = "thanks", .delay = 0.1});
  SubmitWWWPostingJSON call(server.Address("/scores"), "{}", {{"x-client", "mine"}});
  // There is no response before the command has ended, and asking for it is a programming error.
  EXPECT_THROW(call.Response(), std::logic_error);
  EXPECT_GT(Run(call), 2);
  EXPECT_TRUE(call.Response().Success() && call.Status().Succeeded());
  EXPECT_EQ(call.Response().Text(), "thanks");

  const TestRequest sent = server.Requests().at(0);
  EXPECT_EQ(sent.method + sent.body, "POST{}");
  // The header was given as "x-client" and is looked up as "X-Client": names are compared without
  // regard to case.
  for (const auto& [name, value] : HttpHeaders{{"Content-Type", "application/json"},
                                               {"X-Client-Platform", "Android"},
                                               {"X-Client-Version", "0.0.0.0"},
                                               {"X-Client", "mine"}})
    EXPECT_THAT(sent.headers.Find(name), testing::Pointee(value)) << name;
}

TEST_F(WebRequestTest, FailuresHaveTheirCodesAndOnlyUnexpectedStatusesAreLogged) {
  // Ignoring 404 silences only the log; the command still fails with HttpError, and a 500 is
  // logged all the same. In the last case the connection breaks after 3 characters of "why not": a
  // network error, but what did arrive can still be read.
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
    // The flag is compared as a number: exactly one complaint or none.
    EXPECT_EQ(TakeComplaints().size(), logged);
  }
}

TEST_F(WebRequestTest, ASilentServerIsGivenUp) {
  server.Answer("/", {.delay = 3600});
  Call call({.address = server.Address(), .timeout = 0.1});
  Run(call);
  EXPECT_EQ(call.Status().Code, Call::NetworkError);
  // No status line has come, so the response has no HTTP code.
  EXPECT_EQ(call.Response().Code, 0);
}

TEST_F(WebRequestTest, OfflineItEndsInItsFirstStep) {
  SetNetwork(Reachability::None);
  Call call({.address = server.Address()});
  EXPECT_FALSE(call.Step());
  EXPECT_EQ(call.Status().Code, 900952);
  EXPECT_EQ(call.Response().ErrorMessage, "internet.not.reachable");
  // Being offline counts as an HTTP error of the response, though no server has answered.
  EXPECT_TRUE(call.Response().HasHttpError());
}

TEST_F(WebRequestTest, ABodyGoesIntoAFileWithinItsLimit) {
  const std::filesystem::path file = folder / "download";
  // The body is appended to the 5 bytes already there. The limit applies to the new bytes alone,
  // so 5 more pass a limit of 5, and -1 sets no limit. After a failure the file holds just its old
  // bytes, even if the length wasn't announced and the excess shows only as the body arrives. The
  // body of an error answer doesn't go into the file.
  const struct {
    TestAnswer answer;
    std::int64_t limit;
    int code;
    const char* leaves;
  } cases[] = {
      {{.body = "56789"}, -1, 0, "0123456789"},
      {{.body = "56789"}, 5, 0, "0123456789"},
      {{.body = "56789"}, 4, KvlDownloadHandlerFile::ContentTooLarge, "01234"},
      {{.body = "56789", .lengthUnknown = true}, 4, KvlDownloadHandlerFile::ContentTooLarge, "01234"},
      {{.status = 404, .body = "why"}, -1, Call::HttpError, "01234"},
  };
  for (const auto& [answer, limit, code, leaves] : cases) {
    // Written afresh for each case, because the handler appends.
    files::Write(file, "01234", files::Durable::No);
    server.Answer("/", answer);
    const auto handler = std::make_shared<KvlDownloadHandlerFile>(file, limit);
    Call call({.address = server.Address()}, handler);
    Run(call);
    EXPECT_EQ(call.Status().Code, code);
    EXPECT_EQ(files::Read(file), leaves);
    EXPECT_EQ(handler->GetProgress() == 1, code == 0);
  }
  TakeComplaints();
}

TEST(CertificateValidator, ToleratesOnlyWhatItIsTold) {
  using enum CertificateFault;
  using Texts = std::vector<std::string>;
  // The bytes are "theirs" in each case, which is what the lists of texts below are compared with.
  const auto shown = [](std::vector<CertificateFault> faults) {
    ServerCertificate certificate{.bytes = "theirs"};
    for (const CertificateFault fault : faults) certificate.findings.push_back({fault, "why"});
    return certificate;
  };
  // The first flag tolerates SelfSigned, the second WrongTime; one finding that isn't tolerated is
  // enough to refuse. RevocationUnknown passes with both flags off, while WrongName and
  // UntrustedRoot fail with both on. A validator made from texts looks at the bytes alone: a match
  // is accepted whatever the findings, and a mismatch is refused even without any.
  const struct {
    CertificateValidator validator;
    std::vector<CertificateFault> faults;
    bool accepted;
  } cases[] = {
      {{false, false}, {}, true},
      {{false, false}, {RevocationUnknown}, true},
      {{false, false}, {SelfSigned}, false},
      {{true, false}, {SelfSigned}, true},
      {{true, false}, {SelfSigned, WrongTime}, false},
      {{true, true}, {SelfSigned, WrongTime}, true},
      {{true, true}, {WrongName}, false},
      {{true, true}, {UntrustedRoot}, false},
      {CertificateValidator(Texts{"theirs"}), {WrongName, Other}, true},
      {CertificateValidator(Texts{"ours", "mine"}), {}, false},
  };
  for (const auto& each : cases)
    EXPECT_EQ(each.validator(shown(each.faults)), each.accepted) << &each - std::begin(cases);
  // An empty list could never match, so it is rejected at construction.
  EXPECT_THROW(CertificateValidator(Texts{}), std::invalid_argument);
}

TEST(AverageIntFromSamples, IsThatOfTheLast) {
  AverageIntFromSamples many(10), two(2);
  // With room for ten, the mean is over the three samples present: 601 / 3 gives 200. With room
  // for two, 100 has dropped out and 501 / 2 gives 250. Fractions are cut off.
  for (const int sample : {100, 200, 301}) many.Add(sample), two.Add(sample);
  EXPECT_EQ(many.Average(), 200);
  EXPECT_EQ(two.Average(), 250);
}

}  // namespace
}  // namespace client::online
