/*
 * Carries out the specials for stealing, repairing and salvaging. Cost() decides whether an
 * ability is available, Targets() lists the choices, Action() carries it out, and Evaluate() rates
 * it for automated play. All three actions stop before using the torch if nothing was chosen.
 * Repairing and salvaging note their targets on an undo entry, which Undo() reads to reverse them;
 * stealing has no undo.
 */
#include "game/factions/wendrik/specials.h"

#include <algorithm>
#include <functional>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "foundation/util/shuffle.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_care.h"
#include "game/factions/wendrik/item_damage.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/setup/faction_utils.h"

// Special abilities of the wanderer that remove no pieces from the board. Those that do are in havoc.cpp, and the
// warden's is in warden.cpp.
namespace game {
namespace {

// Limits both the player's choice and the items that Evaluate() selects.
constexpr int repairsInHideout = 3;

}  // namespace

// ---- Steal

CostPtr StealAbility::Cost(const Context&) {
  return OtherPlayersInWendrikPawnLocation(match)->Then(ItemExistsToExhaust(ItemTypes::Torch, match));
}

TargetInformations StealAbility::Targets(Context&) {
  Pieces victims = wanderer().GetPlayersToAid();
  // Drops players with empty hands, since there is nothing to steal. Tickwell factions stay,
  // because Action() draws a card instead.
  std::erase_if(victims, [](const Entity* piece) {
    return OwnerOf(*piece).hand->Children().empty() && !FactionUtils::IsTickwellFaction(Faction(*piece));
  });
  return BuildEntityListTI(victims, "kavon.varne.abilities.WendrikAbilities.StealAbility");
}

Steps<ActionPtr> StealAbility::Action(Context context) {
  const Entity* piece = GetAbilityEntityTarget(context);
  if (!piece) co_return;
  WendrikPlayer& player = wanderer();
  KavonPlayerEntity& victim = OwnerOf(*piece);
  const KavonGameLog line = KavonGameLog("Log.Steal").WithFaction(player).WithFaction2(victim);

  // Shuffles a copy, so the order of the victim's hand doesn't change. The first card of the copy
  // is the random one.
  if (Pieces cards = victim.hand->Children(); !cards.empty()) {
    foundation::Shuffle(cards);
    const SequenceHelper sequence = SequenceFrom("Steal", {cards.front()}, *PieceThatStandsFor(victim, place()));
    co_yield sequence.Start();
    co_yield Each(showUse("UseSteal"));
    co_yield Make<Move>(*cards.front(), *player.hand, match);
    co_yield sequence.Stop();
    co_yield AddGameLog(line, match);
  } else if (FactionUtils::IsTickwellFaction(victim.faction)) {
    co_yield Make<Draw>(player);
    co_yield AddGameLog(line, match);
    co_yield AddGameLog(KavonGameLog("log.steal.tickwell"), match);
  }
  // Exhausts the torch directly instead of through SpendItem(), which the other two specials give
  // an undo node.
  co_yield Make<ExhaustItem>(ItemTypes::Torch, match);
}

// Prefers the player with the most cards in hand.
std::shared_ptr<AIChoice> StealAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, 0,
                    [](const Entity& piece) { return static_cast<int>(OwnerOf(piece).hand->Children().size()); });
}

// ---- Hideout

CostPtr HideoutAbility::Cost(const Context&) {
  return BoolCost(!wanderer().GetAllDamagedItems().empty(), match)->Then(ItemExistsToExhaust(ItemTypes::Torch, match));
}

TargetInformations HideoutAbility::Targets(Context&) {
  return BuildEntityListTI(wanderer().GetAllDamagedItems(), "kavon.varne.abilities.WendrikAbilities.HideoutAbility",
                           {.max = repairsInHideout, .min = -1, .kind = "RepairChoice"});
}

