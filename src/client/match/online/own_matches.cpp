#include "client/match/online/own_matches.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "client/core/data/most_listed.h"
#include "client/core/settings/pref_definition.h"
#include "client/match/host/exit_match.h"
#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/lobby_session.h"
#include "client/online/web/notifications.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/lobby.h"
#include "game/records/game_messages.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

// In seconds. A sentence has to be read, and whoever gives up a seat isn't kept for long.
constexpr double secondsBeforeCheck = 1, secondsBetweenChecks = 5, secondsToRead = 5, patienceForWord = 5,
                 hostsPassOnWithin = 15;
constexpr std::size_t mostKept = 20;

double now() { return Clock::Main().RealTime(); }

bool mayLead() { return Whereabouts::InMenus() && !Whereabouts::InSettings(); }

// What the next start of the program has to know, as lists of ids in JSON text.
struct Remembered {
  // Those that the service may not have heard yet to be given up.
  PrefDefinition<std::string> ToLeave{"matchesToLeave", "[]", PerAccount};
  // The live match that is on.
  PrefDefinition<std::string> Live{"liveMatch", "[]", PerAccount};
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

}  // namespace

OwnMatches& OwnMatches::Find() { return Finder::FindOrThrow<OwnMatches>(); }

// ---- The next step

void OwnMatches::onUpdate() {
  followUser();
  if (isDue && seeking.Ended() && !any(&OwnMatch::IsSought)) {
    isDue = false;
    seeking = Start(seek());
  }
  GameID game;
  for (auto at = matches.begin(); at != matches.end(); at = matches.upper_bound(game)) {
    game = at->first;
    if (at->second.Next() == NextStep::Rest || !at->second.step.Ended()) continue;
    const RoutineHandle step = Start(nextStep(game));
    if (const auto still = matches.find(game); still != matches.end()) still->second.step = step;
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
      Hear(game, Seat::Gone);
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
    if ((*hasSeat = YesOrNo(check->Response()))) co_return;
    co_yield RealSeconds{secondsBetweenChecks};
  }
}

Steps<Wait> OwnMatches::ask(GameID game) {
  const Wish wish = matches.at(game).wish;
  if (wish == Wish::Later) co_yield Until{mayLead};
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
  co_yield Until{mayLead};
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
  // It may also have gone with its scene. Who is signed out is led there as well, and signs in on the way.
  if (!question->Resolved()) question->Resolve(finding.Ended());
  OwnMatch& match = matches.at(game);
  match.message.clear();
  if (*hasSeat)
    match.HearAnswer(**hasSeat, now());
  else if (question->Result)
    co_yield Start(leadTo(game));
  else
    match.wish = Wish::Later;
}

Steps<Wait> OwnMatches::offer(GameID game) {
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("disconnect.answers");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  if (question->Result)
    matches.at(game).wish = Wish::In;
  else
    Hear(game, Seat::Gone);
}

// Nothing stops it halfway.
Steps<Wait> OwnMatches::enter(GameID game) { co_yield Start(leadTo(game)); }

