/*
 * Plays the friends screens, the form for a match with friends and the leaderboards through clicks
 * and keys, against a service that runs inside the test. Ada is signed in through the client,
 * while the other accounts act directly on the service's social, network and scoreboard parts.
 * What they do reaches the client as messages, so a test lets frames run before it reads rows,
 * buttons and counts from the scene. Faults are ordered from the network just before the request
 * they are to hit. Results are checked on both sides: what the screen says, and what the service
 * has recorded or been asked.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <ctime>
#include <filesystem>

#include "client/core/data/most_listed.h"
#include "client/menus/friends/friend_flows.h"
#include "client/menus/startup/console.h"
#include "client/online/account/login_prefs.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/ui/console/command_line.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/device/device.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/button.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/text_input.h"
#include "runtime/log.h"
#include "runtime/object_path.h"
#include "support/menus/online_test.h"

namespace client::menus {
namespace {

using standin::Account;
using standin::Fault;
using standin::Line;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

// The groups Invitations, Online and Offline hang below this path, each with a Head and its Rows.
// The leaderboards have their rows directly below it, which is why their tests can pass it to Rows
// unchanged.
const std::string entries = "Panel/Content/List/Viewport/Content";

// Ada uses the screens. The others act at the service.
class Friends : public OnlineTest {
 protected:
  // The name serves twice, as that of the button under Tools and as that of the screen it opens.
  // Tests that need a step between launch and sign-in, or another way to the screen, spell these
  // steps out instead.
  void Open(const std::string& tool) {
    LaunchToLanding();
    SignIn(ada);
    Click("Tools/" + tool);
    Await(tool);
  }
  // The friendship is made at the service, so this works before the launch as well as while the
  // client runs. Tests hold on to the returned reference while they add more accounts.
  Account& Friend(const std::string& name) {
    Account& account = service.accounts.Add(name);
    service.social.Befriend(ada, account);
    return account;
  }
  // The stand-in's accounts all play this game, so the test sends this message itself.
  void TellThatItDoesntPlay(const Account& account) {
    // The entry alone is enough to give the account a row: Zoe and Bob are listed in tests that
    // never befriend them at the service. With clientActivity false the row offers no match, but
    // an invitation by mail.
    service.network.Inject(Line::Platform, R"({"c":"RosterEntry","v":{"accountId":")" + account.id +
                                               R"(","username":")" + account.Name() + R"(","clientActivity":false}})");
    Settle();
  }

  // Gives one string for each row, in the order of the scene, with the texts of the named labels
  // joined by blanks. With Rank, Name and Score a row reads "1 Player 1 990"; the blank is left
  // out before the first text.
  std::vector<std::string> Rows(const std::string& path, std::vector<std::string> labels = {"Name"}) const {
    std::vector<std::string> rows;
    // A hidden group counts as empty, even if rows still hang below it. A test for IsEmpty
    // therefore means that the player sees none.
    if (!At(path).ActiveInHierarchy()) return rows;
    for (const auto& row : At(path).Children()) {
      rows.emplace_back();
      for (const std::string& label : labels)
        rows.back() += (rows.back().empty() ? "" : " ") + FindChild(*row, label)->Find<Label>()->Text();
    }
    return rows;
  }
  std::vector<std::string> Names(const std::string& category) const { return Rows(entries + '/' + category + "/Rows"); }
  // Rows of a group share the name Friend, so a path can't tell them apart and the row is given by
  // its index from 0. An index beyond the last row throws. Nothing is scrolled here: the caller
  // must have brought the row into view, or the click lands elsewhere.
  void ClickInRow(const std::string& category, std::size_t row, std::string_view button) {
    const SceneObject& target = *FindChild(*At(entries + '/' + category + "/Rows").Children().at(row), button);
    // Corners 0 and 2 lie opposite each other, so half their sum is the middle: (100, 40) and
    // (180, 70) give (140, 55).
    const auto corners = RectOf(target).WorldCorners();
    Platform::Main().Script().Click(vec2(corners[0] + corners[2]) / 2.0f);
    Settle();
    Settle();
  }
  bool Usable(std::string_view path) const { return At(path).Find<Button>()->Interactable(); }
  ScrollView& List() const { return *At("Panel/Content/List").Find<ScrollView>(); }
  // Takes the message on show and compares it with the localized text of the key, so the tests
  // name outcomes and not sentences.
  void Told(std::string_view key) { EXPECT_EQ(TakeMessage(), L::TryLocalize(key)); }

  // Added while the fixture is built, after the service of the base class exists. Accounts that a
  // test adds with the same name are thus later ones, with other IDs.
  Account& ada = service.accounts.Add("Ada");
};

// Bob is online and Cleo is not, so that "tell" takes both its courses: a message that is sent,
// and a refusal. The answers are read from the log, since these commands open no screen.
TEST_F(Friends, TalkAndAreSeenFromTheConsole) {
  // Has to stand before the launch, which is why this test doesn't begin with Open.
  options.arguments = {std::string(DeveloperArgument)};
  const Account& bob = Friend("Bob");
  const Account& cleo = Friend("Cleo");
  LaunchToLanding();
  SignIn(ada);
  // The friends arrive some time after the sign-in. Commands given before that would find an empty
  // list and know neither of the two.
  ASSERT_TRUE(RunUntil([] { return !PlatformProvider::Find().Friends.All().empty(); }));
  const auto visitor = service.Visit(Line::Platform, bob);
  Settle();
  std::vector<std::string> log;
  // The log vector is declared before the subscription and so outlives it; the listener writes
  // into it by reference.
  const Subscription listening = ListenToLog([&](const LogEntry& entry) { log.push_back(entry.Text); });
  for (const std::string& word : {"tell " + bob.id + " Good morning", "tell " + cleo.id + " Are you there?",
                                  std::string("ping"), std::string("input")})
    Finder::FindOrThrow<Cheats>().RunCheat(word);
  Settle();
  EXPECT_THAT(log, Contains("To " + bob.Name() + ": Good morning"));
  EXPECT_THAT(log, Contains(cleo.id + " isn't online."));
  EXPECT_THAT(log, Contains(testing::StartsWith("The social service answers after")));
  EXPECT_THAT(log, Contains(testing::AllOf(HasSubstr("Input module: MouseOrTouch"), HasSubstr("Tools.Friends"))));

  // The two waits belong in this order. The token first has to vanish and then the same account
  // has to come back; the second condition alone would be true before the renewal had begun.
  Finder::FindOrThrow<Cheats>().RunCheat("renew " + LoginPrefs().PlatformAuthURL.Get() + "/account/v2/userpassauth");
  EXPECT_TRUE(RunUntil([] { return !AccountProvider::Token(); }));
  EXPECT_TRUE(RunUntil([&] { return AccountProvider::LocalAccountID() == ada.id; }));
}

// If the list were made again for each invitation, each would take a frame of some ten milliseconds.
TEST_F(Friends, ThousandsOfInvitationsAtOnceAreShownOnce) {
  Open("Friends");
  std::string from = "00000000-1111-4111-8111-111111111111";
  for (int sent = 0; sent < 2000; ++sent) {
    // Replaces just the first eight characters, so that the ID keeps its form and each sender
    // differs: number 37 becomes 00000037-1111-4111-8111-111111111111.
    from.replace(0, 8, fmt::format("{:08}", sent));
    // Doubled braces are how fmt writes a single one, so the four at the end close two objects:
    // the value and the message around it.
    service.network.Inject(Line::Platform, fmt::format(R"({{"c":"InvitationEntry","v":{{"from":"{}",)"
                                                       R"("fromUsername":"N{}","to":"{}","toUsername":"Ada"}}}})",
                                                       from, sent, ada.id));
  }
  // The clock starts when the messages have been injected. The limit comes from the cost of making
  // the list anew each time: 2000 invitations at ten milliseconds are 20 seconds, so a list made
  // once must stay below that.
  const std::clock_t start = std::clock();
  // The list stops at MostListed rows, however many invitations have come. The wait ends when that
  // number is reached, not when 2000 rows are there.
  EXPECT_TRUE(RunUntil([this] { return Names("Invitations").size() == MostListed; }));
  EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 20);
}

// Follows one list through what others do and what Ada answers. The names are chosen for their
// order: "eve" in small letters must come before "Zoe", and "<b>Cleo" must show its tag as plain
// text.
TEST_F(Friends, InvitationsAndPresenceShowAsTheyChangeAndAreAnsweredInTheList) {
  // Stands before anything is invited or answered, because the reports are compared at the end of
  // the test.
  CollectAnalytics();
  LaunchToLanding();
  SignIn(ada);
  EXPECT_FALSE(At("Tools/Friends/Pip").ActiveSelf());
  const Account &bob = Friend("Bob"), &cleo = Friend("<b>Cleo"), &zoe = service.accounts.Add("Zoe"),
                &eve = service.accounts.Add("eve"), &abel = service.accounts.Add("Abel");
  Friend("Wilhelmina Alexandrina of the Very Long and Winding Name");
  const auto bobIsHere = service.Visit(Line::Platform, bob), cleoIsHere = service.Visit(Line::Platform, cleo);
  service.social.Invite(zoe, ada);
  // The one invitation that Ada sends herself. It is listed after those she has received, and it
  // counts in the head of the group but not on the button.
  service.social.Invite(ada, abel);
  service.social.Invite(eve, ada);
  Settle();
  EXPECT_TRUE(At("Tools/Friends/Pip").ActiveSelf());
  // Two, for Zoe's and eve's invitations: the button counts what waits for an answer from Ada. The
  // head of the group below says 3, because it includes the one to Abel.
  EXPECT_EQ(Text("Tools/Friends/Pip/Dot/Count"), "2");
  Picture("landing_tools");

  Click("Tools/Friends");
  Await("Friends");
  EXPECT_THAT(Names("Invitations"), ElementsAre("eve", "Zoe", "Abel"));
  EXPECT_THAT(Names("Online"), ElementsAre("<b>Cleo", "Bob"));
  EXPECT_EQ(Text(entries + "/Invitations/Head/Count"), "(3)");
  EXPECT_EQ(Text(entries + "/Online/Head/Count"), "(2)");
  EXPECT_EQ(Text(entries + "/Offline/Head/Count"), "(1)");
  Click("Panel/Content/Head/Own Name/Copy");
  EXPECT_EQ(Device::Main().ClipboardText(), ada.Name());
  // Nobody is selected yet, so the button rests, and its tooltip has to give that reason.
  EXPECT_FALSE(Usable("Panel/Buttons/Remove"));
  EXPECT_EQ(Tooltip("Panel/Buttons/Remove"), L::LT("friends.why.nobody"));
  Picture("friends_why");
  // Row 1 is Bob, since "<b>Cleo" sorts before him.
  ClickInRow("Online", 1, "Select");
  Picture("friends");

  // The friend stays selected in the other group.
  bobIsHere->Leave();
  Settle();
  EXPECT_THAT(Names("Online"), ElementsAre("<b>Cleo"));
  // The path leads to the first row of that name. Bob is that row because he sorts before
  // Wilhelmina, the other friend who is offline.
  EXPECT_EQ(Text(entries + "/Offline/Rows/Friend/Name"), "Bob");
  EXPECT_TRUE(At(entries + "/Offline/Rows/Friend/Chosen").ActiveSelf());
  EXPECT_TRUE(Usable("Panel/Buttons/Remove"));
  // The button invites people to get the game. Bob plays it already, so it rests although a friend
  // is selected, and the tooltip says why.
  EXPECT_FALSE(Usable("Panel/Buttons/Invite"));
  EXPECT_EQ(Tooltip("Panel/Buttons/Invite"), L::LT("friends.why.plays"));
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  // The block ends the friendship at the service. With Bob's row the selection goes too, and
  // Remove must not stay usable for somebody who is no longer listed.
  service.social.Block(bob, ada);
  Settle();
  EXPECT_FALSE(Usable("Panel/Buttons/Remove"));

  // Back to the top, because the clicks that follow go to places on the screen and the invitations
  // head the list.
  List().SetNormalizedPosition(vec2(1));
  // Answered from the last row to the first: Abel is 2, Zoe 1 and eve 0. An answered row
  // disappears, and in this order those still to be clicked keep their index.
  ClickInRow("Invitations", 2, "Cancel");
  ClickInRow("Invitations", 1, "Response/Decline");
  ClickInRow("Invitations", 0, "Response/Accept");
  EXPECT_FALSE(service.social.HasInvited(ada, abel));
  EXPECT_FALSE(service.social.HasInvited(zoe, ada));
  EXPECT_FALSE(service.social.AreFriends(ada, zoe));
  EXPECT_THAT(Names("Invitations"), IsEmpty());
  EXPECT_THAT(Names("Offline"), Contains("eve"));

  Stroke(Key::Escape);
  Await("Landing");
  EXPECT_FALSE(At("Tools/Friends/Pip").ActiveSelf());
  // The fields that each report must carry, in this order, after the name of the event.
  const std::string keys = ": occurred environment source_id target_id game";
  EXPECT_THAT(Reported("CancelFriend"), ElementsAre("CancelFriendRequest" + keys));
  // Zoe was declined before eve was accepted, hence this order. An acceptance is reported as plain
  // FriendInvite, and the cancelled invitation to Abel counts under its own name above.
  EXPECT_THAT(Reported("FriendInvite"), ElementsAre("FriendInviteDeclined" + keys, "FriendInvite" + keys));
}

// Abel sorts before Eve and so pushes her row down just as Ada is about to click. The first click
// must be ignored, as it was meant for the row that stood there before; the second, after a pause,
// counts.
TEST_F(Friends, WhoseInvitationHasJustComeUnderThePointerIsntAnswered) {
  const Account &eve = service.accounts.Add("Eve"), &abel = service.accounts.Add("Abel");
  service.social.Invite(eve, ada);
  Open("Friends");
  service.social.Invite(abel, ada);
  // Returns in the frame in which the second row appears, so that the click comes right after the
  // rows have moved. Settling here would let the pause pass that the test is about.
  ASSERT_TRUE(RunUntil([this] { return Names("Invitations").size() == 2; }));
  ClickInRow("Invitations", 0, "Response/Decline");
  EXPECT_TRUE(service.social.HasInvited(abel, ada)) << "it was Eve's that stood there";
  ClickInRow("Invitations", 0, "Response/Decline");
  EXPECT_FALSE(service.social.HasInvited(abel, ada));
}

// The notice covers the list, and the first Escape closes the notice only. The list must then
// still have its rows, and the second Escape leads to the landing screen.
TEST_F(Friends, AreStillListedAfterANoticeAboutAMatch) {
  Friend("Bob");
  Open("Friends");
  service.notifications.Add(
      ada, R"({"name":"PBMGameResigned","value":{"gameID":")" + standin::NewID() + R"(","playerSlots":[]}})");
  Await("Message");
  Picture("friends_behind_a_notice");
  Stroke(Key::Escape);
  ASSERT_EQ(Screen(), "Friends");
  EXPECT_THAT(Names("Offline"), ElementsAre("Bob"));
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Landing");
}

// Takes a match with friends from the row in the list to the players' seats. Bob is the only one
// with a match to offer in row 0 of Offline: Cleo is online, and Zoe comes after him and doesn't
// play.
TEST_F(Friends, AreSeatedAndAskedToAMatch) {
  const Account &bob = Friend("Bob"), &cleo = Friend("<b>Cleo"), &zoe = service.accounts.Add("Zoe");
  const auto cleoIsHere = service.Visit(Line::Platform, cleo);
  Open("Friends");
  TellThatItDoesntPlay(zoe);
  ClickInRow("Offline", 0, "Play");
  Await("Friend Game");
  const auto seat = [this](const std::string& name) { return At("Panel/Content/" + name).Find<Dropdown>(); };
  // Whoever is online comes first and is marked so. Zoe is missing, because she doesn't play this
  // game.
  EXPECT_THAT(seat("First")->Options(), ElementsAre("Nobody", "<b>Cleo (online)", "Bob"));
  // Bob took the first seat when his row was clicked, so the third seat doesn't offer him. Nobody
  // can be chosen for two seats.
  EXPECT_THAT(seat("Third")->Options(), ElementsAre("Nobody", "<b>Cleo (online)"));
  // Option 1 is Cleo, whom the first seat then stops offering.
  seat("Third")->SetValue(1);
  EXPECT_THAT(seat("First")->Options(), ElementsAre("Nobody", "Bob"));
  Settle();
  Picture("friend_game");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  // Both seats are emptied, which leaves Ada without an opponent: Confirm has to rest until a
  // friend is seated.
  seat("First")->SetValue(0);
  seat("Third")->SetValue(0);
  EXPECT_FALSE(Usable("Panel/Buttons/Confirm"));
  // The numbers depend on the seats being empty. The first seat again offers Nobody, Cleo and Bob,
  // so 2 is Bob; after that the third offers Nobody and Cleo, so 1 is Cleo.
  seat("First")->SetValue(2);
  seat("Third")->SetValue(1);

  // Refuses the request once. The form then comes back with the seats as they were, so that the
  // second Confirm succeeds without a new choice.
  service.network.Fail({.fault = Fault::Refuse, .about = "startfriendgame"});
  Click("Panel/Buttons/Confirm");
  Told("friends.game.failure");
  EXPECT_THAT(TakeComplaints(), Contains(HasSubstr("startfriendgame")));
  Await("Friend Game");
  Click("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunUntil([] { return Whereabouts::Now() == Place::Match; }, 120));
  ASSERT_THAT(service.games.All(), SizeIs(1));
  std::vector<const Account*> players;
  for (const standin::Player& player : service.games.All()[0]->plan.players) players.push_back(player.account);
  // Ada, who asks, comes first, followed by the friends in the order of their seats.
  EXPECT_THAT(players, ElementsAre(&ada, &bob, &cleo));
  for (const Account* asked : {&bob, &cleo}) {
    ASSERT_FALSE(service.notifications.Pending(*asked).empty());
    EXPECT_THAT(service.notifications.Pending(*asked)[0].payload, HasSubstr("FriendChallenge"));
  }
}

// A dropped request leaves the client without an answer, so it can't know whether the match was
// made. The message therefore says that this is unknown, not that it failed. Both requests on the
// way to a match are tried, and each round ends on the list, from which the next begins.
TEST_F(Friends, WhoStopsWaitingForAMatchReadsThatItMayHaveBegun) {
  Friend("Bob");
  Open("Friends");
  for (const char* request : {"startfriendgame", "createplayersession"}) {
    ClickInRow("Offline", 0, "Play");
    Await("Friend Game");
    service.network.Fail({.fault = Fault::Drop, .about = request});
    Click("Panel/Buttons/Confirm");
    Await("Way Out");
    Click("Panel/Buttons/Stop");
    Told("friends.game.unknown");
    Await("Friends");
  }
}

// The other Ada is the only one of that name in the list, yet she is shown with her full name,
// since it would otherwise read like the user's own. Bob stays short because nobody shares his
// name.
TEST_F(Friends, WithTheUsersOwnNameShowTheirDigits) {
  const Account& namesake = service.accounts.Add("Ada");
  service.social.Invite(namesake, ada);
  Friend("Bob");
  Open("Friends");
  EXPECT_THAT(Names("Invitations"), ElementsAre(namesake.Name()));
  EXPECT_THAT(Names("Offline"), ElementsAre("Bob"));
}

TEST_F(Friends, WhoLeavesTheListLeavesTheSeat) {
  const Account& bob = Friend("Bob");
  Friend("Cleo");
  Open("Friends");
  ClickInRow("Offline", 0, "Play");
  Await("Friend Game");
  // The same dropdown is read before and after the change, so the form must update it in place and
  // not build another.
  const Dropdown& seat = *At("Panel/Content/First").Find<Dropdown>();
  EXPECT_EQ(seat.Options().at(seat.Value()), "Bob");
  service.social.Block(bob, ada);
  Settle();
  EXPECT_THAT(seat.Options(), ElementsAre("Nobody", "Cleo"));
  // The seat falls back to Nobody. It must not keep index 1, where Cleo now stands in Bob's place,
  // or Ada would ask somebody she never chose.
  EXPECT_EQ(seat.Value(), 0);
  EXPECT_FALSE(Usable("Panel/Buttons/Confirm"));
}

// One Robin is a friend and the other has sent an invitation. Names are compared across the
// groups, so both show their digits; once the invitation is declined, the friend is "Robin" again.
TEST_F(Friends, OfOneNameAreToldApartAndInviteAlsoOnTheScreenOfOnlinePlay) {
  const Account &robin = Friend("Robin"), &other = service.accounts.Add("Robin");
  Friend("Bob");
  service.social.Invite(other, ada);
  LaunchToLanding();
  SignIn(ada);
  Click("Buttons/Online");
  Await("Online Games");
  EXPECT_EQ(Text("Invitations/Pip/Dot/Count"), "1");
  Picture("online_games_invitation");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  Click("Invitations");
  Await("Friends");
  EXPECT_THAT(Names("Invitations"), ElementsAre(other.Name()));
  EXPECT_THAT(Names("Offline"), ElementsAre("Bob", robin.Name()));
  ClickInRow("Invitations", 0, "Response/Decline");
  EXPECT_THAT(Names("Offline"), ElementsAre("Bob", "Robin"));
  Stroke(Key::Escape);
  Await("Online Games");
  // With the last invitation answered, the button for them is hidden altogether, not merely
  // without its count.
  EXPECT_FALSE(At("Invitations").ActiveSelf());
}

// Goes through the form with an incomplete name, a request without an answer, an unknown account,
// a success and a person who had invited Ada already. After a failure the form returns; after a
// success the list does.
TEST_F(Friends, AddingSaysHowItWentAndLeadsBackToTheList) {
  const Account& bob = service.accounts.Add("Bob");
  Open("Friends");
  EXPECT_TRUE(At("Panel/Content/List/Empty").ActiveSelf());
  Picture("friends_none");

  Click("Panel/Buttons/Add");
  Await("Add Friend");
  EXPECT_FALSE(At("Panel/Content/Who/Warning").ActiveSelf());
  // A name without its digits could mean several people. The form warns and keeps Confirm resting,
  // though the account exists.
  Fill("Panel/Content/Who", "Bob");
  EXPECT_TRUE(At("Panel/Content/Who/Warning").ActiveSelf());
  EXPECT_FALSE(Usable("Panel/Buttons/Confirm"));
  Picture("add_friend");
  Stroke(Key::Escape);
  Await("Friends");
  // Asked of the network, since an empty list on the screen wouldn't prove that no invitation was
  // sent.
  EXPECT_THAT(service.network.Frames(Line::Platform, "CreateInvitation"), IsEmpty());

  // After a failure, the form opens again with the same text.
  Click("Panel/Buttons/Add");
  // Concerns the address alone, so it hits the first case of the loop and leaves the later ones,
  // which use other texts.
  service.network.Fail({.fault = Fault::Ignore, .line = Line::Platform, .about = bob.email});
  for (const auto& [who, outcome] :
       {std::pair<std::string, const char*>(bob.email, "dialogmessages.addfriend.invitefailure"),
        {"x+1234", "dialogmessages.addfriend.accountnotfound"},
        {bob.Name(), "friends.invitationSent"}}) {
    Await("Add Friend");
    Fill("Panel/Content/Who", who);
    Stroke(Key::Return);
    Told(outcome);
    // The form is on show after the two failures only. After the third case the screen is the
    // list, and there is no field to read.
    if (Screen() == "Add Friend") EXPECT_EQ(At("Panel/Content/Who").FindBelow<TextInput>()->Text(), who);
  }
  Await("Friends");
  EXPECT_THAT(Names("Invitations"), ElementsAre("Bob"));
  // Has Bob accept, as it were: his row must move from the invitations to the friends by itself.
  service.social.Befriend(bob, ada);
  Settle();
  EXPECT_THAT(Names("Invitations"), IsEmpty());
  EXPECT_THAT(Names("Offline"), ElementsAre("Bob"));

  // Cleo has invited Ada first, so Ada's own invitation completes the friendship at once. That is
  // told as "friends.now" and not as an invitation sent.
  const Account& cleo = service.accounts.Add("Cleo");
  service.social.Invite(cleo, ada);
  Click("Panel/Buttons/Add");
  Fill("Panel/Content/Who", cleo.screenName);
  Stroke(Key::Return);  // does nothing, because the digits are missing; they follow as if copied
  // Types what the full name has beyond the short one, which for Cleo begins after four
  // characters. The blank at the end stands for one copied along and must not spoil the name.
  Platform::Main().Script().Type(cleo.Name().substr(cleo.screenName.size()) + ' ').Stroke(Key::Return);
  Told("friends.now");
  EXPECT_THAT(Names("Offline"), ElementsAre("Bob", "Cleo"));
}

// An invitation can't be judged before the lists are there, so the flow waits for them, but not
// for ever. Lists that come after 2 seconds are still used; with 9 the attempt has failed by then.
TEST_F(Friends, AreToldHowAnInvitationWentThatHasHadToWaitForTheListsOnASlowLine) {
  const Account &bob = Friend("Bob"), &cleo = service.accounts.Add("Cleo");
  service.social.Invite(cleo, ada);
  LaunchToLanding();
  SignIn(ada);
  struct Case {
    AccountID invitee;
    double seconds;  // until the lists come
    const char* outcome;
  };
  // The order matters. The failed attempt leaves Cleo's invitation open, so the last case can
  // still turn it into a friendship; had it stood earlier, the two would already be friends.
  for (const auto& [invitee, seconds, outcome] : {Case{AccountID::New(), 2, "dialogmessages.addfriend.accountnotfound"},
                                                  Case{AccountID(cleo.id), 9, "dialogmessages.addfriend.invitefailure"},
                                                  Case{AccountID(cleo.id), 2, "friends.now"}}) {
    service.network.Fail({.fault = Fault::Delay, .line = Line::Platform, .about = bob.id, .seconds = seconds});
    LaunchToLanding();
    // Connected but without friends is the state that the test needs. The next line makes sure
    // that the lists are really still on their way when the flow begins.
    ASSERT_TRUE(RunUntil([] { return PlatformProvider::Find().Connected(); }));
    EXPECT_TRUE(PlatformProvider::Find().Friends.All().empty());
    Execute(RunAddFriendFlow(invitee));
    Told(outcome);
  }
}

TEST_F(Friends, CanBeInvitedAgainThoughTheListsOnceGotLost) {
  const Account& bob = service.accounts.Add("Bob");
  LaunchToLanding();
  SignIn(ada);
  // Ordered after the sign-in, so that the second launch is the one that loses its lists while the
  // connection itself stands.
  service.network.Fail({.fault = Fault::Drop, .line = Line::Platform, .about = "Profile"});
  LaunchToLanding();
  ASSERT_TRUE(RunUntil([] { return PlatformProvider::Find().Connected(); }));
  // There is no launch between the two attempts. The first fails for want of the lists, and the
  // client must have got over that by the second.
  for (const char* outcome : {"dialogmessages.addfriend.invitefailure", "friends.invitationSent"}) {
    Execute(RunAddFriendFlow(AccountID(bob.id)));
    Told(outcome);
  }
}

// Oneself and a friend are both recognized by full name and by mail address. Each refusal leads
// back to the form, where the loop goes on.
TEST_F(Friends, WhoIsAFriendAlreadyIsNotInvitedNorIsOneself) {
  const Account& bob = Friend("Bob");
  Open("Friends");
  Click("Panel/Buttons/Add");
  for (const auto& [who, reason] : {std::pair(ada.Name(), "friends.add.self"),
                                    {ada.email, "friends.add.self"},
                                    {bob.Name(), "friends.add.already"},
                                    {bob.email, "friends.add.already"}}) {
    Await("Add Friend");
    Fill("Panel/Content/Who", who);
    Stroke(Key::Return);
    Told(reason);
  }
}

TEST_F(Friends, RemovingAsksFirstAndALongListComesBackWhereItWas) {
  // Makes thirty friends, from "Friend 10" to "Friend 39". With two digits throughout, their order
  // by name is that of the numbers, and Zoe follows as row 30.
  for (int number = 10; number < 40; ++number) Friend("Friend " + std::to_string(number));
  const Account& zoe = Friend("Zoe");
  Open("Friends");
  EXPECT_FLOAT_EQ(List().NormalizedPosition().y, 1);
  // Position 1 is the top and 0 the bottom. Zoe's row is the last and has to be in view to be
  // clicked.
  List().SetNormalizedPosition(vec2(0));
  Settle();

  // Deny goes first, since it leaves Zoe in the list for the second round. Both answers must bring
  // the list back to the bottom, also when it has become a row shorter.
  for (const auto& [answer, staysAFriend] : {std::pair("Deny", true), std::pair("Confirm", false)}) {
    ClickInRow("Offline", 30, "Select");
    Picture("friends_many");
    Click("Panel/Buttons/Remove");
    Await("Question");
    EXPECT_THAT(Text("Panel/Content/Message"), HasSubstr(zoe.Name()));
    EXPECT_TRUE(TappingDenies());
    Click(std::string("Panel/Buttons/") + answer);
    Await("Friends");
    EXPECT_EQ(service.social.AreFriends(ada, zoe), staysAFriend);
    EXPECT_NEAR(List().NormalizedPosition().y, 0, 0.01);
  }
  EXPECT_THAT(Names("Offline"), SizeIs(30));
}

// Bob's row stays after each attempt, so the rounds can all begin with row 0. The service's own
// words are shown for status 403; a body that isn't JSON and an error 500 get the general sentence
// instead.
TEST_F(Friends, OneWhoDoesntPlayIsInvitedByMailAndARefusalSaysWhy) {
  const Account& bob = service.accounts.Add("Bob");
  Open("Friends");
  TellThatItDoesntPlay(bob);
  const std::string failed = L::LT("dialogmessages.invitefriend.failure");
  struct Case {
    int status;
    std::string body, told;
  };
  for (const Case& each : {Case{200, "", L::LT("dialogmessages.invitefriend.success")},
                           Case{403, R"({"error":"Once a day is enough."})", "Once a day is enough."},
                           Case{400, "<html>", failed}, Case{500, R"({"error":"Oops"})", failed}}) {
    // Success needs no order to the network, as the service answers the request by itself.
    if (each.status != 200)
      service.network.Fail(
          {.fault = Fault::Refuse, .about = "sendinvitation", .status = each.status, .text = each.body});
    ClickInRow("Offline", 0, "Select");
    Click("Panel/Buttons/Invite");
    EXPECT_EQ(TakeMessage(), each.told);
    Await("Friends");
  }
  EXPECT_THAT(service.network.Requests("sendinvitationemail").front().body, HasSubstr(R"("to":")" + bob.id));
  EXPECT_THAT(TakeComplaints(), Contains(HasSubstr("Got error from SendInvitationEndpoint: 500")));
}

// Zoe's row first has no match to offer. The renewed entry must change that row and not add
// another, which is why the condition also asks for exactly one.
TEST_F(Friends, WhoHaveJustInstalledTheGameCanBePlayedWith) {
  const Account& zoe = service.accounts.Add("Zoe");
  Open("Friends");
  TellThatItDoesntPlay(zoe);
  const auto offersMatch = [this] {
    const auto& rows = At(entries + "/Offline/Rows").Children();
    return rows.size() == 1 && FindChild(*rows.at(0), "Play")->ActiveSelf();
  };
  EXPECT_FALSE(offersMatch());
  service.social.Befriend(ada, zoe);  // sends her entry again, which now says that she plays this game
  EXPECT_TRUE(RunUntil(offersMatch, 5));
}

// The connection is lost with the list open. The rows stay and can be clicked, but the head tells
// of it, and an answer ends with a message instead of waiting without end.
TEST_F(Friends, WithoutAConnectionTheListSaysSoAndAnAnswerFailsInTime) {
  service.social.Invite(service.accounts.Add("Bob"), ada);
  Open("Friends");
  service.network.GoAway();
  Settle();
  EXPECT_TRUE(At("Panel/Content/Head/Disconnected").ActiveSelf());
  Picture("friends_disconnected");
  Click(entries + "/Invitations/Rows/Friend/Response/Accept");
  Told("dialogmessages.acceptfriend.failure");
  Await("Friends");
  TakeComplaints();
}

// Signs out in the frame in which the screen is destroyed.
Steps<Wait> signOutWith(Ref<SceneObject> screen) {
  // The coroutine keeps its own copy of the reference, which turns false when the object is
  // destroyed. The sign-out then runs among the last steps of that screen.
  co_yield Until{[screen] { return !screen; }};
  AccountProvider::Find().Out();
}

// Does the same on two screens, first the list and then the landing screen with its tools. What
// listens to the account or to the friends there must not act on a screen that is gone.
TEST_F(Friends, SigningOutAsAScreenGoesHarmsNobody) {
  Friend("Bob");
  service.social.Invite(service.accounts.Add("Cleo"), ada);
  Open("Friends");
  Execute(signOutWith(At("Panel").Parent()));
  Stroke(Key::Escape);
  EXPECT_FALSE(AccountProvider::Token());

  // The first half has signed Ada out, and the second needs her back. The count of 1 is Cleo's
  // invitation and shows that the lists have come again.
  AwaitSignIn();
  ASSERT_EQ(Text("Tools/Friends/Pip/Dot/Count"), "1");
  Execute(signOutWith(At("Tools").Parent()));
  Click("Buttons/Lessons");
  EXPECT_FALSE(AccountProvider::Token());
  EXPECT_TRUE(PlatformProvider::Find().Friends.All().empty());
}

TEST_F(Friends, TheirButtonRestsWhileARememberedAccountSignsIn) {
  LaunchToLanding();
  SignIn(ada);
  // Without the stored token the launch has to go through userpassauth, which then gets no answer
  // at first. That holds the sign-in open long enough to see the button rest.
  std::filesystem::remove(Device::Main().persistentFolder / "token.json");
  service.network.Fail({.fault = Fault::Ignore, .about = "userpassauth"});
  LaunchToLanding();
  EXPECT_FALSE(Usable("Tools/Friends"));
  EXPECT_TRUE(RunUntil([&] { return Usable("Tools/Friends"); }, 40));
  TakeComplaints();
}

using Leaderboards = Friends;

// The scores fall by ten a place, from 990 to 600. Ada's 785 lies between the 790 of place 21 and
// the 780 of place 22, which makes her number 22 and shifts those below by one.
TEST_F(Leaderboards, ShowTheBestAndThoseAroundThePlayerAndFollowTheRoster) {
  std::vector<const Account*> players;
  for (int place = 1; place <= 40; ++place) {
    players.push_back(&service.accounts.Add(place == 2 ? "<i>Wilhelmina Alexandrina of the Very Long and Winding Name"
                                                       : "Player " + std::to_string(place)));
    service.scoreboard.scores[players.back()->id] = 1000 - 10 * place;
  }
  service.social.Befriend(ada, *players[2]);
  LaunchToLanding();
  SignIn(ada);
  service.scoreboard.scores[ada.id] = 785;
  Click("Tools/Leaderboards");
  Await("Leaderboards");
  const auto board = [&] { return Rows(entries, {"Rank", "Name", "Score"}); };

  // Of the six around rank 22, two are among the best twenty.
  ASSERT_THAT(board(), SizeIs(24));
  EXPECT_EQ(board()[0], "1 Player 1 990");
  EXPECT_EQ(board()[21], "22 Ada 785");
  for (std::size_t row = 0; row < 24; ++row)
    EXPECT_EQ(FindChild(*At(entries).Children()[row], "Own")->ActiveSelf(), row == 21);
  Picture("leaderboards");

  Click("Panel/Content/Head/All Games");
  EXPECT_THAT(board(), SizeIs(24));
  Click("Panel/Content/Head/All Games");

  Click("Panel/Content/Head/Friends");
  // Ranks are counted among friends here: Player 3 and Ada are 1 and 2, though they stand at 3 and
  // 22 in the full table.
  EXPECT_THAT(board(), ElementsAre("1 Player 3 970", "2 Ada 785"));
  const auto visitor = service.Visit(Line::Platform, *players[2]);
  Settle();
  EXPECT_THAT(service.network.Requests("kavon/scores"), SizeIs(3)) << "Presence changes no score";

  service.social.Befriend(ada, *players[39]);
  // The screen is asked first because the reload may show another one meanwhile, and the rows can
  // be read only while this one is there.
  EXPECT_TRUE(RunUntil([&] { return Screen() == "Leaderboards" && board().size() == 3; }, 10));
  Settle();
  Picture("leaderboards_friends");

  // A reload that fails leaves the rows, and says nothing.
  service.network.Fail({.fault = Fault::Refuse, .about = "friends="});
  service.social.Befriend(ada, *players[0]);
  Settle();
  Await("Leaderboards");
  // Three requests belong to each load: three for opening the screen, three for the reload after
  // Player 40 and three for the one that failed.
  EXPECT_THAT(service.network.Requests("kavon/scores"), SizeIs(9));
  EXPECT_THAT(board(), ElementsAre("1 Player 3 970", "2 Ada 785", "3 Player 40 600"));
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  Stroke(Key::Escape);
  Await("Landing");
  TakeComplaints();
}

// The friends' table is needed: refused or unreadable, it ends in a message and the landing
// screen. The table around the player is not, and the screen opens without it.
TEST_F(Leaderboards, OneTableThatFailsOrIsNonsenseEndsWithASentenceButThoseAroundThePlayerAreDoneWithout) {
  LaunchToLanding();
  SignIn(ada);
  for (const Fault fault : {Fault::Refuse, Fault::Corrupt}) {
    service.network.Fail({.fault = fault, .about = "friends="});
    Click("Tools/Leaderboards");
    Told("dialogmessages.leaderboard.failure");
    Await("Landing");
  }
  service.network.Fail({.fault = Fault::Refuse, .about = "relative=", .times = 2});
  Click("Tools/Leaderboards");
  Await("Leaderboards");
  TakeComplaints();
}

// Both Adas get their digits, the user included. The mark for one's own row follows the account
// and not the name, so it stands at row 1 alone.
TEST_F(Leaderboards, TellPlayersOfOneNameApart) {
  const Account& other = service.accounts.Add("Ada");
  LaunchToLanding();
  SignIn(ada);
  service.scoreboard.scores = {{other.id, 90}, {ada.id, 80}};
  Click("Tools/Leaderboards");
  Await("Leaderboards");
  EXPECT_THAT(Rows(entries), ElementsAre(other.Name(), ada.Name()));
  for (std::size_t row = 0; row < 2; ++row)
    EXPECT_EQ(FindChild(*At(entries).Children()[row], "Own")->ActiveSelf(), row == 1);
}

// Loses the sign-in for good on two screens, by signing out and forgetting the account. The list
// gives way to the landing screen, while the form for adding leads to the login.
TEST_F(Friends, WhoseSignInIsLostIsntPromisedAConnection) {
  Open("Friends");
  AccountProvider::Find().Out();
  AccountProvider::Find().Forget();
  Await("Landing");

  SignInAtOnce(ada);
  Click("Tools/Friends");
  Click("Panel/Buttons/Add");
  AccountProvider::Find().Out();
  AccountProvider::Find().Forget();
  Await("Login");
}

}  // namespace
}  // namespace client::menus
