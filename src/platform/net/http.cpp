#include "platform/net/http.h"

#include <curl/curl.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <initializer_list>
#include <stdexcept>

#include "platform/net/address.h"
#include "platform/net/tls_context.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace platform {
namespace {

// The limit in bytes for all headers that a request gets, because a server could send them without end.
constexpr std::size_t longestHead = std::size_t{256} << 10;
// These limit the total time of a request that has no `onData` callback. Otherwise, a server that sends a byte now and
// then could make the caller wait forever. The limit is `timeoutsInAll` times the request's timeout, plus one second
// for each `bytesForASecond` bytes that were sent or received.
constexpr double timeoutsInAll = 4, bytesForASecond = 16 << 10;
// If a reused connection is silent for this many seconds, the connection is probably broken, and the request is sent
// again. Even a busy server responds sooner than that, so it doesn't get the same request twice.
constexpr double patienceForUsedConnection = 8;
// How many connections to one server there may be at a time.
constexpr long mostToOneServer = 20;

bool equalNames(std::string_view one, std::string_view other) {
  return std::ranges::equal(one, other, [](char left, char right) {
    const auto lower = [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter - 'A' + 'a' : letter; };
    return lower(left) == lower(right);
  });
}

std::string_view trim(std::string_view text) {
  constexpr const char* blanks = " \t\r\n";
  const std::size_t begin = text.find_first_not_of(blanks);
  return begin == std::string_view::npos ? "" : text.substr(begin, text.find_last_not_of(blanks) + 1 - begin);
}

double steadySeconds() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}  // namespace

HttpHeaders::HttpHeaders(std::initializer_list<std::pair<std::string, std::string>> given) {
  for (const auto& [name, value] : given) Set(name, value);
}

void HttpHeaders::Set(std::string name, std::string value) {
  // A line break would begin a header of its own, or a second request.
  if ((name + value).find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos)
    throw std::invalid_argument("A header can't hold a line break: " + name);
  const auto same = std::ranges::find_if(headers, [&](const auto& header) { return equalNames(header.first, name); });
  if (same == headers.end())
    headers.emplace_back(std::move(name), std::move(value));
  else
    same->second = std::move(value);
}

const std::string* HttpHeaders::Find(std::string_view name) const {
  const auto found = std::ranges::find_if(headers, [&](const auto& header) { return equalNames(header.first, name); });
  return found == headers.end() ? nullptr : &found->second;
}

void HttpForm::Add(std::string_view name, std::string_view value) {
  if (!body.empty()) body += '&';
  body += EscapeForQuery(name) + '=' + EscapeForQuery(value);
}

// A request, and curl's handle for it. Curl keeps plain pointers to this object, so it never moves.
struct HttpTransfer::State {
  HttpRequest request;
  HttpResponse response;
  // Returns the current time in seconds, for the time-out.
  double (*now)();

  CURL* handle = curl_easy_init();
  curl_slist* headerLines = nullptr;
  char reason[CURL_ERROR_SIZE] = "";

  bool done = false;
  bool dropped = false;
  bool lengthTold = false;
  std::size_t headLength = 0;
  double start, lastMove;
  curl_off_t moved = 0;
  float uploaded = 0;
  float downloaded = 0;

  State(HttpRequest given, double (*now)()) : request(std::move(given)), now(now), start(now()), lastMove(start) {
    prepare();
  }
  State(const State&) = delete;
  ~State() {
    curl_easy_cleanup(handle);
    curl_slist_free_all(headerLines);
  }

  // Returns whether a reused connection has taken the request but stays silent. This happens if the connection died
  // unnoticed, while the device slept or changed its network.
  bool isUnheard() const {
    long newConnections = 0, sentBytes = 0;
    curl_easy_getinfo(handle, CURLINFO_NUM_CONNECTS, &newConnections);
    curl_easy_getinfo(handle, CURLINFO_REQUEST_SIZE, &sentBytes);
    return request.onlyReads && newConnections == 0 && sentBytes > 0 && headLength == 0 &&
           now() - lastMove >= patienceForUsedConnection;
  }