Steps<ActionPtr> HideoutAbility::Action(Context context) {
  const Pieces items = GetAbilityEntityTargets(context);
  if (items.empty()) co_return;
  WendrikPlayer& player = wanderer();
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  // Notes exactly which items are repaired, because Undo() has to damage these again. The entry is
  // added first, so that the torch, the repairs and the log line can all be attached to it.
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(items));
  co_yield Each(SpendItem(&player, ItemTypes::Torch, &undo));

  const SequenceHelper sequence("Hideout", match);
  const auto caption = Make<LocalizableTextVariables>("playmat.repairXNumber",
                                                      TextVariables("[number]", static_cast<int>(items.size())));
  co_yield sequence.Start();
  co_yield MoveCameraTo(place());
  co_yield PlayFXAt("UseHideout", pawn(), ObjectAttributes().Has(KavonAttributes::NonSelectionPromptText, caption));
  co_yield sequence.Stop();

  for (Entity* item : items) co_yield Each(Repair(&player, item, {.undoNode = &undo}));
  co_yield AddGameLog(
      KavonGameLog("Log.Hideout").WithFaction(player).WithObject("[items]", LogBuilder::GetItems(items)), match, &undo);
  // Undo() sets this back to false, so the daylight goes on after the repairs are taken back.
  co_yield ChangeAttribute(player, KavonAttributes::EndDaylight, true);
}

Steps<ActionPtr> HideoutAbility::Undo(UndoNode* node, Context) {
  WendrikPlayer& player = wanderer();
  // Uses the same path as real hits, so each item is marked as damaged and leaves its track for
  // the satchel, where a fresh spare may replace it.
  co_yield Each(DamageItems(&player, Noted(*node, KavonAttributes::ChosenTargets)));
  co_yield Each(RefundItems(&player, ItemTypes::Torch, node));
  co_yield ChangeAttribute(player, KavonAttributes::EndDaylight, false);
}

std::shared_ptr<AIChoice> HideoutAbility::Evaluate(const KavonAIChoiceContext& context) {
  const auto choice = Make<AIChoiceEntityGrouping>(this, context, 0);
  Pieces items = AsEntities(choice->GetTargetInfo()->validTargets, match);
  // One item isn't worth the rest of the day.
  choice->rank = static_cast<int>(items.size()) - 1;
  // Sorts the highest RepairRank() first, so that cutting the list to three keeps the most
  // valuable items. Items of equal rank keep their order.
  std::ranges::stable_sort(items, std::greater(),
                           [&](const Entity* item) { return judgementOf(context).RepairRank(*item); });
  choice->SetTarget(IDsOf(FirstOf(items, repairsInHideout)));
  return choice;
}

// ---- Salvage

CostPtr SalvagerAbility::Cost(const Context&) {
  // A place without a NodeType doesn't count as a clearing, so the ability isn't available there.
  const bool isInClearing = place().GetAttributeValue(KavonAttributes::NodeType) == NodeTypes::Clearing;
  return BoolCost(isInClearing && !wanderer().GetCardsForSalvage().empty(), match)
      ->Then(ItemExistsToExhaust(ItemTypes::Torch, match));
}

TargetInformations SalvagerAbility::Targets(Context&) {
  return BuildEntityListTI(wanderer().GetCardsForSalvage(), "kavon.varne.abilities.WendrikAbilities.SalvagerAbility",
                           {.kind = "SelectFromDiscard"});
}

Steps<ActionPtr> SalvagerAbility::Action(Context context) {
  Entity* card = GetAbilityEntityTarget(context);
  if (!card) co_return;
  WendrikPlayer& player = wanderer();
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  // Undo() finds the card through this note and puts it back on the discard pile.
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, card->entityID);
  co_yield Each(SpendItem(&player, ItemTypes::Torch, &undo));

  const SequenceHelper sequence("DayLabor", match);
  co_yield sequence.Start();
  co_yield Each(showUse("UseDayLabor"));
  co_yield Make<Move>(*card, *player.hand, match);
  co_yield sequence.Stop();
  co_yield AddGameLog(KavonGameLog("Log.Day.Labor").WithFaction(player).WithSuit(place()).WithZoom(place()), match,
                      &undo);
}

Steps<ActionPtr> SalvagerAbility::Undo(UndoNode* node, Context) {
  const SequenceHelper sequence("UndoDayLabor", match);
  co_yield sequence.Start();
  co_yield PlayFXAt("UndoUseDayLabor", pawn());
  co_yield Make<Move>(*Noted(*node, KavonAttributes::ChosenEntity), *match.playmat->discard, match);
  // The torch is refunded from the same node that SpendItem() was given in Action().
  co_yield Each(RefundItems(&wanderer(), ItemTypes::Torch, node));
  co_yield sequence.Stop();
}

std::shared_ptr<AIChoice> SalvagerAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, -1, &IWendrikJudgement::SalvageRank);
}

}  // namespace game
