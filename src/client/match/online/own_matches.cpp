#include "client/match/online/own_matches.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "client/core/data/most_listed.h"
#include "client/core/settings/pref_definition.h"
#include "client/match/host/exit_match.h"
#include "client/match/host/varne_match.h"
#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/match/pump/match_hub.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/lobby_session.h"
#include "client/online/sockets/joining.h"
#include "client/online/web/notifications.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/game_flow.h"
#include "foundation/messages/lobby.h"
#include "game/records/game_messages.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// In seconds. `patienceForWord` is how long a user who gives up a seat waits for the confirmation. `patienceForSeat` is
// how long a user who enters a match waits for the answer whether they still have a seat in another one. It is longer,
// because a request on a connection that has died unnoticed is sent again only after some seconds.
constexpr double secondsBeforeCheck = 1, secondsBetweenChecks = 5, secondsToRead = 5, patienceForWord = 5,
                 patienceForSeat = 10, patienceForNotices = 11, hostsPassOnWithin = 15;
constexpr std::size_t mostKept = 20;

double now() { return Clock::Main().RealTime(); }

bool mayLead() { return Whereabouts::InMenus() && !Whereabouts::InSettings(); }

// Returns whether a dialog about the match may open now. If the match is live, that is also possible while the user
// plays another one.
bool mayTell(const OwnMatch& match) {
  const auto* host = Finder::TryFind<VarneMatch>();
  const bool sitsElsewhere = Whereabouts::Now() == Place::Match && host && !host->Leaving();
  return mayLead() || (match.isLive && sitsElsewhere && !DialogIsOpen());
}

bool sitsAt(GameID game) {
  const auto* hub = Finder::TryFind<KavonMatchHub>();
  return hub && hub->MatchData() && hub->Game() == game;
}

// Returns whether a user is signed in, or has lost the sign-in without signing out.
bool hasUser() { return AccountProvider::Token() || AccountProvider::Find().LocalToken(); }

// What the next start of the program has to know, as lists of ids in JSON text.
struct Remembered {
  // The matches that the user has given up, although the service may not know that yet.
  PrefDefinition<std::string> ToLeave{"matchesToLeave", "[]", PerAccount};
  // The live matches that the user plays or wants to play.
  PrefDefinition<std::string> Live{"liveMatch", "[]", PerAccount};
  // The live matches to which the user isn't taken automatically.
  PrefDefinition<std::string> Avoided{"matchesAvoided", "[]", PerAccount};
  // The live matches that the user plays on another device.
  PrefDefinition<std::string> Elsewhere{"matchesElsewhere", "[]", PerAccount};
};

Remembered& remembered() {
  static Remembered table;
  return table;
}

std::vector<GameID> readGames(const PrefDefinition<std::string>& preference) {
  std::vector<GameID> games;
  JSON::TryDeserialize(preference.Get(), games);
  return games;
}

bool isToldByNotice(GameID game) {
  return Notifications::Find().Initialized() &&
         std::ranges::any_of(Notifications::Find().Known(), [game](const NotificationPtr& notice) {
           const auto results = notice->PayloadAs<GameResults>();
           return results && results->gameID == game;
         });
}

// Acknowledges the open notifications about this game, which would ask the user again what they have just answered.
void answerNoticesOf(GameID game) {
  Notifications& notices = Notifications::Find();
  if (!notices.Initialized()) return;
  for (const NotificationPtr& notice : notices.All()) {
    const auto beginning = notice->PayloadAs<PBMMatchFound>();
    const auto turn = notice->PayloadAs<PBMTurnReady>();
    if ((beginning && beginning->gameID == game) || (turn && turn->gameID == game)) notices.Acknowledge(notice);
  }
}

}  // namespace

OwnMatches& OwnMatches::Find() { return Finder::FindOrThrow<OwnMatches>(); }

// ---- The next step

void OwnMatches::onUpdate() {
  followUser();
  if (isDue && seeking.Ended() && !any(&OwnMatch::IsSought)) seeking = Start(seek());
  if (seeking.Ended() && Whereabouts::InMenus()) leaveTables();
  GameID game;
  for (auto at = matches.begin(); at != matches.end(); at = matches.upper_bound(game)) {
    game = at->first;
    if (at->second.Next() == NextStep::Rest || !at->second.step.Ended()) continue;
    const RoutineHandle step = Start(nextStep(game));
    if (const auto still = matches.find(game); still != matches.end()) still->second.step = step;
  }
}

