/*
 * Plays the online menus from the landing screen to the match and back, against a service that the
 * test controls. Ada's presses go through the real screens, while Bob and Cleo act directly at the
 * service, so that games change under her hands. Faults are set on the network before the press or
 * event that is to meet them, and then the test waits for the screen that should follow. What is
 * checked is the screen Ada ends on, the texts she reads and what the service has received or
 * still holds.
 */
#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/magnifier/beside.h"
#include "client/match/online/online_host.h"
#include "client/menus/lobby/lobby_games.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/lobby_session.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/lobby.h"
#include "foundation/util/seeded_random.h"
#include "platform/app.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/selectable.h"
#include "runtime/object_path.h"
#include "support/menus/online_test.h"
#include "support/service/plain.h"

namespace client::menus {
namespace {

using standin::Fault;
using standin::Line;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The rows of the game list lie under this path. With "/Game" added it leads to the first row, so
// a case that opens a game depends on the order of the list.
constexpr char list[] = "Columns/Open/List/Viewport/Content";

// Ada uses the screens. Bob and Cleo act at the service.
class Lobby : public OnlineTest {
 protected:
  // Returns the id of the new game. Bob himself fills one of the human seats, so 3 leaves two
  // free. He holds OstrelBryx, which is why Ada's first step through the factions lands on Skerra
  // Dynasties in many cases.
  std::string BobCreates(int humanSeats, std::string password = "", std::string type = "Live") {
    return service.lobby.Create({.plan = {.players = {{&bob, {{"Faction", "OstrelBryx"}}}}, .matchType = type},
                                 .humanSeats = humanSeats,
                                 .password = password});
  }

  // Presses and then waits for the screen named by leadsTo. This overload would hide the inherited
  // Click, which the using declaration below brings back.
  void Click(std::string_view path, const std::string& leadsTo) {
    Click(path);
    Await(leadsTo);
  }
  using OnlineTest::Click;
  // Reads the message and puts it away.
  void Told(std::string_view key, const std::string& leadsTo, const std::string& about = "") {
    // A failed ASSERT leaves just this helper, not the test, so the lines after the call still run
    // and may fail as well. The first failure is the one to read.
    ASSERT_TRUE(RunUntil([&] { return Screen() == "Message"; }, 40))
        << Screen() << " stands where " << key << " should";
    // Messages without a name in them get an empty argument.
    EXPECT_EQ(TakeMessage(), L::LT(key, {about}));
    Await(leadsTo);
  }

  void GoOnline() {
    LaunchSignedIn("Ada");
    // While this is false, Create opens a message instead of the set-up screen.
    KavonPrefs().SeenSecondWendrikCreate.Set(true);
    Click("Buttons/Online", "Online Games");
  }
  // Gives one text for each row from top to bottom, such as "Bob's Game: 2 seats free".
  std::vector<std::string> Rows() const {
    std::vector<std::string> rows;
    for (const auto& row : At(list).Children())
      rows.push_back(FindChild(*row, "Heading/Title")->Find<Label>()->Text() + ": " +
                     FindChild(*row, "Free")->Find<Label>()->Text());
    return rows;
  }
  void OpenFirstGame() { Click(std::string(list) + "/Game", "Waiting Room"); }
  // The faction is added only where the seat shows one. A free seat thus reads "Free Seat", a
  // taken one "Bob: Ostrel Bryx".
  std::vector<std::string> Seats() const {
    std::vector<std::string> seats;
    for (const std::string seat : {"Seat 1", "Seat 2", "Seat 3", "Seat 4"})
      seats.push_back(Text(seat + "/Band/Label") +
                      (At(seat + "/Faction").ActiveSelf() ? ": " + Text(seat + "/Faction/Title") : ""));
    return seats;
  }
  // A hidden button counts as one that can't be pressed, so a false result doesn't tell which of
  // the two it is.
  bool CanPress(std::string_view button) const {
    return At(button).ActiveSelf() && At(button).Find<Selectable>()->IsInteractable();
  }
  // Returns whether the screen shows that it waits.
  bool IsWaiting() const { return At("Waiting/Sign").ActiveSelf(); }
  void AwaitMatch() {
    // The match object can exist while the waiting screen still covers it, so both conditions are
    // needed.
    ASSERT_TRUE(RunUntil([&] { return Finder::TryFind<VarneOnlineMatch>() && Screen() != "Waiting For Server"; }, 120));
  }
  void LeaveMatch() {
    // The command is held back until the client has arrived in the match. Resigning makes sure
    // that the game doesn't bind Ada in what follows.
    ASSERT_TRUE(RunUntil([] { return Whereabouts::Now() == Place::Match; }));
    Execute(match::KavonExitMatch(/*resign=*/true));
    Await("Landing");
  }

  const standin::Account& bob = service.accounts.Add("Bob");
  // The markup in her name has to appear as plain text wherever the name is shown.
  const standin::Account& cleo = service.accounts.Add("<b>Cleo");
};

TEST_F(Lobby, TheListFollowsTheService) {
  GoOnline();
  EXPECT_TRUE(At("Columns/Open/No Games").ActiveSelf());
  Picture("lobby_empty");

  // The game with the greater id is created first, yet is expected in the second row: the order
  // comes from the ids, not from the time of creation.
  const std::string later = "f0000000-0000-4000-8000-000000000000", earlier = "10000000-0000-4000-8000-000000000000";
  service.lobby.Create({.plan = {.players = {{&bob, {{"Faction", "OstrelBryx"}}}},
                                 .computers = 1,
                                 .options = {{"Timers", "300"}},
                                 .id = later},
                        .humanSeats = 3});
  service.lobby.Create({.plan = {.players = {{&cleo}},
                                 .computers = 1,
                                 .matchType = "Casual",
                                 .options = {{"Timers", "432000"},
                                             {"ChosenMap", "Winter"},
                                             {"BannedFactions", "6,7"},
                                             {"RandomFactions", "True"},
                                             {"CooperativeMode", "True"},
                                             {"AIPlayerMetadata.0", "11;;0;9;;0"}},
                                 .id = earlier},
                        .password = "acorn"});
  Settle();
  EXPECT_THAT(Rows(), ElementsAre("<b>Cleo's Game: 1 seat free", "Bob's Game: 2 seats free"));
  EXPECT_FALSE(At("Columns/Open/No Games").ActiveSelf());
  Picture("lobby_list");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());

