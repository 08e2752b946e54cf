/*
 * Finds where a trade post can go, places one against payment, and takes it back. One filter over
 * the board serves the cost, the choice of targets and the final check in the action, so what is
 * offered and what is accepted follow the same rule. The action first settles which post, warrior
 * and funds it will use and notes the clearing, the funds and the warrior in an undo node. Then it
 * pays, moves the pieces and scores. The undo reads these notes and returns the payment last.
 */
#include "game/factions/ebbling/trade_posts.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/ebbling_judgement.h"
#include "game/factions/ebbling/funds.h"
#include "game/records/hints.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "runtime/log.h"

namespace game {
namespace {

// Takes the first post of this suit in the supply. The result is nullptr once the posts of the
// suit are used up.
Entity* postInSupply(const EbblingCompanyPlayer& player, Suits suit) {
  const Pieces& posts = player.tokensArea->Children();
  const auto found = std::ranges::find(posts, suit, [](const Entity* post) { return Suit(*post); });
  return found == posts.end() ? nullptr : *found;
}

// Nodes without a river pass the test, so a board with no river at all would give true. The caller
// therefore checks first that the new post's clearing has a river.
bool tradesAlongTheWholeRiver(const KavonBoard& board) {
  return std::ranges::all_of(board.nodes, [](KavonBoardNode* node) { return !node->HasRiver() || TradePostIn(*node); });
}

}  // namespace

Entity* TradePostIn(const Entity& clearing) {
  const Pieces& pieces = clearing.Children();
  const auto found = std::ranges::find(pieces, TokenTypes::TradePost, [](Entity* piece) { return TokenType(*piece); });
  return found == pieces.end() ? nullptr : *found;
}

// Judges by the funds passed in, which needn't be those that the player has now. locations()
// passes the current ones.
std::vector<KavonBoardNode*> EbblingEstablishTradePostAbility::CanAddTradePostLocations(
    const EbblingCompanyPlayer& player, const Pieces& funds) {
  if (std::ssize(funds) < Price) return {};
  std::vector<KavonBoardNode*> clearings = player.match.playmat->board->NodesCanPlacePiece(player);
  // Enough funds in total aren't sufficient. With three funds of one faction and one of another,
  // clearings ruled by the first can stay, but those ruled by the second are dropped.
  std::erase_if(clearings, [&](KavonBoardNode* node) {
    return !postInSupply(player, Suit(*node)) || TradePostIn(*node) ||
           std::ssize(FundsOf(node->GetRulingFaction(), funds)) < Price;
  });
  return clearings;
}

std::vector<KavonBoardNode*> EbblingEstablishTradePostAbility::locations() const {
  return CanAddTradePostLocations(trader(), trader().funds->Children());
}

CostPtr EbblingEstablishTradePostAbility::Cost(const Context&) { return BoolCost(!locations().empty(), match); }

TargetInformations EbblingEstablishTradePostAbility::Targets(Context&) {
  const auto whoPays = [](KavonBoardNode& clearing) {
    MutableAttributes hints;
    hints.SetAttribute(KavonAttributes::Cost, Price);
    hints.SetAttribute(KavonAttributes::Faction, clearing.GetRulingFaction());
    return hints;
  };
  const std::vector<KavonBoardNode*> clearings = locations();
  return BuildEntityListTI(clearings, "kavon.varne.abilities.EbblingCompanyAbilities.EbblingEstablishTradePostAbility",
                           {.kind = "EstablishTradePostClearingChoice",
                            .attributes = KavonHintUtils::HintAttributesFor(clearings, whoPays)});
}

Steps<ActionPtr> EbblingEstablishTradePostAbility::Action(Context context) {
  auto* clearing = GetAbilityEntityTarget<KavonBoardNode>(context);
  if (!clearing) co_return;
  // This check also ensures that the supply has a post of the suit and that two funds match the
  // ruler. The lines below rely on both without testing them.
  if (!std::ranges::count(locations(), clearing)) {
    LogError("Selected clearing for EbblingEstablishTradePostAbility without ability to place valid trade post there!");
    co_return;
  }
  EbblingCompanyPlayer& player = trader();
  Entity& post = *postInSupply(player, Suit(*clearing));
  // Choose the warrior for the new trade post before the price is paid. If the player pays with its own warriors, they
  // return to the supply, but must not be chosen.
  const Pieces guard = FirstOf(player.warriorArea->Children(), 1);
  const auto spend = Make<SpendFunds>(player, Price);
  // The ruler is read before any piece is placed, because the ruling faction is worked out anew
  // after the moves and could then be another one.
  spend->specificFunds = FirstOf(FundsOf(clearing->GetRulingFaction(), player.funds->Children()), Price);

  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, clearing->entityID);
  co_yield undo.ChangeAttribute(KavonAttributes::FundsPaidForCurrentAction, IDsOf(spend->specificFunds));
  // If the supply had no warrior left, this list is empty and the post is placed alone.
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(guard));
  co_yield spend;

  const SequenceHelper sequence("EstablishTradePost", match);
  co_yield sequence.Start();
  co_yield MoveCameraTo(*clearing, {.suppressForPlayer = &player});
  co_yield Make<Move>(post, *clearing, match);
  co_yield PlayFXAt("Increase" + EnumUtil::ToString(Suit(post)) + "TradePost", player);
  co_yield MoveAll(guard, *clearing);
  co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
  // Runs after both moves, so that the ruler follows from the pieces that are now in the clearing.
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
  co_yield sequence.Stop();

  // The points aren't logged here, because the log line below reports the whole action and has a
  // text of its own for the case of no points.
  co_yield GainVP(player, EbblingCompanyPlayer::VPForTradePost, "establishTradePost",
                  {.reportLog = false, .undoNode = &undo, .boardSource = &post});
  co_yield FireEvent("TradePostPlaced", match);
  countUse();
  const int points = PointsToScore(player, EbblingCompanyPlayer::VPForTradePost);
  KavonGameLog line(points == 0 ? "log.ebbling.trade.post.NoPoints" : "log.ebbling.trade.post");
  line.WithFaction(player).WithSuit(*clearing).WithAmt(Price).WithZoom(*clearing);
  co_yield AddGameLog(std::move(line), match, &undo);
  if (clearing->HasRiver() && tradesAlongTheWholeRiver(*match.playmat->board)) {
    co_yield GeneralAchievementEvent(player.accountID, {"tradepost_all_rivers"}, match);
  }
}

