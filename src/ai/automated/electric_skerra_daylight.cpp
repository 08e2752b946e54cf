/*
 * Resolves the decree column by column: recruit, move and battle, followed by building a roost.
 * The turn location and the stored list of pending battle columns carry the progress, so a match
 * resumed in the middle of the phase continues with the columns that are left. Turmoil can come
 * from a failed build or, with a trait, from a recruit that falls short, and it purges the decree.
 * The preference functions decide which clearing or defender each step picks, and two traits add a
 * pursuit after the battles and a drop-in at the end.
 */
#include <algorithm>
#include <cstdlib>
#include <utility>
#include <vector>

#include "ai/automated/electric_skerra.h"
#include "engine/actions/change_attribute.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/target_picker.h"
#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/skerra/turmoil.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/gain_vp.h"
#include "game/rules/presentation.h"
#include "game/rules/remove_pieces_util.h"
#include "game/turn/checkpoints.h"

namespace ai {
namespace {

namespace SkerraStage {
// Equal to the checkpoint that opens daylight, so the phase starts here without a separate step.
// The range check in execute() needs Recruit to stay the lowest stage and Build the highest.
constexpr int Recruit = Checkpoints::Daylight;
constexpr int Move = 320;
constexpr int Battle = 330;
constexpr int Build = 340;
}  // namespace SkerraStage

constexpr int warriorsThatDropIn = 2;

// An int, so that it can serve as a score: with Lowest, clearings without a roost (0) come before
// those with one (1).
int hasRoost(const Entity& clearing) { return RoostIn(clearing) != nullptr; }

// Only warriors of the piece's own faction defend it. Those of another faction in the same
// clearing don't count.
bool isDefenseless(const Entity& piece) {
  return MechanicalMindUtils::WarriorsOfFactionInClearing(Faction(piece), *piece.Parent()) == 0;
}

// Counts the undefended buildings of all owners, and ruins as well.
int defenselessBuildings(const Entity& clearing) {
  return static_cast<int>(std::ranges::count_if(clearing.Children(), [](const Entity* piece) {
    return PieceType(*piece) == PieceTypes::Building && isDefenseless(*piece);
  }));
}

// In these orderings, a later criterion counts only if all earlier ones are equal. Here, the roost
// facing the most enemy pieces comes first, and of equal ones, that with the fewest own warriors.
Preference recruitOrdering(const KavonPlayerEntity& bot) {
  return ThenBy(Highest(EnemyPiecesOf(bot)), Lowest(WarriorsOf(bot)), Highest(ClearingPriority));
}
Preference moveFromOrdering(const KavonPlayerEntity& bot) {
  return ThenBy(Highest(WarriorsOf(bot)), Lowest(ClearingPriority));
}
Preference moveToOrdering(const KavonPlayerEntity& bot) {
  // Clearings without a roost come first, and build() can only use such clearings later in the
  // turn.
  return ThenBy(Lowest(hasRoost), Lowest(EnemyPiecesOf(bot)), Highest(ClearingPriority));
}
Preference battleClearingOrdering() {
  return ThenBy(Lowest(hasRoost), Highest(defenselessBuildings), Highest(ClearingPriority));
}
Preference battleDefenderOrdering() {
  using namespace MechanicalMindUtils;
  return ThenBy(Highest(EnemyBuildingsOfTargetPieceFactionInParentClearing),
                Highest(PiecesOfTargetPieceFactionInParentClearing), Highest(VPsOfTargetPiecePlayer),
                Highest(FactionScore));
}

// Returns how many warriors can leave if the bot is to keep ruling the clearing, and one warrior is to stay for each of
// the decree column's `cards`.
int warriorsToSpare(const KavonPlayerEntity& bot, KavonBoardNode& clearing, int cards) {
  int own = 0;
  // Starts at 1, so that at least one own piece stays behind even if no enemy is there.
  int strongestEnemy = 1;
  for (const auto& [faction, pieces] : clearing.FactionCounts()) {
    if (faction == bot.faction) {
      own = pieces;
    } else {
      strongestEnemy = std::max(strongestEnemy, pieces);
    }
  }
  // With 6 own pieces, 5 of them warriors, a strongest enemy of 3 and 2 cards, this is min(6 - 3,
  // 5 - 2) = 3. The bot may end up level with the enemy, which counts as ruling here. The result
  // can be 0 or negative, and move() then drops the clearing.
  return std::min(own - strongestEnemy, bot.WarriorCount(clearing) - cards);
}

}  // namespace

std::vector<Suits> ElectricSkerraDaylightAction::decreeOrder() const {
  // This fixed order also decides which column gets its turn first in each stage. Columns without
  // cards are left out, so they cause no action.
  std::vector columns = {Suits::Fox, Suits::Mouse, Suits::Rabbit, Suits::Bird};
  std::erase_if(columns, [&](Suits column) { return cardsIn(column) == 0; });
  return columns;
}

Steps<ActionPtr> ElectricSkerraDaylightAction::execute() {
  const int location = player.CurrentTurnLocation();
  if (location < SkerraStage::Recruit || location > SkerraStage::Build) co_return;
  // True only if the phase was resumed during the battles, because the location was read at the
  // start. The interrupted battle may not have reached the step that takes back its extra hit, so
  // the attribute is reset here.
  if (location == SkerraStage::Battle) {
    co_yield ReactionsToBattle(player);
    co_yield ChangeAttribute(player, KavonAttributes::ElectricSkerraExtraHit, false);
  }

  if (isAt(SkerraStage::Recruit)) {
    // The loop runs over a copy of the columns, so it is unharmed when turmoil purges the decree
    // halfway. The flag then skips the columns that remain.
    for (Suits column : decreeOrder()) {
      if (!inTurmoil) co_yield Each(recruit(column));
    }
    // After turmoil the location is not moved on here, so the later stages, which each wait for
    // their own location, don't run.
    if (!inTurmoil) co_yield player.SetCurrentTurnLocation(SkerraStage::Move);
  }
  if (isAt(SkerraStage::Move)) {
    for (Suits column : decreeOrder()) co_yield Each(move(column));
    // Stored before the location changes, so that the battle stage finds its list of columns, also
    // after a resume.
    co_yield ChangeAttribute(player, KavonAttributes::ElectricSkerraSuitsProcessed, decreeOrder());
    co_yield player.SetCurrentTurnLocation(SkerraStage::Battle);
  }
  if (isAt(SkerraStage::Battle)) co_yield Each(battles());
  // Checked a second time, because a battle may have ended the game and changed the location.
  if (isAt(SkerraStage::Battle)) {
    if (player.HasTickwellTrait(archetypes::ElectricSkerraPursuit)) co_yield Each(pursue());
    co_yield player.SetCurrentTurnLocation(SkerraStage::Build);
  }
  if (isAt(SkerraStage::Build)) co_yield Each(build());

  if (isAt(Checkpoints::GameOver)) co_return;
  // Depends on the trait alone, so the warriors also drop in after turmoil.
  if (player.HasTickwellTrait(archetypes::ElectricSkerraDropIn)) co_yield Each(dropIn());
  co_yield player.SetCurrentTurnLocation(Checkpoints::DaylightDone);
}

// ---- Recruit and move

// Recruits one warrior for each card in the column, or as many as possible. If some are missing, and the bot has the
// trait that scores points for turmoil, it falls into turmoil.
Steps<ActionPtr> ElectricSkerraDaylightAction::recruit(Suits column) {
  int missing = cardsIn(column);
  const Nodes roosts = ClearingsFor(column, ClearingsWith(BuildingTypes::Roost, player));
  // All warriors of the column go to one clearing. Without a roost in a matching clearing, the
  // whole column counts as missing.
  if (KavonBoardNode* clearing = MaxByOrElse(roosts, recruitOrdering(player))) {
    co_yield MoveCameraTo(*clearing, {.suppressForPlayer = &player});
    for (; missing > 0 && !player.warriorArea->Children().empty(); --missing) {
      co_yield Each(Muster(&player, clearing, RoostIn(*clearing), 1));
    }
    // With 3 cards and 2 warriors in the supply, 2 are placed and 1 stays missing. The log line is
    // left out if none was placed.
    if (const int placed = cardsIn(column) - missing; placed > 0) {
      co_yield AddGameLog(LogRecruits(player, *clearing, placed), match);
    }
    co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
    co_yield UpdateRuler(*clearing);
  }
  if (missing > 0 && player.HasTickwellTrait(archetypes::ElectricSkerraTurmoilGain)) {
    co_yield Each(turmoil(DecreeTypes::Recruit, column));
  }
}

Steps<ActionPtr> ElectricSkerraDaylightAction::move(Suits column) {
  const auto spare = [&](KavonBoardNode* clearing) { return warriorsToSpare(player, *clearing, cardsIn(column)); };
  Nodes origins = ClearingsFor(column, player.GetControlledNodes(/*includeMercenaries=*/true));
  // A clearing that can't spare a warrior is no origin, even if it holds the most warriors.
  std::erase_if(origins, [&](KavonBoardNode* clearing) { return spare(clearing) < 1; });
  KavonBoardNode* origin = MaxByOrElse(origins, moveFromOrdering(player));
  if (!origin) co_return;

  Nodes destinations = origin->Neighbors();
  // The origin is already fixed at this point. If none of its neighbors can be entered, the column
  // makes no move, and no other origin is tried.
  std::erase_if(destinations, [](const KavonBoardNode* node) { return !node->IsClearing() || !node->CanMoveInto(); });
  if (KavonBoardNode* destination = MaxByOrElse(destinations, moveToOrdering(player))) {
    co_yield Each(March(&player, origin, destination, spare(origin)));
  }
}

// ---- Battle

// Battles for each column in ElectricSkerraSuitsProcessed, which lists the columns that are still to be processed.
Steps<ActionPtr> ElectricSkerraDaylightAction::battles() {
  std::vector<Suits> pending = player.GetAttributeValue(KavonAttributes::ElectricSkerraSuitsProcessed, {});
  co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
  // The location changes when the game ends, which stops the remaining battles.
  while (!pending.empty() && isAt(SkerraStage::Battle)) {
    const Suits column = pending.front();
    pending.erase(pending.begin());
    // The column is taken off the stored list before its battle starts. A match resumed during the
    // battle therefore goes on with the next column and does not attack twice for this one.
    co_yield ChangeAttribute(player, KavonAttributes::ElectricSkerraSuitsProcessed, pending);
    co_yield Each(battle(column));
    player.SaveGame({.force = true});
    co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
  }
}

// In the battle for the decree column with more cards than any other, the bot deals an extra hit.
Steps<ActionPtr> ElectricSkerraDaylightAction::battle(Suits column) {
  Nodes clearings = ClearingsFor(column, player.GetAreasWithWarriors());
  // Keeps only clearings with somebody to attack, so the choice of a defender below has at least
  // one candidate.
  std::erase_if(clearings, [&](const KavonBoardNode* clearing) { return EnemiesToBattle(player, *clearing).empty(); });
  const KavonBoardNode* clearing = MaxByOrElse(clearings, battleClearingOrdering());
  if (!clearing) co_return;

  // A tie has no single maximum: with 2 fox, 2 bird and 1 mouse card, no column gets the extra
  // hit. With 3 bird cards instead, the bird column does.
  const bool isStrongest = SingleMaxBy(decreeOrder(), OrderingOn([&](Suits one) { return cardsIn(one); })) == column;
  const auto extraHit = Make<SetBoolAction>(KavonAttributes::ElectricSkerraExtraHit, true, match);
  if (isStrongest) co_yield Targeting(extraHit, player);
  co_yield Each(Attack(&player, MaxBy(EnemiesToBattle(player, *clearing), battleDefenderOrdering())));
  // Takes the extra hit back, so that it does not carry over to the battle of the next column.
  if (isStrongest) co_yield extraHit->Undo(Context(player));
}

// Removes all undefended enemy buildings and tokens, except keeps, from the clearings where the bot has warriors.
Steps<ActionPtr> ElectricSkerraDaylightAction::pursue() {
  const auto preyIn = [&](const KavonBoardNode* clearing) {
    // A copy, so that erasing from it leaves the clearing itself as it is.
    Pieces prey = clearing->Children();
    std::erase_if(prey, [&](const Entity* piece) {
      // Pieces without a faction and those of a cooperative ally are not enemies, so they stay.
      const bool isEnemy = Faction(*piece) != Factions::Invalid && Faction(*piece) != player.faction &&
                           !MechanicalMindUtils::IsVornboticCoopAlly(*piece);
      const bool isFixed = PieceType(*piece) == PieceTypes::Building || PieceType(*piece) == PieceTypes::Token;
      return !isEnemy || !isFixed || TokenType(*piece) == TokenTypes::Keep || !isDefenseless(*piece);
    });
    return prey;
  };
  const Nodes clearings = player.GetAreasWithWarriors();
  // With nothing to remove, the trait leaves no log line and starts no sequence.
  if (std::ranges::all_of(clearings, &Pieces::empty, preyIn)) co_return;

  co_yield AddGameLog(KavonGameLog("log.trait.relentless").WithFaction(player), match);
  const SequenceHelper sequence("Relentless", match);
  co_yield sequence.Start();
  std::vector<EntityID> outraged;
  std::vector<int> paidBefore;
  // Keeps the totals in seat order, so that the loop after the removals can log the increase for
  // each player. A total that goes from 1 to 3 is logged as 2.
  for (const KavonPlayerEntity* victim : match.players) paidBefore.push_back(RemovePiecesUtil::WarTaxPaid(*victim));
  for (KavonBoardNode* clearing : clearings) {
    // Looks for pieces again in each clearing, because removing a base also removes sympathy tokens elsewhere.
    const Pieces prey = preyIn(clearing);
    if (prey.empty()) continue;
    co_yield MoveCameraTo(*clearing);
    co_yield player.RemoveThesePieces(prey, player, /*combatRemove=*/false, /*makeHostile=*/true, nullptr);
    co_yield UpdateRuler(*clearing);
    const EntityID location = player.GetAttributeValue(KavonAttributes::OutrageLocation);
    // The attribute may still name an earlier clearing. Only if it names this one did the removal
    // here cause outrage.
    if (location == clearing->entityID) outraged.push_back(location);
  }
  for (std::size_t seat = 0; seat < match.players.size(); ++seat) {
    const int paid = RemovePiecesUtil::WarTaxPaid(*match.players[seat]) - paidBefore[seat];
    if (paid == 0) continue;
    co_yield AddGameLog(KavonGameLog("log.trait.wartax").WithFaction(*match.players[seat]).WithAmt(paid), match);
  }
  co_yield sequence.Stop();
  // OutrageLocation only holds the last of these clearings, but the bot has to pay for the outrage in each of them.
  for (const EntityID& location : outraged) {
    co_yield ChangeAttribute(player, KavonAttributes::OutrageLocation, location);
    co_yield Each(player.CheckOutrage(/*isResume=*/false));
  }
  co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player, {.skipOstrelKeepFieldHospital = true});
}

