/*
 * Provides the match and the shortcuts that tests of cards build on. Begin gives the turn and the
 * daylight to the first faction, after which Current() is the seat that the other helpers act for.
 * Use pays for an ability and runs it with answers prepared beforehand, and TakeBack sends the
 * undo ability down the same way.
 */
#include "game/cards/cards_test.h"

#include "engine/actions/cost_action.h"
#include "engine/undo/undo_ability.h"
#include "game/content/kavon_archetypes.h"
#include "game/entities/seats.h"
#include "game/match_utility.h"
#include "game/rules/run_abilities.h"
#include "game/setup/faction_utils.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

// Crafts with its active buildings, so a test can supply a crafting piece by placing a workshop.
class CraftingSeat : public RulesSeat {
 public:
  using RulesSeat::RulesSeat;

  std::vector<Entity*> GetCraftingLocations() override { return GetActivePieces(PieceTypes::Building, faction); }
};

}  // namespace

CardsTest::CardsTest() {
  // Registered before Begin, which creates the seats.
  for (Factions faction : FactionUtils::ReleasedFactions) Seats::Add<CraftingSeat>("RulesSeat", {faction});
  Begin({Factions::OstrelBryx, Factions::SkerraDynasties});
}

void CardsTest::Begin(const std::vector<Factions>& factions) {
  RulesTest::Begin(factions);
  GiveTurnTo(factions.front());
  Current().SetAttribute(KavonAttributes::PlayerTurnLocation, Checkpoints::Daylight);
}

std::vector<KavonBoardNode*> CardsTest::Clearings(Suits suit) {
  std::vector<KavonBoardNode*> nodes = match->playmat->board->nodes;
  std::erase_if(nodes, [&](const KavonBoardNode* node) { return Suit(*node) != suit; });
  return nodes;
}

Entity& CardsTest::Workshop(Suits suit) {
  return PlaceBuilding(Current().faction, BuildingTypes::Workshop, *Clearings(suit).front());
}

std::vector<std::string> CardsTest::Use(AbilityDefinition& ability, const std::vector<Entity*>& targets) {
  TargetResponses answers;
  // Each target becomes an answer of its own, a list with one entity.
  for (const Entity* target : targets) answers.push_back(Make<EntityListTargetResponse>(std::vector{target->entityID}));
  return Run(WithContext(PayAndRun(ability, Context(Current()), TargetResponseQueue(answers)), Current()));
}

std::vector<std::string> CardsTest::TakeBack() { return Use(*match->playmat->undo); }

bool CardsTest::CanUse(AbilityDefinition& ability) {
  const Context context(Current());
  return ability.Cost(context)->CanBePaid(context);
}

AbilityDefinition& CardsTest::AbilityOf(Entity& carrier, const AbilityID& id) {
  if (auto* seat = dynamic_cast<KavonPlayerEntity*>(&carrier)) {
    // Creates another ability at each call, so a test that needs the same one twice has to keep
    // the reference.
    return KavonArchetypes::Instance().abilityFactory.CreateEntity(id, *match, seat, *seat->abilities);
  }
  return MatchUtility::SelectSingleAbility(carrier, [&](AbilityDefinition& one) { return one.GetAbilityID() == id; });
}

std::vector<Entity*> CardsTest::Offered() {
  // Reads the first step of the first selectable entry. A question of another kind makes the cast
  // throw std::bad_cast.
  const auto& steps = dynamic_cast<const SelectionWithTargetsRequired&>(*question).targetMap.begin()->second;
  return AsEntities(dynamic_cast<const EntityListTargetInformation&>(*steps.front()).validTargets, *match);
}

}  // namespace game