  Click("Columns/Open/Password Games");
  // Cleo takes one of Bob's two free seats. Her own game has a password and has just left the
  // list.
  service.lobby.Join(later, {&cleo});
  Settle();
  EXPECT_THAT(Rows(), ElementsAre("Bob's Game: 1 seat free"));
  EXPECT_FALSE(KavonPrefs().ShowOnlinePasswordGames.Get());

  // After a new connection, the list also shows what happened in between.
  service.network.Close(Line::Lobby, 1000);
  // Ada's connection is closed at this moment, so she can't hear of it. The second GetLobbyGames,
  // sent after she has connected again, has to bring the freed seat.
  service.lobby.Leave(later, cleo);
  ASSERT_TRUE(RunUntil([&] { return service.network.Frames(Line::Lobby, "GetLobbyGames").size() == 2; }));
  Settle();
  EXPECT_THAT(Rows(), ElementsAre("Bob's Game: 2 seats free"));

  // Bob's game ends with him. Cleo's is still open but hidden, so the screen has to say why the
  // list is empty.
  service.lobby.Leave(later, bob);
  Settle();
  EXPECT_TRUE(At("Columns/Open/No Games").ActiveSelf());
  EXPECT_THAT(Text("Columns/Open/No Games"), HasSubstr("all have a password"));
  Stroke(Key::Escape);
  Await("Landing");
  // Ada holds no seat, so nothing keeps the connection open once she has left the screens.
  EXPECT_EQ(service.network.Connections(Line::Lobby), 0);
}

TEST_F(Lobby, WhatHappensToAGameIsReportedInTheOrderOfKeysThatTheCollectorReliesOn) {
  CollectAnalytics();
  GoOnline();
  const std::string game = BobCreates(3);
  service.lobby.Join(game, {&cleo});
  service.lobby.Leave(game, cleo);
  Settle();
  // Creating and dropping a game share this order. Joining has host_id before game_id, so its keys
  // are written out in full below. The three events themselves may come in any order.
  const std::string usual = ": account_id occurred environment game_id game_Type is_public host_id game";
  EXPECT_THAT(Reported("LobbyGame"),
              testing::UnorderedElementsAre(
                  "LobbyGameCreate" + usual, "LobbyGameDrop" + usual,
                  "LobbyGameJoin: account_id occurred environment host_id game_id game_Type is_public game"));
}

TEST_F(Lobby, AGameIsSetUpCreatedAndCalledOff) {
  GoOnline();
  Click("Create", "Create Game");
  Click("Details", "Online Game Details");
  // Five bans leave two factions for four seats. That brings up the warning, and Wendrik can't be
  // banned on top.
  for (const char* banned : {"OstrelBryx", "SecondWendrik", "VessaCult", "EbblingCompany", "FenlowAlliance"})
    Click(std::string("Panel/Online/Factions/") + banned);
  EXPECT_FALSE(CanPress("Panel/Online/Factions/Wendrik"));
  EXPECT_TRUE(At("Panel/Warning").ActiveSelf());
  Picture("lobby_details_warning");
  // A second press lifts a ban. With these two back there are four factions again, one for each
  // seat, and the warning goes.
  Click("Panel/Online/Factions/FenlowAlliance");
  Click("Panel/Online/Factions/OstrelBryx");
  EXPECT_FALSE(At("Panel/Warning").ActiveSelf());
  Click("Panel/Online/Pace/Live");
  Click("Panel/Content/Maps/Winter");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  // The blank at the end must be gone when the game arrives at the service, where the password is
  // compared as "acorn".
  Fill("Panel/Online/Password", "acorn ");
  Picture("lobby_details");
  Stroke(Key::Return);
  Await("Create Game");

  // The order matters. Ada takes Ostrel Bryx first, so the automated player, which seat 4 reaches
  // with its second step, starts with Electric Skerra.
  Click("Seat 1/Faction/Arrows/Next");
  Click("Seat 4/Band/Arrows/Next");
  Click("Seat 4/Band/Arrows/Next");
  EXPECT_THAT(Seats(), ElementsAre("You: Ostrel Bryx", "Person", "Person", "Automated: Electric Skerra"));
  Picture("lobby_create");
  // With an automated player in the game, Create first asks whether people play together against
  // it. The answer arrives as CooperativeMode in the request.
  Click("Create", "Cooperation");
  Click("Panel/Content/Together");
  Click("Panel/Buttons/Confirm", "Waiting Room");

  ASSERT_EQ(service.lobby.Open().size(), 1u);
  const standin::Lobby::Waiting game = service.lobby.Open()[0];
  EXPECT_EQ(game.password, "acorn");
  EXPECT_EQ(game.plan.name, "Ada's Game");
  // Three of these bans were made above. The numbers 8 and 9 are in the request even if nothing is
  // banned, as the model tests show.
  EXPECT_THAT(service.network.Frames(Line::Lobby, "CreateLobbyGame"),
              ElementsAre(AllOf(HasSubstr(R"("matchType":"Live")"), HasSubstr(R"("ChosenMap":"Winter")"),
                                HasSubstr(R"("BannedFactions":"5,6,7,8,9")"), HasSubstr(R"("Timers":"300")"),
                                HasSubstr(R"("CooperativeMode":"True")"))));
  EXPECT_THAT(Seats(), ElementsAre("Ada: Ostrel Bryx", "Free Seat", "Free Seat", "Automated: Electric Skerra"));
  EXPECT_FALSE(CanPress("Seat 4/Settings"));
  EXPECT_THAT(Tooltip("Seat 4/Settings"), HasSubstr("Normal")) << "which can only be read here";
  EXPECT_FALSE(CanPress("Start"));
  // A creator alone can't start. Cleo's arrival is what makes the button work.
  service.lobby.Join(game.plan.id, {&cleo}, "acorn");
  Settle();
  EXPECT_TRUE(CanPress("Start"));
  Picture("lobby_room_creator");

  // Going back keeps the seat, and so rules out a second live game.
  Click("Back", "Online Games");
  EXPECT_THAT(Rows(), ElementsAre("Ada's Game: You are in this match"));
  // The filter hides games with a password, but not one in which Ada has a seat.
  Click("Columns/Open/Password Games");
  EXPECT_THAT(Rows(), ElementsAre("Ada's Game: You are in this match")) << "there is no other way back";
  Click("Create", "Create Game");
  // The second game is refused on the set-up screen, and the message names the game that is in the
  // way.
  Click("Create");
  Told("create.game.error.cannotcreatesecondlivegame", "Create Game", "Ada's Game");
  Click("Back", "Online Games");
  OpenFirstGame();
  // Cleo would lose her match.
  Click("Leave", "Question");
  Picture("lobby_room_leave");
  EXPECT_TRUE(TappingDenies());
  Click("Panel/Buttons/Deny", "Waiting Room");
  EXPECT_THAT(service.lobby.Open(), testing::SizeIs(1));
  Click("Leave", "Question");
  Click("Panel/Buttons/Confirm", "Online Games");
  // When the creator leaves, the game is gone, although Cleo still had a seat in it.
  EXPECT_THAT(service.lobby.Open(), IsEmpty());
}

// Else nobody could open any in a lobby where games come and go all the time.
TEST_F(Lobby, AGameCanBeOpenedWhileOthersComeBehindIt) {
  GoOnline();
  // The ids sort by their first letter. "a" goes in front of "b" once, and the others then come
  // behind the first row, which has to stay open to a press.
  for (const std::string first : {"b", "a", "c", "d", "e", "f"}) {
    service.lobby.Create({.plan = {.players = {{&cleo}}, .id = first + "0000000-0000-4000-8000-000000000000"}});
    // The condition is never true, so this simply lets time pass. Other cases use it the same way.
    RunUntil([] { return false; }, 0.2);
  }
  OpenFirstGame();
}

TEST_F(Lobby, AGameThatHasSlidUnderThePointerIsntOpened) {
  constexpr std::size_t known = 20;
  const std::string last = "ffffffff-0000-4000-8000-000000000000";
  service.lobby.Create({.plan = {.players = {{&cleo}}, .id = last}});
  while (service.lobby.Open().size() < known) BobCreates(3);
  GoOnline();
  ASSERT_TRUE(RunUntil([&] { return Rows().size() == known; }));
  // Scrolled to the bottom, the list has to move its rows when it gets shorter.
  At("Columns/Open/List").Find<ScrollView>()->SetNormalizedPosition(vec2(0));
  Settle();
  // The third row from the end. The last one, Cleo's with the greatest id, is about to vanish.
  const SceneObject& pressed = *At(list).Children()[known - 3];
  const vec2 place = match::ScreenAreaOf(pressed).Center();
  service.lobby.Leave(last, cleo);
  ASSERT_TRUE(RunUntil([&] { return Rows().size() < known; }));
  EXPECT_NE(match::ScreenAreaOf(pressed).Center(), place);
  // The press goes to the old place at once. A wait before it would give the list time to settle
  // and miss the moment that matters.
  Platform::Main().Script().Click(place);
  Settle();
  EXPECT_EQ(Screen(), "Online Games");
}

TEST_F(Lobby, HoweverManyGamesWaitWhoCreatesOneMoreComesIntoItsWaitingRoom) {
  // These have a password, so the filter set below keeps them off the screen while the client
  // still has to take them in.
  for (int number = 0; number < 1000; ++number) BobCreates(2, "acorn", "Casual");
  LaunchSignedIn("Ada");
  KavonPrefs().ShowOnlinePasswordGames.Set(false);  // so many rows take their time
  Click("Buttons/Online", "Online Games");
  Click("Create", "Create Game");
  Click("Create", "Waiting Room");
  EXPECT_TRUE(CanPress("Leave"));

  // But the client keeps a limited number of matches, even if the lobby says that they are all hers.
  const standin::Account& ada = *service.lobby.Open().back().plan.players[0].account;
  // With Bob's 1000 and the one she created, that makes 2002 games, two more than the client
  // keeps.
  for (int number = 0; number < 1001; ++number) service.lobby.Create({.plan = {.players = {{&ada}}}});
  Settle();
  EXPECT_EQ(LobbyGames().All().size(), 2000);
}

TEST_F(Lobby, JoiningTakesTheRightPasswordAndLeavingFreesTheSeat) {
  BobCreates(3, "acorn", "Casual");
  GoOnline();
  OpenFirstGame();
  Click("Seat 2/Faction/Arrows/Next");
  EXPECT_THAT(Seats(), ElementsAre("Bob: Ostrel Bryx", "Your Seat: Skerra Dynasties", "Free Seat", "Empty"));
  Picture("lobby_room_visitor");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());

