#include "support/gameserver/game_server.h"

#include <gmock/gmock.h>

#include "client/match/model/kavon_entities.h"
#include "client/menus/lobby/play_queue.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/service/rate_limit.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/console/command_line.h"
#include "foundation/commands/finder.h"
#include "framework/match/model/message_queues.h"
#include "framework/menus/dialogs/answers.h"
#include "framework/menus/dialogs/notices.h"
#include "framework/menus/options/account_prefs.h"
#include "framework/menus/start/program.h"
#include "framework/online/account/achievements.h"
#include "platform/storage/files.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"
#include "support/gameserver/service.h"
#include "support/menus/online_test.h"
#include "support/service/plain.h"
#include "support/service/publications.h"

namespace framework::menus {
namespace {

// This is one attribute as the server would send it, ready to be put into the list that
// AccountUpdate() builds.
constexpr char motdIsOff[] = R"({"name":10230,"value":{"1":0}})";

// Builds the message by which the server tells of an account's attributes. They are put between
// the brackets just as they are, so the caller must pass valid JSON and separate several of them
// with commas.
std::string AccountUpdate(const standin::Account& account, const std::string& attributes) {
  return R"({"name":"AccountPropertiesUpdated","value":{"accountID":")" + account.id + R"(","attributes":[)" +
         attributes + "]}}";
}

class HomeAtGameServer : public OnlineTest {
 protected:
  HomeAtGameServer() {
    program = OwnProgram;
    Configure(gameServer.Configuration());
  }

  // Tests call this again to restart the program. The server has to join the loop after each
  // launch and before the wait for the home screen.
  void LaunchHome() {
    Launch();
    gameServer.JoinLoop();
    Await("Home");
  }
  // What a label of the panel says: nothing while it is hidden.
  std::string Panel(const std::string& name) {
    const SceneObject& label = At("Dialogs/Home/Look/Account/" + name);
    return label.ActiveInHierarchy() ? Text("Dialogs/Home/Look/Account/" + name) : "";
  }

