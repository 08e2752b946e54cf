/*
 * Plays one person's part in one sitting, by working the real client as a user would. `Sit`
 * prepares the process, launches the client and picks a script, which is built from steps in the
 * menus and steps at the table. The two persons' processes don't talk to each other directly: they
 * wait for what their own screens show, such as chat lines, badges and notices. What the service
 * holds is read from files that the host writes. A step that waits in vain throws, which ends the
 * script, and `Sit` turns that into a test failure.
 */
#include "support/meeting/person_test.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <set>
#include <stdexcept>
#include <utility>
#include <vector>

#include "client/core/scene/or_throw.h"
#include "client/match/host/play_match.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/online/presence.h"
#include "client/match/online/turn_timers.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/selection/responder.h"
#include "client/shell/chat/chat_view.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "game/records/game_messages.h"
#include "platform/net/tls.h"
#include "platform/scene/rect_transform.h"
#include "platform/storage/files.h"
#include "platform/ui/label.h"
#include "runtime/entropy.h"
#include "runtime/object_path.h"
#include "support/client/tree_watcher.h"

namespace client::menus {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;

const std::string listed = "Panel/Content/List/Viewport/Content";
const std::string openGame = "Columns/Open/List/Viewport/Content/Game";
const std::string ownGames = "Columns/Own/List/Viewport/Content";

std::string textAt(SceneObject& row, std::string_view path) {
  return OrThrow(OrThrow(FindChild(row, path)).Find<Label>()).Text();
}

ChatView& chatOnScreen() { return OrThrow(Scenes::Main().Find<ChatView>()); }

// The chat is clicked through the platform's script, at a position on the screen. Corners 0 and 2
// lie diagonally opposite, so half their sum is the centre: (100, 40) and (180, 60) give (140,
// 50).
void aimInChat(std::string_view path) {
  const auto corners = RectOf(OrThrow(FindChild(chatOnScreen().Object(), path))).WorldCorners();
  Platform::Main().Script().Click(vec2(corners[0] + corners[2]) / 2.0f);
}

bool aSeatShows(std::string_view badge) {
  return std::ranges::any_of(
      Scenes::Main().FindAll<KavonOnlineStatusListener>(),
      [&](const KavonOnlineStatusListener* seat) { return OrThrow(FindChild(seat->Object(), badge)).ActiveSelf(); });
}

// The name isn't below the listener but in a header beside it, so the search starts at the parent.
// A name that is hidden, itself or through a parent, is left out.
std::vector<std::string> namesAtTheSeats() {
  std::vector<std::string> names;
  for (const auto* seat : Scenes::Main().FindAll<KavonOnlineStatusListener>()) {
    const SceneObject* name = FindChild(*seat->Object().Parent(), "Header/Person/Player");
    if (name && name->ActiveInHierarchy()) names.push_back(name->Find<Label>()->Text());
  }
  return names;
}

}  // namespace

void PersonTest::Sit(const Person& person, Sitting sitting, const MeetingFolder& common, int number) {
  self = &person;
  other = self == &Ada ? &Bob : &Ada;
  shared = common;
  picturePrefix = fmt::format("{}-{}", number, self->name);
  // Gives each person in each sitting a seed of their own. In sitting 3, Bob gets 6 and Ada 7, and
  // in sitting 4, they get 8 and 9.
  const int seed = 2 * number + (self == &Ada);
  entropy::Fix(100 + seed);
  player.emplace(seed);
  player->patience = 300;
  player->isCurious = false;
  player->onScreen = [this](const std::string& name) {
    if (name.starts_with("fault")) picture(name);
  };
  SetLogToStderr(true);
  // The client connects to a service whose certificates come from the test's own authority. That
  // must be trusted before the launch, and for as long as the sitting lasts.
  const Subscription trust = TrustAuthority(files::Read(shared.Authority()));
  LaunchIn(shared.Home(*self));
  // This blocks until the leader sends its time. From here on, the clock moves in step with the
  // leader's, and so with that of the other person.
  follower.emplace();

  try {
    switch (sitting) {
      case Sitting::First:
        self == &Ada ? adaMeetsBob() : bobMeetsAda();
        break;
      case Sitting::TakeTurn:
        takeTurn();
        break;
      case Sitting::Resign:
        resign();
        break;
      case Sitting::HearOfResigning:
        hearOfResigning();
        break;
      case Sitting::SeeTheEnd:
        seeTheEnd();
        break;
      case Sitting::FindMatch:
        findMatch();
        break;
      case Sitting::PlayTogether:
        playTogether();
        break;
    }
  } catch (const std::exception& thrown) {
    // The failure makes this process end without success, and the leader then shows what it has
    // printed. The picture shows the screen on which the script got stuck.
    ADD_FAILURE() << thrown.what();
    picture("stuck");
  }
  EXPECT_THAT(player->Faults(), IsEmpty());
}

