/*
 * Plays matches that go on turn by turn, with the client's own screens on one side and a test
 * service on the other, and checks lists, badge, notices, handed-in turns and results. Ada acts by
 * clicks and by the scripted player, the others by calls such as PlayFor, TakeTurn and Resign.
 * TurnByTurn holds the shared helpers, TurnByMail adds a match whose turns are played on the
 * device and then handed in, and WonByMail brings that match to a win the service hasn't accepted.
 * What happens at the service reaches the screens only as time runs, so tests wait with RunUntil
 * or Await before they look.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "client/match/host/local_host.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/nodes/selection.h"
#include "client/match/online/next_game.h"
#include "client/match/online/play_online_match.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_queue.h"
#include "client/match/results/ended_matches.h"
#include "client/menus/continue/games_provider.h"
#include "client/menus/friends/block_and_report.h"
#include "client/online/account/account_provider.h"
#include "client/online/web/notifications.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/turn/game_over.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/rich_text.h"
#include "runtime/entropy.h"
#include "runtime/object_path.h"
#include "support/client/tree_watcher.h"
#include "support/menus/hosted_match_test.h"
#include "support/service/plain.h"

namespace client::menus {
namespace {

using standin::Failure;
using standin::Fault;
using standin::HostedGame;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

const std::string ownGames = "Columns/Own/List/Viewport/Content";

// Ada uses the screens. The others act at the service.
class TurnByTurn : public HostedMatchTest {
 protected:
  using OnlineTest::Click;
  // Waits for the named screen after the click. The using-declaration above keeps the base's other
  // Click overloads visible, which this one would otherwise hide.
  void Click(std::string_view path, const std::string& leadsTo) {
    Aim(path);
    Await(leadsTo);
  }
  void RunFor(double seconds) {
    // The condition is never met, so the time always runs out, and the result says nothing and is
    // dropped.
    RunUntil([] { return false; }, seconds);
  }

  // Starts a match in which `first` is asked first.
  HostedGame& Begin(std::string name, const standin::Account& first, const standin::Account& second,
                    std::string type = "Casual", int computers = 0) {
    HostedGame& game = service.games.Start(
        {.players = {{&first, {{"Faction", "OstrelBryx"}}}, {&second, {{"Faction", "SkerraDynasties"}}}},
         .computers = computers,
         .matchType = std::move(type),
         .name = std::move(name)});
    EXPECT_TRUE(RunUntil([&] { return game.AtRest(); }));
    // Lists show the newest match first, so the next one must begin later.
    RunUntil([] { return false; }, 0.1);
    return game;
  }
  // Answers the notice's id.
  std::string Notify(std::string_view kind, const standin::GamePlan& plan, int turn = 1, std::string type = "Normal") {
    // The service's two names for the seats are kept here: "players" when a turn is ready,
    // "playerSlots" for the other kinds. The notice is always addressed to Ada, whoever plays in
    // the plan.
    const standin::json::object body{{"gameID", plan.id},
                                     {kind == "PBMTurnReady" ? "players" : "playerSlots", plan.PlayersToJson()},
                                     {"gameOptions", standin::ToJson(plan.AllOptions())},
                                     {"turnNumber", turn}};
    return service.notifications.Add(ada, standin::Envelope(kind, body), std::move(type));
  }
  std::string NotifyOfResults(const std::string& game) {
    return service.notifications.Add(ada, standin::Envelope("GameResults", standin::json::object{{"gameID", game}}));
  }
  std::size_t Acknowledgements(const std::string& notice) const {
    // Tests read 0 as a notice that is still owed to the player, 1 as settled, and more than 1 as
    // an answer that was sent twice.
    return service.network.Requests("ack?notificationID=" + notice).size();
  }
  // Waits for the question, declines it, and returns its text.
  std::string Decline(std::string_view screen, const std::string& picture = "") {
    Await(screen);
    if (!picture.empty()) Picture(picture);
    // The text is read before the click, because the dialog is gone after it.
    const std::string text = Text("Panel/Content/Message");
    Click("Panel/Buttons/Deny");
    return text;
  }

  std::string Badge() const {
    // An empty text means that the disc is hidden, which differs from a badge that shows a number.
    return At("Buttons/Online/Badge/Disc").ActiveSelf() ? Text("Buttons/Online/Badge/Disc") : "";
  }
  // Each game by its name and the button that opens it.
  std::vector<std::string> Rows() {
    // Rows that are read during a refresh could still be the old ones, so this waits for the
    // provider and then lets the screen settle. A row reads like "Ada's Game: Play". Where Play is
    // hidden, the label of Open is taken instead, which may be "View" or "Results".
    EXPECT_TRUE(RunUntil([] { return !ReconnectableGamesProvider::Find().IsRefreshing(); }));
    Settle();
    std::vector<std::string> rows;
    for (const auto& row : At(ownGames).Children())
      rows.push_back(
          FindChild(*row, "Title")->Find<Label>()->Text() + ": " +
          FindChild(*row, FindChild(*row, "Play")->ActiveSelf() ? "Play" : "Open")->FindBelow<Label>()->Text());
    return rows;
  }
  bool IsAt(const HostedGame& game) const {
    // The service must see Ada at the table, the client must be done with entering, and the hub
    // must hold this very match. The hub is looked up last, once the first two are true.
    return game.IsPresent(ada) && Whereabouts::Now() != Place::EnteringMatch &&
           KavonMatchHub::Get().Game() == GameID(game.plan.id);
  }
  static std::string PromptLine() {
    // Takes the first prompt found in the active scene. An empty result can mean that there is no
    // prompt or that it has no text yet.
    for (const auto& object : Scenes::Main().Active().Objects())
      if (const auto* line = object->FindBelow<match::SelectionPromptRenderer>()) return line->promptText->Text();
    return "";
  }
  void LeaveTheTable() {
    // Returns when the hub is gone, which can be before the next screen stands, so callers await
    // "Landing" or a notice themselves. A fatal failure leaves just this function, which is why
    // callers wrap it in ASSERT_NO_FATAL_FAILURE.
    ClickTheCog();
    Aim("Panel/Buttons/Save");
    ASSERT_TRUE(RunUntil([] { return !Finder::TryFind<KavonMatchHub>(); }));
  }
};

// Follows one match from its creation to its dismissed results, across two restarts of the client.
// What was counted for the match before the second restart must be the same after it.
TEST_F(TurnByTurn, AGameIsCreatedPlayedOverRestartsAndItsResultsAreSeenOnce) {
  LaunchAsAda();
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), IsEmpty());
  EXPECT_TRUE(At("Columns/Own/No Games").ActiveSelf());
  Picture("turns_none");
  Click("Create", "Create Game");
  Click("Seat 1/Faction/Arrows/Next");
  Click("Seat 4/Band/Arrows/Previous");
  Click("Seat 3/Band/Arrows/Previous");
  Click("Create", "Waiting Room");
  service.lobby.Join(service.lobby.Open().at(0).plan.id, {&bob, {{"Faction", "SkerraDynasties"}}});
  HostedGame& game = *service.games.All().at(0);
  ASSERT_FALSE(game.plan.IsLive());
  game.PlayFor(bob);
  ASSERT_TRUE(RunToQuestion());

  // Bob goes away when Ada's first turn begins, and only answers when she attacks him.
  player.pauseWhen = [&] {
    // Bob is switched on or off whenever this condition is looked at: on while he is asked during
    // another's turn, off during his own. The pause also needs the match to be at rest with Ada
    // not asked, so nothing of her turn is still under way when she leaves.
    const bool isBobsTurn = game.Rules().activeAccountID == AccountID(bob.id);
    if (game.Rules().playmat->OnTurn() > 0) game.PlayFor(bob, !isBobsTurn && game.IsAsked(bob));
    return isBobsTurn && !game.IsAsked(ada) && game.AtRest();
  };
  ASSERT_EQ(player.Play(200), ScriptedPlayer::End::Paused) << testing::PrintToString(player.Faults());
  ASSERT_TRUE(game.IsAsked(bob));
  RunFor(10);
  EXPECT_THAT(PromptLine(), HasSubstr("Bob is away. You will be told"));
  Picture("turns_waiting_at_the_table");
  ASSERT_NO_FATAL_FAILURE(LeaveTheTable());

  LaunchToLanding();
  AwaitSignIn();
  // Bob is the one who is asked, so there is nothing for the badge to count. It turns to "1" after
  // he has played and the turn is Ada's.
  EXPECT_EQ(Badge(), "");
  game.PlayFor(bob);
  ASSERT_TRUE(RunUntil([&] { return game.IsAsked(ada); }));
  EXPECT_THAT(Decline("Notification", "turns_notice"), HasSubstr("your match with Bob."));
  ASSERT_TRUE(RunUntil([&] { return Badge() == "1"; }, 6));
  Picture("turns_badge");
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), ElementsAre("Ada's Game: Play"));
  Aim(ownGames + "/Game/Play");
  // Bob's moves are shown first, and the line doesn't say that he is awaited.
  ASSERT_TRUE(RunUntil([] { return !PromptLine().empty(); }, 60));
  EXPECT_THAT(PromptLine(), testing::StartsWith("The turn of"));
  ASSERT_TRUE(RunToQuestion());
  // The client has rebuilt the match from what the service sent, after showing Bob's moves, and
  // must have arrived at the same state.
  ExpectTreeOf(game);
  ASSERT_NO_FATAL_FAILURE(LeaveTheTable());
  Await("Landing");

  // Now the service plays for Ada as well as for Bob, so the match ends while she isn't at its
  // table. She can learn of the end from the notice alone.
  game.PlayFor(ada);
  ASSERT_TRUE(RunUntil([&] { return game.IsOver(); }, 3600));
  EXPECT_EQ(Decline("Game Complete", "turns_complete"), "Your match with Bob has ended.");
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), ElementsAre("Ada's Game: Results"));
  Picture("turns_finished");

  // The service doesn't hear that Ada has dismissed the match, so it sends the results again.
  service.network.Fail({.fault = Fault::Refuse, .about = "resignfromgame"});
  // Adds up the progress of the challenges whose names end in "_win". Comparing the sum before and
  // after shows whether the match was counted, and whether it was counted again.
  const auto wins = [] {
    int counted = 0;
    for (const ChallengeDefinition& each : OfflineChallenges::Get().Challenges())
      if (each.Name.ends_with("_win")) counted += each.model.Progress;
    return counted;
  };
  EXPECT_EQ(wins(), 0);
  Click(ownGames + "/Game/Open", "Game Results");
  RunFor(3);
  Picture("turns_results");
  const int counted = wins();
  EXPECT_GT(counted, 0) << "the match has ended with a move of somebody else";
  Click("Continue", "Landing");
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("resignfromgame")));
  // This is the same match's results under a new notice. The client must acknowledge it and give
  // up the seat without showing the results again, and the single "event=match" request shows that
  // nothing was reported twice.
  const std::string again = service.notifications.Add(ada, game.Results());
  LaunchToLanding();
  AwaitSignIn();
  ASSERT_TRUE(RunUntil([&] { return Acknowledgements(again) == 1 && !game.Seats(ada); }, 10)) << Screen();
  EXPECT_THAT(service.network.Requests("event=match"), SizeIs(1));
  EXPECT_EQ(wins(), counted);
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), IsEmpty());
}

TEST_F(TurnByTurn, AGameByMailIsPlayedHereAndHandedInWheneverAnotherIsAsked) {
  LaunchAsAda();
  service.games.scoreToWin = 5;
  HostedGame& game =
      service.games.Start({.players = {{&ada, {{"Faction", "OstrelBryx"}}}, {&bob, {{"Faction", "SkerraDynasties"}}}},
                           .computers = 1,
                           .matchType = "Casual",
                           .options = {{"gameType", "PBM"}}});
  game.PlayFor(bob);
  ASSERT_TRUE(RunUntil([&] { return game.AtRest(); }));
  // Spoils the next state that is sent. Entering must fail and leave Ada on the landing screen,
  // and the attempt after it succeeds because this failure is used up.
  service.network.Fail({.fault = Fault::Corrupt, .about = "gamestate"});
  EXPECT_TRUE(Enter(game).Failed());
  EXPECT_EQ(Screen(), "Landing");
  TakeComplaints();

  ASSERT_TRUE(Enter(game).Succeeded());
  ASSERT_TRUE(RunToQuestion());
  // Two refusals meet the turn as it ends and the retry that Confirm starts, so a question stands
  // after each. The next attempt, after the restart, goes through.
  service.network.Fail({.fault = Fault::Refuse, .about = "gamestate", .times = 2});
  // Bob stops answering, so once the turn has arrived the match stays with him and the test can
  // see that he is asked.
  game.PlayFor(bob, false);
  player.pauseWhen = [&] { return Screen() == "Question"; };
  ASSERT_EQ(player.Play(200), ScriptedPlayer::End::Paused) << testing::PrintToString(player.Faults());
  Picture("turns_not_handed_in");
  EXPECT_TRUE(game.IsAsked(ada));
  Click("Panel/Buttons/Confirm", "Question");
  Click("Panel/Buttons/Deny");
  TakeComplaints();
  // The turn is kept, and handed in later.
  LaunchToLanding();
  AwaitSignIn();
  EXPECT_TRUE(game.IsAsked(ada));
  // Entering alone must hand in the turn that was kept on the device. Ada answers no question here
  // before Bob is asked.
  ASSERT_TRUE(Enter(game).Succeeded());
  ASSERT_TRUE(RunUntil([&] { return game.IsAsked(bob); }));

  // The match is loaded again when it is Ada's turn.
  game.PlayFor(bob);
  ASSERT_TRUE(RunUntil([&] { return game.IsAsked(ada); }, 600));
  ASSERT_TRUE(RunToQuestion());
  Picture("turns_asked_by_mail");
  // If Ada leaves in the middle of her turn, the game keeps what she has done. Loading a match again ends it for the
  // scripted player.
  player.pauseWhen = nullptr;
  while (player.Play(1) != ScriptedPlayer::End::Paused) ASSERT_TRUE(RunToQuestion());
  ASSERT_NO_FATAL_FAILURE(LeaveTheTable());
  Await("Landing");
  ASSERT_TRUE(Enter(game).Succeeded());
  ASSERT_TRUE(RunToQuestion());
  ExpectTreeOf(game);
  const auto showsResults = [this] { return Screen() == "Game Results"; };
  // Loading the match after a handed-in turn ends it for the scripted player, so MatchOver comes
  // once per round and doesn't mean that somebody has won. The loop then waits for either a new
  // choice or the results, and plays on until the results stand.
  while (!showsResults()) {
    ASSERT_EQ(player.Play(1000), ScriptedPlayer::End::MatchOver) << testing::PrintToString(player.Faults());
    const auto goesOn = [] {
      const auto* selection = Finder::TryFind<match::Selection>();
      return selection && selection->CurrentChoice();
    };
    ASSERT_TRUE(RunUntil([&] { return showsResults() || goesOn(); }, 600));
  }
  EXPECT_TRUE(game.IsOver());
  // Turns by mail go out as requests, so no match connection may be open at the end.
  EXPECT_EQ(service.network.Connections(standin::Line::Match), 0);
}

// Ada has a match with Bob that is played by mail, and is asked first.
class TurnByMail : public TurnByTurn {
 protected:
  void SetUp() override {
    LaunchAsAda();
    game = &service.games.Start(
        {.players = {{&ada, {{"Faction", "OstrelBryx"}}}, {&bob, {{"Faction", "SkerraDynasties"}}}},
         .matchType = "Casual",
         .options = {{"gameType", "PBM"}}});
    ASSERT_TRUE(RunUntil([&] { return game->AtRest(); }));
  }
  // False if entering failed or no question came. The wait for a question is skipped in the first
  // case.
  bool Open() { return Enter(*game).Succeeded() && RunToQuestion(); }
  // Returns whether Bob is asked, or a dialog about that is open.
  bool IsTurnOver() const { return game->IsAsked(bob) || Screen() == "Question" || Screen() == "Message"; }
  // Answers a question. Returns whether the next one stands or the turn is over.
  bool Answer() {
    // A player of its own is used, so the pause condition that a test has set on the shared one
    // stays as it is. Play(1) reports Paused both when its single answer is given and when the
    // turn is over.
    match::ScriptedPlayer hands(1);
    hands.pauseWhen = [&] { return IsTurnOver(); };
    return hands.Play(1) == ScriptedPlayer::End::Paused;
  }
  void EndTurn() {
    // A dialog ends this as well as Bob being asked, since a turn that couldn't be handed in never
    // reaches him. The caller has to check which of them happened.
    player.pauseWhen = [&] { return IsTurnOver(); };
    ASSERT_EQ(player.Play(1000), ScriptedPlayer::End::Paused);
  }
  void BobPlays() {
    // Bob is switched off again as soon as Ada is asked. Otherwise he would answer her next turn
    // at once, and the test couldn't look at the match while he is awaited.
    game->PlayFor(bob);
    ASSERT_TRUE(RunUntil([&] { return game->IsAsked(ada); }, 600));
    game->PlayFor(bob, false);
  }
  // Counts attempts, not successes: a request that was refused or whose answer was lost is in the
  // number too.
  std::size_t HandedIn() const { return service.network.Requests("&lastMove=").size(); }

  // Points to the match that SetUp starts at the service, and is null until then.
  HostedGame* game = nullptr;
};

// Compares three ways out of an unfinished turn: a turn taken elsewhere makes the draft worthless,
// a killed program keeps the draft on the device alone, and leaving the table properly also sends
// it to the service.
TEST_F(TurnByMail, ItOutlivesAProgramThatIsKilledUnlessTheGameHasGoneOnElsewhere) {
  const auto rules = [] { return Finder::FindOrThrow<match::KavonVarneMatch>().Rules().playmat->Serialize(); };
  const auto restart = [&] {
    LaunchToLanding();
    AwaitSignIn();
  };
  // Counts the actions in the service's state that are stored for Bob to be shown. Without an
  // entry for him the answer is 0.
  const auto toldToBob = [&] {
    const standin::json::value state = standin::json::parse(game->State());
    const auto* told = state.at("previousTurnDisplayActions").as_object().if_contains(bob.id);
    return told ? told->as_array().size() : 0;
  };

  ASSERT_TRUE(Open() && Answer());
  restart();
  // The draft now belongs to a turn that is over at the service. Opening must drop it and follow
  // the service's state.
  game->TakeTurn(ada, game->State());  // on another device
  ASSERT_TRUE(Open());
  ExpectTreeOf(*game);

  const std::string before = game->State();
  ASSERT_TRUE(Answer());
  const SerializedEntity begun = rules();
  // The second round shows that opening a draft doesn't use it up: it survives another kill
  // although Ada did nothing in between.
  for (int kills = 0; kills < 2; ++kills) {
    restart();
    EXPECT_EQ(game->State(), before) << "nothing is posted before the turn ends";
    ASSERT_TRUE(Open());
    EXPECT_THAT(match::TreeWatcher::DifferencesFrom(begun), IsEmpty());
  }

  // What was done before goes along with the rest of the turn.
  ASSERT_NO_FATAL_FAILURE(LeaveTheTable());
  Await("Landing");
  // Leaving has posted the unfinished turn, so the service already holds actions for Bob. If the
  // rest of the turn replaced them instead of adding to them, the later count could fall below
  // this one.
  const std::size_t toldAtFirst = toldToBob();
  EXPECT_GT(toldAtFirst, 0u);
  ASSERT_TRUE(Open());
  ExpectTreeOf(*game);
  ASSERT_TRUE(Answer() && game->IsAsked(bob));
  EXPECT_GE(toldToBob(), toldAtFirst);
}

TEST_F(TurnByMail, ADraftThatCantBeOpenedIsKeptAndOneThatCantBeWrittenIsToldOf) {
  ASSERT_TRUE(Open() && Answer());
  const SerializedEntity begun = Finder::FindOrThrow<match::KavonVarneMatch>().Rules().playmat->Serialize();
  LaunchToLanding();
  AwaitSignIn();
  // Drafts lie in turns/<account>/<game>.json. The whole folder of the account is moved aside, and
  // a directory takes the place of the file, so that something is there but can't be read as a
  // draft.
  const std::filesystem::path turns = Device::Main().persistentFolder / "turns", aside = turns.string() + " aside";
  std::filesystem::rename(turns / ada.id, aside);
  std::filesystem::create_directories(turns / ada.id / (game->plan.id + ".json"));
  // Entering fails instead of going on from the service's state, which would silently drop what
  // Ada had done. With the folder back in place, the draft opens unharmed.
  EXPECT_TRUE(Enter(*game).Failed());
  std::filesystem::remove_all(turns / ada.id);
  std::filesystem::rename(aside, turns / ada.id);
  ASSERT_TRUE(Open());
  EXPECT_THAT(match::TreeWatcher::DifferencesFrom(begun), IsEmpty());

  std::filesystem::remove_all(turns);
  // A plain file now stands where the folder should be, so nothing can be written below it. Ada is
  // told that saving failed, but the turn still reaches the service.
  files::Write(turns, "");
  ASSERT_TRUE(Answer());
  EXPECT_EQ(TakeMessage(), L::LT("match.save.failure"));
  EXPECT_TRUE(RunUntil([&] { return game->IsAsked(bob); }));
  TakeComplaints();
}

TEST_F(TurnByMail, AnEndThatTheServiceRefusesDoesNotCount) {
  ASSERT_TRUE(Open() && Answer());
  game->TakeTurn(ada, game->State());  // on another device
  game::KavonMatch& rules = Finder::FindOrThrow<match::KavonVarneMatch>().Rules();
  // Ends the match on this device by force. The service has moved on by a turn since, so the end
  // is turned down as late, the match is loaded again, and it must not be remembered as ended.
  rules.Run(MatchThread::Cheats, game::GameOver(rules));
  EXPECT_EQ(TakeMessage(), L::LT("match.turn.late"));
  ASSERT_TRUE(RunToQuestion());
  EXPECT_FALSE(match::EndedMatches::Find().IsKnown(GameID(game->plan.id)));
  TakeComplaints();
}

TEST_F(TurnByMail, AnEndThatIsNotHandedInDoesNotCountYet) {
  ASSERT_TRUE(Open() && Answer());
  // Unlike a late turn, this one is simply not accepted, for as long as the failure lasts. Until
  // the service has taken the end, the match isn't known as ended and can be opened again.
  service.network.Fail({.fault = Fault::Refuse, .about = "gamestate", .times = Failure::Always});
  game::KavonMatch& rules = Finder::FindOrThrow<match::KavonVarneMatch>().Rules();
  rules.Run(MatchThread::Cheats, game::GameOver(rules));
  Await("Question");
  Click("Panel/Buttons/Deny");
  Await("Landing");
  EXPECT_FALSE(match::EndedMatches::Find().IsKnown(GameID(game->plan.id)));
  service.network.StopFailing();
  EXPECT_TRUE(Open());
  TakeComplaints();
}

// Ada wins on this device, while the service is away. She is asked whether to try again.
class WonByMail : public TurnByMail {
 protected:
  // Set in the constructor because SetUp starts the match right away, and the score must be in
  // place before that.
  WonByMail() { service.games.scoreToWin = 3; }
  void SetUp() override {
    TurnByMail::SetUp();
    ASSERT_TRUE(Open());
    // The queue holds results once the match has ended on this device. There may be no queue while
    // a match is being loaded, which counts as not won.
    const auto hasWon = [] {
      const auto* queue = Finder::TryFind<match::KavonGameMessageQueue>();
      return queue && queue->Results();
    };
    // Checked whenever the service hears something, so the refusal is in force before the request
    // with the winning turn is answered. Earlier turns pass, which the match needs to get this
    // far.
    service.network.onHeard = [&](standin::Line, const std::string&) {
      if (hasWon()) Refuse("gamestate");
    };
    ASSERT_NO_FATAL_FAILURE(EndTurn());
    while (!hasWon()) {
      ASSERT_NO_FATAL_FAILURE(BobPlays());
      ASSERT_TRUE(RunToQuestion());
      ASSERT_NO_FATAL_FAILURE(EndTurn());
    }
    // The hook goes, so a test can set its own, but the refusal itself stays until a test lifts or
    // replaces it.
    service.network.onHeard = nullptr;
    Await("Question");
  }
  void Refuse(std::string about) {
    // Clears what was planted before, so that just one failure is in force. Tests rely on this to
    // move the refusal from every state request to the handing in alone.
    service.network.StopFailing();
    service.network.Fail({.fault = Fault::Refuse, .about = std::move(about), .times = Failure::Always});
  }
  void OpenInList() {
    Click("Buttons/Online", "Online Games");
    // The match is won here, but the service still waits for Ada's turn, so the list offers Play
    // and not Results.
    EXPECT_THAT(Rows(), ElementsAre("A Game: Play"));
    Aim(ownGames + "/Game/Play");
  }
  // The restart and the ten seconds after it give a second notice or a second count the chance to
  // appear. Landing must stay undisturbed, and one "event=match" request must be all there is.
  void ExpectToCountOnce() {
    Await("Game Results");
    RunFor(3);
    Click("Continue", "Landing");
    LaunchToLanding();
    AwaitSignIn();
    RunFor(10);
    EXPECT_EQ(Screen(), "Landing");
    EXPECT_THAT(service.network.Requests("event=match"), SizeIs(1));
    TakeComplaints();
  }
};

TEST_F(WonByMail, ItIsHandedInLater) {
  // Both rounds begin and end with the question open: SetUp leaves one, and each round brings up
  // the next. The first goes back to the match in the same run of the client, the second after a
  // restart.
  for (const bool restarts : {false, true}) {
    Click("Panel/Buttons/Deny", "Landing");
    if (restarts) {
      LaunchToLanding();
      AwaitSignIn();
    }
    Refuse("gamestate");
    // With every state request refused, the match can't be loaded, and the client offers a way
    // back. Once just the turn is refused, loading works and the question about handing in
    // returns.
    OpenInList();
    Await("Way Back");
    Refuse("&lastMove=");  // the service sends the match, but refuses the turn
    Await("Question");
    EXPECT_EQ(Text("Panel/Content/Message"), L::LT("match.turn.failure"));
  }
  // The match has been won for a long time by now, yet nothing is reported while the service
  // hasn't accepted it.
  EXPECT_THAT(service.network.Requests("event=match"), IsEmpty());
  service.network.StopFailing();
  Aim("Panel/Buttons/Confirm");
  ExpectToCountOnce();
}

TEST_F(WonByMail, WhoLeavesBeforeItIsKnownToHaveArrivedIsToldOfItsEnd) {
  Click("Panel/Buttons/Deny", "Landing");
  service.network.StopFailing();
  // HangUp lets the turn arrive but drops the answer. As soon as that has struck, the hook refuses
  // the state requests too, so the client can't find out what became of the turn and has to say
  // that it doesn't know.
  service.network.Fail({.fault = Fault::HangUp, .about = "&lastMove="});
  service.network.onHeard = [this, before = service.network.Struck()](standin::Line, const std::string&) {
    if (service.network.Struck() > before) Refuse("gamestate");
  };
  OpenInList();
  Await("Question");
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("match.turn.unknown"));
  service.network.onHeard = nullptr;
  // The turn did arrive, so the service ends the match and its notice reaches Ada, although she
  // has declined to try again. Its results must count once, like those of a turn that was
  // confirmed.
  Click("Panel/Buttons/Deny", "Game Complete");
  Click("Panel/Buttons/Confirm");
  ExpectToCountOnce();
}

TEST_F(TurnByMail, ItNeverTakesBackWhatWasPlayedSinceOnAnotherDevice) {
  ASSERT_TRUE(Open());
  // Ada's turn is taken at the service while she sits at the table, so what she goes on to play
  // here belongs to a turn that has passed. It must be thrown away in favour of the newer state.
  game->TakeTurn(ada, game->State());
  const std::string before = game->State();
  ASSERT_NO_FATAL_FAILURE(EndTurn());
  Picture("turns_played_elsewhere");
  EXPECT_EQ(TakeMessage(), L::LT("match.turn.late"));
  ASSERT_TRUE(RunToQuestion());
  ExpectTreeOf(*game);

  // The client is sent an old state, and so hands in its turn. The service refuses that.
  service.network.Fail({.fault = Fault::Corrupt, .about = "gamestate", .text = before});
  game->TakeTurn(ada, game->State());
  ASSERT_NO_FATAL_FAILURE(EndTurn());
  EXPECT_EQ(TakeMessage(), L::LT("match.turn.late"));
  // This time the client's own look at the state found nothing wrong, because the state was old.
  // The service's 409, a conflict, is what stops the turn from overwriting the newer one.
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("409")));
  ASSERT_TRUE(RunToQuestion());
  ExpectTreeOf(*game);
}

TEST_F(TurnByMail, TheTableNoticesItsTurnAlsoWhenTheNoticeWasAnsweredOnAnotherDevice) {
  ASSERT_TRUE(Open());
  ASSERT_NO_FATAL_FAILURE(EndTurn());
  ASSERT_NO_FATAL_FAILURE(BobPlays());
  // Takes back the notice, as if it had been answered elsewhere. The table has to find out by
  // itself that the turn is Ada's and load the match.
  service.notifications.Withdraw(ada, game->plan.id);
  ASSERT_TRUE(RunToQuestion());
  ExpectTreeOf(*game);
}

TEST_F(TurnByMail, WhoeverWritesAtTheTableEndsThatFirst) {
  ASSERT_TRUE(Open());
  for (const std::string form : {"Feedback", "Report"}) {
    ASSERT_NO_FATAL_FAILURE(EndTurn());
    RunFor(5);
    if (form == "Report") {
      Execute(RunReportPlayerFlow("Bob", AccountID(bob.id)));  // as Bob's page does
    } else {
      ClickTheCog();
      Click("Panel/Content/Pages/General/Rows/More/Feedback");
    }
    Await(form);
    // Bob's move would normally make the table load the match again, which would close the form. A
    // minute passes, and the form must still stand.
    ASSERT_NO_FATAL_FAILURE(BobPlays());
    RunFor(60);
    EXPECT_EQ(Screen(), form);
    // Feedback is opened from the settings, so more than one screen may have to be closed. Escape
    // is pressed until none is left, and then the delayed loading takes place.
    for (; !Screen().empty(); Settle()) Stroke(Key::Escape);
    ASSERT_TRUE(RunToQuestion());
    ExpectTreeOf(*game);
  }

  ASSERT_NO_FATAL_FAILURE(EndTurn());
  RunFor(5);
  ClickTheCog();
  ASSERT_NO_FATAL_FAILURE(BobPlays());
  RunFor(60);
  // Here the settings held the loading back until Ada left the table. The news of her turn must
  // then come as a notice instead of being lost.
  Aim("Panel/Buttons/Save");
  EXPECT_TRUE(RunUntil([this] { return Screen() == "Notification"; }, 30)) << "They hear of it once they have left";
}

// If the notice waited, it would load the match again once the player has ended the turn.
TEST_F(TurnByMail, ACallToTheTurnThatIsBeingPlayedWaitsForNothing) {
  ASSERT_TRUE(Open());
  ClickTheCog();
  // The call concerns the match at this very table, and is acknowledged without a dialog although
  // the settings are open.
  const std::string notice = Notify("PBMTurnReady", game->plan);
  EXPECT_TRUE(RunUntil([&] { return Acknowledgements(notice) == 1; }, 15));
}

TEST_F(TurnByMail, WhoHasResignedOnAnotherDeviceIsToldAtTheTable) {
  ASSERT_TRUE(Open());
  ASSERT_NO_FATAL_FAILURE(EndTurn());
  // The seat is given up at the service, and the open table learns of it within a minute. Ada is
  // told and then led to the landing screen.
  game->Resign(ada);
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Message"; }, 60));
  EXPECT_THAT(TakeMessage(), HasSubstr(L::LT("multiplayer.live.matchresigned")));
  Await("Landing");
  TakeComplaints();
}

TEST_F(TurnByMail, ItArrivesOnceAlsoWhereTheAnswerIsLost) {
  ASSERT_TRUE(Open());
  // The turn arrives, but the client doesn't hear so. By asking for the state it can see that the
  // turn is in, so no dialog comes up and nothing is sent a second time.
  service.network.Fail({.fault = Fault::HangUp, .about = "&lastMove="});
  ASSERT_NO_FATAL_FAILURE(EndTurn());
  RunFor(5);
  EXPECT_EQ(Screen(), "");
  EXPECT_EQ(HandedIn(), 1u);

  ASSERT_NO_FATAL_FAILURE(BobPlays());
  ASSERT_TRUE(RunToQuestion());
  service.network.Fail({.fault = Fault::HangUp, .about = "&lastMove="});
  // Returns as soon as Bob is asked, when the client is still without an answer. The refusal on
  // the next line then keeps it from looking at the state, which leaves it in doubt.
  ASSERT_NO_FATAL_FAILURE(EndTurn());
  service.network.Fail({.fault = Fault::Refuse, .about = "gamestate", .times = Failure::Always});
  Await("Question");
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("match.turn.unknown"));
  Picture("turns_perhaps_handed_in");
  service.network.StopFailing();
  // Bob's move goes on top of the turn that Ada's client is unsure of. If Confirm sent that turn
  // again without looking first, it would be late, or would undo his move.
  ASSERT_NO_FATAL_FAILURE(BobPlays());
  const std::string before = game->State();
  Aim("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunToQuestion());
  ExpectTreeOf(*game);
  EXPECT_EQ(game->State(), before);
  // One request for each of the two turns, although the answer was lost both times.
  EXPECT_EQ(HandedIn(), 2u);
  TakeComplaints();
}

TEST_F(TurnByMail, ATokenThatExpiresAsItIsHandedInIsRenewedFirst) {
  ASSERT_TRUE(Open());
  // As the service sends the next state, Ada's signature there changes, so the one her client
  // holds is out of date for the request that follows. The flag limits this to the first such
  // answer.
  service.network.onSending = [this, hasExpired = false](standin::Line, std::string_view address,
                                                         const std::string&) mutable {
    if (address.find("gamestate?gameID") != address.npos && !std::exchange(hasExpired, true))
      ada.signature = "signed-anew";
  };
  ASSERT_NO_FATAL_FAILURE(EndTurn());
  EXPECT_TRUE(game->IsAsked(bob)) << Screen();
  // The first attempt fails on the old signature, the second carries the renewed one. Ada sees no
  // question in between.
  EXPECT_EQ(HandedIn(), 2u);
  service.network.onSending = nullptr;
  TakeComplaints();
}

TEST_F(TurnByMail, ALongMatchCanBeOpenedAndHandedIn) {
  service.network.onSending = [](standin::Line, std::string_view address, std::string& text) {
    // Position 1 is just behind the opening brace, so the answer stays valid JSON with one more
    // member. Its 6,000,000 letters make each state larger than that many bytes, which the client
    // must be able to take.
    if (address.find("gamestate?gameID") != address.npos)
      text.insert(1, R"("missed":")" + std::string(6'000'000, 'a') + R"(",)");
  };
  ASSERT_TRUE(Open()) << Screen();
  ASSERT_NO_FATAL_FAILURE(EndTurn());
  EXPECT_TRUE(game->IsAsked(bob)) << Screen();
  service.network.onSending = nullptr;
}

TEST_F(TurnByMail, WhatIsNotHandedInWaitsInTheListAndNotAtTheTable) {
  ASSERT_TRUE(Open());
  service.network.Fail({.fault = Fault::Refuse, .about = "gamestate", .times = Failure::Always});
  ASSERT_NO_FATAL_FAILURE(EndTurn());
  Click("Panel/Buttons/Deny", "Landing");
  service.network.StopFailing();
  TakeComplaints();
  Click("Buttons/Online", "Online Games");
  // The service still waits for Ada, so the row says Play. Opening it hands in the finished turn,
  // and Bob is asked without any further answer from her.
  EXPECT_THAT(Rows(), ElementsAre(HasSubstr(": Play")));
  Aim(ownGames + "/Game/Play");
  EXPECT_TRUE(RunUntil([&] { return game->IsAsked(bob); }, 60));
}

TEST_F(TurnByMail, WhoResignsMeanwhileStaysAComputer) {
  ASSERT_TRUE(Open());
  // Ada's client loaded the match while Bob was still a person in it. If the turn she hands in put
  // him back, the service would wait for him, and Ada wouldn't be asked again.
  game->Resign(bob);
  player.pauseWhen = [&] { return HandedIn() > 0; };
  ASSERT_EQ(player.Play(200), ScriptedPlayer::End::Paused);
  EXPECT_TRUE(RunUntil([&] { return game->IsAsked(ada); }, 600));
}

TEST_F(TurnByTurn, AGameByMailTellsWhoIsAwaitedByNow) {
  const standin::Account& cleo = service.accounts.Add("Cleo");
  LaunchAsAda();
  entropy::Fix(1);  // Bob's turn comes before Cleo's
  HostedGame& game = service.games.Start({.players = {{&ada, {{"Faction", "OstrelBryx"}}},
                                                      {&bob, {{"Faction", "SkerraDynasties"}}},
                                                      {&cleo, {{"Faction", "FenlowAlliance"}}}},
                                          .matchType = "Casual",
                                          .options = {{"gameType", "PBM"}}});
  ASSERT_TRUE(RunUntil([&] { return game.AtRest(); }));
  ASSERT_TRUE(Enter(game).Succeeded() && RunToQuestion());
  player.pauseWhen = [&] { return game.IsAsked(bob); };
  ASSERT_EQ(player.Play(1000), ScriptedPlayer::End::Paused);
  EXPECT_TRUE(RunUntil([] { return PromptLine().starts_with("Bob is away."); }, 60)) << PromptLine();
  // Bob and Cleo play at the service, and Ada does nothing. The line at her table must move from
  // one name to the other by following the service.
  game.PlayFor(bob);
  ASSERT_TRUE(RunUntil([&] { return game.IsAsked(cleo); }, 600));
  EXPECT_TRUE(RunUntil([] { return PromptLine().starts_with("Cleo is away."); }, 60)) << PromptLine();
  Picture("turns_awaited_by_mail");
}

TEST_F(TurnByTurn, WhoHasComeAfterAllIsCalledAgainInTheSameTurn) {
  LaunchAsAda();
  HostedGame& game = Begin("G", bob, ada);
  Notify("PBMMatchFound", game.plan);
  // Both notices concern the same match. A single dialog comes, with the title of the found match.
  Notify("PBMTurnReady", game.plan);
  Await("Notification");
  EXPECT_EQ(Text("Panel/Title"), L::LT("playonline.matchFound"));
  Decline("Notification");
  ASSERT_TRUE(Enter(game).Succeeded());
  RunFor(5);
  ASSERT_NO_FATAL_FAILURE(LeaveTheTable());
  Await("Landing");
  // The same match and the same turn number as before, which would pass for a repeat. Ada has been
  // to the table since, so she is called again, now to her turn and no longer to a new match.
  Notify("PBMTurnReady", game.plan);
  Await("Notification");
  EXPECT_EQ(Text("Panel/Title"), L::LT("playonline.yourTurn"));
  Decline("Notification");
}

TEST_F(TurnByTurn, WhoIsCalledOverTheSettingsOfATableAndLeavesIsToldThen) {
  LaunchAsAda();
  HostedGame& game = Begin("G", ada, bob);
  ASSERT_TRUE(Enter(game).Succeeded() && RunToQuestion());
  ClickTheCog();
  Notify("PBMTurnReady", game.plan);
  // Long enough for the notice to arrive while the settings are open. It is kept back there and
  // shows up once she has left.
  RunFor(12);
  Aim("Panel/Buttons/Save");
  Decline("Notification");
}

TEST_F(TurnByTurn, WhoKnowsOfAMatchIsCalledToTheirTurnThere) {
  LaunchAsAda();
  HostedGame& game = Begin("G", bob, ada);
  // Ada declines the first notice without opening the match. That is enough for her to know of it,
  // so the second one speaks of her turn.
  for (const auto& [kind, title] : {std::pair("PBMMatchFound", "matchFound"), std::pair("PBMTurnReady", "yourTurn")}) {
    Notify(kind, game.plan);
    Await("Notification");
    EXPECT_EQ(Text("Panel/Title"), L::LT(std::string("playonline.") + title));
    Decline("Notification");
  }
}

TEST_F(TurnByTurn, WhoHasSeenTheTableOfAMatchIsCalledToTheirTurnThere) {
  LaunchAsAda();
  HostedGame& game = Begin("G", bob, ada);
  Notify("PBMMatchFound", game.plan);
  Await("Notification");
  Aim("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunUntil([&] { return IsAt(game); }, 60));
  RunFor(5);
  ASSERT_NO_FATAL_FAILURE(LeaveTheTable());
  Await("Landing");
  Notify("PBMTurnReady", game.plan);
  Await("Notification");
  EXPECT_EQ(Text("Panel/Title"), L::LT("playonline.yourTurn"));
  Decline("Notification");
}

TEST_F(TurnByTurn, InAListThatStandsOpenTheTimeGoesOn) {
  LaunchAsAda();
  Begin("G", bob, ada);
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), SizeIs(1));
  // Nobody touches the screen for ten minutes, so the text must renew itself. The pattern allows
  // 10 to 19 minutes, for the time that had gone by before.
  RunFor(600);
  EXPECT_THAT(Tooltip(ownGames + "/Game/Details"), testing::ContainsRegex("waited 1[0-9] minutes for Bob"));
  Picture("turns_waited");
}

TEST_F(TurnByTurn, TheTimeSinceTheLastMoveIsMeasuredByWhatATurnMayTake) {
  LaunchAsAda();
  Host("Casual", {{"Timers", "3600"}});
  // Half of the 3600 seconds that a turn may take, so the bar should be filled to 1800 / 3600 =
  // 0.5, with some room for the time spent on the way.
  RunFor(1800);
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), SizeIs(1));
  EXPECT_NEAR(At(ownGames + "/Game/Since/Fill").Find<Image>()->Filling().amount, 0.5, 0.1);
}

TEST_F(TurnByTurn, NobodyResignsFromAMatchThatHasEndedMeanwhile) {
  LaunchAsAda();
  HostedGame& game = Begin("G", bob, ada);
  Click("Buttons/Online", "Online Games");
  Click(ownGames + "/Game/Resign", "Question");
  // The match runs to its end behind the open question, which must then close by itself. No
  // request to resign may go out for it.
  for (const standin::Account* player : {&ada, &bob}) game.PlayFor(*player);
  ASSERT_TRUE(RunUntil([&] { return game.IsOver(); }, 3600));
  EXPECT_TRUE(RunUntil([this] { return Screen() != "Question"; }, 60));
  EXPECT_THAT(service.network.Requests("resignfromgame"), IsEmpty());
}

TEST_F(TurnByTurn, NobodyResignsFromAMatchThatHasComeUnderThePointerAsTheyPressed) {
  LaunchAsAda();
  HostedGame& other = Begin("Game", bob, ada);
  Begin("Game", service.accounts.Add("Cleo"), ada);
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), ElementsAre("Game: View", "Game: View"));
  other.PlayFor(bob);
  // Ada's turn has come in Bob's match, so it moves above Cleo's, and the Resign button at that
  // place belongs to another match than a moment ago. The click that follows at once must have no
  // effect.
  ASSERT_TRUE(RunUntil([this] { return FindChild(*At(ownGames).Children().at(0), "Play")->ActiveSelf(); }, 60));
  Click(ownGames + "/Game/Resign");
  EXPECT_EQ(Screen(), "Online Games") << "it was Cleo's match that stood there";

  // A press counts for a button that was there before, whatever has been added since.
  using enum InputState::MouseButton;
  const auto corners = RectOf(At(ownGames + "/Game/Resign")).WorldCorners();
  InputScript& mouse = Platform::Main().Script();
  // The middle between two opposite corners is the button's centre. The mouse stays pressed there
  // while a third match is added, and is released afterwards.
  mouse.Move(vec2(corners[0] + corners[2]) / 2.0f).Do([](InputState& state) { state.mouseButtons.Press(Left); });
  Settle();
  // In the new match Bob is asked, so it goes below the one in which Ada is awaited. The pressed
  // button keeps its match, and its question comes up.
  Begin("Game", bob, ada);
  ASSERT_TRUE(RunUntil([this] { return Rows().size() == 3; }, 60));
  mouse.Do([](InputState& state) { state.mouseButtons.Release(Left); });
  Await("Question");
  EXPECT_EQ(Text("Panel/Content/Message"), L::LT("lobby.resign.confirmation", {"Bob"}));
}

TEST_F(TurnByTurn, WhoHasJustResignedIsntCalledThereAnyMore) {
  LaunchAsAda();
  HostedGame& game = Begin("Game", bob, ada);
  Click("Buttons/Online", "Online Games");
  Notify("PBMTurnReady", game.plan);
  Await("Notification");
  game.Resign(ada);
  // As if she had confirmed her resignation just as the notice opened.
  ReconnectableGamesProvider::Find().Data.Remove(GameID(game.plan.id));
  RunFor(3);
  EXPECT_EQ(Screen(), "Online Games");
}

TEST_F(TurnByTurn, TheListIsSortedRefreshedAndResignedFrom) {
  // The long name begins with markup, so the screens have to fit it in and show the tag as plain
  // text.
  const standin::Account& cleo = service.accounts.Add("<b>Cleopatra_of_the_Wide_Water_Meadows");
  LaunchAsAda();
  HostedGame& waiting = Begin("<b>Cleopatra of the Wide Water Meadows's Game", cleo, ada, "Casual", 2);
  RunFor(0.1);  // the later game comes first
  const HostedGame& own = Begin("Ada's Game", ada, bob, "Casual", 1);
  service.lobby.Create({.plan = {.players = {{&cleo}}, .computers = 1, .matchType = "Casual"}, .password = "acorn"});
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), ElementsAre("Ada's Game: Play", waiting.plan.name + ": View"));
  // The test's clock runs on while a busy machine answers.
  EXPECT_THAT(Tooltip(ownGames + "/Game/Details"), testing::ContainsRegex("waited [0-9]+ minutes? for Ada"));
  for (const char* name : {"A", "B", "C", "D"}) Begin(name, bob, ada);
  Click("Columns/Own/Refresh");
  EXPECT_THAT(Rows(), SizeIs(6));
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());

  waiting.PlayFor(cleo);
  ASSERT_TRUE(RunUntil([&] { return waiting.IsAsked(ada); }));
  // The list also loads by itself, and a single failure might hit that request.
  service.network.Fail({.fault = Fault::Refuse, .about = "getgames", .times = standin::Failure::Always});
  Click("Columns/Own/Refresh");
  EXPECT_TRUE(RunUntil([this] { return At("Columns/Own/Failure").ActiveSelf(); }, 60));
  // A refresh that fails shows the failure but keeps the rows that were loaded before.
  EXPECT_THAT(Rows(), SizeIs(6));
  Picture("turns_failure");
  service.network.StopFailing();
  Click("Back", "Landing");
  Click("Buttons/Online", "Online Games");
  // Cleo has moved, so this match is now Ada's turn too. It stands second, as "Ada's Game" was
  // created later.
  EXPECT_EQ(Rows().at(1), waiting.plan.name + ": Play");
  EXPECT_FALSE(At("Columns/Own/Failure").ActiveSelf());
  Picture("turns_many");

  Click(ownGames + "/Game/Resign", "Question");
  Picture("turns_resign");
  // Either order is accepted, as the seats of Bob and the computer may come out both ways. Ada
  // herself isn't named.
  EXPECT_THAT(Text("Panel/Content/Message"),
              testing::ContainsRegex("with (Bob, Ebbling Company|Ebbling Company, Bob)\\?"));
  Click("Panel/Buttons/Deny", "Online Games");
  EXPECT_THAT(service.network.Requests("resignfromgame"), IsEmpty());
  service.network.Fail({.fault = Fault::Refuse, .about = "resignfromgame"});
  Click(ownGames + "/Game/Resign", "Question");
  Click("Panel/Buttons/Confirm");
  // The first request is refused, and the client sends another without asking her again. That
  // brings the six rows down to five.
  EXPECT_TRUE(RunUntil([&] { return !own.Seats(ada); }, 5)) << "It is told again";
  EXPECT_THAT(Rows(), SizeIs(5));
  EXPECT_THAT(TakeComplaints(), testing::Contains(HasSubstr("resignfromgame")));

  // Ada has lost the seat since the list was loaded.
  waiting.Resign(ada);
  Click(ownGames + "/Game/Play");
  EXPECT_THAT(TakeMessage(), HasSubstr("It has ended"));
  EXPECT_THAT(Rows(), SizeIs(4));
  TakeComplaints();
}

TEST_F(TurnByTurn, TheBadgeCountsOnlyTheGamesOfWhoIsSignedIn) {
  LaunchAsAda();
  Begin("A", ada, bob);
  Begin("B", ada, bob);
  Begin("C", bob, ada);
  // She is asked in A and B, while C waits for Bob. That is why the same three matches give 2 for
  // her and 1 for him below.
  EXPECT_TRUE(RunUntil([&] { return Badge() == "2"; }, 6));

  AccountProvider::Find().Out();
  AccountProvider::Find().Forget();
  Settle();
  // From here on nobody is signed in, so the number of list requests must stand still and the
  // badge must stay hidden.
  const std::size_t asked = service.network.Requests("getgames").size();
  RunFor(6);
  EXPECT_EQ(Badge(), "");
  EXPECT_THAT(service.network.Requests("getgames"), SizeIs(asked));
  SignIn(bob);
  EXPECT_TRUE(RunUntil([&] { return Badge() == "1"; }, 6));
}

TEST_F(TurnByTurn, TheWayToOnesMatchesIsOnTheLandingMenuAlsoBeforeTheServiceHasAnswered) {
  LaunchAsAda();
  RunFor(6);
  EXPECT_FALSE(At("Tools/Continue").ActiveSelf());
  HostedGame& game = Begin("G", bob, ada);
  RunFor(6);
  EXPECT_TRUE(At("Tools/Continue").ActiveSelf());
  // The service gives no answer at all to list requests. The button can thus only come from what
  // the client remembered before the restart.
  service.network.Fail({.fault = Fault::Ignore, .about = "getgames", .times = Failure::Always});
  LaunchToLanding();
  EXPECT_TRUE(At("Tools/Continue").ActiveSelf());
  Picture("landing_continue");
  service.network.StopFailing();
  // Once the service answers again, what was remembered is corrected and the button goes.
  // Forgetting the account, further down, has to hide it too.
  game.Resign(ada);
  EXPECT_TRUE(RunUntil([this] { return !At("Tools/Continue").ActiveSelf(); }, 60));

  Begin("H", bob, ada);
  EXPECT_TRUE(RunUntil([this] { return At("Tools/Continue").ActiveSelf(); }, 60));
  AccountProvider::Find().Out();
  AccountProvider::Find().Forget();
  Settle();
  EXPECT_FALSE(At("Tools/Continue").ActiveSelf());
}

TEST_F(TurnByTurn, NoticesComeInTheirOrderEachOnceAndNoneBlocksTheOthers) {
  const standin::Account& cleo = service.accounts.Add("<b>Cleo");
  LaunchAsAda();
  const standin::GamePlan first = Begin("G", ada, bob).plan, second = Begin("H", ada, cleo).plan;
  standin::GamePlan crowded = second;
  // Five seats besides Ada's: Bob, Cleo and three more for Bob. The notice names the first three,
  // and its text below changes to an invitation because of the FriendGame option.
  crowded.players = {{&bob}, {&ada}, {&cleo}, {&bob}, {&bob}, {&bob}};
  crowded.options["FriendGame"] = "True";

  const std::string unknown = service.notifications.Add(ada, R"({"name":"Weather","value":{}})");
  // The elements of a braced list are evaluated from left to right, so the notices reach the
  // service in this order. Those that open no dialog, such as the silent one and the repeat, must
  // be acknowledged as well.
  const std::string notices[] = {Notify("PBMTurnReady", first, 7, "NoPopup"),
                                 Notify("PBMMatchFound", first),
                                 Notify("PBMTurnReady", first),
                                 Notify("PBMTurnReady", first),
                                 Notify("PBMTurnReady", {.players = {{&ada}}, .matchType = "Casual"}),
                                 Notify("PBMTurnReady", crowded),
                                 Notify("PBMGameResigned", second),
                                 NotifyOfResults(standin::NewID()),
                                 Notify("PBMTurnReady", second, 2)};
  // The notice that the match has begun is left out when it is the player's turn.
  EXPECT_EQ(Decline("Notification"), "It is your turn in your match with Bob.");
  EXPECT_EQ(Decline("Notification"),
            "You have been invited to a match with Bob, <b>Cleo and Bob, and it is your turn.");
  Await("Message");
  Picture("turns_resigned");
  EXPECT_EQ(TakeMessage(), AsPlainText("<b>Cleo") + " has resigned from your match.");
  EXPECT_EQ(Decline("Game Complete"), "One of your matches has ended.");
  Await("Notification");
  Aim("Panel/Buttons/Confirm");
  EXPECT_TRUE(RunUntil([&] { return IsAt(*service.games.Find(second.id)); }));

  // Exactly one answer for each notice, shown or not. The difference of the pointers prints the
  // index of the one that fails.
  for (const std::string& notice : notices) EXPECT_EQ(Acknowledgements(notice), 1u) << &notice - notices;
  // A kind that the client doesn't know is left unanswered and logged, and it doesn't hold up the
  // notices behind it.
  EXPECT_EQ(Acknowledgements(unknown), 0u);
  EXPECT_THAT(service.network.Requests("resignfromgame"), SizeIs(1)) << "that of the match which isn't listed";
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("no message that is known")));
}

TEST_F(TurnByTurn, OfWhoHasResignedIsToldThatTheComputerPlaysForThem) {
  LaunchAsAda();
  HostedGame& game = service.games.Start(
      {.players = {{&bob, {{"Faction", "OstrelBryx"}}}, {&ada, {{"Faction", "SkerraDynasties"}}, /*isOnTheWay=*/false}},
       .computers = 1,
       .matchType = "Casual",
       .options = {{"FriendGame", "True"}, {"gameType", "FriendChallenge"}}});
  EXPECT_EQ(Decline("Notification"), "A new match with Bob has begun.");
  ASSERT_TRUE(game.IsAsked(bob));
  // Ada gets two dialogs from this: that Bob has gone, and that it is now her turn. Both have to
  // say that the computer plays in his place.
  game.Resign(bob);
  Await("Message");
  Picture("turns_resigned_friend");
  EXPECT_EQ(TakeMessage(), "Bob has resigned from your match. The computer plays for Bob.");
  EXPECT_EQ(Decline("Notification", "turns_after_resignation"),
            "You have been invited to a match with Bob, and it is your turn. The computer plays for Bob.");
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), SizeIs(1));
  std::vector<std::string> names;
  for (const std::string seat : {"1", "2", "3"}) names.push_back(Text(ownGames + "/Game/Players/" + seat + "/Name"));
  // The seats may come in any order. The third name is Ada's own.
  EXPECT_THAT(names, testing::IsSupersetOf({"Bob (computer)", "Ebbling Company"}));
  Picture("turns_played_for");
}

