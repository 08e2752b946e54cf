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

// In seconds. A sentence has to be read, and whoever gives up a seat isn't kept for long. A question is put anew where
// the connection has died unnoticed, and that takes a while to show.
constexpr double secondsBeforeCheck = 1, secondsBetweenChecks = 5, secondsToRead = 5, patienceForWord = 5,
                 patienceForSeat = 10, patienceForNotices = 11, hostsPassOnWithin = 15;
constexpr std::size_t mostKept = 20;

double now() { return Clock::Main().RealTime(); }

bool mayLead() { return Whereabouts::InMenus() && !Whereabouts::InSettings(); }

// A live match goes on while its user sits at another table.
bool mayTell(const OwnMatch& match) {
  const auto* host = Finder::TryFind<VarneMatch>();
  const bool sitsElsewhere = Whereabouts::Now() == Place::Match && host && !host->Leaving();
  return mayLead() || (match.isLive && sitsElsewhere && !DialogIsOpen());
}

bool sitsAt(GameID game) {
  const auto* hub = Finder::TryFind<KavonMatchHub>();
  return hub && hub->MatchData() && hub->Game() == game;
}

// Also where a sign-in was lost, but not once they have signed out.
bool hasUser() { return AccountProvider::Token() || AccountProvider::Find().LocalToken(); }

// What the next start of the program has to know, as lists of ids in JSON text.
struct Remembered {
  // Those that the service may not have heard yet to be given up.
  PrefDefinition<std::string> ToLeave{"matchesToLeave", "[]", PerAccount};
  // The live match that is on.
  PrefDefinition<std::string> Live{"liveMatch", "[]", PerAccount};
  // The live matches that the user would rather keep away from.
  PrefDefinition<std::string> Avoided{"matchesAvoided", "[]", PerAccount};
  // Those among them that are played on another device.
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

// Those that wait would ask the user once more what they have just answered.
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

// Who is in the menus sits at no table, whatever has led them away. A search may have led them back before.
void OwnMatches::leaveTables() {
  for (OwnMatch& match : matches | std::views::values) {
    if (match.seat != Seat::AtTable) continue;
    // Since the last sitting the user may have changed their mind.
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
    matches.at(game).message = "disconnect.noanswer";  // they would wait for it without a way out
}

Steps<Wait> OwnMatches::askAndTell(GameID game) {
  co_yield Until{[this, game] { return mayTell(matches.at(game)); }};
  const bool isAtTable = Whereabouts::Now() == Place::Match;
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(matches.at(game).message);
  question->WithFlavor("WayBack");
  const RoutineHandle asking = Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, question));
  const auto hasSeat = std::make_shared<std::optional<bool>>();
  const RoutineHandle finding = Execute(AsCommand(RealSeconds{secondsToRead}) | Then(FindSeat(game, hasSeat)));
  // Both end with these steps, which news may stop.
  const Subscription ending(question.get(), [asking, finding](void*) {
    finding.Stop();
    asking.Stop();
  });
  while (!question->Resolved() && !asking.Ended() && !finding.Ended()) co_yield NextFrame{};
  // Who loses that table as well is asked anew, wherever they are then.
  if (isAtTable && !question->Resolved() && !finding.Ended()) co_return;
  // The question may also have gone with its scene. Who is signed out is led there as well, and signs in on the way.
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
  // It ends with these steps, which news may stop.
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
    matches.at(game).wish = Wish::In;  // so they are told
    matches.at(game).seat = Seat::Gone;
  } else if (question->Resolved()) {  // it may also have gone with its scene
    LogInfo("The user stays away from the match {}", game.ToString());
    answerNoticesOf(game);
    StayAway(game, matches.at(game).isElsewhere);
  }
}

// Nothing stops it halfway.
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

  // The lobby's session may have ended already. The game's id leads there, too.
  const std::optional<KVLGameSession> session = std::exchange(matches.at(game).session, std::nullopt);
  FailablePtr entering = std::make_shared<KavonPlayTurnCommand>(game);
  if (session) entering = std::make_shared<PlayVarneOnlineMatch>(*session, /*isRejoin=*/false);
  co_yield entering | WithServerSpinner();
  const ErrorInfo status = entering->Status();
  match = find(game);
  if (match && match->wish != Wish::In) co_return;  // they have given it up since
  if (status.Succeeded()) {
    if (match && match->seat != Seat::AtTable) Forget(game);  // played turn by turn
    co_return;
  }
  const bool isTriedAgain = match && (session ? !PlayMatchCommand::IsSettled(status) : !AccountProvider::Token());
  if (isTriedAgain)
    co_yield Each(leadTo(game));
  else
    TellOfFailure(game, status);
}

