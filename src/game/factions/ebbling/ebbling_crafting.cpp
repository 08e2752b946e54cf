/*
 * Spends the crafting cost of a hand card, either to craft the card or to export it for a warrior.
 * The base class does the paying for both: Action() commits the funds, records the old state on an
 * undo node, uses up crafting pieces and saves, and then Resume() calls play() of the subclass. A
 * resumed match can enter at Resume(), so what that needs must by then be noted on the player or
 * on the latest undo node. Undo() of both subclasses begins with refund(), which reads the node.
 */
#include "game/factions/ebbling/ebbling_crafting.h"

#include <algorithm>
#include <string>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/cards/crafting.h"
#include "game/cards/draw.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/ebbling_judgement.h"
#include "game/factions/ebbling/funds.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

namespace game {
namespace {

// Returns how many crafting pieces of each suit are used up this turn, including those for `card`.
//
// A bird in the cost can be paid with any piece. The player isn't asked which one. If possible, the player keeps the
// pieces that are needed to craft BestOtherCard(). Of the other pieces, mice are used first, then rabbits, then foxes.
EbblingCompanyPlayer::BySuit newExhaustedCraftingSuits(EbblingCompanyPlayer& player, const Entity& card) {
  auto uses = player.ExhaustedCraftingSuits();
  auto left = player.GetUnexhaustedCraftSuits();
  int birds = 0;
  // The plain suits are booked first, because only a piece of the same suit can pay for them.
  // Birds are only counted here, and are paid from what is left.
  for (Suits suit : CraftCost(card)) {
    if (suit == Suits::Bird) {
      ++birds;
    } else {
      ++uses[suit];
      --left[suit];
    }
  }
  if (birds == 0) return uses;

  // Counts the pieces that remain once the birds are paid. One piece left of each suit and one
  // bird give 3 - 1 = 2, so another card may need up to two pieces.
  int spare = -birds;
  for (const auto& [suit, pieces] : left) spare += pieces;
  if (const Entity* other = BestOtherCard(player, card, std::max(spare, 0))) {
    // Lowering the counts keeps these pieces away from the loop below. With one piece left of each
    // suit, one bird to pay and another card that costs a mouse, the mouse count drops to 0 and
    // the bird uses up a rabbit piece. A bird in the other card's cost only creates a negative
    // entry, from which nothing is taken.
    for (Suits suit : CraftCost(*other)) --left[suit];
  }
  for (const auto& [suit, pieces] : left) {
    // Reserved suits can be below 0 and then give nothing. At most `birds` pieces are taken, so
    // `birds` can't become negative, and once it is 0 the remaining suits are left alone.
    const int taken = std::clamp(pieces, 0, birds);
    if (taken > 0) uses[suit] += taken;
    birds -= taken;
  }
  return uses;
}

}  // namespace

// ---- Paying

Pieces EbblingCraftingAbility::craftableCards() const {
  // Both the cost and the targets use this list, so the ability is payable exactly when it has a
  // card to offer. Export uses the same test as craft, so a duplicate of a crafted persistent card
  // can't be exported either.
  EbblingCompanyPlayer& player = trader();
  Pieces cards = player.hand->Children();
  std::erase_if(cards, [&](const Entity* card) { return !player.CanCardBeCrafted(*card); });
  return cards;
}

CostPtr EbblingCraftingAbility::Cost(const Context&) { return BoolCost(!craftableCards().empty(), match); }

TargetInformations EbblingCraftingAbility::Targets(Context&) {
  return BuildEntityListTI(craftableCards(), "kavon.varne.abilities.CraftAbility");
}

Steps<ActionPtr> EbblingCraftingAbility::Action(Context context) {
  const Entity* card = GetAbilityEntityTarget(context);
  if (!card) co_return;
  EbblingCompanyPlayer& player = trader();
  if (GetAbilityID() == abilities::EbblingCraftAbility) co_yield FireEvent("PreCraftCommitFunds", match);
  const auto commit = Make<CommitFunds>(player, static_cast<int>(CraftCost(*card).size()));
  commit->paysFor = card->entityID;
  co_yield commit;
  // Nothing has been recorded yet, so a failed payment can simply end the ability here.
  if (!commit->succeeded) co_return;

  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  // The old suits have to be stored before the next change to the player overwrites them. refund()
  // restores them, and play() of the craft ability compares them with the new ones.
  co_yield undo.ChangeAttribute(KavonAttributes::ExhaustedCraftingSuits, player.ExhaustedCraftingSuits());
  co_yield undo.ChangeAttribute(KavonAttributes::FundsPaidForCurrentAction, IDsOf(commit->fundsUsed));
  co_yield ChangeAttribute(player, KavonAttributes::ExhaustedCraftingSuits, newExhaustedCraftingSuits(player, *card));

  // Saved only when everything is paid, so that a resumed match doesn't have to find out what is still owed.
  co_yield Each(begin(card, commit->fundsUsed));
  player.SaveGame({});
  co_yield Each(Resume());
}

Steps<ActionPtr> EbblingCraftingAbility::Resume() {
  EbblingCompanyPlayer& player = trader();
  Entity* card = Noted(player, KavonAttributes::ChosenEntity);
  // A card that is still in the hand hasn't been played yet. If it has left the hand, the craft
  // was interrupted partway, and playing it again would repeat its first steps.
  if (card->Parent() == player.hand) {
    co_yield Each(play(card, GetLatestUndoNode(match)));
  } else {
    co_yield ResumeFavorCraft(player);
  }
  countUse();
  co_yield Each(end());
}

Steps<ActionPtr> EbblingCraftingAbility::refund(const UndoNode* node) const {
  co_yield Each(RefundCommitted(node));
  // The whole map is put back instead of subtracting pieces, so it doesn't matter which suits paid
  // for the birds. If fox was at 1 before the craft and at 3 after it, it returns to 1.
  co_yield ChangeAttribute(trader(), KavonAttributes::ExhaustedCraftingSuits,
                           node->GetAttributeValue(KavonAttributes::ExhaustedCraftingSuits, {}));
}

// ---- Craft

Steps<ActionPtr> EbblingCraftAbility::play(Entity* card, UndoNode* undo) {
  EbblingCompanyPlayer& player = trader();
  auto usesBefore = undo->GetAttributeValue(KavonAttributes::ExhaustedCraftingSuits, {});
  for (const auto& [suit, uses] : player.ExhaustedCraftingSuits()) {
    // The effect plays once for each suit whose count went up, however many pieces were used. From
    // fox 1 to fox 3 it plays once.
    if (uses > usesBefore[suit]) co_yield PlayFXAt("Decrease" + EnumUtil::ToString(suit) + "TradePost", player);
  }
  // The number of funds is captured by value now, so the log line doesn't depend on the pending
  // list when Craft() calls this.
  const auto logLine = [funds = static_cast<int>(player.PendingPaidFunds().size())](std::string_view kind) {
    return KavonGameLog("Log.ebbling." + std::string(kind)).WithAmt2(funds);
  };
  co_yield Craft(player, *card, *undo, logLine);
}

Steps<ActionPtr> EbblingCraftAbility::Undo(UndoNode* node, Context) {
  co_yield Each(refund(node));
  co_yield Each(UndoCraft(node));
}

std::shared_ptr<AIChoice> EbblingCraftAbility::Evaluate(const KavonAIChoiceContext& context) {
  return judgementOf(context).BestCraft(*this, context);
}

// ---- Export

Steps<ActionPtr> EbblingExportAbility::play(Entity* card, UndoNode* undo) {
  EbblingCompanyPlayer& player = trader();
  const Pieces warrior = FirstOf(player.warriorArea->Children(), 1);
  // The card and the warrior are noted on the undo node before they move, because Undo() finds
  // both there and not by searching the discard pile or the payments.
  co_yield undo->ChangeAttribute(KavonAttributes::ChosenEntity, card->entityID);
  co_yield undo->ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(warrior));
  co_yield Make<Discard>(*card);
  co_yield MoveAll(warrior, *player.payments);

  KavonGameLog line("Log.ebbling.Craft.for.warriors");
  line.WithFaction(player).WithAmt(static_cast<int>(player.PendingPaidFunds().size()));
  co_yield AddGameLog(line.WithName(*card).WithCard(card->entityID), match, undo);
  co_yield FireEvent("PostExport", match);
}

Steps<ActionPtr> EbblingExportAbility::Undo(UndoNode* node, Context) {
  EbblingCompanyPlayer& player = trader();
  // The refund and both moves are wrapped in one sequence. The card returns to the hand and the
  // warrior to the supply, which reverses the two moves in play().
  const SequenceHelper sequence("UndoExport", match);
  co_yield sequence.Start();
  co_yield Each(refund(node));
  co_yield Make<Move>(*Noted(*node, KavonAttributes::ChosenEntity), *player.hand, match);
  co_yield MoveAll(Noted(*node, KavonAttributes::ChosenTargets), *player.warriorArea);
  co_yield sequence.Stop();
}

std::shared_ptr<AIChoice> EbblingExportAbility::Evaluate(const KavonAIChoiceContext& context) {
  return judgementOf(context).BestExport(*this, context);
}

}  // namespace game
