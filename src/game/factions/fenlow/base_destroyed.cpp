/*
 * Carries out the losses that follow from a destroyed base, and takes them back on undo. execute()
 * collects the lost cards and officers in one list while it discards and moves them: first the
 * supporters of the base's suit, then the officers, then the supporters beyond the limit. At the
 * end it writes their IDs to the undo node. UndoFenlowBaseDestroyed() reads that list again and
 * tells officers from cards by their piece type, so both functions must agree on what the list
 * holds.
 */
#include "game/factions/fenlow/base_destroyed.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/tc_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/cards/suits.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/fenlow/fenlow_pieces.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/undo_actions.h"

namespace game {

using namespace fenlow;

FenlowBaseDestroyed::FenlowBaseDestroyed(FenlowAlliancePlayer& player, Entity& base, UndoNode* parentUndoNode)
    : KavonAction(player.match), player(player), base(base), parentUndoNode(parentUndoNode) {}

Steps<ActionPtr> FenlowBaseDestroyed::execute() {
  UndoNode* undo = nullptr;
  if (parentUndoNode) {
    undo = &Create<UndoNode>(match, &player);
    co_yield undo->Add(parentUndoNode);
    co_yield undo->ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::FenlowBaseDestroyed);
  }

  Pieces lost = CardsThatFit(*player.supporters, Suit(base));
  const int lostSupporters = static_cast<int>(lost.size());
  if (lostSupporters > 0) {
    co_yield FirstTimeHint(FirstTimeHints::BaseRemoved, player);
    co_yield showLoss("DiscardSupporters", lostSupporters);
    for (Entity* card : lost) co_yield Make<Discard>(*card);
  }

  // Adding one before halving rounds up. Three officers give (3 + 1) / 2 = 2, one gives 1, and
  // none gives 1 / 2 = 0, which skips the block.
  const int lostOfficers = static_cast<int>(player.officerPile->Children().size() + 1) / 2;
  if (lostOfficers > 0) {
    const Pieces officers = FirstOf(player.officerPile->Children(), lostOfficers);
    std::ranges::copy(officers, std::back_inserter(lost));
    co_yield MoveAll(officers, *player.warriorArea);
    co_yield showLoss("DiscardOfficers", lostOfficers);
    co_yield PlayFXAt(FX::IncreaseWarrior, player);
    co_yield PlayFXAt(FX::DecreaseOfficer, player);
  }

  // The base still counts as uncovered at this point, so a count of one means that it is the last.
  // This is decided once, but the size of the pile is read again on each pass, so discarding ends
  // when exactly the maximum is left.
  const bool isLastBase = player.BasesOnMap() == 1;
  while (isLastBase && std::ssize(player.supporters->Children()) > FenlowAlliancePlayer::MaxSupportersWithoutBase) {
    lost.push_back(player.supporters->Children().front());
    co_yield Make<Discard>(*lost.back());
  }

  // This comes after the last discard, because only now does the list contain the losses of all
  // three steps.
  if (undo) co_yield undo->ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(lost));
  co_yield AddGameLog(KavonGameLog("Log.Lost.base").WithAmt(lostOfficers).WithAmt2(lostSupporters), match,
                      parentUndoNode);
}

ActionPtr FenlowBaseDestroyed::showLoss(std::string fxName, int lost) const {
  ObjectAttributes details;
  details.SetAttribute(KavonAttributes::NonSelectionPromptText,
                       Make<LocalizableTextVariables>(fmt::format("-{}", lost)));
  return PlayFXAt(std::move(fxName), base, details);
}

Steps<ActionPtr> UndoFenlowBaseDestroyed(UndoNode* node) {
  // The automated opponent loses sympathy tokens instead of cards and officers. Each of them is recorded on a node of
  // its own.
  for (const Entity* lost : std::vector(node->Children())) {
    Entity* clearing = Noted(*lost, KavonAttributes::ChosenEntity);
    if (clearing) co_yield MoveAll(Noted(*lost, KavonAttributes::ChosenTargets), *clearing);
  }
  if (!node->HasAttribute(KavonAttributes::ChosenTargets)) co_return;

  FenlowAlliancePlayer& player = InsurgentsOf(*node);
  Pieces cards = Noted(*node, KavonAttributes::ChosenTargets);
  // Two cards and two warriors in the list leave the two cards here and yield 2. Only that number
  // is used for the officers: warriors from the front of the supply replace them, not necessarily
  // the same ones.
  const auto officers = std::erase_if(cards, [](Entity* lost) { return PieceType(*lost) == PieceTypes::Warrior; });
  if (officers > 0) {
    co_yield MoveAll(FirstOf(player.warriorArea->Children(), static_cast<int>(officers)), *player.officerPile);
    co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
    co_yield PlayFXAt(FX::IncreaseOfficer, player);
  }
  for (Entity* card : cards) co_yield Each(TakeBackDiscard(card, player.supporters));
}

}  // namespace game
