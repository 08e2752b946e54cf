/*
 * Plays hosted matches through a minimal client, and checks reconnecting, refused answers, turn
 * notices, resigning, time limits, failed joins and chat. A test starts a game with Start, joins
 * with Enter, and then alternates between Answer, which sends a frame, and Read, which takes in
 * what came back. The client builds its own copy of the table from the frames alone, so that it
 * can be compared with the one in the host's rules.
 */
#include <fmt/format.h>

#include <map>

#include "app/standin_fixture.h"
#include "engine/pickers/answer_check.h"
#include "foundation/json/json.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/mirror.h"
#include "platform/net/address.h"

namespace standin {
namespace {

using TargetResponses = std::vector<std::shared_ptr<TargetResponse>>;

// CheckAnswer tells of a bad answer by throwing invalid_argument; other exceptions pass through
// and fail the test.
bool fits(const SelectionMessage& question, const Value& answer) try {
  engine::CheckAnswer(question, answer);
  return true;
} catch (const std::invalid_argument&) {
  return false;
}

class HostedMatchTest : public StandInTest {
 protected:
  // The least that a client does: it puts the frames in order, and builds the table from them.
  struct Client {
    const Account& account;
    std::string playerSession;
    PeerPtr peer;
    std::size_t read = 0;
    // The counter of the next frame to take in. It outlives a fast reconnection, so that frames
    // that come twice are skipped.
    int next = 0;
    int counter = 0;
    // Frames by counter, since one may come before its predecessors: with 5 and 7 here and next at
    // 5, Read takes 5 and stops at 6.
    std::map<int, std::string> early;
    game::Mirror mirror;
    engine::SelectionPtr question;
  };

  HostedGame& Start(std::string matchType, int computers = 0) {
    hosted = &service.games.Start(
        {.players = {{&ada, {{"Faction", "OstrelBryx"}}}, {&bob, {{"Faction", "SkerraDynasties"}}}},
         .computers = computers,
         .matchType = std::move(matchType)});
    return *hosted;
  }

  std::string JoinFrame(const Account& account, const std::string& playerSession, bool fast) {
    return Envelope("ReJoinGameSession", json::object{{"gameSessionID", hosted->SessionID()},
                                                      {"playerSessionID", playerSession},
                                                      {"token", account.Token()},
                                                      {"fastReconnect", fast}});
  }

  void Connect(Client& client, bool fast) {
    client.peer = service.network.Visit(Line::Match);
    // The new peer has a list of frames of its own, so reading starts at 0 again, while next and
    // counter go on.
    client.read = 0;
    client.peer->Say(JoinFrame(client.account, client.playerSession, fast));
  }

  std::unique_ptr<Client> Enter(const Account& account) {
    auto client =
        std::make_unique<Client>(account, TextIn(json::parse(hosted->PlayerSession(account)), "PlayerSessionId"));
    Connect(*client, false);
    Read(*client);
    return client;
  }

  static void Read(Client& client) {
    const std::vector<std::string> frames = client.peer->Heard();
    for (; client.read < frames.size(); ++client.read) {
      const std::string& frame = frames[client.read];
      // Frames that start with 9, such as the 92000000 of a duplicate connection, are outside the
      // count and get no acknowledgement.
      if (frame.starts_with('9')) continue;
      client.peer->Say(Envelope("AckMsg", json::object{{"counter", frame.substr(0, 8)}}));
      // The first eight characters are the counter and the rest is the message: 00000012{...} is
      // stored under 12.
      client.early[std::stoi(frame.substr(0, 8))] = frame.substr(8);
    }
    for (; client.early.contains(client.next); ++client.next) {
      const auto message = JSON::Parse<engine::MessagePtr>(client.early[client.next]);
      const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
      // Messages other than sequence messages use up a counter but change neither the mirror nor
      // the question.
      if (!sequence) continue;
      client.mirror.See(message);
      if (auto question = std::dynamic_pointer_cast<SelectionMessage>(sequence->msg)) client.question = question;
    }
  }

