#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "client/online/online.h"
#include "foundation/commands/failable.h"
#include "platform/net/http.h"

namespace client::online {

class KvlDownloadHandlerFile;

// Returns a failure whose exception has the text `why`.
ErrorInfo FailureWith(int code, const std::string& why);

struct WebResponseData {
  // The body, also that of an error.
  std::string Data;
  // The HTTP status; 0 if no answer came, and KvlWebRequestCommand::NetworkError if there was no network.
  int Code = 0;
  HttpHeaders Headers;
  // Whether a server may have got the request.
  bool Sent = false;
  // Describes what went wrong, or is nullopt if the request has succeeded. It is also set if the HTTP status is 400 or
  // above.
  std::optional<std::string> ErrorMessage;

  const std::string& Text() const { return Data; }
  bool HasHttpError() const { return Code > 399; }
  bool HasNetworkError() const { return ErrorMessage.has_value(); }
  bool Success() const { return !HasHttpError() && !HasNetworkError(); }
  // Returns whether the body is a web page. No service sends one, but something on the way to it may, like a firewall.
  bool IsPage() const {
    const std::size_t first = Data.find_first_not_of("\xEF\xBB\xBF \t\r\n");  // skips the UTF-8 byte order mark
    return first != Data.npos && Data[first] == '<';
  }
  // Returns whether the service may have carried out the request without confirming it. The statuses 502 and 504 come
  // from a proxy that got no answer from the service.
  bool IsOutcomeUnknown() const {
    return Sent && (Code == 502 || Code == 504 || (HasNetworkError() && !HasHttpError()));
  }
  // Returns whether the service refuses the user's token.
  bool RefusesToken() const { return (Code == 401 || Code == 403) && !IsPage(); }
};

// Sends one request to a web service, without blocking. If it fails, it isn't repeated. Set HttpRequest::onlyReads for
// a request that changes nothing at the service. This isn't the default for GET requests, because many of them do
// change something.
//
//   const auto call = std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = address, .onlyReads = true});
//   co_yield call;
//   if (call->Response().Success()) use(call->Response().Text());
class KvlWebRequestCommand : public IFailable {
 public:
  // After a failure, Status() has one of these codes, or a code of the KvlDownloadHandlerFile. HttpError means that the
  // HTTP status is 400 or above, which is also logged. NetworkError means that there was no network, or that no
  // complete response has arrived.
  //
  // Something on the way, such as a firewall, may send a web page instead of the service's response. If the request has
  // the user's token or may change something, such a page is treated as a NetworkError. Without this check, the request
  // would seem to have succeeded.
  static constexpr int HttpError = 900951;
  static constexpr int NetworkError = 900952;
  static constexpr int DefaultTimeoutSeconds = 30;

  // Adds the headers of ClientVersion that the request doesn't set itself, and the default time-out if it has none.
  // Without a handler, the body is in the response.
  explicit KvlWebRequestCommand(HttpRequest request, std::shared_ptr<KvlDownloadHandlerFile> handler = nullptr)
      : request(std::move(request)), handler(std::move(handler)) {}

  // Set this if the caller expects a 404. It is still a failure, but isn't logged.
  bool Ignore404 = false;

  // Throws if the command hasn't completed, or has ended with an exception.
  const WebResponseData& Response() const;
  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() final;
  HttpRequest prepare();
  void finish(const HttpResponse& answer);

  HttpRequest request;
  const std::shared_ptr<KvlDownloadHandlerFile> handler;
  std::optional<WebResponseData> response;
  ErrorInfo error;
};

class HttpPostRequest : public KvlWebRequestCommand {
 public:
  HttpPostRequest(std::string url, std::string body, std::string contentType, HttpHeaders headers = {});
  HttpPostRequest(std::string url, const HttpForm& form, HttpHeaders headers = {})
      : HttpPostRequest(std::move(url), form.Body(), HttpForm::ContentType, std::move(headers)) {}
};

// Posts a JSON text: SubmitWWWPostingJSON(url, JSON::ToJSON(record), {{"kvl_platform_token", token}})
class SubmitWWWPostingJSON : public HttpPostRequest {
 public:
  SubmitWWWPostingJSON(std::string url, std::string json, HttpHeaders headers = {})
      : HttpPostRequest(std::move(url), std::move(json), "application/json", std::move(headers)) {}
};

}  // namespace client::online
