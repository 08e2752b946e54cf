/*
 * Plays the setup and the turn of the bot as coroutines that yield one action after another.
 * Birdsong, daylight and evening work only while the turn is at their own checkpoint, and each
 * ends by setting the next turn location. Daylight runs a list of steps chosen by the order card,
 * and keeps its position in an attribute so that a resumed match can go on from there. The evening
 * then restores items for the next turn.
 */
#include "ai/automated/wendbot.h"

#include <algorithm>

#include "ai/automated/wendbot_steps.h"
#include "ai/automated/wendbot_walk.h"
#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "foundation/util/shuffle.h"
#include "game/attributes.h"
#include "game/cards/order_cards.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_care.h"
#include "game/factions/wendrik/wendrik_setup.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/presentation.h"
#include "game/turn/checkpoints.h"

namespace ai {
namespace {

constexpr std::size_t itemsThatForceRetreat = 2;  // with at most this many undamaged items, the bot retreats

using DaylightStep = Steps<ActionPtr> (*)(WendbotPlayer*);

// WendbotDaylightIndex counts positions in these lists. Reordering a list would therefore make a
// saved match resume at a different step. Without a valid suit the list is empty, and no step is
// taken.
std::vector<DaylightStep> daylightActionsPerSuit(Suits order) {
  switch (order) {
    case Suits::Rabbit:
      return {WendbotBattle, WendbotRepair, WendbotSpecial};
    case Suits::Fox:
      return {WendbotExplore, WendbotBattle, WendbotSpecial};
    case Suits::Mouse:
      return {WendbotQuest, WendbotAid, WendbotBattle, WendbotRepair};
    case Suits::Bird:
      return {WendbotExplore, WendbotQuest, WendbotAid, WendbotBattle};
    default:
      return {};
  }
}

// The base number of refreshes in an evening. refresh() adds two if nothing is damaged, so Easy
// gives 3 or 5, and the hardest two levels give 5 or 7.
int refreshesAt(VornbotDifficulty level) {
  switch (level) {
    case VornbotDifficulty::Easy:
      return 3;
    case VornbotDifficulty::Challenging:
    case VornbotDifficulty::Nightmare:
      return 5;
    default:
      return 4;
  }
}

}  // namespace

// ---- Set-up

Steps<ActionPtr> WendbotSetup::placePieces() {
  Nodes forests = match.playmat->board->NodesCanPlacePiece(player);
  std::erase_if(forests, [](const KavonBoardNode* node) { return !node->IsForest(); });
  const auto clearingsAround = [](const KavonBoardNode* forest) {
    return std::ranges::count_if(forest->Neighbors(), &KavonBoardNode::IsClearing);
  };
  // Ties are settled at random: of forests that touch 3, 5 and 5 clearings, one of the two with 5
  // is drawn.
  KavonBoardNode& start = *match.random.Element(AllMaxBy(forests, OrderingOn(clearingsAround)));

  const SequenceHelper sequence("Setup", match);
  co_yield sequence.Start();
  co_yield MoveCameraTo(start);
  co_yield Make<Move>(*player.Wendrik(), start, match);
  co_yield DrawQuest(player);
  co_yield Each(SetupRuinItems(&player));
  co_yield Each(createStartingItems());
  co_yield sequence.Stop();
}

Steps<ActionPtr> WendbotSetup::createStartingItems() {
  using enum ItemTypes;
  std::vector types = {Boot, Sack, Torch, Crossbow, Sword, TeaPot, Hammer};
  foundation::Shuffle(types);
  // Each type is listed once, so cutting the shuffled list short gives random items without
  // duplicates.
  types.resize(player.WendrikArchetype() == archetypes::WendbotSalvagerArchetype ? 3 : 4);
  for (ItemTypes type : types) {
    Entity& item = Create<KavonItem>(match, type, &player);
    item.MoveTo(player.satchel);
    co_yield Make<AddEntity>(item);
  }
}

// ---- The turn

Steps<ActionPtr> WendbotBirdsongAction::execute() {
  if (!isAt(Checkpoints::Birdsong)) co_return;
  co_yield DrawOrderCardAndMaybeCraft(player);
  co_yield Each(player.CheckForBattleTrackAddition());

  // Two undamaged items make the bot retreat, and three don't. The checkpoint is tested again
  // because the actions above may have changed the turn location.
  const bool mustRetreat = player.DamageableItems().size() <= itemsThatForceRetreat && isAt(Checkpoints::Birdsong);
  KavonBoardNode* forest = mustRetreat ? DrawAdjacentForest(player) : nullptr;
  if (forest) co_yield Each(HideIn(&player, forest));
  // If no forest was found, the bot stays where it is and plays its daylight, however few items it
  // has left.
  co_yield player.SetCurrentTurnLocation(forest ? Checkpoints::DaylightDone : Checkpoints::BirdsongDone);
}

Steps<ActionPtr> WendbotDaylightAction::execute() {
  // The list isn't saved but rebuilt from the order card. That works after a resume because the
  // card is discarded only in the evening.
  const std::vector<DaylightStep> steps = daylightActionsPerSuit(OrderSuit(player));
  int index = player.GetAttributeValue(KavonAttributes::WendbotDaylightIndex, 0);
  while (index < std::ssize(steps) && isAt(Checkpoints::Daylight)) {
    // A battle that was interrupted is continued, not begun, so the triggers aren't removed before
    // its remaining reactions.
    if (!IsMidBattleStep(player)) co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
    co_yield Each(steps[index](&player));
    // The index rises only after the whole step. A match saved within step 1 resumes at step 1,
    // and one saved after this line resumes at step 2.
    co_yield ChangeAttribute(player, KavonAttributes::WendbotDaylightIndex, ++index);
    player.SaveGame({.force = true});
  }
  while (isAt(Checkpoints::Daylight) && player.HasTickwellTrait(archetypes::WendbotSeeker) && CanQuest(player)) {
    co_yield Each(WendbotQuest(&player));
  }
  if (!isAt(Checkpoints::Daylight)) co_return;
  // Without this reset, the next daylight would start behind the last step of its list and do
  // nothing.
  co_yield ChangeAttribute(player, KavonAttributes::WendbotDaylightIndex, 0);
  co_yield player.SetCurrentTurnLocation(Checkpoints::DaylightDone);
}

Steps<ActionPtr> WendbotEveningAction::execute() {
  constexpr int turnOver = 630;
  if (!isAt(Checkpoints::Evening)) co_return;
  co_yield Each(refresh());
  co_yield Each(repair());
  co_yield Each(player.CheckForBattleTrackAddition());
  co_yield DiscardOrderCard(player);
  co_yield Each(ScoreNightmare(&player));
  co_yield player.SetCurrentTurnLocation(turnOver);
}

// Refreshes exhausted items: two more than usual if no item is damaged.
Steps<ActionPtr> WendbotEveningAction::refresh() {
  Pieces items = player.DamageableItems();
  std::erase_if(items, [](const Entity* item) { return !IsExhausted(*item); });
  // At Easy, with no damaged item, up to 3 + 2 = 5 items are refreshed. With one damaged item it
  // is 3.
  items = FirstOf(items, refreshesAt(player.GetDifficulty()) + (DamagedItems(player).empty() ? 2 : 0));
  for (Entity* item : items) co_yield Each(Refresh(&player, item));
  if (!items.empty()) co_yield tell("log.wendbot.evening.refresh", items);
}

// In a forest, repairs all items, and elsewhere one or two. Items that aren't exhausted come first, because the bot can
// use them at once.
Steps<ActionPtr> WendbotEveningAction::repair() {
  Pieces items = DamagedItems(player);
  // The partition is stable, so the order within both groups is kept. Damaged items A (exhausted),
  // B and C become B, C, A, and a limit of one repairs B.
  std::ranges::stable_partition(items, [](const Entity* item) { return !IsExhausted(*item); });
  if (!player.CurrentBoardNode()->IsForest()) {
    items = FirstOf(items, player.HasTickwellTrait(archetypes::WendbotRampage) ? 2 : 1);
  }
  // The single repairs aren't logged, because one line below names all the items together.
  for (Entity* item : items) co_yield Each(Repair(&player, item, {.logEntry = false}));
  if (!items.empty()) co_yield tell("log.wendbot.evening.repair", items);
}

ActionPtr WendbotEveningAction::tell(std::string_view key, const Pieces& items) const {
  return AddGameLog(KavonGameLog(key).WithFaction(player).WithObject("[items]", LogBuilder::GetItems(items)), match);
}

}  // namespace ai