TEST_F(TurnByTurn, ThatAMatchHasEndedIsToldOnceAndGoesWithoutSayingAtItsTable) {
  LaunchAsAda();
  const auto notifyOfEnd = [this](const standin::GamePlan& plan) {
    const standin::json::object body{{"gameID", plan.id}, {"players", plan.PlayersToJson()}};
    return service.notifications.Add(ada, standin::Envelope("PBMGameEnded", body));
  };
  const HostedGame &table = Begin("Here", bob, ada), &other = Begin("Elsewhere", bob, ada);
  const std::string only = notifyOfEnd(other.plan);
  EXPECT_EQ(TakeMessage(), "Your match with Bob has ended.");
  // This match gets a notice of its end and one of its results. They lead to a single dialog, and
  // both must be acknowledged.
  const standin::GamePlan withResults{.players = {{&bob}, {&ada}}, .id = standin::NewID()};
  const std::string before = notifyOfEnd(withResults), results = NotifyOfResults(withResults.id);
  Decline("Game Complete");

  ASSERT_TRUE(Enter(*service.games.Find(table.plan.id)).Succeeded());
  // At the table itself the end needs no dialog. The notice is settled there, and it must not come
  // up after Ada has left, which the twelve seconds on the landing screen show.
  const std::string here = notifyOfEnd(table.plan);
  EXPECT_TRUE(RunUntil([&] { return Acknowledgements(here) == 1; }, 20));
  EXPECT_TRUE(IsAt(table));
  ASSERT_NO_FATAL_FAILURE(LeaveTheTable());
  Await("Landing");
  RunFor(12);
  EXPECT_EQ(Screen(), "Landing");
  for (const std::string& notice : {only, before, results, here}) EXPECT_EQ(Acknowledgements(notice), 1u);
}

