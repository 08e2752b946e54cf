/*
 * Plays the bot's main phase as a fixed script of numbered stages, steered by the suit of the
 * order card: battle, recruit, build, move, battle again and perhaps one quick march. Stages that
 * choose write entity IDs to an attribute of the player, and later stages work that list off, so
 * progress is kept in the match and not in local variables. followOrder() runs the script from the
 * current turn location. execute() repeats it with a new order card as long as wantsToExpand()
 * agrees.
 */
#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "ai/automated/mechanical_ostrel.h"
#include "engine/actions/change_attribute.h"
#include "engine/actions/sequence.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/cards/order_cards.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/rules/presentation.h"
#include "game/turn/checkpoints.h"
#include "runtime/log.h"

namespace ai {
namespace {

namespace OstrelStage {
// The stages are turn locations. They have to lie between Daylight and DaylightDone, because
// execute() returns at once for a location outside that range and a resumed stage would be
// dropped.
constexpr int ChooseBattles = 320;
constexpr int Battle = 326;  // this stage also recruits and builds
constexpr int ChooseOrigins = 330;
constexpr int Move = 334;
constexpr int BattleAfterMoves = 335;
constexpr int ChooseBlitz = 336;
constexpr int Blitz = 338;
constexpr int Expand = 340;
}  // namespace OstrelStage

constexpr int garrison = 3;  // stays behind in a move, but not in a quick march
constexpr int buildingsThatEndExpansion = 6;

// The order in which the bot prefers the enemies in a clearing as targets.
Preference battleOrdering() {
  // Later measures only break ties: first the most pieces of the target's faction in the clearing,
  // then the most points for the target, then the lowest faction score.
  return ThenBy(Highest(MechanicalMindUtils::PiecesOfTargetPieceFactionInParentClearing),
                Highest(VPsOfTargetPiecePlayer), Lowest(FactionScore));
}

struct Levy {
  KavonBoardNode* clearing;
  // The number wanted, which may be more than the supply holds when its turn comes.
  int warriors;
};

// Returns where the bot recruits and how many warriors, in the order of recruiting. The supply may run out before the
// end of the list.
std::vector<Levy> planLevies(MechanicalOstrelPlayer& bot) {
  const bool isEscalated = OrderSuit(bot) == Suits::Bird;
  const VornbotDifficulty level = bot.GetDifficulty();
  Nodes clearings = ByPriority(ClearingsFor(OrderSuit(bot), bot.GetControlledNodes(/*includeMercenaries=*/true)));
  // The list is sorted by priority, so a bird card keeps the two clearings at its end: of 1, 4, 7
  // and 9, the bot recruits in 7 and then 9.
  if (isEscalated && clearings.size() > 2) clearings.erase(clearings.begin(), clearings.end() - 2);
  if (clearings.empty()) return {};

  // The warriors are dealt out in turn. If there are fewer warriors than clearings, the last clearings get none.
  const std::size_t warriors =
      std::min<std::size_t>(level == VornbotDifficulty::Easy ? 2 : 4, bot.warriorArea->Children().size());
  // The supply limits the number of deals, not the doubled amount. With three warriors left and
  // two clearings, the levies ask for 4 and 2, and recruit() places three in the first clearing
  // and stops.
  const int atOnce = isEscalated && bot.HasTickwellTrait(archetypes::MechanicalOstrelDoubleMuster) ? 2 : 1;
  std::vector<Levy> levies;
  for (std::size_t dealt = 0; dealt < warriors; ++dealt) {
    // The first round adds one levy per clearing, and later rounds raise those. Four warriors over
    // three clearings become 2, 1 and 1.
    if (dealt < clearings.size()) levies.push_back({clearings[dealt], 0});
    levies[dealt % clearings.size()].warriors += atOnce;
  }
  const bool isHard = level == VornbotDifficulty::Challenging || level == VornbotDifficulty::Nightmare;
  // The extra pair is a levy of its own at the end, so it gets only what the others leave. With a
  // supply of five and two clearings, each gets two and the first clearing gets the last warrior.
  if (isHard && !isEscalated && warriors > 0) levies.push_back({clearings.front(), 2});
  return levies;
}

}  // namespace

// ---- The order

Steps<ActionPtr> MechanicalOstrelDaylightAction::execute() {
  const int location = player.CurrentTurnLocation();
  if (location < Checkpoints::Daylight || location >= Checkpoints::DaylightDone) co_return;
  // A location past Daylight means that the phase is being resumed. workOff() strikes a target off
  // before the attack, so an interrupted battle isn't repeated, and the reactions that Attack()
  // yields after it have to be caught up on here.
  if (location > Checkpoints::Daylight) co_yield ReactionsToBattle(player);

  // Limits how often the order card is replaced. The bot replaces it until it can build or draws a bird card, and both
  // may be impossible.
  std::size_t redraws = match.playmat->deck->Children().size() + match.playmat->discard->Children().size();
  co_yield Each(followOrder());
  // If followOrder() stops for lack of an order card, the location isn't Expand after a redraw,
  // and the loop ends. A match resumed at Expand passes through followOrder() without a step and
  // continues here.
  for (; redraws > 0 && isAt(OstrelStage::Expand) && wantsToExpand(); --redraws) {
    co_yield AddGameLog(KavonGameLog("log.expand").WithFaction(player), match);
    co_yield Each(ReplaceOrderCard(&player));
    // Back to the first stage, so that the whole script runs again with the suit of the new card.
    co_yield player.SetCurrentTurnLocation(Checkpoints::Daylight);
    co_yield Each(followOrder());
  }
  // The loop doesn't replace a bird card, so the card that made announceEscalation() set the flag
  // is still the one asked here.
  if (isEscalated()) co_yield ChangeAttribute(*match.playmat, KavonAttributes::IsEscalatedDaylight, false);
  co_yield player.SetCurrentTurnLocation(Checkpoints::DaylightDone);
}

// Runs the rows of the script whose stage matches the turn location, and moves the location on
// after each stage. Without an order card it logs an error and leaves the location alone, and
// execute() then ends the phase.
Steps<ActionPtr> MechanicalOstrelDaylightAction::followOrder() {
  if (!player.OrderCard()) {
    LogError("MechanicalOstrelDaylightAction started without good order card! {0} {1} {2}",
             player.CurrentTurnLocation(), match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation, -1),
             match.GetThread(MatchThread::Main).DebugInfo());
    co_return;
  }

