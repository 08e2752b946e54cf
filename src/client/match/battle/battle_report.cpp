/*
 * Keeps the state of a battle and puts it into sentences in the user's language. The constructor
 * lines up both sides from the combat data and the entity tree, with nobody marked as fallen yet.
 * UpdateCasualtyStatus() then compares the line-up with the tree and sets those marks, on which
 * MarkInjured() and the sentences about losses depend. The dice and the hit reasons of each side
 * must be filled in before Story() can weigh them against each other.
 */
#include "client/match/battle/battle_report.h"

#include <algorithm>
#include <cstddef>
#include <string_view>

#include "client/core/scene/or_throw.h"
#include "client/match/data/piece_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/model/kavon_entities.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/entities/entity_names.h"

namespace client::match {
namespace {

// Smaller ranks stand nearer to the enemy. The keep is recognized by its token type, so it ranks
// with the buildings even if it lacks their flag.
int lineUpRank(const EntityComponent* piece) {
  using enum KavonEntityFlags;
  if (Is(*piece, Pawn)) return 0;
  if (Is(*piece, Warrior)) return 1;
  const bool isKeep = piece->GetAttributeValue(KavonAttributes::TokenType) == TokenTypes::Keep;
  return Is(*piece, Building) || isKeep ? 2 : 3;
}

bool isDamaged(const EntityComponent& item) {
  const auto* status = item.TryGetOne<StatusData>();
  // An item without status data counts as undamaged.
  return status && status->Is(Statuses::Damaged);
}

// Returns one side of the battle. For a resumed battle, this includes the pieces and items that the side has lost so
// far.
BattleSide lineUp(const EntityComponent& player, const EntityComponent* ally, const CombatInfoData& combat) {
  using enum KavonEntityFlags;
  const EntityComponent& clearing = OrThrow(combat.BattleClearing());
  const std::vector<EntityID> atFirst = combat.Record().combatants;
  BattleSide side{player.ID(), player.GetAttributeValue(KavonAttributes::Faction, Factions::Invalid)};
  if (ally) side.ally = ally->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid);

  // The clearing holds only what is still there. Pieces from the battle's record that have left it
  // are added, so that a resumed battle can show them as fallen.
  std::vector<EntityComponent*> pieces = clearing.Children().Items();
  for (const EntityID id : atFirst)
    if (EntityComponent* piece = MatchEntities().Find(id); piece && std::ranges::count(pieces, piece) == 0)
      pieces.push_back(piece);
  // The sort is stable, so pieces of the same rank keep the order of the clearing, followed by
  // those that have left it.
  std::ranges::stable_sort(pieces, {}, lineUpRank);
  for (const EntityComponent* piece : pieces) {
    const AccountID owner = piece->OwningPlayerID();
    const bool isOwn = owner == player.OwningPlayerID() && Is(*piece, Pawn | Warrior | Building | Token);
    // An ally contributes only warriors; its pawns, buildings and tokens in the clearing stay out
    // of the line-up.
    if (isOwn || (ally && owner == ally->OwningPlayerID() && Is(*piece, Warrior))) {
      side.combatants.push_back({.piece = piece->ID(), .kind = Classify(*piece), .allied = !isOwn});
    }
  }

  for (const std::string_view area :
       {EntityNames::Satchel, EntityNames::GoldArea, EntityNames::BagArea, EntityNames::TeaArea}) {
    const EntityComponent* pile = MatchEntities().GetPlayerPile(side.faction, area);
    if (!pile) continue;
    for (const EntityComponent* item : pile->Children()) {
      // A damaged item is listed only if the battle's record names it. Any other would be marked
      // as fallen by the next UpdateCasualtyStatus() and be reported as a loss of this battle.
      if (!isDamaged(*item) || std::ranges::count(atFirst, item->ID()) > 0)
        side.combatants.push_back({item->ID(), Item});
    }
  }
  return side;
}

bool isSturdy(const BattleSide& side) {
  const EntityComponent* traits = MatchEntities().GetPlayerPile(side.faction, EntityNames::TickwellPersonality);
  return traits && std::ranges::any_of(traits->Children(), [](const EntityComponent* card) {
           return card->GetAttributeValue(KavonAttributes::ArchID) == archetypes::MechanicalOstrelSturdy;
         });
}

std::string nameOf(Factions faction) { return L::LT("factionnames." + EnumUtil::ToString(faction)); }

// Only a count of 1 has a text of its own: 1 piece uses "battle.losses.pieces.one", while 0 or 3
// pieces use "battle.losses.pieces".
std::string counted(const std::string& key, std::ptrdiff_t count) {
  return L::LT(count == 1 ? key + ".one" : key, {std::to_string(count)});
}

// Returns what the side has lost, without its ally's warriors. `hits` is how many hits the side has taken. If a sturdy
// opponent has lost fewer pieces, the text explains why.
std::string ownLosses(const BattleSide& side, int hits) {
  int pieces = 0;
  int items = 0;
  for (const Combatant& each : side.combatants)
    if (!each.allied) (each.kind == KavonEntityFlags::Item ? items : pieces) += each.fallen;
  const std::string lost = counted("battle.losses.pieces", pieces);
  const std::string damaged = counted("battle.losses.items", items);
  if (pieces > 0 && items > 0) return L::LT("battle.losses.both", {side.Name(), lost, damaged});
  if (items > 0) return L::LT("battle.losses.damaged", {side.Name(), damaged});
  // From here on no items were lost, so only the pieces matter.
  const std::string sentence =
      pieces > 0 ? L::LT("battle.losses.lost", {side.Name(), lost}) : L::LT("battle.losses.none", {side.Name()});
  // With 3 hits and 2 lost pieces, one hit seems to be missing. That needs explaining only if
  // something is left standing; if everything has fallen, the remaining hit had no target.
  const bool hasWithstood = pieces < hits && !std::ranges::all_of(side.combatants, &Combatant::fallen);
  return hasWithstood && isSturdy(side) ? sentence + " " + L::LT("battle.losses.sturdy") : sentence;
}

// Tells the ally's losses in a second sentence under the ally's own faction name, and only if
// there are some.
std::string lossesOf(const BattleSide& side, int hits) {
  const auto lostByAlly =
      std::ranges::count_if(side.combatants, [](const Combatant& each) { return each.allied && each.fallen; });
  const std::string own = ownLosses(side, hits);
  if (lostByAlly == 0) return own;
  return own + " " + L::LT("battle.losses.lost", {nameOf(side.ally), counted("battle.losses.pieces", lostByAlly)});
}

}  // namespace

