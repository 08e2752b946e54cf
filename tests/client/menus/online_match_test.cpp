/*
 * Plays matches against a service and hosts that the tests control, and checks both ends: what the
 * client shows and what has reached the other side. The usual path signs Ada in, hosts a game,
 * enters it and runs the client's loop until she is asked something. A test then disturbs the
 * service with queued failures, cut connections or a hook on passing frames, and runs the loop
 * until the expected screen or state comes. Failures and the hook outlast the step that sets them,
 * so a fault has to be set before the event it should hit, and cleared before a step that must go
 * undisturbed.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <functional>
#include <optional>
#include <regex>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/core/settings/configuration.h"
#include "client/match/battle/battle_director.h"
#include "client/match/board/board_pointer.h"
#include "client/match/data/piece_data.h"
#include "client/match/host/exit_match.h"
#include "client/match/hud/phase_button.h"
#include "client/match/hud/player_pages.h"
#include "client/match/magnifier/beside.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/online/game_service.h"
#include "client/match/online/next_game.h"
#include "client/match/online/own_matches.h"
#include "client/match/online/play_online_match.h"
#include "client/match/online/presence.h"
#include "client/match/online/turn_timers.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/pump/match_hub.h"
#include "client/match/results/game_results.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "client/menus/settings/settings_flow.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/session_provider.h"
#include "client/shell/chat/chat_view.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/live_match.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/util/text.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/records/game_messages.h"
#include "game/records/playmat_records.h"
#include "platform/net/address.h"
#include "platform/scene/canvas.h"
#include "platform/storage/cipher.h"
#include "platform/ui/button.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/object_path.h"
#include "support/menus/hosted_match_test.h"
#include "support/servers/test_websocket_server.h"
#include "support/service/plain.h"

namespace client::menus {
namespace {

using standin::Failure;
using standin::Fault;
using standin::HostedGame;
using standin::Line;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

// Holds the steps that these tests share: sitting down at a table, waiting for a screen, reading
// the badges at the seats, and cutting the connection so that the match is loaded again. Ada is
// usually the account at the client. Where Bob needs a connection of his own, a test makes it by
// hand with Visit and Join.
class OnlineMatch : public HostedMatchTest {
 protected:
  // Returns with Ada at the table and her first question open, so a test can disturb a match that
  // is fully set up. The expectations here don't end the test: after a failed entry the caller
  // still runs on and may fail again further down.
  HostedGame& SitAt(std::string matchType = "Live", standin::Texts options = {}) {
    LaunchAsAda();
    HostedGame& game = Host(std::move(matchType), std::move(options));
    EXPECT_TRUE(Enter(game).Succeeded());
    EXPECT_TRUE(RunToQuestion());
    return game;
  }
  bool RunToLanding() {
    return RunUntil([this] { return Screen() == "Landing"; });
  }
  // Waits for a message that may take its time.
  std::string AwaitMessage() {
    // A message counts only once the client has stopped entering a match, since one that shows
    // during entering isn't the outcome yet. The result of the wait is dropped, so after 600
    // seconds without a message it is TakeMessage that has to cope.
    RunUntil([this] { return Screen() == "Message" && Whereabouts::Now() != Place::EnteringMatch; }, 600);
    return TakeMessage();
  }
  // Searches the active scene anew with each call. The pointers belong to the scene, so they must
  // not be kept over a reload or a change of match; the tests below call this again instead.
  template <class T>
  static std::vector<T*> OnThePlaymat() {
    std::vector<T*> all;
    for (const auto& object : Scenes::Main().Active().Objects())
      for (T* found : object->FindAllBelow<T>()) all.push_back(found);
    return all;
  }
  // Collects the names of the active children of each seat's listener. A seat that showed two
  // badges at once would add two names, and a seat without one adds none, so comparing the whole
  // list also finds badges that were left on.
  static std::vector<std::string> Badges() {
    std::vector<std::string> shown;
    for (const auto* seat : OnThePlaymat<KavonOnlineStatusListener>())
      for (const auto& badge : seat->Object().Children())
        if (badge->ActiveSelf()) shown.push_back(badge->Name());
    return shown;
  }

  // Whether Ada defends in a battle.
  bool IsAttacked(HostedGame& game) const {
    // There are combat details only during a battle, so the result has to be checked before the
    // defender is read.
    const auto battle = game.Rules().GetCombatDetails();
    return battle && battle->defender == AccountID(ada.id);
  }
  // Takes the only hook on outgoing frames, so it replaces one that was set before, and a later
  // assignment replaces it. The action runs for every BattleStarted frame while Ada defends, which
  // can be more than once; a caller that wants it once needs a flag of its own. The game is held
  // by reference and must outlive the hook.
  void OnAttack(HostedGame& game, std::function<void()> action) {
    service.network.onSending = [&game, action, this](Line, std::string_view, const std::string& frame) {
      if (IsAttacked(game) && frame.find("BattleStarted") != frame.npos) action();
    };
  }
  // Has her client load the match anew, until the old table has gone.
  void Reload(HostedGame& game) {
    // The reference turns false when the hub it was taken from is destroyed. That tells the old
    // table from the new one, as asking for the current hub would succeed with either. The
    // reconnect window is closed before the line is cut; in the other order the client could slip
    // back into its old session and nothing would be loaded again.
    const Ref<KavonMatchHub> before = &KavonMatchHub::Get();
    game.CloseReconnectWindow(ada);
    service.network.HangUp(Line::Match);
    EXPECT_TRUE(RunUntil([&] { return !before; }));
  }
  // Returns whether a battle was shown before Ada was asked.
  bool ShowsABattleWhenReloaded(HostedGame& game) {
    Reload(game);
    bool isShown = false;
    // The battle is gone again by the time the question comes, so each drawn frame is looked at
    // and the flag stays set once it was seen. The subscription lasts until the end of the method
    // and has to be made before the loop runs.
    const Subscription watching = Loop::Main().OnDraw.Listen([&] {
      const auto* director = Finder::TryFind<match::BattleDirector>();
      if (director && director->Report()) isShown |= director->Report()->defender.faction == game::Factions::OstrelBryx;
    });
    EXPECT_TRUE(RunToQuestion());
    Picture("battle-after-reload");
    ExpectTreeOf(game);
    return isShown;
  }
};

// The expected numbers follow from a bar that covers the last 34 percent of the total, but starts
// no sooner than 15 seconds in. Of 60 seconds that is 20.4: after 39.7 there are 20.3 left, and
// 20.3 / 20.4 is 0.995. Of 20 seconds, 34 percent would start at 13.2, so the 15 decide: the bar
// covers 5 seconds and is half full at 17.5. A total of 10 seconds ends before a bar could start,
// and a total of 0 shows none.
TEST(TurnTimer, ItShowsForTheLastThirdOfItsTimeAndAfterFifteenSecondsAtTheEarliest) {
  const struct {
    // The time left is what remained when the timer was sent, and can be less than the total. With
    // 10 left of 60, 50 seconds are already gone, so the bar shows at once at 10 / 20.4, which is
    // 0.49.
    int total, left;
    double after;
    std::optional<float> fill;
  } cases[] = {{60, 60, 39.5, {}},   {60, 60, 39.7, 0.995f}, {60, 60, 49.8, 0.5f}, {60, 60, 60, {}},
               {60, 10, 0, 0.49f},   {60, 30, 9.5, {}},      {60, 30, 19.8, 0.5f}, {20, 20, 14.9, {}},
               {20, 20, 17.5, 0.5f}, {10, 10, 9, {}},        {0, 30, 20, {}}};
  for (const auto& each : cases) {
    DisplayTimer timer;
    timer.totalTime = each.total;
    timer.waitTime = each.left;
    const auto fill = TimerFill(timer, each.after);
    // A missing fill becomes -1 on both sides. No real fill comes near that, so with this
    // tolerance a hidden bar matches only a hidden bar, and a bar at zero would not pass for one.
    EXPECT_NEAR(fill.value_or(-1), each.fill.value_or(-1), 0.002)
        << each.left << " of " << each.total << ", " << each.after;
  }
}

TEST_F(OnlineMatch, SeatsShowWhoIsThereAndWhoseTimeRunsOutAndTheIdleAreToldThatTheyHaveLeft) {
  HostedGame& game = SitAt("Live", {{"Timers", "60"}});
  // The client checks its seat with this request while it waits for a state that is late, so no
  // request means that entering never had to wait.
  EXPECT_THAT(service.network.Requests("isplayerstillactiveingame"), IsEmpty()) << "the state came in time";
  EXPECT_THAT(Badges(), UnorderedElementsAre("Online", "Computer")) << "nothing was heard of Bob";
  const auto visitor = service.network.Visit(Line::Match);
  // Bob joins with a session of his own, made out by the host, because the seat shows whether his
  // connection is there. Called a second time after the line is lost, it stands for his return.
  const auto join = [&] {
    game.Join(visitor, bob, JSON::Parse<KVLPlayerSession>(game.PlayerSession(bob)).playerSessionId, false);
    Settle();
  };
  join();
  game.Lose(visitor);
  Settle();
  EXPECT_THAT(Badges(), UnorderedElementsAre("Offline", "Computer"));
  join();
  EXPECT_THAT(Badges(), UnorderedElementsAre("Online", "Computer"));
  // Compares every badge with every timer, whether the timer is running or not, so an overlap is
  // found before the bar is ever drawn over a badge.
  for (const auto* badge : OnThePlaymat<KavonOnlineStatusListener>())
    for (const auto* timer : OnThePlaymat<AnimateTimer>()) {
      const Rect covered = ScreenAreaOf(badge->Object()).Intersection(ScreenAreaOf(timer->Object()));
      EXPECT_EQ(covered.width * covered.height, 0);
    }

  // Timer objects exist at the seats even while nothing runs. Whether a bar can be seen is told by
  // its face, so the hidden ones are dropped from the list.
  const auto running = [] {
    std::vector<AnimateTimer*> timers = OnThePlaymat<AnimateTimer>();
    std::erase_if(timers, [](const AnimateTimer* timer) { return !timer->face->ActiveSelf(); });
    return timers;
  };
  // Waits until the bar is well under way. This leaves enough of it to lose three more seconds
  // below and still be running.
  ASSERT_TRUE(RunUntil([&] { return !running().empty() && running()[0]->timerImage->Filling().amount < 0.6; }));
  ASSERT_THAT(running(), SizeIs(1));
  EXPECT_EQ(running()[0]->Data(), MatchEntities().GetActiveLocalPlayer());
  // Three of its twenty seconds pass while the device sleeps, and then somebody sets its clock.
  const float left = running()[0]->timerImage->Filling().amount;
  Clock::Main().Advance(3);
  Clock::Main().SetWallClock(Clock::Main().UtcMilliseconds() - 3'600'000);
  Settle();
  ASSERT_THAT(running(), SizeIs(1));
  // Three of 20.4 seconds are 0.147 of the bar, hence a loss of more than 0.14. The wall clock was
  // put back by an hour, so a bar that measured its time by it would have gained instead.
  EXPECT_LT(running()[0]->timerImage->Filling().amount, left - 0.14);
  Picture("timer-and-badges");
  Execute(menus::RunSettingsFlow());
  Await("Settings");
  EXPECT_EQ(running().size(), 2u) << "It also shows in front of the settings";
  Picture("timer-over-settings");
  Stroke(Key::Escape);

  EXPECT_THAT(AwaitMessage(), HasSubstr("Your time ran out"));
  EXPECT_TRUE(RunToLanding());
  // Running out of time logs errors about leaving the match. Any other complaint fails the test.
  EXPECT_THAT(TakeComplaints(), testing::Each(HasSubstr("[KavonLeaveMatchDueToError]")));
}

TEST_F(OnlineMatch, ATimerThatComesLateShowsTheTimeThatIsLeft) {
  SitAt();
  const AccountID player(bob.id);
  // The first round has no delay, the second comes 16 seconds late, and the third is in time
  // again, so that one late timer must not spoil the reckoning for those after it.
  for (const int late : {0, 16, 0}) {
    DisplayTimer timer;
    timer.accountID = player;
    // A new ID makes each round a timer of its own and not a repetition of the one before.
    timer.timerID = TimerID::New();
    timer.waitTime = timer.totalTime = 60;
    constexpr int clocksDiffer = 120;
    // The sender's clock runs 120 seconds ahead. A timer that is 16 seconds late therefore still
    // seems to start 104 seconds in the future, and 60 - 16 = 44 seconds must be left. Comparing
    // the start with the own clock alone would give no delay at all.
    timer.startedAt = Clock::Main().UtcMilliseconds() + 1000 * (clocksDiffer - late);
    SessionProvider::Find().DispatchOfflineMessage(std::make_shared<DisplayTimer>(timer));
    EXPECT_NEAR(Finder::FindOrThrow<match::KavonTimerManager>().TimeLeftTo(player), 60 - late, 1);
  }
}

TEST_F(OnlineMatch, TheOwnTimeShowsOverEachQuestionAndLeavesTheCogFree) {
  SitAt("Live", {{"Timers", "300"}});
  const auto timersShown = [] {
    return std::ranges::count_if(OnThePlaymat<AnimateTimer>(), [](auto* timer) { return timer->face->ActiveSelf(); });
  };
  // With 300 seconds the bar should start after 66 percent of them, which is 198, so 250 seconds
  // are enough to see it but not enough to run out of time.
  ASSERT_TRUE(RunUntil([&] { return timersShown() == 1; }, 250)) << "at the seat";
  for (const KavonModalScope scope : {KavonModalScope::PlaymatReveals, KavonModalScope::CombatSelections}) {
    const auto question = std::make_shared<match::SelectCardPrompt>();
    question->PromptData = Compose(BasicName("Which one?"));
    const RoutineHandle asking = Execute(DisplayKavonPrompt(scope, question));
    Settle();
    // One bar is at the seat and the other over the question. The same time shows twice.
    EXPECT_EQ(timersShown(), 2);
    Picture("timer-over-question-" + EnumUtil::ToString(scope));
    // The same event puts the question aside and brings it back, so the count first falls to the
    // one at the seat and then returns to two.
    for (const int shown : {1, 2}) {
      Scenes::Main().FindAll<match::SelectionPromptBehaviour>().at(0)->Event_MinimizingFunction();
      Settle();
      EXPECT_EQ(timersShown(), shown) << "while it is put aside, and after that";
    }
    // The click has to get through while the question with its bar is still open. If either
    // covered the cog, Settings would not appear.
    ClickTheCog();
    EXPECT_EQ(Screen(), "Settings");
    Stroke(Key::Escape);
    question->Dismiss();
    ASSERT_TRUE(RunUntil([&] { return asking.Ended(); }));
  }
}

TEST_F(OnlineMatch, ALiveMatchCallsItsPlayerBackFromPagesOnlyWhenTheTurnBegins) {
  HostedGame& game = SitAt();
  // Called means that it is her turn or that she has an offer to answer, as questions also come
  // during the turns of others.
  const auto isCalled = [] { return match::IsOwnTurn() || match::Selection::Get().CurrentOffer(); };
  // The game answers for Ada until her opening decisions are over and somebody else is playing.
  // Then her seat is given back, so that the next call is really meant for her.
  game.PlayFor(ada);
  ASSERT_TRUE(RunUntil([&] { return game.Rules().playmat->OnTurn() > 0 && !isCalled(); }));
  game.PlayFor(ada, false);
  const auto page = std::make_shared<match::PlayerInformationPrompt>(game::Factions::OstrelBryx);
  const auto shop = std::make_shared<match::ShopPrompt>();
  const auto discards = std::make_shared<match::SelectCardPrompt>();
  const auto open = [](KavonModalScope scope, const PromptPtr& prompt) { Execute(DisplayKavonPrompt(scope, prompt)); };
  open(match::ScopeOfPages(), page);
  open(match::ScopeOfPages(), shop);
  open(KavonModalScope::MenusModals, discards);
  // The pages must have been seen before the turn begins. Otherwise the test could pass with pages
  // that were closed before they ever opened.
  ASSERT_TRUE(RunUntil([&] { return page->TheySeenMe && shop->TheySeenMe && discards->TheySeenMe; }, 5));
  ASSERT_FALSE(isCalled() || page->Resolved() || shop->Resolved() || discards->Resolved());

  ASSERT_TRUE(RunUntil(isCalled));
  // A condition that never holds makes this a plain pause: the loop runs for the given seconds and
  // the result is ignored. Here it gives the pages time to close.
  RunUntil([] { return false; }, 0.1);
  EXPECT_TRUE(page->Resolved() && shop->Resolved() && discards->Resolved());
  EXPECT_TRUE(InputIsBlocked()) << "the next click is still meant for a page";

  // Only the beginning of a turn closes pages. One that is opened after it stays, even when the
  // question arrives behind it.
  const auto again = std::make_shared<match::PlayerInformationPrompt>(game::Factions::OstrelBryx);
  open(match::ScopeOfPages(), again);
  ASSERT_TRUE(RunToQuestion());
  EXPECT_FALSE(again->Resolved());
}

TEST_F(OnlineMatch, WhenTheTurnClosesAPageOneCanWriteOnInTheChat) {
  HostedGame& game = SitAt();
  const auto isCalled = [] { return match::IsOwnTurn() || match::Selection::Get().CurrentOffer(); };
  game.PlayFor(ada);
  // Same start as in the test before: the page has to be opened in somebody else's turn so that
  // the beginning of her own can close it.
  ASSERT_TRUE(RunUntil([&] { return game.Rules().playmat->OnTurn() > 0 && !isCalled(); }));
  game.PlayFor(ada, false);
  const auto page = std::make_shared<match::PlayerInformationPrompt>(game::Factions::OstrelBryx);
  Execute(DisplayKavonPrompt(match::ScopeOfPages(), page));
  ASSERT_TRUE(RunUntil([&] { return page->TheySeenMe; }, 5));
  ChatView& chat = *OnThePlaymat<ChatView>().at(0);
  chat.Event_ToggleCollapsed();
  RunUntil([] { return false; }, 0.1);
  chat.messageInput->Focus();
  // Only the first half is typed before the turn begins. The rest and the Return key follow after
  // the page has closed, so the line arrives only if the input kept its focus and its text through
  // the change.
  Platform::Main().Script().Type("half a ");
  ASSERT_TRUE(RunUntil(isCalled));
  RunUntil([] { return false; }, 0.1);
  ASSERT_TRUE(page->Resolved());
  const InputScript& script = Platform::Main().Script().Type("line").Stroke(Key::Return);
  RunUntil([&] { return script.Ended(); });
  EXPECT_EQ(chat.messageInput->Text(), "") << "it was sent";
  // The empty input shows that the line was taken, and the vanished hint about missing messages
  // shows that it came back as a chat message.
  EXPECT_TRUE(RunUntil([&] { return !chat.noMessages->ActiveSelf(); }, 5));
}

TEST_F(OnlineMatch, KeysBeginOnAPageAtWhatItShowsAndNotAtBlockingItsPlayer) {
  SitAt();
  Stroke(Key::Right);
  for (const auto* badge : OnThePlaymat<KavonOnlineStatusListener>()) {
    const auto* seat = badge->Object().FindAbove<match::EntityView>();
    // Skips the computer's seat and Ada's own, which leaves Bob's. Only another person's page
    // offers to block its player, so that is where a wrong first selection would matter.
    if (match::IsComputer(*seat->Data()) || seat->Data() == MatchEntities().GetActiveLocalPlayer()) continue;
    ASSERT_TRUE(SelectIfAllowed(seat->Object().Find<Button>()));
  }
  Stroke(Key::Return);
  Settle();
  ASSERT_THAT(Scenes::Main().FindAll<match::PlayerInformationPromptBehaviour>(), SizeIs(1));
  EXPECT_EQ(SelectedControl()->Name(), "Turn");
}

TEST_F(OnlineMatch, ThePlacesThatPlayersTapAreToldAndRippleForTheOthers) {
  HostedGame& game = SitAt();
  const KavonEntities& entities = MatchEntities();
  const EntityID clearing = entities.Clearings()[5]->ID();
  // Taps a card in a hand and then a clearing. Just one frame may be sent, and it must name the
  // clearing: the tap on the hand stays with the client.
  for (const EntityID& tapped : {entities.GetPlayerPile(0, "Hand")->Children()[0]->ID(), clearing})
    Finder::FindOrThrow<QuibClickAndDrag>().HandleClick(ViewManager::Get().ViewFor(tapped).Object());
  Settle();
  const std::vector<std::string> told = service.network.Frames(Line::Match, "InteractedWithAThing");
  ASSERT_THAT(told, ElementsAre(HasSubstr(clearing.ToString())));

  const auto rippling = [&] {
    return FindChild(ViewManager::Get().ViewFor(clearing).Object(), "Ground/Ripple")->Find<CanvasGroup>()->alpha > 0;
  };
  EXPECT_FALSE(rippling());
  const auto visitor = service.network.Visit(Line::Match);
  game.Join(visitor, bob, JSON::Parse<KVLPlayerSession>(game.PlayerSession(bob)).playerSessionId, false);
  // Bob's connection sends the very frame that Ada's client wrote, so the test needs no knowledge
  // of its format and covers both writing and reading it.
  game.Hear(visitor, told[0]);
  EXPECT_TRUE(RunUntil(rippling));
}

TEST_F(OnlineMatch, ALostConnectionIsShownAndAtLastGivenUpWithASentence) {
  HostedGame& game = SitAt();
  // The failure is in place before the line is cut. A client that reconnects at once would
  // otherwise get through, and nothing would be shown.
  service.network.Fail({.fault = Fault::Ignore, .line = Line::Match, .times = Failure::Always});
  service.network.HangUp(Line::Match);
  RunUntil([] { return false; }, 1);
  EXPECT_TRUE(OnThePlaymat<ConnectivityIcon>().at(0)->notice->ActiveSelf());
  Picture("reconnecting");

  // Neither the attempt to reconnect is answered, nor the one to come back.
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back"; }, 120)) << Screen();
  EXPECT_THAT(AwaitMessage(), HasSubstr("did not send the match"));
  EXPECT_TRUE(RunToLanding());
  // Giving up is the client's decision alone. The host still keeps her seat.
  EXPECT_TRUE(game.Seats(ada));
  TakeComplaints();
}

TEST_F(OnlineMatch, AServiceThatGoesAwayIsToldOfAndItsMatchGoesOnWhenItIsBack) {
  HostedGame& game = SitAt();
  ASSERT_EQ(player.Play(2), ScriptedPlayer::End::Paused);
  service.network.GoAway();
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back"; }, 120)) << Screen();
  Settle();
  Picture("way-back");
  TakeComplaints();

  service.network.ComeBack();
  ASSERT_TRUE(RunToQuestion());
  // The table that was built on the way back has to agree with the game at the host, and playing
  // on shows that its questions can still be answered.
  ExpectTreeOf(game);
  EXPECT_EQ(player.Play(2), ScriptedPlayer::End::Paused);
  EXPECT_THAT(player.Faults(), IsEmpty());
}

TEST_F(OnlineMatch, WhoComesBackLaterIsRemindedOnceTheServiceAnswers) {
  HostedGame& game = SitAt();
  service.network.GoAway();
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back"; }, 120)) << Screen();
  Click("Panel/Buttons/Deny");
  Await("Landing");
  // Twelve seconds at the landing without an answer from the service must not bring the question
  // up. It may come only after the service is back.
  RunUntil([] { return false; }, 12);
  EXPECT_EQ(Screen(), "Landing");
  service.network.ComeBack();
  Await("Question");
  Aim("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunToQuestion());
  ExpectTreeOf(game);
  TakeComplaints();
}

TEST_F(OnlineMatch, AWayBackThatGivesWayToAnotherMatchLeavesNoQuestion) {
  SitAt();
  service.network.GoAway();
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back"; }, 120)) << Screen();
  // Asks for a match with a new ID that nobody hosts, while the way back to the first one is still
  // open. The service is away, so this attempt ends without an answer too and takes over the
  // screen.
  match::OwnMatches::Find().Enter(GameID::New());
  ASSERT_TRUE(RunUntil(
      [this] { return Screen() == "Way Back" && Text("Panel/Content/Message") == L::LT("disconnect.noanswer"); }, 60));
  // A single refusal has to lead to the landing. If the first way back had left its question
  // behind, that would be on the screen instead.
  Click("Panel/Buttons/Deny");
  Await("Landing");
  TakeComplaints();
}

TEST_F(OnlineMatch, AMatchThatANetworkLosesAgainAndAgainIsFoundOnTheWayBack) {
  HostedGame& game = SitAt();
  // Each loss hits a match that is fully set up, since the question is awaited before the next
  // one. After the third, the client stops reloading by itself and shows the way back.
  for (int losses = 0; losses < 3; ++losses) {
    ASSERT_TRUE(RunToQuestion());
    Reload(game);
  }
  Await("Way Back");
  ASSERT_TRUE(RunToQuestion());
  ExpectTreeOf(game);
  TakeComplaints();
}

TEST_F(OnlineMatch, WhoIsSignedOutWhileTheServiceIsAwaySignsInOnTheWayBack) {
  HostedGame& game = SitAt();
  // Covers both ways to find out about the lost login: the client's own attempt once the service
  // answers, and a press on the button.
  for (const bool triesAtOnce : {false, true}) {
    service.network.GoAway();
    ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back"; }, 120)) << Screen();
    // A password that is changed elsewhere voids the tokens.
    ada.password += "Changed3lsewhere";
    // The changed signature makes the token she holds invalid, and the changed password keeps the
    // client from getting another one with what it remembers. So she has to be asked.
    ada.signature += "another";
    service.network.ComeBack();
    if (triesAtOnce) Aim("Panel/Buttons/Confirm");
    EXPECT_THAT(AwaitMessage(), HasSubstr("signed out"));
    Await("Login");
    Picture("way-back-login");
    Fill("Panel/Content/Password", ada.password);
    Aim("Panel/Buttons/Confirm");
    ASSERT_TRUE(RunToQuestion());
    ExpectTreeOf(game);
  }
  TakeComplaints();
}

TEST_F(OnlineMatch, ATokenThatExpiresOnTheWayIntoAMatchIsRenewedThere) {
  LaunchAsAda();
  HostedGame& game = Host("Casual");
  // The flag lives in the hook itself. It is set by the first request for a seat, so the token
  // expires once, between signing in and sitting down. The address is checked first, as other
  // requests would otherwise use the flag up. If every request voided the token, no renewed one
  // could ever succeed.
  service.network.onSending = [this, hasExpired = false](Line, std::string_view address, const std::string&) mutable {
    if (address.find("createplayersession") != address.npos && !std::exchange(hasExpired, true))
      ada.signature += "-anew";
  };
  // Renewing takes a moment, so the entry has to wait for the new token instead of going on with
  // the old one.
  service.network.Fail({.fault = Fault::Delay, .about = "userpassauth", .seconds = 0.05});
  EXPECT_TRUE(Enter(game).Succeeded()) << Text("Panel/Content/Message");
  ASSERT_TRUE(RunToQuestion());
  TakeComplaints();
}

TEST_F(OnlineMatch, ATokenThatExpiresWhileTheNetworkIsAwayIsRenewedOnTheWayBack) {
  HostedGame& game = SitAt();
  // After a short break, the host turns her away. After a long one, the client has given up reconnecting.
  for (const double outage : {0, 20}) {
    outage > 0 ? service.network.GoAway() : service.network.HangUp(Line::Match);
    // Unlike in the test before the last, the password stays the same, so the client can renew the
    // token without asking her.
    ada.signature += "-anew";
    RunUntil([] { return false; }, outage);
    service.network.ComeBack();
    // Waits for both ends. The host can count her as present while the client is still loading,
    // and only when both agree is she really back.
    ASSERT_TRUE(RunUntil([&] { return game.IsPresent(ada) && Whereabouts::Now() == Place::Match; }, 60)) << Screen();
    ASSERT_TRUE(RunToQuestion());
    ExpectTreeOf(game);
  }

  // Who has lost the seat is told so.
  service.network.HangUp(Line::Match);
  // The seat is given up while the line is down, so she can't hear of it as it happens and learns
  // it when she tries to return.
  game.Resign(ada);
  EXPECT_THAT(AwaitMessage(), HasSubstr("gone on without you"));
  EXPECT_TRUE(RunToLanding());
  TakeComplaints();
}

TEST_F(OnlineMatch, ABattleThatWasSleptThroughIsShownBeforeTheNextQuestion) {
  HostedGame& game = SitAt();
  // The game plays for Ada so that the battle can come and go without an answer from the client.
  game.PlayFor(ada);
  bool isAttacked = false;
  // The flag keeps this to the first battle. Closing the reconnect window in it means that a later
  // return has to load the match from the start, with the battle already in the past.
  OnAttack(game, [&] {
    if (!std::exchange(isAttacked, true)) game.CloseReconnectWindow(ada);
  });
  ASSERT_TRUE(RunUntil([&] { return isAttacked && !IsAttacked(game); }, 6000));
  game.PlayFor(ada, false);
  ASSERT_TRUE(RunUntil([&] { return game.IsAsked(ada); }, 600));
  Settle();
  EXPECT_TRUE(ShowsABattleWhenReloaded(game));
}

TEST_F(OnlineMatch, ABattleGoesOnInSightWhenTheMatchIsReloadedInItsMiddle) {
  HostedGame& game = SitAt();
  // Gives the seat back as soon as the battle starts, so that its questions wait for the client
  // and the battle can't end before the reload.
  OnAttack(game, [&] { game.PlayFor(ada, false); });
  // The condition also acts: outside a battle it keeps the game playing for Ada, which brings the
  // attack closer and takes over again after a battle that never asked her. It ends when she
  // defends and is asked.
  ASSERT_TRUE(RunUntil(
      [&] {
        if (!IsAttacked(game)) game.PlayFor(ada);
        return IsAttacked(game) && game.IsAsked(ada);
      },
      6000));
  ASSERT_TRUE(RunToQuestion());
  EXPECT_TRUE(ShowsABattleWhenReloaded(game));
  EXPECT_EQ(player.Play(2), ScriptedPlayer::End::Paused);
  EXPECT_THAT(player.Faults(), IsEmpty());
  ExpectTreeOf(game);
}

TEST_F(OnlineMatch, AFrameThatCannotBeReadReloadsTheMatchUnderAnOpenQuestion) {
  HostedGame& game = SitAt();
  ASSERT_EQ(player.Play(2), ScriptedPlayer::End::Paused);
  // Taken before the damaged frame is sent, so that the wait below can tell when this table has
  // gone.
  const Ref<KavonMatchHub> before = &KavonMatchHub::Get();
  service.network.Fail({.fault = Fault::Corrupt, .line = Line::Match, .about = "GameChatAdded"});
  // The failure waits for a chat frame, which has nothing to do with the open question. A reload
  // must follow even though the game itself could go on.
  game.Chat(bob, "hello");
  ASSERT_TRUE(RunUntil([&] { return !before; }));
  ASSERT_TRUE(RunToQuestion());
  ExpectTreeOf(game);
  EXPECT_EQ(player.Play(2), ScriptedPlayer::End::Paused);
  EXPECT_THAT(player.Faults(), IsEmpty());
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("can't be read")));
}

TEST_F(OnlineMatch, WhatAReloadDoesNotMendEndsWithASentence) {
  LaunchAsAda();
  const HostedGame& game = Host("Casual");
  // Each attempt to get into the match asks for a seat with one such request, so their number
  // tells how often it was loaded.
  const auto joins = [this] { return service.network.Requests("playturn").size(); };
  // The damaged frame comes when the match is already set up.
  service.network.onSending = [&](Line, std::string_view, std::string& frame) {
    if (frame.find("GameChatMessages") == frame.npos) return;
    // Twenty characters can't hold a complete message of this kind, so it fails to be read each
    // time the match is loaded.
    frame.resize(20);
    service.network.Fail({.fault = Fault::Delay, .line = Line::Match, .seconds = 4});
  };
  Enter(game);
  // Also stops at a fourth attempt, so a client that reloads forever fails quickly instead of
  // using up the whole time. Three are right: the first entry and two reloads.
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Message" || joins() > 3; }, 120));
  ASSERT_EQ(joins(), 3u);
  EXPECT_THAT(TakeMessage(), HasSubstr("could not be shown"));
  EXPECT_TRUE(RunToLanding());
  // The client gives up showing the match but not the seat, which she can return to later.
  EXPECT_TRUE(game.Seats(ada));
  service.network.onSending = nullptr;
  TakeComplaints();
}

TEST_F(OnlineMatch, AQuestionThatCannotBePutReloadsTheMatch) {
  LaunchAsAda();
  HostedGame& game = Host("Casual");
  // A step that is missing, and a target that doesn't exist.
  const std::pair<const char*, const char*> insertions[] = {
      {R"(":[)", "null,"}, {R"("validTargets":[)", R"("deadbeef-0000-4000-8000-000000000000",)"}};
  for (const auto& [after, nonsense] : insertions) {
    SCOPED_TRACE(nonsense);
    // Requests add up over both rounds, so the number is taken first and the difference is
    // compared.
    const std::size_t joinsBefore = service.network.Requests("playturn").size();
    bool isSpoilt = false;
    service.network.onSending = [&](Line, std::string_view, std::string& frame) {
      // If the frame has no target map, the inner search gives npos, and a search that starts
      // there finds nothing either. Frames without a question therefore pass unchanged. In the
      // others, the first match after the map's name is used.
      const std::size_t at = frame.find(after, frame.find("targetMap"));
      // Only the first question is spoilt. The one after the reload arrives whole, so the second
      // attempt can succeed.
      if (at != frame.npos && !std::exchange(isSpoilt, true)) frame.insert(at + std::strlen(after), nonsense);
    };
    Execute(ChangeToOnlineMatch(GameID(game.plan.id)));
    // Two requests are the entry and exactly one reload.
    ASSERT_TRUE(RunUntil([&] { return service.network.Requests("playturn").size() == joinsBefore + 2; }));
    ASSERT_TRUE(RunToQuestion());
  }
  // The hook refers to variables of the loop that are gone now, so it has to be removed before the
  // client runs again.
  service.network.onSending = nullptr;
  EXPECT_EQ(player.Play(1), ScriptedPlayer::End::Paused);
  TakeComplaints();
}

TEST_F(OnlineMatch, AStateWithoutTheUsersSeatIsRefusedAtOnceWhateverTheServiceCallsIt) {
  LaunchAsAda();
  const HostedGame& game = Host("Solo");
  service.network.onSending = [&](Line line, std::string_view, std::string& frame) {
    // Swaps the first eight characters of Ada's ID and keeps its length, so each frame can still
    // be read but none speaks of her seat. The web requests are left alone, which means that the
    // service goes on saying she is seated.
    if (line == Line::Match) frame = Replace(frame, ada.id, "deadbeef" + ada.id.substr(8));
  };
  const double start = Clock::Main().RealTime();
  EXPECT_EQ(Enter(game).Code, PlayMatchCommand::StartFailed);
  // Well below the 45 seconds that the client grants a state that never comes. Here a state has
  // come and is plainly wrong, so waiting would be no use.
  EXPECT_LT(Clock::Main().RealTime() - start, 30);
  EXPECT_THAT(AwaitMessage(), HasSubstr("did not send the match"));
  service.network.onSending = nullptr;
  TakeComplaints();
}

TEST_F(OnlineMatch, AReloadThatFailsSaysWhyAtTheLanding) {
  HostedGame& game = SitAt();
  // The window is closed and the line cut next, so the client has to ask for its seat again, and
  // it is that request which is refused.
  service.network.Fail({.fault = Fault::Refuse, .about = "playturn", .status = 501});
  game.CloseReconnectWindow(ada);
  service.network.HangUp(Line::Match);
  EXPECT_EQ(AwaitMessage(), "The match could not be opened. It has ended, or gone on without you.");
  EXPECT_EQ(Screen(), "Landing");
  TakeComplaints();
}

TEST_F(OnlineMatch, WhoLeavesATurnByTurnMatchKeepsTheSeatAndWhoResignsLosesItEvenWithoutAConnection) {
  HostedGame& game = SitAt("Casual");
  Execute(KavonExitMatch(/*resign=*/false));
  ASSERT_TRUE(RunUntil([] { return !Finder::TryFind<KavonMatchHub>(); }));
  Settle();
  // Leaving must be written to the host once, as a message of its own. The seat stays hers
  // although her connection is gone.
  EXPECT_THAT(service.network.Frames(Line::Match, "LeaveWithoutResigningSession"), SizeIs(1));
  EXPECT_TRUE(game.Seats(ada) && !game.IsPresent(ada));

  ASSERT_TRUE(Enter(game).Succeeded());
  // From here on the host hears nothing from her client. The resignation has to get through by a
  // web request.
  service.network.Fail({.fault = Fault::Ignore, .line = Line::Match, .times = Failure::Always});
  service.network.HangUp(Line::Match);
  Settle();
  Execute(KavonExitMatch(/*resign=*/true));
  EXPECT_TRUE(RunUntil([&] { return !game.Seats(ada) && !Finder::TryFind<KavonMatchHub>(); }));
}