  // Passes or chooses at random, whichever the question allows. Returns the frame that it has sent.
  std::string Answer(Client& client) {
    // Taking the question out leaves it null until Read finds a new one, so a test can tell from
    // it whether the player is asked again.
    const engine::SelectionPtr question = std::exchange(client.question, nullptr);
    const auto* targets = dynamic_cast<const SelectionWithTargetsRequired*>(question.get());
    engine::PlayerEntity& player = *hosted->Rules().GetPlayerEntity(AccountID(client.account.id));
    Value answer;
    // The empty answer is checked first, then up to 100 random ones. Where the question takes
    // targets, about three tries in four choose none, which passes if that is allowed. If nothing
    // fits, the last try is sent all the same.
    for (int attempt = 0; attempt < 100 && !fits(*question, answer); ++attempt) {
      answer = targets && entropy::Next() % 4 > 0
                   ? Value(std::make_shared<SelectionWithTargets>(*targets, EntityID(), TargetResponses()))
                   : player.DetermineDefaultRandomChoice(*question);
    }
    const std::string frame = fmt::format("{:08}{}", ++client.counter, JSON::ToJSON(answer));
    client.peer->Say(frame);
    return frame;
  }

  void Rest() {
    // One frame runs even if the game is already at rest, so that the last answer can take effect
    // before the wait.
    loop->RunFrame();
    ASSERT_TRUE(Wait([&] { return hosted->AtRest(); }, 200));
  }
  const Account& Asked() { return hosted->IsAsked(ada) ? ada : bob; }