  standin::GameServer gameServer{service.accounts};
};

TEST_F(HomeAtGameServer, WhoKeepsTheirPlaceInAQueueIsNotToldThatItIsLost) {
  standin::TellOfService(gameServer, service);
  LaunchHome();
  const standin::Account& ada = service.accounts.Add("Ada");
  SignInAtOnce(ada);
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  service.queues.Join("PBMTwoPlayer", ada);
  ASSERT_TRUE(RunUntil([&] { return DialogRenderer::IsOpen<QueuePopup>(); }));
  Settle();
  Stroke(Key::Escape);
  // The server forgets the session, but the service still has the account in its queue. So the
  // program must come back, find its place kept, and not open the popup again.
  gameServer.HangUp(/*forget=*/true);
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  Settle();
  EXPECT_FALSE(DialogRenderer::IsOpen<QueuePopup>());
  EXPECT_THAT(Panel("Queue"), testing::StartsWith("A match should be found"));

  // The place is given up behind the program's back, and the connection is cut right after, so the
  // program learns of the loss when it returns.
  service.queues.Leave("PBMTwoPlayer", ada);
  gameServer.HangUp(/*forget=*/true);
  ASSERT_TRUE(RunUntil([&] { return DialogRenderer::IsOpen<QueuePopup>(); })) << "this time it is lost";
  Settle();
  Stroke(Key::Escape);
  // The popup for joining is awaited and closed first, so that one seen after signing out could
  // only come from the sign-out itself.
  service.queues.Join("PBMTwoPlayer", ada);
  ASSERT_TRUE(RunUntil([&] { return DialogRenderer::IsOpen<QueuePopup>(); }));
  Settle();
  Stroke(Key::Escape);
  AccountProvider::Find().Out();
  Settle();
  EXPECT_FALSE(DialogRenderer::IsOpen<QueuePopup>());
  TakeComplaints();
}

TEST_F(HomeAtGameServer, AGuestSeesWhatTheGameServerTells) {
  // The server has to know what to tell before the program starts, because the version is shown
  // even to somebody who is signed out.
  standin::TellOfService(gameServer, service);
  LaunchHome();
  Picture("framework-home-signed-out");
  EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
  EXPECT_EQ(Panel("User") + Panel("Message") + Panel("Countdown"), "");
  EXPECT_EQ(Panel("Version"), "Server version stand-in");
  Click("Dialogs/Home/Look/Account/Guest");
  Await("Agreement");
  Click("Panel/Content/Toggles/Accept");
  Click("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunUntil([&] { return !Panel("Message").empty(); }));
  EXPECT_THAT(Panel("User"), testing::HasSubstr("Guest+"));
  EXPECT_EQ(Panel("Message Title"), "Market Day");
  EXPECT_THAT(Panel("Countdown"), testing::StartsWith("The server restarts in 0:"));
  EXPECT_TRUE(RunUntil([&] { return Text("Dialogs/Home/Look/Title") == "The Forest Table, Newly Laid"; }));

  standin::Account& guest = service.accounts.At(AccountProvider::LocalAccountID());
  service.notifications.Add(guest, R"({"name":"GetLobbyChat","value":{}})");
  EXPECT_TRUE(RunUntil([&] { return Panel("Notices") == "You have a notice."; }));
  // The account prompt is opened before the queue is joined, so that the popup has something to
  // appear over. Two strokes of Escape are then needed: the first closes the popup only, and the
  // second the prompt.
  Click("Dialogs/Home/Look/Account/Sign In");
  Await("Account");
  service.queues.Join("PBMTwoPlayer", guest);
  ASSERT_TRUE(RunUntil([&] { return DialogRenderer::IsOpen<QueuePopup>(); }));
  Settle();
  Picture("framework-queue-over-account");
  Stroke(Key::Escape);
  EXPECT_FALSE(DialogRenderer::IsOpen<QueuePopup>()) << "it stands in front of the prompt";
  EXPECT_EQ(Screen(), "Account");
  Stroke(Key::Escape);
  EXPECT_TRUE(RunUntil([&] { return Panel("Queue") == "A match should be found within 2 minutes."; }));
  Picture("framework-home-queue");
  Click("Dialogs/Home/Look/Buttons/Online");
  Await("Online Games");
  Click("Find");
  Await("Matchmaking");
  // The matchmaking screen must know of the place in the queue too, although it was taken on the
  // service's side and not by a click here.
  ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<PlayQueue>().IsWaiting(); }));
  Stroke(Key::Escape);
  Await("Online Games");
  Stroke(Key::Escape);
  Await("Home");
  EXPECT_EQ(Panel("Queue"), "A match should be found within 2 minutes.");
  // This skips the two minutes that were promised, after which the panel must change its words and
  // not promise them again.
  Clock::Main().Advance(120);
  EXPECT_TRUE(RunUntil([&] { return Panel("Queue") == "You are still in the queue."; }));
  Settle();
  Picture("framework-home-queue-longer");
  Click("Dialogs/Home/Look/Account/Leave Queue");
  ASSERT_TRUE(RunUntil([&] { return DialogRenderer::Top() == Finder::TryFind<QueuePopup>(); }));
  EXPECT_EQ(Text("Messages/Queue/Look/Panel/Message"), "You have left the queue.");
  Click("Messages/Queue/Look/Panel/Buttons/OK");
  // The message alone would prove little, so the service is asked whether the place is really
  // gone.
  EXPECT_FALSE(service.queues.Has("PBMTwoPlayer", guest));
  EXPECT_EQ(Panel("Queue"), "");
  const auto* achievements = Finder::TryFind<AchievementStatuses>();
  // The list must be filled before its first entry can be read for the message below.
  ASSERT_TRUE(RunUntil([&] { return achievements->Initialized(); }));
  gameServer.Send(guest, R"({"name":"AchievementCompleted","value":{"achievement":{"achievementID":")" +
                             achievements->All().begin()->first.ToString() + R"("}}})");
  EXPECT_TRUE(RunUntil([&] { return Panel("Achievement") == "You have completed Never Content."; }));
  Picture("framework-home-guest");
  // The cheat must leave three achievements in the same object that the test already holds.
  Finder::FindOrThrow<Cheats>().RunCheat("quests");
  EXPECT_TRUE(RunUntil([&] { return achievements->All().size() == 3; }));
  gameServer.Send(guest, R"({"name":"SystemMessage","value":{"message":"The market closes early."}})");
  EXPECT_EQ(TakeMessage(), "The market closes early.");
  // The wanted version is changed before the connection is cut, so that the program meets it when
  // it connects again. The one complaint left is about the session that the server was told to
  // forget.
  gameServer.wantedClient = "99";
  gameServer.HangUp(/*forget=*/true);
  EXPECT_TRUE(RunUntil([&] { return DialogRenderer::Top() == Finder::TryFind<UpgradeDialog>(); }));
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre(testing::HasSubstr("There is no such session")));
}

