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

// A list of headers that keeps their order. Names are compared without regard to letter case.
class HttpHeaders {
 public:
  HttpHeaders() = default;
  HttpHeaders(std::initializer_list<std::pair<std::string, std::string>> headers);

  // Adds a header, or replaces the one with this name. Throws std::invalid_argument for a line break.
  void Set(std::string name, std::string value);
  // Returns the value of a header, or nullptr.
  const std::string* Find(std::string_view name) const;

  auto begin() const { return headers.begin(); }
  auto end() const { return headers.end(); }

 private:
  std::vector<std::pair<std::string, std::string>> headers;
};

// The fields of a form, encoded as the body of a request.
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
  // An http or https address. Characters that it can't contain, such as blanks, are escaped when the request is sent.
  std::string address;
  // Without a "Content-Type" here, a body is sent as "application/octet-stream".
  HttpHeaders headers;
  std::string body;
  // Whether only the host in `address` may get the headers. If so, or if the request has a body, it fails when it is
  // redirected to another host.
  bool secret = false;
  // Whether the request changes nothing on the server, however often it is carried out. Only such a request may reuse a
  // connection, which saves a handshake, and is sent again if that connection has broken in the meantime.
  bool onlyReads = false;
  // The request fails if no data moves in either direction for this many seconds. Without `onData`, it also fails if it
  // takes more than four times as long in total, plus a second for each 16 KB. With 0, only connecting has a limit, of
  // five minutes.
  double timeout = 0;
  // The limit in bytes for an answer that is collected in the response, because a server could send data without end.
  // Parsing more than this as JSON would hold up a frame, and can take more than ten times as much memory.
  std::size_t longestAnswer = std::size_t{4} << 20;
  TlsSettings tls;

  // Called with the announced length of the answer's body before its first byte: 0 when there is none, -1 when it isn't
  // known. False ends the request.
  std::function<bool(std::int64_t length)> onLength;
  // Called with each piece of the body, which is then not collected in the response. False ends the request.
  std::function<bool(std::string_view bytes)> onData;
};

struct HttpResponse {
  // The status code of the answer, such as 200 or 404; 0 if the server didn't answer.
  int status = 0;
  // A header that came several times has its values joined by commas.
  HttpHeaders headers;
  std::string body;
  // Whether a server may have got the request, or a part of it.
  bool sent = false;
  // Why the answer isn't complete: no connection, an untrusted certificate, a time-out, an answer that was cut off, or
  // one of the request's functions that returned false. Empty for a complete answer of any status.
  std::string error;
};

// A request in progress. The main loop drives it, so the request's callbacks are called on that loop, and no frame
// waits for it. Unless `onlyReads` is set, a request is never sent twice: if the connection breaks, the server may have
// carried it out, and only the caller knows what to do then.
//
//   HttpTransfer transfer({.address = address, .timeout = 30});
//   co_yield transfer.Finished();
//   if (transfer.Response().error.empty()) use(transfer.Response().body);
class HttpTransfer {
 public:
  explicit HttpTransfer(HttpRequest request);
  // Cancels the request, however far it is. The request's callbacks aren't called any more.
  ~HttpTransfer();
  HttpTransfer(HttpTransfer&&) noexcept;
  HttpTransfer& operator=(HttpTransfer&&) noexcept;

  bool Done() const;
  Until Finished() const;
  // The part of the answer that has arrived so far. It is complete once Done() returns true.
  const HttpResponse& Response() const;

  // From 0 to 1. If the length of a body is unknown, its progress stays at 0 until all of it has arrived.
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
