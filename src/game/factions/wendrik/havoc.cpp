/*
 * Makes a chosen attacker and defender fight in a wanderer's clearing, or burns the pieces in that
 * clearing. For a battle, InstigateAbility::Action() picks both sides, sets MidInstigateBattle on
 * the wanderer while they fight, and then runs Resume() to hand the turn back. For a fire,
 * ScorchedEarthAbility::Action() notes the torch, the victims and their factions' relationships on
 * an undo entry before it removes anything, and Undo() restores them from there. If other players
 * are affected in a way that can't be taken back, the undo stack is cleared instead.
 */
#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/pickers/entity_pickers.h"
#include "foundation/util/sequences.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/battle/battle.h"
#include "game/battle/battle_sides.h"
#include "game/battle/hits.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/cards/exhaust.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_damage.h"
#include "game/factions/wendrik/specials.h"
#include "game/factions/wendrik/wendrik_achievements.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/undo_actions.h"

// The special abilities of two of the wanderer's characters, the agitator and the firebrand.
namespace game {
namespace {

constexpr int scorchedForAchievement = 10;

// Resolves a battle that a wanderer has instigated. All hits count as dealt by its pawn, not by the two sides.
class InstigateResolveBattle : public PerformBattle {
 public:
  // The wanderer must have a pawn on the board, because it is dereferenced here. It is kept by
  // reference, so it has to outlive this action.
  explicit InstigateResolveBattle(WendrikPlayer& instigator)
      : PerformBattle(instigator.match), pawn(*instigator.Wendrik()) {}

  Steps<ActionPtr> RunAttackDamage(int hits) override { return deal(hits, BattleSides::Of(match).attacker); }
  Steps<ActionPtr> RunDefenderDamage(int hits) override { return deal(hits, BattleSides::Of(match).defender); }

 private:
  // `side` is the player who takes the hits. The pawn is passed as their source, and its clearing,
  // read when the hits are dealt, as their place.
  Steps<ActionPtr> deal(int hits, KavonPlayerEntity& side) { return side.GetDamageActions(hits, &pawn, pawn.Parent()); }

  Entity& pawn;
};

// Returns the warriors, buildings and tokens whose faction has a player outside the firebrand's
// coalition. Two enemy warriors, an enemy building and a pawn give three pieces, since pawns are
// handled separately. The list is a copy, so filtering it leaves the clearing as it is.
Pieces piecesThatBurn(const Entity& clearing, const WendrikPlayer& firebrand) {
  Pieces pieces = clearing.Children();
  std::erase_if(pieces, [&](const Entity* piece) {
    const PieceTypes type = PieceType(*piece);
    // Null if no player has this faction. The test for null below must stay ahead of
    // InCoalitionWith(), which needs a real player.
    const KavonPlayerEntity* owner = firebrand.match.GetPlayerForFaction(Faction(*piece));
    return (type != PieceTypes::Warrior && type != PieceTypes::Building && type != PieceTypes::Token) || !owner ||
           firebrand.InCoalitionWith(*owner);
  });
  return pieces;
}

}  // namespace

// ---- Instigate

std::shared_ptr<PerformBattle> WendrikPlayer::InstigatedResolution() { return Make<InstigateResolveBattle>(*this); }

// Merely checks that there is a torch. Action() exhausts it once the defender is chosen, so
// backing out of that choice costs nothing.
CostPtr InstigateAbility::Cost(const Context&) {
  return ItemExistsToExhaust(ItemTypes::Torch, match)->Then(OtherCombatantsInWendrikPawnLocation(match));
}

TargetInformations InstigateAbility::Targets(Context&) {
  Pieces attackers = place().Children();
  // Keeps warriors and pawns whose owner has someone to fight here, so the choice of a defender in
  // Action() has at least one option. The owner is tested before OwnerOf() is called.
  std::erase_if(attackers, [&](const Entity* piece) {
    const bool fights = PieceType(*piece) == PieceTypes::Warrior || PieceType(*piece) == PieceTypes::Pawn;
    return !fights || !piece->owningPlayer || OwnerOf(*piece).GetBattleTargetsInClearing(place()).empty();
  });
  return BuildEntityListTI(attackers, "kavon.varne.abilities.WendrikAbilities.InstigateAbility.SelectAttacker");
}

Steps<ActionPtr> InstigateAbility::Action(Context context) {
  const Entity* attackingPiece = GetAbilityEntityTarget(context);
  if (!attackingPiece) co_return;
  WendrikPlayer& player = wanderer();
  KavonPlayerEntity& attacker = OwnerOf(*attackingPiece);

  // The options are what the attacker's owner could fight, but it is the wanderer who chooses
  // among them.
  const auto pick = Make<SelectedFrom>(attacker.GetBattleTargetsInClearing(place()), match);
  pick->Ask(player, WendrikPrompts::Defender);
  pick->forced = false;
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Cancel}});
  pick->Has(KavonAttributes::Faction, attacker.faction);
  co_yield pick;
  if (!pick->succeeded) co_return;
  Entity* defendingPiece = pick->targets.front();

  co_yield SetChosenAbility();
  co_yield Make<ExhaustItem>(ItemTypes::Torch, match);
  KavonGameLog line("log.wendrik.tressik.ability");
  line.WithFaction(attacker).WithFaction2(*defendingPiece).WithSuit(place()).WithZoom(place());
  co_yield AddGameLog(std::move(line), match);
  // Set before the battle starts, so that the state is on record while it is being fought.
  // Resume() resets it.
  co_yield ChangeAttribute(player, KavonAttributes::MidInstigateBattle, true);
  // The exhausted torch is the price, so the battle itself isn't paid for. The override makes the
  // owner of the chosen piece the attacker, while the wanderer is entered separately as the
  // instigator.
  const auto battle = Make<Battle>(match, /*payBattleCost=*/false, /*reportLog=*/true);
  battle->attackerOverride = &attacker;
  battle->combatInstigator = &player;
  co_yield Targeting(battle, *defendingPiece);
  co_yield Each(Resume());
  co_yield ClearChosenAbility();
}

