#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <list>
#include <map>
#include <optional>
#include <ranges>
#include <set>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

#include "fuzz/damage.h"
#include "fuzz/wanderer_test.h"
#include "game/match/kavon_match.h"
#include "platform/storage/files.h"
#include "runtime/clock.h"
#include "runtime/loop.h"
#include "support/service/service.h"

namespace client::menus {
namespace {

using standin::Failure;
using standin::Fault;
using standin::Line;

// The aftermath is long because what was asked for during the last fault has 30 seconds to fail.
constexpr double secondsOfTrouble = 90, secondsBeforeTrouble = 15, secondsOfAftermath = 40;
// The seconds until everybody knows that a match is over, or goes on without somebody.
constexpr double newsTakes = 2;

// ---- What they read

// What the service knows of somebody, and of the network.
struct Facts {
  bool hasLiveSeat = false, plays = false, isAsked = false, awaitsOthers = false;
  // `hasSeat` is about the match where they did something last. With `hasLost`, they wanted to stay in a match, and are
  // out of it.
  bool hasSeat = false, hasLost = false;
  // A match that waited in the lobby has just gone. They may have been about to look at it.
  bool hasJustClosed = false;
  bool isTroubled = false;
};

struct Sentence {
  const char* key;
  bool (*isTrue)(const Facts& facts);
  // Whether this sentence ends the visit to the lobby, and with it the seat in a live match that waits there.
  bool endsVisit = false;
};

bool always(const Facts&) { return true; }
bool isTroubled(const Facts& facts) { return facts.isTroubled; }
bool hasNoSeat(const Facts& facts) { return !facts.hasSeat || facts.hasLost; }
bool isCalledOff(const Facts& facts) { return hasNoSeat(facts) || facts.hasJustClosed; }
bool plays(const Facts& facts) { return facts.plays; }
bool isAsked(const Facts& facts) { return facts.isAsked; }
// While the lobby can't be asked, nobody hears that it has given a seat away, or that a match has begun.
bool hasLiveSeat(const Facts& facts) { return facts.hasLiveSeat || facts.isTroubled; }
bool awaitsOthers(const Facts& facts) { return facts.awaitsOthers || facts.isTroubled; }

constexpr Sentence sentences[] = {
    {"dialogmessages.lobbyended.message", hasNoSeat},
    {"lobby.calledoff", isCalledOff},
    {"lobby.join.factiontaken", hasNoSeat},
    {"lobby.join.full", hasNoSeat},
    {"lobby.join.gone", hasNoSeat},
    {"lobby.join.refused", hasNoSeat},
    {"match.seatgone", hasNoSeat},
    {"multiplayer.live.matchresigned", hasNoSeat},
    {"multiplayer.matchremoved", hasNoSeat},
    {"prompt.time.out.removed", hasNoSeat},
    {"prompt.time.out.removed.setup", hasNoSeat},
    {"waitingforplayers.invalideplayerstate", hasNoSeat},

    {"account.logout.whilewaiting", hasLiveSeat},
    {"create.game.error.cannotcreatesecondasyncgame", awaitsOthers},
    {"create.game.error.cannotcreatesecondlivegame", hasLiveSeat},
    {"create.game.error.cannotjoinsecondlivegame", hasLiveSeat},
    {"disconnect.answers", plays},
    {"disconnect.matchgoeson", plays},
    {"disconnect.signedout", plays},
    {"lobby.live.giveup", hasLiveSeat},
    {"multiplayer.matchcreated.2", plays},
    {"multiplayer.matchcreated.3", plays},
    {"multiplayer.yourturn.1", isAsked},
    {"multiplayer.yourturn.2", isAsked},
    {"multiplayer.yourturn.3", isAsked},
    {"prompt.readylivegame", plays},

    {"dialogmessages.continuegame.playeractivationfailure", isTroubled},
    {"dialogmessages.resignfromgame.failure", isTroubled},
    {"disconnect.defaultreason", isTroubled, /*endsVisit=*/true},
    {"disconnect.noanswer", isTroubled},
    {"disconnect.servererror", isTroubled, /*endsVisit=*/true},
    {"disconnect.timeout", isTroubled, /*endsVisit=*/true},
    {"lobby.unreachable", isTroubled},
    {"match.answer.failure", isTroubled},
    {"match.resign.failure", isTroubled},
    {"match.start.failure.online", isTroubled},
    {"online.nobodyknows", isTroubled},
    {"rankedselect.errors.connectfailed", isTroubled},

    {"account.logout.confirm", always},
    {"dialogmessages.continuegame.failure.gameended", always},
    {"lobby.resign.confirmation", always},
    {"lobby.signedout", always, /*endsVisit=*/true},
    {"multiplayer.gamecompleted.1", always},
    {"multiplayer.gamecompleted.2", always},
    {"multiplayer.matchresigned.2", always},
    {"multiplayer.matchresigned.3", always},
    {"playonline.confirmresign", always},
    {"waitingforplayers.leave.question", always},
};

// Ada and Bob each wander at their own client: they create, join and leave matches, resign, sign out, and start the
// program again. This process is their service, on a network that loses requests and answers. It reads their diaries,
// and compares them with what it knows.
class TwoWalks : public WandererTest {
 protected:
  void Walk() {
    const std::optional<std::string> role = lockstep::OwnRole();
    if (!role) return host();
    std::istringstream words(*role);
    std::string name;
    double restsAt = 0;
    words >> name >> restsAt >> common.path;
    self = name == Ada.name ? &Ada : &Bob;
    std::vector<std::string> keys;
    for (const Sentence& sentence : sentences) keys.emplace_back(sentence.key);
    Wander(restsAt, std::move(keys));
  }

