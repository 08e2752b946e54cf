/*
 * Sets up a wanderer's seat and keeps its items. Registration ties the player class, its abilities
 * and its undo handlers to the IDs by which the game finds them. Initialize then creates the item
 * areas, on which nearly all the later answers rest. Tea pots, coins and sacks have tracks of
 * their own, and other items lie in the satchel. The number of items on a track sets how much the
 * player refreshes, draws and can carry, so moving an item between areas changes these numbers at
 * once, with no separate counter to update.
 */
#include "game/factions/wendrik/wendrik_player.h"

#include <algorithm>

#include "engine/actions/decorators.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/seats.h"
#include "game/factions/equipment.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/aid.h"
#include "game/factions/wendrik/attacks.h"
#include "game/factions/wendrik/errands.h"
#include "game/factions/wendrik/pawn_moves.h"
#include "game/factions/wendrik/specials.h"
#include "game/factions/wendrik/wendrik_setup.h"
#include "game/factions/wendrik/wendrik_turn.h"
#include "game/match/kavon_match.h"
#include "game/pickers/game_pickers.h"
#include "game/rules/move_pieces.h"
#include "game/rules/presentation.h"
#include "game/rules/rule_numbers.h"
#include "game/rules/undo_actions.h"
#include "game/setup/match_init_data.h"
#include "game/setup/standard_decks.h"

// The player class of a wanderer, and its items.
namespace game {
namespace {

// Sacks beyond this number go to the satchel, where they take up room like other items.
constexpr int sacksOnTrack = 3;
constexpr int satchelSize = 6;
constexpr int itemsPerSack = 2;

// The effects that the player's display shows when an item changes. `sequences` are the events that have these effects,
// such as "Repair". The other fields are the effects for a coin, a tea pot and a sword, or nullptr for no effect. For
// example, if a coin is refreshed, the display shows "IncreaseCardDraw", because the player now draws more cards.
struct ItemEffects {
  std::initializer_list<std::string_view> sequences;
  const char* coin;
  const char* teaPot;
  const char* sword;
};
constexpr ItemEffects itemEffects[] = {
    {{"Refresh"}, "IncreaseCardDraw", "IncreaseRefresh", nullptr},
    {{"ExhaustItem"}, "DecreaseCardDraw", "DecreaseRefresh", nullptr},
    {{"BattleDamage", "Discard"}, "DecreaseCardDraw", "DecreaseRefresh", "DecreaseSword"},
    {{"Explore", "Repair", "Aid", "CraftCard"}, "IncreaseCardDraw", "IncreaseRefresh", "IncreaseSword"},
};

// Each event name is in one row at most. Null comes back for an unknown event, for an item type
// without a column, and for an empty cell, such as a sword that is exhausted.
const char* effectFor(ItemTypes type, std::string_view sequence) {
  for (const ItemEffects& row : itemEffects) {
    if (!std::ranges::count(row.sequences, sequence)) continue;
    if (type == ItemTypes::GoldStack) return row.coin;
    if (type == ItemTypes::TeaPot) return row.teaPot;
    if (type == ItemTypes::Sword) return row.sword;
  }
  return nullptr;
}

// Takes the list by value, so the caller's items stay as they were, and their order is kept.
std::vector<Entity*> those(std::vector<Entity*> items, bool (*condition)(const Entity&)) {
  std::erase_if(items, [&](const Entity* item) { return !condition(*item); });
  return items;
}

int countOf(ItemTypes type, const std::vector<Entity*>& items) {
  return static_cast<int>(std::ranges::count_if(items, [&](const Entity* item) { return ItemType(*item) == type; }));
}

int itemsIn(const Entity* area) { return static_cast<int>(area->Children().size()); }

}  // namespace

void RegisterWendrik() {
  // Both wanderer factions share one class, so code that must tell two wanderers apart has to
  // compare the faction or the player, not the type.
  Seats::Add<WendrikPlayer>("WendrikPlayer", {Factions::Wendrik, Factions::SecondWendrik});
  RegisterAbility<WendrikMoveAbility>(abilities::WendrikMoveAbility);
  RegisterAbility<WendrikBattleAbility>(abilities::WendrikBattleAbility);
  RegisterAbility<WendrikStrikeAbility>(abilities::WendrikStrikeAbility);
  RegisterAbility<WendrikExploreAbility>(abilities::WendrikExploreAbility);
  RegisterAbility<WendrikQuestAbility>(abilities::WendrikQuestAbility);
  RegisterAbility<WendrikRepairAbility>(abilities::WendrikRepairAbility);
  RegisterAbility<WendrikAidAbility>(abilities::WendrikAidAbility);
  RegisterAbility<StealAbility>(abilities::StealAbility);
  RegisterAbility<HideoutAbility>(abilities::HideoutAbility);
  RegisterAbility<SalvagerAbility>(abilities::SalvagerAbility);
  RegisterAbility<InstigateAbility>(abilities::InstigateAbility);
  RegisterAbility<ScorchedEarthAbility>(abilities::ScorchedEarthAbility);
  // The undo actions are found by these IDs, so a new kind of undoable step needs an entry here as
  // well as its handler.
  KavonUndoActions::Add(ActionUndoIDs::SetWendrikCharacter, UndoSetWendrikCharacter);
  KavonUndoActions::Add(ActionUndoIDs::PlaceInitialWendrikPawn, UndoPlaceInitialWendrikPawn);
  KavonUndoActions::Add(ActionUndoIDs::WendrikBirdsongRefresh, WendrikBirdsongUndoRefresh);
  KavonUndoActions::Add(ActionUndoIDs::WendrikBirdsongSlip, TakeBackMove);
  KavonUndoActions::Add(ActionUndoIDs::WendrikItemDiscard, UndoDiscardItems);
}

WendrikPlayer& WandererOf(const UndoNode& node) {
  // A node can name its wanderer, who need not be the one whose turn it is. If it names none, the
  // current player is used, and the cast throws if that player isn't a wanderer.
  auto* named = dynamic_cast<WendrikPlayer*>(Noted(node, KavonAttributes::ChosenEntity));
  return named ? *named : dynamic_cast<WendrikPlayer&>(*dynamic_cast<KavonMatch&>(node.match).CurrentPlayer());
}

WendrikPlayer::WendrikPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings,
                             std::string entityName)
    : KavonPlayerEntity(match, std::move(settings), std::move(entityName)),
      IWendrikPlayerProperties(static_cast<KavonPlayerEntity&>(*this)) {
  decrementRemainingActionsInBattle = false;
}

