/*
 * Checks HTTP transfers against a local test server: what is sent, what comes back, and when a
 * transfer fails, is repeated or is refused. Most tests set an answer for a path, start an
 * HttpTransfer and run the loop until it is done, since its progress and callbacks come while the
 * loop runs; FetchBlocking is tested as the way without that. Time-outs are provoked by advancing
 * the loop's clock where real waiting would take too long. HttpsTest adds an authority of its own
 * and checks whose certificates are accepted, and the last test covers the escaping and splitting
 * of addresses.
 */
#include "platform/net/http.h"

#include <thread>

#include "platform/net/address.h"
#include "runtime/loop_test.h"
#include "support/servers/test_http_server.h"

namespace platform {
namespace {

class HttpTest : public runtime::LoopTest {
 protected:
  // Sends a request and runs the loop to its end.
  HttpResponse Fetch(HttpRequest request) {
    // The transfer has to live until it is done, because destroying it drops the request.
    const HttpTransfer transfer(std::move(request));
    EXPECT_TRUE(loop.RunUntil([&] { return transfer.Done(); }, 20));
    return transfer.Response();
  }

  TestHttpServer server;
};

TEST_F(HttpTest, ARoutineSendsARequestAndGoesOnWithTheAnswer) {
  server.Answer("/login", {.status = 201, .headers = {{"X-Token", "abc"}}, .body = "{\"name\": \"Örn\"}"});
  HttpForm form;
  form.Add("username", "a b&c=d");
  form.Add("format", "jsön");

  // The lambda captures nothing and takes the request by value, so all the coroutine needs is in
  // its own frame. Only `response` points outside and has to outlive the routine.
  auto routine = [](HttpRequest request, HttpResponse* response) -> Steps<Wait> {
    const HttpTransfer transfer(std::move(request));
    co_yield transfer.Finished();
    *response = transfer.Response();
  };
  HttpResponse response;
  const RoutineHandle handle =
      loop.Start(nullptr, routine({.method = "POST",
                                   .address = server.Address("/login?name=Örn Ek&done=%20"),
                                   .headers = {{"Content-Type", HttpForm::ContentType}, {"X-Empty", ""}},
                                   .body = form.Body()},
                                  &response));
  ASSERT_TRUE(loop.RunUntil([&] { return handle.Ended(); }, 20));

  EXPECT_EQ(response.error, "");
  EXPECT_EQ(response.status, 201);
  EXPECT_EQ(response.body, "{\"name\": \"Örn\"}");
  // The server wrote "X-Token"; names are found whatever their case.
  ASSERT_TRUE(response.headers.Find("x-token"));
  EXPECT_EQ(*response.headers.Find("x-token"), "abc");

  const TestRequest request = server.Requests().at(0);
  EXPECT_EQ(request.method, "POST");
  // The "Ö" and the space are escaped, but the %20 that was already there is not escaped a second
  // time.
  EXPECT_EQ(request.target, "/login?name=%C3%96rn%20Ek&done=%20");
  // The & and = within a value become %26 and %3D, so they can't be taken for the ones that
  // separate fields.
  EXPECT_EQ(request.body, "username=a%20b%26c%3Dd&format=js%C3%B6n");
  EXPECT_EQ(*request.headers.Find("Content-Type"), "application/x-www-form-urlencoded");
  EXPECT_TRUE(request.headers.Find("X-Empty"));
}

TEST_F(HttpTest, AnErrorStatusIsAWholeAnswer) {
  server.Answer("/banned", {.status = 403, .body = "Account is banned."});
  const HttpResponse response = Fetch({.address = server.Address("/banned")});
  EXPECT_EQ(response.status, 403);
  EXPECT_EQ(response.body, "Account is banned.");
  EXPECT_EQ(response.error, "");
}

TEST_F(HttpTest, WhatNeverCameWholeHasAnError) {
  // The answer promises 50,000 bytes and breaks off after 20,000. The status and the part that
  // came are kept, and only `error` tells that the rest is missing.
  server.Answer("/cut", {.body = std::string(50'000, 'x'), .cutAfter = 20'000});
  const HttpResponse cut = Fetch({.address = server.Address("/cut")});
  EXPECT_NE(cut.error, "");
  EXPECT_EQ(cut.status, 200);
  EXPECT_EQ(cut.body.size(), 20'000u);
  EXPECT_TRUE(cut.sent);

  std::string gone;
  {
    // The server is destroyed at the end of the block, which leaves an address where nobody
    // listens any more.
    const TestHttpServer closed;
    gone = closed.Address();
  }
  for (const std::string& address :
       {gone, std::string("file:///etc/passwd"), std::string("nonsense://x"), std::string()}) {
    const HttpResponse response = Fetch({.address = address});
    EXPECT_NE(response.error, "") << address;
    EXPECT_EQ(response.status, 0);
    EXPECT_EQ(response.body, "");
    // Unlike the answer that was cut, these requests never got out, so a caller can tell that the
    // server has seen nothing of them.
    EXPECT_FALSE(response.sent);
  }
}

TEST_F(HttpTest, OnlyWhatReadsTakesAUsedConnectionAndIsSentAgainWhereThatHasGone) {
  const auto requests = [this](std::string_view target) {
    return std::ranges::count(server.Requests(), target, &TestRequest::target);
  };
  server.Answer("/list", {.body = "well"});
  server.Answer("/gone", [&](const TestRequest&) -> TestAnswer {
    // The request being answered is already counted, so the first and third are hung up on, and
    // the second and fourth get "again".
    if (requests("/gone") % 2 == 1) throw std::runtime_error("The server hangs up");
    return {.body = "again"};
  });
  server.Answer("/asleep", [&](const TestRequest&) -> TestAnswer {
    // Only the first request sleeps for an hour; a repeated one is answered at once.
    return {.body = "awake", .delay = requests("/asleep") == 1 ? 3600.0 : 0};
  });
  const auto read = [this](std::string_view target) {
    return HttpRequest{.address = server.Address(target), .onlyReads = true, .timeout = 30};
  };
  for (int times = 0; times < 3; ++times) EXPECT_EQ(Fetch(read("/list")).body, "well");
  EXPECT_EQ(server.Connections(), 1);

  // Without `onlyReads` the request neither takes the connection that is still open, hence the
  // second one, nor is repeated after the failure, hence the count of 1.
  EXPECT_NE(Fetch({.address = server.Address("/gone")}).error, "");
  EXPECT_EQ(requests("/gone"), 1);
  EXPECT_EQ(server.Connections(), 2);

  EXPECT_EQ(Fetch({.address = server.Address("/gone")}).body, "again");
  // The third request meets a used connection and is hung up on, so it is sent again as the
  // fourth, which succeeds.
  EXPECT_EQ(Fetch(read("/gone")).body, "again");
  EXPECT_EQ(requests("/gone"), 4);

  server.Answer("/slow", [&](const TestRequest&) { return TestAnswer{.body = "at last", .delay = 0.3}; });
  const HttpTransfer slow(read("/slow"));
  ASSERT_TRUE(loop.RunUntil([&] { return requests("/slow") == 1; }, 20));
  // Six seconds of silence are not yet a reason to send the request again; the nine further down
  // are.
  loop.Time().Advance(6);
  EXPECT_TRUE(loop.RunUntil([&] { return slow.Done(); }, 20));
  EXPECT_EQ(requests("/slow"), 1);

  // A used connection that has died unnoticed never answers, so the request is sent again on a new one.
  const HttpTransfer patient(read("/asleep"));
  ASSERT_TRUE(loop.RunUntil([&] { return requests("/asleep") == 1; }, 20));
  loop.Time().Advance(9);
  EXPECT_TRUE(loop.RunUntil([&] { return patient.Done(); }, 20));
  EXPECT_EQ(patient.Response().body, "awake");
}

TEST_F(HttpTest, WhatIsSecretIsNotSentOnToAnotherHost) {
  const std::string port = server.Address().substr(server.Address().rfind(':'));
  // A 307 keeps the method and the body, so following it would hand on the password in the POST as
  // well.
  server.Answer("/moved", {.status = 307, .headers = {{"Location", "/new"}}});
  server.Answer("/lured", {.status = 307, .headers = {{"Location", "http://127.0.0.1" + port + "new"}}});
  server.Answer("/new", {.body = "well"});
  const struct {
    const char* name;
    HttpRequest request;
    bool isPublic;
  } cases[] = {{"a token", {.headers = {{"token", "abc"}}, .secret = true}, false},
               {"a password", {.method = "POST", .body = "password=abc"}, false},
               {"a picture", {.headers = {{"Range", "bytes=1-"}}}, true}};
  // The cases are const, but the binding copies each one, so the address can be changed.
  for (auto [name, request, isPublic] : cases) {
    request.address = server.Address("/moved");
    EXPECT_EQ(Fetch(request).body, "well") << name;
    const std::size_t before = server.Requests().size();
    request.address = server.Address("/lured");
    const HttpResponse lured = Fetch(request);
    EXPECT_EQ(lured.error.empty(), isPublic) << name << ": " << lured.error;
    // Two requests mean that the client went on from /lured to /new, and one that it stopped. The
    // password counts as secret without being marked, just because it is in a body.
    EXPECT_EQ(server.Requests().size() - before, isPublic ? 2u : 1u) << name;
  }
}

TEST_F(HttpTest, TheTimeOutCountsSilenceOnTheLoopsClock) {
  server.Answer("/silent", {.delay = 3600});
  const HttpTransfer silent({.address = server.Address("/silent"), .timeout = 30});
  // The clock is advanced only after the request has arrived, so the silence measured is that of a
  // server already asked.
  ASSERT_TRUE(loop.RunUntil([&] { return !server.Requests().empty(); }, 20));
  loop.Time().Advance(25);
  loop.RunFrame();
  EXPECT_FALSE(silent.Done());
  // The first 25 seconds were within the limit of 30. These 31 exceed it even if counted from the
  // last frame alone.
  loop.Time().Advance(31);
  loop.RunFrame();
  ASSERT_TRUE(silent.Done());
  EXPECT_EQ(silent.Response().error, "The request timed out");

  // The whole answer takes longer than the time-out, but no pause in it does.
  server.Answer("/slow", {.body = "0123456789", .pause = 0.1, .pieceSize = 1});
  // Ten pieces with pauses of 0.1 take about a second, more than 0.6, yet each piece ends the
  // silence.
  const HttpResponse slow = Fetch({.address = server.Address("/slow"), .timeout = 0.6});
  EXPECT_EQ(slow.error, "");
  EXPECT_EQ(slow.body, "0123456789");
}

TEST_F(HttpTest, ADroppedRequestCallsNobody) {
  server.Answer("/slow", {.body = std::string(100'000, 'x'), .pause = 0.02, .pieceSize = 1000});
  int pieces = 0;
  auto transfer = std::make_unique<HttpTransfer>(
      HttpRequest{.address = server.Address("/slow"), .onData = [&](std::string_view) { return ++pieces > 0; }});
  ASSERT_TRUE(loop.RunUntil([&] { return pieces > 0; }, 20));
  transfer.reset();
  const int before = pieces;
  // The server sends a piece every 0.02 seconds, so in this time more would arrive if the request
  // were still alive, and the frames after it would deliver that.
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  Frames(3);
  EXPECT_EQ(pieces, before);
  // Nothing holds the clock or wants frames any more.
  EXPECT_FALSE(loop.RunUntil([] { return false; }, 1e6));

  // The transfer is destroyed by its own callback, while the library calls that.
  transfer =
      std::make_unique<HttpTransfer>(HttpRequest{.address = server.Address("/slow"), .onLength = [&](std::int64_t) {
                                                   // The closure may be gone together with the
                                                   // transfer, so it uses nothing it captured after
                                                   // this.
                                                   transfer.reset();
                                                   return true;
                                                 }});
  EXPECT_TRUE(loop.RunUntil([&] { return !transfer; }, 20));
  EXPECT_FALSE(loop.RunUntil([] { return false; }, 1e6));
}

TEST_F(HttpTest, TheReceiverLearnsTheLengthFirstAndCanRefuse) {
  server.Answer("/file", {.body = std::string(100'000, 'x'), .ranges = true});
  server.Answer("/stream", {.body = "abc", .lengthUnknown = true});
  server.Answer("/moved", {.status = 302, .headers = {{"Location", "/file"}}, .body = "elsewhere"});

  // Both callbacks write here: a length as it is, a piece of the body as 1000 plus its size. So
  // the order shows too.
  std::vector<std::int64_t> events;
  HttpRequest request{.address = server.Address("/moved"),
                      .headers = {{"Range", "bytes=99990-"}},
                      .onLength = [&](std::int64_t length) { return events.push_back(length), true; },
                      .onData = [&](std::string_view bytes) { return events.push_back(1000 + bytes.size()), true; }};
  HttpResponse response = Fetch(request);
  EXPECT_EQ(response.status, 206);
  EXPECT_EQ(*response.headers.Find("Content-Range"), "bytes 99990-99999/100000");
  EXPECT_EQ(response.body, "");
  // Of 100,000 bytes, those from 99,990 on are 10: first the length 10, then one piece, 1010. The
  // nine bytes of "elsewhere" in the redirect are not reported.
  EXPECT_EQ(events, (std::vector<std::int64_t>{10, 1010}));

  events.clear();
  request.address = server.Address("/stream");
  Fetch(request);
  // A length of -1 means that the server did not tell it.
  EXPECT_EQ(events, (std::vector<std::int64_t>{-1, 1003}));

  events.clear();
  request.address = server.Address("/file");
  // The range still applies, so the length is 10 and the receiver refuses. No data may follow.
  request.onLength = [](std::int64_t length) { return length > 1000; };
  EXPECT_NE(Fetch(request).error, "");
  EXPECT_TRUE(events.empty());

  request.onLength = nullptr;
  // An exception from a receiver does not leave the loop; it ends the transfer, and its text ends
  // up in `error`.
  request.onData = [](std::string_view) -> bool { throw std::runtime_error("disk full"); };
  EXPECT_NE(Fetch(request).error.find("disk full"), std::string::npos);
}

TEST_F(HttpTest, ProgressGoesFromNothingToAll) {
  server.Answer("/slow", {.body = std::string(40'000, 'x'), .pause = 0.02, .pieceSize = 1000});
  const HttpTransfer transfer({.address = server.Address("/slow")});
  EXPECT_EQ(transfer.DownloadProgress(), 0);
  std::vector<float> steps;
  EXPECT_TRUE(loop.RunUntil(
      [&] {
        // Only changes are noted, so three steps need at least one value between nothing and all.
        if (steps.empty() || steps.back() != transfer.DownloadProgress()) steps.push_back(transfer.DownloadProgress());
        return transfer.Done();
      },
      20));
  EXPECT_TRUE(std::ranges::is_sorted(steps));
  EXPECT_GE(steps.size(), 3u);
  EXPECT_EQ(steps.back(), 1);
}

TEST_F(HttpTest, ManyRequestsTakeFewConnectionsAtATime) {
  server.Answer("/slow", {.delay = 0.3});
  std::vector<HttpTransfer> transfers;
  // The vector grows as it is filled, so transfers already started change their place in memory
  // and have to survive that.
  for (int i = 0; i < 50; ++i)
    transfers.emplace_back(HttpRequest{.method = "POST", .address = server.Address("/slow")});
  std::size_t most = 0;
  const auto areDone = [&] {
    const std::size_t done = std::ranges::count_if(transfers, &HttpTransfer::Done);
    // Requests that have arrived but are not done are under way. As long as transfers end by being
    // answered, the server has seen at least as many as are done, and the unsigned difference
    // can't wrap.
    most = std::max(most, server.Requests().size() - done);
    return done == transfers.size();
  };
  EXPECT_TRUE(loop.RunUntil(areDone, 20));
  EXPECT_LE(most, 20u);
  for (const HttpTransfer& transfer : transfers) EXPECT_EQ(transfer.Response().error, "");
}

TEST_F(HttpTest, FetchNowWaitsWithinTheCall) {
  server.Answer("/data", {.body = "bytes", .delay = 0.05});
  // Nothing here runs the loop: the answer is there when the call returns.
  EXPECT_EQ(FetchBlocking({.address = server.Address("/data"), .timeout = 10}).body, "bytes");
  server.Answer("/silent", {.delay = 3600});
  EXPECT_EQ(FetchBlocking({.address = server.Address("/silent"), .timeout = 0.1}).error, "The request timed out");
}

TEST_F(HttpTest, HeadersCannotSmuggleOthers) {
  HttpHeaders headers;
  // A line break in a value would begin a new header, so it is refused when set, before any
  // request exists.
  EXPECT_THROW(headers.Set("token", "a\r\nHost: elsewhere"), std::invalid_argument);
  headers.Set("Token", "a");
  headers.Set("token", "b");
  EXPECT_EQ(*headers.Find("TOKEN"), "b");
  // Setting "token" replaced "Token" instead of adding a second header.
  EXPECT_EQ(std::distance(headers.begin(), headers.end()), 1);
}

// Who is trusted.

class HttpsTest : public HttpTest {
 protected:
  HttpResponse FetchFrom(const TestIdentity& identity, TlsSettings tls = {}) {
    // Each call has a server of its own, so no connection left by an earlier call can stand in for
    // a new handshake.
    TestHttpServer secure(identity);
    secure.Answer("/", {.body = "secret"});
    return Fetch({.address = secure.Address(), .tls = std::move(tls)});
  }

  const TestAuthority authority;
};

TEST_F(HttpsTest, OnlyAGoodCertificateOfATrustedAuthorityIsAccepted) {
  const TestIdentity good = authority.Issue("localhost");
  EXPECT_NE(FetchFrom(good).error, "");
  // The same certificate was refused a line before, so it is this trust alone that makes the
  // difference.
  const Subscription trust = TrustAuthority(authority.Certificate());
  EXPECT_EQ(FetchFrom(good).body, "secret");
  // Signed by the trusted authority, but for another name; the next one has the right name and is
  // out of date.
  EXPECT_NE(FetchFrom(authority.Issue("elsewhere.test")).error, "");
  EXPECT_NE(FetchFrom(authority.Issue("localhost", TestAuthority::Validity::Expired)).error, "");
  // Another authority of the same name.
  EXPECT_NE(FetchFrom(TestAuthority().Issue("localhost")).error, "");
}

TEST_F(HttpsTest, AJudgeOfItsOwnSeesWhatIsWrong) {
  const Subscription trust = TrustAuthority(authority.Certificate());
  std::vector<std::string> seen;
  std::string pinned;
  // Pins the first certificate it sees and from then on accepts only the same bytes. Its answer
  // overrides the findings both ways: the first certificate passes with two faults, a later one
  // without any is refused. Copies of the settings share `seen` and `pinned`, which are captured
  // by reference.
  const TlsSettings judge{.accept = [&](const ServerCertificate& server) {
    seen.clear();
    for (const auto& finding : server.findings) seen.push_back(EnumUtil::ToString(finding.fault));
    if (pinned.empty()) pinned = server.bytes;
    return server.bytes == pinned;
  }};
  const TestIdentity wrong = authority.Issue("elsewhere.test", TestAuthority::Validity::Expired);
  EXPECT_EQ(FetchFrom(wrong, judge).body, "secret");
  EXPECT_EQ(seen, (std::vector<std::string>{"WrongName", "WrongTime"}));
  EXPECT_NE(FetchFrom(authority.Issue("localhost"), judge).error, "") << "good, but not the pinned one";
  EXPECT_TRUE(seen.empty());
}

TEST_F(HttpsTest, WhoTrustsAServerLeavesNoConnectionToThoseWhoDoNot) {
  TestHttpServer untrusted(authority.Issue("localhost"));
  untrusted.Answer("/", {.body = "secret"});
  // `onlyReads` lets a request take a used connection. The one left by the trusting request would
  // fit this address, but using it would skip the check that has to fail here.
  const HttpRequest request{.address = untrusted.Address(), .onlyReads = true};
  HttpRequest trusting = request;
  trusting.tls.accept = [](const ServerCertificate&) { return true; };
  EXPECT_EQ(Fetch(trusting).body, "secret");
  EXPECT_NE(Fetch(request).error, "");
}

TEST(Address, OnlyWhatItCannotHoldIsEscaped) {
  // A % stays only before two hex digits: %41 is kept, while the % in "100%?" and in a final "%4"
  // becomes %25.
  const std::pair<std::string_view, std::string_view> addresses[] = {
      {"http://h/a b?c=\"d\"&e=[1]#f", "http://h/a%20b?c=%22d%22&e=[1]#f"},
      {"http://h/100%?x=%41%4", "http://h/100%25?x=%41%254"},
      {"http://h/é\n{}|\\^`<>", "http://h/%C3%A9%0A%7B%7D%7C%5C%5E%60%3C%3E"}};
  for (const auto& [given, repaired] : addresses) EXPECT_EQ(RepairAddress(given), repaired);
  EXPECT_EQ(EscapeForQuery("a b/ü~"), "a%20b%2F%C3%BC~");
  const Address address("wss://[::1]/lobby?x=1");
  EXPECT_EQ(address.host, "::1");
  // The brackets are taken off the host and put back here, where they keep the colons of the
  // address apart from the port. 443 is the default for wss.
  EXPECT_EQ(address.Authority(), "[::1]:443");
  EXPECT_EQ(address.target, "/lobby?x=1");
}

}  // namespace
}  // namespace platform