// Sets each seat that is AtTable to Unknown, because a user in the menus plays no match. The caller first waits until
// the search for a live match has ended, because the search may lead the user back to their match.
void OwnMatches::leaveTables() {
  for (OwnMatch& match : matches | std::views::values) {
    if (match.seat != Seat::AtTable) continue;
    // This wish to stay away is remembered from an earlier session. The user may have changed their mind since.
    if (match.wish == Wish::NotNow) match.wish = Wish::Later;
    match.Hear(Seat::Unknown);
  }
}

Steps<Wait> OwnMatches::nextStep(GameID game) {
  const OwnMatch& match = matches.at(game);
  switch (match.Next()) {
    case NextStep::Ask:
      return match.message.empty() ? ask(game) : askAndTell(game);
    case NextStep::Enter:
      return enter(game);
    case NextStep::Offer:
      return offer(game);
    case NextStep::LeaveLobby:
      return leaveInLobby(game);
    case NextStep::Resign:
      return resign(game);
    case NextStep::TellOfLoss:
      return tellOfLoss(game);
    case NextStep::Forget:
      Forget(game);
      break;
    case NextStep::Rest:
      break;
  }
  return {};
}

Steps<Wait> OwnMatches::FindSeat(GameID game, std::shared_ptr<std::optional<bool>> hasSeat) {
  while (AccountProvider::Token()) {
    const auto check = CheckActiveInGame(game);
    check->Ignore404 = true;
    co_yield check;
    if ((*hasSeat = HasSeat(check->Response()))) co_return;
    co_yield RealSeconds{secondsBetweenChecks};
  }
}

Steps<Wait> OwnMatches::ask(GameID game) {
  const Wish wish = matches.at(game).wish;
  if (wish == Wish::Later) co_yield Until{[this, game] { return mayTell(matches.at(game)); }};
  co_yield RealSeconds{wish == Wish::Later ? secondsToRead : secondsBeforeCheck};
  const auto hasSeat = std::make_shared<std::optional<bool>>();
  CommandPtr finding = AsCommand(FindSeat(game, hasSeat));
  if (wish == Wish::In) finding = finding | InterruptAfter(ServerPatience);
  co_yield finding;
  if (!*hasSeat) co_yield Until{[] { return AccountProvider::Token() != nullptr; }};
  if (*hasSeat)
    matches.at(game).HearAnswer(**hasSeat, now());
  else if (wish == Wish::In)
    matches.at(game).message = "disconnect.noanswer";  // askAndTell() will show this in a dialog, with a way out
}

Steps<Wait> OwnMatches::askAndTell(GameID game) {
  co_yield Until{[this, game] { return mayTell(matches.at(game)); }};
  const bool isAtTable = Whereabouts::Now() == Place::Match;
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(matches.at(game).message);
  question->WithFlavor("WayBack");
  const RoutineHandle asking = Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, question));
  const auto hasSeat = std::make_shared<std::optional<bool>>();
  const RoutineHandle finding = Execute(AsCommand(RealSeconds{secondsToRead}) | Then(FindSeat(game, hasSeat)));
  // Closes the dialog and stops the search when this coroutine ends. The coroutine is stopped early if there is news
  // about the match.
  const Subscription ending(question.get(), [asking, finding](void*) {
    finding.Stop();
    asking.Stop();
  });
  while (!question->Resolved() && !asking.Ended() && !finding.Ended()) co_yield NextFrame{};
  // The dialog may have been open in another match, and closed because that match was left. In that case, this
  // coroutine ends, and onUpdate() starts it again. So the dialog opens again on the user's current screen.
  if (isAtTable && !question->Resolved() && !finding.Ended()) co_return;
  // If the user hasn't answered the dialog, there are three possible reasons:
  // - FindSeat() has found out whether the user still has the seat.
  // - FindSeat() has ended because the user was signed out. Then leadTo() asks them to sign in.
  // - The dialog has closed together with its scene. Then the user is asked again later.
  if (!question->Resolved()) question->Resolve(finding.Ended());
  OwnMatch& match = matches.at(game);
  match.message.clear();
  if (*hasSeat)
    match.HearAnswer(**hasSeat, now());
  else if (question->Result)
    co_yield Start(leadTo(game));
  else
    put(game, {.wish = Wish::Later});
}