  Click("Join", "Game Password");
  // Nothing is typed yet, so there is nothing to confirm.
  EXPECT_FALSE(CanPress("Panel/Buttons/Confirm"));
  Fill("Panel/Content/Password", "beech");
  Picture("lobby_password");
  Click("Panel/Buttons/Confirm");
  Told("lobby.join.wrongpassword", "Waiting Room");
  Click("Join", "Game Password");
  // Blanks around the password are dropped, otherwise this would be as wrong as "beech".
  Fill("Panel/Content/Password", " acorn ");
  Click("Panel/Buttons/Confirm", "Waiting Room");
  EXPECT_EQ(Seats()[1], "Ada: Skerra Dynasties");
  EXPECT_FALSE(CanPress("Join") || CanPress("Start"));

  // That somebody else leaves is no answer to Ada. Her request is repeated as soon as the lobby names her again.
  service.network.Fail({.fault = Fault::Ignore, .line = Line::Lobby, .about = "LeaveLobbyGame"});
  Click("Leave", "Waiting For Server");
  // Bob creates another game and leaves it at once, so that a notice of somebody leaving reaches
  // Ada while her own request is unanswered. Taking it for her answer would show her as gone while
  // the service still kept her seat.
  service.lobby.Leave(BobCreates(2, "", "Casual"), bob);
  Told("match.resign.failure", "Online Games");
  // Two free seats show that her repeated request did reach the service, even though she was told
  // of a failure.
  EXPECT_THAT(Rows(), ElementsAre("Bob's Game: 2 seats free"));
}

TEST_F(Lobby, AFactionThatSomebodyTakesWhileThePasswordIsTypedBecomesNoOther) {
  const std::string game = BobCreates(3, "acorn");
  GoOnline();
  OpenFirstGame();
  Click("Seat 2/Faction/Arrows/Next");
  Click("Join", "Game Password");
  Fill("Panel/Content/Password", "acorn");
  // Cleo takes the very faction that Ada has chosen. Confirming must neither send the taken
  // faction nor quietly fall back to another or a random one.
  service.lobby.Join(game, {&cleo, {{"Faction", "SkerraDynasties"}}}, "acorn");
  Settle();
  Click("Panel/Buttons/Confirm");
  Told("lobby.join.factiontaken", "Waiting Room");
}