TEST_F(TurnByTurn, ResultsAreReachedFromTheirNoticeAndNotDisturbedByTheNext) {
  LaunchAsAda();
  const HostedGame& ended = Begin("Ended", ada, bob);
  NotifyOfResults(ended.plan.id);
  Notify("PBMTurnReady", Begin("Running", ada, bob).plan);
  Await("Game Complete");
  Click("Panel/Buttons/Confirm", "Game Results");
  RunFor(2);
  // Opening the results is enough to count the match and to give up the seat. The notice of the
  // other match waits until she leaves this screen.
  EXPECT_FALSE(ended.Seats(ada));
  EXPECT_THAT(service.network.Requests("event=match"), SizeIs(1));
  Click("Continue", "Notification");
}

TEST_F(TurnByTurn, ResultsThatWereDismissedOnAnotherDeviceDontCountAgain) {
  LaunchAsAda();
  HostedGame& ended = Begin("Ended", ada, bob);
  NotifyOfResults(ended.plan.id);
  Await("Game Complete");
  // Ada gives up her seat elsewhere while the question stands here. The results can still be
  // looked at, but the other device has dealt with them, so nothing is reported from this one.
  ended.Resign(ada);
  Click("Panel/Buttons/Confirm", "Game Results");
  RunFor(2);
  EXPECT_THAT(service.network.Requests("event=match"), IsEmpty());
}