WendrikPlayer::WendrikPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent)
    : KavonPlayerEntity(match, stored, parent), IWendrikPlayerProperties(static_cast<KavonPlayerEntity&>(*this)) {
  // Set again here because a player restored from stored data doesn't go through the other
  // constructor.
  decrementRemainingActionsInBattle = false;
}

void WendrikPlayer::Initialize() {
  satchel = CreateArea<KavonItemArea>(*this, EntityNames::Satchel);
  teaArea = CreateArea<KavonItemArea>(*this, EntityNames::TeaArea);
  goldArea = CreateArea<KavonItemArea>(*this, EntityNames::GoldArea);
  bagArea = CreateArea<KavonItemArea>(*this, EntityNames::BagArea);
  activeCardArea = CreateArea(*this, EntityNames::ActiveCardArea);
  questDiscard = CreateArea(*this, EntityNames::QuestDiscard);
  commonWendrikInitialize(StandardDecks::WendriksDeck);

  if (match.matchInitData->scenarioRules.peacefulWanderer) {
    CreateFactionAbilities(*this, {abilities::WendrikBattleAbility, abilities::WendrikStrikeAbility});
  } else {
    CreateFactionAbilities(*this);
  }
  // Comes last, since it lists the entity IDs of the abilities that were created just above.
  SetAttribute(KavonAttributes::PossibleAvailableSelections, GetPossibleDaylightAbilities());
}

std::shared_ptr<PlayerSetupAction> WendrikPlayer::GetSetupActions() { return Make<WendrikSetup>(*this); }
ActionPtr WendrikPlayer::GetBirdsongActions() { return Make<WendrikBirdsongAction>(*this); }
ActionPtr WendrikPlayer::GetDaylightActions() { return Make<WendrikDaylightAction>(*this); }
ActionPtr WendrikPlayer::GetEveningActions() { return Make<WendrikEveningAction>(*this); }
bool WendrikPlayer::AtEndOfTurn() { return CurrentTurnLocation() == WendrikCheckpoints::TurnDone; }

// Whatever the piece and whoever removes it, it goes to the box.
Entity& WendrikPlayer::GetRemoveDestination(Entity&, KavonPlayerEntity&) { return *match.playmat->box; }