TEST_F(Lobby, WhoeverPressesJoinAsTheirFactionIsTakenJoinsWithNoOther) {
  const std::string game = BobCreates(4);
  GoOnline();
  OpenFirstGame();
  Click("Seat 2/Faction/Arrows/Next");
  // Builds one half of a click, so that the button can go down and come up at different times with
  // Cleo's move in between.
  const auto button = [](bool down) {
    return [down](InputState& input) {
      constexpr auto left = InputState::MouseButton::Left;
      down ? input.mouseButtons.Press(left) : input.mouseButtons.Release(left);
    };
  };
  Platform::Main().Script().Move(match::ScreenAreaOf(At("Join")).Center()).Do(button(true));
  RunUntil([] { return false; }, 0.2);
  // The faction is lost while the button is held. The release must be judged by what Ada saw when
  // she pressed, so she gets the message instead of joining without a faction.
  service.lobby.Join(game, {&cleo, {{"Faction", "SkerraDynasties"}}});
  RunUntil([] { return false; }, 1.3);
  Platform::Main().Script().Do(button(false));
  Told("lobby.join.factiontaken", "Waiting Room");
}

TEST_F(Lobby, ARoomClosesWithItsGame) {
  std::string game = BobCreates(3);
  GoOnline();
  OpenFirstGame();
  Click("Join", "Waiting Room");
  // Bob created the game, so his leaving ends it for Ada too, and the message names him.
  service.lobby.Leave(game, bob);
  Told("lobby.calledoff", "Online Games", "Bob");

  // It fills up while the password is being typed.
  game = BobCreates(2, "acorn");
  Settle();
  OpenFirstGame();
  Click("Join", "Game Password");
  // Cleo takes the last seat and the game starts without Ada. Her password dialog has to close
  // along with the room behind it.
  service.lobby.Join(game, {&cleo}, "acorn");
  Told("dialogmessages.lobbyended.message", "Online Games");
  EXPECT_THAT(Rows(), IsEmpty());
}

TEST_F(Lobby, WhoseFactionIsTakenAtTheSameMomentLeavesAgain) {
  // Bob takes no faction here, so Ada's first step reaches Ostrel Bryx.
  const std::string game = service.lobby.Create({.plan = {.players = {{&bob}}}, .humanSeats = 4});
  GoOnline();
  OpenFirstGame();
  Click("Seat 2/Faction/Arrows/Next");
  Click("Join", "Waiting Room");
  // Cleo can draw just one faction, the one Ada has joined with. The two can't both play, and
  // Ada's client gives up her seat, which leaves Bob and Cleo.
  service.lobby.Join(game, {&cleo, {{"AllowedRandomFactions", "1"}}});
  Told("waitingforplayers.invalidePlayerState", "Online Games");
  EXPECT_EQ(service.lobby.Open()[0].plan.players.size(), 2u);

  OpenFirstGame();
  // Back in the room, her seat is the third and still shows her choice. Joining with it is now
  // refused beforehand, because Cleo would have nothing left to draw.
  EXPECT_THAT(Seats()[2], testing::EndsWith("Ostrel Bryx"));
  Click("Join");
  Told("waitingforplayers.norandomfactions", "Waiting Room");
}

TEST_F(Lobby, OneLiveGameAtATime) {
  GoOnline();
  BobCreates(3);
  Settle();
  OpenFirstGame();
  Click("Join", "Waiting Room");
  Click("Back", "Online Games");
  // The low id puts Cleo's game above Bob's, so the press below meets hers. The message then names
  // Bob's game, where Ada already waits.
  service.lobby.Create({.plan = {.players = {{&cleo}}, .id = "00000000-0000-4000-8000-000000000001"}});
  Settle();
  Click(std::string(list) + "/Game");
  Told("create.game.error.cannotjoinsecondlivegame", "Online Games", "Bob's Game");
}

TEST_F(Lobby, WhoGoesBackFromTheRoomOfALiveGameIsToldThatTheyStillWait) {
  const std::string game = BobCreates(3);
  GoOnline();
  EXPECT_FALSE(IsWaiting());
  OpenFirstGame();
  Click("Join", "Waiting Room");
  Click("Back", "Online Games");
  Picture("lobby_waiting");
  // Leaving the online screens keeps the live seat, so the landing screen has to show the sign,
  // and quitting has to ask first.
  Click("Back", "Landing");
  EXPECT_TRUE(IsWaiting());
  Picture("landing_waiting");
  Click("Buttons/Quit", "Question");
  EXPECT_THAT(Text("Panel/Content/Message"), HasSubstr("You then leave the live match"));
  EXPECT_TRUE(TappingDenies());
  Click("Panel/Buttons/Deny", "Landing");
  // The room is long closed, but the news still has to reach her on the landing screen and take
  // the sign away.
  service.lobby.Leave(game, bob);
  Told("lobby.calledoff", "Landing", "Bob");
  EXPECT_FALSE(IsWaiting());
}

TEST_F(Lobby, TheLastToJoinStartsTheMatch) {
  BobCreates(2);
  GoOnline();
  OpenFirstGame();
  // The start is announced twice. A client that acted on both would ask for two player sessions.
  service.network.Fail({.fault = Fault::Repeat, .line = Line::Lobby, .about = "LobbyGameStarted"});
  // What follows is a match and not a menu, so the wait is left to AwaitMatch.
  Aim("Join");
  AwaitMatch();
  EXPECT_EQ(service.network.Requests("createplayersession").size(), 1u);
  // The lobby has done its part once the match is there, so the connection is closed.
  EXPECT_EQ(service.network.Connections(Line::Lobby), 0);
}

TEST_F(Lobby, AnEarlyStartIsTriedAgainAndASeatThatIsRefusedIsAskedForAnew) {
  GoOnline();
  Click("Create", "Create Game");
  Click("Create", "Waiting Room");
  service.lobby.Join(service.lobby.Open().at(0).plan.id, {&bob});
  Settle();
  // The first attempt gets no answer. After the message she is back in the room, still with her
  // seat, and can press Start again.
  service.network.Fail({.fault = Fault::Ignore, .line = Line::Lobby, .about = "StartLobbyGameEarly"});
  Click("Start");
  Told("disconnect.timeout", "Waiting Room");

  // One refusal of the session has to be overcome without asking her. A single playturn request
  // shows that the second attempt didn't enter the match twice.
  service.network.Fail({.fault = Fault::Refuse, .about = "createplayersession", .status = 404});
  Aim("Start");
  AwaitMatch();
  EXPECT_EQ(service.network.Requests("playturn").size(), 1u);
  EXPECT_THAT(TakeComplaints(), testing::Contains(HasSubstr("createplayersession")));
}