TEST_F(HomeAtGameServer, MatchesByMailBeginWithFriendsAndAreDismissed) {
  standin::TellOfService(gameServer, service);
  const standin::Account &ada = service.accounts.Add("Ada"), &bob = service.accounts.Add("Bob");
  LaunchHome();
  SignInAtOnce(ada);
  PlatformProvider::Find().Connect(Prefs().SocialService.Get() + "Kavon", "kavon");
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada) && PlatformProvider::Find().Connected(); }));
  // Paths without a dialog in front, such as "Panel/Buttons/Confirm", belong to prompts; those of
  // the mail page begin with this prefix.
  const std::string page = "Dialogs/Mail/Look/", rows = page + "Games/Viewport/Content";
  Click("Dialogs/Home/Look/Tools/Mail");
  EXPECT_THAT(Text(page + "Games/Remark"), testing::StartsWith("No match waits here."));
  Picture("framework-mail-none");

  Click(page + "Buttons/New");
  Await("Question");
  EXPECT_THAT(Text("Panel/Content/Message"), testing::HasSubstr("no friends yet"));
  Click("Panel/Buttons/Confirm");
  Await("Add Friend");
  Stroke(Key::Escape);
  service.social.Befriend(ada, bob);
  // The friendship was made on the service's side after the program had connected, so the program
  // is told to fetch its friends again.
  PlatformProvider::Find().UpdateFriends();
  ASSERT_TRUE(RunUntil([] { return !PlatformProvider::Find().Friends.All().empty(); }));
  // Goes as far as the question about empty seats and leaves it open, so that the caller can
  // either answer it or escape. Entry 1 of the list is Bob, the only friend.
  const auto chooseBob = [&] {
    Click(page + "Buttons/New");
    Await("Friend Game");
    At("Panel/Content/First").Find<Dropdown>()->SetValue(1);
    Click("Panel/Buttons/Confirm");
    EXPECT_THAT(Text("Messages/Answers/Look/Panel/Message"), testing::HasSubstr("empty seats"));
  };
  chooseBob();
  Picture("framework-mail-computers");
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Home") << "and nobody is called";
  chooseBob();
  Click("Messages/Answers/Look/Panel/Buttons/Answers/1");
  EXPECT_EQ(TakeMessage(), "Your match has begun. The game server has told Bob.");
  ASSERT_TRUE(RunUntil([&] { return !At(rows).Children().empty(); }));
  EXPECT_THAT(Text(rows + "/Game/Text"), testing::StartsWith("With Bob. "));
  Picture("framework-mail");
  EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
  // Exactly one match proves that the first attempt, which ended with Escape, left none behind.
  ASSERT_EQ(service.games.All().size(), 1u);
  EXPECT_TRUE(service.games.All()[0]->plan.IsByMail());

  namespace json = boost::json;
  // The summary is kept as an object that the test can change. The program sees a change only
  // after answer() has been called again.
  json::object game = json::parse(service.games.All()[0]->Summary()).as_object();
  // The list is turned into text at the time of the call and kept in the handler, so later changes
  // to the object don't reach it.
  const auto answer = [&] {
    service.network.On("GET", "/game/v1/getgames",
                       [list = json::serialize(json::array{game})](const auto&) { return standin::JsonAnswer(list); });
  };
  const auto isTold = [&](const char* state) {
    return RunUntil([&] { return Text(rows + "/Game/Text").starts_with(state); });
  };
  game["selectionPlayers"] = json::array{ada.id};
  answer();
  EXPECT_TRUE(isTold("With Bob. It is your turn."));
  // The number of waiting matches is shown at the home dialog's mail button, so the page is left
  // to read it and opened again afterwards.
  Stroke(Key::Escape);
  EXPECT_EQ(Text("Dialogs/Home/Look/Tools/Mail/Pip"), "1");
  Click("Dialogs/Home/Look/Tools/Mail");
  // The results are a text that holds JSON, not a nested object, so they stand in a raw literal of
  // their own.
  game["gameResults"] = R"({"name":"GameResults","value":{"gameID":")" + service.games.All()[0]->plan.id + R"("}})";
  answer();
  EXPECT_TRUE(isTold("With Bob. This match is over.")) << "the open list follows";
  Click(rows + "/Game/Dismiss");
  // Dismissing must reach the service: the account gives up its seat there, and the row disappears
  // here.
  EXPECT_TRUE(RunUntil([&] { return !service.games.All()[0]->Seats(ada); }));
  EXPECT_TRUE(RunUntil([&] { return service.network.Requests("event=match").size() == 1; }, 5))
      << "it counts as if its results had been seen";
  EXPECT_TRUE(At(rows).Children().empty());
  AccountProvider::Find().Out();
  // Nothing in particular is awaited. The program just gets a moment to notice the sign-out.
  RunUntil([] { return false; }, 1);
  EXPECT_THAT(Text(page + "Games/Remark"), testing::StartsWith("You are signed out."));
}