 private:
  // What somebody wants of a match: to be in it, to keep a seat and not be led there, to be out of it, or nothing that
  // could be checked.
  enum class Wish { In, Away, Out, None };
  struct Walker {
    const Person& person;
    standin::Account& account;
    std::map<std::string, Wish> wishes = {};
    std::string game = {};  // where they did something last
    std::size_t heard = 0;  // how much of the diary was read
    bool rests = false;
    int counted = 0;  // matches that the client has counted
    // Matches whose points may have been on their way when the program closed. The client posts them again, and no
    // service can tell that it does.
    int countedTwice = 0;
    bool plays = false;
    // When a running match ended for them, or they answered the question about its results.
    double endedAt = 0;
  };
  // A match that waits or runs.
  struct Match {
    std::string id;
    bool isLive, hasBegun;
    std::set<const standin::Account*> seated = {}, asked = {};
  };

  void host();
  void walk();
  std::vector<Match> matches() const;
  std::optional<Match> find(const std::string& id) const;
  bool hasResigned(const Walker& walker, const std::string& id) const;
  bool isSeated(const Walker& walker, const std::string& id) const {
    const std::optional<Match> match = find(id);
    return match && match->seated.contains(&walker.account);
  }

  Steps<Wait> trouble();
  void befall();
  void fail(const std::string& what, Failure failure);

  void listen();
  void hear(Walker& walker, const std::string& verb, const std::string& about);
  Facts factsFor(const Walker& walker) const;
  void judge(Walker& walker, const std::string& key);
  void leaveLobby(Walker& walker, Wish instead);
  void doubtLiveMatches(Walker& walker);
  void giveUpOtherLiveMatches(Walker& walker);
  void stayAway(Walker& walker);
  void compare(Walker& walker, const std::string& place);
  void recount(Walker& walker, const std::string& place);

  void tell(const std::string& line) { story += fmt::format("{:7.1f} {}\n", Clock::Main().RealTime(), line); }
  void blame(const Walker& walker, const std::string& what) {
    tell("!!! " + walker.person.name + ' ' + what);
    ADD_FAILURE() << walker.person.name << ' ' << what;
  }