TEST_F(Lobby, AMatchThatNeverComesIsNotWaitedForWithoutEnd) {
  BobCreates(2);
  GoOnline();
  OpenFirstGame();
  // Without the announcement the client has to find out by itself that the match has begun. Four
  // refusals stand for a match that takes its time, so it has to keep asking.
  service.network.Fail({.fault = Fault::Drop, .line = Line::Lobby, .about = "LobbyGameStarted"});
  // The match takes a while to begin.
  service.network.Fail({.fault = Fault::Refuse, .about = "isplayerstillactiveingame", .times = 4, .status = 404});
  Click("Join", "Waiting Room");
  EXPECT_TRUE(At("Starting").ActiveSelf());
  Picture("lobby_room_starting");
  AwaitMatch();
  LeaveMatch();

  BobCreates(2);
  Click("Buttons/Online", "Online Games");
  OpenFirstGame();
  service.network.Fail({.fault = Fault::Drop, .line = Line::Lobby, .about = "LobbyGameStarted"});
  // Now the answer stays the same for good, and the client must give up with a message instead of
  // showing a room that can't start.
  service.network.Fail(
      {.fault = Fault::Refuse, .about = "isplayerstillactiveingame", .times = standin::Failure::Always, .status = 404});
  Aim("Join");
  Told("dialogmessages.lobbyended.message", "Online Games");
  // A fault set to Always doesn't run out, so it would spoil the third part.
  service.network.StopFailing();

  BobCreates(2);
  Settle();
  OpenFirstGame();
  // Two refusals are more than the client overcomes alone. Ada reads the message, is asked whether
  // to try again, and her yes leads into the match.
  service.network.Fail({.fault = Fault::Refuse, .about = "createplayersession", .times = 2, .status = 404});
  Click("Join");
  Await("Message");
  Click("Panel/Buttons/Ok", "Question");
  Aim("Panel/Buttons/Confirm");
  AwaitMatch();
  EXPECT_THAT(TakeComplaints(), testing::Contains(HasSubstr("createplayersession")));
}

TEST_F(Lobby, AFullRoomThatNeverStartsIsToldOfOnceAndIsInNobodysWay) {
  // The game fills up but the service doesn't start it, so the room would wait without end.
  service.lobby.startsGames = false;
  BobCreates(2);
  GoOnline();
  OpenFirstGame();
  Aim("Join");
  Told("dialogmessages.lobbyended.message", "Online Games");
  service.lobby.Create({.plan = {.players = {{&cleo}}}, .humanSeats = 3});
  Settle();
  OpenFirstGame();
  // Going in and out of a room must not bring the message about the stuck game back. Nor may that
  // game count as a live one that forbids joining Cleo's.
  Click("Back", "Online Games");
  OpenFirstGame();
  Click("Join", "Waiting Room");
  EXPECT_TRUE(CanPress("Leave"));
}

TEST_F(Lobby, AMatchThatIsNotNamedWhenItBeginsIsFoundByItsGame) {
  BobCreates(2);
  GoOnline();
  OpenFirstGame();
  service.network.Fail({.fault = Fault::Drop, .line = Line::Lobby, .about = "LobbyGameStarted"});
  // The first question about the match is refused, so the client can't get there before the
  // nameless announcement below arrives.
  service.network.Fail({.fault = Fault::Refuse, .about = "isplayerstillactiveingame", .status = 404});
  Click("Join", "Waiting Room");
  // An announcement without a game can't be matched to a room. It leaves a complaint, and the
  // client goes on to look for the match by the game that it knows.
  LobbySession().DispatchOfflineMessage(std::make_shared<LobbyGameStarted>());
  AwaitMatch();
  EXPECT_THAT(TakeComplaints(), testing::Contains(HasSubstr("doesn't name its game")));
}

TEST_F(Lobby, AMatchThatBeginsUnheardFindsItsPlayerWhereverTheyAre) {
  standin::Account& ada = LaunchSignedIn("Ada");
  const auto goesAway = [&] { service.network.GoAway(); };
  const auto closes = [&] { service.network.Close(Line::Lobby, 1000); };
  // A new signature makes the token that the client holds worthless, and 1008 closes the
  // connection for a breach of policy. The client has to get a new token before it can come back.
  const auto refusesTheToken = [&] {
    ada.signature += "-anew";
    service.network.Close(Line::Lobby, 1008);
  };
  // Each row has the screen on which Ada waits, the presses of Back that lead there from the room,
  // and the way the connection is lost.
  const struct {
    const char* screen;
    int stepsBack;
    std::function<void()> loss;
  } cases[] = {{"Waiting Room", 0, goesAway},
               {"Online Games", 1, goesAway},
               {"Landing", 2, goesAway},
               {"Waiting Room", 0, refusesTheToken},
               {"Landing", 2, closes}};
  for (const auto& each : cases) {
    // The index of the row, so that a failure tells which case it belongs to.
    SCOPED_TRACE(&each - cases);
    const std::string game = BobCreates(3);
    Click("Buttons/Online", "Online Games");
    OpenFirstGame();
    Click("Join", "Waiting Room");
    for (int steps = 0; steps < each.stepsBack; ++steps) Click("Back");
    Await(each.screen);

    // No frame runs between the loss and the beginning of the match.
    each.loss();
    // Cleo's arrival fills the game and starts it while Ada can't hear it. A frame in between
    // could let the client notice the loss first.
    service.lobby.Join(game, {&cleo});
    RunUntil([] { return false; }, 4);
    // For the rows that merely close the connection, the network was there all along.
    service.network.ComeBack();
    AwaitMatch();
    // Being in a match isn't enough: it has to be the one she had joined, with her in it as the
    // service sees it.
    ASSERT_TRUE(service.games.Find(game)->IsPresent(ada));
    // Resigning brings her back to the landing screen, where the next row begins.
    LeaveMatch();
  }
  TakeComplaints();
}

TEST_F(Lobby, AConnectionThatBreaksAgainAtOnceIsMendedForAsLongAsAnyOther) {
  BobCreates(3);
  GoOnline();
  OpenFirstGame();
  Click("Join", "Waiting Room");
  int refusals = 0;
  service.network.onHeard = [&](Line line, const std::string& frame) {
    // Closes the connection as soon as the client has registered, eight times in a row. The ninth
    // registration is let through.
    if (frame.find("RegisterLobbyUser") != frame.npos && ++refusals <= 8) service.network.Close(line, 1000);
  };
  service.network.Close(Line::Lobby, 1000);
  // Stops at a message as well, so that a client that gives up fails at once on the next line
  // instead of using up the time.
  ASSERT_TRUE(RunUntil([&] { return refusals > 8 || Screen() == "Message"; }, 40));
  Await("Waiting Room");
  EXPECT_EQ(Seats()[1], "Ada: Random Faction");
  // The hook refers to a local variable, which it must not outlive.
  service.network.onHeard = nullptr;
}