TEST_F(HomeAtGameServer, SwitchesFollowTheAccountAndTurnBackWhenTheServerRefuses) {
  const standin::Account& ada = service.accounts.Add("Ada");
  const std::string page = "Dialogs/Options/Look/Account/", motd = page + "Switches/Message of the Day";
  const auto isOn = [&] { return At(motd).Find<Toggle>()->IsOn(); };
  // Restarts the program and opens the options. Signed out, the condition holds at once, because
  // the server isn't serving the account; signed in, it waits until the server does.
  const auto openOptions = [&](bool signedIn) {
    LaunchHome();
    if (signedIn) SignInAtOnce(ada);
    ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada) == signedIn; }));
    Click("Dialogs/Home/Look/Buttons/Options");
  };
  openOptions(/*signedIn=*/false);
  EXPECT_FALSE(At(motd).Find<Toggle>()->Interactable());
  EXPECT_THAT(Tooltip(motd), testing::StartsWith("The game server keeps this"));
  EXPECT_THAT(Text(page + "Achievements/Empty"), testing::StartsWith("Your achievements show here while"));

  openOptions(/*signedIn=*/true);
  ASSERT_TRUE(RunUntil([&] { return At(page + "Achievements/Viewport/Content/Rows").Children().size() == 2; }));
  Picture("framework-options-signed-in");
  EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
  ASSERT_TRUE(isOn());
  Click(motd);
  // The change has to reach the server before the program is started again, or the next start
  // would have nothing to show.
  EXPECT_TRUE(RunUntil([&] { return !gameServer.Heard().empty(); }));

  openOptions(/*signedIn=*/true);
  // After the restart the switch can only be off because the server kept the change and told of
  // it.
  EXPECT_TRUE(RunUntil([&] { return !isOn(); }));
  // From here on the server answers that the switch is off, whatever was asked. Turning it on is
  // therefore refused, and the program must turn it back and say so.
  gameServer.On("SetAccountSettings",
                [](const auto& account, const auto&) { return std::vector{AccountUpdate(account, motdIsOff)}; });
  Aim(motd);
  EXPECT_THAT(TakeMessage(), testing::HasSubstr("didn't keep that change"));
  EXPECT_FALSE(isOn());
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre("Could not save AccountSettings."));
}