  using Self = MechanicalOstrelDaylightAction;
  static constexpr struct {
    int location;
    Steps<ActionPtr> (Self::*step)();
    int next;
  } script[] = {
      {Checkpoints::Daylight, &Self::announceEscalation, OstrelStage::ChooseBattles},
      {OstrelStage::ChooseBattles, &Self::chooseBattles, OstrelStage::Battle},
      {OstrelStage::Battle, &Self::battle, OstrelStage::Battle},
      {OstrelStage::Battle, &Self::recruit, OstrelStage::Battle},
      {OstrelStage::Battle, &Self::build, OstrelStage::ChooseOrigins},
      {OstrelStage::ChooseOrigins, &Self::chooseOrigins, OstrelStage::Move},
      {OstrelStage::Move, &Self::move, OstrelStage::BattleAfterMoves},
      {OstrelStage::BattleAfterMoves, &Self::battleAfterMoves, OstrelStage::ChooseBlitz},
      {OstrelStage::ChooseBlitz, &Self::chooseBlitz, OstrelStage::Blitz},
      {OstrelStage::Blitz, &Self::blitz, OstrelStage::Expand},
  };
  for (const auto& [location, step, next] : script) {
    // Skips what was done before a match was resumed. At Move, the first six rows are passed over
    // and move() is the first step to run.
    if (!isAt(location)) continue;
    co_yield Each((this->*step)());
    // The three rows of the Battle stage share one location, which changes only after build().
    if (next != location) co_yield player.TransitionCurrentTurnLocation(location, next);
  }
}

bool MechanicalOstrelDaylightAction::wantsToExpand() const {
  // A bot that rules nothing and has no warriors on the map doesn't expand.
  const bool isOnMap =
      player.NumRuledClearings() > 0 || !player.GetActivePieces(PieceTypes::Warrior, player.faction).empty();
  // The flag comes from the build() of the latest pass, so each new card is judged by its own
  // result. A sixth building on the map ends the expansion too.
  return isOnMap && !isEscalated() && !player.GetAttributeValue(KavonAttributes::MechOstrelBuiltThisTurn, false) &&
         std::ssize(player.GetActivePieces(PieceTypes::Building, player.faction)) < buildingsThatEndExpansion;
}

Steps<ActionPtr> MechanicalOstrelDaylightAction::announceEscalation() {
  if (!isEscalated()) co_return;
  co_yield AsSequence(ChangeAttribute(*match.playmat, KavonAttributes::IsEscalatedDaylight, true), "EscalatedDaylight");
  co_yield AddGameLog(KavonGameLog("log.escalated.daylight").WithHeaderType(LogHeaders::SubHeader), match);
}

