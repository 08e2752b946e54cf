/*
 * Sends Ada on random walks through creating, joining and leaving matches while requests and
 * answers fail, then mends the network, lets time pass and compares her seats with her wishes.
 * play() drives one walk and notes each step in path, which failures print. Its helpers share
 * game, the match under way, and wanted, which maps a match to whether she should sit there; a
 * match without an entry isn't checked. read() and changeHerMind() correct wanted as soon as the
 * outcome changes or can't be known. The steps follow from the order of the draws from chance, so
 * one more draw alters all that comes after it.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <string>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/online/own_matches.h"
#include "client/online/account/account_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/seeded_random.h"
#include "runtime/clock.h"
#include "support/menus/hosted_match_test.h"

namespace client::menus {
namespace {

using standin::Failure;
using standin::Fault;
using standin::HostedGame;
using standin::Line;

// Ada, Bob and Cleo create, join and leave matches, and Ada also resigns, signs out and starts the program anew, while
// the network loses requests and answers. VORN_SEED=7 takes other ways than the usual ones.
class SeatWalk : public HostedMatchTest {
 protected:
  // Printed once more at the end, because an exception or a failure in a shared helper doesn't
  // name the path.
  ~SeatWalk() override {
    TakeComplaints();
    service.network.TakeComplaints();  // a token that has gone shows in a message that joins
    if (HasFailure()) fmt::print("{}\n", path);
  }

  // Time passes, and she answers what she is asked. A match that is played turn by turn can wait.
  void live(double seconds) {
    // The end is fixed once, however many questions interrupt. One that is open at the end is
    // still answered, so this can take longer than asked.
    const double end = Clock::Main().RealTime() + seconds;
    const auto isAsked = [this] {
      const std::string screen = Screen();
      return screen == "Message" || screen == "Question" || screen.ends_with("Notification");
    };
    while (RunUntil([&] { return isAsked() || Clock::Main().RealTime() >= end; }, seconds) && isAsked()) {
      // The screen may close by itself while it settles, hence the second look before anything is
      // clicked.
      Settle();
      if (Screen() == "Message") read(Text("Panel/Content/Message"));
      if (!isAsked()) continue;
      // A plain "Notification" and the question about giving up a live match are denied. Other
      // questions, and screens whose names merely end in "Notification", are confirmed.
      const bool isDenied = Screen() == "Notification" ||
                            (Screen() == "Question" && Text("Panel/Content/Message") == L::LT("lobby.live.giveup"));
      Click(Screen() == "Message" ? "Panel/Buttons/Ok" : isDenied ? "Panel/Buttons/Deny" : "Panel/Buttons/Confirm");
    }
  }

  void read(const std::string& text) {
    path += fmt::format(" \"{}\"", text.substr(0, 50));
    // These three texts tell her that the seat is gone, so the service mustn't have her seated
    // when they appear.
    for (const char* key : {"dialogmessages.lobbyended.message", "match.seatgone", "multiplayer.matchremoved"})
      if (text == L::LT(key)) EXPECT_FALSE(isSeated()) << path;
    // What couldn't be done is no wish any more.
    for (const char* key : {"disconnect.timeout", "disconnect.serverError", "lobby.unreachable"})
      if (text == L::LT(key)) wanted.erase(game);
  }

  // Tells whether the button was pressed. The screen gets about eight seconds to appear, and a
  // Click that throws counts as not pressed, so callers can end or skip their step.
  bool press(const std::string& screen, const std::string& button) {
    live(0.5);  // a connection that has broken covers the screen only then
    for (int looks = 0; looks < 8 && Screen() != screen; ++looks) live(1);
    if (Screen() != screen) return false;
    try {
      Click(button);
      return true;
    } catch (const std::exception&) {
      return false;
    }
  }

  bool waits() const {
    return std::ranges::any_of(service.lobby.Open(), [this](const standin::Lobby::Waiting& waiting) {
      return waiting.plan.id == game && waiting.plan.Has(ada);
    });
  }
  // What the service knows, not what the client shows. A match that has begun counts before the
  // lobby, and one that is over seats nobody.
  bool isSeated() {
    const HostedGame* match = service.games.Find(game);
    return match ? match->Seats(ada) && !match->IsOver() : waits();
  }

  void play() {
    // One walk in three creates its match. Next(2) gives 0 or 1, so there are two or three seats.
    const bool isLive = chance.Next(2), isCreator = chance.Next(3) == 0;
    const int seats = 2 + chance.Next(2);
    path += fmt::format(" | {} for {}", isLive ? "live" : "by turns", seats);
    // A message that comes before this walk has a match mustn't be held against the match of the
    // walk before.
    game.clear();
    if (!isCreator)
      game = service.lobby.Create(
          {.plan = {.players = {{&bob}}, .matchType = isLive ? "Live" : "Casual"}, .humanSeats = seats});
    befall();
    KavonPrefs().PreferLiveGame.Set(isLive);
    if (!press("Landing", "Buttons/Online")) return;
    if (isCreator) {
      path += " creates";
      if (!press("Online Games", "Create") || !press("Create Game", "Create")) return;
      live(3);
      // The lobby gives the match its id, so she finds it by her own name. If the request was lost
      // there is none, and the walk ends without a wish.
      const auto own = std::ranges::find_if(service.lobby.Open(),
                                            [this](const standin::Lobby::Waiting& each) { return each.plan.Has(ada); });
      if (own == service.lobby.Open().end()) return;
      game = own->plan.id;
    } else if (!press("Online Games", "Columns/Open/List/Viewport/Content/Game") || !press("Waiting Room", "Join")) {
      return;
    }
    path += " joins";
    // Set before time passes, so that a message read in live() can still take the wish back.
    wanted[game] = true;
    live(chance.Next(4));
    befall();
    if (chance.Next(2)) fill();
    changeHerMind();
    befall();
    if (chance.Next(2)) fill();
    live(chance.Next(10));
  }

  // Bob already sits in a match that Ada didn't create, and two seats may be taken before Cleo's
  // turn. A join that fails doesn't keep the other from trying.
  void fill() {
    path += " (fills up)";
    for (const standin::Account* other : std::vector<const standin::Account*>{&bob, &cleo})
      if (service.lobby.Join(game, {other}).empty() && !service.games.Find(game)) continue;
  }

  void changeHerMind() {
    const bool isAtTable = Whereabouts::Now() == Place::Match, isLost = !isAtTable && KavonPrefs().PreferLiveGame.Get();
    // A draw of 3 fits no case: she stays with what she wanted.
    switch (chance.Next(4)) {
      case 0:
        if (isAtTable) {
          path += " resigns";
          Execute(match::KavonExitMatch(/*resign=*/true));
          // The condition is never true, so this just lets 0.2 seconds pass, without answering
          // questions as live() would.
          RunUntil([] { return false; }, 0.2);
          // While the match is being loaded anew, nobody can press that.
          wanted[game] = isSeated() && !match::OwnMatches::Find().HasGivenUp(GameID(game));
        } else if (Screen() == "Waiting Room" && At("Leave").ActiveSelf() && press("Waiting Room", "Leave") &&
                   (!isSeated() || match::OwnMatches::Find().HasGivenUp(GameID(game)))) {
          // The press alone isn't enough: either the service no longer seats her or the client has
          // noted that she gave up. Otherwise the wish stays.
          path += " leaves";
          wanted[game] = false;
        }
        return;
      case 1:
        if (isAtTable) return;
        path += " signs out";
        // Before she signs out, because loseSeat() looks at the lobby, and her seat there may go
        // with the connection.
        if (isLost) loseSeat();
        AccountProvider::Find().Out();
        live(chance.Next(5));
        SignInAtOnce(ada);
        return;
      case 2:
        path += " starts anew";
        // Who doesn't go there again loses the seat with the connection, unless the match begins before.
        if (isLost && waits()) wanted.erase(game);
        Launch();
        live(10);
        return;
    }
  }

  // In a live match that waits. Whether it has begun unheard she can't know.
  void loseSeat() {
    if (waits())
      wanted[game] = false;
    else
      wanted.erase(game);
  }

  void befall() {
    // The order matters: case 3 draws from the first four names, case 4 from the last two.
    const char* frames[] = {"LobbyJoined",      "LobbyGameAdded", "LobbyLeft",
                            "LobbyGameStarted", "JoinLobbyGame",  "LeaveLobbyGame"};
    const char* requests[] = {"isplayerstill", "resignfromgame", "playturn", "createplayersession", "checkfor"};
    const int choice = chance.Next(8);
    path += fmt::format(" ({})", choice);
    switch (choice) {
      case 0:
        return service.network.HangUp();
      case 1:
        return service.network.GoAway();
      case 2:
        return service.network.ComeBack();
      case 3:
        return service.network.Fail({.fault = Fault::HangUp, .line = Line::Lobby, .about = frames[chance.Next(4)]});
      case 4:
        return service.network.Fail({.fault = Fault::Refuse, .line = Line::Lobby, .about = frames[4 + chance.Next(2)]});
      case 5:
        // Fault, request and status are each drawn whatever the others are, so the number of draws
        // stays the same.
        return service.network.Fail({.fault = chance.Next(2) ? Fault::HangUp : Fault::Refuse,
                                     .about = requests[chance.Next(5)],
                                     .status = chance.Next(2) ? 503 : 429});
      case 6:
        return service.network.Fail(
            {.fault = Fault::Ignore, .line = chance.Next(2) ? Line::Lobby : Line::Match, .times = 1 + chance.Next(20)});
      case 7:
        ada.signature += "+";
    }
  }

  void expectWhatIsWanted() {
    for (const auto& [id, isWanted] : wanted) {
      // isSeated() looks at game, so it has to follow the loop.
      game = id;
      HostedGame* match = service.games.Find(id);
      if (match && match->IsOver()) continue;
      const bool isGone =
          !match && std::ranges::none_of(service.lobby.Open(),
                                         [&](const standin::Lobby::Waiting& each) { return each.plan.id == id; });
      // A match that neither runs nor waits can't seat her, so a wish for it is met by having no
      // seat.
      EXPECT_EQ(isSeated(), isWanted && !isGone) << path;
      // In a live match a seat isn't enough: she must be connected and at the table.
      if (match && match->plan.IsLive() && isWanted)
        EXPECT_TRUE(match->IsPresent(ada) && Whereabouts::Now() == Place::Match) << path << Screen();
    }
  }

  void goHome() {
    if (Whereabouts::Now() == Place::Match) Execute(match::KavonExitMatch(/*resign=*/true));
    for (int presses = 0; presses < 12 && Screen() != "Landing"; ++presses) {
      live(2);
      if (Screen() != "Landing" && Whereabouts::InMenus()) Stroke(Key::Escape);
    }
    ASSERT_EQ(Screen(), "Landing") << path;
    // Goes through a copy, because leaving changes the lobby's list.
    for (const auto& open : std::vector(service.lobby.Open()))
      service.lobby.Leave(open.plan.id, *open.plan.players.front().account);
    for (const auto& match : service.games.All())
      for (const standin::Account* player : std::vector<const standin::Account*>{&ada, &bob, &cleo})
        match->Resign(*player);
    wanted.clear();
  }

  const standin::Account& cleo = service.accounts.Add("Cleo");
  // The same seed gives the same draws. Text that isn't a number is read as 0.
  SeededRandom chance{std::getenv("VORN_SEED") ? std::atoi(std::getenv("VORN_SEED")) : 1};
  std::string path, game;
  std::map<std::string, bool> wanted;
};

TEST_F(SeatWalk, AMinuteAfterTheLastFaultEachIsWhereTheyWantedToBe) {
  LaunchAsAda();
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  for (int walks = 0; walks < 6 && !HasFailure(); ++walks) {
    path = fmt::format("Walk {}:", walks);
    play();
    service.network.StopFailing();
    service.network.ComeBack();
    path += " | all is well";
    // Fifteen seconds more than the minute in the test's name, for retries that begin late.
    live(75);
    expectWhatIsWanted();
    ASSERT_NO_FATAL_FAILURE(goHome());
    live(5);
  }
}

}  // namespace
}  // namespace client::menus
