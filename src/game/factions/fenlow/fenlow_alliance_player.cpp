/*
 * Ties the faction together: it registers its abilities and undo handlers, builds its areas and
 * tracks, and answers what the player can do at the moment. Most of these answers are derived from
 * where the pieces are rather than from separate counters, so moving a piece is enough to change
 * costs, points, extra draws and the room for supporters. The abilities use the queries here for
 * both their costs and their targets. The turn, the setup and the consequences of a lost base are
 * handed to actions of their own.
 */
#include "game/factions/fenlow/fenlow_alliance_player.h"

#include <algorithm>
#include <array>
#include <span>

#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/seats.h"
#include "game/factions/equipment.h"
#include "game/factions/fenlow/base_destroyed.h"
#include "game/factions/fenlow/daylight_abilities.h"
#include "game/factions/fenlow/evening_operations.h"
#include "game/factions/fenlow/fenlow_turn.h"
#include "game/factions/fenlow/uprising.h"
#include "game/factions/pieces.h"
#include "game/factions/tracks.h"
#include "game/match_utility.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/undo_actions.h"
#include "game/setup/player_init_data.h"

namespace game {
namespace {

namespace Alliance = IAlliancePlayerPropertiesUtils;
using AbilityIDs = std::span<const AbilityID>;

// The cost of sympathy when the track has no next space to read it from.
constexpr int costBeyondTheTrack = 3;

// The order matters: lessons use the first three entries, so the dominance ability has to stay
// last. A new ability that lessons should offer must go before it, and the count below must grow
// with it.
constexpr std::array daylightAbilities = {abilities::MobilizeAbility, abilities::TrainAbility, abilities::CraftAbility,
                                          abilities::ClaimDominanceAbility};
// No lesson offers to claim dominance.
constexpr AbilityIDs daylightAbilitiesOfLessons = AbilityIDs(daylightAbilities).first(3);
constexpr std::array eveningAbilities = {abilities::FenlowAllianceMoveAbility, abilities::BattleAbility,
                                         abilities::FenlowAllianceRecruitAbility, abilities::OrganizeAbility};

auto isOneOf(AbilityIDs ids) {
  // The span is copied into the lambda, but not the IDs it points to. That works because the
  // arrays above exist for the whole run of the program; a temporary list would leave the span
  // dangling.
  return [ids](const AbilityDefinition& ability) { return std::ranges::count(ids, ability.GetAbilityID()) > 0; };
}

std::vector<AbilityDefinition*> usableAbilities(const KavonPlayerEntity& player, AbilityIDs ids, Context context) {
  return MatchUtility::SelectAbilities(&player, [&](AbilityDefinition& ability) {
    // The checks run from left to right and stop at the first failure, so costs are only asked of
    // listed abilities, and targets are only built for those that can be paid for.
    return isOneOf(ids)(ability) && ability.Cost(context)->CanBePaid(context) && !ability.Targets(context).empty();
  });
}

}  // namespace

void RegisterFenlowAlliance() {
  Seats::Add<FenlowAlliancePlayer>("FenlowAlliancePlayer", {Factions::FenlowAlliance});
  RegisterAbility<MobilizeAbility>(abilities::MobilizeAbility);
  RegisterAbility<TrainAbility>(abilities::TrainAbility);
  RegisterAbility<OrganizeAbility>(abilities::OrganizeAbility);
  RegisterAbility<FenlowAllianceMoveAbility>(abilities::FenlowAllianceMoveAbility);
  RegisterAbility<FenlowAllianceRecruitAbility>(abilities::FenlowAllianceRecruitAbility);
  // Undo nodes carry only an ID, such as the one that FenlowBaseDestroyed sets, and these entries
  // connect it to a function. An ID without an entry here would have no handler from this faction.
  KavonUndoActions::Add(ActionUndoIDs::FenlowRevoltUndo, FenlowUndoRevolt);
  KavonUndoActions::Add(ActionUndoIDs::FenlowSpreadSympathy, FenlowUndoSpreadSympathy);
  KavonUndoActions::Add(ActionUndoIDs::FenlowBaseDestroyed, UndoFenlowBaseDestroyed);
}

void FenlowAlliancePlayer::Initialize() {
  supporters = CreateArea(*this, EntityNames::Supporters);
  officerPile = CreateArea(*this, EntityNames::OfficerPile);
  trainDiscard = CreateArea(*this, EntityNames::TrainDiscard);
  // Entries at the same position belong together, one for each token. The fourth token costs 2
  // supporters and scores 1 point, the fifth costs 2 and scores 2.
  SetTrack(*tokensArea, {.cost = {1, 1, 1, 2, 2, 2, 3, 3, 3, 3}, .victoryPoints = {0, 1, 1, 1, 2, 2, 3, 4, 4, 4}});
  SetTrack(*buildingsArea, {.drawRate = {1, 1, 1}});
  Alliance::CommonAllianceInitialize(*this);

  // The front is read again on each pass, because the previous warrior has left the supply. If a
  // scenario asks for more officers than there are warriors, the loop ends with an empty supply.
  for (int made = 0; made < tpMatchInitData->startingOfficers && !warriorArea->Children().empty(); ++made) {
    warriorArea->Children().front()->MoveTo(*officerPile);
  }
  // Collected for both phases into a single attribute, which is replaced as a whole.
  std::vector<EntityID> possible = GetPossibleDaylightActions();
  std::ranges::copy(GetPossibleEveningActions(), std::back_inserter(possible));
  SetAttribute(KavonAttributes::PossibleAvailableSelections, std::move(possible));
}

// ---- Supporters

std::vector<Entity*> FenlowAlliancePlayer::SupportersFor(Suits suit) const {
  std::vector<Entity*> matching = CardsThatFit(*supporters, suit);
  // Puts cards of exactly this suit before birds and otherwise keeps their order. A bird followed
  // by a matching card becomes the matching card followed by the bird, so whoever spends from the
  // front keeps the birds for as long as possible.
  std::ranges::stable_partition(matching, [&](const Entity* card) { return Suit(*card) == suit; });
  return matching;
}

bool FenlowAlliancePlayer::HasRoomForSupporter() const {
  // A single base lifts the limit entirely. Without one, the pile is full as soon as it reaches
  // the maximum.
  return BasesOnMap() > 0 || std::ssize(supporters->Children()) < MaxSupportersWithoutBase;
}

ActionPtr FenlowAlliancePlayer::HintAtFullSupporters() {
  // Compares for equality, so the hint comes when the pile is exactly full. In other cases the
  // caller receives an action that does nothing, and can yield the result without a check.
  if (BasesOnMap() > 0 || std::ssize(supporters->Children()) != MaxSupportersWithoutBase) {
    return Make<NoopAction>(match);
  }
  return FirstTimeHint(FirstTimeHints::FiveSupporters, *this);
}

std::vector<Suits> FenlowAlliancePlayer::SuitsToSpend(const Entity& clearing, int cost) const {
  // Starts with the clearing's own suit in each place, which is also the answer when the player
  // can't pay. At a cost of 2 with one matching card and one bird, the result is the clearing's
  // suit and then bird.
  std::vector<Suits> suits(cost, Suit(clearing));
  const std::vector<Entity*> matching = SupportersFor(Suit(clearing));
  if (std::ssize(matching) < cost) return suits;
  for (int at = 0; at < cost; ++at) suits[at] = Suit(*matching[at]);
  return suits;
}

Entity& FenlowAlliancePlayer::OutrageCardDestination(Entity& forCard) {
  return HasRoomForSupporter() ? *supporters : match.playmat->GetDiscardFor(forCard);
}

ActionPtr FenlowAlliancePlayer::OutrageNoCardAction() {
  // The destination is settled through a callback, because the discard pile depends on the card.
  // The lambda holds a pointer to this player, who must outlive the action.
  return Make<Draw>(*this, [this](Entity& card) { return &OutrageCardDestination(card); });
}

// ---- Bases and sympathy

int FenlowAlliancePlayer::BasesOnMap() const { return Track(*buildingsArea).Uncovered(); }

bool FenlowAlliancePlayer::HasBaseForSuitAvailable(Suits suit) const {
  // Looks at the bases that are still in the player's own area. Once the base of a suit is on the
  // board, the answer for that suit is false.
  return std::ranges::any_of(buildingsArea->Children(), [&](const Entity* base) { return Suit(*base) == suit; });
}

int FenlowAlliancePlayer::CostOfSpreadingSympathy(const Entity& nodeToSpreadTo) {
  const int printed = Track(*tokensArea).Next({.cost = costBeyondTheTrack}).cost;
  // Martial law adds one card to either price: 2 becomes 3, and the price beyond the track becomes
  // 4.
  return Alliance::IsUnderMartialLaw(*this, nodeToSpreadTo) ? printed + 1 : printed;
}

int FenlowAlliancePlayer::GetVPForSpreadingSympathy() const { return Track(*tokensArea).Next().victoryPoints; }

// ---- What the player can choose from

std::vector<KavonBoardNode*> FenlowAlliancePlayer::GetAvailableNodesForRevolt() const {
  std::vector<KavonBoardNode*> clearings;
  std::ranges::copy_if(match.playmat->board->nodes, std::back_inserter(clearings), [&](const KavonBoardNode* node) {
    // A revolt needs sympathy in the clearing, an unbuilt base of its suit and enough supporters,
    // where birds count as well. The supporters are checked last, because that builds a new list.
    return node->HasSympathy() && HasBaseForSuitAvailable(Suit(*node)) &&
           std::ssize(SupportersFor(Suit(*node))) >= RevoltCost;
  });
  return clearings;
}

std::vector<KavonBoardNode*> FenlowAlliancePlayer::GetSympathyCandidates() {
  std::vector<KavonBoardNode*> candidates;
  const auto consider = [&](const std::vector<KavonBoardNode*>& nodes) {
    for (KavonBoardNode* node : nodes) {
      const bool isOpen = node->IsClearing() && !node->HasSympathy() && node->CanPlacePiece(*this);
      // A clearing next to two tokens is considered twice, so it is added only if it isn't in the
      // list yet.
      if (isOpen && !std::ranges::count(candidates, node)) candidates.push_back(node);
    }
  };
  const std::vector<Entity*> placed = GetActiveTokens(TokenTypes::Sympathy);
  // Without any token on the board, sympathy can start anywhere that is open. Otherwise it spreads
  // only to the neighbors of existing tokens.
  if (placed.empty()) consider(match.playmat->board->nodes);
  for (const Entity* token : placed) consider(GetConnectedNeighborsFrom(ClearingOf(*token)));
  return candidates;
}

std::vector<Entity*> FenlowAlliancePlayer::GetCardsForTraining() {
  const std::vector<Entity*> bases = GetActiveBuildings(BuildingTypes::Base);
  std::vector<Entity*> cards = hand->Children();
  // A card stays if it fits the clearing of at least one base. Without bases, none_of is true for
  // each card, and the list ends up empty.
  std::erase_if(cards, [&](const Entity* card) {
    return std::ranges::none_of(bases,
                                [&](const Entity* base) { return FitsSuit(Suit(*card), Suit(*base->Parent())); });
  });
  return cards;
}

std::vector<Entity*> FenlowAlliancePlayer::GetWarriorsForOrganizing() const {
  std::vector<Entity*> warriors;
  for (const KavonBoardNode* node : match.playmat->board->nodes) {
    // Organizing replaces a warrior with a token, so clearings that already have sympathy are
    // passed over, as are those with a keep.
    if (node->HasSympathy() || node->HasKeep()) continue;
    std::ranges::copy_if(node->Children(), std::back_inserter(warriors), [&](const Entity* piece) {
      return PieceType(*piece) == PieceTypes::Warrior && Faction(*piece) == faction;
    });
  }
  return warriors;
}

std::vector<AbilityDefinition*> FenlowAlliancePlayer::GetDaylightActions(const Context& context) {
  return usableAbilities(*this, daylightAbilities, context);
}

std::vector<AbilityDefinition*> FenlowAlliancePlayer::GetEveningActions(const Context& context) {
  std::vector<AbilityDefinition*> offered;
  if (GetAttributeValue(KavonAttributes::RemainingActions, 0) > 0) {
    offered = usableAbilities(*this, eveningAbilities, context);
  }
  // This happens even if no operations are left. Otherwise the player couldn't take back the last
  // one.
  match.playmat->undo->AddUndoToSelection(offered, this);
  return offered;
}

std::vector<EntityID> FenlowAlliancePlayer::GetPossibleDaylightActions() const {
  return PossibleSelections(*this, isOneOf(daylightAbilities), isOneOf(daylightAbilitiesOfLessons));
}

std::vector<EntityID> FenlowAlliancePlayer::GetPossibleEveningActions() const {
  return PossibleSelections(*this, isOneOf(eveningAbilities), isOneOf(eveningAbilities));
}

// ---- As a seat

std::shared_ptr<PlayerSetupAction> FenlowAlliancePlayer::GetSetupActions() { return Make<FenlowAllianceSetup>(*this); }
ActionPtr FenlowAlliancePlayer::GetBirdsongActions() { return Make<FenlowAllianceBirdsongAction>(*this); }
ActionPtr FenlowAlliancePlayer::GetDaylightActions() { return Make<FenlowAllianceDaylightAction>(*this); }
ActionPtr FenlowAlliancePlayer::GetEveningActions() { return Make<FenlowAllianceEveningAction>(*this); }
bool FenlowAlliancePlayer::AtEndOfTurn() { return CurrentTurnLocation() == FenlowCheckpoints::TurnDone; }

OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>> FenlowAlliancePlayer::GetMoveTargetHighlights(
    const std::vector<KavonBoardNode*>&, int) {
  // These three overrides return nothing, so this faction adds no highlights of its own to the
  // targets of a move.
  return {};
}
ReadOnlyAttributes FenlowAlliancePlayer::GetMoveTargetHighlight(KavonBoardNode&, int) { return {}; }
HintTargetMap FenlowAlliancePlayer::GetMoveTargetHighlightsOld(const std::vector<KavonBoardNode*>&, int) { return {}; }

Steps<ActionPtr> FenlowAlliancePlayer::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  return Alliance::GetDamageActions(this, damageAmt, source, nodeWhereBattleWas, /*interactive=*/true);
}

