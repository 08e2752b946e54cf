/*
 * Runs one match between the rules and the players' connections. What the rules send goes out
 * through dispatch(), which also records for each seat what a client needs if it joins later. What
 * clients send comes in through Hear(), carryOut() and takeAnswer(), which writes answers to the
 * rules. In games by mail, TakeTurn() instead restarts the rules from the state that a client has
 * sent. Seats outlast connections and departures: `hasLeft` shuts a player out, while the seat
 * keeps its place.
 */
#include "support/service/hosted_game.h"

#include <algorithm>
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/actions/entity_actions.h"
#include "engine/match/save_data.h"
#include "foundation/json/json.h"
#include "foundation/messages/game_flow.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/messages/timers.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/answer_check.h"
#include "game/match/kavon_match.h"
#include "game/match/saved_game.h"
#include "game/records/game_messages.h"
#include "game/setup/match_init_data.h"
#include "support/service/numbered_line.h"
#include "support/service/plain.h"

namespace standin {

// Seats have the order of `plan.players` and are never removed, because notify() matches the two
// by index.
struct HostedGame::Seat {
  const Account& account;
  bool isOnTheWay;
  bool hasLeft = false;  // for good
  // While this is set, questions go to the player's entity in the rules and not to the client.
  bool isPlayedFor = false;
  // Join() accepts any id in here, however often it is used.
  std::set<std::string> playerSessions;
  NumberedLine line;

