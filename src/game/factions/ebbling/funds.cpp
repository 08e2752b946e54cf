/*
 * Moves warriors that serve as funds between the player's funds, the committed box and the
 * supplies of their factions. The paying actions share one routine, which finds the funds, checks
 * their number and moves each to the place that the subclass names. A caller sets specificFunds or
 * paysFor before it yields such an action, and reads succeeded and fundsUsed afterwards. The
 * refunds reverse a payment, using the funds noted on the player or on an undo node.
 */
#include "game/factions/ebbling/funds.h"

#include <array>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/pickers/entity_pickers.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/ebbling_prompts.h"
#include "game/match/kavon_match.h"
#include "game/match/prompts.h"
#include "game/rules/kavon_game_log.h"

namespace game {
namespace {

struct FundsQuestion {
  const char* prompt;
  const char* kind;
  bool cancellable;
  EntityID paysFor = EntityID::Empty;
};

// Returns a picker that the caller must yield before it reads the targets. If the funds belong to
// fewer than two factions, it makes no difference which are taken, so TakeFrom replaces the
// question. Three funds of one faction bring no question, but two of one and one of another do.
std::shared_ptr<TargetPicker<Entity*>> chooseFunds(EbblingCompanyPlayer& player, int amount,
                                                   const FundsQuestion& question) {
  const Entity& box = *player.funds;
  if (DistinctBy(box.Children(), [](const Entity* fund) { return Faction(*fund); }).size() < 2) {
    return Make<TakeFrom>(amount, box, player.match);
  }
  auto pick = Make<SelectedFrom>(box, player.match);
  pick->Ask(player, question.prompt);
  pick->kind = question.kind;
  pick->source = question.paysFor;
  pick->min = pick->max = amount;
  pick->forced = pick->autoForceOuter = !question.cancellable;
  if (question.cancellable) {
    pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Cancel}});
  }
  return pick;
}

}  // namespace

// ---- Paying

MoveSelectedFunds::MoveSelectedFunds(EbblingCompanyPlayer& player, int amount, const char* key, const char* prompt)
    : Action(player.match), player(player), amount(amount), key(key), prompt(prompt) {}

Steps<ActionPtr> MoveSelectedFunds::execute() {
  Pieces chosen = specificFunds;
  if (chosen.empty()) {
    const auto pick = chooseFunds(player, amount, {prompt, "EbblingSelectFund", /*cancellable=*/true, paysFor});
    co_yield pick;
    chosen = pick->targets;
  }
  // If the player may cancel the question, the answer may also contain too few funds.
  succeeded = std::ssize(chosen) == amount;
  // Stopping before the first move means that a payment is made in full or not at all.
  if (!succeeded) co_return;

  for (Entity* fund : chosen) co_yield Make<Move>(*fund, destinationOf(*fund), match);
  fundsUsed = std::move(chosen);
  player.extraReports[key] += amount;
}

CommitFunds::CommitFunds(EbblingCompanyPlayer& player, int amount)
    : MoveSelectedFunds(player, amount, "CommitFund", Prompts::CommitFund) {}

Entity& CommitFunds::destinationOf(const Entity&) const { return *player.committed; }

SpendFunds::SpendFunds(EbblingCompanyPlayer& player, int amount)
    : MoveSelectedFunds(player, amount, "SpendFund", Prompts::SpendFund) {}

Entity& SpendFunds::destinationOf(const Entity& fund) const { return SupplyOf(fund); }

// ---- Losing

Steps<ActionPtr> EbblingTradePostDestroyed(EbblingCompanyPlayer* player, Entity* post) {
  KavonMatch& match = player->match;
  // Adding 1 rounds the half up: 5 funds cost 3, 4 cost 2, and a single fund is lost.
  const int lost = (player->FundCount() + 1) / 2;
  const auto pick = chooseFunds(*player, lost, {EbblingPrompts::FundsToLose, "EbblingDiscardFund", false});
  co_yield pick;
  for (Entity* fund : pick->targets) {
    ++player->extraReports["ReturnedFunds"];
    co_yield Make<Move>(*fund, SupplyOf(*fund), match);
  }
  // Only this post leaves the pending list, so any other lost post still has to be paid for.
  const auto pending = player->GetAttributeValue(KavonAttributes::EbblingLostTradePosts, {});
  co_yield ChangeAttribute(*player, KavonAttributes::EbblingLostTradePosts,
                           Without(pending, std::array{post->entityID}));
  co_yield AddGameLog(KavonGameLog("log.ebbling.trade.discard").WithFaction(*player).WithAmt(lost), match);
  // Undoing the step that removed the trade post wouldn't bring the funds back.
  co_yield ClearUndoStack(match);
}

// ---- Undoing payments

Steps<ActionPtr> TakeBackWarriors(Pieces warriors, Entity* from, Entity* to) {
  for (Entity* warrior : warriors) {
    // The parent is checked after the earlier moves, so a replacement may be a warrior that comes
    // later in the list. To take back A and B when `from` holds B and C of the same faction, B
    // moves in place of A, and then C in place of B. `from` must still hold a warrior of the
    // faction, or at() throws.
    if (warrior->Parent() != from) warrior = FundsOf(Faction(*warrior), from->Children()).at(0);
    co_yield Make<Move>(*warrior, *to, to->match);
  }
}

Steps<ActionPtr> RefundCommitted(const Entity* notes) {
  EbblingCompanyPlayer& player = TraderOf(*notes);
  return TakeBackWarriors(Noted(*notes, KavonAttributes::FundsPaidForCurrentAction), player.committed, player.funds);
}

Steps<ActionPtr> RefundSpent(const Entity* notes) {
  // Spent funds may have gone to different supplies, so each is taken back from its own.
  for (Entity* fund : Noted(*notes, KavonAttributes::FundsPaidForCurrentAction)) {
    co_yield Each(TakeBackWarriors({fund}, &SupplyOf(*fund), TraderOf(*notes).funds));
  }
}

// ---- Owners of funds

Pieces FundsOf(Factions faction, Pieces funds) {
  std::erase_if(funds, [&](const Entity* fund) { return Faction(*fund) != faction; });
  return funds;
}

Entity& SupplyOf(const Entity& warrior) { return *dynamic_cast<KavonPlayerEntity&>(*warrior.owningPlayer).warriorArea; }

}  // namespace game