TEST_F(OnlineMatch, WhoLeavesOnADeadConnectionWaitsForTheLastAnswerOrIsTold) {
  HostedGame& game = SitAt("Casual");
  // Shortens the wait after an answer that brings no reaction, which both rounds run into on
  // purpose.
  player.patience = 2;
  for (const bool comesBack : {true, false}) {
    service.network.Fail({.fault = Fault::Ignore, .line = Line::Match, .times = Failure::Always});
    // Stuck is the expected end: the player has answered, but the host ignores the line. Leaving
    // now would lose that answer.
    ASSERT_EQ(player.Play(1), ScriptedPlayer::End::Stuck);
    ASSERT_TRUE(game.IsAsked(ada)) << "the answer is on its way";
    const std::size_t heard = service.network.Frames(Line::Match).size();

    Execute(KavonExitMatch(/*resign=*/false));
    Await("Waiting For Server");
    if (comesBack) {
      // The failure is lifted before the line is cut, so the client can connect again and send
      // what is still unanswered. The number of frames must then rise above what was heard before
      // she left.
      service.network.StopFailing();
      service.network.HangUp(Line::Match);
      ASSERT_TRUE(RunToLanding());
      EXPECT_GT(service.network.Frames(Line::Match).size(), heard);
      // Sits down again for the second round, which needs an open question to start from.
      ASSERT_TRUE(Enter(game).Succeeded() && RunToQuestion());
      ExpectTreeOf(game);
    } else {
      EXPECT_THAT(AwaitMessage(), HasSubstr("has not reached the server"));
      EXPECT_TRUE(RunToLanding());
    }
  }
  TakeComplaints();
}

