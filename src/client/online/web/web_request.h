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

// A failure whose exception tells the reason.
ErrorInfo FailureWith(int code, const std::string& why);

struct WebResponseData {
  // The body, also that of an error.
  std::string Data;
  // The status; 0 when no answer came, and NetworkError when the request wasn't even made.
  int Code = 0;
  HttpHeaders Headers;
  // Whether a server may have got the request.
  bool Sent = false;
  // What went wrong, on the way or with a status of 400 and above.
  std::optional<std::string> ErrorMessage;

  const std::string& Text() const { return Data; }
  bool HasHttpError() const { return Code > 399; }
  bool HasNetworkError() const { return ErrorMessage.has_value(); }
  bool Success() const { return !HasHttpError() && !HasNetworkError(); }
  // What stands between here and a service, as a firewall does, answers with a page of its own. No service does.
  bool IsPage() const {
    const std::size_t first = Data.find_first_not_of("\xEF\xBB\xBF \t\r\n");  // it may begin with the mark of UTF-8
    return first != Data.npos && Data[first] == '<';
  }
  // It may have been carried out, though nobody has said so. The two statuses are a proxy's, which got no answer
  // itself.
  bool IsOutcomeUnknown() const {
    return Sent && (Code == 502 || Code == 504 || (HasNetworkError() && !HasHttpError()));
  }
  // The service doesn't know who is asking.
  bool RefusesToken() const { return (Code == 401 || Code == 403) && !IsPage(); }
};

// One call of a web service. Frames go on while it waits, and it isn't tried again. Many a GET changes something at a
// service, so one that doesn't says so: see HttpRequest::onlyReads.
//
//   const auto call = std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = address, .onlyReads = true});
//   co_yield call;
//   if (call->Response().Success()) use(call->Response().Text());
class KvlWebRequestCommand : public IFailable {
 public:
  // The codes of Status(), beside those of the handler: a status of 400 and above, which is logged too; and no network,
  // no whole answer, or a page in place of one, where the request has the user's token or may change something.
  static constexpr int HttpError = 900951;
  static constexpr int NetworkError = 900952;
  static constexpr int DefaultTimeoutSeconds = 30;

  // The request gets the headers of ClientVersion, unless it has others of their names, and the default time-out unless
  // it has one. Without a handler, the response has the body.
  explicit KvlWebRequestCommand(HttpRequest request, std::shared_ptr<KvlDownloadHandlerFile> handler = nullptr)
      : request(std::move(request)), handler(std::move(handler)) {}

  // A 404 is an answer that the caller expects: it fails all the same, but isn't logged.
  bool Ignore404 = false;

  // Throws before the command has ended, and when it has ended by throwing.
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

// SubmitWWWPostingJSON(url, JSON::ToJSON(record), {{"kvl_platform_token", token}})
class SubmitWWWPostingJSON : public HttpPostRequest {
 public:
  SubmitWWWPostingJSON(std::string url, std::string json, HttpHeaders headers = {})
      : HttpPostRequest(std::move(url), std::move(json), "application/json", std::move(headers)) {}
};

}  // namespace client::online
