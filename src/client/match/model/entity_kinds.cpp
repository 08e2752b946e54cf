/*
 * Finds out what kind an entity is, and answers questions about kinds for an entity and those
 * above it in the tree. Classify() works from the name and attributes, and
 * KavonEntities::introduce() stores its result in the entity's KavonEntityData. Is() and the two
 * walks up the tree read only that stored kind, so they don't recognize an entity before it has
 * been introduced.
 */
#include "client/match/model/entity_kinds.h"

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "foundation/attributes/core_attributes.h"
#include "game/entities/entity_names.h"

namespace client::match {
namespace {

// The keys are views that don't own their text, and Classify() keeps the map until the program
// ends. The names must therefore refer to constants that live as long.
std::unordered_map<std::string_view, KavonEntityFlags> kindsByName() {
  using namespace EntityNames;
  using Kind = KavonEntityFlags;
  namespace Name = EntityNames;
  // Written from kind to names because that is easier to read, then turned around below for the
  // lookup. A kind may have several rows.
  const struct {
    Kind kind;
    std::vector<std::string_view> names;
  } table[] = {
      {Kind::Playmat, {Name::KavonPlaymat}},
      {Kind::SelectionFilters, {SelectionAttrsEnt}},
      {Kind::Board, {Board}},
      {Kind::Ruin, {Ruin}},
      {Kind::Card, {Playable}},
      {Kind::Item, {Name::KavonItem}},
      {Kind::Personality, {PersonalityCard}},
      {Kind::RelationshipMarker, {RelationshipMarker}},
      {Kind::AbilitiesContainer, {Abilities}},
      {Kind::Warrior, {Warrior}},
      {Kind::Pawn, {Wendrik}},
      {Kind::Building, {Base, Sawmill, Recruiter, Workshop, Roost, Garden}},
      {Kind::Token, {Keep, Sympathy, Wood, OutcastMarker, TradePost}},
      {Kind::ItemArea, {ItemArea, GoldArea, BagArea, TeaArea, Satchel}},
      // First the common piles of the match, then the piles that each player has for themselves
      {Kind::PlayArea, {Deck, Discard, DominanceArea, Box, QuestsDeck, AvailableQuests, UndoStack, Name::UndoAbility}},
      {Kind::PlayArea, {Hand, PersistentArea, WarriorArea, TokensArea, BuildingsArea}},
      // Piles of single factions
      {Kind::PlayArea, {Sawmills, Workshops, Recruiters}},
      {Kind::PlayArea, {Roosts, ActiveLeader, RecruitDecree, MoveDecree, BattleDecree, BuildDecree}},
      {Kind::PlayArea, {Supporters, OfficerPile, TrainDiscard}},
      {Kind::PlayArea, {ActiveCardArea, QuestDiscard}},
      {Kind::PlayArea, {LostSouls, Gardens, GardensTrack, Acolytes, RevealArea}},
      {Kind::PlayArea, {Payments, Funds, Committed}},
      // Automated opponents
      {Kind::PlayArea, {ActiveOrderZone, TickwellPersonality, BattleTrack, ActiveQuestArea}},
      {Kind::PlayArea, {FoxDecree, BirdDecree, MouseDecree, RabbitDecree}},
  };
  std::unordered_map<std::string_view, Kind> kinds;
  for (const auto& [kind, names] : table) {
    // If a name stood in two rows, the later row would win.
    for (const std::string_view name : names) kinds[name] = kind;
  }
  return kinds;
}

}  // namespace

KavonEntityFlags Classify(const EntityComponent& entity) {
  // Built on the first call and reused afterwards.
  static const auto kinds = kindsByName();
  const std::string& name = entity.EntityName();
  // Exact names go first, so that a name in the table keeps its kind even if it contains "Player"
  // or "BoardNode".
  if (const auto found = kinds.find(name); found != kinds.end()) return found->second;
  // Searches within the name, so that variants such as "BoardNode7" or "Player2" match too. A name
  // that contains both words counts as a board node.
  if (name.find("BoardNode") != name.npos) return KavonEntityFlags::BoardNode;
  if (name.find("Player") != name.npos) return KavonEntityFlags::Player;
  return entity.GetAttributeValue(CoreAttributes::AbilityIDAttribute) ? KavonEntityFlags::Ability
                                                                      : KavonEntityFlags::None;
}

bool Is(const EntityComponent& entity, KavonEntityFlags kinds) {
  // For a warrior and the mask Warrior | Pawn, this is 16384 & 81920 = 16384, so true. For a card
  // it is 32 & 81920 = 0, so false. An entity of kind None fails for any mask.
  return (entity.GetOne<KavonEntityData>().EntityTypes & kinds) != KavonEntityFlags::None;
}

EntityComponent* GetParentPlayer(EntityComponent& entity) {
  EntityComponent* node = &entity;
  while (node && !Is(*node, KavonEntityFlags::Player)) node = node->Parent();
  return node;
}

// For a warrior standing directly in a clearing, the walk ends at its parent. For a card in a
// hand, it runs past the top of the tree and returns nullptr.
const EntityComponent* PlaceOnMap(const EntityComponent* entity) {
  while (entity && !Is(*entity, KavonEntityFlags::BoardNode)) entity = entity->Parent();
  return entity;
}

}  // namespace client::match