TEST_F(OnlineMatch, AResignationIsWrittenOnTheConnectionAndRequestedOnlyWhereThatDoesNotArrive) {
  // Each case names the trouble, whether the player is told to wait, and how many web requests the
  // resignation may cost. The first failure strikes zero times, so nothing is disturbed. The
  // second answers three checks of the seat with status 200, as though she were still there: that
  // is slow but no reason for a request. Only the dead connection needs one.
  const struct {
    const char* trouble;
    Failure failure;
    bool isToldToWait;
    std::size_t requests;
  } cases[] = {{"none", {.fault = Fault::Drop, .times = 0}, false, 0},
               {"a host that takes its time",
                {.fault = Fault::Refuse, .about = "isplayerstill", .times = 3, .status = 200},
                false,
                0},
               {"a dead connection", {.fault = Fault::Ignore, .line = Line::Match, .times = Failure::Always}, true, 1},
               {"no answers from the web", {.fault = Fault::Ignore, .times = Failure::Always}, true, 0}};
  LaunchAsAda();
  for (const auto& each : cases) {
    SCOPED_TRACE(each.trouble);
    HostedGame& game = Host();
    ASSERT_TRUE(Enter(game).Succeeded() && RunToQuestion());
    const std::size_t requests = service.network.Requests("resignfromgame").size();
    service.network.Fail(each.failure);
    const double start = Clock::Main().RealTime();
    Execute(KavonExitMatch(/*resign=*/true));
    if (each.isToldToWait) EXPECT_EQ(TakeMessage(), L::LT("match.resign.failure"));
    ASSERT_TRUE(RunToLanding()) << Screen();
    EXPECT_LT(Clock::Main().RealTime() - start, 15);
    EXPECT_TRUE(RunUntil([&] { return !game.Seats(ada); }, 30));
    service.network.StopFailing();
    // Leaves time for a request that is sent too late or twice, so that the count below would
    // include it.
    RunUntil([] { return false; }, 20);
    EXPECT_EQ(service.network.Requests("resignfromgame").size() - requests, each.requests);
  }
  // Every case writes the resignation exactly once on the connection, also where the host never
  // answers. The requests come on top and don't replace it.
  EXPECT_THAT(service.network.Frames(Line::Match, "ResignPBMGame"), SizeIs(std::size(cases)));
  TakeComplaints();
}

