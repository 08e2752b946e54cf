/*
 * Computes the short texts that appear with a wanderer's cards, items, quests and abilities, such
 * as how many cards are drawn or how often an ability can be used. Each public function takes an
 * entity and an EntityValues, and passes piles and other entities that it reads through DependOn
 * to note what the text relies on. The helpers above them gather items, locate the pawn and count
 * possible actions. An empty result means that there is nothing to say, which differs from "0".
 */
#include "client/match/factions/wendrik/wendrik_values.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <string_view>
#include <vector>

#include "client/core/scene/or_throw.h"
#include "client/match/data/player_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/sequences/watching.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/entities/entity_names.h"
#include "game/rules/rule_numbers.h"

namespace client::match::WendrikValues {
namespace {

using Things = std::vector<const EntityComponent*>;

// A missing attribute gives Invalid, so callers can compare without a check for absence. The same
// functions serve as projections in the range algorithms below.
Factions factionOf(const EntityComponent* entity) {
  return entity->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid);
}
Suits suitOf(const EntityComponent* entity) { return entity->GetAttributeValue(KavonAttributes::Suit, Suits::Invalid); }
ItemTypes typeOf(const EntityComponent* item) {
  return item->GetAttributeValue(KavonAttributes::ItemType, ItemTypes::Invalid);
}

// A player without such a pile yields an empty list, so sums simply add 0. The list holds pointers
// to entities that the pile's owner keeps.
Things inPile(const EntityComponent& owner, std::string_view name, EntityValues& values) {
  const EntityComponent* pile = values.DependOn(owner.GetOne<NamedPilesData>().Find(name));
  return pile ? Things(pile->Children().begin(), pile->Children().end()) : Things();
}

// Fresh means no status at all, Undamaged allows any status except damaged. An exhausted sword is
// therefore Undamaged, but not Fresh.
enum class Wear { Fresh, Undamaged };

std::vector<ItemTypes> itemsOf(const EntityComponent& player, Wear wanted, EntityValues& values) {
  // This loop only notes dependencies. The statuses are read below from AllItems, which doesn't go
  // through `values`, so without the loop a change to an item would go unnoticed.
  const auto& all = player.GetOne<AllItemsData>();
  for (const EntityComponent* pile : all.GetItemPiles())
    for (const EntityComponent* item : values.DependOn(pile)->Children()) values.DependOn(item);

  std::vector<ItemTypes> types;
  for (const auto& [type, status] : all.AllItems())
    if (wanted == Wear::Fresh ? status->StatusList().empty() : !status->Is(Statuses::Damaged))
      types.push_back(type->ItemType());
  return types;
}

// Returns nullptr while the pawn is in a forest.
const EntityComponent* clearingOf(const EntityComponent& player, EntityValues& values) {
  // Finds the pawn by its faction. The search stops at the first match, but the clearings visited
  // until then are noted as dependencies, including the one that the pawn would leave.
  for (const EntityComponent* clearing : MatchEntities().Clearings())
    for (const EntityComponent* piece : values.DependOn(clearing)->Children())
      if (Is(*piece, KavonEntityFlags::Pawn) && factionOf(piece) == factionOf(&player)) return clearing;
  return nullptr;
}

// Returns whether the item is one that a player has crafted and a wanderer can take in return for aid. A wanderer's own
// items are in other piles.
bool isForTrade(const EntityComponent& item) {
  const EntityComponent* pile = item.Parent();
  return pile && pile->EntityName() == EntityNames::ItemArea && pile->Parent() &&
         Is(*pile->Parent(), KavonEntityFlags::Player) &&
         std::ranges::any_of(MatchEntities().AllPlayers(), [](const EntityComponent* player) {
           return player->GetOne<NamedPilesData>().Find(EntityNames::Satchel);
         });
}

// Each aid uses up one card and one fresh item, so the scarcer of the two sets the limit. With one
// card of the clearing's suit, one bird card, one card of another suit and five fresh items, the
// result is 2. Without a piece of another faction in the clearing it is 0; pieces with no faction
// don't count as others.
std::ptrdiff_t aidsPossible(const EntityComponent& player, const EntityComponent& clearing, EntityValues& values) {
  const auto isOthers = [&](const EntityComponent* piece) {
    return factionOf(piece) != Factions::Invalid && factionOf(piece) != factionOf(&player);
  };
  if (std::ranges::none_of(clearing.Children(), isOthers)) return 0;
  const auto fits = [&](Suits suit) { return suit == Suits::Bird || suit == suitOf(&clearing); };
  return std::min(std::ranges::count_if(inPile(player, EntityNames::Hand, values), fits, suitOf),
                  std::ssize(itemsOf(player, Wear::Fresh, values)));
}

// Counts the open quests of the clearing's suit whose required items are all among the fresh ones.
// Each quest is tested by itself against the full list. Unlike cards for aid, quests have no wild
// suit here: the suit must be equal.
std::ptrdiff_t questsPossible(const EntityComponent& player, const EntityComponent& clearing, EntityValues& values) {
  const std::vector<ItemTypes> fresh = itemsOf(player, Wear::Fresh, values);
  const Things open = inPile(*MatchEntities().Playmat(), EntityNames::AvailableQuests, values);
  return std::ranges::count_if(open, [&](const EntityComponent* quest) {
    return suitOf(quest) == suitOf(&clearing) && Without(quest->GetOne<CraftingData>().Items(), fresh).empty();
  });
}

}  // namespace

// One card, plus one for each entity in the gold area: 2 there give "3".
std::string WandererDraws(const EntityComponent& player, EntityValues& values) {
  return std::to_string(1 + inPile(player, EntityNames::GoldArea, values).size());
}

