/*
 * Registers handlers that translate between the client's JSON messages and the state of a Service,
 * and callbacks for the opposite direction. A handler returns the envelopes that answer its
 * request, or an empty list where no answer is due. The callbacks onAdding, onWaiting and onFound
 * send messages to an account when the service calls them. The lambdas hold the server and the
 * service by reference, so both must live as long as these can be called.
 */
#include "support/gameserver/service.h"

#include "support/gameserver/game_server.h"
#include "support/service/plain.h"
#include "support/service/service.h"

namespace standin {
namespace {

json::value bundleOf(const char* text) {
  return json::object{{"token", ""}, {"bundle", json::object{{"en_US", text}}}};
}

json::value noticeOf(const Notifications::Notice& notice) {
  return json::object{{"notificationID", notice.id}, {"payload", notice.payload}, {"notificationType", notice.type}};
}

std::vector<std::string> releasesFor(const json::value& request) {
  constexpr const char* checksum = "second";
  const std::string locale = TextIn(request, "locale");
  const Texts held = TextsIn(request, "keyedChecksums");
  json::object releases;
  // The texts go only to a client with the locale en_US that names no checksum for "news", or a
  // different one. With "first" it gets them; with "second" the releases stay empty, though an
  // answer is still sent. The test against end() has to come before known->second is read.
  if (const auto known = held.find("news"); locale == "en_US" && (known == held.end() || known->second != checksum)) {
    const json::array texts{json::object{{"key", "Framework.Home.Title"}, {"value", "The Forest Table, Newly Laid"}}};
    releases["news"] = json::object{{"md5", checksum}, {"localizationList", texts}};
  }
  return {Envelope("AllLocalizationReleases",
                   json::object{{"locale", locale}, {"releases", releases}, {"version", checksum}})};
}

}  // namespace

void TellNews(GameServer& server) {
  server.On("GetMotd", [&server](const Account&, const json::value&) {
    // The flag is read at each request, so it can be switched while the server runs.
    if (!server.hasMessageOfTheDay) return std::vector{Envelope("NoMotdSet", json::object())};
    return std::vector{Envelope("Motd", json::object{{"messageID", 1},
                                                     {"title", bundleOf("Market Day")},
                                                     {"message", bundleOf("The traders are in the forest today.")}})};
  });
  server.On("GetAllLocalizationReleases",
            [](const Account&, const json::value& request) { return releasesFor(request); });
}

void TellOfService(GameServer& server, Service& service) {
  server.On("GetNotifications", [&service](const Account& account, const json::value&) {
    json::array list;
    for (const Notifications::Notice& notice : service.notifications.Pending(account)) list.push_back(noticeOf(notice));
    return std::vector{Envelope("NotificationsRequested", json::object{{"notificationList", list}})};
  });
  server.On("AcknowledgeNotification", [&service](const Account& account, const json::value& message) {
    service.notifications.Acknowledge(account, TextIn(message, "notificationID"));
    return std::vector<std::string>();
  });
  server.On("AcknowledgeAllNotifications", [&service](const Account& account, const json::value&) {
    service.notifications.AcknowledgeAll(account);
    return std::vector<std::string>();
  });
  service.notifications.onAdding = [&server](const Account& account, const Notifications::Notice& notice) {
    server.Send(account, Envelope("Notification", noticeOf(notice)));
  };
  server.On("GetQueuesAccountIsIn", [&service](const Account& account, const json::value&) {
    json::array list;
    // Only these three names are looked up, so an account that waits in a queue with another name
    // gets no entry for it.
    for (const char* queue : {"PBMTwoPlayer", "PBMThreePlayer", "PBMFourPlayer"})
      if (service.queues.Has(queue, account))
        list.push_back(json::object{{"name", queue}, {"options", json::object()}});
    return std::vector{Envelope("QueueList", json::object{{"queues", list}})};
  });
  server.On("LeaveSpecificQueue", [&service](const Account& account, const json::value& message) {
    const std::string queue = TextIn(message, "queueName");
    service.queues.Leave(queue, account);
    return std::vector{Envelope("SpecificQueueLeft", json::object{{"queueName", queue}})};
  });
  server.On("RequestPBMFriendMatch", [&service](const Account& account, const json::value& message) {
    std::vector<std::string> friends;
    for (const json::value& id : Member(message, "participants").as_array()) friends.emplace_back(id.as_string());
    const HostedGame& game = service.games.StartAmongFriends(
        account, friends, static_cast<int>(Member(message, "ai").as_int64()), {{"gameType", "PBM"}});
    return std::vector{Envelope("PBMMatchFound", json::object{{"gameID", game.plan.id}, {"gameName", game.plan.name}})};
  });
  server.On("DismissPBMGame", [&service](const Account& account, const json::value& message) {
    // Dismissing a match means resigning from it. An ID for which Find() returns null is passed
    // over, and neither case is answered.
    if (HostedGame* game = service.games.Find(TextIn(message, "gameID"))) game->Resign(account);
    return std::vector<std::string>();
  });
  service.queues.onWaiting = [&server](const Account& account) {
    server.Send(account, Envelope("MatchQueueEntered", json::object{{"estimatedWaitTime", 120}}));
    server.Send(account, Envelope("MatchQueuePlayerEntered", json::object{{"accountID", account.id}}));
    constexpr std::int64_t timeForTheMatch = 3'600'000;
    // Each call moves the restart by a further hour, so two waiting accounts add 7,200,000
    // milliseconds. server.restart has to be set before this runs.
    server.restart->Postpone(timeForTheMatch);
  };
  // Unlike the other callbacks, this one gets a finished message and passes it on without wrapping
  // it in an envelope.
  service.queues.onFound = [&server](const Account& account, const std::string& found) { server.Send(account, found); };
}

}  // namespace standin
