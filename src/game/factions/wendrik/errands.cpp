/*
 * Lets a wanderer explore a ruin, complete a quest or repair an item. Cost() decides whether an
 * ability can be used, Targets() lists the quests or damaged items to choose from, and Action()
 * yields its steps one at a time, so that code after a step can read its result. Exploring and
 * completing a quest clear the undo stack once the player has seen or committed to something. A
 * repair instead writes the old state to an undo entry, which Undo() reads back. Moving and
 * exhausting the items is mostly left to the functions in item_care.h.
 */
#include "game/factions/wendrik/errands.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/pickers/choice_pickers.h"
#include "engine/pickers/entity_pickers.h"
#include "foundation/attributes/core_attributes.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_care.h"
#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/records/playmat_records.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

namespace game {
namespace {

// The weight of an item that the player can see in a ruin, but may not take. All other items weigh 1, and the player
// can only choose items up to a total weight of 1.
constexpr int tooHeavyToTake = 99;
constexpr int cardsForAQuest = 2;

// `reward` is used twice, as the end of the text key and as an effect tag, so changing it changes
// both. "Draw2", for example, gives a key that ends in "WendrikActions.Draw2" and the tags
// "QuestOption" and "Draw2".
std::shared_ptr<MutableAttributes> rewardButton(const std::string& reward) {
  const auto button = Make<MutableAttributes>();
  button->SetAttribute(CoreAttributes::Name, Make<LocalizableText>("kavon.varne.actions.WendrikActions." + reward));
  button->SetAttribute(KavonAttributes::VFXTags, {"QuestOption", reward});
  return button;
}

// Builds the choice but doesn't run it. The caller has to yield it before it reads `succeeded` and
// `targets`. complete() tells the two rewards apart by comparing the chosen number with
// WendrikPrompts::DrawCards.
std::shared_ptr<ArchetypeCustomChoice> askForReward(WendrikPlayer& player, const Entity& quest, int points) {
  const auto score = rewardButton("GainVP");
  score->SetAttribute(KavonAttributes::VictoryPoints, points);
  const auto pick =
      Make<ArchetypeCustomChoice>(ArchetypeCustomChoice::Buttons{rewardButton("Draw2"), score}, player.match);
  pick->Ask(player, WendrikPrompts::QuestReward);
  pick->kind = "CompleteQuestOptions";
  // The choice can be declined, because nothing has been paid for the quest yet. complete() treats
  // that as a cancelled quest.
  pick->forced = false;
  pick->source = quest.entityID;
  pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::Cancel);
  return pick;
}

}  // namespace

// ---- Explore

CostPtr WendrikExploreAbility::Cost(const Context&) {
  // The cost is the exhausting of the torch itself, so Action() has no step for it. The quest and
  // repair abilities differ: their costs are mere checks, and their items are exhausted while the
  // action runs.
  return Make<ExhaustItem>(ItemTypes::Torch, match)->Then(WendrikPositionHasRuin(match));
}

Steps<ActionPtr> WendrikExploreAbility::Action(Context) {
  co_yield SetChosenAbility();
  co_yield ClearUndoStack(match);  // the player is about to see what was hidden
  if (Entity* ruin = RuinIn(place())) {
    co_yield Each(explore(ruin));
  }
  co_yield ClearChosenAbility();
  co_yield FireEvent("PostExplore", match);
}

// Explores again from the start. Action() ignores its context and doesn't exhaust a torch, so
// going through it a second time doesn't spend another one.
Steps<ActionPtr> WendrikExploreAbility::Resume() { return Action(Context(wanderer())); }

Steps<ActionPtr> WendrikExploreAbility::explore(Entity* ruin) {
  WendrikPlayer& player = wanderer();
  const Pieces items = ItemsToFind(*ruin);
  const auto mayTake = [&](const Entity* item) { return MayTakeFromRuin(player, *item); };
  const bool findsAny = std::ranges::any_of(items, mayTake);
  // There is nothing to decide if the ruin is empty or holds a single item that may be taken. A
  // single item that may not be taken goes on to the choice below, so that the player still sees
  // it. For an empty ruin `findsAny` is false, which also keeps front() from being called on an
  // empty list.
  if (items.empty() || (items.size() == 1 && findsAny)) {
    co_yield Each(resolve(ruin, findsAny ? items.front() : nullptr));
    co_return;
  }

  // The game is saved now, so that a player who has seen the items can't leave the match and choose something else.
  player.SaveGame({.clearDisplayActions = true});
  std::vector<EntityID> seenBy = ruin->GetAttributeValue(KavonAttributes::ContentsSeenByPlayers, {});
  seenBy.push_back(player.entityID);
  co_yield ChangeAttribute(*ruin, KavonAttributes::ContentsSeenByPlayers, std::move(seenBy));
  if (!findsAny) {
    co_yield AddGameLog(
        KavonGameLog("log.wendrik.explore.failure").WithFaction(player).WithSuit(place()).WithZoom(place()), match);
  }

  if (findsAny) co_yield FirstTimeHint(FirstTimeHints::WendrikFirstTimeExploreChoice, player);
  OrderedMap<Entity*, int> weights;
  // With one item that may be taken and one that may not, the weights are 1 and 99 and the limit
  // is 1, so just the first one fits. If nothing may be taken, the limit is 0 and the choice
  // merely shows the items.
  for (Entity* item : items) weights[item] = mayTake(item) ? 1 : tooHeavyToTake;
  const auto pick = Make<KnapsackSelectedFrom>(weights, findsAny ? 1 : 0,
                                               KnapsackSelectionMode::AsMuchAsPossibleButNoMoreThan, match);
  pick->Ask(player, WendrikPrompts::RuinItem);
  pick->kind = "ExploreItemChoice";
  // The player must take something if that is possible, but must be able to close the choice if it
  // isn't.
  pick->forced = pick->autoForceOuter = findsAny;
  co_yield pick;
  // Without a valid pick resolve() isn't run, so the ruin keeps its items and no point is scored.
  if (pick->succeeded && mayTake(pick->targets.front())) {
    co_yield Each(resolve(ruin, pick->targets.front()));
  }
}