TEST_F(OnlineMatch, AResignationThatHasntArrivedIsToldOfAndArrivesLater) {
  HostedGame& game = SitAt("Casual");
  service.network.Fail({.fault = Fault::Ignore, .line = Line::Match, .times = Failure::Always});
  // The connection is dead and the first two requests are refused, so the third is the first that
  // can arrive. The player has long been sent to the landing by then, and the client has to keep
  // trying in the background.
  service.network.Fail({.fault = Fault::Refuse, .about = "resignfromgame", .times = 2});
  Execute(KavonExitMatch(/*resign=*/true));
  EXPECT_EQ(AwaitMessage(), L::LT("match.resign.failure"));
  EXPECT_TRUE(RunToLanding());
  EXPECT_TRUE(RunUntil([&] { return !game.Seats(ada); }, 60));
  TakeComplaints();
}

TEST_F(OnlineMatch, TheRatingAfterAResignationIsToldOnceAloneOrInASequence) {
  HostedGame& game = SitAt("Casual");
  const auto lost = std::make_shared<ResignedFromGame>();
  lost->gameID = GameID(game.plan.id);
  lost->eloChange = -12;
  lost->newEloRating = 1488;
  // The same result comes alone in the first round and wrapped in a sequence in the second, since
  // the two take different ways through the client.
  for (const ObjectPtr& message : {ObjectPtr(lost), ObjectPtr(std::make_shared<SequenceMessage>(SequenceID(), lost))}) {
    // Sent three times, told once: the screen is checked after the first message is taken, and a
    // second one would show there.
    for (int times = 0; times < 3; ++times) game.Tell(ada, JSON::ToJSON(message));
    EXPECT_EQ(AwaitMessage(), "Your rating is 1488 now (-12).");
    Settle();
    EXPECT_NE(Screen(), "Message");
    // Loads a new table, so that the next round starts without what this one has already told.
    Reload(game);
    EXPECT_TRUE(RunToQuestion());
  }
  TakeComplaints();
}