// ---- The sittings

void PersonTest::adaMeetsBob() {
  // This script and `bobMeetsAda` are two halves of one conversation. A wait in one is met by a
  // step in the other, so a change to the order here may need one there.
  registerAndSignIn();
  go("Tools/Friends", "Friends");
  go("Panel/Buttons/Add", "Add Friend");
  Fill("Panel/Content/Who", Bob.email);
  picture("add-friend");
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(TakeMessage(), L::LT("friends.invitationSent"));
  awaitFriend();

  go("Buttons/Online", "Online Games");
  write("Shall we play?");
  read("Gladly!");
  setUpGame(/*live=*/true);
  playLive();
  seeLeaderboard();

  go("Buttons/Online", "Online Games");
  setUpGame(/*live=*/false);
  // Seeing Bob come first makes sure that "Offline" means later that he has left, and not that he
  // hasn't arrived yet. Ada then plays without him, so that he has to be called back by a notice.
  await("Bob's coming", [] { return aSeatShows("Online"); });
  write("Go to bed, I'll begin.");
  await("Bob's leaving", [] { return aSeatShows("Offline"); });
  playWhileAsked();
  leaveTable();
  sendFeedback();
}

void PersonTest::bobMeetsAda() {
  registerAndSignIn();
  await("an invitation", [this] { return At("Tools/Friends/Pip").ActiveSelf(); });
  picture("invited");
  go("Tools/Friends", "Friends");
  picture("invitation");
  Click(listed + "/Invitations/Rows/Friend/Response/Accept");
  awaitFriend();

  go("Buttons/Online", "Online Games");
  read("Shall we play?");
  write("Gladly!");
  joinGame();
  playLive();
  seeLeaderboard();
  sendFeedback();

  go("Buttons/Online", "Online Games");
  joinGame();
  // Bob stays until he has read this line. Ada writes it after she has seen him at the table, so
  // he can't leave too early for her.
  read("Go to bed, I'll begin.");
  leaveTable();
}

void PersonTest::takeTurn() {
  awaitNotice("Notification", "your turn in your match with " + other->name);
  Aim("Panel/Buttons/Confirm");
  awaitTable();
  // Stops at the first question, before it is answered. The host wrote the tree before this
  // sitting, so the comparison holds only as long as no move has been made.
  playUntil([] { return KavonSelectionResponder::Get().HasSelection(); });
  picture("called-back");
  EXPECT_THAT(differencesFromTheService(), IsEmpty());
  playWhileAsked();
  leaveTable();
}

void PersonTest::resign() {
  awaitNotice("Notification", "your turn");
  go("Panel/Buttons/Deny", "Landing");
  picture("badge");
  go("Buttons/Online", "Online Games");
  // The list is filled some time after the screen appears. The button to resign belongs to a row,
  // so there must be a row before it can be clicked.
  await("the own game", [this] { return !At(ownGames).Children().empty(); });
  Settle();
  picture("own-games");
  go(ownGames + "/Game/Resign", "Question");
  picture("resign");
  go("Panel/Buttons/Confirm", "Online Games");
  await("the game's going", [this] { return At("Columns/Own/No Games").ActiveSelf(); });
}

void PersonTest::hearOfResigning() {
  awaitNotice("Message", other->name + " has resigned");
  Click("Panel/Buttons/Ok");
  awaitNotice("Notification", "your turn");
  Aim("Panel/Buttons/Confirm");
  awaitTable();
  playUntil([] { return KavonSelectionResponder::Get().HasSelection(); });
  // The computer has taken over Bob's seat, so the badge says that he has left, and no name is
  // shown there.
  EXPECT_TRUE(aSeatShows("Left"));
  EXPECT_THAT(namesAtTheSeats(), IsEmpty());
  picture("computer-in-the-seat");
  // The rules don't tell clients the level of the computer that has taken over, so only that may differ.
  EXPECT_THAT(differencesFromTheService(), testing::Each(testing::ContainsRegex("Player has another (AI)?Level ")));
  leaveTable();
}