TEST_F(TurnByTurn, WhoSignsOutBeforeTheyHaveAnsweredIsToldOfTheEndAgain) {
  LaunchAsAda();
  NotifyOfResults(Begin("Ended", bob, ada).plan.id);
  Await("Game Complete");
  // The dialog closes without an answer, so the notice stays owed and comes back at the next
  // sign-in.
  AccountProvider::Find().Out();
  Await("Landing");
  SignInAtOnce(ada);
  Await("Game Complete");
  Click("Panel/Buttons/Confirm", "Game Results");
  EXPECT_TRUE(RunUntil([this] { return service.network.Requests("event=match").size() == 1; }, 5));
}

TEST_F(TurnByTurn, AMatchThatIsListedOnlyUntilItsEndCountsAlsoWhenItsResultsAreSkipped) {
  LaunchAsAda();
  const HostedGame& game = Begin("Ended", bob, ada);
  // The client must have seen the match in its list before the list is emptied on the next line.
  // What it kept from then is all it has to count the match by, even though Ada declines to see
  // the results.
  ASSERT_TRUE(RunUntil([&] { return ReconnectableGamesProvider::Find().Data.Find(GameID(game.plan.id)); }, 6));
  service.network.Serve("/game/v1/getgames", "[]");
  NotifyOfResults(game.plan.id);
  Decline("Game Complete");
  EXPECT_TRUE(RunUntil([this] { return service.network.Requests("event=match").size() == 1; }, 5));
}