Steps<ActionPtr> EbblingEstablishTradePostAbility::Undo(UndoNode* node, Context) {
  EbblingCompanyPlayer& player = trader();
  auto& clearing = dynamic_cast<KavonBoardNode&>(*Noted(*node, KavonAttributes::ChosenEntity));
  // The post must still be in the clearing, so a later action that took it away has to be undone
  // first.
  Entity& post = *TradePostIn(clearing);

  const SequenceHelper sequence("UndoEstablishTradePost", match);
  co_yield sequence.Start();
  co_yield Make<Move>(post, *player.tokensArea, match);
  // If no warrior came with the post, none is recalled. Without this test, the undo could take
  // away a warrior that was there before.
  if (!Noted(*node, KavonAttributes::ChosenTargets).empty()) co_yield RecallWarriors(player, clearing);
  co_yield Each(RefundSpent(node));
  co_yield sequence.Stop();
}

std::shared_ptr<AIChoice> EbblingEstablishTradePostAbility::Evaluate(const KavonAIChoiceContext& context) {
  return judgementOf(context).BestTradePost(*this, context);
}

// This is the full value of a trade post. Action() asks PointsToScore() for the log, because the
// points that count can be 0.
int EbblingEstablishTradePostAbility::GetPossibleVPFromAbility(KavonPlayerEntity&) {
  return EbblingCompanyPlayer::VPForTradePost;
}

}  // namespace game