TEST_F(Lobby, ALobbyThatIsGoneOrSilentIsSaidToBe) {
  LaunchSignedIn("Ada");
  // A refusal and a silence are different for the client, since only the first gives it something
  // to react to. Both have to end with the same sentence.
  for (const Fault fault : {Fault::Refuse, Fault::Ignore}) {
    service.network.Fail({.fault = fault, .line = Line::Lobby});
    Click("Buttons/Online");
    Told("lobby.unreachable", "Landing");
  }
  service.network.Fail(
      {.fault = Fault::Ignore, .line = Line::Lobby, .about = "GetLobbyGames", .times = standin::Failure::Always});
  Click("Buttons/Online", "Online Games");
  // The list hasn't arrived, so the screen shows that it is loading and doesn't claim that there
  // are no games.
  EXPECT_TRUE(At("Columns/Open/Wheel").ActiveSelf());
  Click("Create");
  Click("Create");
  // A request that hangs has to offer a way out after a while. Stop leads back to the list, not
  // home.
  Await("Way Out");
  Picture("lobby_way_out");
  Click("Panel/Buttons/Stop", "Online Games");
  // Told waits up to 40, which isn't enough here. The result is ignored because Told checks the
  // screen anyway.
  RunUntil([this] { return Screen() == "Message"; }, 80);
  Told("disconnect.timeout", "Landing");
}

TEST_F(Lobby, WhateverEndsAVisitLeadsHomeFromEachScreenWithOneSentence) {
  BobCreates(3, "acorn", "Casual");
  const std::string row = std::string(list) + "/Game";
  // The presses that lead from the list to each screen. The empty one stays on the list, and
  // pressing Create twice ends on the waiting screen.
  const std::vector<std::string> ways[] = {
      {}, {"Create"}, {"Create", "Details"}, {"Create", "Create"}, {row}, {row, "Join"}, {"Find"}};
  const standin::Account& ada = LaunchSignedIn("Ada");
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  for (const std::vector<std::string>& way : ways) {
    const auto goThere = [&] {
      Click("Buttons/Online", "Online Games");
      // Without an answer, the second Create stays on the waiting screen. The fault is lifted
      // after the presses, as the other ways don't use it up and it would hit a later request.
      service.network.Fail({.fault = Fault::Ignore, .line = Line::Lobby, .about = "CreateLobbyGame"});
      for (const std::string& button : way) Click(button);
      service.network.StopFailing();
    };
    goThere();
    const std::string screen = Screen();
    SCOPED_TRACE(screen);
    // First a loss that can be mended: the client has to return to the same screen by itself and
    // without a message.
    service.network.HangUp(Line::Lobby);
    ASSERT_TRUE(RunUntil([&] { return service.network.Connections(Line::Lobby) == 1; }, 10));
    if (screen == "Waiting For Server") {
      Await("Waiting Room");  // the game is asked for again
      Click("Leave", "Online Games");
    } else {
      Await(screen);
    }

    // Set before hanging up, so that no attempt to connect can slip through. This time the visit
    // is over, with one message, whatever screen was open.
    service.network.Fail({.fault = Fault::Refuse, .line = Line::Lobby, .times = standin::Failure::Always});
    service.network.HangUp(Line::Lobby);
    Told("disconnect.serverError", "Landing");
    service.network.StopFailing();

    goThere();
    AccountProvider::Find().Out();
    Told("lobby.signedout", "Landing");
    EXPECT_EQ(service.network.Connections(Line::Lobby), 0);
    // The next way needs her signed in again.
    SignInAtOnce(ada);
  }

  Click("Buttons/Online", "Online Games");
  KavonPrefs().SeenSecondWendrikCreate.Set(false);
  Click("Create", "Message");
  AccountProvider::Find().Out();
  // A message of the menu is already open when she signs out. The sentence that ends the visit has
  // to take its place and not wait behind it.
  Settle();
  Told("lobby.signedout", "Landing");
  SignInAtOnce(ada);

  Click("Buttons/Online", "Online Games");
  // The lobby accepts her again each time, and then hangs up.
  service.network.Fail(
      {.fault = Fault::HangUp, .line = Line::Lobby, .about = "LobbyGameList", .times = standin::Failure::Always});
  // Each new connection works for a moment. If that were enough to start the count afresh, the
  // client would go on connecting for good.
  service.network.HangUp(Line::Lobby);
  Told("disconnect.serverError", "Landing");
  RunUntil([] { return false; }, 5);
  // Some time later nothing has reopened and no second message has come.
  EXPECT_EQ(Screen(), "Landing");
}

TEST_F(Lobby, ALiveSeatIsKeptWhileTheNetworkIsAwayAndWhileOneLooksAtOtherMenus) {
  const std::string game = BobCreates(3);
  GoOnline();
  OpenFirstGame();
  Click("Join", "Waiting Room");
  service.network.GoAway();
  RunUntil([] { return false; }, 12);
  Picture("lobby_room_reconnecting");
  service.network.ComeBack();
  Await("Waiting Room");
  // The time in which the connection worked doesn't count towards the limit.
  for (int outage = 0; outage < 3; ++outage) {
    // The outages add up to 12 + 3 × 3 = 21. With the pauses of 12 between them it would be 57,
    // which is beyond the 30 that the Outage test allows.
    RunUntil([] { return false; }, 12);
    service.network.GoAway();
    RunUntil([] { return false; }, 3);
    service.network.ComeBack();
    Await("Waiting Room");
  }
  EXPECT_EQ(Seats()[1], "Ada: Random Faction");

  Click("Back", "Online Games");
  Click("Back", "Landing");
  // The same steps without a live seat close the connection, as TheListFollowsTheService checks.
  // Here it has to stay open, or the start of the match would go unheard.
  EXPECT_EQ(service.network.Connections(Line::Lobby), 1);

  // Another match would cost her the seat.
  Click("Buttons/Play", "Local Play");
  Click("Solo", "Set-up");
  Click("Start", "Question");
  Picture("lobby_live_giveup");
  EXPECT_TRUE(TappingDenies());
  // Refusing to give up the seat leads to the list, where the game she waits for can be seen.
  Click("Panel/Buttons/Deny", "Online Games");
  EXPECT_THAT(Rows(), ElementsAre("Bob's Game: You are in this match"));
  Click("Back", "Landing");

  service.lobby.Leave(game, bob);
  Told("lobby.calledoff", "Landing", "Bob");
  // With the game gone there is no reason left to stay connected.
  EXPECT_EQ(service.network.Connections(Line::Lobby), 0);

  // The match begins while she is being asked.
  const std::string next = BobCreates(3);
  Click("Buttons/Online", "Online Games");
  OpenFirstGame();
  Click("Join", "Waiting Room");
  Click("Back", "Online Games");
  Click("Back", "Landing");
  Click("Buttons/Play", "Local Play");
  Click("Solo", "Set-up");
  Click("Start", "Question");
  // The last seat is filled while the question is open. The match has to come through without an
  // answer from her.
  service.lobby.Join(next, {&cleo});
  AwaitMatch();
}

