/*
 * Acts as a random user of the client. Wander() alternates between live(), which lets time pass
 * and answers prompts, and act(), which does one thing that suits the current screen; what happens
 * goes into a diary. The helpers share one random generator, seeded anew for each run, and
 * `leaving`, which must be set before a button that may raise a leave or resign question, because
 * answer() copies it into the diary when the question is accepted. Past the deadline the random
 * walk stops, and the run signs in again if needed and records where it ended.
 */
#include "fuzz/wanderer_test.h"

#include <algorithm>
#include <exception>
#include <fstream>
#include <memory>
#include <sstream>
#include <utility>

#include "client/match/pump/match_hub.h"
#include "client/menus/continue/games_provider.h"
#include "client/menus/lobby/waiting_room.h"
#include "client/online/account/account_provider.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "fuzz/damage.h"
#include "platform/storage/files.h"
#include "platform/ui/button.h"
#include "runtime/clock.h"

namespace client::menus {
namespace {

double now() { return static_cast<double>(Clock::Main().UtcMilliseconds()) / 1000; }

bool isAtTable() { return Whereabouts::Now() == Place::Match; }

// Returns the match whose waiting room is open and hasn't been left, or an empty text.
std::string room() {
  const auto* prompter = KavonGenericPrompter::For(KavonModalScope::Menus);
  const auto* prompt = prompter ? dynamic_cast<WaitingForPlayersPrompt*>(prompter->CurrentPrompt()) : nullptr;
  return prompt && !prompt->Resolved() ? prompt->Game->ID().ToString() : "";
}

// Returns the longest part of a text that doesn't depend on its variables.
std::string essenceOf(const std::string& key) {
  // The variables are filled with line breaks, so reading by line cuts the sentence at each of
  // them. "Leave X, really?" gives "Leave " and ", really?", of which the longer second part is
  // kept; of equal parts the first stays.
  std::istringstream whole(L::LT(key, {"\n", "\n", "\n", "\n"}));
  std::string longest;
  for (std::string part; std::getline(whole, part);)
    if (part.size() > longest.size()) longest = part;
  return longest;
}

int sittingsIn(const std::string& diary) {
  int sittings = 0;
  for (std::size_t at = 0; (at = diary.find("starts the program", at)) != diary.npos; ++at) ++sittings;
  return sittings;
}

}  // namespace

void WandererTest::Launch() {
  LaunchIn(common.Home(*self));
  follower.emplace();
}

void WandererTest::Wander(double restsAt, std::vector<std::string> sentences) {
  keys = std::move(sentences);
  note("starts the program");
  // The opening line has just been written, so the count is at least 1. With seed 7, Ada's first
  // run uses 7000 + 2 + 1 = 7003 and Bob's 7002; their second runs use 7005 and 7004. The two
  // people and their successive runs thus get different seeds.
  chance =
      SeededRandom(static_cast<int>(fuzz::Seed()) * 1000 + 2 * sittingsIn(files::Read(Diary(*self))) + (self == &Ada));
  LaunchToLanding();
  while (now() < restsAt) {
    live(chance.Next(4));
    // Returning here skips the rest period, so such a run has no "counts" or "rests" line.
    if (chance.Next(30) == 0) return note("closes the program");
    try {
      act();
    } catch (const std::exception&) {  // what they were about to press has gone, or never came
    }
  }
  // signIn() gets through one or two screens at a time, so this loop calls it again until the
  // account is signed in.
  while (now() < restsAt + SecondsOfRest) {
    live(2);
    if (Whereabouts::InMenus() && AccountProvider::Find().State() == SignInState::Out) signIn();
    if (Screen() == "Account") press("Panel/Buttons/Back");  // otherwise a call to a match would wait behind it
  }
  int counted = 0;  // matches that were played to their end
  for (const ChallengeDefinition& each : OfflineChallenges::Get().Challenges())
    if (each.Name.ends_with("_win")) counted += each.model.Progress;
  note("counts " + std::to_string(counted));
  note("rests " + (isAtTable() ? match::KavonMatchHub::Get().Game().ToString() : Screen()));
  live(1);
}

// The file is opened for appending and closed again in each call, so a line can be read back at
// once and the lines of earlier runs are kept.
void WandererTest::note(const std::string& line) const { std::ofstream(Diary(*self), std::ios::app) << line << '\n'; }

// ---- What they are asked

void WandererTest::live(double seconds) {
  // The end is fixed before the first wait, so time spent on answers counts. A prompt that is
  // showing when time runs out is still handled before this returns.
  const double end = now() + seconds;
  const auto isOver = [&] {
    lookAround();
    return isAsked() || now() >= end;
  };
  while (RunUntil(isOver) && isAsked()) answer();
}

bool WandererTest::isAsked() const {
  const std::string screen = Screen();
  return screen == "Message" || screen == "Question" || screen == "Way Back" || screen == "Game Complete" ||
         screen.ends_with("Notification");
}

void WandererTest::answer() {
  // Both are read before Settle(), during which another screen may come to the front. In that case
  // nothing is pressed and live() starts over, though the "reads" line stays.
  const std::string screen = Screen(), text = keyOf(Text("Panel/Content/Message"));
  note("reads " + text);
  Settle();
  if (Screen() != screen) return;
  if (screen == "Message") {
    press("Panel/Buttons/Ok");
    return;
  }
  const bool agrees = chance.Next(3) > 0;
  if (!press(agrees ? "Panel/Buttons/Confirm" : "Panel/Buttons/Deny")) return;
  note((agrees ? "agrees " : "declines ") + text);
  if (agrees && text == "waitingforplayers.leave.question") note("leaves " + leaving);
  if (agrees && (text == "lobby.resign.confirmation" || text == "playonline.confirmresign")) note("resigns " + leaving);
}

// The first matching key wins, so the order of `keys` decides between sentences that share their
// longest part. An unmatched text comes back in quotes.
std::string WandererTest::keyOf(const std::string& text) const {
  const auto found =
      std::ranges::find_if(keys, [&](const std::string& key) { return text.find(essenceOf(key)) != text.npos; });
  return found == keys.end() ? '"' + text + '"' : *found;
}

// ---- What they do

void WandererTest::lookAround() {
  const auto* hub = isAtTable() ? Finder::TryFind<match::KavonMatchHub>() : nullptr;  // destroyed with its scene
  // `table` takes the new value and `before` the old one, so a match is noted on arrival and not
  // again while they stay. Leaving empties `table`, and a later return to the same match is noted
  // anew.
  const std::string before = std::exchange(table, hub && hub->MatchData() ? hub->Game().ToString() : "");
  if (!table.empty() && table != before) note("reaches " + table);
}

// Returns whether the button has reacted.
bool WandererTest::press(std::string_view path) {
  Button* button = At(path).FindBelow<Button>();
  if (!button || !button->Object().ActiveInHierarchy()) return false;
  const auto isPressed = std::make_shared<bool>();
  const Subscription feeling = button->OnClick.Listen([isPressed] { *isPressed = true; });
  Click(path);
  return *isPressed;
}

void WandererTest::act() {
  const std::string screen = Screen();
  if (isAtTable())
    leaveTable();
  else if (screen == "Landing")
    press(chance.Next(8) ? "Buttons/Online" : "Tools/Account");
  else if (screen == "Account")
    press(chance.Next(2) ? "Panel/Content/Logout" : "Panel/Buttons/Back");
  else if (screen == "Login" || screen == "Agreement")
    signIn();
  else if (screen == "Online Games")
    chooseMatch();
  else if (screen == "Create Game")
    createMatch();
  else if (screen == "Waiting Room")
    useRoom();
  else
    goBack();
}

// A player who leaves a room before they have the seat that they have asked for may or may not get it.
void WandererTest::goBack() {
  if (!room().empty()) note("turns-from " + room());
  Stroke(Key::Escape);
}

void WandererTest::signIn() {
  if (Screen() == "Landing") press("Tools/Account");
  // The screen is read afresh here, so one call can go on from the landing page to the form if
  // that has opened by now. An agreement that follows the form waits for the next call.
  if (Screen() == "Login") {
    Fill("Panel/Content/Email", self->email);
    Fill("Panel/Content/Password", self->password);
    press("Panel/Buttons/Confirm");
  } else if (Screen() == "Agreement") {
    Click("Panel/Content/Toggles/Accept");
    press("Panel/Buttons/Confirm");
  }
}

void WandererTest::chooseMatch() {
  const auto& own = ReconnectableGamesProvider::Find().Data.Games();
  // With no own match, 2 and 3 fall through to the last branch and try an open match, as higher
  // numbers do.
  const int choice = chance.Next(6);
  if (choice == 0) {
    goBack();
  } else if (choice == 1) {
    KavonPrefs().PreferLiveGame.Set(chance.Next(2));
    press("Create");
  } else if (choice == 2 && !own.empty()) {
    // answer() needs this once the question comes up during a later live().
    leaving = own.front()->GetOne<ReconnectableGameData>().Game.ID.ToString();
    press("Columns/Own/List/Viewport/Content/Game/Resign");
  } else if (choice == 3 && !own.empty()) {
    const std::string game = own.front()->GetOne<ReconnectableGameData>().Game.ID.ToString();
    const std::string row = "Columns/Own/List/Viewport/Content/Game/";
    if (press(row + "Play") || press(row + "Open")) note("plays " + game);
  } else if (press("Columns/Open/List/Viewport/Content/Game")) {
    note("opens " + room());  // the room may be gone already
  }
}

void WandererTest::createMatch() {
  if (chance.Next(4) == 0) return goBack();
  TurnTo("Seat 4/Band", "/Label", "Empty");
  if (chance.Next(2)) TurnTo("Seat 3/Band", "/Label", "Empty");
  if (press("Create") && RunUntil([] { return !room().empty(); }, 10)) note("joins " + room());
}

void WandererTest::useRoom() {
  const std::string game = room();
  switch (chance.Next(5)) {
    case 0:
      return goBack();
    case 1:
      press("Start");
      break;
    case 2:
      // If leaving raises a question, answer() writes the "leaves" line from this; if the room
      // closes unasked, the line is written below. Either way it isn't written twice.
      leaving = game;
      // A question may be behind the sign that the connection is being made again.
      if (press("Leave") && RunUntil([this] { return room().empty() || isAsked(); }) && room().empty())
        note("leaves " + game);
      break;
    default:
      if (press("Join")) note("joins " + game);
  }
}

void WandererTest::leaveTable() {
  if (chance.Next(2)) return;
  leaving = match::KavonMatchHub::Get().Game().ToString();
  ClickTheCog();
  const bool maySave = At("Panel/Buttons/Save").ActiveInHierarchy();
  press(maySave && chance.Next(2) ? "Panel/Buttons/Save" : "Panel/Buttons/Resign");
}

}  // namespace client::menus