// ---- Items

std::vector<Entity*> WendrikPlayer::AllItems() const {
  std::vector<Entity*> items;
  // This order matters to ExhaustItem, which takes the first fresh match if the satchel has none.
  for (const Entity* area : {teaArea, goldArea, bagArea, satchel}) {
    std::ranges::copy(area->Children(), std::back_inserter(items));
  }
  return items;
}

std::vector<Entity*> WendrikPlayer::GetAllUnexhaustedItems() const { return those(AllItems(), IsFresh); }

std::vector<Entity*> WendrikPlayer::GetAllExhaustedOrDamagedItems() const {
  // The exact opposite of GetAllUnexhaustedItems, so each item is in one of the two lists and not
  // in both.
  return those(AllItems(), [](const Entity& item) { return !IsFresh(item); });
}

// Looks in the satchel alone, so it relies on damaged items being moved off the tracks.
std::vector<Entity*> WendrikPlayer::GetAllDamagedItems() const { return those(satchel->Children(), IsDamaged); }

int WendrikPlayer::FreshItems(ItemTypes type) const { return countOf(type, GetAllUnexhaustedItems()); }

int WendrikPlayer::UndamagedSwords() const { return countOf(ItemTypes::Sword, DamageableItems()); }

KavonItemArea& WendrikPlayer::GetItemHome(ItemTypes type) const {
  if (type == ItemTypes::TeaPot) return *teaArea;
  if (type == ItemTypes::GoldStack) return *goldArea;
  // Depends on how full the track is at the time of the call. With two sacks on the track, the
  // next one goes there as the third, and the one after that goes to the satchel. The state of the
  // item isn't known here, so callers must ask for items that belong on a track.
  return type == ItemTypes::Sack && itemsIn(bagArea) < sacksOnTrack ? *bagArea : *satchel;
}

ActionPtr WendrikPlayer::GetHUDItemVFXAction(const Entity& item, std::string_view sequenceContext) {
  const char* effect = effectFor(ItemType(item), sequenceContext);
  // Returns an action that does nothing instead of null, so callers can yield the result without a
  // check.
  return effect ? PlayFXAt(effect, *this) : Make<NoopAction>(match);
}

std::string WendrikPlayer::CollectorAchievement() const {
  const std::vector<Entity*> items = AllItems();
  // Invalid is a value of the enum but not a real item, so it counts as held. Without this, the
  // achievement could not be reached. Exhausted and damaged items count too.
  const auto isHeld = [&](ItemTypes type) { return type == ItemTypes::Invalid || countOf(type, items) > 0; };
  return std::ranges::all_of(EnumUtil::Values<ItemTypes>(), isHeld) ? "collector" : "";
}

// Exhausted items on a track would not be offered, so they must have been moved to the satchel
// when they were exhausted.
std::vector<Entity*> WendrikPlayer::GetRefreshOptions() const { return those(satchel->Children(), IsExhausted); }

// Can be more than the number of items in GetRefreshOptions, as it isn't limited here.
int WendrikPlayer::GetRefreshAmount() const { return ItemsRefreshed + RefreshesPerTeaPot * itemsIn(teaArea); }

// One more card for each coin on the track. A coin in the satchel adds nothing.
int WendrikPlayer::AdditionalDraws() { return itemsIn(goldArea); }

int WendrikPlayer::GetItemsForDiscard() const {
  // Each sack on the track makes room for two more items. With 11 items and two sacks, 11 - 6 - 4
  // leaves 1 to discard. With 9 items the sum is -1, which becomes 0.
  return std::max(0, itemsIn(satchel) - satchelSize - itemsPerSack * itemsIn(bagArea));
}

TargetMap WendrikPlayer::GetSelectedItemsForDiscard() const {
  // The player must choose exactly the surplus, from the satchel alone, so items on the tracks are
  // not at risk. If nothing is over the limit, the number to choose is 0.
  return {{entityID, {ChooseExactly(GetItemsForDiscard(), satchel->Children(), "WendrikDiscardChoice")}}};
}

int WendrikPlayer::OpenItemSlots() const {
  // Exhausted and damaged sacks give no room. The result isn't held at zero: with one fresh sack
  // and 9 items in the satchel, 6 + 2 - 9 gives -1, so callers should test for a number above
  // zero.
  return satchelSize + itemsPerSack * FreshItems(ItemTypes::Sack) - itemsIn(satchel);
}

}  // namespace game