void PersonTest::seeTheEnd() {
  awaitNotice("Game Complete", "has ended");
  go("Panel/Buttons/Confirm", "Game Results");
  checkResults();
  sendFeedback();
}

void PersonTest::findMatch() {
  const std::string queue = "Panel/Content/Any";
  Await("Landing");
  go("Buttons/Online", "Online Games");
  go("Find", "Matchmaking");
  if (self == &Bob) {
    // Bob joins first and goes back to the landing page, so the match reaches him as a notice
    // while he is elsewhere. Ada holds back until the queue shows one person waiting.
    Click(queue + "/Join");
    picture("queue");
    Stroke(Key::Escape);
    go("Back", "Landing");
    awaitNotice("Notification", "match with " + other->name);
    Aim("Panel/Buttons/Confirm");
  } else {
    await("Bob", [&] { return Text(queue + "/State/Size") == L::LT("matchmaking.waiting", {"1"}); });
    // A condition that is never true makes `RunUntil` use up its whole limit. Meanwhile Bob can
    // get from the queue back to the landing page, where he expects the notice.
    RunUntil([] { return false; }, 5);
    Aim(queue + "/Join");
  }
  awaitTable();
  greet();
  leaveTable();
}

void PersonTest::playTogether() {
  if (self == &Ada) {
    Await("Landing");
    go("Tools/Friends", "Friends");
    // Ada can invite Bob only from his row among the friends who are online, and that appears some
    // time after his client has started.
    await("Bob", [this] { return !At(listed + "/Online/Rows").Children().empty(); });
    Settle();
    go(listed + "/Online/Rows/Friend/Play", "Friend Game");
    picture("friend-game");
    Aim("Panel/Buttons/Confirm");
  } else {
    awaitNotice("Notification", "match with " + other->name);
    Aim("Panel/Buttons/Confirm");
  }
  awaitTable();
  greet();
  leaveTable();
}

// ---- Steps in the menus

void PersonTest::registerAndSignIn() {
  Await("Tutorial Offer");
  go("Panel/Buttons/Never", "Landing");
  Click("Tools/Account");
  picture("sign-in");
  go("Panel/Content/More/New", "Create Account");
  Fill("Panel/Content/Email", self->email);
  Fill("Panel/Content/Screen Name", self->name);
  Fill("Panel/Content/Password", self->password);
  Fill("Panel/Content/Retype", self->password);
  picture("register");
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(TakeMessage(), L::LT("dialogmessages.registration.thanksnewaccount"));
  Await("Agreement");
  Click("Panel/Content/Toggles/Accept");
  picture("agreement");
  go("Panel/Buttons/Confirm", "Landing");
  picture("signed-in");
}

// Serves both sides: Ada calls it after sending the invitation, and Bob after accepting it. It
// returns when the other is listed as online, and leaves the client on the landing page.
void PersonTest::awaitFriend() {
  await("a friend", [this] { return Screen() == "Friends" && !At(listed + "/Online/Rows").Children().empty(); });
  Settle();
  EXPECT_EQ(Text(listed + "/Online/Rows/Friend/Name"), other->name);
  picture("friends");
  Stroke(Key::Escape);
  Await("Landing");
}

// Creates a game for two persons. A live game has a computer player as well.
void PersonTest::setUpGame(bool live) {
  Click("Create");
  if (Screen() != "Create Game") go("Panel/Buttons/Ok", "Create Game");  // the first time, a tip comes before it
  // Seat 2 isn't touched, because the other person takes it in `joinGame`. The computer of a live
  // game gets seat 3.
  TurnTo("Seat 1/Faction", "/Title", "Ostrel Bryx");
  TurnTo("Seat 4/Band", "/Label", "Empty");
  TurnTo("Seat 3/Band", "/Label", live ? "Computer" : "Empty");
  go("Details", "Online Game Details");
  Click(live ? "Panel/Online/Pace/Live" : "Panel/Online/Pace/Casual");
  picture("details");
  go("Panel/Buttons/Confirm", "Create Game");
  picture("create");
  go("Create", "Waiting Room");
  picture("waiting-room");
  awaitTable();
}

void PersonTest::joinGame() {
  await("a game", [this] { return !At("Columns/Open/No Games").ActiveSelf(); });
  Settle();
  picture("open-games");
  go(openGame, "Waiting Room");
  TurnTo("Seat 2/Faction", "/Title", "Skerra Dynasties");
  EXPECT_EQ(Text("Seat 1/Band/Label"), other->name);
  picture("join");
  Aim("Join");
  awaitTable();
}