TEST_F(TurnByTurn, ResultsThatCantBeReadAreToldOfAndDismissedWithoutAQuestion) {
  LaunchAsAda();
  const HostedGame& game = Begin("Ended", ada, bob);
  standin::json::object entry = standin::json::parse(game.Summary()).as_object();
  // Any text here marks the match as finished, so the row offers Results, but this one isn't valid
  // JSON and can't be shown.
  entry["gameResults"] = "[nonsense";
  service.network.Serve("/game/v1/getgames", standin::json::serialize(standin::json::array{entry}));
  Click("Buttons/Online", "Online Games");
  EXPECT_THAT(Rows(), ElementsAre("Ended: Results"));
  Click(ownGames + "/Game/Open");
  EXPECT_EQ(TakeMessage(), L::LT("playonline.activegames.noresults"));

  const std::pair<Fault, const char*> failures[] = {{Fault::Refuse, "dialogmessages.resignfromgame.failure"},
                                                    {Fault::HangUp, "online.nobodyknows"}};
  for (const auto& [fault, told] : failures) {
    service.network.Fail({.fault = fault, .about = "resignfromgame"});
    Click(ownGames + "/Game/Resign");
    EXPECT_EQ(TakeMessage(), L::LT(told));
    // A refused request changes nothing, so Ada keeps her seat. With HangUp the service has
    // carried it out and just the answer is lost, so the seat is gone and the client says that it
    // doesn't know.
    EXPECT_EQ(game.Seats(ada), fault == Fault::Refuse);
  }
  TakeComplaints();

  Click(ownGames + "/Game/Resign", "Online Games");
  Click("Columns/Own/Refresh");
  EXPECT_FALSE(game.Seats(ada));
  EXPECT_THAT(Rows(), IsEmpty()) << "though the service still lists it";
}