TEST_F(OnlineMatch, TheMenuOfALiveMatchOnlyResigns) {
  HostedGame& game = SitAt();
  Execute(Finder::FindOrThrow<IMenuFlows>().RunSettingsFlow());
  Settle();
  Picture("settings-live");
  // Leaving with the seat kept is for matches played turn by turn. In a live match that button is
  // hidden and resigning is the only way out.
  EXPECT_FALSE(At("Panel/Buttons/Save").ActiveSelf());
  Click("Panel/Buttons/Resign");
  Aim("Panel/Buttons/Confirm");
  EXPECT_TRUE(RunUntil([&] { return !game.Seats(ada) && !Finder::TryFind<KavonMatchHub>(); }));
}

TEST_F(OnlineMatch, AStateThatNeverComesIsWaitedForOnlyWhileTheSeatIsThere) {
  LaunchAsAda();
  const HostedGame& game = Host();
  const auto checks = [this] { return service.network.Requests("isplayerstillactiveingame").size(); };
  // Clears the failures of the step before and then drops the frames that carry the state or a
  // timer. The line itself stays up, so the client is connected but gets nothing to show. Further
  // failures have to be added after this call, because it would wipe them out.
  const auto loseAllButTheGreeting = [this] {
    service.network.StopFailing();
    for (const char* name : {"SequenceMessage", "Timer"})
      service.network.Fail({.fault = Fault::Drop, .line = Line::Match, .about = name, .times = Failure::Always});
  };

  loseAllButTheGreeting();
  double start = Clock::Main().RealTime();
  EXPECT_EQ(Enter(game).Code, PlayMatchCommand::StartFailed);
  // The clock runs while the match loads, and on a busy machine that takes longer: only the checks have an upper limit.
  EXPECT_GE(Clock::Main().RealTime() - start, 45);
  // While it waits, the client asks now and then whether the seat is still hers. Seven to nine
  // checks in 45 seconds or a little more are about one in five or six.
  EXPECT_THAT(checks(), testing::AllOf(testing::Ge(7u), testing::Le(9u)));
  EXPECT_THAT(AwaitMessage(), HasSubstr("did not send the match"));

  loseAllButTheGreeting();
  // Two checks answer that there is no such seat. One alone doesn't end the wait, the second does,
  // so the entry fails after 10 seconds or more instead of 45.
  service.network.Fail({.fault = Fault::Refuse, .about = "isplayerstill", .times = 2, .status = 404});
  const std::size_t before = checks();
  start = Clock::Main().RealTime();
  EXPECT_EQ(Enter(game).Code, PlayMatchCommand::StartFailed);
  EXPECT_GE(Clock::Main().RealTime() - start, 10);
  EXPECT_EQ(checks() - before, 2u);
  EXPECT_EQ(AwaitMessage(), "You are no longer seated in this match.");
  EXPECT_EQ(Screen(), "Landing");
  TakeComplaints();
}

