#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/net/tls.h"
#include "platform/platform.h"
#include "runtime/wait.h"

namespace platform {

// Headers in their order. Their names are told apart without regard to letter case.
class HttpHeaders {
 public:
  HttpHeaders() = default;
  HttpHeaders(std::initializer_list<std::pair<std::string, std::string>> headers);

  // Takes the place of a header with this name. A line break in it throws std::invalid_argument.
  void Set(std::string name, std::string value);
  // The value, or none.
  const std::string* Find(std::string_view name) const;

  auto begin() const { return headers.begin(); }
  auto end() const { return headers.end(); }

 private:
  std::vector<std::pair<std::string, std::string>> headers;
};

// The fields of a form, as they travel in a body.
class HttpForm {
 public:
  static constexpr const char* ContentType = "application/x-www-form-urlencoded";

  void Add(std::string_view name, std::string_view value);
  const std::string& Body() const { return body; }

 private:
  std::string body;
};

struct HttpRequest {
  std::string method = "GET";
  // http or https. What an address can't hold, like a blank, is escaped on the way.
  std::string address;
  // A body needs its "Content-Type" here.
  HttpHeaders headers;
  std::string body;
  // Whether the headers are for this host alone, as every body is: such a request isn't sent on to another.
  bool secret = false;
  // Whether it changes nothing at the server, however often it is carried out. Only then it may take a connection that
  // was used before, which saves a handshake, and is sent again where that has broken meanwhile.
  bool onlyReads = false;
  // The request fails when nothing moves for so many seconds, in either direction. 0 waits forever.
  double timeout = 0;
  // In bytes, of an answer that is collected: a server could send it without end. To read more than this as JSON would
  // hold up a frame, and can take more than ten times its length.
  std::size_t longestAnswer = std::size_t{4} << 20;
  TlsSettings tls;

  // Called with the announced length of the answer's body before its first byte: 0 when there is none, -1 when it isn't
  // known. False ends the request.
  std::function<bool(std::int64_t length)> onLength;
  // Called with each piece of the body, which is then not collected in the response. False ends the request.
  std::function<bool(std::string_view bytes)> onData;
};

struct HttpResponse {
  // What the server answered, be it 200 or 404; 0 when it never did.
  int status = 0;
  // A header that came several times has its values joined by commas.
  HttpHeaders headers;
  std::string body;
  // Whether a server may have got the request, or a part of it.
  bool sent = false;
  // Why no whole answer came: no connection, an untrusted certificate, a time-out, an answer that was cut off, a false
  // from one of the request's functions. Empty for a whole answer of any status.
  std::string error;
};

// A request under way. It is stepped by the main loop, so its functions are called there and no frame waits for it. One
// that doesn't only read is never sent twice: what breaks may have been carried out, and only its sender knows what to
// do then.
//
//   HttpTransfer transfer({.address = address, .timeout = 30});
//   co_yield transfer.Finished();
//   if (transfer.Response().error.empty()) use(transfer.Response().body);
class HttpTransfer {
 public:
  explicit HttpTransfer(HttpRequest request);
  // Drops the request, wherever it is; none of its functions is called any more.
  ~HttpTransfer();
  HttpTransfer(HttpTransfer&&) noexcept;
  HttpTransfer& operator=(HttpTransfer&&) noexcept;

  bool Done() const;
  Until Finished() const;
  // What has come so far; all of it once done.
  const HttpResponse& Response() const;

  // From 0 to 1. A body of unknown length stays at 0 until it is there.
  float UploadProgress() const;
  float DownloadProgress() const;

  struct State;

 private:
  std::shared_ptr<State> state;
};

// Sends a request and waits for its end within this call, while nothing else happens: for developers' programs and
// tests.
HttpResponse FetchBlocking(HttpRequest request);

}  // namespace platform