std::string Refreshes(const EntityComponent& player, EntityValues& values) {
  return std::to_string(ItemsRefreshed + RefreshesPerTeaPot * inPile(player, EntityNames::TeaArea, values).size());
}

// Exhausted swords count too, since only damaged ones are left out.
std::string Swords(const EntityComponent& player, EntityValues& values) {
  return std::to_string(std::ranges::count(itemsOf(player, Wear::Undamaged, values), ItemTypes::Sword));
}

// The parts are joined without separators, so any spacing or line break must come from the
// localized texts. An item to which nothing applies gives an empty text.
std::string ItemState(const EntityComponent& item, EntityValues&) {
  std::string state;
  for (const Statuses status : item.GetOne<StatusData>().StatusList())
    state += L::LT("tooltip.item." + EnumUtil::ToString(status));
  if (item.GetOne<ItemSourceData>().ItemSource() == ItemSources::Ruins) state += L::LT("tooltip.item.fromruins");
  if (isForTrade(item)) state += L::LT("tooltip.item.fortrade");
  return state;
}

std::string QuestPoints(const EntityComponent& quest, EntityValues& values) {
  // The local player goes first, so that with several wanderers the viewer's own quests decide the
  // number. That player is then in the list twice, which doesn't matter because the first wanderer
  // found ends the loop. The pointer may be null, hence the check below.
  Things players(MatchEntities().AllPlayers().begin(), MatchEntities().AllPlayers().end());
  players.insert(players.begin(), MatchEntities().GetActiveLocalPlayer());
  for (const EntityComponent* player : players) {
    // Having a pile for completed quests is what identifies a wanderer here.
    if (!player || !player->GetOne<NamedPilesData>().Find(EntityNames::QuestDiscard)) continue;
    // A wanderer who has formed a coalition no longer scores points.
    if (values.DependOn(player)->GetAttributeValue(KavonAttributes::ActivatedDominance, Suits::Invalid) !=
        Suits::Invalid)
      return "0";
    // The quest is worth 1 plus the number of completed quests of its suit: with 2 completed, the
    // next gives 3 points.
    const Things completed = inPile(*player, EntityNames::QuestDiscard, values);
    return std::to_string(1 + std::ranges::count(completed, suitOf(&quest), suitOf));
  }
  return {};
}

// Abilities other than aid and quest get an empty text. For these two, "0" appears outside the
// player's own daylight and while the pawn is in a forest.
std::string TimesPossible(const EntityComponent& ability, EntityValues& values) {
  const AbilityID id = ability.GetAttributeValue(CoreAttributes::AbilityIDAttribute);
  if (id != abilities::WendrikAidAbility && id != abilities::WendrikQuestAbility) return {};
  // An ability lies in a pile, and the pile belongs to the player, hence two steps up.
  const EntityComponent& player = OrThrow(OrThrow(ability.Parent()).Parent());
  const bool acts = values.Fill(player, "{HasTurn} {TurnPhase}") == "true Daylight";
  const EntityComponent* clearing = acts ? clearingOf(player, values) : nullptr;
  if (!clearing) return "0";
  // Both counting functions have the same signature, so the ability's ID just picks which one is
  // called.
  return std::to_string(
      (id == abilities::WendrikAidAbility ? aidsPossible : questsPossible)(player, *clearing, values));
}

// Returns "Nothing" if the player knows the ruin and has already found every type of item there,
// otherwise an empty text. If the player has a sword from a ruin and this ruin holds only a sword,
// the result is "Nothing"; with an item of a type not yet found beside it, the text is empty.
std::string Finds(const EntityComponent& ability, EntityValues& values) {
  if (ability.GetAttributeValue(CoreAttributes::AbilityIDAttribute) != abilities::WendrikExploreAbility) return {};
  const EntityComponent& player = OrThrow(OrThrow(ability.Parent()).Parent());
  const EntityComponent* clearing = clearingOf(player, values);
  if (!clearing || IsComputer(player)) return {};

  // Collects the types of all items that came from ruins, whatever their status, so a damaged or
  // exhausted one still counts as found.
  std::vector<ItemTypes> found;
  for (const EntityComponent* pile : player.GetOne<AllItemsData>().GetItemPiles())
    for (const EntityComponent* item : values.DependOn(pile)->Children())
      if (item->GetAttributeValue(KavonAttributes::ItemSource) == ItemSources::Ruins) found.push_back(typeOf(item));

  bool knowsRuin = false;
  Things items;  // those in the ruin, and those that lie next to it
  for (const EntityComponent* piece : clearing->Children()) {
    if (Is(*piece, KavonEntityFlags::Item)) items.push_back(piece);
    if (!Is(*piece, KavonEntityFlags::Ruin)) continue;
    // Only a player who has seen the contents gets a result, so the text never gives away what an
    // unseen ruin holds.
    knowsRuin = std::ranges::count(piece->GetAttributeValue(KavonAttributes::ContentsSeenByPlayers, {}), player.ID());
    std::ranges::copy(values.DependOn(piece)->Children(), std::back_inserter(items));
  }
  const auto wasFound = [&](ItemTypes type) { return std::ranges::count(found, type) > 0; };
  // all_of is true for an empty list, so a known ruin with no items left also gives "Nothing". In
  // a clearing without a ruin, `knowsRuin` stays false and the text is empty.
  return knowsRuin && std::ranges::all_of(items, wasFound, typeOf) ? "Nothing" : "";
}

}  // namespace client::match::WendrikValues