TEST_F(OnlineMatch, EveryWayOfNotGettingInEndsWithASentenceAndLeavesTheDoorOpen) {
  LaunchAsAda();
  HostedGame& game = Host();
  // A refusal with 403 or 404 ends the entry at the first try, so those strike once. The last two
  // kinds are tried again by the client, and need to fail five times before it gives up.
  const struct {
    Failure failure;
    const char* sentence;
  } cases[] = {
      {{.fault = Fault::Refuse, .about = "playturn", .status = 404}, "It has ended"},
      {{.fault = Fault::Corrupt, .about = "playturn"}, "did not give you your seat"},
      {{.fault = Fault::Corrupt, .about = "playturn", .text = "{}"}, "did not give you your seat"},
      {{.fault = Fault::Refuse, .about = "createplayersession", .status = 404}, "did not give you your seat"},
      {{.fault = Fault::Refuse, .about = "createplayersession", .status = 403}, "did not give you your seat"},
      {{.fault = Fault::Refuse, .line = Line::Match, .times = 5}, "did not send the match"},
      {{.fault = Fault::Corrupt, .about = "createplayersession", .times = 5, .text = R"({"PlayerSessionId":"x"})"},
       "did not send the match"},
  };
  for (const auto& each : cases) {
    service.network.Fail(each.failure);
    const ErrorInfo status = Enter(game);
    ASSERT_TRUE(status.Failed()) << each.sentence;
    ShowEnteringFailure(status);
    EXPECT_THAT(AwaitMessage(), HasSubstr(each.sentence));
    EXPECT_EQ(Screen(), "Landing");
  }
  // The hosted sessions are insecure, so with this setting the entry is refused with a code of its
  // own. It has to be allowed again below before the last part can get in.
  Configuration::Find()->SetWithoutSave("AllowInsecureGameSessions", "false");
  EXPECT_EQ(Enter(game).Code, PlayVarneOnlineMatch::Insecure);
  EXPECT_THAT(TakeComplaints(), testing::Each(testing::Not(HasSubstr("stand-in"))));

  Configuration::Find()->SetWithoutSave("AllowInsecureGameSessions", "true");
  // The return to a running match is still under way when a second entry is tried. That one must
  // be turned away at once, without disturbing the first, which ends at the table.
  const RoutineHandle returning = Execute(std::make_shared<KavonCheckForReconnectableLiveGameCommand>());
  ASSERT_TRUE(RunUntil([] { return Whereabouts::Now() == Place::EnteringMatch; }));
  EXPECT_EQ(Run(std::make_shared<PlayVarneOnlineMatch>(KVLPlayerSession())).Code, PlayMatchCommand::AlreadyEntering);
  EXPECT_TRUE(RunUntil([&] { return returning.Ended(); }));
  EXPECT_TRUE(game.IsPresent(ada));
}

TEST_F(OnlineMatch, TheListOfGamesPrunesTheResultsSeenOrEndsWithoutAList) {
  LaunchAsAda();
  const std::string id = Host("Casual").plan.id;
  // The list holds two results of unknown games, an empty entry, and the hosted game twice. Once
  // the games are known, exactly one entry for that game may remain.
  Prefs().ProcessedGameResults.Set(fmt::format("a,,{0},c,{0}", id));
  for (const Fault fault : {Fault::Refuse, Fault::Corrupt}) {
    service.network.Fail({.fault = fault, .about = "getgames"});
    const auto listing = std::make_shared<GetReconnectableGames>();
    // A failed listing leaves the list unset, which is different from an empty one. Pruning by an
    // empty list would forget every result seen, so the stored text must not change to the pruned
    // form yet.
    EXPECT_TRUE(Run(listing).Failed() && !listing->Games);
  }
  TakeComplaints();
  EXPECT_NE(Prefs().ProcessedGameResults.Get(), id);

  const auto listing = std::make_shared<GetReconnectableGames>();
  EXPECT_TRUE(Run(listing).Succeeded());
  EXPECT_THAT(listing->Games, testing::Optional(SizeIs(1)));
  EXPECT_EQ(Prefs().ProcessedGameResults.Get(), id);
}