  std::optional<standin::Service> service;
  standin::Account* cleo = nullptr;
  std::list<Walker> walkers;
  SeededRandom chance{static_cast<int>(fuzz::Seed())};
  double troubledUntil = 0;
  // Until this time the computer answers for everybody, and what somebody reads may just have become untrue.
  double playedUntil = 0;
  bool hasExpired = false;  // in this walk
  std::size_t waiting = 0;
  double closedAt = 0;  // when a match last left the lobby
  std::string story, standing;
};

void TwoWalks::host() {
  Loop loop(Clock::Kind::Simulated);
  service.emplace();
  service->JoinLoop();
  service->games.scoreToWin = 3;
  cleo = &service->accounts.Add("Cleo");
  for (const Person* person : {&Ada, &Bob}) {
    standin::Account& account = service->accounts.Add(person->name);
    account.email = person->email;
    account.password = person->password;
    walkers.push_back({*person, account});
    std::filesystem::create_directories(common.Home(*person) / "data");
    files::Write(common.Home(*person) / "data" / "game.cfg", service->Configuration(), files::Durable::No);
  }
  const Subscription listening = loop.OnDraw.Listen([this] { listen(); });
  for (int walks = 0; walks < 2 && !HasFailure(); ++walks) walk();
  if (HasFailure()) fmt::print("Seed {}:\n{}", fuzz::Seed(), story);
  service->network.TakeComplaints();  // joining with an expired token causes complaints
  service.reset();
}

void TwoWalks::walk() {
  const double restsAt = static_cast<double>(Clock::Main().UtcMilliseconds()) / 1000 + secondsOfTrouble;
  // Often a live match goes on without them, and they are asked whether they return.
  if (chance.Next(3) && std::ranges::none_of(matches(), &Match::isLive))
    service->games.Start({.players = {{&walkers.front().account}, {&walkers.back().account}}});
  std::vector<lockstep::Role> roles;
  for (Walker& walker : walkers) {
    walker.rests = false;
    roles.push_back({fmt::format("{} {} {}", walker.person.name, restsAt, common.path.string()),
                     common.Home(walker.person) / "printed"});
  }
  Loop::Main().Start(nullptr, trouble());
  lockstep::Lead(roles, [this](const lockstep::Role& role) {
    return std::ranges::any_of(
        walkers, [&](const Walker& walker) { return role.name.starts_with(walker.person.name) && !walker.rests; });
  });
}

std::vector<TwoWalks::Match> TwoWalks::matches() const {
  std::vector<Match> all;
  for (const standin::Lobby::Waiting& waiting : service->lobby.Open()) {
    Match& match = all.emplace_back(waiting.plan.id, waiting.plan.IsLive(), /*hasBegun=*/false);
    for (const standin::Player& player : waiting.plan.players) match.seated.insert(player.account);
  }
  for (const auto& game : service->games.All()) {
    if (game->IsOver()) continue;
    Match& match = all.emplace_back(game->plan.id, game->plan.IsLive(), /*hasBegun=*/true);
    for (const standin::Player& player : game->plan.players) {
      if (game->Seats(*player.account)) match.seated.insert(player.account);
      if (game->IsAsked(*player.account)) match.asked.insert(player.account);
    }
  }
  return all;
}

std::optional<TwoWalks::Match> TwoWalks::find(const std::string& id) const {
  for (Match& match : matches())
    if (match.id == id) return std::move(match);
  return std::nullopt;
}

// ---- The network

Steps<Wait> TwoWalks::trouble() {
  const double end = Clock::Main().RealTime() + secondsOfTrouble;
  co_yield RealSeconds{secondsBeforeTrouble};
  troubledUntil = end + secondsOfAftermath;
  hasExpired = false;
  while (Clock::Main().RealTime() < end) {
    befall();
    co_yield RealSeconds{1.0 + chance.Next(8)};
    if (chance.Next(3)) service->network.ComeBack();
    co_yield RealSeconds{1.0 * chance.Next(8)};
  }
  service->network.StopFailing();
  service->network.ComeBack();
  troubledUntil = Clock::Main().RealTime() + secondsOfAftermath;
  tell("All is well");
}

void TwoWalks::befall() {
  static constexpr const char* answers[] = {"LobbyJoined", "LobbyGameAdded", "LobbyLeft", "LobbyGameStarted"};
  static constexpr const char* frames[] = {"JoinLobbyGame", "LeaveLobbyGame"};
  static constexpr const char* requests[] = {"isplayerstill", "resignfromgame", "playturn", "createplayersession",
                                             "checkfor"};
  switch (chance.Next(10)) {
    case 0:
      tell("(all connections break)");
      return service->network.HangUp();
    case 1:
      tell("(the service is away)");
      return service->network.GoAway();
    case 2:
      return fail("answer breaks off", {.fault = Fault::HangUp, .line = Line::Lobby, .about = answers[chance.Next(4)]});
    case 3:
      return fail("request breaks off", {.fault = Fault::Refuse, .line = Line::Lobby, .about = frames[chance.Next(2)]});
    case 4:
      return fail("answer is lost", {.fault = Fault::HangUp, .about = requests[chance.Next(5)]});
    case 5:
      return fail("request is refused",
                  {.fault = Fault::Refuse, .about = requests[chance.Next(5)], .status = chance.Next(2) ? 503 : 429});
    case 6: {
      const Line line = chance.Next(2) ? Line::Lobby : Line::Match;
      fail("line is dead", {.fault = Fault::Ignore, .line = line, .times = 1 + chance.Next(20)});
      return service->network.Fail({.fault = Fault::Drop, .line = line, .times = 1 + chance.Next(20)});
    }
    case 7:
      if (std::exchange(hasExpired, true)) return;  // a token lasts longer than a walk
      tell("(the tokens expire)");
      for (Walker& walker : walkers) walker.account.signature += "+";
      return;
    case 8:
      tell("Cleo joins what she can");
      for (const Match& match : matches())
        if (!match.hasBegun) service->lobby.Join(match.id, {cleo});
      return;
    case 9:
      tell("The matches are played to their end");
      playedUntil = Clock::Main().RealTime() + 30;
      for (const auto& game : service->games.All())
        for (const standin::Player& player : game->plan.players) game->PlayFor(*player.account);
  }
}

void TwoWalks::fail(const std::string& what, Failure failure) {
  tell(fmt::format("(the next {}: {})", what, failure.about));
  service->network.Fail(std::move(failure));
}

// ---- The diaries

void TwoWalks::listen() {
  for (Walker& walker : walkers) {
    const std::filesystem::path diary = Diary(walker.person);
    if (!exists(diary) || file_size(diary) == walker.heard) continue;
    const std::string whole = files::Read(diary);
    std::istringstream news(whole.substr(std::exchange(walker.heard, whole.size())));
    for (std::string line; std::getline(news, line);) {
      tell(walker.person.name + ' ' + line);
      const std::size_t gap = line.find(' ');
      hear(walker, line.substr(0, gap), line.substr(gap + 1));
    }
  }

  for (Walker& walker : walkers) {
    const bool plays = std::ranges::any_of(
        matches(), [&](const Match& match) { return match.hasBegun && match.seated.contains(&walker.account); });
    if (std::exchange(walker.plays, plays) && !plays) walker.endedAt = Clock::Main().RealTime();
  }
  const std::size_t open = service->lobby.Open().size();
  if (open < std::exchange(waiting, open)) closedAt = Clock::Main().RealTime();
  std::string now;
  for (const Match& match : matches()) {
    now +=
        fmt::format(" {}{} {}:", match.id.substr(0, 4), match.isLive ? " live" : "", match.hasBegun ? "runs" : "waits");
    for (const standin::Account* account : match.seated) now += ' ' + account->screenName;
  }
  if (std::exchange(standing, now) != now) tell('=' + now);
}

void TwoWalks::hear(Walker& walker, const std::string& verb, const std::string& about) {
  if (verb == "joins" || verb == "opens" || verb == "plays" || verb == "reaches" || verb == "leaves" ||
      verb == "resigns")
    walker.game = about;
  if (verb == "joins") walker.wishes[about] = Wish::In;
  if (verb == "resigns") walker.wishes[about] = Wish::Out;
  // The match may begin at that very moment, and then they are led there.
  if (verb == "leaves") walker.wishes[about] = find(about) && find(about)->hasBegun ? Wish::None : Wish::Out;
  if (verb == "turns-from" && !isSeated(walker, about)) walker.wishes[about] = Wish::None;
  const auto known = walker.wishes.find(about);
  const bool isAvoided = known != walker.wishes.end() && known->second == Wish::Away;
  if (verb == "plays" && isAvoided) known->second = Wish::In;
  if (verb == "reaches" && isAvoided) blame(walker, "is led to " + about + " in spite of a no");
  if (verb == "reads") judge(walker, about);
  if ((verb == "agrees" || verb == "declines") && about.starts_with("multiplayer.gamecompleted"))
    walker.endedAt = Clock::Main().RealTime();
  if (verb == "closes" && Clock::Main().RealTime() < walker.endedAt + newsTakes) ++walker.countedTwice;
  if (verb == "counts") walker.counted = std::stoi(about);
  // The news that they leave the lobby may get lost, and then the lobby notices only later that they are gone.
  const bool isHeard = !isTroubled(factsFor(walker)) && !service->network.Peers(Line::Lobby, walker.account.id).empty();
  if (verb == "closes" || (verb == "agrees" && about.starts_with("account.logout.")))
    leaveLobby(walker, isHeard ? Wish::Out : Wish::None);
  if (verb == "agrees" && about == "lobby.live.giveup") giveUpOtherLiveMatches(walker);
  if (verb == "declines" && about.starts_with("disconnect.")) doubtLiveMatches(walker);
  if (verb == "declines" && about == "disconnect.answers") stayAway(walker);
  if (verb == "agrees" && (about.starts_with("disconnect.") || about == "prompt.readylivegame")) {
    walker.game.clear();  // they go to a match that the diary doesn't name
    for (Wish& wish : walker.wishes | std::views::values)
      if (wish == Wish::Away) wish = Wish::None;
  }
  // They stay for their only live match. If they have two, they may just as well stay away from one that has begun. A
  // match that has just ended counts, too, because they may not know yet.
  const auto isLiveSeat = [&](const Match& match) { return match.isLive && match.seated.contains(&walker.account); };
  const auto isEndedSeat = [&](const auto& game) {
    return game->IsOver() && game->plan.IsLive() && game->Seats(walker.account);
  };
  if (verb == "declines" && about == "lobby.live.giveup" &&
      std::ranges::count_if(matches(), isLiveSeat) + std::ranges::count_if(service->games.All(), isEndedSeat) > 1)
    doubtLiveMatches(walker);
  if (verb == "rests") {
    compare(walker, about);
    recount(walker, about);
  }
}

Facts TwoWalks::factsFor(const Walker& walker) const {
  const double now = Clock::Main().RealTime();
  const bool isPlayed = now < playedUntil;
  Facts facts{.plays = isPlayed || now < walker.endedAt + newsTakes,
              .isAsked = isPlayed,
              .hasJustClosed = now < closedAt + newsTakes,
              .isTroubled = now < troubledUntil};
  for (const Match& match : matches()) {
    if (!match.seated.contains(&walker.account)) continue;
    const auto wish = walker.wishes.find(match.id);
    const bool isLeft = wish != walker.wishes.end() && wish->second == Wish::Out;
    facts.plays |= match.hasBegun && !isLeft;
    facts.hasLiveSeat |= match.isLive;
    facts.awaitsOthers |= !match.isLive && !match.hasBegun;
    facts.isAsked |= match.asked.contains(&walker.account);
    facts.hasSeat |= match.id == walker.game;
  }
  // A player who was away when a live match ended keeps the seat there until they have seen the end.
  for (const auto& game : service->games.All())
    facts.plays |= game->IsOver() && game->plan.IsLive() && game->Seats(walker.account);
  facts.hasLost = std::ranges::any_of(
      walker.wishes, [&](const auto& entry) { return entry.second == Wish::In && !isSeated(walker, entry.first); });
  return facts;
}

void TwoWalks::judge(Walker& walker, const std::string& key) {
  const auto sentence = std::ranges::find_if(sentences, [&](const Sentence& each) { return key == each.key; });
  if (sentence == std::end(sentences)) return blame(walker, "reads something new: " + key);
  if (!sentence->isTrue(factsFor(walker))) blame(walker, "reads what isn't true: " + key);
  // They have been told why they aren't there.
  for (auto& [id, wish] : walker.wishes)
    if (wish == Wish::In && !isSeated(walker, id)) wish = Wish::Out;
  if (sentence->endsVisit) leaveLobby(walker, Wish::None);
}

// Players who leave the lobby also leave a live match that waits there, unless it has begun without their knowledge. A
// request for a seat that hasn't arrived is no longer a wish.
void TwoWalks::leaveLobby(Walker& walker, Wish instead) {
  for (auto& [id, wish] : walker.wishes) {
    if (wish != Wish::In) continue;
    if (!isSeated(walker, id))
      wish = Wish::None;
    else if (const std::optional<Match> match = find(id); match->isLive)
      wish = match->hasBegun ? Wish::None : instead;
  }
}

void TwoWalks::doubtLiveMatches(Walker& walker) {
  for (const Match& match : matches())
    if (match.isLive && match.seated.contains(&walker.account)) walker.wishes[match.id] = Wish::None;
}

// They give up all live matches but the one to which they go. The service may have heard of that before the diary says
// so.
void TwoWalks::giveUpOtherLiveMatches(Walker& walker) {
  if (walker.game.empty()) return doubtLiveMatches(walker);
  bool isAnother = false;
  for (const Match& match : matches()) {
    if (!match.isLive || match.id == walker.game) continue;
    if (!match.seated.contains(&walker.account) && !walker.wishes.contains(match.id)) continue;
    walker.wishes[match.id] = Wish::Out;
    isAnother = true;
  }
  // A match that is played turn by turn may have called them away from their only live one.
  if (!isAnother) walker.wishes[walker.game] = Wish::None;
}

// If they have a seat in several running matches, they may have been asked about any of them.
void TwoWalks::stayAway(Walker& walker) {
  std::vector<Match> running = matches();
  std::erase_if(running,
                [&](const Match& match) { return !match.hasBegun || !match.seated.contains(&walker.account); });
  if (running.size() == 1 && running[0].isLive) walker.wishes[running[0].id] = Wish::Away;
}

bool TwoWalks::hasResigned(const Walker& walker, const std::string& id) const {
  return std::ranges::any_of(service->network.Requests("resignfromgame?gameID=" + id), [&](const TestRequest& request) {
    const std::string* token = request.headers.Find("kvl_platform_token");
    return token && token->find(walker.account.id) != token->npos;
  });
}

// Compares where they rest with what they wanted. Another match may have called them away while they asked for a seat.
void TwoWalks::compare(Walker& walker, const std::string& place) {
  walker.rests = true;
  for (const Match& match : matches()) {
    const bool isSeated = match.seated.contains(&walker.account);
    const auto found = walker.wishes.find(match.id);
    const Wish wish = found != walker.wishes.end() ? found->second : isSeated ? Wish::In : Wish::None;
    // A match that waits in the lobby can only be left from the menus, and will be when they are back there.
    if (wish == Wish::Out && isSeated && (match.hasBegun || !find(place))) blame(walker, "is still in " + match.id);
    if (wish == Wish::In && !isSeated && !find(place)) blame(walker, "isn't in " + match.id);
    if (wish == Wish::Away && hasResigned(walker, match.id)) blame(walker, "has given up the seat in " + match.id);
    if (wish == Wish::In && isSeated && match.isLive && match.hasBegun && place != match.id)
      blame(walker, "is awaited in " + match.id);
  }
}

// Each match that was played to its end counts once. One that is listed may not have counted yet, because they still
// have to look at it or dismiss it. Players who wait in a room are only told when they leave it.
void TwoWalks::recount(Walker& walker, const std::string& place) {
  int least = 0, most = 0;
  for (const auto& game : service->games.All()) {
    const AccountID account(walker.account.id);
    if (!game->IsOver() || !game->plan.Has(walker.account) || game->Rules().HasResigned(account)) continue;
    const auto wish = walker.wishes.find(game->plan.id);
    const bool isLeft = wish != walker.wishes.end() && wish->second == Wish::Out;
    const bool isListed = game->Seats(walker.account) && !game->plan.IsLive();
    least += !isLeft && !isListed && place != "Waiting Room";
    ++most;
  }
  if (walker.counted < least || walker.counted > most + walker.countedTwice)
    blame(walker, fmt::format("counts {} matches, and not {} to {}", walker.counted, least, most));
}

TEST_F(TwoWalks, AMinuteAfterTheLastFaultEachIsWhereTheyWantedToBe) { Walk(); }

}  // namespace
}  // namespace client::menus