  // What is sent to a client that joins without knowing anything: `state`, unless there is none yet, then all later
  // messages, which are in `since`, and then the open question, if there is one.
  std::shared_ptr<SerializedGameState> state;
  std::vector<std::shared_ptr<const std::string>> since;
  // Sequences started but not yet stopped. Step() keeps `since` while there are any, or a joining
  // client could get the end of a sequence without its start.
  int openSequences = 0;
  engine::SelectionPtr question;
  std::string questionText;
  // Tells an answer that comes too late from one to a question that this player never got.
  std::set<int> counters;  // of all questions to this player
};

HostedGame::HostedGame(GamePlan agreed, int seed, int scoreToWin, Network& network, Notifications& notifications)
    : plan(std::move(agreed)), network(network), notifications(notifications), createdAt(Now()), lastMove(createdAt) {
  // The seats have to exist before begin(), since dispatch() reaches only seats that are in the
  // list.
  for (const Player& player : plan.players) {
    seats.push_back(std::make_unique<Seat>(Seat{*player.account, player.isOnTheWay}));
    // Works although there are no rules yet, because notify() reads them only for "PBMTurnReady".
    if (!player.isOnTheWay) notify(*seats.back(), "PBMMatchFound");
  }
  const auto settings = plan.Settings();
  settings->randomSeed = seed;
  for (const auto& seat : settings->kavonPlayers) seat->scoreToWin = scoreToWin;
  begin(settings);
}

// Runs at the start and again for each turn by mail, replacing the previous rules. The callbacks
// are set before Start(), so that no message sent during it is lost.
void HostedGame::begin(std::shared_ptr<game::KavonMatchInitData> settings) {
  rules = std::make_unique<game::KavonMatch>();
  rules->host.messageDispatcher = [this](const AccountID& to, const MessagePtr& message) {
    dispatch(to ? to.ToString() : "", message);
  };
  rules->host.removeIdlePlayer = [this](const AccountID& account) {
    for (const auto& seat : seats)
      if (seat->account.id == account.ToString()) unseat(*seat);
  };
  rules->cleanupGame = [this](const auto&, const game::GameResults& outcome) { end(JSON::ToJSON(outcome)); };
  if (plan.IsByMail()) rules->host.writeSaveData = [](const auto&, bool) {};  // else the rules create no save data
  rules->Configure(std::move(settings));
  rules->Start();
}

HostedGame::~HostedGame() = default;

// ---- Current state

HostedGame::Seat* HostedGame::seatOf(const Account& account) const {
  // Compares addresses, so this must be the very account that the plan points to. Players who have
  // left count as not seated.
  const auto found = std::ranges::find(seats, &account, [](const auto& seat) { return &seat->account; });
  return found == seats.end() || (*found)->hasLeft ? nullptr : found->get();
}

HostedGame::Seat* HostedGame::seatOf(const PeerPtr& peer) const {
  // Also finds players who have left, since their connection stays open and may still bring
  // frames.
  const auto found = std::ranges::find(seats, peer, [](const auto& seat) { return seat->line.Connection(); });
  return found == seats.end() ? nullptr : found->get();
}

bool HostedGame::isAsked(const Seat& seat) const {
  // `question` stays set after it has been answered, so the rules have to confirm that it is still
  // open.
  return !seat.hasLeft && seat.question && rules->HasPendingResponse(seat.question->counter);
}

bool HostedGame::Seats(const Account& account) const { return seatOf(account); }
bool HostedGame::IsAsked(const Account& account) const { return Seats(account) && isAsked(*seatOf(account)); }
bool HostedGame::IsPresent(const Account& account) const {
  return Seats(account) && seatOf(account)->line.Connection();
}
bool HostedGame::IsOver() const { return !results.empty() || rules->forceGameOver; }
bool HostedGame::AtRest() const {
  // The game rests when it waits for a person. A question to a seat that is played for doesn't
  // count, since the computer is still working on it.
  return IsOver() || std::ranges::any_of(seats, [&](const auto& seat) { return isAsked(*seat) && !seat->isPlayedFor; });
}

// Contains characters that a client must escape in a query.
std::string HostedGame::SessionID() const { return "stand-in:sessions/a+b/" + plan.id; }

std::string HostedGame::Session() const {
  Texts options = plan.AllOptions();
  options["Secure"] = network.encrypted ? "true" : "false";
  options["LiveGame"] = plan.IsLive() ? "true" : "false";
  json::array properties;
  for (const auto& [key, value] : options) properties.push_back(json::object{{"Key", key}, {"Value", value}});
  // Players who have left aren't counted, even if their connection is still open.
  const auto present = std::ranges::count_if(seats, [&](const auto& seat) { return IsPresent(seat->account); });
  return json::serialize(json::object{{"GameProperties", properties},
                                      {"CreatorId", plan.players.front().account->id},
                                      {"GameSessionData", json::serialize(plan.PlayersToJson())},
                                      {"GameSessionId", SessionID()},
                                      {"MaximumPlayerSessionCount", seats.size()},
                                      {"CurrentPlayerSessionCount", present},
                                      {"Name", plan.name},
                                      {"Port", network.Port()},
                                      {"IpAddress", "127.0.0.1"},
                                      {"DnsName", "localhost"}});
}

// The account must have a seat here, so check Seats() first. The same holds for PlayerSession().
bool HostedGame::HasPlayerSession(const Account& account) const { return !seatOf(account)->playerSessions.empty(); }

std::string HostedGame::PlayerSession(const Account& account) {
  const std::string id = "seat-" + NewID();
  // Earlier ids stay valid, so a second request doesn't shut out a client that is about to join
  // with the first.
  seatOf(account)->playerSessions.insert(id);
  return json::serialize(json::object{{"PlayerSessionId", id}, {"GameSession", json::parse(Session())}});
}

std::string HostedGame::Summary() const {
  json::array names;
  for (const AccountIDUsernameMetadata& player : rules->PlayerNameData()) {
    names.push_back(json::object{{"accountID", player.accountID.ToString()},
                                 {"username", player.username},
                                 {"metadata", ToJson({player.metadata.begin(), player.metadata.end()})}});
  }
  json::array asked;
  for (const auto& seat : seats)
    if (isAsked(*seat)) asked.emplace_back(seat->account.id);

  json::object summary{{"gameID", plan.id},
                       {"options", ToJson(plan.AllOptions())},
                       {"names", names},
                       {"selectionPlayers", asked},
                       {"createdAt", createdAt},
                       {"turnNumber", rules->playmat->OnTurn()},
                       {"lastMove", lastMove},
                       {"lastPlayed", lastMove},
                       {"scenarioKey", ""},
                       {"gameName", plan.name},
                       {"matchType", plan.matchType},
                       {"gameResults", results}};
  // The player whom the game waits for, even during another player's turn.
  if (!IsOver())
    summary["activePlayer"] = asked.empty() ? json::value(rules->activeAccountID.ToString()) : asked.front();
  return json::serialize(summary);
}

// ---- Games by mail

std::string HostedGame::State() const {
  // Works only for games by mail, since begin() has the rules create save data for no others.
  const engine::SaveData& record = *rules->saveData;
  json::array players;
  for (const engine::PlayerInfoSaveData& player : record.orderedPlayers)
    players.push_back(json::object{{"accountID", player.accountID.ToString()}, {"username", player.screenName}});
  return json::serialize(json::object{
      {"gameID", plan.id},
      {"players", players},
      {"currentlyWaitingOnPlayer", record.activePlayer.ToString()},
      {"lastMove", lastMove},
      {"gameType", "PBM"},
      {"options", ToJson(plan.AllOptions())},
      {"previousTurnDisplayActions", json::parse(shownByMail)},
      {"gameState",
       json::parse(IsOver() ? JSON::ToJSON(*rules->WholeState()->GetState()) : record.currentState.Text())}});
}

// The client has played the turn by itself and sends the resulting state, from which the match is
// started anew. `state` is the whole JSON text, including the game's id and the player to wait
// for.
void HostedGame::TakeTurn(const Account& account, const std::string& state) {
  if (!IsAsked(account)) throw std::invalid_argument("It isn't this player's turn.");
  const json::value turn = json::parse(state);
  if (TextIn(turn, "gameID") != plan.id) throw std::invalid_argument("This is another game.");
  // The sent state goes into a copy. If reading it throws, the running match and its record stay
  // as they were.
  const auto record = std::make_shared<engine::SaveData>(*rules->saveData);
  record->currentState = *JSON::Parse<std::shared_ptr<SerializedGameState>>(json::serialize(Member(turn, "gameState")));
  record->activePlayer = AccountID(TextIn(turn, "currentlyWaitingOnPlayer"));
  shownByMail = json::serialize(Member(turn, "previousTurnDisplayActions"));
  // Grows even if two turns come at the same time: with 500 from both the clock and the last move,
  // it becomes 501. Otherwise an outdated turn could pass as current.
  lastMove = std::max(Now(), lastMove + 1);
  for (const auto& seat : seats) {
    // These belong to the old rules. The questions must be gone before begin(), because those
    // found afterwards show whom the restarted match is asking.
    seat->since.clear();
    seat->question = nullptr;
  }
  seatOf(account)->isOnTheWay = false;
  // Comes before begin(), which may add new notices for this game that have to stay.
  notifications.Withdraw(account, plan.id);
  begin(game::GetSavedGameMatchInitData(record));
  // If a player has resigned since this turn began, the state that was sent still has this person in the seat. So they
  // have to resign again.
  for (const auto& seat : seats)
    if (const AccountID left(seat->account.id); seat->hasLeft && !rules->GetPlayerEntity(left)->IsAI())
      rules->HandleResignGameAsync(left, game::KavonMatch::ResignationType::Resign);
  // If nobody else is asked now, the player hasn't ended the turn but only interrupted it. Then the new notice that it
  // is their turn is removed.
  const bool wasPassedOn =
      std::ranges::any_of(seats, [&](const auto& seat) { return &seat->account != &account && seat->question; });
  if (!wasPassedOn && !IsOver()) notifications.Withdraw(account, plan.id);
}

// ---- Joining and leaving

void HostedGame::TurnAway(Peer& peer) {
  // Sent directly, because a peer that is turned away gets no seat and so has no line.
  peer.Send("00000000" + Envelope("JoinGameError", json::object{{"error", "Player Cannot Be Activated"}}));
}

void HostedGame::Join(const PeerPtr& peer, const Account& account, std::string_view playerSession, bool fast) {
  Seat* seat = seatOf(account);
  // The id must come from PlayerSession() for this same seat; another player's id is turned away.
  if (!seat || !seat->playerSessions.contains(std::string(playerSession))) return TurnAway(*peer);
  const auto fail = [](Peer& to, std::string_view error) {
    to.Send(std::string(NumberedLine::Error) + Envelope("GameError", json::object{{"error", error}}));
  };

  // Kept here because the line is about to take the new connection. It is closed only after that,
  // when Lose() no longer finds a seat for it and so doesn't report the player as gone.
  const PeerPtr before = seat->line.Connection();
  if (fast) {
    // If this fails, the earlier connection stays as it is, and the client can still join without
    // `fast`.
    if (!seat->line.Resume(peer)) return fail(*peer, "Fast Reconnect Window Closed");
  } else {
    if (before) fail(*before, "Duplicate connection");
    seat->line.Begin(peer);
    // Leaves out the joining player, who hears of their own arrival through tellAll() below.
    for (const auto& other : seats)
      if (other.get() != seat && IsPresent(other->account)) seat->line.Send(presence("GameSessionJoined", *other));
    catchUp(*seat);
  }
  if (before) before->Close();
  seat->isOnTheWay = false;
  notifications.Withdraw(account, plan.id);
  tellAll(presence("GameSessionJoined", *seat));
}

// Sends things in the order in which they build on each other. The question comes last and only if
// it is still open, so a client never gets one that has been settled.
void HostedGame::catchUp(Seat& seat) {
  if (seat.state) seat.line.Send(JSON::ToJSON(SequenceMessage(SequenceID(), seat.state)));
  for (const auto& message : seat.since) seat.line.Send(*message);
  // Only the latest timer is kept, apart from `since`, so timers that have been replaced or hidden
  // aren't shown again.
  if (!timer.empty()) seat.line.Send(timer);
  if (isAsked(seat) && !seat.isPlayedFor) seat.line.Send(seat.questionText);
}

// Returns false if the connection belongs to no seat here. The seat itself is kept, so the player
// can join again.
bool HostedGame::Lose(const PeerPtr& peer) {
  Seat* seat = seatOf(peer);
  if (!seat) return false;
  // A player who disconnects before the results have arrived gets them as a notice, like players who are absent.
  if (!results.empty() && !seat->hasLeft && !seat->line.AllArrived()) notifications.Add(seat->account, results);
  seat->line.Break();
  // The departure of a player who has left for good was already announced by unseat().
  if (!seat->hasLeft) tellAll(presence("GameSessionLeft", *seat));
  return true;
}

void HostedGame::CloseReconnectWindow(const Account& account) {
  // From now on the client has to join in full, and gets everything through catchUp().
  if (Seat* seat = seatOf(account)) seat->line.End();
}

void HostedGame::Resign(const Account& account) {
  Seat* seat = seatOf(account);
  if (!seat) return;
  // In a finished game there is nothing to resign from, so the player merely leaves.
  if (IsOver()) return unseat(*seat);
  seat->hasLeft = true;  // the player gets no messages about what follows
  rules->HandleResignGameAsync(AccountID(account.id), game::KavonMatch::ResignationType::Resign);
  unseat(*seat);
  // Comes after `hasLeft` is set, so the notice already shows the seat as taken over. Players who
  // are present have got the message from unseat().
  for (const auto& other : seats)
    if (!plan.IsLive() && !other->hasLeft && !IsPresent(other->account)) notify(*other, "PBMGameResigned");
}

// The service leaves the connection open until the client closes it. If the service closed it, the client would try to
// reconnect.
void HostedGame::unseat(Seat& seat) {
  // Set here too, because the rules can remove an idle player without a call to Resign(). It comes
  // before tellAll(), which therefore skips this player.
  seat.hasLeft = true;
  notifications.Withdraw(seat.account, plan.id);
  tellAll(presence("GameSessionLeft", seat));
  if (rules->forceGameOver) rules->matchDisposed = true;
}

void HostedGame::PlayFor(const Account& account, bool on) {
  Seat* seat = seatOf(account);
  // Switching on twice has no further effect, so a question isn't given to the computer twice.
  // Switching off affects only later questions.
  if (!seat || std::exchange(seat->isPlayedFor, on) || !on || !isAsked(*seat)) return;
  // An open question has already passed through dispatch() and won't come again, so it is handed
  // over here.
  rules->GetPlayerEntity(AccountID(account.id))->StartAnswering(seat->question);
}

void HostedGame::Tell(const Account& account, const std::string& message) {
  if (Seat* seat = seatOf(account)) seat->line.Send(message);
}

// ---- Messages from the rules

void HostedGame::dispatch(const std::string& to, const MessagePtr& message) {
  // Serialized once and shared, so that the seats' lists don't each hold a copy.
  const auto text = std::make_shared<const std::string>(JSON::ToJSON(message));
  const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
  const std::shared_ptr<IGameMessage> carried = sequence ? sequence->msg : nullptr;
  const auto question = std::dynamic_pointer_cast<SelectionMessage>(carried);
  const bool showsTimer = dynamic_cast<const DisplayTimer*>(message.get());
  const bool hidesTimer = dynamic_cast<const HideTimer*>(message.get());
  if (showsTimer || hidesTimer) timer = showsTimer ? *text : "";

  for (const auto& seat : seats) {
    // An empty `to` means everyone.
    if (seat->hasLeft || (!to.empty() && to != seat->account.id)) continue;
    if (!question) {
      // Timers and questions stay out of this list, because catchUp() sends them separately and
      // only if they still matter.
      if (!showsTimer && !hidesTimer) seat->since.push_back(text);
      if (dynamic_cast<const StartSequence*>(carried.get())) ++seat->openSequences;
      if (dynamic_cast<const StopSequence*>(carried.get())) --seat->openSequences;
      seat->line.Send(*text);
      continue;
    }
    // Replaces any earlier question. Its number stays in `counters`, so a late answer to it does
    // no harm.
    seat->question = question;
    seat->questionText = *text;
    seat->counters.insert(question->counter);
    if (seat->isPlayedFor) {
      rules->GetPlayerEntity(AccountID(seat->account.id))->StartAnswering(question);
      continue;
    }
    seat->line.Send(*text);
    // A player who is on the way will see the question on joining, so a notice would be
    // superfluous.
    if (!plan.IsLive() && !seat->isOnTheWay && !IsPresent(seat->account)) notify(*seat, "PBMTurnReady");
  }
}

void HostedGame::end(std::string finalResults) {
  // Comes first, since a non-empty text is what marks the game as over. Players who are present
  // get the outcome through their line, and Lose() adds the notice if they disconnect too early.
  results = std::move(finalResults);
  for (const auto& seat : seats) {
    if (seat->hasLeft || IsPresent(seat->account)) continue;
    // Removes notices about turns that can no longer be taken before the results are added.
    notifications.Withdraw(seat->account, plan.id);
    notifications.Add(seat->account, results);
  }
}

void HostedGame::Step() {
  for (const auto& seat : seats) {
    seat->line.Step();
    // A player who has received a question has seen everything before it, so a state can replace the messages.
    if (seat->since.empty() || seat->openSequences > 0 || !seat->line.AllArrived() || !isAsked(*seat)) continue;
    // After 40 messages and an open question, a joining client now gets one state and the question
    // instead of all 40. The state is taken before the list is cleared, so nothing is missing in
    // between.
    seat->state = rules->WholeState()->GetState();
    seat->since.clear();
  }
}

// ---- Messages from the clients

bool HostedGame::Hear(const PeerPtr& peer, const std::string& frame) {
  Seat* seat = seatOf(peer);
  if (!seat) return false;
  // May yield no message. The frame still counts as heard, or Games would take it for an attempt
  // to join.
  const std::optional<std::string> message = seat->line.Receive(frame);
  if (message && !seat->hasLeft) carryOut(*seat, *message);
  return true;
}

void HostedGame::carryOut(Seat& seat, const std::string& message) {
  const json::value envelope = json::parse(message);
  const std::string name = TextIn(envelope, "name");
  const json::value& body = Member(envelope, "value");
  if (name == "ResignPBMGame") {
    if (TextIn(body, "gameID") != plan.id) throw std::invalid_argument("This is another game.");
    Resign(seat.account);
  } else if (name == "LeaveWithoutResigningSession") {
    // Ends the line first, so that the client can't resume it. The player keeps the seat and can
    // still join in full.
    seat.line.End();
    Lose(PeerPtr(seat.line.Connection()));
  } else if (name == "CancelPBMTurn") {
    // Nothing has to be undone, because a turn by mail reaches the rules only through TakeTurn().
    if (TextIn(body, "gameID") != plan.id) throw std::invalid_argument("This is another game.");
  } else if (name == "InteractedWithAThing") {
    // Only these two fields are passed on, whatever else the client has sent.
    const json::object touched{{"entityID", TextIn(body, "entityID")}, {"flavor", TextIn(body, "flavor")}};
    const json::object effect{{"name", "InteractedWithAThingEffect"}, {"value", touched}};
    const std::string news = Envelope("EffectPlayed", json::object{{"gameID", plan.id}, {"effectMessage", effect}});
    for (const auto& other : seats)
      if (other.get() != &seat && !other->hasLeft) other->line.Send(news);
  } else if (name == "GetGameChat") {
    seat.line.Send(Envelope("GameChatMessages", json::object{{"messages", ListOf(chat)}}));
  } else if (name == "AddGameChat") {
    post(seat.account, Member(body, "message"));
  } else {
    // Any other name has to be an answer, and takeAnswer() throws if it isn't.
    takeAnswer(seat, message);
  }
}

void HostedGame::takeAnswer(Seat& seat, const std::string& message) {
  const Value answer = JSON::Parse<Value>(message);
  const auto counted = answer.AsObject<ISelectionCounter>();
  // Suppose this player was asked questions 5 and 7, and 7 is open. Then 7 goes on to the rules, 5
  // is dropped without an error below, and 6, which went to someone else, throws.
  if (!counted || !seat.counters.contains(counted->GetCounter())) {
    throw std::invalid_argument("This answers none of the player's questions.");
  }
  // The player's time may have run out while the answer was on its way.
  if (!isAsked(seat) || counted->GetCounter() != seat.question->counter) return;

  // Comes before the time is changed and the rules are told, so an answer that fails here leaves
  // no trace.
  game::CheckGameAnswer(*seat.question, answer);
  lastMove = Now();
  rules->Write(answer, AccountID(seat.account.id));
}

// ---- Messages to the players

void HostedGame::Chat(const Account& from, const std::string& text) {
  post(from, json::object{{"screenName", from.Name()}, {"message", text}});
}

void HostedGame::post(const Account& from, json::value line) {
  // Kept in the form in which "GetGameChat" later returns it, stamped with the sender's id.
  chat.push_back(json::serialize(Stamped(line, from.id)));
  tellAll(Envelope("GameChatAdded", json::object{{"message", line}}));
}

void HostedGame::tellAll(const std::string& message) {
  // Includes absent players and, for chat, the sender.
  for (const auto& seat : seats)
    if (!seat->hasLeft) seat->line.Send(message);
}

std::string HostedGame::presence(std::string_view name, const Seat& seat) const {
  return Envelope(name, json::object{{"gameSessionID", SessionID()},
                                     {"playerAccountID", seat.account.id},
                                     {"playerScreenName", seat.account.screenName}});
}

void HostedGame::notify(const Seat& seat, std::string_view name) {
  const bool isTurn = name == "PBMTurnReady";
  json::value players = plan.PlayersToJson();
  // Goes by the number of seats, because the constructor calls this while it is still adding them:
  // when the second of three players is notified, only two seats exist.
  for (std::size_t at = 0; at < seats.size(); ++at)
    // A computer has taken over this seat.
    if (seats[at]->hasLeft) players.at(at).as_object()["accountID"] = AccountID::Empty.ToString();
  json::object body{{"gameID", plan.id},
                    {isTurn ? "players" : "playerSlots", players},
                    {"gameOptions", ToJson(plan.AllOptions())},
                    {"gameName", plan.name}};
  // A client shows one notice for each turn number, and reserves 0 for the notice that the match was found.
  if (isTurn) body["turnNumber"] = rules->playmat->OnTurn() + 1;
  notifications.Add(seat.account, Envelope(name, body));
}

}  // namespace standin