Steps<Wait> OwnMatches::leadTo(GameID game) {
  co_yield While{[] { return Whereabouts::Now() == Place::EnteringMatch || Whereabouts::Now() == Place::Starting; }};
  if (!AccountProvider::Token()) {
    co_yield ShowMessage("disconnect.signedout");
    if (auto* menus = Finder::TryFind<IMenuFlows>()) co_yield menus->RunSignInFlow();
    if (!AccountProvider::Token()) co_return Hear(game, Seat::Gone);
  }
  const OwnMatch* match = find(game);
  if (!match || match->wish != Wish::In || match->seat == Seat::AtTable) co_return;

  // The lobby's session may have ended already. The game's id leads there, too.
  const std::optional<KVLGameSession> session = std::exchange(matches.at(game).session, std::nullopt);
  FailablePtr entering = std::make_shared<KavonPlayTurnCommand>(game);
  if (session) entering = std::make_shared<PlayVarneOnlineMatch>(*session, /*isRejoin=*/false);
  co_yield entering | WithServerSpinner();
  const ErrorInfo status = entering->Status();
  match = find(game);
  if (match && match->wish != Wish::In) co_return;  // they have given it up since
  if (status.Succeeded()) {
    if (match && match->seat != Seat::AtTable) Hear(game, Seat::Gone);  // played turn by turn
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
  const auto leaving = std::make_shared<LeaveLobbyGame>();
  leaving->gameID = game;
  lobby->Write(leaving);
  co_yield RealSeconds{ServerPatience};
  if (lobby && lobby->Initialized()) lobby->Terminate(DisconnectReasons::Timeout);
}

Steps<Wait> OwnMatches::resign(GameID game) {
  const auto request = ResignFromGameRequest(game);
  request->Ignore404 = true;
  co_yield request;
  // What was lost on its way may have counted, so that is asked before the next time.
  matches.at(game).seat = YesOrNo(request->Response()) ? Seat::Gone : Seat::Unknown;
}

Steps<Wait> OwnMatches::tellOfLoss(GameID game) {
  co_yield Until{Whereabouts::InMenus};
  // A notice tells how a match has ended. After a start the first ones are still on their way.
  const auto haveCome = [] { return Notifications::Find().Initialized(); };
  if (!haveCome()) co_yield AsCommand(Until{haveCome}) | InterruptAfter(patienceForWord);
  if (!isToldByNotice(game)) Execute(ShowMessage(matches.at(game).whyGone));
  Hear(game, Seat::Gone);
}

Steps<Wait> OwnMatches::seek() {
  while (true) {
    co_yield Until{mayLead};
    if (!OnlineUser()) co_return;
    const auto looking = std::make_shared<KavonCheckForReconnectableLiveGameCommand>();
    co_yield looking;
    if (looking->Status().Succeeded()) break;
    co_yield RealSeconds{secondsBetweenChecks};
  }
  if (const GameID left = std::exchange(leftBehind, {}); left && !find(left)) put(left, {.seat = Seat::Gone});
}

// ---- What the user wants

void OwnMatches::Enter(GameID game) {
  // They can be at one table only.
  for (const auto& [other, match] : matches)
    if (match.IsSought()) put(other, {.wish = Wish::Later});
  put(game, {.seat = Seat::Running});
}

void OwnMatches::Return(GameID game, std::string message) {
  if (!HasGivenUp(game)) put(game, {.message = std::move(message)});
}

void OwnMatches::TellOfFailure(GameID game, const ErrorInfo& failure) {
  if (HasGivenUp(game)) return;
  if (failure.Code == KvlWebRequestCommand::NetworkError) return Return(game, "disconnect.noanswer");
  const OwnMatch* match = find(game);
  if (failure.Code == PlayMatchCommand::StartFailed && match && !match->message.empty()) return;  // it tells them
  ShowEnteringFailure(failure);
  const int last[] = {KavonPlayTurnCommand::GameEnded, PlayMatchCommand::AlreadyEntering,
                      PlayVarneOnlineMatch::Insecure};
  std::ranges::count(last, failure.Code) ? Hear(game, Seat::Gone) : put(game, {.wish = Wish::Later});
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
  // A link leads here before the live match has been sought in which the program ended.
  if (leftBehind && leftBehind != entered) {
    const auto hasSeat = std::make_shared<std::optional<bool>>();
    co_yield AsCommand(FindSeat(leftBehind, hasSeat)) | WaitingForServer(patienceForWord);
    if (leftBehind && hasSeat->value_or(false)) put(leftBehind, {.isLive = true});
  }
  const auto isElsewhere = [entered](GameID game, const OwnMatch& match) {
    return match.wish != Wish::Out && game != entered;
  };
  forgetAll([&](GameID game, const OwnMatch& match) { return isElsewhere(game, match) && !match.isLive; });
  const auto found =
      std::ranges::find_if(matches, [&](const auto& entry) { return isElsewhere(entry.first, entry.second); });
  if (found == matches.end()) co_return;

  const GameID live = found->first;
  const bool hasBegun = found->second.seat != Seat::Waiting;
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("lobby.live.giveup");
  question->WithFlavor("Loss");
  // It may begin while they read, and then calls them itself. Or it is called off.
  co_yield DisplayKavonPrompt(KavonModalScope::Application, question) | WithInterruptOnAction([this, live, hasBegun] {
    return !find(live) || (!hasBegun && find(live)->seat == Seat::Running);
  });
  const OwnMatch* kept = find(live);
  if (!kept) co_return;
  if (question->Result) co_return put(live, {.wish = Wish::Out, .seat = kept->seat});
  request->Deny();
  OnStay.Raise();
}

// ---- What the service says

void OwnMatches::Hear(GameID game, Seat seat, bool isLive) {
  if (seat == Seat::Gone) return forgetAll([game](GameID each, const OwnMatch&) { return each == game; });
  const bool isKnown = find(game);
  if (seat == Seat::AtTable || (!isKnown && seat == Seat::Waiting))
    return put(game, {.wish = HasGivenUp(game) ? Wish::Out : Wish::In, .seat = seat, .isLive = isLive});
  if (isKnown) matches.at(game).Hear(seat);
}

void OwnMatches::HearOfClosing(GameID game, double patience, LocalizedString whyGone) {
  if (const OwnMatch* match = find(game); match && match->seat == Seat::Running) return;
  put(game, {.wish = HasGivenUp(game) ? Wish::Out : Wish::In,
             .expected = true,
             .expectedUntil = now() + patience,
             .whyGone = std::move(whyGone)});
}

void OwnMatches::HearOfStart(const KVLGameSession& session) {
  const GameID game = session.Game();
  put(game, {.wish = HasGivenUp(game) ? Wish::Out : Wish::In, .seat = Seat::Running, .session = session});
}

void OwnMatches::HearOfNewList() {
  for (auto& [game, match] : matches)
    if (match.seat == Seat::Waiting) match.Hear(Seat::Unknown);
}

void OwnMatches::LeaveLobby() {
  forgetAll([](GameID, const OwnMatch& match) { return match.seat == Seat::Waiting && match.wish != Wish::Out; });
}

void OwnMatches::followUser() {
  const AccountID present = OnlineUser();
  if (std::exchange(user, present) == present || !present) return;
  Seek();
  // Read before what another account has had here is forgotten, for that writes them.
  const std::vector<GameID> toLeave = readGames(remembered().ToLeave), live = readGames(remembered().Live);
  if (std::exchange(owner, present) != present) {
    leftBehind = live.empty() ? GameID() : live.back();
    forgetAll([](GameID, const OwnMatch&) { return true; });
  }
  for (const GameID& game : toLeave)
    if (!find(game)) put(game, {.wish = Wish::Out, .seat = Seat::Waiting});
}

void OwnMatches::store() const {
  if (!owner || AccountProvider::ID() != owner) return;
  std::vector<GameID> toLeave, live;
  for (const auto& [game, match] : matches) {
    if (match.wish != Wish::Out && match.isLive && match.seat != Seat::Waiting) live.push_back(game);
    if (match.wish == Wish::Out && toLeave.size() < mostKept) toLeave.push_back(game);
  }
  if (leftBehind) live.push_back(leftBehind);
  remembered().ToLeave.Set(JSON::ToJSON(toLeave));
  remembered().Live.Set(JSON::ToJSON(live));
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
  known = std::move(match);
  if (game == leftBehind) leftBehind = {};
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

bool OwnMatches::IsSought(GameID game) const {
  const OwnMatch* match = find(game);
  return match && match->wish == Wish::In && match->IsSought();
}

bool OwnMatches::IsSeeking() const { return isDue || !seeking.Ended() || any(&OwnMatch::IsSought); }
bool OwnMatches::NeedsLobby() const { return AccountProvider::Token() && any(&OwnMatch::NeedsLobby); }

DESCRIBE_RECORD(OwnMatches, void)

}  // namespace client::match