  void finish(CURLcode result) {
    done = true;
    long sentBytes = 0;
    curl_easy_getinfo(handle, CURLINFO_REQUEST_SIZE, &sentBytes);
    response.sent = sentBytes > 0;
    if (result == CURLE_OK) {
      uploaded = downloaded = 1;
      return;
    }
    if (response.error.empty()) response.error = *reason ? reason : curl_easy_strerror(result);
  }

 private:
  template <class Value>
  void set(CURLoption option, Value value) {
    curl_easy_setopt(handle, option, value);
  }

  void addHeaderLine(const std::string& line) { headerLines = curl_slist_append(headerLines, line.c_str()); }

  void prepare() {
    const std::string address = RepairAddress(request.address);
    set(CURLOPT_URL, address.c_str());
    set(CURLOPT_ERRORBUFFER, reason);
    set(CURLOPT_NOSIGNAL, 1L);
    // The headers of a proxy aren't part of the server's answer.
    set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    // A request that is dropped doesn't wait for a name server.
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    // A request to an https address isn't redirected to an unencrypted one.
    set(CURLOPT_REDIR_PROTOCOLS_STR, address.starts_with("https") ? "https" : "http,https");
    // A request that may change something on the server gets a new connection. If a reused one broke, the library would
    // send the request again, though the server may have carried it out. A request with its own TLS settings also gets
    // a new connection, because the library could reuse one that was opened with other settings.
    const bool trustsAsAll = !request.tls.accept && request.tls.clientCertificate.empty();
    set(CURLOPT_FRESH_CONNECT, request.onlyReads && trustsAsAll ? 0L : 1L);
    set(CURLOPT_FORBID_REUSE, trustsAsAll ? 0L : 1L);

    const bool hasBody = !request.body.empty() || request.method == "POST";
    if (request.method == "HEAD")
      set(CURLOPT_NOBODY, 1L);
    else if (request.method != (hasBody ? "POST" : "GET"))
      set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    if (hasBody) {
      set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
      set(CURLOPT_POSTFIELDS, request.body.data());
      if (!request.headers.Find("Content-Type")) request.headers.Set("Content-Type", "application/octet-stream");
      // This removes the header. With it, the library would wait a second for servers that don't know it.
      addHeaderLine("Expect:");
    }
    if (hasBody || request.secret) {
      set(CURLOPT_PREREQFUNCTION, &State::checkHost);
      set(CURLOPT_PREREQDATA, this);
    }
    // The library expects a semicolon after the name of an empty header. With a colon, it would remove the header.
    for (const auto& [name, value] : request.headers) addHeaderLine(value.empty() ? name + ';' : name + ": " + value);
    set(CURLOPT_HTTPHEADER, headerLines);

    set(CURLOPT_HEADERFUNCTION, &State::takeHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &State::takeData);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, &State::watch);
    set(CURLOPT_XFERINFODATA, this);