// Gives the turn back to the wanderer after the battle, also if the match was left and resumed during it.
Steps<ActionPtr> InstigateAbility::Resume() {
  co_yield ChangeAttribute(wanderer(), KavonAttributes::MidInstigateBattle, false);
  co_yield match.PassToPlayerAction(wanderer());
}

std::shared_ptr<AIChoice> InstigateAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, 0, &IWendrikJudgement::InstigateRank);
}

// ---- Scorched earth

CostPtr ScorchedEarthAbility::Cost(const Context&) {
  // Null if the pawn isn't on a board node. The ability is then unavailable, and the later checks
  // aren't evaluated.
  const auto* node = dynamic_cast<KavonBoardNode*>(&place());
  return ItemExistsToExhaust(ItemTypes::Torch, match)
      ->Then(BoolCost(node && node->IsClearing() && !node->HasKeep(), match));
}

TargetInformations ScorchedEarthAbility::Targets(Context&) {
  return BuildEntityListTI(Pieces{&place()},
                           "kavon.varne.abilities.WendrikAbilities.ScorchedEarthAbility.SelectClearing");
}

Steps<ActionPtr> ScorchedEarthAbility::Action(Context context) {
  auto* clearing = GetAbilityEntityTarget<KavonBoardNode>(context);
  if (!clearing) co_return;
  WendrikPlayer& player = wanderer();
  // Both lists are taken while the clearing is untouched. `victims` is needed even after the
  // pieces are gone, for the undo entry, the log and the achievement.
  const Pieces victims = piecesThatBurn(*clearing, player);
  Pieces otherPawns = clearing->Children();
  std::erase_if(otherPawns, [&](const Entity* one) { return PieceType(*one) != PieceTypes::Pawn || one == &pawn(); });

  co_yield SetChosenAbility();
  const SequenceHelper kindling("ScorchedEarth", match);
  co_yield kindling.Start();
  co_yield MoveCameraTo(*clearing);
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  // `item` tells which torch was exhausted, so it can be read once this action has run, not
  // before.
  const auto torch = Make<ExhaustItem>(ItemTypes::Torch, match);
  co_yield torch;
  co_yield Make<Move>(*torch->item, *clearing, match);
  // Removes the faction of the torch. Otherwise the torch would count as the wanderer's piece on the board, and could
  // be attacked or aided.
  co_yield ChangeAttribute(*torch->item, KavonAttributes::Faction, Factions::Invalid);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, torch->item->entityID);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(victims));
  // Has to come before the removal, which makes the owners hostile and so changes the
  // relationships that are noted here.
  co_yield Each(noteRelationships(victims, &undo));
  co_yield kindling.Stop();
  co_yield AsSequence(player.RemoveThesePieces(victims, player, /*combatRemove=*/false, /*makeHostile=*/true, &undo),
                      "ScorchedEarthRemove");

  // True if another pawn is present, if removing pieces can't be undone for this player, or if at
  // least one trade post burned. With no other pawn, an undoable removal and no trade post it is
  // false, and the undo entry stays.
  const bool othersReact =
      !otherPawns.empty() || !AbilityTriggerUtils::RemoveAbilityCanUndo(player) ||
      std::ranges::count(victims, TokenTypes::TradePost, [](const Entity* piece) { return TokenType(*piece); });
  if (othersReact) co_yield ClearUndoStack(match);
  KavonGameLog line(victims.empty() ? "log.wendrik.scorched.earth.empty" : "log.wendrik.scorched.earth");
  line.WithFaction(player).WithSuit(*clearing).WithPieceList(victims).WithZoom(*clearing);
  // Once the stack has been cleared, the log line must not refer to the undo entry, so it gets
  // null.
  co_yield AddGameLog(std::move(line), match, othersReact ? nullptr : &undo);
  // Runs after the removal, because the lost pieces can change who rules the clearing.
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
  if (std::ssize(victims) >= scorchedForAchievement) {
    co_yield GeneralAchievementEvent(player.accountID, {WendrikAchievements::ScorchedEarth}, match);
  }

  // Everything else must be done before the other wanderers take their hits, because the game is saved while their
  // players choose.
  co_yield Each(ThreeHitsForWendriks(otherPawns, &player, /*isRevolt=*/false));
  co_yield ClearChosenAbility();
}