// ---- The end of daylight

Steps<ActionPtr> ElectricSkerraDaylightAction::build() {
  Nodes sites = player.GetControlledNodes(/*includeMercenaries=*/true);
  std::erase_if(sites,
                [&](KavonBoardNode* node) { return RoostIn(*node) || !match.playmat->CanBuildAt(*node, player); });
  // An empty supply of roosts leads to turmoil just as a lack of sites does. Both checks also
  // guard the next line, which needs a roost to take and a site to choose.
  if (sites.empty() || player.roosts->Children().empty()) return turmoil(DecreeTypes::Build, Suits::Bird);
  return Erect(&player, player.roosts->Children().front(), MaxBy(sites, Lowest(ClearingPriority)));
}

Steps<ActionPtr> ElectricSkerraDaylightAction::turmoil(DecreeTypes onDecree, Suits onSuit) {
  // Tells the recruit loop in execute() to skip the remaining columns.
  inTurmoil = true;
  SequenceHelper sequence("Turmoil", match);
  sequence.Has(KavonAttributes::Suit, onSuit);
  sequence.Has(KavonAttributes::DecreeType, onDecree);
  co_yield sequence.Start();
  // Counted before the purge below takes cards out of the decree.
  const int birds = cardsIn(Suits::Bird);
  const int pointsBefore = VictoryPoints(player);
  const bool gains = player.HasTickwellTrait(archetypes::ElectricSkerraTurmoilGain);
  if (gains) {
    co_yield GainVP(player, birds, "nobility", {.reportLog = false});
  } else {
    co_yield Each(TickDownLostVP(&player, birds));
  }
  KavonGameLog line(gains ? "log.trait.nobility" : "Log.Turmoil.lose.points");
  // Logs the real change in score and not the number of bird cards. The absolute value serves both
  // cases: a fall from 10 to 7 is logged as 3, like a rise from 7 to 10.
  co_yield AddGameLog(line.WithFaction(player).WithAmt(std::abs(VictoryPoints(player) - pointsBefore)), match);
  co_yield Each(PurgeDecreeActs(&player, /*moveViziers=*/false));
  co_yield sequence.Stop();
}

Steps<ActionPtr> ElectricSkerraDaylightAction::dropIn() {
  Nodes clearings = ClearingsFor(Suits::Bird, match.playmat->board->NodesCanPlacePiece(player));
  std::erase_if(clearings,
                [&](KavonBoardNode* node) { return MechanicalMindUtils::PlayerPiecesInClearing(*node, player) > 0; });
  KavonBoardNode* clearing = MaxByOrElse(clearings, Lowest(ClearingPriority));
  if (!clearing || player.warriorArea->Children().empty()) co_return;
  // Passes no roost, unlike recruit(), because these warriors don't come from one.
  co_yield Each(Muster(&player, clearing, nullptr, warriorsThatDropIn));
  co_yield AddGameLog(LogAt("log.trait.swoop", player, *clearing), match);
  co_yield UpdateRuler(*clearing);
}

}  // namespace ai
