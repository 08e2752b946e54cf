/*
 * Asks a game service for its version in one request with the user's token, and passes the text of
 * a successful answer to a callback.
 */
#include "client/online/web/server_version.h"

#include <memory>

#include "client/online/account/account_provider.h"
#include "client/online/web/web_request.h"

namespace client::online {

Steps<Wait> ServerVersion::GetCurrentServerVersionThen(std::string gameURL, std::string client,
                                                       std::function<void(const std::string&)> then) {
  if (gameURL.empty()) co_return;
  const auto request = std::make_shared<KvlWebRequestCommand>(HttpRequest{
      .address = gameURL + "version?client=" + client, .headers = AccountProvider::TokenHeader(), .onlyReads = true});
  co_yield request;
  // The integer division gives 2 for 200 to 299, so an answer such as 304, which gives 3, doesn't
  // reach `then`.
  if (request->Response().Success() && request->Response().Code / 100 == 2) then(request->Response().Text());
}

}  // namespace client::online
