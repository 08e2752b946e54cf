/*
 * Puts a scripted seat and a listening match behind the tests of single rules. The seat answers
 * questions about allies, enemies, leader and pieces from fields that a test fills, and notes its
 * reactions as short texts instead of changing the board. The match passes the messages its host
 * dispatches to one onlooker. The methods that run a rule or answer a question first act on the
 * match and then hand back what the onlooker was told. That works only while the listener is
 * attached, so both beginning and resuming end by attaching it.
 */
#include "game/rules/rules_test.h"

#include "engine/actions/entity_actions.h"
#include "engine/tc_attributes.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "game/entities/seats.h"
#include "game/setup/faction_utils.h"

namespace game {

// ---- The seats

bool RulesSeat::IsAlliedWith(Factions faction) const { return std::ranges::count(allies, faction) > 0; }
bool RulesSeat::IsHostileWith(Factions faction) const { return std::ranges::count(enemies, faction) > 0; }

int RulesSeat::AdditionalDraws() { return static_cast<int>(GetActivePieces(PieceTypes::Building, faction).size()); }

Steps<ActionPtr> RulesSeat::BecomeHostile(Factions faction, UndoNode*) {
  reactions.push_back("hostile to " + EnumUtil::ToString(faction));
  // Yields no action of its own; the bare co_return is what makes the body a coroutine, as its
  // return type asks.
  co_return;
}
Steps<ActionPtr> RulesSeat::BeforeCombatRemoval(Entity* piece) {
  // The name of the place is copied into the text here, so moving the piece afterwards doesn't
  // change the note.
  reactions.push_back("falls in " + piece->Parent()->name);
  co_return;
}
Steps<ActionPtr> RulesSeat::BaseDestroyed(Entity* base, UndoNode*) {
  reactions.push_back("loses a base in " + base->Parent()->name);
  co_return;
}
Steps<ActionPtr> RulesSeat::SettleLosses() {
  reactions.push_back("settles");
  co_return;
}
Steps<ActionPtr> RulesSeat::DeferredFieldHospital() {
  reactions.push_back("opens the hospital");
  co_return;
}

// ---- The match

RulesTest::RulesTest() {
  // Seat() casts a player to RulesSeat by reference, which throws std::bad_cast for a seat of
  // another class.
  for (Factions faction : FactionUtils::ReleasedFactions) Seats::Add<RulesSeat>("RulesSeat", {faction});
}

void RulesTest::Begin(const std::vector<Factions>& factions) {
  KavonMatchTest::Begin(factions);
  listen();
}

void RulesTest::Resume() {
  Reload();
  listen();
}

void RulesTest::listen() {
  // The handler hangs on the host of the current match, but looks up match again at each message.
  match->host.messageDispatcher = [this](const AccountID& account, const MessagePtr& message) {
    onlooker.See(*match, account, message);
  };
}

KavonEntity& RulesTest::PlaceToken(Factions faction, TokenTypes type, Entity& node) {
  KavonEntity& token = Place(faction, PieceTypes::Token, node);
  token.SetAttribute(KavonAttributes::TokenType, type);
  return token;
}
KavonEntity& RulesTest::PlaceBuilding(Factions faction, BuildingTypes type, Entity& node) {
  KavonEntity& building = Place(faction, PieceTypes::Building, node);
  building.SetAttribute(KavonAttributes::BuildingType, type);
  return building;
}

std::vector<std::string> RulesTest::Run(ActionPtr action) {
  KavonMatchTest::Run(std::move(action));
  return onlooker.TakeTold();
}

std::vector<std::string> RulesTest::Choose(const Entity& entity) {
  const auto& asked = dynamic_cast<const SelectionWithTargetsRequired&>(*question);
  auto list = Make<EntityListTargetResponse>();
  list->entityList = {entity.entityID};
  // The entity passed in is the target. The offered piece is simply the first key of the target
  // map, so a question offering several pieces needs Answer instead.
  return Answer(asked.targetMap.begin()->first, {list});
}
std::vector<std::string> RulesTest::ChooseNumber(int number) {
  match->Write(Value(Make<GameCustomChoice>(match->gameID, number, question->counter)));
  return onlooker.TakeTold();
}
std::vector<std::string> RulesTest::Decline() { return Answer(EntityID(), {}); }
std::vector<std::string> RulesTest::Answer(const EntityID& offered, TargetResponses steps) {
  match->Write(Value(Make<SelectionWithTargets>(*question, offered, std::move(steps))));
  return onlooker.TakeTold();
}

std::string RulesTest::Prompt() const { return question->prompt->id; }

std::string RulesTest::LastLogLine() {
  const auto lines = match->playmat->logHolder->GetAttributeValue(TCAttributes::GameLogs, {});
  // Needs at least one line in the log, as back() of an empty list is undefined.
  return lines.back().attributes->GetAttributeValue(TCAttributes::LogText)->DisplayText();
}

}  // namespace game
