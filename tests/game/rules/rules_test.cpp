#include "game/rules/rules_test.h"

#include <filesystem>
#include <fstream>

#include "engine/actions/entity_actions.h"
#include "engine/entities/game_log.h"
#include "engine/tc_attributes.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/entities/seats.h"
#include "game/records/game_messages.h"
#include "game/setup/faction_utils.h"

namespace game {
namespace {

// The English texts, found from somewhere within the checkout.
std::shared_ptr<ILocalizer> englishTexts() {
  std::filesystem::path folder = std::filesystem::current_path();
  while (!exists(folder / "content/Localization") && folder.has_relative_path()) folder = folder.parent_path();
  std::ifstream file(folder / "content/Localization/en_US.txt");
  std::vector<std::pair<std::string, std::string>> texts;
  for (std::string line; std::getline(file, line);) {
    const std::size_t equals = line.find('=');
    if (equals != line.npos) texts.emplace_back(line.substr(0, equals), line.substr(equals + 1));
  }
  auto lookup = std::make_shared<LocalizationLookup>();
  lookup->SetPairs(texts);
  return lookup;
}

}  // namespace

// ---- The seats

bool RulesSeat::IsAlliedWith(Factions faction) const { return std::ranges::count(allies, faction) > 0; }
bool RulesSeat::IsHostileWith(Factions faction) const { return std::ranges::count(enemies, faction) > 0; }

int RulesSeat::AdditionalDraws() {
  return static_cast<int>(GetActivePieces(PieceTypes::Building, faction).size());
}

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
  L::SetLocalizer(englishTexts());
}

RulesTest::~RulesTest() { L::SetLocalizer(nullptr); }

void RulesTest::Begin(const std::vector<Factions>& factions) {
  KavonMatchTest::Begin(factions);
  match->host.messageDispatcher = [this](const AccountID&, const MessagePtr& message) {
    const auto sequence = std::dynamic_pointer_cast<SequenceMessage>(message);
    if (const auto asked = std::dynamic_pointer_cast<SelectionMessage>(sequence ? sequence->msg : nullptr)) {
      question = asked;
    } else if (sequence) {
      note(*sequence->msg);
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
  match->Write(Value(Make<GameCustomChoice>(*question, number)));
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

void RulesTest::note(const IGameMessage& message) {
  if (const auto* sequence = dynamic_cast<const StartSequence*>(&message)) {
    told.push_back(sequence->name + " {");
  } else if (dynamic_cast<const StopSequence*>(&message)) {
    told.push_back("}");
  } else if (const auto* move = dynamic_cast<const EntityMoved*>(&message)) {
    told.push_back(nameOf(move->entityID) + " to " + nameOf(move->destinationID));
  }
  const auto* played = dynamic_cast<const EffectPlayed*>(&message);
  if (!played) return;
  if (const auto* effect = dynamic_cast<const KavonPlayFX*>(played->effectMessage.get())) {
    told.push_back(effect->fxName + " at " + nameOf(effect->locationID));
  } else if (const auto* camera = dynamic_cast<const CameraMoved*>(played->effectMessage.get())) {
    told.push_back("look at " + nameOf(camera->locationID) + " " + camera->flavor);
  } else if (const auto* entry = dynamic_cast<const GameLogEffect*>(played->effectMessage.get())) {
    const auto text = entry->log.attributes->GetAttributeValue(TCAttributes::LogText);
    told.push_back(text->id);
    EXPECT_TRUE(L::Has(text->id)) << text->id;
    EXPECT_EQ(text->DisplayText().find('['), std::string::npos) << text->DisplayText();
  }
}

}  // namespace game