// `item` is null if the ruin was empty.
Steps<ActionPtr> WendrikExploreAbility::resolve(Entity* ruin, Entity* item) {
  WendrikPlayer& player = wanderer();
  const SequenceHelper sequence = SequenceFrom("Explore", item ? Pieces{item} : Pieces(), *ruin);
  co_yield sequence.Start();
  co_yield Each(showUse("UseExplore"));
  ObjectAttributes find;
  if (item) find.SetAttribute(KavonAttributes::VFXTags, {EnumUtil::ToString(ItemType(*item))});
  co_yield PlayFXAt("Explore", *ruin, find);
  if (item) {
    co_yield Each(TakeItem(&player, item, "Explore"));
    // The point isn't logged here, because the line added after the sequence reports the item and
    // the point together.
    co_yield GainVP(player, 1, "explore", {.reportLog = false, .boardSource = ruin});
  }
  // This check has to follow TakeItem(), because until then the last item would still be in the
  // ruin. A ruin that was empty from the start is removed here too.
  if (ItemsToFind(*ruin).empty()) co_yield Make<Move>(*ruin, *match.playmat->box, match);
  co_yield sequence.Stop();

  // PointsToScore() can turn the point into 0, and the log then uses the text without points. The
  // missing item is tested first, so an empty ruin gets its own text whatever the score would be.
  const bool scores = PointsToScore(player, 1) > 0;
  KavonGameLog line(!item ? "Log.Explore.NoItems" : scores ? "Log.Explore" : "Log.Explore.NoPoints");
  if (item) line.WithItem(*item);
  co_yield AddGameLog(line.WithFaction(player).WithSuit(place()).WithZoom(place()), match);
  // Comes after the item has been moved, so that the new item counts towards the collection.
  co_yield Each(CheckCollector(&player));
  if (item) co_yield FirstTimeHint(FirstTimeHints::WendrikItemAcquire, player, *item);
}

std::shared_ptr<AIChoice> WendrikExploreAbility::Evaluate(const KavonAIChoiceContext& context) {
  return Make<AIChoiceSelectionWithTargets>(this, context, judgementOf(context).ExploreRank(place()));
}

// ---- Quest

CostPtr WendrikQuestAbility::Cost(const Context&) {
  // Asks the same method as Targets(), so the ability is available exactly when there is a quest
  // to choose.
  return BoolCost(!wanderer().GetAvailableQuestsToComplete().empty(), match);
}

TargetInformations WendrikQuestAbility::Targets(Context&) {
  return BuildEntityListTI(wanderer().GetAvailableQuestsToComplete(),
                           "kavon.varne.abilities.WendrikAbilities.WendrikQuestAbility", {.kind = "ChooseQuest"});
}

Steps<ActionPtr> WendrikQuestAbility::Action(Context context) {
  Entity* quest = GetAbilityEntityTarget(context);
  if (!quest) co_return;
  co_yield SetChosenAbility();
  const auto record = Make<QuestInfo>();
  record->questToComplete = quest->entityID;
  // Recorded before the event is fired, so that whatever reacts to the event can look up the
  // chosen quest.
  co_yield match.SetQuestInfo(record);
  co_yield FireEvent("PostQuestSelection", match);
  co_yield Each(complete(quest));
  co_yield ClearChosenAbility();
}