TEST_F(HomeAtGameServer, ASwitchIsDecidedOnlyByWhatTheServerSaysOfTheSwitches) {
  const standin::Account& ada = service.accounts.Add("Ada");
  // The token is kept because the test signs in with it a second time, which stands for a renewal.
  const auto token = JSON::Parse<PlatformTokenPtr>(ada.Token());
  BoolServerSettingDefinition& motd = AccountPrefs().MessageOfTheDay;
  // This replaces the server's own answer to a save. The message that the switch is off comes only
  // with the update that is sent by hand further down.
  gameServer.On("SetAccountSettings",
                [](const auto& account, const auto&) { return std::vector{AccountUpdate(account, "")}; });
  LaunchHome();
  AccountProvider::Find().In(token);
  // The settings must have arrived before one is changed, or their arrival could be mistaken for
  // an answer to the change.
  ASSERT_TRUE(
      RunUntil([&] { return gameServer.Serves(ada) && Finder::FindOrThrow<ServerSettingStorage>().Initialized(); }));
  motd.Set(false);
  RunUntil([] { return false; }, 1);
  // The answer to the save has come by now and must not have turned the switch back.
  EXPECT_FALSE(motd.Get());
  gameServer.Send(ada, AccountUpdate(ada, motdIsOff));
  RunUntil([] { return false; }, 1);
  EXPECT_FALSE(motd.Get());

  // A token that is renewed changes nothing, but another account has switches of its own.
  AccountProvider::Find().In(token);
  EXPECT_FALSE(motd.Get());
  const standin::Account& bo = service.accounts.Add("Bo");
  AccountProvider::Find().In(JSON::Parse<PlatformTokenPtr>(bo.Token()));
  // No time passes between the sign-in and this check, so the other account's value has to apply
  // at once and not only when the server has answered.
  EXPECT_TRUE(motd.Get());
  EXPECT_TRUE(RunUntil([&] { return gameServer.Serves(bo); }));

  // A change that an account hasn't saved doesn't reach the next one.
  motd.SetWithoutSave(false);
  EXPECT_FALSE(motd.Get());
  const standin::Account& cy = service.accounts.Add("Cy");
  AccountProvider::Find().In(JSON::Parse<PlatformTokenPtr>(cy.Token()));
  EXPECT_TRUE(motd.Get());
  ASSERT_TRUE(
      RunUntil([&] { return gameServer.Serves(cy) && Finder::FindOrThrow<ServerSettingStorage>().Initialized(); }));
  // Saving now must not bring back the value that was set while the account before was signed in.
  motd.Save();
  EXPECT_TRUE(motd.Get());
}

TEST_F(HomeAtGameServer, AnotherAccountSignsInThroughTheForm) {
  const standin::Account &ada = service.accounts.Add("Ada"), &bob = service.accounts.Add("Bob");
  LaunchHome();
  // The first account is signed in directly, so that the form is used only for the change from one
  // account to another.
  SignInAtOnce(ada);
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  Click("Dialogs/Home/Look/Account/Sign In");
  Click("Panel/Content/Change Account");
  Fill("Panel/Content/Email", bob.email);
  Fill("Panel/Content/Password", bob.password);
  // Return sends the form. The agreement still has to be accepted before the server serves the new
  // account.
  Stroke(Key::Return);
  Await("Agreement");
  Click("Panel/Content/Toggles/Accept");
  Click("Panel/Buttons/Confirm");
  EXPECT_TRUE(RunUntil([&] { return gameServer.Serves(bob); }));
  Await("Home");
  EXPECT_EQ(Panel("User"), "Signed in as Bob+1002");
}

TEST_F(HomeAtGameServer, LearnsHowToReachTheDevice) {
  // Stands for the device's push service. It raises its token within the very call that asks
  // whether messages are available, so whoever listens must have begun to do so before asking.
  struct Push : PushMessages {
    void CheckAvailable(std::function<void(bool)> done) override {
      done(true);
      OnToken.Raise("device-7");
    }
  };
  LaunchHome();
  // It is put in place after the launch and before the sign-in, so the program can't rely on
  // having asked for it at its start.
  Device::Main().bridge.pushMessages = std::make_unique<Push>();
  SignInAtOnce(service.accounts.Add("Ada"));
  const auto heard = testing::Contains(testing::HasSubstr(R"("deviceID":"device-7")"));
  EXPECT_TRUE(RunUntil([&] { return testing::Matches(heard)(gameServer.Heard()); }));
}

