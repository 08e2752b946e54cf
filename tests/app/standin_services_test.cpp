/*
 * Sends the service requests and frames and checks the answers: accounts and tokens, notices,
 * scores, challenges, friends, the lobby, faults on the network and encryption. The tests work
 * from both ends, since they call over HTTP and sockets as clients do and also read or change the
 * service's state directly. Ada and Bob come from the fixture, so further accounts are numbered
 * from 1003, and complaints that a test provokes have to be taken before it ends.
 */
#include <fmt/format.h>

#include "app/standin_fixture.h"

namespace standin {
namespace {

// Frames on the platform line hold their kind in c and their content in v, in place of the name
// and value that match and lobby frames use.
std::string platformFrame(std::string_view kind, const json::object& body = {}) {
  return json::serialize(json::object{{"c", kind}, {"v", body}});
}

TEST_F(StandInTest, ARegisteredAccountSignsInWithItsPasswordOnly) {
  const std::string registration = R"({"username":"eve+1@example.org","password":"Pass w0rd","ScreenName":"Evelyn"})";
  const HttpResponse created = Call("/account/v2/createaccount?format=json", nullptr, "POST", registration);
  EXPECT_EQ(Call("/account/v2/createaccount", nullptr, "POST", registration).status, 400);

  const auto signIn = [&](const std::string& password) {
    // A form body: %2B and %40 stand for the + and @ of the user name, and the + in Pass+w0rd for
    // a space, so that one is the registered password.
    return Call("/account/v2/userpassauth", nullptr, "POST", "username=eve%2B1%40example.org&password=" + password);
  };
  EXPECT_EQ(signIn("Pass+w0rd").body, created.body);
  EXPECT_EQ(signIn("other").status, 403);

  // The answer to the registration is the token itself, as JSON, so it goes in without quotes.
  const std::string change = R"({"old_password":"Pass w0rd","new_password":"An0therOne","token":)" + created.body + "}";
  EXPECT_EQ(Call("/account/v2/changepassword", nullptr, "POST", change).status, 200);
  EXPECT_EQ(Call("/account/v2/changepassword", nullptr, "POST", change).status, 403);
  EXPECT_EQ(signIn("An0therOne").status, 200);

  service.accounts.At("Evelyn+1003").isBanned = true;
  EXPECT_EQ(signIn("An0therOne").body, R"({"message":"Account is Banned"})");
}

TEST_F(StandInTest, OnlyATokenAsItWasSignedCounts) {
  const auto statusWith = [&](const std::string& token) {
    return Call("/notifications/v1/get", nullptr, "GET", "", {{"kvl_platform_token", token}}).status;
  };
  const std::string token = ada.Token();
  EXPECT_EQ(statusWith(token), 200);
  EXPECT_EQ(statusWith("null"), 403);

  json::value thinned = json::parse(token);
  // Still valid JSON with the old signature, but no longer the content that was signed.
  thinned.at("attributes").at("client").as_object().erase("Realm");
  EXPECT_EQ(statusWith(json::serialize(thinned)), 403);
  // The changed token alone is complained of: "null" adds nothing here, and the outdated token
  // below would fail the fixture's final check if it did.
  EXPECT_THAT(service.network.TakeComplaints(), SizeIs(1));

  ada.signature = "another";
  EXPECT_EQ(statusWith(token), 403);
}

TEST_F(StandInTest, ANoticeWaitsForItsPlayerUntilItIsAcknowledged) {
  const std::string first = service.notifications.Add(ada, R"({"name":"First"})");
  service.notifications.Add(ada, R"({"name":"Second"})");
  EXPECT_EQ(Call("/notifications/v1/get", &bob).body, "[]");

  Call("/notifications/v1/ack?notificationID=" + first, &ada);
  const json::array list = json::parse(Call("/notifications/v1/get", &ada).body).as_array();
  ASSERT_EQ(list.size(), 1u);
  EXPECT_EQ(TextIn(list[0].at("value"), "payload"), R"({"name":"Second"})");
}

TEST_F(StandInTest, PostedEventsAddUpToRanks) {
  for (int at = 0; at < 8; ++at) service.scoreboard.scores[service.accounts.Add(fmt::format("P{}", at)).id] = at * 10;
  service.scoreboard.scores[bob.id] = 5;
  for (int times = 0; times < 3; ++times)
    Call("/scoreboard/v1/scores?product=kavon&event=match&delta=13", &ada, "POST");
  // A client reports this at each sign-in.
  for (int times = 0; times < 2; ++times)
    Call("/scoreboard/v1/scores?product=kavon&event=install&delta=6", &ada, "POST");

  // Matches add up but the install counts once, so Ada has 3 * 13 + 6 = 45; counting it twice
  // would give 51 and put her above P5. The relative table keeps the overall ranks around her,
  // while the friends' table ranks its members among themselves.
  const std::pair<std::string, std::string> tables[] = {
      {"top=0&n=2", "1 P7+1010 70, 2 P6+1009 60, "},
      {"top=0&n=2&relative=" + ada.id, "3 P5+1008 50, 4 Ada+1001 45, "},
      {"top=0&n=20&friends=" + bob.id + ',' + ada.id, "1 Ada+1001 45, 2 Bob+1002 5, "},
  };
  for (const auto& [query, expected] : tables) {
    const json::value table = json::parse(Call("/scoreboard/v1/kavon/scores?" + query).body);
    std::string rows;
    for (const json::value& row : table.at("scores").as_array())
      rows += fmt::format("{} {} {}, ", NumberIn(row, "rank"), TextIn(row, "screenname"), NumberIn(row, "score"));
    EXPECT_EQ(rows, expected);
  }
}

TEST_F(StandInTest, ProgressInChallengesAddsUp) {
  // Key 7 is reported with 3 and then 4 and must come back as 7, while the level stays at 2 and is
  // not added up.
  const auto report = [](int value) {
    return fmt::format(R"({{"name":"SyncChallenges","value":{{"progress":[{{"key":7,"value":{}}}],"level":2}}}})",
                       value);
  };
  EXPECT_EQ(Call("/challenges/v1/progress", &ada).status, 204);
  for (const int delta : {3, 4}) Call("/challenges/v1/progress", &ada, "POST", report(delta));
  EXPECT_EQ(Call("/challenges/v1/progress", &ada).body, report(7));
}

TEST_F(StandInTest, TwoBecomeFriendsTalkAndPart) {
  const PeerPtr one = service.Visit(Line::Platform, ada);
  PeerPtr other = service.Visit(Line::Platform, bob);
  one->Say(platformFrame("CreateInvitation", {{"username", "Nobody+1234"}}));
  EXPECT_THAT(one->Heard("AccountNotFound"), SizeIs(1));

  one->Say(platformFrame("CreateInvitation", {{"username", "Bob+1002"}}));
  other->Say(platformFrame("GetProfile"));
  const json::value invitations = json::parse(other->Heard("Profile").at(0)).at("v").at("invitations");
  EXPECT_EQ(TextIn(invitations.at("from").at(0), "fromUsername"), "Ada+1001");
  EXPECT_TRUE(invitations.at("to").as_array().empty());

  other->Say(platformFrame("AcceptInvitation", {{"accountId", ada.id}}));
  EXPECT_FALSE(service.social.HasInvited(ada, bob));
  one->Say(platformFrame("Chat", {{"to", bob.id}, {"msg", "hi"}}));
  EXPECT_THAT(other->Heard("ChatReceived"), ElementsAre(HasSubstr(R"("msg":"hi")")));

  other->Leave();
  // Bob's state reaches Ada twice, first when they become friends and then when he leaves.
  EXPECT_THAT(one->Heard("RosterEntry"), ElementsAre(HasSubstr(R"("online":true)"), HasSubstr(R"("online":false)")));

  // This peer starts with nothing heard, so the empty ChatReceived below shows that the blocked
  // message was held back, whatever the first peer got.
  other = service.Visit(Line::Platform, bob);
  other->Say(platformFrame("Block", {{"username", "Ada+1001"}}));
  one->Say(platformFrame("Chat", {{"to", bob.id}, {"msg", "hello?"}}));
  one->Say(platformFrame("CreateInvitationByAccountID", {{"acctID", bob.id}}));
  EXPECT_THAT(one->Heard("RosterRemoval"), SizeIs(1));
  EXPECT_THAT(other->Heard("ChatReceived"), IsEmpty());
  EXPECT_FALSE(service.social.HasInvited(ada, bob));
}

TEST_F(StandInTest, WhatNoClientShouldSendIsComplainedOf) {
  const PeerPtr visitor = service.Visit(Line::Platform, ada);
  // The key must be accountId, so this one with a capital D leaves it missing.
  visitor->Say(platformFrame("AcceptInvitation", {{"accountID", bob.id}}));
  visitor->Say("{");
  service.network.Visit(Line::Lobby)->Say(Envelope("GetLobbyGames", json::object()));
  Call("/account/v2/userpassauth");
  // In order: the wrong key, the broken JSON, a lobby request before registering, and a GET where
  // the sign-in takes a POST.
  EXPECT_THAT(service.network.TakeComplaints(), ElementsAre(HasSubstr("\"accountId\" must be there"), testing::_,
                                                            HasSubstr("register first"), HasSubstr("another method")));
}

// ---- The lobby

TEST_F(StandInTest, AFullGameStartsForItsPlayersAndLeavesTheListForOthers) {
  const PeerPtr creator = service.Visit(Line::Lobby, ada);
  const PeerPtr onlooker = service.Visit(Line::Lobby, service.accounts.Add("Eve"));
  creator->Say(R"({"name":"CreateLobbyGame","value":{"name":"Ada's Game","numberOfAIPlayers":1,"numberOfPlayers":2,)"
               R"("matchType":"Casual","password":"x","playerOptions":{"Faction":"OstrelBryx"},)"
               R"("options":{"ChosenMap":"Winter","AIPlayerMetadata.0":"2;;1;0;;0;EF"}}})");
  EXPECT_THAT(creator->Heard("LobbyGameAdded"), ElementsAre(HasSubstr(R"("AlreadyInGame":true)")));
  EXPECT_THAT(onlooker->Heard("LobbyGameAdded"), ElementsAre(HasSubstr(R"("AlreadyInGame":false,"HasPassword":true)")));

  const std::string id = service.lobby.Open().at(0).plan.id;
  // A seat is still free, so this must not start the game: the joins below still find it open.
  creator->Say(Envelope("StartLobbyGameEarly", json::object{{"gameID", id}}));
  // Join returns an error key, or an empty string on success. The third call fills the last of the
  // two player seats and starts the game, so the fourth finds it full.
  EXPECT_EQ(service.lobby.Join(id, {&bob}, "y"), "lobby.join.wrongpassword");
  EXPECT_EQ(service.lobby.Join(id, {&bob, {{"Faction", "OstrelBryx"}}}, "x"), "lobby.join.factiontaken");
  EXPECT_EQ(service.lobby.Join(id, {&bob, {{"Faction", "Wendrik"}}}, "x"), "");
  EXPECT_EQ(service.lobby.Join(id, {&service.accounts.At("eve@example.org")}, "x"), "lobby.join.full");

  EXPECT_THAT(creator->Heard("LobbyGameStarted"), ElementsAre(HasSubstr(R"({"Key":"ChosenMap","Value":"Winter"})")));
  EXPECT_THAT(creator->Heard("LobbyGameRemoved"), IsEmpty());
  EXPECT_THAT(onlooker->Heard("LobbyGameRemoved"), SizeIs(1));
  // Bob has no lobby connection here, so a notice has to tell him.
  EXPECT_THAT(service.notifications.Pending(bob).at(0).payload, HasSubstr("PBMMatchFound"));
  EXPECT_THAT(service.games.Find(id)->Summary(),
              testing::AllOf(HasSubstr("OstrelBryx"), HasSubstr("Wendrik"), HasSubstr("FenlowAlliance")));
}

TEST_F(StandInTest, WhoLosesTheLobbyLeavesItsLiveGamesOnly) {
  const PeerPtr creator = service.Visit(Line::Lobby, ada);
  const PeerPtr onlooker = service.Visit(Line::Lobby, bob);
  const std::string live = service.lobby.Create({{.players = {{&ada}}}});
  const std::string casual = service.lobby.Create({{.players = {{&ada}}, .matchType = "Casual"}});
  creator->Leave();
  service.lobby.Step();
  EXPECT_THAT(onlooker->Heard("LobbyGameRemoved"), IsEmpty()) << "it may come back";
  Clock::Main().Advance(31);
  service.lobby.Step();
  EXPECT_THAT(onlooker->Heard("LobbyGameRemoved"), ElementsAre(HasSubstr(live)));
  ASSERT_EQ(service.lobby.Open().size(), 1u);
  EXPECT_EQ(service.lobby.Open()[0].plan.id, casual);
}

// ---- The network

TEST_F(StandInTest, FramesFailAsTheyAreTold) {
  const std::string one = platformFrame("Pong", {{"time", 1}});
  const std::string two = platformFrame("Pong", {{"time", 2}});
  // What must come back for pings 1 and 2 when the fault strikes the first. An empty list means
  // that the connection ends instead, with close code 1006, which web sockets report when no
  // closing frame came.
  const std::pair<Fault, std::vector<std::string>> cases[] = {
      {Fault::Drop, {two}},         {Fault::Ignore, {two}},
      {Fault::Delay, {one, two}},   {Fault::Repeat, {one, one, two}},
      {Fault::Reorder, {two, one}}, {Fault::Corrupt, {one.substr(0, one.size() / 2), two}},
      {Fault::HangUp, {}},          {Fault::Refuse, {}},
  };
  for (const auto& [fault, expected] : cases) {
    SCOPED_TRACE(static_cast<int>(fault));
    // Each case has its own connection, opened before the fault is set, so that the fault strikes
    // a ping and not the connecting, and a closed socket does not spoil the next case.
    const auto caller = Dial("/social/Kavon");
    // The text :1 occurs in the frame with time 1 but not in the one with time 2, so the fault
    // passes over the second.
    service.network.Fail({.fault = fault, .line = Line::Platform, .about = ":1", .seconds = 0.2});
    const double start = Clock::Main().RealTime();
    for (const int time : {1, 2}) caller->socket.Send(platformFrame("Ping", {{"time", time}}));
    EXPECT_TRUE(
        Wait([&] { return expected.empty() ? caller->closeCode == 1006 : caller->frames.size() >= expected.size(); }));
    EXPECT_EQ(caller->frames, expected);
    if (fault == Fault::Delay) EXPECT_GE(Clock::Main().RealTime() - start, 0.2);
  }
}

TEST_F(StandInTest, RequestsFailBeforeOrAfterTheyAreCarriedOut) {
  const auto post = [&] { return Call("/scoreboard/v1/scores?product=kavon&event=match&delta=1", &ada, "POST"); };
  service.network.Fail({.fault = Fault::Refuse, .account = bob.id});
  service.network.Fail({.fault = Fault::Refuse, .about = "scores", .times = 2, .status = 429});
  EXPECT_EQ(post().status, 429);
  EXPECT_EQ(post().status, 429);
  EXPECT_THAT(service.scoreboard.scores, IsEmpty());

  // The request is carried out twice though it was sent once, so the score is 2. The count of
  // requests is 3: the two refused ones and this.
  service.network.Fail({.fault = Fault::Repeat});
  EXPECT_EQ(post().status, 200);
  EXPECT_EQ(service.scoreboard.scores[ada.id], 2);
  EXPECT_THAT(service.network.Requests("delta=1"), SizeIs(3));
}

TEST_F(StandInTest, ItGoesAwayAndComesBack) {
  const auto caller = Dial("/lobby/Kavon");
  service.network.GoAway();
  EXPECT_TRUE(Wait([&] { return caller->closeCode == 1006; }));
  EXPECT_NE(Call("/game/v1/version").error, "");
  // Dial returns as soon as the socket is no longer connecting, so a refused one comes back closed
  // and does not time out.
  EXPECT_EQ(Dial("/lobby/Kavon")->closeCode, 1006);
  service.network.ComeBack();
  EXPECT_EQ(Call("/game/v1/version").status, 200);
}

TEST_F(StandInTest, AClientThatHasEndedWithItsLoopIsOffline) {
  auto caller = Dial("/social/Kavon");
  caller->socket.Send(platformFrame("Authenticate", {{"client", "kavon"}, {"token", json::parse(ada.Token())}}));
  ASSERT_TRUE(Wait([&] { return service.social.IsOnline(ada); }));
  // The client goes without another frame on its old loop, so the service has to find out on the
  // new one.
  caller.reset();
  NewLoop();
  loop->RunFrame();
  EXPECT_FALSE(service.social.IsOnline(ada));
}

class EncryptedStandInTest : public StandInTest {
 protected:
  EncryptedStandInTest() : StandInTest({.encrypted = true}) {}
};

TEST_F(EncryptedStandInTest, ServesFilesWithRangesAndOpensSockets) {
  service.network.Serve("/main.obb", "0123456789");
  // From offset 4 to the end: six of the ten bytes, with status 206 for partial content.
  const HttpResponse rest = Call("/main.obb", nullptr, "GET", "", {{"Range", "bytes=4-"}});
  EXPECT_EQ(rest.status, 206);
  EXPECT_EQ(rest.body, "456789");
  EXPECT_EQ(Dial("/Kavon")->socket.State(), SocketState::Open);
}

}  // namespace
}  // namespace standin