// Expects the chat to be closed and closes it again, as `read` does, so the two can be called in
// any order.
void PersonTest::write(const std::string& line) {
  aimInChat("Open");
  Settle();
  Platform::Main().Script().Type(line);
  Stroke(Key::Return);
  aimInChat("Panel/Close");
  Settle();
}

void PersonTest::read(const std::string& line) {
  aimInChat("Open");
  Settle();
  await('"' + line + '"', [&] {
    // A line that came before the call counts too, so it doesn't matter who is faster. The sender
    // is compared by the start of the field, which may hold more than the name, but the line must
    // match exactly.
    return std::ranges::any_of(Scenes::Main().FindAll<KavonChatMessageView>(), [&](const KavonChatMessageView* row) {
      return row->nameField->Text().starts_with(other->name) && row->messageField->Text() == line;
    });
  });
  Settle();
  picture("chat");
  aimInChat("Panel/Close");
  Settle();
}

void PersonTest::seeLeaderboard() {
  go("Tools/Leaderboards", "Leaderboards");
  std::set<std::string> names;
  // The set drops repeated names and sorts the rest, so the check below says who is listed, but
  // not in which order or how often.
  for (const auto& row : At(listed).Children()) names.insert(textAt(*row, "Name"));
  EXPECT_THAT(names, testing::ElementsAre(Ada.name, Bob.name));
  picture("leaderboard");
  Stroke(Key::Escape);
  Await("Landing");
}

void PersonTest::sendFeedback() {
  go("Buttons/Settings", "Settings");
  Click("Panel/Content/Pages/General/Rows/More/Feedback");
  Fill("Panel/Content/Text", "A fine game");
  // Adds the log to the feedback. The host later searches the body for secrets, and also checks
  // that the log's requests are in it.
  Click("Panel/Content/Logs");
  picture("feedback");
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(TakeMessage(), L::LT("dialogmessages.feedback.success"));
  Stroke(Key::Escape);
  Await("Landing");
}

void PersonTest::awaitNotice(std::string_view screen, const std::string& saying) {
  Await(screen);
  EXPECT_THAT(Text("Panel/Content/Message"), HasSubstr(saying));
  picture("notice");
}

// Checks that the rows on the screen match the service's results, and so are the same for both persons.
void PersonTest::checkResults() {
  RunUntil([] { return false; }, 3);
  picture("results");
  // Both lists hold lines of the same form, so a winner with 6 points becomes "Winner", the name
  // and "6". On the screen, the first word is the name of the row's object. The order of the rows
  // isn't checked.
  std::vector<std::string> shown, told;
  for (const auto& row : At("Table/Rows").Children())
    shown.push_back(fmt::format("{} {} {}", row->Name(), textAt(*row, "Names/Player"), textAt(*row, "Score/Number")));
  for (const GameResultsEntry& entry : JSON::Parse<GameResults>(files::Read(shared.Results())).results)
    told.push_back(
        fmt::format("{} {} {}", entry.didWin ? "Winner" : "Row", entry.playerName->DisplayText(), entry.score));
  EXPECT_THAT(shown, testing::UnorderedElementsAreArray(told));
  go("Continue", "Landing");
}

// ---- Steps at the table

void PersonTest::awaitTable() {
  // The table is ready when its message consumer exists, the client is no longer entering the
  // match, and no prompt covers the table. One of these alone could be true while the table is
  // still loading.
  await("the table", [] {
    return Finder::TryFind<KavonMatchMessageConsumer>() && Whereabouts::Now() != Place::EnteringMatch &&
           !KavonGenericPrompter::For(KavonModalScope::Curtain)->IsPrompting();
  });
  Settle();
}

// Exchanges greetings in the chat. After this, each person has seen the other at the table, and may leave.
void PersonTest::greet() {
  // Both persons write before they read. If both read first, each would wait for a line that the
  // other hasn't written yet.
  await("the other's coming", [] { return aSeatShows("Online"); });
  write("Good luck, " + other->name + '!');
  read("Good luck, " + self->name + '!');
}