TEST_F(Lobby, AServiceThatGoesAwayFromTheWaitingRoomIsToldOfAndFoundAgainWhenItIsBack) {
  // For a casual game the client doesn't hold out as it does for a live one. The seat stays with
  // the service, so she can safely be sent home.
  BobCreates(3, "", "Casual");
  GoOnline();
  OpenFirstGame();
  Click("Join", "Waiting Room");
  service.network.GoAway();
  Told("disconnect.serverError", "Landing");
  Click("Buttons/Online");
  Told("lobby.unreachable", "Landing");

  service.network.ComeBack();
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), ElementsAre("Bob's Game: You are in this match"));
  // The connection to the platform was lost as well and has to return by itself.
  EXPECT_TRUE(RunUntil([&] { return service.network.Connections(Line::Platform) == 1; }));
  TakeComplaints();
}

TEST_F(Lobby, DamagedFramesLeaveItStanding) {
  // Cleo's own connection records genuine frames, which are then damaged and fed to Ada's client.
  const standin::PeerPtr listener = service.Visit(Line::Lobby, cleo);
  GoOnline();
  const std::string game = service.lobby.Create({.plan = {.players = {{&bob, {{"Faction", "Wendrik"}}}},
                                                          .computers = 1,
                                                          .options = {{"Timers", "300"},
                                                                      {"BannedFactions", "6,8,9"},
                                                                      {"AIPlayerMetadata.0", "10;;0;5;1,2;0;EF"}}},
                                                 .humanSeats = 3});
  service.lobby.Join(game, {&cleo, {{"AllowedRandomFactions", "EF"}}});
  service.lobby.Leave(game, cleo);
  // Adds a full list of games to the frames about single ones.
  listener->Say(R"({"name":"GetLobbyGames","value":{}})");
  const std::vector<std::string> frames = listener->Heard("Game");

  // Digits and the marks that give JSON and the metadata their structure. Many damaged frames can
  // thus still be read and get past the parser with wrong contents.
  constexpr std::string_view damage = "0123456789-,;\"{}<x";
  // The fixed seed gives the same frames in each run, so a failure can be repeated.
  SeededRandom chance(1);
  for (int count = 1; count <= 1000; ++count) {
    std::string frame = frames[chance.Next(std::ssize(frames))];
    // Next(3) gives 0 to 2, and counting down to 0 makes that one to three replaced characters.
    // The length of the frame stays the same.
    for (int faults = chance.Next(3); faults >= 0; --faults)
      frame[chance.Next(std::ssize(frame))] = damage[chance.Next(std::ssize(damage))];
    service.network.Inject(Line::Lobby, frame);
    if (count % 100 == 0) Settle();
  }
  // Bad input may be complained about, but in the client's own words and not with the bare text of
  // an exception from the standard library.
  EXPECT_THAT(TakeComplaints(), testing::Each(testing::Not(HasSubstr("std::"))));

  // Damaged ids may have put games on the list that don't exist. After a look at another screen
  // nothing of them may be left.
  service.lobby.Leave(game, bob);
  Click("Create", "Create Game");
  Click("Back", "Online Games");
  EXPECT_THAT(Rows(), IsEmpty());
}

TEST_F(Lobby, AQueueIsJoinedLeftAndWaitedInOnAnyScreen) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  const std::string any = "Panel/Content/Any", two = "Panel/Content/Two";
  const auto open = [&] {
    Click("Buttons/Online", "Online Games");
    Click("Find", "Matchmaking");
    Settle();
  };
  open();
  EXPECT_EQ(Text(any + "/State/Size"), "Waiting now: 0");
  Click(any + "/Join");
  EXPECT_EQ(Text(any + "/State/Size"), "Waiting now: 1");
  // Who takes any number of players also counts for the queue of two, though she hasn't joined
  // that one.
  EXPECT_TRUE(RunUntil([&] { return Text(two + "/State/Size") == "Waiting now: 1"; }, 1)) << "Any number includes two";
  EXPECT_TRUE(service.queues.Has(standin::Queues::Casual, ada));
  Click(any + "/Leave");
  EXPECT_FALSE(service.queues.Has(standin::Queues::Casual, ada));
  EXPECT_FALSE(CanPress(any + "/Leave"));

  // After a refusal the button has to work again, or she couldn't try a second time without
  // leaving the screen.
  service.network.Fail({.fault = Fault::Refuse, .about = "addparticipant"});
  Click(two + "/Join");
  Told("matchmaking.failure", "Matchmaking");
  EXPECT_TRUE(CanPress(two + "/Join"));
  TakeComplaints();
  Click(two + "/Join");
  EXPECT_TRUE(service.queues.Has("PBMTwoPlayer", ada));
  EXPECT_FALSE(CanPress(two + "/Join"));
  EXPECT_TRUE(RunUntil([&] { return Text(two + "/State/Size") == "Waiting now: 1"; }, 1)) << "She counts at once";
  Picture("lobby_queues");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  Stroke(Key::Escape);
  EXPECT_TRUE(IsWaiting());
  Picture("lobby_waiting");
  Click("Back", "Landing");
  EXPECT_TRUE(IsWaiting());
  Picture("landing_waiting");

  // Bob completes the pair. On the landing screen a notification asks her first, whereas further
  // below, on the matchmaking screen, the match opens by itself.
  service.queues.Join("PBMTwoPlayer", bob);
  Await("Notification");
  Picture("lobby_queue_found");
  EXPECT_EQ(Text("Panel/Title"), L::LT("playonline.matchFound"));
  EXPECT_THAT(Text("Panel/Content/Message"), HasSubstr("Bob"));
  Click("Panel/Buttons/Deny", "Landing");
  EXPECT_FALSE(IsWaiting());
  open();
  EXPECT_TRUE(CanPress(two + "/Join")) << "The match has taken her out of the queue";

  // She waits for any number and Cleo for two players, and still they are brought together.
  Click(any + "/Join");
  service.queues.Join("PBMTwoPlayer", cleo);
  AwaitMatch();
  Execute(match::KavonExitMatch(/*resign=*/false));
  Await("Landing");
  // The sign has to go because she has been in the match, not because a notice told the client so.
  EXPECT_TRUE(RunUntil([this] { return !IsWaiting(); }, 1)) << "though no notice has come";
}