Steps<Wait> OwnMatches::offer(GameID game) {
  co_yield Until{[this, game] { return mayTell(matches.at(game)) && hasUser(); }};
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("disconnect.answers");
  question->WithFlavor("MatchGoesOn");
  const RoutineHandle asking = Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, question));
  // Closes the dialog when this coroutine ends. News about the match may end it early.
  const Subscription ending(question.get(), [asking](void*) { asking.Stop(); });
  const auto isOver = [question, asking] { return question->Resolved() || asking.Ended() || !hasUser(); };
  // The user may lose the seat while they think about it.
  const auto hasSeat = std::make_shared<std::optional<bool>>(true);
  while (!isOver() && *hasSeat != false)
    co_yield AsCommand(RealSeconds{secondsBetweenChecks}) | Then(FindSeat(game, hasSeat)) |
        WithInterruptOnAction(isOver);
  if (question->Result) {
    matches.at(game).wish = Wish::In;
  } else if (*hasSeat == false) {
    matches.at(game).wish = Wish::In;  // with another wish, the user wouldn't be told of the loss
    matches.at(game).seat = Seat::Gone;
  } else if (question->Resolved()) {  // the user chose "No". Resolved() is false without an answer
    LogInfo("The user stays away from the match {}", game.ToString());
    answerNoticesOf(game);
    StayAway(game, matches.at(game).isElsewhere);
  }
}

// Runs leadTo() as a separate routine, so that news about the match doesn't stop it halfway.
Steps<Wait> OwnMatches::enter(GameID game) { co_yield Start(leadTo(game)); }

Steps<Wait> OwnMatches::leadTo(GameID game) {
  co_yield While{[] { return Whereabouts::Now() == Place::EnteringMatch || Whereabouts::Now() == Place::Starting; }};
  if (!AccountProvider::Token()) {
    co_yield ShowMessage("disconnect.signedout");
    if (auto* menus = Finder::TryFind<IMenuFlows>()) co_yield menus->RunSignInFlow();
    if (!AccountProvider::Token()) co_return Forget(game);
  }
  const OwnMatch* match = find(game);
  if (!match || match->wish != Wish::In || match->seat == Seat::AtTable) co_return;
  LogInfo("The user is led to the match {}", game.ToString());

  // The session that the lobby has named is tried only once, because it may have ended already. After that, the service
  // is asked where the match is hosted.
  const std::optional<KVLGameSession> session = std::exchange(matches.at(game).session, std::nullopt);
  FailablePtr entering = std::make_shared<KavonPlayTurnCommand>(game);
  if (session) entering = std::make_shared<PlayVarneOnlineMatch>(*session, /*isRejoin=*/false);
  co_yield entering | WithServerSpinner();
  const ErrorInfo status = entering->Status();
  match = find(game);
  if (match && match->wish != Wish::In) co_return;  // the user has changed their mind since
  if (status.Succeeded()) {
    // A match that is played turn by turn is forgotten once the user has entered it, because nothing more has to be
    // done about it. A live match isn't forgotten: it is AtTable by now.
    if (match && match->seat != Seat::AtTable) Forget(game);
    co_return;
  }
  const bool isTriedAgain = match && (session ? !PlayMatchCommand::IsSettled(status) : !AccountProvider::Token());
  if (isTriedAgain)
    co_yield Each(leadTo(game));
  else
    TellOfFailure(game, status);
}

// Gives up the user's seat in the lobby. This coroutine is stopped when the lobby confirms that. It is also stopped
// when the lobby sends a new list after a lost connection. If the match is still on that list, the coroutine is started
// again.
Steps<Wait> OwnMatches::leaveInLobby(GameID game) {
  const Ref<LobbySessionProvider> lobby = Finder::TryFind<LobbySessionProvider>();
  if (!lobby || !lobby->Initialized()) co_return;
  LogInfo("The user's seat in the match {} is given up in the lobby", game.ToString());
  const auto leaving = std::make_shared<LeaveLobbyGame>();
  leaving->gameID = game;
  lobby->Write(leaving);
  co_yield RealSeconds{ServerPatience};
  if (lobby && lobby->Initialized()) lobby->Terminate(DisconnectReasons::Timeout);
}

