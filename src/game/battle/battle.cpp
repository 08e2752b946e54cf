#include "game/battle/battle.h"

#include <algorithm>

#include "engine/actions/decorators.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "game/battle/ambush.h"
#include "game/battle/hits.h"
#include "game/battle/interrupt_cards.h"
#include "game/battle/participants.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/content/archetype_ids.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/wendrik_ability.h"
#include "game/records/playmat_records.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/remove_pieces_util.h"
#include "game/setup/faction_utils.h"
#include "runtime/log.h"

namespace game {
namespace {

// Returns whether the player fights with a pawn, as a wanderer or its automated counterpart does.
bool hasPawn(const KavonPlayerEntity& player) { return FactionUtils::KindOf(player.faction) == Factions::Wendrik; }

bool hasPiece(const Entity& clearing, Factions faction, std::initializer_list<PieceTypes> types) {
  return std::ranges::any_of(clearing.Children(), [&](const Entity* piece) {
    return Faction(*piece) == faction && std::ranges::count(types, PieceType(*piece)) > 0;
  });
}

// An automated opponent may have a trait that costs its enemy a point for each building and token that the enemy loses.
// The points are taken piece by piece. This class announces the sum when the battle is over.
class WarTax {
 public:
  WarTax(KavonPlayerEntity& attacker, KavonPlayerEntity& defender) {
    const bool attackerTaxes = FactionUtils::KindOf(attacker.faction) == Factions::SkerraDynasties;
    if (!(attackerTaxes ? attacker : defender).HasTickwellTrait(archetypes::ElectricSkerraPointToll)) return;
    taxed = attackerTaxes ? &defender : &attacker;
    piecesBefore = taxablePieces();
    paidBefore = RemovePiecesUtil::WarTaxPaid(*taxed);
  }

  // Returns the action that announces how many points the player `taxed` has lost because of the trait. Returns nullptr
  // if `taxed` hasn't lost any.
  ActionPtr Summary() const {
    // The automated opponent's trait only takes points for pieces that this opponent removes. If another player has
    // instigated the battle, all pieces count as removed by the instigator, so no points are taken.
    if (!taxed || RemovePiecesUtil::WarTaxPaid(*taxed) == paidBefore) return nullptr;
    return RemovePiecesUtil::TellWarTax(*taxed, piecesBefore - taxablePieces(), paidBefore);
  }

 private:
  int taxablePieces() const {
    return static_cast<int>(taxed->GetActivePieces(PieceTypes::Building, taxed->faction).size() +
                            taxed->GetActivePieces(PieceTypes::Token, taxed->faction).size());
  }