// Called when a match is resumed that was left during this ability. Does nothing, because only the hits that other
// wanderers take were left to do, and the caller, ReconnectActions(), has already settled them.
Steps<ActionPtr> ScorchedEarthAbility::Resume() { co_return; }

// Adds one child node per faction to the undo entry, with the faction and its present
// relationship. Three victims from two factions give two notes.
Steps<ActionPtr> ScorchedEarthAbility::noteRelationships(Pieces victims, UndoNode* undo) {
  WendrikPlayer& player = wanderer();
  for (const Entity* piece : DistinctBy(victims, [](const Entity* one) { return Faction(*one); })) {
    UndoNode& note = Create<UndoNode>(match, &player);
    co_yield note.Add(undo);
    co_yield note.ChangeAttribute(KavonAttributes::Faction, Faction(*piece));
    co_yield note.ChangeAttribute(KavonAttributes::RelationshipStatus,
                                  player.GetCurrentRelationshipZone(Faction(*piece)));
  }
}

Steps<ActionPtr> ScorchedEarthAbility::Undo(UndoNode* node, Context) {
  WendrikPlayer& player = wanderer();
  Entity& torch = *Noted(*node, KavonAttributes::ChosenEntity);
  // The clearing isn't stored but found through the torch that lies in it, so this must be read
  // before the torch goes back to the satchel.
  KavonBoardNode& clearing = ClearingOf(torch);
  co_yield Make<Unexhaust>(torch);
  co_yield ChangeAttribute(torch, KavonAttributes::Faction, player.faction);
  co_yield Make<Move>(torch, *player.satchel, match);
  co_yield MoveAll(Noted(*node, KavonAttributes::ChosenTargets), clearing);

  for (const Entity* note : Pieces(node->Children())) {
    // The entry can have child nodes other than those from noteRelationships(). They carry no
    // relationship and are left to UndoChildNodes() below.
    const std::optional<int> zone = note->GetAttributeValue(KavonAttributes::RelationshipStatus);
    if (!zone) continue;
    co_yield ChangeAttribute(*player.GetRelationshipToken(Faction(*note)), KavonAttributes::RelationshipStatus, zone);
  }
  co_yield Each(KavonUndoActions::UndoChildNodes(node));
}

std::shared_ptr<AIChoice> ScorchedEarthAbility::Evaluate(const KavonAIChoiceContext& context) {
  // Targets() offers just the pawn's own clearing, so the rank settles whether to burn, not where.
  return bestTarget(context, 0, &IWendrikJudgement::ScorchRank);
}

}  // namespace game
