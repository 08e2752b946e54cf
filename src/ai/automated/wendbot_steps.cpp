/*
 * Carries out the daylight steps other than battle, and the item payments that they share. A step
 * picks its target, asks CanPay(), exhausts items through WendbotExhaust(), and only then takes
 * effect and writes to the log. Explore and quest walk to their target first, while aid, repair
 * and special start from where the pawn stands. An empty path means that the pawn is already
 * there, whereas a missing path means that there is no goal to reach, and the step ends before
 * anything is paid.
 */
#include "ai/automated/wendbot_steps.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "ai/automated/script_steps.h"
#include "ai/automated/wendbot_walk.h"
#include "engine/actions/entity_actions.h"
#include "foundation/util/shuffle.h"
#include "game/cards/draw.h"
#include "game/cards/exhaust.h"
#include "game/cards/order_cards.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_care.h"
#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wendrik_ability.h"
#include "game/rules/gain_vp.h"
#include "game/rules/presentation.h"

namespace ai {
namespace {

// WendbotQuest() and CanQuest() share this number, so that the forecast and the actual payment
// agree.
constexpr int itemsForAQuest = 2;
constexpr std::size_t damageThatSendsIntoHiding = 3;

// Moves the camera to the pawn, and shows an effect there.
Steps<ActionPtr> showAtPawn(WendbotPlayer* bot, const char* effect) {
  co_yield MoveCameraTo(*bot->CurrentBoardNode());
  co_yield PlayFXAt(effect, *bot->Wendrik());
}

// Returns the other players with a piece where the pawn stands, in the order in which their pieces came there.
std::vector<KavonPlayerEntity*> playersAtPawn(const WendbotPlayer& bot) {
  std::vector<KavonPlayerEntity*> players;
  for (const Entity* piece : bot.CurrentBoardNode()->Children()) {
    KavonPlayerEntity* owner = bot.match.GetPlayerForFaction(Faction(*piece));
    // Pieces whose faction has no player in the match are skipped, and so are the bot's own. A
    // player with five pieces here is still listed once.
    if (owner && owner != &bot && !std::ranges::count(players, owner)) players.push_back(owner);
  }
  return players;
}

std::optional<Nodes> pathToQuest(const WendbotPlayer& bot) {
  // The quest area is empty once the deck has run out, and then there is nothing to walk to.
  if (bot.activeQuestArea->Children().empty()) return std::nullopt;
  const Suits suit = Suit(*bot.activeQuestArea->Children().front());
  return PathToNearestClearingWith(bot, [&](const KavonBoardNode& node) { return Suit(node) == suit; });
}

// ---- The special actions of the characters

Steps<ActionPtr> steal(WendbotPlayer* bot, KavonPlayerEntity* giver) {
  // Needs a hand with at least one card, which wendbotStealSpecial() ensures. The shuffle works on
  // a copy of the list, so it makes the stolen card random without reordering the hand.
  Pieces cards = giver->hand->Children();
  foundation::Shuffle(cards);
  const SequenceHelper sequence =
      SequenceFrom("Steal", {cards.front()}, *PieceThatStandsFor(*giver, *bot->CurrentBoardNode()));
  co_yield sequence.Start();
  co_yield Each(showAtPawn(bot, "UseSteal"));
  co_yield PoorManualDexterity(*cards.front(), *giver, *bot);
  co_yield sequence.Stop();
  co_yield AddGameLog(KavonGameLog("log.wendbot.steal").WithFaction(*giver), bot->match);
}

Steps<ActionPtr> salvage(WendbotPlayer* bot, Entity* card) {
  co_yield VornboticCraft(*bot, *card);
  co_yield Each(bot->CheckForBattleTrackAddition());
  co_yield AddGameLog(KavonGameLog("log.wendbot.daylabor").WithName(*card), bot->match);
}

// These functions choose the target of a special action before anything is paid. They return nullopt if the action
// can't or needn't be used.
using Special = std::optional<Steps<ActionPtr>>;

Special wendbotStealSpecial(WendbotPlayer& bot) {
  std::vector<KavonPlayerEntity*> givers = playersAtPawn(bot);
  std::erase_if(givers, [](const KavonPlayerEntity* player) { return player->hand->Children().empty(); });
  if (givers.empty()) return std::nullopt;
  // Pairs compare their first value first, so points decide and pieces here only break ties. A
  // player with 12 points and one piece is chosen before one with 10 points and six pieces.
  const auto standing = [&](const KavonPlayerEntity* player) {
    return std::pair(VictoryPoints(*player),
                     MechanicalMindUtils::PlayerPiecesInClearing(*bot.CurrentBoardNode(), *player));
  };
  return steal(&bot, MaxBy(givers, OrderingOn(standing)));
}

Special wendbotDayLaborSpecial(WendbotPlayer& bot) {
  for (Entity* card : bot.match.playmat->discard->Children()) {
    // Takes the first card in the discard pile that fits, without comparing it with later ones.
    // Cards whose items can't be crafted now are passed over, so the bot doesn't pay for nothing.
    if (CraftingType(*card) == CraftingTypes::OneTime && bot.CraftableItemsExistForCard(*card)) {
      return salvage(&bot, card);
    }
  }
  return std::nullopt;
}

Special wendbotHideoutSpecial(WendbotPlayer& bot) {
  KavonBoardNode* forest = DrawAdjacentForest(bot);
  // Three damaged items are enough to hide, and two aren't. Without a forest to go to, the action
  // is unavailable however many are damaged.
  if (!forest || DamagedItems(bot).size() < damageThatSendsIntoHiding) return std::nullopt;
  return HideIn(&bot, forest);
}

Special specialActs(WendbotPlayer& bot) {
  const ArchetypeID character = bot.WendrikArchetype();
  if (character == archetypes::WendbotPilfererArchetype) return wendbotStealSpecial(bot);
  if (character == archetypes::WendbotSalvagerArchetype) return wendbotDayLaborSpecial(bot);
  if (character == archetypes::WendbotMenderArchetype) return wendbotHideoutSpecial(bot);
  // For other characters WendbotSpecial() does nothing and costs nothing.
  return std::nullopt;
}

}  // namespace

// ---- Explore, quest and aid

Steps<ActionPtr> WendbotExplore(WendbotPlayer* bot) {
  KavonMatch& match = bot->match;
  const std::optional<Nodes> path = PathToNearestClearingWith(*bot, RuinIn);
  if (!path) co_return;
  co_yield Each(Walk(bot, *path));

  KavonBoardNode& clearing = *bot->CurrentBoardNode();
  Entity& ruin = *RuinIn(clearing);
  Pieces finds = ItemsToFind(ruin);
  std::erase_if(finds, [&](const Entity* item) { return !MayTakeFromRuin(*bot, *item); });
  // This is known only after the walk: the ruin may hold nothing that the bot may take, or the
  // walk may have used up its items.
  if (finds.empty() || !CanPay(*bot, 1)) co_return;
  Entity& item = *finds.front();
  co_yield Each(WendbotExhaust(bot, 1));

  const SequenceHelper sequence = SequenceFrom("Explore", {&item}, ruin);
  co_yield sequence.Start();
  co_yield Each(showAtPawn(bot, "UseExplore"));
  co_yield PlayFXAt("Explore", ruin);
  co_yield Make<Move>(item, *bot->satchel, match);
  // The ruin is asked again, after the move, instead of using the filtered list. Items that the
  // bot may not take still count, so they keep the ruin on the board.
  if (ItemsToFind(ruin).empty()) co_yield Make<Move>(ruin, *match.playmat->box, match);
  co_yield sequence.Stop();
  co_yield AddGameLog(
      LogAt(path->empty() ? "log.wendbot.explore.one" : "log.wendbot.explore", *bot, clearing).WithItem(item), match);
  co_yield Each(bot->CheckForBattleTrackAddition());
}

Steps<ActionPtr> WendbotQuest(WendbotPlayer* bot) {
  KavonMatch& match = bot->match;
  const std::optional<Nodes> path = pathToQuest(*bot);
  if (!path) co_return;
  co_yield Each(Walk(bot, *path));
  if (!CanPay(*bot, itemsForAQuest)) co_return;
  co_yield Each(WendbotExhaust(bot, itemsForAQuest));

  Entity& quest = *bot->activeQuestArea->Children().front();
  const SequenceHelper sequence = SequenceFrom("CompleteQuest", {&quest}, *bot->Wendrik());
  co_yield sequence.Start();
  co_yield Each(showAtPawn(bot, "CompleteQuest"));
  // The finished quest must leave the area before DrawQuest() adds the next one, because
  // pathToQuest() and this function treat the front card as the current quest.
  co_yield Make<Move>(quest, *bot->questDiscard, match);
  co_yield sequence.Stop();
  // The gain isn't logged separately, since the quest has its own line below.
  co_yield GainVP(*bot, 1, "quests", {.reportLog = false, .boardSource = bot->Wendrik()});
  co_yield DrawQuest(*bot);
  co_yield AddGameLog(
      LogAt(path->empty() ? "log.wendbot.quest.one" : "log.wendbot.quest", *bot, *bot->CurrentBoardNode()), match);
}

bool CanQuest(const WendbotPlayer& bot) {
  const std::optional<Nodes> path = pathToQuest(bot);
  // Counts one item for each node of the path. A quest two nodes away needs 2 + 2 = 4 items, and
  // one in the bot's own clearing needs 2.
  return path && CanPay(bot, static_cast<int>(path->size()) + itemsForAQuest);
}

ActionPtr DrawQuest(WendbotPlayer& bot) {
  return MoveAll(FirstOf(bot.match.playmat->questsDeck->Children(), 1), *bot.activeQuestArea);
}

Steps<ActionPtr> WendbotAid(WendbotPlayer* bot) {
  KavonMatch& match = bot->match;
  std::vector<KavonPlayerEntity*> players = playersAtPawn(*bot);
  std::erase_if(players, [](const KavonPlayerEntity* player) { return player->itemArea->Children().empty(); });
  // Players without crafted items were removed above, so the one with the fewest points overall
  // may be passed over. Equal points are settled by the lowest FactionScore, and an empty list
  // gives null.
  KavonPlayerEntity* aided = MaxByOrElse(players, ThenBy(Lowest(VictoryPoints), Lowest(FactionScore)));
  if (!aided || !CanPay(*bot, 1)) co_return;

  // The bot's own fresh items limit how many it takes. With 2 fresh items and 3 on offer it takes
  // 2, for 2 points and 2 cards, or 4 of each with the double aid trait. The number is fixed here,
  // because paying shortens the list of fresh items.
  const Pieces taken = FirstOf(aided->itemArea->Children(), static_cast<int>(bot->ExhaustableItems().size()));
  const int items = static_cast<int>(taken.size());
  const bool isDouble = bot->HasTickwellTrait(archetypes::WendbotDoubleAid);
  const int reward = isDouble ? 2 * items : items;
  co_yield Each(WendbotExhaust(bot, items));
  co_yield Each(showAtPawn(bot, "UseAid"));
  // The items arrive only after the payment, so the bot can't exhaust the items it is just
  // receiving to pay for them.
  co_yield MoveAll(taken, *bot->satchel);
  co_yield GainVP(*bot, reward, "aid");
  // If the aided player is an automated opponent, it scores points for the cards. So this may end the match.
  for (int drawn = 0; drawn < reward && !match.WinnerExists(); ++drawn) co_yield Make<Draw>(*aided);

  KavonGameLog line(items > 1 ? "Log.wendbot.aid" : "Log.wendbot.aid.one");
  co_yield AddGameLog(line.WithFaction(*aided).WithAmt(items).WithObject("[items]", LogBuilder::GetItems(taken)),
                      match);
  if (isDouble) co_yield AddGameLog(KavonGameLog("log.trait.helper"), match);
  co_yield Each(bot->CheckForBattleTrackAddition());
}

// ---- Repair and special

Steps<ActionPtr> WendbotRepair(WendbotPlayer* bot) {
  // Takes the first damaged item, whether it is exhausted or not, unlike the evening repair, which
  // prefers items that are ready for use.
  const Pieces damaged = DamagedItems(*bot);
  if (damaged.empty() || !CanPay(*bot, 1)) co_return;
  co_yield Each(WendbotExhaust(bot, 1));
  co_yield Each(Repair(bot, damaged.front(), {}));
  co_yield AddGameLog(KavonGameLog("log.wendbot.repair.daylight"), bot->match);
  co_yield Each(bot->CheckForBattleTrackAddition());
}

Steps<ActionPtr> WendbotSpecial(WendbotPlayer* bot) {
  // The target is chosen before the payment, so a special action that has no target leaves the
  // items fresh.
  Special special = specialActs(*bot);
  if (!special || !CanPay(*bot, 1)) co_return;
  co_yield Each(WendbotExhaust(bot, 1));
  // The chosen steps are moved out and run here, so `special` must not be used afterwards.
  co_yield Each(*std::move(special));
}

// ---- Items of the bot

Pieces DamagedItems(const WendbotPlayer& bot) {
  Pieces items = bot.AllItems();
  std::erase_if(items, [](const Entity* item) { return !IsDamaged(*item); });
  return items;
}

bool CanPay(const WendbotPlayer& bot, int items) { return std::ssize(bot.ExhaustableItems()) >= items; }

// Doesn't check whether there are enough items, so callers make sure of that first. The list is
// built once, before the first item is exhausted, so the loop isn't affected by the changes that
// it causes.
Steps<ActionPtr> WendbotExhaust(WendbotPlayer* bot, int items) {
  for (Entity* item : FirstOf(bot->ExhaustableItems(), items)) co_yield Make<Exhaust>(*item);
}

}  // namespace ai