// Completes the quest, unless the player cancels the choice of a reward.
Steps<ActionPtr> WendrikQuestAbility::complete(Entity* quest) {
  WendrikPlayer& player = wanderer();
  // The quest hasn't been moved to the discard yet, so it is added by hand. If two quests of this
  // suit were completed before, PointsToScore() is asked about 3 points.
  const int points = PointsToScore(player, player.CompletedQuests(Suit(*quest)) + 1);
  const auto pick = askForReward(player, *quest, points);
  co_yield pick;
  // Up to here no item is exhausted and no quest is moved, so cancelling needs no cleanup.
  // Action() still clears the chosen ability afterwards.
  if (!pick->succeeded || pick->targets.front() < 0) {
    co_yield FireEvent("QuestCancelled", match);
    co_return;
  }
  // Waits until the reward is chosen, so that a cancelled quest leaves the earlier undo steps in
  // place.
  co_yield ClearUndoStack(match);

  const SequenceHelper sequence = SequenceFrom("CompleteQuest", {quest}, pawn());
  co_yield sequence.Start();
  co_yield Each(showUse("CompleteQuest"));
  co_yield Make<Move>(*quest, *player.questDiscard, match);
  co_yield sequence.Stop();

  const std::vector<ItemTypes> items = ItemList(*quest);
  KavonGameLog line("Log.Quest");
  line.WithFaction(player).WithName(*quest).WithObject("[item icon]", LogBuilder::GetItemString(items.front()));
  co_yield AddGameLog(line.WithObject("[item icon 2]", LogBuilder::GetItemString(items.back())), match);

  // If the player chose points but `points` is 0, neither branch runs. The quest is still
  // completed and its items are still exhausted.
  if (pick->targets.front() == WendrikPrompts::DrawCards) {
    for (int drawn = 0; drawn < cardsForAQuest; ++drawn) co_yield Make<Draw>(player);
    co_yield AddGameLog(KavonGameLog("Log.Quest.Draw.Reward").WithFaction(player), match);
  } else if (points > 0) {
    co_yield GainVP(player, points, "quests", {.reportLog = false, .boardSource = &pawn()});
    co_yield AddGameLog(KavonGameLog("Log.Quest.Point.Reward").WithFaction(player).WithAmt(points), match);
  }

  // The items are exhausted one after another. If a quest asks for the same type twice, the first
  // item is already exhausted when the second one is looked for, so two different items pay.
  for (ItemTypes type : items) co_yield Make<ExhaustItem>(type, match);
  co_yield Make<DrawCard>(*match.playmat->questsDeck, *match.playmat->availableQuests, match);
  co_yield ChangeAttribute(player, KavonAttributes::FirePostQuest, true);
}

std::shared_ptr<AIChoice> WendrikQuestAbility::Evaluate(const KavonAIChoiceContext& context) {
  // A quest is worth as much as the number of quests of its suit completed so far, which favours
  // the one that scores most. A first quest of a suit gets 0, which is still above the -1 passed
  // here.
  return bestTarget(context, -1, [&](const Entity& quest) { return wanderer().CompletedQuests(Suit(quest)); });
}

// ---- Repair

CostPtr WendrikRepairAbility::Cost(const Context&) {
  return BoolCost(!wanderer().GetAllDamagedItems().empty(), match)->Then(ItemExistsToExhaust(ItemTypes::Hammer, match));
}

TargetInformations WendrikRepairAbility::Targets(Context&) {
  return BuildEntityListTI(wanderer().GetAllDamagedItems(),
                           "kavon.varne.abilities.WendrikAbilities.WendrikRepairAbility", {.kind = "RepairChoice"});
}

Steps<ActionPtr> WendrikRepairAbility::Action(Context context) {
  Entity* item = GetAbilityEntityTarget(context);
  if (!item) co_return;
  WendrikPlayer& player = wanderer();
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, item->entityID);
  // Has to be noted before Repair() changes the list. The whole list is kept, so an item that was
  // both damaged and exhausted gets both statuses back.
  co_yield undo.ChangeAttribute(KavonAttributes::StatusList, item->GetAttributeValue(KavonAttributes::StatusList, {}));

  co_yield Each(showUse("UseRepair"));
  co_yield Each(Repair(&player, item, {.undoNode = &undo}));
  co_yield Each(SpendItem(&player, ItemTypes::Hammer, &undo));
}

Steps<ActionPtr> WendrikRepairAbility::Undo(UndoNode* node, Context) {
  WendrikPlayer& player = wanderer();
  Entity& item = *Noted(*node, KavonAttributes::ChosenEntity);
  // The repaired item may be a hammer that was then exhausted to pay for the repair. Restoring the hammer's old state
  // also refunds this cost.
  const bool paidForItself = IsExhausted(item) && !IsExhausted(*node);
  co_yield PlayFXAt("UndoUseRepair", pawn());
  // Must come after `paidForItself` is worked out, which compares the item's present state with
  // the noted one. A hammer noted as damaged that is now exhausted paid for itself. One noted as
  // damaged and exhausted was exhausted before the repair, so another hammer paid and is refunded
  // below.
  co_yield ChangeAttribute(item, KavonAttributes::StatusList, node->GetAttributeValue(KavonAttributes::StatusList, {}));
  // Repair() may have moved the item to its home, and a damaged item belongs in the satchel.
  if (item.Parent() != player.satchel) co_yield Make<Move>(item, *player.satchel, match);
  if (!paidForItself) {
    co_yield Each(RefundItems(&player, ItemTypes::Hammer, node));
  }
}

std::shared_ptr<AIChoice> WendrikRepairAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, 0, &IWendrikJudgement::RepairRank);
}

}  // namespace game
