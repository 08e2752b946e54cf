/*
 * Sends one HTTP request and turns its outcome into a response and an error. execute() has
 * prepare() combine the request with the client's default headers, waits for the transfer, and
 * gives the answer to finish(). That method tells transport failures, HTTP errors and unexpected
 * pages apart, and leaves `error` as it is otherwise. If there is a handler, it receives the
 * length and the bytes during the transfer.
 */
#include "client/online/web/web_request.h"

#include <stdexcept>

#include "client/online/account/account_provider.h"
#include "client/online/web/client_version.h"
#include "client/online/web/download_handler.h"
#include "foundation/commands/finder.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::online {
namespace {

// `contentType` is set last, after whatever the caller put into `headers`.
HttpRequest post(std::string url, std::string body, std::string contentType, HttpHeaders headers) {
  headers.Set("Content-Type", std::move(contentType));
  return {.method = "POST", .address = std::move(url), .headers = std::move(headers), .body = std::move(body)};
}

}  // namespace

ErrorInfo FailureWith(int code, const std::string& why) {
  return {code, std::make_exception_ptr(std::runtime_error(why))};
}

// Throws in two cases: while the command still runs, and if it ended before execute() could store
// a response.
const WebResponseData& KvlWebRequestCommand::Response() const {
  if (!Completed())
    throw std::logic_error("Checking the response state of the request is not valid before it is completed.");
  if (!response) throw std::logic_error("The request has ended without a response.");
  return *response;
}

Steps<Wait> KvlWebRequestCommand::execute() {
  // Without a network no transfer is started, but a response is still stored, so that Response()
  // works for callers that look at its code.
  if (Device::Main().Network() == Reachability::None) {
    response = {.Code = NetworkError, .ErrorMessage = "internet.not.reachable"};
    error = FailureWith(NetworkError, *response->ErrorMessage);
    co_return;
  }
  // Declared before the callbacks because onLength refers to it. It is still empty then, as the
  // transfer is built from `sent`, which contains the callbacks. It lives in the coroutine until
  // the transfer has finished.
  std::optional<HttpTransfer> transfer;
  HttpRequest sent = prepare();
  if (handler) {
    sent.onLength = [&transfer, into = handler](std::int64_t length) {
      return into->ReceiveContentLength(transfer->Response(), length);
    };
    sent.onData = [into = handler](std::string_view bytes) { return into->ReceiveData(bytes); };
  }
  transfer.emplace(std::move(sent));
  co_yield transfer->Finished();
  finish(transfer->Response());
}

// Moves the body out of `request`, so this can be called only once per command. The other fields
// are copied, because finish() still needs the address, the headers and `onlyReads`.
HttpRequest KvlWebRequestCommand::prepare() {
  HttpRequest sent{.method = request.method,
                   .address = request.address,
                   .headers = ClientVersion::Main().DefaultHeaders(),
                   .body = std::move(request.body),
                   .secret = request.headers.Find(TokenHeaderName) != nullptr,
                   .onlyReads = request.onlyReads,
                   .timeout = request.timeout > 0 ? request.timeout : DefaultTimeoutSeconds,
                   .longestAnswer = request.longestAnswer,
                   .tls = request.tls};
  // Applied after the defaults, so the request's own headers are set last.
  for (const auto& [name, value] : request.headers) sent.headers.Set(name, value);
  return sent;
}

void KvlWebRequestCommand::finish(const HttpResponse& answer) {
  response = {.Data = answer.body, .Code = answer.status, .Headers = answer.headers, .Sent = answer.sent};
  const bool isForService = request.headers.Find(TokenHeaderName);
  if (!answer.error.empty()) {
    response->ErrorMessage = answer.error;
    // If the handler has failed, its status is reported in place of the transfer's error, as it
    // tells more about the cause.
    error = handler && handler->Status().Failed() ? handler->Status() : FailureWith(NetworkError, answer.error);
    // Cuts off the query: "get?client=x" is logged as "get". Without a "?", find() returns npos,
    // and the whole address is kept.
    LogInfo("{}: {}", request.address.substr(0, request.address.find('?')), answer.error);
  } else if (response->HasHttpError()) {
    response->ErrorMessage = fmt::format("HTTP {}", answer.status);
    // The error carries the general code HttpError; the actual status is in its text and in the
    // response's `Code`.
    error = FailureWith(HttpError, fmt::format("Response code: {}, error: {}", answer.status, *response->ErrorMessage));
    auto* accounts = Finder::TryFind<AccountProvider>();
    // Reported only if this request carried a token, since a refusal of one without a token says
    // nothing about the user's sign-in.
    if (response->RefusesToken() && accounts && isForService) accounts->ReportRefusedToken();
    // The query isn't logged, because it may name a session.
    if (answer.status != 404 || !Ignore404)
      LogError("{}, {}", error.ToString(), request.address.substr(0, request.address.find('?')));
  } else if ((isForService || !request.onlyReads) && response->IsPage()) {
    // The status was no error, yet something else may have answered, such as the sign-in page of a
    // public Wi-Fi. `Code` keeps that status, so only the error and the message show the failure.
    // Reads without a token are exempt, as they may ask for a page.
    response->ErrorMessage = "A page came in place of the service's answer";
    error = FailureWith(NetworkError, *response->ErrorMessage);
    LogWarning("{}: {}", *response->ErrorMessage, request.address.substr(0, request.address.find('?')));
  }
}

HttpPostRequest::HttpPostRequest(std::string url, std::string body, std::string contentType, HttpHeaders headers)
    : KvlWebRequestCommand(post(std::move(url), std::move(body), std::move(contentType), std::move(headers))) {}

}  // namespace client::online