Steps<Wait> OwnMatches::resign(GameID game) {
  LogInfo("The user's seat in the match {} is given up", game.ToString());
  const auto request = ResignFromGameRequest(game);
  request->Ignore404 = true;
  co_yield request;
  // A request without a clear answer may have counted, so the service is asked about the seat before the next attempt.
  matches.at(game).seat = YesOrNo(request->Response()) ? Seat::Gone : Seat::Unknown;
}

Steps<Wait> OwnMatches::tellOfLoss(GameID game) {
  co_yield Until{Whereabouts::InMenus};
  // Usually, a notification tells the user how the match has ended. After a start of the program or an outage, the
  // notification may still be on its way, so wait for it. There is none for a match that was closed in the lobby.
  if (!matches.at(game).expected)
    co_yield AsCommand(Until{[game] { return isToldByNotice(game); }}) | InterruptAfter(patienceForNotices);
  LogInfo("The user has lost the seat in the match {}", game.ToString());
  if (!isToldByNotice(game)) {
    co_yield Until{[this] { return Whereabouts::InMenus() && losses.TryAcquire(); }};
    Execute(ShowMessage(matches.at(game).whyGone));
  }
  Forget(game);
}

Steps<Wait> OwnMatches::seek() {
  // Wait until the user is in the menus, and isn't being asked about another match or taken to one.
  co_yield Until{[this] { return mayLead() && !any(&OwnMatch::IsSought); }};
  isDue = false;
  if (!OnlineUser()) co_return;
  const auto looking = std::make_shared<KavonCheckForReconnectableLiveGameCommand>();
  co_yield looking;
  if (looking->Status().Succeeded()) co_return;
  isDue = true;
  co_yield RealSeconds{secondsBetweenChecks};
}

// ---- What the user wants

void OwnMatches::Enter(GameID game, bool isLive) {
  // The user can only play one match at a time. If they were entering another, they are asked about it later.
  for (const auto& [other, match] : matches)
    if (match.IsSought()) put(other, {.wish = Wish::Later});
  put(game, {.seat = Seat::Running, .isLive = isLive});
}

void OwnMatches::Return(GameID game, std::string message) {
  if (HasGivenUp(game)) return;
  // If the user was leaving this match for another one, they are led to that one instead.
  const auto isMeant = [](const OwnMatch& match) { return match.wish == Wish::In && match.IsSought(); };
  const bool isLeft = !IsSought(game) && std::ranges::any_of(matches | std::views::values, isMeant);
  put(game, isLeft ? OwnMatch{.wish = Wish::Later} : OwnMatch{.message = std::move(message)});
}

void OwnMatches::TellOfFailure(GameID game, const ErrorInfo& failure) {
  if (IsAvoided(game)) return;
  if (failure.Code == KvlWebRequestCommand::NetworkError) return Return(game, "disconnect.noanswer");
  const OwnMatch* match = find(game);
  // No error message is needed here, because a dialog with `match->message` will tell the user about the problem.
  if (failure.Code == PlayMatchCommand::StartFailed && match && !match->message.empty()) return;
  ShowEnteringFailure(failure);
  // AlreadyEntering means that the user doesn't enter this match now, for example because they are entering another
  // one. Then the match is forgotten, unless it is live. A live match goes on without the user, so they are asked later
  // whether they want to return.
  const bool isLeft = failure.Code == PlayMatchCommand::AlreadyEntering && !(match && match->isLive);
  if (isLeft || failure.Code == KavonPlayTurnCommand::GameEnded || failure.Code == PlayVarneOnlineMatch::Insecure)
    Forget(game);
  else
    put(game, {.wish = Wish::Later});
}

void OwnMatches::StayAway(GameID game, bool isElsewhere) {
  put(game, {.wish = Wish::NotNow, .seat = Seat::Running, .isElsewhere = isElsewhere});
}

Steps<Wait> OwnMatches::GiveUp(GameID game, Seat seat) {
  OwnMatch match{.wish = Wish::Out, .seat = seat};
  // If `seat` is AtTable, the match's host already knows of the resignation, but may need a while to pass it on to the
  // service. Until then, the service may still say that the user has a seat. That answer is ignored for some seconds.
  // Otherwise the user would resign a second time, which might cost them twice.
  if (seat == Seat::AtTable) match = {.wish = Wish::Out, .expected = false, .expectedUntil = now() + hostsPassOnWithin};
  put(game, std::move(match));
  return awaitWord(game);
}

