#include "game/rules/rules_test.h"

#include "engine/actions/entity_actions.h"
#include "engine/entities/game_log.h"
#include "engine/tc_attributes.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/english_texts.h"
#include "game/entities/seats.h"
#include "game/records/game_messages.h"
#include "game/setup/faction_utils.h"

namespace game {

// ---- The seats

bool RulesSeat::IsAlliedWith(Factions faction) const { return std::ranges::count(allies, faction) > 0; }
bool RulesSeat::IsHostileWith(Factions faction) const { return std::ranges::count(enemies, faction) > 0; }

int RulesSeat::AdditionalDraws() { return static_cast<int>(GetActivePieces(PieceTypes::Building, faction).size()); }

Steps<ActionPtr> RulesSeat::BecomeHostile(Factions faction, UndoNode*) {
  reactions.push_back("hostile to " + EnumUtil::ToString(faction));
  co_return;
}
Steps<ActionPtr> RulesSeat::BeforeCombatRemoval(Entity* piece) {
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

// ---- The match

RulesTest::RulesTest() {
  for (Factions faction : FactionUtils::ReleasedFactions) Seats::Add<RulesSeat>("RulesSeat", {faction});
  auto texts = std::make_shared<LocalizationLookup>();
  texts->SetPairs(EnglishTexts());
  L::SetLocalizer(texts);
}

RulesTest::~RulesTest() { L::SetLocalizer(nullptr); }

void RulesTest::Begin(const std::vector<Factions>& factions) {
  KavonMatchTest::Begin(factions);
  match->host.messageDispatcher = [this](const AccountID& account, const MessagePtr& message) {
    const auto sequence = std::dynamic_pointer_cast<SequenceMessage>(message);
    if (const auto asked = std::dynamic_pointer_cast<SelectionMessage>(sequence ? sequence->msg : nullptr)) {
      question = asked;
    } else if (const std::string shown = sequence ? describe(*sequence->msg) : ""; !shown.empty()) {
      const KavonPlayerEntity* player = match->GetPlayerEntity(account);
      told.push_back(player ? EnumUtil::ToString(player->faction) + " sees " + shown : shown);
    }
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
  return std::exchange(told, {});
}

std::vector<std::string> RulesTest::Choose(const Entity& entity) {
  const auto& asked = dynamic_cast<const SelectionWithTargetsRequired&>(*question);
  auto list = Make<EntityListTargetResponse>();
  list->entityList = {entity.entityID};
  const EntityID offering = asked.targetMap.begin()->first;
  match->Write(Value(Make<SelectionWithTargets>(asked, offering, TargetResponses{list})));
  return std::exchange(told, {});
}
std::vector<std::string> RulesTest::ChooseNumber(int number) {
  match->Write(Value(Make<GameCustomChoice>(match->gameID, number, question->counter)));
  return std::exchange(told, {});
}
std::vector<std::string> RulesTest::Decline() {
  match->Write(Value(Make<SelectionWithTargets>(*question, EntityID(), TargetResponses())));
  return std::exchange(told, {});
}

std::string RulesTest::Prompt() const { return question->prompt->id; }

std::string RulesTest::nameOf(const EntityID& id) const {
  Entity* entity = match->entities.at(id);
  return dynamic_cast<KavonPlayerEntity*>(entity) ? EnumUtil::ToString(Faction(*entity)) : entity->name;
}

std::string RulesTest::describe(const IGameMessage& message) const {
  if (const auto* sequence = dynamic_cast<const StartSequence*>(&message)) return sequence->name + " {";
  if (dynamic_cast<const StopSequence*>(&message)) return "}";
  if (const auto* move = dynamic_cast<const EntityMoved*>(&message)) {
    return nameOf(move->entityID) + " to " + nameOf(move->destinationID);
  }
  const auto* played = dynamic_cast<const EffectPlayed*>(&message);
  const EffectMessage* effect = played ? played->effectMessage.get() : nullptr;
  if (const auto* fx = dynamic_cast<const KavonPlayFX*>(effect)) return fx->fxName + " at " + nameOf(fx->locationID);
  if (const auto* fx = dynamic_cast<const KavonBattlePlayFX*>(effect)) {
    const auto text =
        fx->attributes ? fx->attributes->GetAttributeValue(KavonAttributes::NonSelectionPromptText) : nullptr;
    return fx->fxName + " at " + nameOf(fx->player) + " in " + nameOf(fx->battleArea) + " " +
           (text ? text->DisplayText() : "");
  }
  if (const auto* camera = dynamic_cast<const CameraMoved*>(effect)) {
    const KavonPlayerEntity* suppressed = match->GetPlayerEntity(camera->suppressForPlayer);
    return nameOf(camera->locationID) + " " + camera->flavor +
           (suppressed ? " but for " + EnumUtil::ToString(suppressed->faction) : "");
  }
  if (const auto* hand = dynamic_cast<const RevealHand*>(effect)) {
    return "the hand of " + EnumUtil::ToString(match->GetPlayerEntity(hand->player)->faction);
  }
  if (const auto* entry = dynamic_cast<const GameLogEffect*>(effect)) {
    const auto text = entry->log.attributes->GetAttributeValue(TCAttributes::LogText);
    EXPECT_TRUE(L::Has(text->id)) << text->id;
    EXPECT_EQ(text->DisplayText().find('['), std::string::npos) << text->DisplayText();
    return text->id;
  }
  return "";
}

}  // namespace game