// The lobby's word stops this. So does the list of the next connection, and then it begins anew.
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
  // What was lost on its way may have counted, so that is asked before the next time.
  matches.at(game).seat = YesOrNo(request->Response()) ? Seat::Gone : Seat::Unknown;
}

Steps<Wait> OwnMatches::tellOfLoss(GameID game) {
  co_yield Until{Whereabouts::InMenus};
  // A notice tells how a match has ended. After a start or an outage it is still on its way. What the lobby has closed
  // has had no end.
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
  // The user may be asked about a match by then.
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
  // The user can be at one table only.
  for (const auto& [other, match] : matches)
    if (match.IsSought()) put(other, {.wish = Wish::Later});
  put(game, {.seat = Seat::Running, .isLive = isLive});
}

void OwnMatches::Return(GameID game, std::string message) {
  if (HasGivenUp(game)) return;
  // Who was leaving it for another match is led there instead.
  const auto isMeant = [](const OwnMatch& match) { return match.wish == Wish::In && match.IsSought(); };
  const bool isLeft = !IsSought(game) && std::ranges::any_of(matches | std::views::values, isMeant);
  put(game, isLeft ? OwnMatch{.wish = Wish::Later} : OwnMatch{.message = std::move(message)});
}

void OwnMatches::TellOfFailure(GameID game, const ErrorInfo& failure) {
  if (IsAvoided(game)) return;
  if (failure.Code == KvlWebRequestCommand::NetworkError) return Return(game, "disconnect.noanswer");
  const OwnMatch* match = find(game);
  if (failure.Code == PlayMatchCommand::StartFailed && match && !match->message.empty()) return;  // it tells them
  ShowEnteringFailure(failure);
  // A live match goes on while the user is at another table, so they are asked about it afterwards.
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
  // The host may need a while to pass it on, and who resigned twice might pay for it twice.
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
  // The lobby may have called the user to the other match, and then they don't know of it yet.
  const OwnMatch* other = find(entered);
  const LocalizedString title =
      other && !other->name.empty() ? LocalizedString("lobby.live.begun", {other->name}) : LocalizedString();
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("lobby.live.giveup", title);
  question->WithFlavor("Loss").WithFlavor("LiveSeat");
  // The live match may begin while the user reads, and then calls them itself. Or it is called off.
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

// The service may have given a seat away since it was last heard of. What waits in the lobby, that tells by itself.
Steps<Wait> OwnMatches::findLiveSeat(GameID entered, std::shared_ptr<GameID> found) {
  std::vector<GameID> others;
  for (const auto& [game, match] : matches)
    if (game != entered && match.wish != Wish::Out && !match.isElsewhere) others.push_back(game);
  for (const GameID& game : others) {
    const auto hasSeat = std::make_shared<std::optional<bool>>();
    if (find(game) && find(game)->seat != Seat::Waiting)
      co_yield AsCommand(FindSeat(game, hasSeat)) | WaitingForServer(patienceForSeat);
    const OwnMatch* match = find(game);
    if (match && *hasSeat == false)
      Forget(game);
    else if (match && (*hasSeat || match->seat != Seat::AtTable || sitsAt(game)))
      *found = game;  // else it is only remembered from the last sitting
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
  if (std::exchange(owner, present) == present) return store();  // what has changed while they were signed out
  // Read before what another account has had here is forgotten, for that writes them.
  const std::vector<GameID> toLeave = readGames(remembered().ToLeave), live = readGames(remembered().Live),
                            avoided = readGames(remembered().Avoided), elsewhere = readGames(remembered().Elsewhere);
  forgetAll([](GameID, const OwnMatch&) { return true; });
  for (const GameID& game : toLeave) put(game, {.wish = Wish::Out, .seat = Seat::Waiting});
  // At the table, until the search for a live match has ended.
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
  if (matches.size() == MostListed && !find(game)) return;  // a lobby could name any number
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