TEST_F(HomeAtGameServer, ASuggestedScenarioIsPlayedAtOnceAndOtherMatchesAreToldOf) {
  standin::TellOfService(gameServer, service);
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchHome();
  SignInAtOnce(ada);
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  const auto suggest = [&](const char* scenario) {
    gameServer.Send(ada, std::string(R"({"name":"ScenarioSuggested","value":{"behaviorType":"Normal","scenarioID":")") +
                             scenario + R"(","notification":{"title":"All set?","text":"Have a look."}}})");
  };
  // A prompt is opened first, so that the suggestions arrive while something else is in front.
  // They must wait until Escape has closed it.
  Click("Dialogs/Home/Look/Account/Sign In");
  suggest("00000000-0000-0000-0000-000000000001");
  suggest("3f6a1d52-7c0e-4b8b-9d57-1e0c9a4b7f10");
  EXPECT_FALSE(RunUntil([] { return DialogRenderer::IsOpen<MultiResultDialogInt>(); }, 3)) << "over another dialog";
  Stroke(Key::Escape);
  ASSERT_TRUE(RunUntil([] { return DialogRenderer::Top() == Finder::TryFind<MultiResultDialogInt>(); }));
  Settle();
  Picture("framework-suggestion");
  Click("Messages/Answers/Look/Panel/Buttons/Answers/0");
  // The function is called on the spot. The result of its wait is ignored, and the object is
  // looked up once more, so a match that never came gives null and fails the assertion below.
  const auto* table = [&]() -> const match::OtherMatchesNews* {
    RunUntil([] { return Scenes::Main().Find<match::OtherMatchesNews>() && client::match::TryMatchEntities(); });
    return Scenes::Main().Find<match::OtherMatchesNews>();
  }();
  ASSERT_TRUE(table);
  RunUntil([] { return false; }, 0.5);

  // Another match of theirs has ended meanwhile.
  service.notifications.Add(
      ada, R"({"name":"GameResults","value":{"gameID":"00000000-0000-0000-0000-000000000007","results":[]}})");
  // The service sends news of a match that isn't the one at this table, and the sign must appear
  // while play goes on.
  EXPECT_TRUE(RunUntil([&] { return table->sign->ActiveSelf(); }, 3));
  EXPECT_EQ(table->label->Text(), "News from another match");
  RunUntil([] { return false; }, 9);
  Picture("framework-other-match");
}

TEST_F(HomeAtGameServer, OfManyAnnouncementsTheFirstAreShown) {
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchHome();
  SignInAtOnce(ada);
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  for (int i = 0; i < 100; ++i)
    gameServer.SendToAll(standin::Envelope("SystemMessage", {{"message", "Announcement " + std::to_string(i)}}));
  std::size_t shown = 0;
  // Each message must appear within the time given, or the loop ends. The limit of 20 stops it if
  // they keep coming, and must stay above RateLimit::Most for the count to prove anything.
  for (; shown < 20 && RunUntil([this] { return Screen() == "Message"; }, 3); ++shown) {
    Settle();
    Stroke(Key::Escape);
  }
  EXPECT_EQ(shown, client::shell::RateLimit::Most);
}

TEST_F(HomeAtGameServer, ADemoHasNoAccounts) {
  // This is configured in addition to what the constructor did, and before the launch, since the
  // program is to start as a demo.
  Configure("DemoBuild=true\n");
  LaunchHome();
  EXPECT_FALSE(At("Dialogs/Home/Look/Account").ActiveSelf());
}

