#include <gmock/gmock.h>

#include "client/core/scene/or_throw.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/online/presence.h"
#include "client/match/sequences/watching.h"
#include "client/shell/chat/chat_view.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/dropdown.h"
#include "runtime/clock.h"
#include "runtime/object_path.h"
#include "support/menus/hosted_match_test.h"

namespace client::menus {
namespace {

using standin::Account;
using standin::Fault;
using standin::Line;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

// Ada reads and writes on the screen. The others write at the service.
class Chat : public HostedMatchTest {
 protected:
  void EnterLobby() {
    Click("Buttons/Online");
    Await("Online Games");
  }
  // In a match with no menu open the view is found in the main scene, otherwise below "Chat" on
  // the current screen. The search runs anew on each call, so it still finds the right view after
  // a relaunch or a change of screen.
  ChatView& View() const {
    if (auto* inMatch = Scenes::Main().Find<ChatView>(); inMatch && Screen().empty()) return *inMatch;
    return OrThrow(At("Chat").Find<ChatView>());
  }
  void ClickOn(const SceneObject& object) {
    // Corners 0 and 2 lie diagonally opposite, so half their sum is the centre: (10, 20) and (30,
    // 60) give (20, 40).
    const auto corners = RectOf(object).WorldCorners();
    Platform::Main().Script().Click(vec2(corners[0] + corners[2]) / 2.0f);
    Settle();
  }
  void ClickInChat(std::string_view path) { ClickOn(*FindChild(View().Object(), path)); }
  // No field is clicked first, so the text goes wherever the focus is. The tests count on the
  // message field having it after "Open" and keeping it after a line is sent.
  void Write(std::string_view text) {
    Platform::Main().Script().Type(text);
    Stroke(Key::Return);
  }
  bool HasPip() const { return View().notificationPip->ActiveSelf(); }
  std::vector<std::string> Lines() const {
    std::vector<std::string> lines;
    for (const auto* row : View().rows->Object().FindAllBelow<KavonChatMessageView>())
      lines.push_back(row->nameField->Text() + ": " + row->messageField->Text());
    return lines;
  }
  // Lines count from 0 in the order of the rows on screen. Blocking somebody removes their rows,
  // so the same index may mean another sender afterwards.
  void OpenSender(std::size_t line) {
    ClickOn(*FindChild(*View().rows->Object().Children().at(line), "Head/Sender"));
    Await("Sender");
  }
  // Ends on the "Question" screen, which offers to report the sender too. The caller has to answer
  // it with Confirm or Deny before going on.
  void BlockSender(std::size_t line) {
    OpenSender(line);
    Click("Panel/Buttons/Block");
    Await("Block");
    Picture("block");
    EXPECT_TRUE(TappingDenies());
    Click("Panel/Buttons/Confirm");
    Await("Question");
  }
  // Doubled braces are how fmt writes a single one. The text goes into the JSON unescaped, so it
  // must hold no quotes or backslashes.
  std::string FrameOfLine(std::int64_t timestamp, const std::string& text) const {
    return fmt::format(R"({{"timestamp":{},"accountID":"{}","screenName":"Bob","message":"{}"}})", timestamp, bob.id,
                       text);
  }
};

TEST_F(Chat, AnOwnLineShowsOnceWhenItComesBackAndWhatWasSeenIsRemembered) {
  LaunchAsAda();
  // Sent before Ada enters, so the line reaches her with the lobby's earlier lines and must still
  // light the pip.
  service.lobby.Chat(bob, "Anyone for a <b>match</b>? I would like to try the traders on the winter map tonight.");
  EnterLobby();
  EXPECT_TRUE(HasPip());
  Picture("chat_closed");
  ClickInChat("Open");
  EXPECT_FALSE(HasPip());
  EXPECT_FALSE(View().sendButton->Interactable());
  // An empty line must send nothing. The check for exactly one AddLobbyChat frame below would
  // catch it.
  Write("");

  // Holding back the echo shows that an own line appears only when the service returns it: after
  // "hi" there is still just Bob's line.
  service.network.Fail({.fault = Fault::Delay, .line = Line::Lobby, .about = "LobbyChatMessageAdded", .seconds = 2});
  Write("hi");
  EXPECT_THAT(service.network.Frames(Line::Lobby, "AddLobbyChat"),
              ElementsAre(AllOf(HasSubstr(ada.Name()), HasSubstr(":-1"), HasSubstr("\"kavon\""))));
  EXPECT_THAT(Lines(), SizeIs(1));
  // The condition never holds, so this simply lets the full time pass, here until the delayed echo
  // has arrived.
  RunUntil([] { return false; }, 2);
  Write("me🦊!");
  // "hi" stands there once, and the fox has been dropped from "me🦊!".
  EXPECT_THAT(Lines(), ElementsAre(HasSubstr("<b>match</b>"), ada.Name() + ": hi", ada.Name() + ": me!"));
  service.lobby.Chat(service.accounts.Add("Wilhelmina Alexandrina of the Very Long Name"), "Me too ❤");
  Settle();
  Picture("chat_lobby");
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Online Games");
  EXPECT_FALSE(View().chatPanel->ActiveSelf());
  EXPECT_FALSE(HasPip());

  service.lobby.Create({.plan = {.players = {{&bob, {{"Faction", "OstrelBryx"}}}}}, .humanSeats = 3});
  // The relaunch brings the same lobby lines back. No pip may show for them, since they were seen
  // before.
  LaunchToLanding();
  AwaitSignIn();
  EnterLobby();
  EXPECT_FALSE(HasPip());
  Click("Columns/Open/List/Viewport/Content/Game");
  Await("Waiting Room");
  // This timestamp in milliseconds lies decades ahead of the clock, so the line counts as newer
  // than everything already seen.
  service.network.Inject(Line::Lobby, R"({"name":"LobbyChatMessageAdded","value":{"message":)" +
                                          FrameOfLine(4'000'000'000'000, "Come in") + "}}");
  Settle();
  EXPECT_TRUE(HasPip());
  ClickInChat("Open");
  // Four lines from before the relaunch and "Come in".
  EXPECT_THAT(Lines(), SizeIs(5));
  Picture("chat_waiting_room");
}

TEST_F(Chat, OfAFloodOnlyTheLatestLinesAndTheirBeginningsAreKept) {
  LaunchAsAda();
  EnterLobby();
  for (int line = 1; line <= 600; ++line) {
    service.network.Inject(Line::Lobby, R"({"name":"LobbyChatMessageAdded","value":{"message":)" +
                                            FrameOfLine(line, std::string(line == 600 ? 100'000 : 1, 'x')) + "}}");
  }
  const auto& lines = Finder::FindOrThrow<ChatProvider>().Messages();
  ASSERT_TRUE(RunUntil([&] { return !lines.empty() && lines.back()->Timestamp == 600; }));
  // Of the timestamps 1 to 600 the first one left is 101, so 500 lines are kept and the oldest go
  // first.
  EXPECT_EQ(lines.front()->Timestamp, 101);
  EXPECT_LT(lines.back()->Message.size(), 1100u);
}

TEST_F(Chat, LinesStandByTimeEachOnceAndTheListFollowsOnlyFromItsEnd) {
  LaunchAsAda();
  EnterLobby();
  ClickInChat("Open");
  Picture("chat_empty");
  const auto add = [&](std::int64_t timestamp, const std::string& text) {
    service.network.Inject(
        Line::Lobby, R"({"name":"LobbyChatMessageAdded","value":{"message":)" + FrameOfLine(timestamp, text) + "}}");
  };
  // Equal timestamps with different texts are two lines. The list that follows repeats (20, "b"),
  // which must not show twice, and brings (10, "a") late, which must move to the front.
  add(20, "b");
  add(20, "c");
  service.network.Inject(Line::Lobby, R"({"name":"LobbyChatMessages","value":{"messages":[)" + FrameOfLine(10, "a") +
                                          ',' + FrameOfLine(20, "b") + "]}}");
  Settle();
  EXPECT_THAT(Lines(), ElementsAre("Bob: a", "Bob: b", "Bob: c"));

  for (int line = 30; line < 50; ++line) add(line, "more");
  Settle();
  // Here 0 is the bottom of the list and 1 the top. A reader at the bottom is carried along with
  // new lines.
  EXPECT_NEAR(View().list->NormalizedPosition().y, 0, 0.001);
  // Having scrolled up, the reader must stay there when "last" arrives. Reopening the panel goes
  // back to the end.
  View().list->SetNormalizedPosition(vec2(1));
  Settle();
  add(60, "last");
  Settle();
  EXPECT_NEAR(View().list->NormalizedPosition().y, 1, 0.001);
  ClickInChat("Panel/Close");
  ClickInChat("Open");
  EXPECT_NEAR(View().list->NormalizedPosition().y, 0, 0.001);
}

TEST_F(Chat, ALineOfAnotherDayShowsItsDateInsteadOfTheTime) {
  LaunchAsAda();
  EnterLobby();
  ClickInChat("Open");
  // Today's line is sent first and yesterday's second. Sorting by time turns them round, so
  // times[0] is yesterday's with a date and times[1] today's with a time.
  for (const std::int64_t day : {0, 1}) {
    const std::int64_t sent = Clock::Main().UtcMilliseconds() - day * 86'400'000;
    service.network.Inject(Line::Lobby, R"({"name":"LobbyChatMessageAdded","value":{"message":)" +
                                            FrameOfLine(sent, "Anybody for a match tonight?") + "}}");
  }
  Settle();
  Picture("chat_days");
  const auto times = View().rows->Object().FindAllBelow<KavonChatMessageView>();
  ASSERT_THAT(times, SizeIs(2));
  EXPECT_THAT(times[0]->timestamp->Text(), HasSubstr("/"));
  EXPECT_THAT(times[1]->timestamp->Text(), HasSubstr(":"));
}

TEST_F(Chat, ASenderIsBefriendedOrBlockedAndReportedWithWhatTheReasonIsAbout) {
  // Each sender stands differently to Ada: Bob is a friend, Cleo has invited her, and Dan is a
  // stranger until she invites him below. Their lines are 0, 1 and 2 in that order.
  const Account &cleo = service.accounts.Add("Cleo"), &dan = service.accounts.Add("Dan");
  service.social.Befriend(ada, bob);
  service.social.Invite(cleo, ada);
  for (const Account* sender : std::initializer_list<const Account*>{&bob, &cleo, &dan})
    service.lobby.Chat(*sender, "from " + sender->screenName);
  CollectAnalytics();
  LaunchAsAda();
  EnterLobby();
  ClickInChat("Open");

  OpenSender(2);
  Picture("chat_sender");
  Click("Panel/Buttons/Add");
  EXPECT_EQ(TakeMessage(), L::LT("friends.invitationSent"));
  Await("Online Games");
  EXPECT_TRUE(service.social.HasInvited(ada, dan));
  const auto offerAbout = [&](std::size_t line) {
    OpenSender(line);
    const std::string offer = Text("Panel/Content/Message");
    Picture("chat_sender_" + std::to_string(line));
    Click("Panel/Buttons/Back");
    return offer;
  };
  EXPECT_THAT(offerAbout(0), HasSubstr("This player is your friend."));
  EXPECT_THAT(offerAbout(1), HasSubstr("This player has invited you"));
  EXPECT_THAT(offerAbout(2), HasSubstr("You have invited this player"));

  const auto report = [&](int reason, const std::string& outcome) {
    BlockSender(0);
    Click("Panel/Buttons/Confirm");
    Await("Report");
    At("Panel/Content/Reason").Find<Dropdown>()->SetValue(reason);
    Fill("Panel/Content/Text", "Rude");
    Picture("report");
    Click("Panel/Buttons/Confirm");
    EXPECT_EQ(TakeMessage(), L::LT("multiplayer.reportplayer." + outcome));
    Await("Online Games");
    // The body is JSON whose "text" is itself a JSON list in a string, hence the second parse. It
    // holds the account, the reason, Ada's words and, for some reasons, evidence.
    auto sent = JSON::Parse<Value::Map>(service.network.Requests("submitfeedback").back().body);
    EXPECT_EQ(*sent["feedbackType"].As<std::string>(), "UserReport");
    return JSON::Parse<std::vector<std::string>>(*sent["text"].As<std::string>());
  };
  // Reason 0 attaches the sender's own chat lines and nobody else's, reason 1 the name, and reason
  // 2 nothing.
  EXPECT_THAT(report(0, "success"),
              ElementsAre(bob.id, "Abusive", "Rude", AllOf(HasSubstr("from Bob"), Not(HasSubstr("Cleo")))));
  EXPECT_THAT(Lines(), ElementsAre(HasSubstr("from Cleo"), HasSubstr("from Dan")));
  EXPECT_THAT(report(1, "success"), ElementsAre(cleo.id, "InappropriateUsername", "Rude", cleo.Name()));
  service.network.Fail({.fault = Fault::Refuse, .about = "submitfeedback"});
  EXPECT_THAT(report(2, "failure"), ElementsAre(dan.id, "Griefing", "Rude"));
  TakeComplaints();

  // Blocking also ends the friendship with Bob, turns down Cleo's invitation and takes back the
  // one to Dan.
  EXPECT_FALSE(service.social.AreFriends(ada, bob));
  EXPECT_FALSE(service.social.HasInvited(cleo, ada));
  EXPECT_FALSE(service.social.HasInvited(ada, dan));
  const std::string keys = ": game clientOccured source_id environment target_id";
  EXPECT_THAT(Reported("FriendRemoved"), ElementsAre("FriendRemoved" + keys));
  EXPECT_THAT(Reported("FriendInviteDeclined"), ElementsAre("FriendInviteDeclined" + keys));
  // Blocking hides lines from the view only; the provider still holds all three.
  EXPECT_THAT(Finder::FindOrThrow<ChatProvider>().Messages(), SizeIs(3));
  ClickInChat("Panel/Close");
  service.lobby.Chat(bob, "again");
  Settle();
  EXPECT_FALSE(HasPip());
}

TEST_F(Chat, WhoWritesNothingCanBeBlockedFromTheirPage) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Host()).Succeeded() && RunToQuestion());
  Stroke(Key::I);
  // Gives the first active child below a player's status on the open page, or null where the page
  // offers no button.
  const auto button = [this]() -> const SceneObject* {
    for (const auto* person : At("Panel/Pages").FindAllBelow<match::KavonOnlineStatusListener>())
      for (const auto& child : person->Object().Children())
        if (child->ActiveInHierarchy()) return child.get();
    return nullptr;
  };
  std::vector<std::string> blocked;
  for (int page = 0; page < 3; ++page) {
    Picture("page_of_" + std::to_string(page));
    if (const SceneObject* found = button()) {
      EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
      // Two clicks with no Settle between them must open "Sender" once, so that a single Escape
      // leads back to the pages.
      for (int clicks = 0; clicks < 2; ++clicks) {
        const auto corners = RectOf(*found).WorldCorners();
        Platform::Main().Script().Click(vec2(corners[0] + corners[2]) / 2.0f);
      }
      Await("Sender");
      Stroke(Key::Escape);
      EXPECT_EQ(Screen(), "PlayerPages");
      ClickOn(*found);
      Await("Sender");
      Picture("page_sender");
      Click("Panel/Buttons/Block");
      blocked.push_back(Text("Panel/Content/Message"));
      Click("Panel/Buttons/Confirm");
      Await("Question");
      Click("Panel/Buttons/Deny");

      ClickOn(*found);
      Await("Sender");
      EXPECT_THAT(Text("Panel/Content/Message"), HasSubstr("You have blocked this player"));
      EXPECT_FALSE(At("Panel/Buttons/Add").Find<Button>()->Interactable());
      Picture("page_sender_blocked");
      // For somebody already blocked the button skips the confirmation and goes straight to the
      // report.
      Click("Panel/Buttons/Block");
      EXPECT_EQ(Screen(), "Report") << "Nobody is blocked twice";
      Stroke(Key::Escape);
    }
    Click("Panel/Arrows/Next");
  }
  EXPECT_THAT(blocked, ElementsAre(HasSubstr("Block Bob for good?")));
  EXPECT_THAT(Prefs().BlockedAccountIDs.Get(), ElementsAre(AccountID(bob.id)));
}

TEST_F(Chat, WhoHasLeftAMatchCanStillBeBlockedFromTheirPage) {
  LaunchAsAda();
  standin::HostedGame& game = Host();
  ASSERT_TRUE(Enter(game).Succeeded() && RunToQuestion());
  game.Resign(bob);
  // Resigning turns Bob into a computer player in the model. The pages are opened only after that
  // has reached the client.
  ASSERT_TRUE(
      RunUntil([&] { return match::IsComputer(*match::MatchEntities().GetPlayerByAccount(AccountID(bob.id))); }));
  Stroke(Key::I);
  std::vector<std::string> names;
  for (int page = 0; page < 3; ++page) {
    for (const auto* person : At("Panel/Pages").FindAllBelow<match::KavonOnlineStatusListener>()) {
      const SceneObject* left = FindChild(person->Object(), "Left");
      if (!left || !left->ActiveInHierarchy()) continue;
      Picture("page_of_who_has_left");
      ClickOn(*left);
      Await("Sender");
      names.push_back(Text("Panel/Title"));
      Stroke(Key::Escape);
    }
    Click("Panel/Arrows/Next");
  }
  EXPECT_THAT(names, ElementsAre("Bob"));
}

TEST_F(Chat, InAMatchItStandsBesideThePlayAndKeepsALineThatCantBeSent) {
  LaunchAsAda();
  standin::HostedGame& game = Host();
  game.Chat(bob, "Good luck!");
  ASSERT_TRUE(Enter(game).Succeeded());
  ASSERT_TRUE(RunToQuestion());
  EXPECT_TRUE(HasPip());
  Picture("chat_match_closed");
  ClickInChat("Open");
  Write("You too");
  EXPECT_THAT(Lines(), ElementsAre(bob.Name() + ": Good luck!", ada.Name() + ": You too"));
  Picture("chat_match");

  // Declining the report still leaves Bob blocked: his line is gone, yet no feedback is sent.
  BlockSender(0);
  Click("Panel/Buttons/Deny");
  EXPECT_THAT(Lines(), SizeIs(1));
  EXPECT_THAT(service.network.Requests("submitfeedback"), IsEmpty());
  Stroke(Key::Escape);
  EXPECT_FALSE(View().chatPanel->ActiveSelf());
  EXPECT_EQ(Screen(), "") << "The same key has opened the settings";

  ClickInChat("Open");
  // Set before the hang-up, so that attempts to reconnect get no answer and the match stays cut
  // off.
  service.network.Fail({.fault = Fault::Ignore, .line = Line::Match});
  service.network.HangUp(Line::Match);
  Settle();
  Write("Still there?");
  EXPECT_EQ(View().messageInput->Text(), "Still there?");
  EXPECT_FALSE(View().sendButton->Interactable());
  // Return must neither send nor clear the field while offline, so the "!" is added to the text
  // already there.
  Write("!");
  EXPECT_EQ(View().messageInput->Text(), "Still there?!");
}

TEST_F(Chat, ALineThatWasWrittenOnADeadConnectionIsPostedOnceTheLobbyIsBack) {
  LaunchAsAda();
  service.network.Fail({.fault = Fault::Delay, .line = Line::Lobby, .about = "LobbyChatMessages", .seconds = 5});
  EnterLobby();
  ClickInChat("Open");
  Write("hello");
  // Waits longer than the delay of 5, so the late list of earlier lines has come in and must not
  // have doubled or removed "hello".
  RunUntil([] { return false; }, 8);
  EXPECT_THAT(Lines(), ElementsAre("Ada+1001: hello")) << "The lines so far were told before it came";
  // The service swallows "anyone?", while "half a li" is typed but not sent. After the hang-up the
  // first must be posted by itself and the second must still be in the field, where "ne" completes
  // it.
  service.network.Fail({.fault = Fault::Ignore, .line = Line::Lobby, .about = "AddLobbyChat"});
  Write("anyone?");
  Platform::Main().Script().Type("half a li");
  Settle();
  service.network.HangUp(Line::Lobby);
  EXPECT_TRUE(RunUntil([&] { return Screen() == "Online Games" && Lines().size() == 2; }, 20));
  Settle();
  Write("ne");
  RunUntil([] { return false; }, 2);
  EXPECT_THAT(Lines(), ElementsAre("Ada+1001: hello", "Ada+1001: anyone?", "Ada+1001: half a line"));
}

TEST_F(Chat, ALineThatTheLobbyHangsUpOnIsPostedOnceMoreAndNoThirdTime) {
  LaunchAsAda();
  EnterLobby();
  ClickInChat("Open");
  service.network.Fail(
      {.fault = Fault::Refuse, .line = Line::Lobby, .about = "AddLobbyChat", .times = standin::Failure::Always});
  Write("hello");
  // Long enough for a third attempt to show. Two frames are the first sending and one repeat.
  RunUntil([] { return false; }, 60);
  EXPECT_THAT(service.network.Frames(Line::Lobby, "AddLobbyChat"), testing::SizeIs(2));
  EXPECT_EQ(Screen(), "Online Games");
  TakeComplaints();
}

TEST_F(Chat, ALineThatWasWrittenOnADeadConnectionIsPostedOnceTheMatchGoesOn) {
  LaunchAsAda();
  standin::HostedGame& game = Host();
  ASSERT_TRUE(Enter(game).Succeeded());
  ASSERT_TRUE(RunToQuestion());
  // Reads the provider instead of the rows, and gives an empty list while there is no provider.
  const auto posted = [] {
    std::vector<std::string> texts;
    if (const auto* chat = Finder::TryFind<ChatProvider>())
      for (const ChatMessagePtr& line : chat->Messages()) texts.push_back(line->Message);
    return texts;
  };
  ClickInChat("Open");
  // Ada's line is posted with a different text from the one she wrote. It must still count as
  // delivered, or "drat" would be sent again after a reconnect.
  service.network.onSending = [](standin::Line, std::string_view, std::string& frame) {
    frame = Replace(frame, "drat", "****");
  };
  Write("drat");
  std::vector<std::string> expected{"****"};
  EXPECT_EQ(posted(), expected);
  // The second round writes "ok" and "well" again, so older lines with the same text must not pass
  // for the new ones. The list grows from one line to three and then to five.
  for (const bool isReloaded : {false, true}) {
    SCOPED_TRACE(isReloaded ? "The table is set up anew" : "The connection is repaired");
    service.network.Fail({.fault = Fault::Ignore, .line = Line::Match, .about = "AddGameChat", .times = 2});
    for (const char* line : {"ok", "well"}) Write(line);
    EXPECT_EQ(posted(), expected);
    // With the window closed the client can't resume its old connection and has to set up the
    // table from the start.
    if (isReloaded) game.CloseReconnectWindow(ada);
    service.network.HangUp(Line::Match);
    expected.insert(expected.end(), {"ok", "well"});
    EXPECT_TRUE(RunUntil([&] { return posted() == expected; }));
    ASSERT_TRUE(RunToQuestion());
    // Leaves time for a line posted twice to show up.
    RunUntil([] { return false; }, 2);
    EXPECT_EQ(posted(), expected);
  }
  service.network.onSending = nullptr;
}

}  // namespace
}  // namespace client::menus