TEST_F(TurnByTurn, OverAMatchOnlyALiveGameCalls) {
  LaunchAsAda();
  const HostedGame& table = Begin("Here", ada, bob);
  const HostedGame& other = Begin("Elsewhere", ada, bob);
  ASSERT_TRUE(Enter(table).Succeeded());
  ASSERT_TRUE(RunToQuestion());
  const HostedGame& live = Begin("Live", ada, bob, "Live");

  // Of these two, the call to the other match has to wait, while the call to this table is settled
  // at once, since Ada already sits there.
  const std::string deferred = Notify("PBMTurnReady", other.plan), needless = Notify("PBMTurnReady", table.plan);
  Notify("PBMTurnReady", live.plan);
  Decline("Live Notification", "turns_live_over_match");
  // Declining a live match gives up the seat in it. Declining a turn, as at the end of this test,
  // leaves the seat alone.
  EXPECT_TRUE(RunUntil([&] { return !live.Seats(ada); }, 5));
  RunFor(3);
  EXPECT_EQ(Acknowledgements(deferred), 0u);
  EXPECT_EQ(Acknowledgements(needless), 1u);

  ASSERT_NO_FATAL_FAILURE(LeaveTheTable());
  Decline("Notification");
  EXPECT_EQ(Acknowledgements(deferred), 1u);
  EXPECT_TRUE(other.Seats(ada));
  EXPECT_EQ(Screen(), "Landing");
}