  KavonPlayerEntity* taxed = nullptr;
  int piecesBefore = 0, paidBefore = 0;
};

}  // namespace

Steps<ActionPtr> Battle::execute() {
  // Makes all earlier steps final before the battle begins. Otherwise, a question that the battle leads to would offer
  // to undo them.
  co_yield ClearUndoStack(match);
  if (at(ServerPhases::None)) {
    co_yield Each(declare(&context->Target()));
    if (at(ServerPhases::None)) co_return;
  }
  const auto battle = match.GetCombatDetails();
  attacker = battle->GetAttacker(match);
  defender = battle->GetDefender(match);
  clearing = &dynamic_cast<KavonBoardNode&>(battle->GetBattleNode(match));
  const std::shared_ptr<PerformBattle> damage = resolution();
  const WarTax warTax(*attacker, *defender);

  // If the battle had already been opened when the match was left, its scene has to be shown again.
  if (battle->serverPhase > ServerPhases::PayBattleCosts || isFought) co_yield Each(showStart(/*setPhase=*/false));
  if (isFought) {
    co_yield Each(aftermath(nullptr));
    co_return;
  }
  if (at(ServerPhases::ChooseAllies)) co_yield Make<WendrikChooseAlliedAttacker>(match);
  if (at(ServerPhases::PayBattleCosts)) {
    if (payBattleCost) {
      const ActionPtr cost = attacker->BattleCosts();
      co_yield cost;
      if (!cost->succeeded) {
        co_yield ForgetBattle(match);
        co_return;
      }
      battle->isPaid = true;  // saved with the payment, so that a resumed match continues the battle
    }
    co_yield Each(open());
  }
  // A resumed match also comes here if it was left while the defender chose what the marksman hits.
  if (at(ServerPhases::OfferAmbush) && battle->phase == DisplayPhases::Started) {
    if (attacker->HasTickwellTrait(archetypes::WendbotSharpshot)) co_yield Each(conductMarksman());
    co_yield SetBattlePhase(match, {.display = DisplayPhases::AmbushSelection});
  }
  if (battle->serverPhase < ServerPhases::EnlistWarden) co_yield Make<ChooseAmbushCards>(damage, match);
  if (battle->serverPhase < ServerPhases::DiceRoll) {
    co_yield Each(enlistWarden());
  }
  if (at(ServerPhases::DiceRoll) && !canRollDice()) {
    co_yield GeneralAchievementEvent(defender->accountID, {"sneak_attack"}, match);
  } else {
    co_yield Each(fight(damage));
  }
  co_yield Each(aftermath(warTax.Summary()));
}

std::shared_ptr<PerformBattle> Battle::resolution() const {
  KavonPlayerEntity* instigator = match.GetCombatDetails()->GetInstigator(match);
  const std::shared_ptr<PerformBattle> instigated = instigator ? instigator->InstigatedResolution() : nullptr;
  return instigated ? instigated : Make<PerformBattle>(match);
}

// ---- Before the dice

Steps<ActionPtr> Battle::declare(Entity* piece) {
  attacker = attackerOverride ? attackerOverride : match.CurrentPlayer();
  clearing = dynamic_cast<KavonBoardNode*>(piece->Parent());
  if (!clearing) {
    const auto shown = [](const Entity* entity) { return entity ? entity->ToString() : std::string(); };
    LogError("Player {0} with account ID {1} tried to attack {2}'s {3}, whose parent {4} was not a board node!",
             shown(attacker), match.activeAccountID.ToString(), shown(piece->owningPlayer), shown(piece),
             shown(piece->Parent()));
    co_yield ForgetBattle(match);
    co_return;
  }

  auto battle = Make<CombatInfo>();
  battle->attacker = attacker->accountID;
  battle->defender = piece->owningPlayer->accountID;
  if (combatInstigator) battle->combatInstigator = combatInstigator->accountID;
  battle->pieceAttacked = piece->entityID;
  battle->nodeToBattleIn = clearing->entityID;
  battle->isPaid = !payBattleCost;
  battle->serverPhase = ServerPhases::ChooseAllies;
  co_yield match.SetCombatDetails(battle, false);

  if (!reportLog) co_return;
  KavonGameLog line("Log.initiate.battle");
  line.WithFaction(*attacker).WithFaction2(*piece->owningPlayer).WithSuit(*clearing).WithZoom(*clearing);
  co_yield AddGameLog(std::move(line), match);
}

Steps<ActionPtr> Battle::open() {
  if (attacker->HasMercenaries(defender->faction) &&
      hasPiece(*clearing, Factions::EbblingCompany, {PieceTypes::Warrior})) {
    match.GetCombatDetails()->alliedAttacker = match.GetPlayerForFaction(Factions::EbblingCompany)->accountID;
  }
  noteCombatants();
  co_yield SetPreRollInfo(match);
  co_yield Each(showStart(/*setPhase=*/true));
  co_yield FireEvent("BattleStarted", match);
  co_yield FireEvent("PreBattleOnBattleScene", match);
}

// Records all pieces in the clearing and the undamaged items of both sides, so that a client that joins the battle
// later can show all losses.
void Battle::noteCombatants() const {
  Pieces all = clearing->Children();
  for (KavonPlayerEntity* player : {attacker, defender}) {
    std::ranges::copy_if(player->Descendents(), std::back_inserter(all),
                         [](const Entity* item) { return ItemType(*item) != ItemTypes::Invalid && !IsDamaged(*item); });
  }
  match.GetCombatDetails()->combatants = IDsOf(all);
}

Steps<ActionPtr> Battle::showStart(bool setPhase) {
  const SequenceHelper sequence(SequenceNames::BattleStarted, match);
  co_yield sequence.Start();
  co_yield MoveCameraTo(*clearing, {.suppressForPlayer = attacker});
  co_yield PlayFXAt(FXNames::BattleClearing, *clearing);
  if (setPhase) {
    co_yield SetBattlePhase(match, {.display = DisplayPhases::Started, .server = ServerPhases::OfferAmbush});
  }
  co_yield sequence.Stop();
}

Steps<ActionPtr> Battle::conductMarksman() {
  const SequenceHelper sequence(SequenceNames::WendbotMarksmanHit, match);
  co_yield sequence.Start();
  co_yield Each(defender->GetDamageActions(1, attacker, clearing));
  const auto battle = match.GetCombatDetails();
  // The hit may have removed the attacked piece, so record one that is left. Without it, a resumed match would take the
  // battle for finished.
  if (const Entity* survivor = PieceThatStandsFor(*defender, *clearing)) battle->pieceAttacked = survivor->entityID;
  if (const int left = defender->BattleWarriorCount(*clearing, attacker->faction); left < battle->maxDefenderHits) {
    battle->maxDefenderHits = left;
    co_yield WriteBattle(match);
  }
  co_yield PlayBattleFXAt(FXNames::AmbushDamage, *defender, 1);
  co_yield sequence.Stop();
  co_yield AddGameLog(KavonGameLog("log.trait.marksmen"), match);
}

Steps<ActionPtr> Battle::enlistWarden() {
  ActionPtr offer;
  for (const Entity* piece : clearing->Children()) {
    auto* owner = PieceType(*piece) == PieceTypes::Pawn ? match.GetPlayerForFaction(Faction(*piece)) : nullptr;
    if (!offer && owner && owner != attacker && owner != defender) offer = owner->OfferProtection(*defender);
  }
  if (offer) co_yield offer;
  co_yield SetBattlePhase(match, {.server = ServerPhases::DiceRoll});
}

// Returns whether both sides still have a piece to fight with. An ambush or a marksman may have removed the last one. A
// pawn is never removed.
bool Battle::canRollDice() const {
  const bool attackerStands = hasPawn(*attacker) || attacker->BattleWarriorCount(*clearing, defender->faction) > 0;
  const bool defenderStands =
      hasPawn(*defender) ||
      hasPiece(*clearing, defender->faction, {PieceTypes::Warrior, PieceTypes::Building, PieceTypes::Token});
  return attackerStands && defenderStands;
}

// ---- The fight

Steps<ActionPtr> Battle::fight(std::shared_ptr<PerformBattle> damage) {
  if (at(ServerPhases::DiceRoll)) {
    co_yield Each(roll());
  }
  co_yield Each(offerInterrupts());

  const SequenceHelper extraHits(SequenceNames::BattleExtraHits, match);
  co_yield extraHits.Start();
  co_yield extraHits.Stop();
  co_yield damage;
  co_yield FireEvent("MidBallOfViolenceScene", match);
}

Steps<ActionPtr> Battle::roll() {
  co_yield FireEvent("PreBattleDiceRoll", match);
  const SequenceHelper sequence(SequenceNames::BattleFight, match);
  co_yield sequence.Start();
  co_yield SetBattlePhase(match, {.display = DisplayPhases::Fight});
  const auto dice = Make<DiceRoll>(match);
  co_yield dice;
  co_yield sequence.Stop();

  using enum FirstTimeHints;
  if (dice->swappingDiceFavoringAttacker && attacker->faction != Factions::FenlowAlliance) {
    co_yield FirstTimeHint(FirstDieSwap, *attacker);
  }
  if (dice->wasAttackerCappedRoll && !FactionUtils::IsWanderer(attacker->faction)) {
    co_yield FirstTimeHint(FirstRollCappedByWarriors, *attacker);
  }
  if (dice->wasDefenderCappedRoll && !FactionUtils::IsWanderer(defender->faction)) {
    co_yield FirstTimeHint(FirstRollCappedByWarriors, *defender);
  }
  if (match.GetCombatDetails()->defenselessHit > 0) {
    co_yield FactionUtils::IsWanderer(defender->faction) ? FirstTimeHint(WendrikDefenseless, *defender)
                                                         : FirstTimeHint(FirstDefenselessEnemy, *attacker);
  }
  co_yield SetBattlePhase(match, {.display = DisplayPhases::InterruptsSelection});
}

Steps<ActionPtr> Battle::offerInterrupts() {
  using Options = ChooseInterruptCards::Options;
  if (at(ServerPhases::AttackerInterrupts)) {
    // If another player made the attacker fight, the attacker doesn't hold the shared device yet.
    const auto window = Make<ChooseInterruptCards>(*attacker, CardTrait::AttackInterrupt,
                                                   Options{.setPassAndPlayPlayer = attacker != match.CurrentPlayer()});
    if (window->HasCards()) co_yield window;
    co_yield SetBattlePhase(match, {.server = ServerPhases::DefenderInterrupts});
  }
  if (at(ServerPhases::DefenderInterrupts)) {
    const auto window =
        Make<ChooseInterruptCards>(*defender, CardTrait::DefenderInterrupt, Options{.setPassAndPlayPlayer = true});
    if (window->HasCards()) {
      defender->NotifyPlayerOfTheirTurn();
      co_yield FireEvent("PreDefenderInterrupt", match);
      co_yield window;
      attacker->NotifyPlayerOfTheirTurn();
    }
    co_yield FireEvent("PostTricks", match);
    co_yield SetBattlePhase(match,
                            {.display = DisplayPhases::DamageAllocation, .server = ServerPhases::AttackerDamage});
  }
}

Steps<ActionPtr> Battle::aftermath(ActionPtr warTax) {
  co_yield AsSequence(FireEvent("PostBallOfViolenceScene", match), SequenceNames::BattleAftermath);
  const SequenceHelper resolved(SequenceNames::BattleResolved, match);
  co_yield resolved.Start();
  if (warTax) co_yield warTax;
  co_yield ForgetBattle(match);
  co_yield resolved.Stop();
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
  co_yield FireEvent("PostBattle", match);
}

}  // namespace game