Steps<Wait> OwnMatches::awaitWord(GameID game) {
  const Ref<OwnMatches> self = this;
  const auto isHeard = [self, game] { return !self || !self->HasGivenUp(game); };
  co_yield AsCommand(Until{isHeard}) | WaitingForServer(patienceForWord);
  if (!isHeard())
    co_yield ShowMessage("match.resign.failure", {}, KavonModalScope::Application) | WithInterruptOnAction(isHeard);
}

Steps<Wait> OwnMatches::AskBeforeMatch(GameID entered, std::shared_ptr<Request> request) {
  forgetAll([entered](GameID game, const OwnMatch& match) {
    return game != entered && match.wish != Wish::Out && !match.isLive;
  });
  const auto found = std::make_shared<GameID>();
  co_yield Each(findLiveSeat(entered, found));
  const GameID live = *found;
  if (!find(live)) co_return;

  const bool hasBegun = find(live)->seat != Seat::Waiting;
  // If the user was waiting in the lobby for the match `entered`, the title tells them that it has begun.
  const OwnMatch* other = find(entered);
  const LocalizedString title =
      other && !other->name.empty() ? LocalizedString("lobby.live.begun", {other->name}) : LocalizedString();
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("lobby.live.giveup", title);
  question->WithFlavor("Loss").WithFlavor("LiveSeat");
  // Closes the question if the live match is canceled. Also closes it if the live match begins, because the user is
  // then taken to that match.
  co_yield DisplayKavonPrompt(KavonModalScope::Application, question) | WithInterruptOnAction([this, live, hasBegun] {
    return !find(live) || (!hasBegun && find(live)->seat == Seat::Running);
  });
  const OwnMatch* kept = find(live);
  if (!kept) co_return;
  if (question->Result) co_return put(live, {.wish = Wish::Out, .seat = kept->seat});
  request->Deny();
  if (find(entered)) StayAway(entered);
  OnStay.Raise();
}

// Asks the service whether the user still has seats in other matches. That isn't necessary for a match that still waits
// in the lobby, because the lobby reports changes by itself.
Steps<Wait> OwnMatches::findLiveSeat(GameID entered, std::shared_ptr<GameID> found) {
  std::vector<GameID> others;
  for (const auto& [game, match] : matches)
    if (game != entered && match.wish != Wish::Out && !match.isElsewhere) others.push_back(game);
  for (const GameID& game : others) {
    const auto hasSeat = std::make_shared<std::optional<bool>>();
    if (find(game) && find(game)->seat != Seat::Waiting)
      co_yield AsCommand(FindSeat(game, hasSeat)) | WaitingForServer(patienceForSeat);
    const OwnMatch* match = find(game);
    // Without an answer of the service, a match that is only known from an earlier session of the program is ignored.
    if (match && *hasSeat == false)
      Forget(game);
    else if (match && (*hasSeat || match->seat != Seat::AtTable || sitsAt(game)))
      *found = game;
  }
}

// ---- What the service says

void OwnMatches::Hear(GameID game, Seat seat, bool isLive) {
  if (seat == Seat::Gone) return Forget(game);
  const bool isKnown = find(game);
  if (seat == Seat::AtTable || (!isKnown && seat == Seat::Waiting))
    return put(game, {.wish = HasGivenUp(game) ? Wish::Out : Wish::In, .seat = seat, .isLive = isLive});
  if (isKnown) matches.at(game).Hear(seat);
}

void OwnMatches::HearOfClosing(GameID game, std::string name, double patience, LocalizedString whyGone) {
  if (const OwnMatch* match = find(game); match && match->seat == Seat::Running) return;
  put(game, {.wish = HasGivenUp(game) ? Wish::Out : Wish::In,
             .seat = patience > 0 ? Seat::Unknown : Seat::Gone,
             .expected = true,
             .expectedUntil = now() + patience,
             .whyGone = std::move(whyGone),
             .name = std::move(name)});
}

void OwnMatches::HearOfStart(const KVLGameSession& session, std::string name) {
  const GameID game = session.Game();
  put(game, {.wish = HasGivenUp(game) ? Wish::Out : Wish::In,
             .seat = Seat::Running,
             .isLive = online::IsLive(session),
             .name = std::move(name),
             .session = session});
}

void OwnMatches::HearOfNewList() {
  for (auto& [game, match] : matches)
    if (match.seat == Seat::Waiting) match.Hear(Seat::Unknown);
}