TEST_F(OnlineMatch, AfterATurnAnotherGameThatWaitsIsOffered) {
  HostedGame& first = SitAt("Casual");
  HostedGame& second = Host("Casual");
  first.PlayFor(ada);
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Question"; }, 600)) << Screen();
  // The seat is given back before the offer is answered, so the first game waits for her again
  // instead of going on without her.
  first.PlayFor(ada, false);
  Settle();
  Picture("next-game");
  Aim("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunUntil([&] { return second.IsPresent(ada); }));
  ASSERT_TRUE(RunToQuestion());
  ExpectTreeOf(second);
  EXPECT_TRUE(first.Seats(ada) && !first.IsPresent(ada));
}

TEST_F(OnlineMatch, ATurnToWhichOneDidntWantToGoIsOfferedOnce) {
  HostedGame& first = SitAt("Casual");
  HostedGame& second = Host("Casual");
  // Plays one turn of the first game for Ada and tells whether another game is then offered within
  // 60 seconds. It begins by waiting for a question, so it can be called again after an offer was
  // refused or never came.
  const auto isOfferedAfterATurn = [&] {
    EXPECT_TRUE(RunToQuestion());
    const int turn = first.Rules().playmat->OnTurn();
    first.PlayFor(ada);
    EXPECT_TRUE(RunUntil([&] { return first.Rules().playmat->OnTurn() > turn; }));
    first.PlayFor(ada, false);
    return RunUntil([this] { return Screen() == "Question"; }, 60);
  };
  ASSERT_TRUE(isOfferedAfterATurn());
  Settle();
  Click("Panel/Buttons/Deny");
  // The second game still waits with the same turn, which has been refused already, so it must not
  // be offered again.
  EXPECT_FALSE(isOfferedAfterATurn());

  // Moves the second game on until it asks her in a later turn. That is a new turn to the client,
  // so the refusal no longer counts.
  second.PlayFor(ada);
  ASSERT_TRUE(RunUntil([&] { return second.Rules().playmat->OnTurn() > 3; }, 600));
  second.PlayFor(ada, false);
  ASSERT_TRUE(RunUntil([&] { return second.IsAsked(ada); }, 600));
  EXPECT_TRUE(isOfferedAfterATurn());
}

TEST_F(OnlineMatch, AGameThatAsksInAnothersTurnWaitsToo) {
  LaunchAsAda();
  HostedGame &here = Host("Casual"), &there = Host("Casual");
  ASSERT_TRUE(RunUntil([&] { return there.IsAsked(ada); }));
  service.network.On("GET", "/game/v1/getgames", [&](const TestRequest&) {
    // The pattern leaves out the closing quote and serves for both players. The summary is
    // rewritten to name Bob as the one whose turn it is, while the game still asks Ada.
    const auto active = [](const standin::Account& player) { return "\"activePlayer\":\"" + player.id; };
    return TestAnswer{.body = '[' + Replace(there.Summary(), active(ada), active(bob)) + ']'};
  });
  ASSERT_TRUE(Enter(here).Succeeded() && RunToQuestion());
  EXPECT_TRUE(RunUntil([&] { return OnThePlaymat<PlaymatNextGameButton>().at(0)->button->ActiveSelf(); }, 10));
}

TEST_F(OnlineMatch, TheArrowToTheNextGameComesAlsoWhereTheTableTakesLongerThanTheListOfGames) {
  LaunchAsAda();
  HostedGame &here = Host("Casual"), &there = Host("Casual");
  ASSERT_TRUE(RunUntil([&] { return here.IsAsked(ada) && there.IsAsked(ada); }));
  // Bob is at the table, and the service says so before it sends the state of the match.
  here.Join(service.network.Visit(Line::Match), bob,
            JSON::Parse<KVLPlayerSession>(here.PlayerSession(bob)).playerSessionId, false);
  // Holds back only Ada's copy of the state for a second, so the list of games is there before the
  // table. The arrow must not get lost because it had nothing to appear on.
  service.network.Fail(
      {.fault = Fault::Delay, .line = Line::Match, .about = "SerializedGameState", .account = ada.id, .seconds = 1});
  ASSERT_TRUE(Enter(here).Succeeded() && RunToQuestion());
  EXPECT_TRUE(RunUntil([&] { return OnThePlaymat<PlaymatNextGameButton>().at(0)->button->ActiveSelf(); }, 10));
}

TEST_F(OnlineMatch, TurnsThatHaveEndedBeforeOneEntersLeadNowhere) {
  LaunchAsAda();
  HostedGame &first = Host("Casual"), &second = Host("Casual");
  first.PlayFor(ada);
  const auto isAdasTurn = [&] { return first.Rules().activeAccountID == AccountID(ada.id); };
  // Plays through a whole turn of Ada's before she enters: first until it begins, then until it
  // has passed to somebody else. The client will learn of this turn as a past one.
  ASSERT_TRUE(RunUntil([&] { return first.Rules().playmat->OnTurn() > 0 && isAdasTurn(); }, 600));
  ASSERT_TRUE(RunUntil([&] { return !isAdasTurn(); }, 600));
  first.PlayFor(ada, false);
  ASSERT_TRUE(RunUntil([&] { return first.IsAsked(ada) && second.IsAsked(ada); }, 600));
  ASSERT_TRUE(Enter(first).Succeeded());
  ASSERT_TRUE(RunToQuestion());
  // The second game waits as well, so an old end of turn that was taken for a new one would lead
  // to an offer here.
  EXPECT_NE(Screen(), "Question");
}

TEST_F(OnlineMatch, WhoComesBackToATurnByTurnMatchSeesTheOthersTurnsAtEaseOrSkipsThem) {
  HostedGame& game = SitAt("Casual");
  double atEase = 0;
  // The first round sets the time at ease that the second, which skips, is compared with. The
  // third goes back to the slow way, so skipping once must not have become a lasting choice.
  for (const bool skips : {false, true, false}) {
    Execute(KavonExitMatch(/*resign=*/false));
    ASSERT_TRUE(RunUntil([] { return !Finder::TryFind<KavonMatchHub>(); }));
    const int left = game.Rules().playmat->OnTurn();
    game.PlayFor(ada);
    // At least four turns have to pass without her, so that there is something to watch on the way
    // back.
    ASSERT_TRUE(RunUntil([&] { return game.Rules().playmat->OnTurn() >= left + 4; }, 600));
    game.PlayFor(ada, false);
    ASSERT_TRUE(RunUntil([&] { return game.IsAsked(ada); }, 600));

    ASSERT_TRUE(Enter(game).Succeeded());
    double seconds = 0;
    ASSERT_TRUE(RunUntil([&] {
      // Adds up unscaled time, so a client that shortens the recap by speeding up its own clock is
      // not measured by that faster clock.
      seconds += Clock::Main().UnscaledDeltaTime();
      if (skips && match::TurnPace::Get().IsRecap()) OnThePlaymat<match::PhaseButton>().at(0)->Event_NextPhase();
      return match::Selection::Get().CurrentOffer() != nullptr;
    }));
    // A press that comes just then is meant for what was shown, though the button may say the same as before.
    const auto question = match::Selection::Get().CurrentChoice()->Share();
    // The press comes a tenth of a second after the question. It must not be taken as the answer
    // to it.
    RunUntil([] { return false; }, 0.1);
    OnThePlaymat<match::PhaseButton>().at(0)->Event_NextPhase();
    EXPECT_FALSE(question->Root().ResponseSent());
    // If watching took 30 seconds, skipping has to take less than 20. The longest time so far is
    // kept for this comparison, and it must be more than 20 seconds.
    if (skips) EXPECT_LT(seconds, atEase * 2 / 3);
    EXPECT_GT(atEase = std::max(atEase, seconds), 20);
  }
}

TEST_F(OnlineMatch, ANewTurnByTurnMatchHasNothingToSkip) {
  LaunchAsAda();
  ASSERT_TRUE(Enter(Host("Casual")).Succeeded());
  bool skips = false;
  ASSERT_TRUE(RunUntil([&] {
    // Looked at in each round of the loop and kept once true, as a recap could be over before the
    // question comes.
    skips = skips || match::TurnPace::Get().IsRecap();
    return match::Selection::Get().CurrentOffer() != nullptr;
  }));
  EXPECT_FALSE(skips);
}

TEST_F(OnlineMatch, AButtonLeadsThroughTheOtherGamesThatWait) {
  HostedGame& first = SitAt("Casual");
  EXPECT_FALSE(OnThePlaymat<PlaymatNextGameButton>().at(0)->button->ActiveSelf());
  HostedGame &second = Host("Casual"), &third = Host("Casual");
  ASSERT_TRUE(RunUntil([&] { return second.IsAsked(ada) && third.IsAsked(ada); }, 60));
  // Tells the client by a notification that the second game is ready. The number on the button
  // then has to cover both waiting games.
  const standin::json::object turn{{"gameID", second.plan.id},
                                   {"players", second.plan.PlayersToJson()},
                                   {"gameOptions", standin::ToJson(second.plan.AllOptions())},
                                   {"turnNumber", 1}};
  service.notifications.Add(ada, standin::Envelope("PBMTurnReady", turn));
  const auto shows = [](const std::string& count) {
    // Looked up anew each time, since the table and its button are replaced with each change of
    // match.
    const PlaymatNextGameButton& next = *OnThePlaymat<PlaymatNextGameButton>().at(0);
    return next.button->ActiveSelf() && next.gameCount->Text() == count;
  };
  ASSERT_TRUE(RunUntil([&] { return shows("2"); }, 30));
  Settle();
  Picture("next-game-button");
  std::set<std::string> reached;
  // Ten steps are meant to go round the controls. The order doesn't matter, only that both places
  // can be reached by keyboard.
  for (int tabs = 0; tabs < 10; ++tabs) {
    Stroke(Key::Tab);
    reached.insert(EventSystem::Current()->Selected()->Parent()->Name());
  }
  EXPECT_TRUE(reached.contains("Next Game") && reached.contains("Chat"));
  // The button begins with the last game of the list.
  for (HostedGame* game : {&third, &second, &third, &first}) {
    ASSERT_TRUE(RunUntil([&] { return shows("2"); }, 30));
    // Corners 0 and 2 lie opposite each other, so half their sum is the middle of the button.
    const auto corners = RectOf(*OnThePlaymat<PlaymatNextGameButton>().at(0)->button).WorldCorners();
    Platform::Main().Script().Click(vec2(corners[0] + corners[2]) / 2.0f);
    ASSERT_TRUE(RunUntil([&] { return game->IsPresent(ada); }));
    ASSERT_TRUE(RunToQuestion());
  }
  EXPECT_TRUE(first.Seats(ada) && second.Seats(ada) && third.Seats(ada));
}

TEST_F(OnlineMatch, ABusyServiceAndOneThatLosesTheSeatAreAskedAgainAndWhoLeavesIsMissed) {
  LaunchAsAda();
  HostedGame& game = Host();
  game.PlayFor(bob, false);
  // Two refusals and then a well-formed answer with a session that the host doesn't know: the
  // client has to ask again after each of them before it gets a real seat.
  service.network.Fail({.fault = Fault::Refuse, .about = "createplayersession", .times = 2});
  service.network.Fail({.fault = Fault::Corrupt, .about = "createplayersession", .text = R"({"PlayerSessionId":"x"})"});
  ASSERT_TRUE(Enter(game).Succeeded());
  TakeComplaints();
  ASSERT_TRUE(RunToQuestion());

  game.Resign(bob);
  Await("Seat Taken");
  Picture("seat-taken");

  // From now on, the seat has the computer's name instead of Bob's.
  const EntityComponent& seat = *MatchEntities().GetPlayerByAccount(AccountID(bob.id));
  const Factions faction = *seat.GetOne<match::FactionData>().Faction();
  // The computer's name is made from the faction, so it is looked up in the same way here instead
  // of being written out.
  const std::string computer = L::LT("factionnames." + EnumUtil::ToString(faction));
  EXPECT_EQ(match::NameOf(seat), computer);
  GameResults results;
  // The results still carry Bob's name for this account. The final page has to show the name of
  // the one who took the seat, as the table does.
  results.results = {
      {.accountID = AccountID(bob.id), .playerName = std::make_shared<LocalizableText>("Bob"), .faction = faction}};
  const match::GameResultsPrompt ending(results,
                                        std::make_shared<match::GameOptionsData>(KavonMatchHub::Get().Options()), {});
  EXPECT_EQ(ending.PlayerData.at(0)->GetOne<NameLookup>().Name(), computer);
}

TEST_F(OnlineMatch, ALinkOpensItsGameInPlaceOfTheSplashAndTellsTheLogNoSecret) {
  std::string log;
  const Subscription logging = ListenToLog([&](const LogEntry& entry) { log += entry.Text; });
  // The rules need a running program, so the game is created first. It waits for Ada.
  Launch();
  HostedGame& game = Host();
  options.link = LinkTo(game.Session(), ada);
  // Starts the client again, now with the link as an option, so the link is there from the first
  // moment and not followed later.
  Launch();
  std::vector<std::string> scenes;
  const Subscription loading =
      Scenes::Main().OnLoaded.Listen([&](const Scene& scene, LoadMode) { scenes.push_back(scene.Name()); });
  ASSERT_TRUE(RunToQuestion());
  // The first scene that loads after the start is the table, so the splash was never shown.
  EXPECT_EQ(scenes.at(0), KavonSceneNames::Playmat);
  EXPECT_EQ(MatchEntities().GetActiveLocalPlayerID().ToString(), ada.id);
  // The log may contain neither the signature of the token, nor a piece from the middle of the
  // link, nor the beginning of a seat's session.
  for (const std::string& secret : {ada.signature, options.link.substr(30, 40), std::string("seat-")})
    EXPECT_THAT(log, testing::Not(HasSubstr(secret)));

  Execute(KavonExitMatch(/*resign=*/true));
  ASSERT_TRUE(RunToLanding());
  Settle();
  EXPECT_FALSE(AccountProvider::Token()) << "the login was for this match";
}

TEST_F(OnlineMatch, TheLoginOfALinkStaysUntilNoWayLeadsBackToItsMatch) {
  Launch();
  HostedGame& game = Host();
  options.link = LinkTo(game.Session(), ada);
  Launch();
  ASSERT_TRUE(RunToQuestion());
  service.network.GoAway();
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back"; }, 120)) << Screen();
  // A minute without the service is long enough for the client to give up reconnecting. The login
  // must survive it, because the way back needs it.
  RunUntil([] { return false; }, 60);
  service.network.ComeBack();
  ASSERT_TRUE(RunToQuestion()) << Screen();
  ExpectTreeOf(game);

  service.network.GoAway();
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Way Back"; }, 120)) << Screen();
  // She loses the seat while the service is away. When it answers again, no way leads back, and
  // only then may the login go.
  game.Resign(ada);
  service.network.ComeBack();
  EXPECT_THAT(AwaitMessage(), HasSubstr("It has ended"));
  EXPECT_TRUE(RunUntil([] { return !AccountProvider::Token(); }, 10));
  TakeComplaints();
}

TEST_F(OnlineMatch, ALinkDoesNotSayWhereItsGameIsPlayed) {
  const platform::TestWebSocketServer stranger;
  const std::string port = platform::Address(stranger.Address()).port;
  Launch();
  HostedGame& game = Host();
  // Puts the port of another listening server into the session that the link carries. The client
  // has to take the address from the service, so the other server must not hear of a single
  // connection.
  options.link = LinkTo(std::regex_replace(game.Session(), std::regex(R"("Port":\d+)"), R"("Port":)" + port), ada);
  Launch();
  ASSERT_TRUE(RunToQuestion());
  EXPECT_TRUE(stranger.Targets().empty());
}

TEST_F(OnlineMatch, WithoutAServiceALinkLeadsNowhereAndSignsNobodyIn) {
  LaunchAsAda();
  const std::string link = LinkTo(Host().Session(), bob);
  Configuration::Find()->SetWithoutSave("GameURL", "");
  Device::Main().FollowLink(link);
  EXPECT_THAT(AwaitMessage(), HasSubstr("GameURL"));
  // The link carries Bob's login. As no match can be entered, Ada's must stay in place.
  EXPECT_EQ(AccountProvider::LocalAccountID(), ada.id);
}

TEST_F(OnlineMatch, ALinkWithATokenReplacesAnotherLoginWithConsentAndForItsMatchOnly) {
  LaunchAsAda();
  HostedGame& game = Host();
  game.PlayFor(bob, false);
  // This link has a session but no token, so it can't say who is to play. It is dropped with a
  // complaint and asks nothing.
  Device::Main().FollowLink("vorn://play?payload=" + ToBase64(R"({"session":)" + game.Session() + "}"));
  Settle();
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("Ignoring a link")));

  Device::Main().FollowLink(LinkTo(game.Session(), bob));
  Settle();
  Picture("link-question");
  Click("Panel/Buttons/Deny");
  EXPECT_EQ(Screen(), "Landing");
  // Refusing leaves both the screen and the login as they were, so the same link can be followed
  // again below.
  EXPECT_EQ(AccountProvider::LocalAccountID(), ada.id);

  Device::Main().FollowLink(LinkTo(game.Session(), bob));
  Settle();
  Aim("Panel/Buttons/Confirm");
  EXPECT_TRUE(RunUntil([&] { return game.IsPresent(bob) && Whereabouts::Now() != Place::EnteringMatch; }));
  EXPECT_EQ(MatchEntities().GetActiveLocalPlayerID().ToString(), bob.id);

  Execute(KavonExitMatch(/*resign=*/true));
  // Bob's login ends with his match, and the one it replaced comes back without a new sign-in.
  EXPECT_TRUE(RunUntil([this] { return AccountProvider::LocalAccountID() == ada.id; }));
}

}  // namespace
}  // namespace client::menus