// The step is taken by value because the coroutines it makes read their captures through the
// stored lambda, which has to live as long as they do. The list is read once at the start, so a
// step mustn't add to the same list: the next round would overwrite the change.
Steps<ActionPtr> MechanicalOstrelDaylightAction::workOff(const ListKey<EntityID>* list,
                                                         std::function<Steps<ActionPtr>(Entity*)> step) {
  for (Pieces left = Noted(player, *list); !left.empty() && !isAt(Checkpoints::GameOver);) {
    Entity* next = left.front();
    left.erase(left.begin());
    co_yield ChangeAttribute(player, *list, IDsOf(left));
    co_yield Each(step(next));
  }
}

// ---- Battle

Entity* MechanicalOstrelDaylightAction::defenderIn(const Entity& clearing) const {
  // Without warriors of its own in the clearing the bot can't attack, so the result is null, as it
  // is when there is no enemy.
  return player.WarriorCount(clearing) > 0 ? MaxByOrElse(EnemiesToBattle(player, clearing), battleOrdering()) : nullptr;
}

// Picks at most one defender per clearing, in order of priority. All are chosen before the first
// battle, so the results of early battles don't change the later targets.
Steps<ActionPtr> MechanicalOstrelDaylightAction::chooseBattles() {
  Pieces defenders;
  for (const KavonBoardNode* clearing : ByPriority(ClearingsFor(OrderSuit(player), match))) {
    if (Entity* defender = defenderIn(*clearing)) defenders.push_back(defender);
  }
  co_yield ChangeAttribute(player, KavonAttributes::ChosenTargets, IDsOf(defenders));
}

Steps<ActionPtr> MechanicalOstrelDaylightAction::battle() {
  return workOff(&KavonAttributes::ChosenTargets, [this](Entity* defender) -> Steps<ActionPtr> {
    // The target may be a sympathy token that was removed because its faction lost a base in an earlier battle.
    if (dynamic_cast<KavonBoardNode*>(defender->Parent())) co_yield Each(Attack(&player, defender));
  });
}

// ---- Recruit and build

Steps<ActionPtr> MechanicalOstrelDaylightAction::recruit() {
  const std::vector<Levy> levies = planLevies(player);
  if (levies.empty()) co_return;

  const SequenceHelper sequence("Recruit", match);
  co_yield sequence.Start();
  Nodes clearings;
  for (const auto& [clearing, wanted] : levies) {
    // The supply is read again for each levy, after the previous warriors have left it.
    const Pieces warriors = FirstOf(player.warriorArea->Children(), wanted);
    if (warriors.empty()) break;
    clearings.push_back(clearing);
    co_yield MoveCameraTo(*clearing);
    co_yield PlayFXAt("Recruit", *clearing);
    co_yield MoveAll(warriors, *clearing);
    const int placed = static_cast<int>(warriors.size());
    co_yield AddGameLog(LogRecruits(player, *clearing, placed), match);
  }
  // Rulers are worked out once, when all the warriors are in place.
  co_yield Make<AssignNodeRulingFactions>(std::move(clearings), match);
  co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
  co_yield sequence.Stop();
}

// Builds at most one building, in the ruled clearing with the most warriors of the bot; a tie goes
// to the lowest priority number. It runs after recruit(), so new warriors count.
Steps<ActionPtr> MechanicalOstrelDaylightAction::build() {
  Nodes sites = player.GetControlledNodes(/*includeMercenaries=*/true);
  std::erase_if(sites, [&](const KavonBoardNode* node) { return !match.playmat->CanBuildAt(*node, player); });
  KavonBoardNode* site = MaxByOrElse(sites, ThenBy(Highest(WarriorsOf(player)), Lowest(ClearingPriority)));

  using enum BuildingTypes;
  const auto onBoard = [&](BuildingTypes type) { return player.GetActiveBuildings(type).size(); };
  // A bird card has no building type of its own, so the bot takes the type that it has most of on
  // the map.
  const BuildingTypes type = isEscalated() ? MaxBy(std::array{Sawmill, Recruiter, Workshop}, OrderingOn(onBoard))
                                           : MechanicalOstrelPlayer::BuildingTypeForOrderSuit(OrderSuit(player));
  Entity* building = IOstrelPlayerPropertiesUtils::EntityForBuildingType(player, type);

  // Written before the early return, so that a failed build also clears a true value left from
  // before. wantsToExpand() relies on this.
  co_yield ChangeAttribute(player, KavonAttributes::MechOstrelBuiltThisTurn, site && building);
  if (!site || !building) co_return;
  const SequenceHelper sequence("MechanicalOstrelBuild", match);
  co_yield sequence.Start();
  co_yield Each(Erect(&player, building, site));
  co_yield sequence.Stop();
}

// ---- Move