void OwnMatches::LeaveLobby() {
  forgetAll([](GameID, const OwnMatch& match) { return match.seat == Seat::Waiting && match.wish != Wish::Out; });
}

void OwnMatches::Forget(GameID game) {
  forgetAll([game](GameID each, const OwnMatch&) { return each == game; });
}

void OwnMatches::followUser() {
  const AccountID present = OnlineUser();
  if (std::exchange(user, present) == present || !present) return;
  Seek();
  if (std::exchange(owner, present) == present) return store();  // saves changes made while the user was signed out
  // Read the lists first: forgetting the matches of another account overwrites them.
  const std::vector<GameID> toLeave = readGames(remembered().ToLeave), live = readGames(remembered().Live),
                            avoided = readGames(remembered().Avoided), elsewhere = readGames(remembered().Elsewhere);
  forgetAll([](GameID, const OwnMatch&) { return true; });
  for (const GameID& game : toLeave) put(game, {.wish = Wish::Out, .seat = Seat::Waiting});
  // Seek() has started a search that may lead the user back to their live match. Until it ends, the matches in `live`
  // and `avoided` count as AtTable, so that Next() returns Rest and nothing else is done about them.
  for (const GameID& game : live) put(game, {.seat = Seat::AtTable, .isLive = true});
  for (const GameID& game : avoided)
    put(game, {.wish = Wish::NotNow,
               .seat = Seat::AtTable,
               .isLive = true,
               .isElsewhere = std::ranges::count(elsewhere, game) > 0});
}

void OwnMatches::store() const {
  if (!owner || AccountProvider::ID() != owner) return;
  std::vector<GameID> toLeave, live, avoided, elsewhere;
  for (const auto& [game, match] : matches) {
    std::vector<GameID>& list = match.wish == Wish::Out ? toLeave : match.wish == Wish::In ? live : avoided;
    const bool isRemembered = match.wish == Wish::Out || (match.isLive && match.seat != Seat::Waiting);
    if (isRemembered && list.size() < mostKept) list.push_back(game);
    if (isRemembered && match.isElsewhere && elsewhere.size() < mostKept) elsewhere.push_back(game);
  }
  remembered().ToLeave.Set(JSON::ToJSON(toLeave));
  remembered().Live.Set(JSON::ToJSON(live));
  remembered().Avoided.Set(JSON::ToJSON(avoided));
  remembered().Elsewhere.Set(JSON::ToJSON(elsewhere));
}

const OwnMatch* OwnMatches::find(GameID game) const {
  const auto found = matches.find(game);
  return found == matches.end() ? nullptr : &found->second;
}

void OwnMatches::put(GameID game, OwnMatch match) {
  if (matches.size() == MostListed && !find(game)) return;  // a faulty lobby could report any number of matches
  OwnMatch& known = matches[game];
  known.step.Stop();
  match.isLive |= known.isLive;
  if (match.name.empty()) match.name = known.name;
  known = std::move(match);
  store();
}

void OwnMatches::forgetAll(const std::function<bool(GameID, const OwnMatch&)>& condition) {
  const auto isForgotten = [&](const auto& entry) {
    if (!condition(entry.first, entry.second)) return false;
    entry.second.step.Stop();
    return true;
  };
  if (std::erase_if(matches, isForgotten)) store();
}

// ---- What is known

bool OwnMatches::any(bool (OwnMatch::*is)() const) const {
  return std::ranges::any_of(matches | std::views::values, is);
}

bool OwnMatches::HasGivenUp(GameID game) const {
  const OwnMatch* match = find(game);
  return match && match->wish == Wish::Out;
}

bool OwnMatches::IsAvoided(GameID game) const {
  const OwnMatch* match = find(game);
  return match && (match->wish == Wish::Out || match->wish == Wish::NotNow);
}

bool OwnMatches::IsSought(GameID game) const {
  const OwnMatch* match = find(game);
  return match && match->wish == Wish::In && match->IsSought();
}

bool OwnMatches::IsSeeking() const { return isDue || !seeking.Ended() || any(&OwnMatch::IsSought); }
bool OwnMatches::NeedsLobby() const { return AccountProvider::Token() && any(&OwnMatch::NeedsLobby); }

DESCRIBE_RECORD(OwnMatches, void)

}  // namespace client::match