int BattleSide::Hits() const {
  // Without a die, only the reasons count. Negative amounts lower the sum: a roll of 3 with
  // reasons of +1 and -2 gives 2 hits.
  int hits = die.value_or(0);
  for (const HitReason& reason : reasons) hits += reason.amount;
  return hits;
}

std::string BattleSide::Name() const { return nameOf(faction); }

BattleReport::BattleReport(const CombatInfoData& combat)
    : clearing(combat.Record().nodeToBattleIn),
      suit(OrThrow(combat.BattleClearing()).GetAttributeValue(KavonAttributes::Suit, Suits::Invalid)),
      attacker(lineUp(OrThrow(combat.Attacker()), combat.AlliedAttacker(), combat)),
      defender(lineUp(OrThrow(combat.Defender()), nullptr, combat)) {}

bool BattleReport::MaybeAddWarden(const CombatInfoData& combat) {
  const AccountID warden = combat.Record().alliedDefender;
  if (!warden) return false;
  for (const EntityComponent* piece : OrThrow(combat.BattleClearing()).Children()) {
    if (piece->OwningPlayerID() != warden || !Is(*piece, KavonEntityFlags::Pawn)) continue;
    // The pawn is already lined up, so repeated calls don't add it twice.
    if (std::ranges::count(defender.combatants, piece->ID(), &Combatant::piece) > 0) return false;
    // Inserted at the front, because pawns come first in the line-up.
    defender.combatants.insert(defender.combatants.begin(), {piece->ID(), KavonEntityFlags::Pawn});
    return true;
  }
  return false;
}

bool BattleReport::UpdateCasualtyStatus(const std::function<bool(EntityID)>& wasRemoved) {
  const auto hasFallen = [&](const Combatant& each) {
    const EntityComponent* piece = MatchEntities().Find(each.piece);
    // A piece that is no longer in the entity tree counts as lost.
    if (!piece) return true;
    // Items lie in the player's piles and not in the clearing, so their damage decides, not their
    // place.
    if (each.kind == KavonEntityFlags::Item) return isDamaged(*piece);
    return wasRemoved(each.piece) || !piece->Parent() || piece->Parent()->ID() != clearing;
  };
  bool anyNew = false;
  for (BattleSide* side : {&attacker, &defender}) {
    for (Combatant& each : side->combatants) {
      // A mark is never taken back here, and `anyNew` becomes true only for a combatant that
      // wasn't marked before.
      if (!each.fallen && hasFallen(each)) anyNew = each.fallen = true;
    }
  }
  return anyNew;
}

void BattleReport::MarkInjured() {
  for (BattleSide* side : {&attacker, &defender}) {
    const bool anyFallen = std::ranges::any_of(side->combatants, &Combatant::fallen);
    // Computed anew for every combatant, so one that was injured and has fallen since loses the
    // mark. If one of three warriors falls, the other two become injured; a lost item or building
    // has the same effect on them.
    for (Combatant& each : side->combatants) each.injured = anyFallen && each.Fights() && !each.fallen;
  }
}

std::string BattleReport::Opening() const {
  return L::LT("battle.opens." + EnumUtil::ToString(suit), {attacker.Name(), defender.Name()});
}

std::string BattleReport::Dice() const {
  // One missing die is enough for the sentence that there was no fight.
  if (!attacker.die || !defender.die) return L::LT("battle.nofight");
  return L::LT("battle.dice.both",
               {attacker.Name(), std::to_string(*attacker.die), defender.Name(), std::to_string(*defender.die)});
}

std::string BattleReport::Story() const {
  // If a side deals more or fewer hits than it has rolled, the dice seem to contradict the losses.
  const auto dealsItsRoll = [](const BattleSide& side) { return side.Hits() == side.die.value_or(0); };
  const bool diceExplainLosses = dealsItsRoll(attacker) && dealsItsRoll(defender);
  // If a side rolled 2 but deals 3 hits, the dice are left out. Without an attacker's die, Dice()
  // is still told, since it then says that no dice decided the battle.
  return Opening() + " " + (diceExplainLosses || !attacker.die ? Dice() + " " : "") + Losses();
}

std::string BattleReport::Losses() const {
  // The dice don't show the hits of an ambush, and the player may have missed the sentence about it.
  const bool hasHitFirst = defender.ambushCard && !attacker.ambushCard;
  // The hits are passed crosswise, as each side suffers those that the other deals.
  return (hasHitFirst ? L::LT("battle.losses.ambush") + " " : "") + lossesOf(attacker, defender.Hits()) + " " +
         lossesOf(defender, attacker.Hits());
}

}  // namespace client::match