Entity& FenlowAlliancePlayer::GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) {
  return Alliance::GetRemoveDestination(*this, piece, causePlayer);
}

ActionPtr FenlowAlliancePlayer::Outrage(KavonPlayerEntity& cause, KavonBoardNode& node, bool isResume) {
  return Alliance::Outrage(*this, cause, node, isResume);
}

Steps<ActionPtr> FenlowAlliancePlayer::BaseDestroyed(Entity* base, UndoNode* parentUndoNode) {
  // The base is dereferenced without a check, so it must not be null. The undo node may be.
  co_yield Make<FenlowBaseDestroyed>(*this, *base, parentUndoNode);
}

int FenlowAlliancePlayer::AdditionalDraws() { return Track(*buildingsArea).UncoveredDraws(); }

std::vector<Entity*> FenlowAlliancePlayer::GetCraftingLocations() {
  // Some scenarios craft with warriors on the board instead of sympathy tokens.
  if (tpMatchInitData->useWarriorsToCraft) return GetActivePieces(PieceTypes::Warrior, faction);
  return GetActiveTokens(TokenTypes::Sympathy);
}

KavonPlayArea* FenlowAlliancePlayer::SupplyForBuildingType(BuildingTypes type) {
  return Alliance::SupplyForBuildingType(*this, type);
}

bool FenlowAlliancePlayer::GoodBuildingForZone(KavonBoardNode& zone, Entity& building) {
  // A base may only stand in a clearing of its own suit.
  return Suit(zone) == Suit(building);
}

}  // namespace game