KavonBoardNode* MechanicalOstrelDaylightAction::destinationFrom(KavonBoardNode& origin) const {
  return MaxByOrElse(AsEntities<KavonBoardNode>(player.GetNodesToMoveTo(origin, 0), match),
                     ThenBy(Highest(EnemyPiecesOf(player)), Lowest(ClearingPriority)));
}

// Lists all clearings of the suit, even those without warriors. move() counts them only when it
// gets there, since earlier marches can change the numbers.
Steps<ActionPtr> MechanicalOstrelDaylightAction::chooseOrigins() {
  const Nodes origins = ByPriority(ClearingsFor(OrderSuit(player), match));
  co_yield ChangeAttribute(player, KavonAttributes::ChosenTargets, IDsOf({origins.begin(), origins.end()}));
}

Steps<ActionPtr> MechanicalOstrelDaylightAction::move() {
  return workOff(&KavonAttributes::ChosenTargets, [this](Entity* clearing) -> Steps<ActionPtr> {
    auto& origin = dynamic_cast<KavonBoardNode&>(*clearing);
    // Five warriors send two away; three or fewer stay. Warriors that marched in from an earlier
    // origin count as well and may move on.
    const int spare = player.WarriorCount(origin) - garrison;
    KavonBoardNode* destination = spare > 0 ? destinationFrom(origin) : nullptr;
    if (!destination) co_return;
    co_yield ChangeAttribute(player, KavonAttributes::MechOstrelMovedThisTurn, true);
    co_yield Each(March(&player, &origin, destination, spare));

    if (!isEscalated() || !defenderIn(*destination)) co_return;
    // Battles wait until all marches are done. A destination of two marches is listed twice, so it
    // can see two battles.
    std::vector<EntityID> owed = player.GetAttributeValue(KavonAttributes::EscalatedBattleClearings, {});
    owed.push_back(destination->entityID);
    co_yield ChangeAttribute(player, KavonAttributes::EscalatedBattleClearings, std::move(owed));
  });
}

Steps<ActionPtr> MechanicalOstrelDaylightAction::battleAfterMoves() {
  return workOff(&KavonAttributes::EscalatedBattleClearings, [this](Entity* clearing) -> Steps<ActionPtr> {
    // The defender is chosen afresh, because later marches and battles may have changed the
    // clearing since it was listed.
    if (Entity* defender = defenderIn(*clearing)) co_yield Each(Attack(&player, defender));
  });
}

// Chooses where the quick march starts: a clearing in which no other faction has pieces.
Steps<ActionPtr> MechanicalOstrelDaylightAction::chooseBlitz() {
  if (!player.GetAttributeValue(KavonAttributes::MechOstrelMovedThisTurn, false)) co_return;
  // Cleared before the check of the trait, so that the flag doesn't reach the next pass, where
  // only a new move should allow a quick march.
  co_yield ChangeAttribute(player, KavonAttributes::MechOstrelMovedThisTurn, false);
  if (!player.HasTickwellTrait(archetypes::MechanicalOstrelQuickMarch)) co_return;

  const auto isForeign = [&](const Entity* piece) {
    // Pieces without a faction don't keep a clearing from being an origin.
    return Faction(*piece) != player.faction && Faction(*piece) != Factions::Invalid;
  };
  Pieces origins;
  for (const Entity* warrior :
       DistinctBy(player.GetNodeToMoveFromWarriors(), [](Entity* one) { return one->Parent(); })) {
    Entity& clearing = *warrior->Parent();
    // At least two warriors are needed, because blitz() leaves one behind.
    if (player.WarriorCount(clearing) > 1 && std::ranges::none_of(clearing.Children(), isForeign)) {
      origins.push_back(&clearing);
    }
  }
  if (const Entity* origin = MaxByOrElse(origins, Lowest(ClearingPriority))) {
    co_yield ChangeAttribute(player, KavonAttributes::ChosenTargets, std::vector{origin->entityID});
  }
}

// Works off the one origin from chooseBlitz(). If that chose none, the list is still empty from
// move() and nothing happens. Of four warriors, three march, and they attack at once if they find
// a defender.
Steps<ActionPtr> MechanicalOstrelDaylightAction::blitz() {
  return workOff(&KavonAttributes::ChosenTargets, [this](Entity* clearing) -> Steps<ActionPtr> {
    auto& origin = dynamic_cast<KavonBoardNode&>(*clearing);
    KavonBoardNode* destination = destinationFrom(origin);
    if (!destination) co_return;
    co_yield AddGameLog(LogAt("log.trait.blitz", player, origin), match);
    co_yield Each(March(&player, &origin, destination, player.WarriorCount(origin) - 1));
    if (Entity* defender = defenderIn(*destination)) co_yield Each(Attack(&player, defender));
  });
}

}  // namespace ai
