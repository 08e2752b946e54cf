/*
 * Decodes text frames with DecodePlatformFrame and passes typed messages through
 * TypedMessageDispatcher, checking what comes out. One table of type names and JSON bodies feeds
 * two tests: the first encodes each decoded message again and compares the text, the second
 * damages the same frames at random places. The other tests cover unknown types and incomplete
 * entries, the choice of the other party in a chat line, and which handlers run in what order.
 */
#include "client/online/sockets/platform_messages.h"

#include <random>

#include "client/online/platform_client_test.h"
#include "client/online/sockets/typed_message_dispatcher.h"

namespace client::online {
namespace {

using PlatformMessagesTest = PlatformClientTest;

// Members stand in the order in which the encoder writes them, because the round trip compares
// text and not parsed values. The same holds for the other bodies.
const std::string entryBody = R"({"accountId":"a1","username":"Ada+1001","created":1700000000000,"online":true,)"
                              R"("statuses":[{"client":"kavon","status":"Menus"}],"clientActivity":true})";
const std::string invitationBody = R"({"from":"a1","fromUsername":"A","to":"b1","toUsername":"B","created":2})";
const std::string blockBody = R"({"accountId":"a1","username":"A","created":3})";
const std::string invitationsBody = R"({"from":[)" + invitationBody + R"(],"to":[]})";
const std::pair<std::string, std::string> incomingBodies[] = {
    {"AccountNotFound", R"({"username":"x"})"},
    {"AccountOffline", R"({"id":"a1"})"},
    {"Authenticated", R"({"accountID":"a1","username":"A"})"},
    {"BlockedAccountEntry", blockBody},
    {"BlockedAccounts", R"({"blocks":[)" + blockBody + "]}"},
    {"BlockedRemoval", R"({"blockId":"a1"})"},
    {"ChatReceived", R"({"from":"a1","fromUsername":"A","to":"b1","toUsername":"B","msg":"hi","ts":4})"},
    {"InvitationEntry", invitationBody},
    {"InvitationRemoval", R"({"to":"b1","from":"a1"})"},
    {"Invitations", invitationsBody},
    {"Pong", R"({"time":5})"},
    {"Profile", R"({"roster":[)" + entryBody + R"(],"invitations":)" + invitationsBody + R"(,"blocks":[)" + blockBody +
                    R"(],"maxRosterLimit":6})"},
    {"Roster", R"({"entries":[)" + entryBody + "]}"},
    {"RosterEntry", entryBody},
    {"RosterRemoval", R"({"accountId":"a1"})"},
    {"ServerError", R"({"msg":"no"})"}};

std::string frameOf(const std::string& type, const std::string& body) {
  return R"({"c":")" + type + R"(","v":)" + body + "}";
}

TEST_F(PlatformMessagesTest, NoMemberOfAnIncomingFrameIsLost) {
  for (const auto& [type, body] : incomingBodies) {
    const auto message = DecodePlatformFrame(frameOf(type, body));
    ASSERT_TRUE(message) << type;
    // The type is written back from the reflected class name, so this also fails if a frame is
    // decoded into the wrong class.
    EXPECT_EQ(frameOf(std::string(message->Class().name), JSON::ToJSON(Value(message))), frameOf(type, body));
  }
}

TEST_F(PlatformMessagesTest, WhatIsUnknownOrMissingDoesNoHarm) {
  // The lookup is case-sensitive, so "roster" isn't "Roster". A type that can't come in gives null
  // and no exception.
  for (const char* type : {"roster", "SocketDisconnected", "GetProfile"})
    EXPECT_FALSE(DecodePlatformFrame(frameOf(type, "{}"))) << type;

  // Here "v" comes before "c", so the decoder can't count on knowing the type before it meets the
  // body. The number 7 in the list must still leave an entry, or the indexes below would shift.
  const auto roster = std::dynamic_pointer_cast<incoming::Roster>(
      DecodePlatformFrame(R"({"v":{"new":1,"entries":[7,{"username":"Ada+1001"},{"username":"Al"}]},"c":"Roster"})"));
  ASSERT_EQ(roster->friends.size(), 3);
  // The screen name ends before the plus sign; a username without one is shown whole.
  EXPECT_EQ(roster->friends[1].ScreenName(), "Ada");
  EXPECT_EQ(roster->friends[2].ScreenName(), "Al");
}

TEST_F(PlatformMessagesTest, ADamagedFrameIsReadOrRefused) {
  // The default seed gives the same numbers in each run, so a failure comes back when the same
  // build runs again.
  std::mt19937 dice;
  int read = 0;
  int refused = 0;
  for (int round = 0; round < 200; ++round) {
    for (const auto& [type, body] : incomingBodies) {
      std::string frame = frameOf(type, body);
      const std::string_view pieces[] = {"",     "null", "[", "{}", "\"", "1e999", "-", "99999999999999999999",
                                         "\xff", ","};
      // The position is always within the frame, so replace can't throw. It removes up to five
      // characters, and with an empty piece it may change nothing at all.
      frame.replace(dice() % frame.size(), dice() % 6, pieces[dice() % std::size(pieces)]);
      try {
        // A frame that decodes to null counts as neither read nor refused. Exceptions other than
        // JsonError aren't caught and fail the test.
        read += DecodePlatformFrame(frame) != nullptr;
      } catch (const JsonError&) {
        ++refused;
      }
    }
  }
  // There are 200 rounds of 16 frames, 3200 in all, so these bounds only show that both outcomes
  // really occur.
  EXPECT_GT(read, 100);
  EXPECT_GT(refused, 100);
}

TEST_F(PlatformMessagesTest, TheOtherSideOfAChatIsWhoeverTheUserIsNot) {
  incoming::ChatReceived line;
  line.from = bobID;
  line.fromUsername = "Bob";
  line.to = adaID;
  line.toUsername = "Ada";
  // The message stays the same; the answer depends on who is signed in when it is asked.
  SignIn(bobID);
  EXPECT_EQ(line.GetOtherUserID() + line.GetOtherUsername(), adaID + "Ada");
  SignIn(adaID);
  EXPECT_EQ(line.GetOtherUserID() + line.GetOtherUsername(), bobID + "Bob");
}

TEST_F(PlatformMessagesTest, HandlersOfTheVeryClassRunInOrderPastOneThatThrowsUntilOneDestroysTheDispatcher) {
  auto dispatcher = std::make_unique<TypedMessageDispatcher>();
  const auto add = [&](std::function<void()> handler) {
    return dispatcher->AddHandler<incoming::Roster>([handler](const auto&) { handler(); });
  };
  // The subscriptions outlive the dispatcher, which the fifth handler destroys in the middle of
  // Dispatch. A handler for the base class isn't called for a Roster, and the exception of the
  // third one is logged without stopping the second note.
  const Subscription handlers[] = {dispatcher->AddHandler<TypedMessage>([&](const auto&) { notes.push_back("base"); }),
                                   add(Note("first")),
                                   add([] { throw std::runtime_error("broken"); }),
                                   add(Note("second")),
                                   add([&] { dispatcher = nullptr; }),
                                   add(Note("too late"))};
  dispatcher->Dispatch(incoming::Roster());
  EXPECT_THAT(notes, ElementsAre("first", "second"));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("broken")));
}

}  // namespace
}  // namespace client::online