    set(CURLOPT_SSL_CTX_FUNCTION, &State::applyTls);
    set(CURLOPT_SSL_CTX_DATA, this);
    // `accept` also decides about the server's name, so the library doesn't check it.
    if (request.tls.accept) set(CURLOPT_SSL_VERIFYHOST, 0L);
  }

  // Returns where the request goes now. After a redirection, that isn't `request.address` any more.
  Address destination() const {
    const char* address = nullptr;
    curl_easy_getinfo(handle, CURLINFO_EFFECTIVE_URL, &address);
    return Address(address);
  }

  // Calls a function of the request, and returns whether the request may go on. Exceptions are caught, because they
  // can't pass through the library.
  template <class Ask>
  bool ask(Ask question) {
    bool goOn = false;
    try {
      goOn = !dropped && question();
      if (!goOn) response.error = "The request was ended by its receiver";
    } catch (...) {
      response.error = ExceptionText(std::current_exception());
    }
    return goOn && !dropped;
  }

  static std::size_t takeHeader(char* bytes, std::size_t, std::size_t size, void* self) {
    State& state = *static_cast<State*>(self);
    try {
      if ((state.headLength += size) > longestHead) throw std::length_error("The answer's headers are too long");
      return state.onHeader(trim({bytes, size})) ? size : 0;
    } catch (...) {
      state.response.error = ExceptionText(std::current_exception());
      return 0;
    }
  }

  bool onHeader(std::string_view line) {
    if (line.starts_with("HTTP/")) {
      // A new answer begins. Any earlier one was a redirection, or an interim answer such as "100 Continue".
      response.headers = {};
      const std::size_t blank = std::min(line.find(' '), line.size() - 1);
      std::from_chars(line.data() + blank + 1, line.data() + line.size(), response.status);
      return true;
    }
    if (line.empty()) return onHeadersEnd();
    const std::size_t colon = line.find(':');
    if (colon == std::string_view::npos) return true;
    std::string value(trim(line.substr(colon + 1)));
    const std::string_view name = line.substr(0, colon);
    if (const std::string* earlier = response.headers.Find(name)) value = *earlier + ", " + value;
    response.headers.Set(std::string(name), std::move(value));
    return true;
  }

  bool onHeadersEnd() {
    const bool isFollowed = response.status / 100 == 3 && response.headers.Find("Location");
    if (response.status < 200 || isFollowed || lengthTold || !request.onLength) return true;
    lengthTold = true;
    std::int64_t length = -1;
    if (const std::string* announced = response.headers.Find("Content-Length"))
      std::from_chars(announced->data(), announced->data() + announced->size(), length);
    else if (response.status == 204 || response.status == 304)
      length = 0;
    return ask([&] { return request.onLength(length); });
  }

  static std::size_t takeData(const char* bytes, std::size_t, std::size_t size, void* self) {
    State& state = *static_cast<State*>(self);
    const auto take = [&] {
      return state.request.onData ? state.request.onData({bytes, size}) : state.collect({bytes, size});
    };
    return state.ask(take) ? size : size + 1;
  }

  bool collect(std::string_view bytes) {
    if (response.body.size() + bytes.size() > request.longestAnswer) throw std::length_error("The answer is too long");
    response.body += bytes;
    return true;
  }

  bool isTooSlow() const {
    return !request.onData &&
           now() - start >= request.timeout * timeoutsInAll + static_cast<double>(moved) / bytesForASecond;
  }

  // Called regularly by curl. Returning anything but 0 ends the request.
  static int watch(void* self, curl_off_t downTotal, curl_off_t down, curl_off_t upTotal, curl_off_t up) {
    State& state = *static_cast<State*>(self);
    if (downTotal > 0) state.downloaded = static_cast<float>(down) / static_cast<float>(downTotal);
    if (upTotal > 0) state.uploaded = static_cast<float>(up) / static_cast<float>(upTotal);
    if (down + up != state.moved) {
      state.moved = down + up;
      state.lastMove = state.now();
    }
    if (state.request.timeout > 0 && (state.now() - state.lastMove >= state.request.timeout || state.isTooSlow())) {
      state.response.error = "The request timed out";
      return 1;
    }
    return state.dropped;
  }

  static CURLcode applyTls(CURL*, void* context, void* self) {
    State& state = *static_cast<State*>(self);
    try {
      Apply(state.request.tls, state.destination().host, static_cast<SSL_CTX*>(context));
      return CURLE_OK;
    } catch (...) {
      state.response.error = ExceptionText(std::current_exception());
      return CURLE_SSL_CERTPROBLEM;
    }
  }

  // Called before a request that has a body or a secret is sent. Ends the request if it was redirected to another host.
  static int checkHost(void* self, char*, char*, int, int) {
    State& state = *static_cast<State*>(self);
    try {
      const std::string host = state.destination().host;
      if (equalNames(host, Address(state.request.address).host)) return CURL_PREREQFUNC_OK;
      state.response.error = "The request was to be sent on to another host, " + host;
    } catch (...) {
      state.response.error = ExceptionText(std::current_exception());
    }
    return CURL_PREREQFUNC_ABORT;
  }
};

namespace {

// All requests that the main loop drives.
class Transfers {
 public:
  using StatePtr = std::shared_ptr<HttpTransfer::State>;

  static Transfers& All() {
    static Transfers transfers;
    return transfers;
  }