  HostedGame* hosted = nullptr;
};

// Forty questions in a cycle of four: at 1, 5, 9 and so on the same client comes back fast and
// must get the frames it missed; at 3, 7, 11 and so on a new client has to build the table from
// nothing.
TEST_F(HostedMatchTest, WhoeverComesBackAtAnyQuestionGetsTheTableAsItIs) {
  Start("Casual", 1).PlayFor(bob);
  std::unique_ptr<Client> client = Enter(ada);
  for (int question = 0; question < 40; ++question) {
    Rest();
    if (question % 4 == 1) {
      client->peer->Leave();  // without reading what the last answer has brought
      Connect(*client, /*fast=*/true);
    } else if (question % 4 == 3) {
      client->peer->Leave();
      client = Enter(ada);
    }
    Read(*client);
    ASSERT_TRUE(client->mirror.Shows(*hosted->Rules().playmat)) << question;
    ASSERT_TRUE(client->question) << question;
    const std::string frame = Answer(*client);
    const int asked = hosted->Rules().questionCount;
    // The same frame again has a counter that was already used, so no further question may come of
    // it.
    client->peer->Say(frame);
    EXPECT_EQ(hosted->Rules().questionCount, asked);
  }
  EXPECT_GE(hosted->Rules().playmat->OnTurn(), 3);
}

TEST_F(HostedMatchTest, AnAnswerThatWasNotOfferedIsRefused) {
  Start("Live");
  const auto client = Enter(Asked());
  // The counter is that of the open question, so it is the selection 99 that gets the answer
  // refused.
  client->peer->Say(fmt::format(R"(00000001{{"name":"GameCustomChoice","value":{{"selection":99,"counter":{}}}}})",
                                client->question->counter));
  EXPECT_THAT(service.network.TakeComplaints(), SizeIs(1));
  EXPECT_TRUE(hosted->Rules().HasPendingResponse(client->question->counter));
}

TEST_F(HostedMatchTest, AnAbsentPlayerIsCalledToTheTurnAlsoAfterANewLoop) {
  Start("Casual");
  const Account& first = Asked();
  const Account& second = &first == &ada ? bob : ada;
  Enter(second)->peer->Say(Envelope("LeaveWithoutResigningSession", json::object()));
  NewLoop();

  // Runs until an answer brings the first player no new question, which means that the turn has
  // gone to the other.
  for (const auto client = Enter(first); client->question; Read(*client)) Answer(*client);
  ASSERT_THAT(service.notifications.Pending(second), SizeIs(1));
  EXPECT_THAT(service.notifications.Pending(second)[0].payload, HasSubstr("PBMTurnReady"));
  EXPECT_EQ(TextIn(json::parse(Call("/game/v1/getgames", &second).body).at(0), "activePlayer"), second.id);

  const std::string session =
      TextIn(json::parse(Call("/game/v1/playturn?gameID=" + hosted->plan.id, &second).body), "GameSessionId");
  EXPECT_EQ(Call("/game/v1/createplayersession?gameSessionID=" + EscapeForQuery(session), &second).status, 200);
  EXPECT_TRUE(Enter(second)->question);
  EXPECT_THAT(service.notifications.Pending(second), IsEmpty());
}

TEST_F(HostedMatchTest, TheComputerTakesOverForWhoResignsAndTheOtherGetsTheResults) {
  Start("Casual");
  Call("/game/v1/resignfromgame?gameID=" + hosted->plan.id, &bob);
  EXPECT_EQ(Call("/game/v1/isplayerstillactiveingame?gameID=" + hosted->plan.id, &bob).status, 404);
  EXPECT_EQ(Call("/game/v1/isplayerstillactiveingame?gameID=" + hosted->plan.id, &ada).status, 200);
  EXPECT_THAT(service.notifications.Pending(ada).at(0).payload, HasSubstr("PBMGameResigned"));

  hosted->PlayFor(ada);
  ASSERT_TRUE(Wait([&] { return hosted->IsOver(); }, 3000));
  // A single notice is left: the results have replaced the one about Bob's resignation.
  ASSERT_THAT(service.notifications.Pending(ada), SizeIs(1));
  EXPECT_THAT(service.notifications.Pending(ada)[0].payload, testing::StartsWith(R"({"name":"GameResults")"));
  EXPECT_EQ(TextIn(json::parse(Call("/game/v1/getgames", &ada).body).at(0), "gameResults"), hosted->Results());
  Call("/game/v1/resignfromgame?gameID=" + hosted->plan.id, &ada);
  EXPECT_EQ(Call("/game/v1/getgames", &ada).body, "[]");
}

TEST_F(HostedMatchTest, WhoLetsTheTimeRunOutLosesTheSeat) {
  Start("Live");
  const Account& idle = Asked();
  // The status tells the states apart: 201 before the player has joined, 200 once connected, 404
  // after the seat is lost.
  EXPECT_EQ(Call("/game/v1/checkforreconnectablelivegame", &idle).status, 201);
  const auto client = Enter(idle);
  EXPECT_THAT(client->peer->Heard("DisplayTimer"), SizeIs(1));
  EXPECT_EQ(Call("/game/v1/checkforreconnectablelivegame", &idle).status, 200);

  Clock::Main().Advance(306);
  loop->RunFrame();
  EXPECT_THAT(client->peer->Heard("IdleResignFromGame"), testing::Not(IsEmpty()));
  EXPECT_EQ(Call("/game/v1/checkforreconnectablelivegame", &idle).status, 404);
}

TEST_F(HostedMatchTest, JoiningFailsWithTheWordsThatClientsKnow) {
  Start("Live");
  const auto first = Enter(ada);
  const auto second = Enter(ada);
  EXPECT_THAT(first->peer->Heard("Duplicate connection"), ElementsAre(testing::StartsWith("92000000")));

  second->peer->Leave();
  // Long enough after leaving for the fast return to be refused.
  Clock::Main().Advance(31);
  loop->RunFrame();
  Connect(*second, /*fast=*/true);
  EXPECT_THAT(second->peer->Heard(), ElementsAre(HasSubstr("Fast Reconnect Window Closed")));

  // Bob's own token with Ada's player session: the two must belong together.
  Client thief{bob, second->playerSession};
  Connect(thief, /*fast=*/false);
  EXPECT_THAT(thief.peer->Heard(), ElementsAre(HasSubstr("JoinGameError")));
}

TEST_F(HostedMatchTest, ALostFrameComesAgainAndChatReachesAll) {
  Start("Live");
  const auto other = Enter(bob);
  const auto caller = Dial("/Kavon");
  service.network.Fail({.fault = Fault::Drop, .line = Line::Match, .about = "GameChatAdded"});
  caller->socket.Send(JoinFrame(ada, TextIn(json::parse(hosted->PlayerSession(ada)), "PlayerSessionId"), false));
  caller->socket.Send(R"({"name":"AddGameChat","value":{"message":{"message":"hi","timestamp":-1}}})");
  ASSERT_TRUE(Wait([&] { return service.network.Struck() == 1; }));
  EXPECT_THAT(other->peer->Heard("GameChatAdded"), ElementsAre(HasSubstr(ada.id)));

  // This caller acknowledges nothing, so the dropped frame is due again once the clock has moved
  // on.
  Clock::Main().Advance(2);
  EXPECT_TRUE(Wait([&] { return testing::Value(caller->frames, testing::Contains(HasSubstr("GameChatAdded"))); }));
}

}  // namespace
}  // namespace standin