TEST_F(TurnByTurn, WhatGoesWithoutAnAnswerHoldsNoMatchBackAndComesAgain) {
  LaunchAsAda();
  const standin::GamePlan other = Begin("Elsewhere", ada, bob).plan;
  for (const std::string screen : {"Notification", "Game Complete", "Message"}) {
    SCOPED_TRACE(screen);
    const std::string notice = screen == "Game Complete"
                                   ? NotifyOfResults(standin::NewID())
                                   : Notify(screen == "Message" ? "PBMGameResigned" : "PBMTurnReady", other);
    Await(screen);
    // Entering a match closes the open dialog without an answer. The notice must stay
    // unacknowledged and be shown again after Ada has left the table.
    ASSERT_TRUE(Enter(Begin("Here", ada, bob)).Succeeded());
    ASSERT_TRUE(RunToQuestion());
    EXPECT_EQ(Acknowledgements(notice), 0u);
    ASSERT_NO_FATAL_FAILURE(LeaveTheTable());
    screen == "Message" ? TakeMessage() : Decline(screen);
    EXPECT_EQ(Acknowledgements(notice), 1u);
  }
}

TEST_F(TurnByTurn, AMatchThatWasFoundCallsFromTheTableWhereOnePlaysTheComputerMeanwhile) {
  LaunchAsAda();
  service.queues.Join("PBMTwoPlayer", ada);
  Click("Buttons/Play", "Local Play");
  Click("Solo", "Set-up");
  Aim("Start");
  ASSERT_TRUE(RunToQuestion());
  const SceneObject& arrow = *Scenes::Main().FindAll<match::PlaymatNextGameButton>().at(0)->button;
  EXPECT_FALSE(arrow.ActiveSelf());

  // These are more failures than there are notices of the match.
  service.network.Fail({.fault = Fault::Refuse, .about = "getgames", .times = 4});
  service.queues.Join("PBMTwoPlayer", bob);
  HostedGame& found = *service.games.All().at(0);
  found.PlayFor(bob);
  ASSERT_TRUE(RunUntil([&] { return arrow.ActiveSelf(); }));
  TakeComplaints();
  RunFor(1);
  Picture("turns_called_from_a_local_match");
  // Moves the focus by Tab until the arrow is selected. The limit of 8 keeps the loop from running
  // on if the arrow can't be reached.
  for (int tabs = 0; tabs < 8 && EventSystem::Current()->Selected() != &arrow; ++tabs) Stroke(Key::Tab);
  Stroke(Key::Return);
  EXPECT_TRUE(RunUntil([&] { return IsAt(found); }));
}

TEST_F(TurnByTurn, SigningInLeadsIntoALiveGameWithoutAskingAboutIt) {
  LaunchAsAda();
  const HostedGame& live = Begin("Live", ada, bob, "Live");
  service.network.Fail({.fault = Fault::Refuse, .about = "checkforreconnectablelivegame", .times = 2});
  Launch();
  Notify("PBMMatchFound", live.plan);
  ASSERT_TRUE(RunToQuestion()) << Screen();
  EXPECT_TRUE(IsAt(live));
  EXPECT_THAT(Notifications::Find().All(), IsEmpty());
  // One request from the first sign-in, two refused after the restart and one that was answered
  // make four. The notice of the same match must be gone without a dialog, since Ada is already at
  // its table.
  EXPECT_THAT(service.network.Requests("checkforreconnectablelivegame"), SizeIs(4)) << "Until it has answered";
  EXPECT_THAT(TakeComplaints(), SizeIs(2));
}

}  // namespace
}  // namespace client::menus