void PersonTest::playLive() {
  greet();
  EXPECT_THAT(namesAtTheSeats(), testing::ElementsAre(other->name));
  watchTimeRunLow();

  // This text stays if no sequence is played after the game's completion has arrived, and then the
  // check below fails instead of passing with nothing compared.
  std::vector<std::string> atTheEnd{"The end was never played"};
  const Subscription watching =
      Finder::FindOrThrow<KavonMatchMessageConsumer>().SequencePlayed.Listen([&](const SequenceElement&) {
        // There is nothing to compare earlier, because the host writes the tree of the first game
        // only when that game is over.
        if (Finder::FindOrThrow<KavonGameMessageQueue>().GameCompletedRcvd()) atTheEnd = differencesFromTheService();
      });
  // Plays up to three short stretches with a picture after each, and then the rest. If the match
  // ends during these, the results may already be on the screen, and playing on is skipped.
  for (int round = 0; round < 3 && player->Play(8) == match::ScriptedPlayer::End::Paused; ++round) picture("live");
  if (Screen() != "Game Results" && player->Play(3000) != match::ScriptedPlayer::End::MatchOver)
    throw std::runtime_error("The match doesn't end");
  EXPECT_THAT(atTheEnd, IsEmpty());
  checkResults();
}

// Waits while Ada, who is asked first, doesn't answer. Both persons must see the timer at her seat.
void PersonTest::watchTimeRunLow() {
  const auto running = [] {
    std::vector<AnimateTimer*> timers = Scenes::Main().FindAll<AnimateTimer>();
    std::erase_if(timers, [](const AnimateTimer* timer) { return !timer->face->ActiveSelf(); });
    return timers;
  };
  // A frame now takes a whole simulated second instead of a tenth, so the wait needs fewer frames.
  // The leader uses the smallest wish, so this works only because both persons do it at the same
  // time.
  const double usual = std::exchange(follower->secondsPerFrame, 1);
  await("a timer", [&] { return !running().empty(); });
  RunUntil([] { return false; }, 20);
  follower->secondsPerFrame = usual;
  // The timer belongs to Ada's seat on both screens. It is therefore the local player's for her,
  // where both sides are true, and somebody else's for Bob, where both are false.
  EXPECT_EQ(running().at(0)->Data() == MatchEntities().GetActiveLocalPlayer(), self == &Ada);
  picture("timer");
}

void PersonTest::playUntil(std::function<bool()> condition) {
  player->pauseWhen = std::move(condition);
  EXPECT_EQ(player->Play(3000), match::ScriptedPlayer::End::Paused);
  // The condition may refer to local variables of the caller, as in `playWhileAsked`, so it must
  // not outlive this call.
  player->pauseWhen = nullptr;
  Settle();
}

// Plays until nothing has been asked or shown for a while.
void PersonTest::playWhileAsked() {
  double lastBusy = Clock::Main().RealTime();
  // Each frame with a question or an unfinished message moves `lastBusy` forward. If the last one
  // is at 40.0 seconds, play pauses once the clock has passed 45.0. The pause has to be this long
  // because the next question may come after a short silence.
  const Subscription watching = Loop::Main().OnDraw.Listen([&] {
    if (KavonSelectionResponder::Get().HasSelection() || !Finder::FindOrThrow<KavonMatchMessageConsumer>().Idle())
      lastBusy = Clock::Main().RealTime();
  });
  playUntil([&] { return Clock::Main().RealTime() - lastBusy > 5; });
  EXPECT_GT(player->Questions(), 0);
  picture("waiting-for-the-other");
}

void PersonTest::leaveTable() {
  ClickTheCog();
  picture("leave");
  Aim("Panel/Buttons/Save");
  await("the menus", [this] { return Screen() == "Landing"; });
  Settle();
}

// Reads the file again at each call, so the comparison is with the state that the host noted last,
// not with what the service holds at this moment.
std::vector<std::string> PersonTest::differencesFromTheService() const {
  return TreeWatcher::DifferencesFrom(JSON::Parse<SerializedEntity>(files::Read(shared.Tree())));
}

// ---- Helpers

void PersonTest::go(std::string_view button, std::string_view screen) {
  Click(button);
  Await(screen);
}

// Throws instead of just recording a failure, because the later steps of a script rely on this
// one. The limit is counted on the shared clock, so a busy partner doesn't use it up.
void PersonTest::await(const std::string& what, const std::function<bool()>& condition) {
  if (!RunUntil(condition, 300))
    throw std::runtime_error(fmt::format("{} waits in vain for {} at \"{}\"", self->name, what, Screen()));
}

// The counter has two digits, so the pictures of a sitting sort in the order in which they were
// taken: the third notice of sitting 2 could end in "-03-notice".
void PersonTest::picture(const std::string& name) {
  Picture(fmt::format("{}-{:02}-{}", picturePrefix, ++pictures, name));
}

}  // namespace client::menus