TEST_F(Lobby, WhoStillWaitsInAQueueIsToldSoAfterTheNextStart) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  for (const std::string queue : {standin::Queues::Casual, "PBMThreePlayer"}) {
    // Ada joins at the service itself, so the client can't know it from its own memory. The new
    // start has to ask.
    service.queues.Join(queue, ada);
    Launch();
    AwaitSignIn();
    EXPECT_TRUE(RunUntil([this] { return IsWaiting(); }, 5)) << queue;
    service.queues.Leave(queue, ada);
  }
}

TEST_F(Lobby, OnceTheUserHasSignedOutNoMoreQueuesAreAskedAbout) {
  LaunchToLanding();
  SignInAtOnce(bob);
  // Signs out right after the first question has been sent. Its answer must not lead to the next
  // one, which would be asked for a user who is gone.
  ASSERT_TRUE(RunUntil([this] { return !service.network.Requests("isinqueue").empty(); }));
  AccountProvider::Find().Out();
  Settle();
  EXPECT_THAT(service.network.Requests("getcasualqueuestatus"), IsEmpty());
}

TEST_F(Lobby, NobodyWaitsOnOnceAMatchIsFoundEvenIfTheServiceGoesAway) {
  LaunchSignedIn("Ada");
  Click("Buttons/Online", "Online Games");
  Click("Find", "Matchmaking");
  Settle();
  Click("Panel/Content/Any/Join");
  Click("Panel/Content/Two/Join");
  Stroke(Key::Escape);
  Click("Back", "Landing");
  EXPECT_TRUE(IsWaiting());

  // The client can no longer ask whether she is in a queue. The notice of the match alone has to
  // end the waiting, in both queues.
  for (const char* question : {"isinqueue", "getcasualqueuestatus"})
    service.network.Fail({.fault = Fault::Refuse, .about = question, .times = standin::Failure::Always});
  service.queues.Join("PBMTwoPlayer", bob);
  Await("Notification");
  Click("Panel/Buttons/Deny", "Landing");
  EXPECT_TRUE(RunUntil([this] { return !IsWaiting(); }, 5));
  TakeComplaints();
}

TEST_F(Lobby, QueuesTakeEachPressWhileTheServiceIsSlow) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  Click("Buttons/Online", "Online Games");
  Click("Find", "Matchmaking");
  Settle();
  // Both requests to join are slow, so the press on Leave comes while the first one is still under
  // way.
  service.network.Fail({.fault = Fault::Delay, .about = "addparticipant", .times = 2});
  for (const char* button : {"Two/Join", "Three/Join", "Two/Leave"}) {
    Aim(std::string("Panel/Content/") + button);
    // Carries out the press at once, without waiting for what comes of it as a normal Click would.
    Platform::Main().RunScript();
  }
  // The removal may go out only once, and it has to take effect after the delayed joining. Else
  // she would stay in the queue of two.
  EXPECT_TRUE(RunUntil([&] { return service.network.Requests("removeparticipant").size() == 1; }, 60));
  Settle();
  EXPECT_TRUE(service.queues.Has("PBMThreePlayer", ada));
  EXPECT_FALSE(service.queues.Has("PBMTwoPlayer", ada));
  EXPECT_TRUE(CanPress("Panel/Content/Two/Join") && CanPress("Panel/Content/Three/Leave"));
}

TEST_F(Lobby, AMatchFoundIsOfferedOnceAndALiveOneThatIsTurnedDownIsResigned) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  // The part from the plus sign on belongs to the full name and isn't shown, while the markup
  // stays visible.
  const standin::Account& plain = service.accounts.Add("<b>Cleo+1003");
  const auto announce = [&](const standin::GamePlan& plan) {
    const standin::json::object body{{"gameID", plan.id},
                                     {"playerSlots", plan.PlayersToJson()},
                                     {"gameOptions", standin::ToJson(plan.AllOptions())}};
    return service.notifications.Add(ada, standin::Envelope("PBMMatchFound", body));
  };
  // The client has dealt with a notice once the service no longer holds it.
  const auto isSettled = [&] { return service.notifications.Pending(ada).empty(); };

  const standin::GamePlan casual{.players = {{&ada}, {&plain}}, .matchType = "Casual"};
  announce(casual);
  Await("Notification");
  EXPECT_THAT(Text("Panel/Content/Message"), HasSubstr("with <b>Cleo has begun"));
  Picture("lobby_match_found");
  Click("Panel/Buttons/Deny", "Landing");
  // The same match is announced again. The notice has to be cleared away without asking her a
  // second time.
  announce(casual);
  EXPECT_TRUE(RunUntil([&] { return isSettled() || Screen() != "Landing"; }, 20));
  EXPECT_EQ(Screen(), "Landing");
  // Turning down a casual match just closes the notice. The game goes on waiting for her.
  EXPECT_THAT(service.network.Requests("resignfromgame"), IsEmpty());

  const standin::GamePlan live{.players = {{&ada}, {&cleo}}};
  // The live game has to exist at the service, so that there is something to resign from.
  service.games.Start(live);
  announce(live);
  // The notice opens just as she slowly clicks on what was in its place.
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Live Notification"; }, 20));
  RunUntil([] { return false; }, 0.3);
  const auto corners = RectOf(At("Panel/Buttons/Deny")).WorldCorners();
  const vec2 deny = vec2(corners[0] + corners[2]) / 2.0f;
  // A drag that ends where it began is a long click. It starts so soon after the notice opens that
  // it can't be meant for Deny, so it must not turn the match down.
  Platform::Main().Script().Drag(deny, deny, 25);
  Settle();
  EXPECT_EQ(Screen(), "Live Notification");
  // Escape doesn't answer the notice either, as Deny can still be pressed after it.
  Stroke(Key::Escape);
  Click("Panel/Buttons/Deny", "Landing");
  EXPECT_EQ(service.network.Requests("resignfromgame?gameID=" + live.id).size(), 1u);
}

}  // namespace
}  // namespace client::menus