TEST_F(HomeAtGameServer, TheExpansionFileIsFetchedAtTheStartUnlessItsStoreIsAway) {
  const std::string whole(100'000, 'v');
  const std::filesystem::path file = home.Path() / "data/expansion/main.1373.vorn.obb";
  // An expansion file of an earlier version is laid beside the place of the new one, to see that
  // it doesn't stay.
  const std::filesystem::path older = file.parent_path() / "main.1372.vorn.obb";
  std::filesystem::create_directories(older.parent_path());
  files::Write(older, "old");
  Configure(standin::PublishExpansion(service.network, whole));
  // The first five requests for the file are refused, so the first start has to give up and still
  // reach the home screen.
  service.network.Fail({.fault = standin::Fault::Refuse, .about = ".obb", .times = 5, .status = 503});
  LaunchHome();
  // Neither file may exist: the new one couldn't be fetched, and the old one must be gone all the
  // same.
  EXPECT_FALSE(std::filesystem::exists(file) || std::filesystem::exists(older));
  EXPECT_THAT(TakeComplaints(), testing::Contains(testing::HasSubstr("expansion file can't be installed")));
  service.network.StopFailing();
  LaunchHome();
  EXPECT_EQ(files::Read(file), whole);

  // The file was checked before, so the store isn't asked. Only a program that must ask notices that the store takes
  // connections and doesn't answer.
  service.network.Fail({.fault = standin::Fault::Ignore, .about = ".obb", .times = standin::Failure::Always});
  LaunchHome();
  EXPECT_THAT(TakeComplaints(), testing::IsEmpty());
  // Without the stored version the program has to ask the store again. It must reach the home
  // screen soon although no answer comes, both with the file still there and without it.
  for (const bool isThere : {true, false}) {
    Device::Main().preferences.Delete("ObbVersion");
    // The deletion is saved because the program is started again and must not find the old value.
    Device::Main().preferences.Save();
    if (!isThere) std::filesystem::remove(file);
    LaunchHome();
    EXPECT_LT(Clock::Main().RealTime(), 30);
    EXPECT_THAT(TakeComplaints(), testing::ElementsAre(testing::HasSubstr("The store doesn't answer")));
  }
}

TEST_F(HomeAtGameServer, TellsWhenTheLineIsSlowOrBroken) {
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchHome();
  SignInAtOnce(ada);
  // The panel must be empty before the silence begins, so that the text seen later can only come
  // from it.
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada) && Panel("Connection").empty(); }));
  // The connection isn't cut here, the server just says nothing more. The program first calls the
  // line slow, and only after more silence does it begin to mend it.
  gameServer.FallSilent();
  EXPECT_TRUE(RunUntil([&] { return Panel("Connection") == "The connection to the game server is slow."; }));
  Picture("framework-home-slow");
  EXPECT_TRUE(RunUntil([&] { return Panel("Connection").ends_with("It is being mended."); }));
}

TEST_F(HomeAtGameServer, TellsWhyTheServerIsLeftAlone) {
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchHome();
  SignInAtOnce(ada);
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
  gameServer.Send(ada, R"({"name":"AccountDuplicateLogin","value":{}})");
  // The program must stay away after this message and not connect by itself, which is why the
  // panel offers a button to come back.
  ASSERT_TRUE(RunUntil([&] { return Panel("Connection").ends_with("on another device."); }));
  Settle();
  Picture("framework-home-elsewhere");
  EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
  Click("Dialogs/Home/Look/Account/Come Back");
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada) && Panel("Connection").empty(); }));

  // Both are set before the connection is cut, so that they apply to the next attempt. The dialog
  // must then open, and the panel behind it must name the reason too.
  gameServer.wantedClient = "99";
  gameServer.shunsOldClients = true;
  gameServer.HangUp(/*forget=*/true);
  ASSERT_TRUE(RunUntil([&] { return DialogRenderer::Top() == Finder::TryFind<UpgradeDialog>(); }, 40));
  Settle();
  Picture("framework-upgrade");
  EXPECT_EQ(Panel("Connection"), "This version is too old for the game server.");
  EXPECT_THAT(TakeComplaints(), testing::ElementsAre(testing::HasSubstr("There is no such session")));
}

}  // namespace
}  // namespace framework::menus
