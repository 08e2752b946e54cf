#include "game/factions/ebbling/funds.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/pickers/entity_pickers.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/pieces.h"
#include "game/match/kavon_match.h"
#include "game/match/prompts.h"
#include "game/rules/kavon_game_log.h"

namespace game {
namespace {

struct FundsQuestion {
  const char* prompt;
  const char* kind;
  bool cancellable;
};
constexpr FundsQuestion fundsToCommit = {Prompts::CommitFund, "EbblingSelectFund", true};
constexpr FundsQuestion fundsToLose = {
    "kavon.varne.actions.EbblingCompanyActions.EbblingTradePostDestroyed.ChooseFundsToLose", "EbblingDiscardFund",
    false};

std::shared_ptr<TargetPicker<Entity*>> chooseFunds(EbblingCompanyPlayer& player, int amount,
                                                   const FundsQuestion& question) {
  const Entity& box = *player.funds;
  if (DistinctBy(box.Children(), [](const Entity* fund) { return Faction(*fund); }).size() < 2) {
    return Make<TakeFrom>(amount, box, player.match);
  }
  auto pick = Make<SelectedFrom>(box, player.match);
  pick->Ask(player, question.prompt);
  pick->kind = question.kind;
  pick->min = pick->max = amount;
  pick->forced = !question.cancellable;
  if (question.cancellable) {
    pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Cancel}});
  }
  return pick;
}

}  // namespace

CommitFunds::CommitFunds(EbblingCompanyPlayer& player, int amount)
    : CostAction(player.match), player(player), amount(amount) {}

bool CommitFunds::CanBePaid(const Context&) const { return player.HasSpareFunds(); }

Steps<ActionPtr> CommitFunds::execute() {
  const auto pick = chooseFunds(player, amount, fundsToCommit);
  co_yield pick;
  succeeded = pick->succeeded;
  if (!succeeded) co_return;

  co_yield MoveAll(pick->targets, *player.committed);
  player.extraReports["CommitFund"] += amount;
  co_yield player.MarkFundsPending(IDsOf(pick->targets));
  player.SaveGame({});
}

Steps<ActionPtr> EbblingTradePostDestroyed(EbblingCompanyPlayer* player, Entity* post) {
  KavonMatch& match = player->match;
  const int lost = static_cast<int>(player->funds->Children().size() + 1) / 2;
  const auto pick = chooseFunds(*player, lost, fundsToLose);
  co_yield pick;
  for (Entity* fund : pick->targets) {
    ++player->extraReports["ReturnedFunds"];
    co_yield Make<Move>(*fund, *dynamic_cast<KavonPlayerEntity&>(*fund->owningPlayer).warriorArea, match);
  }
  const auto pending = player->GetAttributeValue(KavonAttributes::EbblingLostTradePosts, {});
  co_yield ChangeAttribute(*player, KavonAttributes::EbblingLostTradePosts,
                           Without(pending, std::array{post->entityID}));
  co_yield AddGameLog(KavonGameLog("log.ebbling.trade.discard").WithAmt(lost), match);
}

}  // namespace game
