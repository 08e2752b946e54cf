/*
 * Serves the HTTP paths under /notifications/v1/ to a client that polls for its notices. Add()
 * stores a notice under the account's id, "get" lists what is stored without removing it, and
 * "ack", "ackAll" or Withdraw() take notices out. The handlers keep references to this object and
 * to the accounts, so both must outlive the network's use of them.
 */
#include "support/service/notifications.h"

#include <utility>

#include "support/service/plain.h"

namespace standin {

Notifications::Notifications(Network& network, Accounts& accounts) {
  const std::string root = "/notifications/v1/";
  network.On("GET", root + "get", [this, &accounts](const TestRequest& request) {
    json::array list;
    for (const Notice& notice : Pending(accounts.Caller(request))) {
      const json::object body{
          {"notificationID", notice.id}, {"payload", notice.payload}, {"notificationType", notice.type}};
      list.push_back(json::object{{"name", "Notification"}, {"value", body}});
    }
    return JsonAnswer(json::serialize(list));
  });
  network.On("GET", root + "ack", [this, &accounts](const TestRequest& request) {
    Acknowledge(accounts.Caller(request), Field(QueryOf(request), "notificationID"));
    return TestAnswer{};
  });
  network.On("GET", root + "ackAll", [this, &accounts](const TestRequest& request) {
    AcknowledgeAll(accounts.Caller(request));
    return TestAnswer{};
  });
  network.On("GET", root + "registerdevice", [&accounts](const TestRequest& request) {
    accounts.Caller(request);
    // The value is dropped. The call is here because Field() throws if the query has no deviceID.
    Field(QueryOf(request), "deviceID");
    return TestAnswer{};
  });
  network.On("POST", root + "submitfeedback", [](const TestRequest& request) {
    if (!request.headers.Find("X-API-Key")) throw RefusalSaying(403, "Forbidden");
    TextIn(json::parse(request.body), "text");
    return TestAnswer{};
  });
  network.On("POST", root + "customreport", [](const TestRequest& request) {
    json::parse(request.body);
    return TestAnswer{};
  });
}

std::string Notifications::Add(const Account& to, std::string payload, std::string type) {
  // This is a copy, not a reference into the list: onAdding may acknowledge or withdraw notices,
  // which moves or destroys the list's elements, and the id is still needed after it.
  const Notice added = notices[to.id].emplace_back(Notice{NewID(), std::move(payload), std::move(type)});
  if (onAdding) onAdding(to, added);
  return added.id;
}

void Notifications::Acknowledge(const Account& account, std::string_view id) {
  std::erase_if(notices[account.id], [&](const Notice& notice) { return notice.id == id; });
}

void Notifications::Withdraw(const Account& account, std::string_view about) {
  std::erase_if(notices[account.id], [&](const Notice& notice) { return notice.payload.find(about) != about.npos; });
}

}  // namespace standin