  void Add(const StatePtr& state) {
    running.push_back(state);
    curl_multi_add_handle(library, state->handle);
    frames = Loop::Main().OnInput.Listen([this] { step(); });
    clockHold = Loop::Main().HoldClock();
  }

  // A request that is dropped in a callback of curl is only marked here. step() removes it later, because curl allows
  // no changes during its callbacks.
  void Drop(const StatePtr& state) {
    state->dropped = true;
    if (!stepping) remove(state);
  }

 private:
  Transfers() : library(curl_multi_init()) {
    // Two requests never share a connection at the same time.
    curl_multi_setopt(library, CURLMOPT_PIPELINING, CURLPIPE_NOTHING);
    // Limits the connections to each server, so further requests have to wait. Each connection takes a file descriptor,
    // of which a process can have some hundred.
    curl_multi_setopt(library, CURLMOPT_MAX_HOST_CONNECTIONS, mostToOneServer);
  }
  ~Transfers() {
    for (const StatePtr& state : running) curl_multi_remove_handle(library, state->handle);
    curl_multi_cleanup(library);
  }

  void step() {
    stepping = true;
    int count = 0;
    int ready = 0;
    // Continues while more data is ready, but not for long, so that a fast server can't use up the frame.
    const double end = steadySeconds() + 0.002;
    do {
      curl_multi_perform(library, &count);
      curl_multi_poll(library, nullptr, 0, 0, &ready);
    } while (ready > 0 && steadySeconds() < end);
    stepping = false;

    while (const CURLMsg* message = curl_multi_info_read(library, &count)) {
      if (message->msg != CURLMSG_DONE) continue;
      const CURLcode result = message->data.result;
      const auto ended =
          std::ranges::find(running, message->easy_handle, [](const StatePtr& state) { return state->handle; });
      const StatePtr state = *ended;
      remove(state);
      state->finish(result);
    }
    const auto isDropped = [](const StatePtr& state) { return state->dropped; };
    for (auto dropped = running.begin(); (dropped = std::ranges::find_if(running, isDropped)) != running.end();)
      remove(*dropped);
    for (const StatePtr& state : running)
      if (state->isUnheard()) sendAnew(*state);
  }

  // Sends the request again, on a new connection. The old connection was silent, and isn't used again.
  void sendAnew(HttpTransfer::State& state) {
    curl_easy_setopt(state.handle, CURLOPT_FORBID_REUSE, 1L);
    curl_multi_remove_handle(library, state.handle);
    curl_easy_setopt(state.handle, CURLOPT_FRESH_CONNECT, 1L);
    curl_multi_add_handle(library, state.handle);
  }

  void remove(StatePtr state) {
    if (std::erase(running, state) > 0) curl_multi_remove_handle(library, state->handle);
    if (running.empty()) frames = clockHold = nullptr;
  }

  CURLM* library;
  std::vector<StatePtr> running;
  // While requests are running, these call step() in each frame, and keep a simulated clock from jumping ahead.
  Subscription frames, clockHold;
  bool stepping = false;
};

}  // namespace

HttpTransfer::HttpTransfer(HttpRequest request)
    : state(std::make_shared<State>(std::move(request), [] { return Clock::Main().RealTime(); })) {
  Transfers::All().Add(state);
}

HttpTransfer::~HttpTransfer() {
  if (state && !state->done) Transfers::All().Drop(state);
}

HttpTransfer::HttpTransfer(HttpTransfer&&) noexcept = default;

HttpTransfer& HttpTransfer::operator=(HttpTransfer&& other) noexcept {
  std::swap(state, other.state);
  return *this;
}

bool HttpTransfer::Done() const { return state->done; }

Until HttpTransfer::Finished() const {
  return {[state = state] { return state->done; }};
}

const HttpResponse& HttpTransfer::Response() const { return state->response; }

float HttpTransfer::UploadProgress() const { return state->uploaded; }

float HttpTransfer::DownloadProgress() const { return state->downloaded; }

HttpResponse FetchBlocking(HttpRequest request) {
  HttpTransfer::State state(std::move(request), &steadySeconds);
  state.finish(curl_easy_perform(state.handle));
  return std::move(state.response);
}

}  // namespace platform
