#include "engine/actions/entity_actions.h"
#include "engine/actions/message_action.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/pieces.h"
#include "game/match/kavon_action.h"
#include "game/match/prompts.h"
#include "game/records/game_messages.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/place_pieces.h"
#include "game/rules/presentation.h"
#include "game/rules/run_abilities.h"

namespace game {
namespace {

constexpr const char* sequenceName = "Outrage";

// Makes a player who has removed sympathy, or moved warriors to it, give up a card that matches the clearing. A
// player without such a card must show the hand instead.
//
// The player's OutrageLocation marks that this is due. It is cleared last, so that a match that is resumed in between
// runs this action again.
class OutrageAction : public KavonAction {
 public:
  OutrageAction(IAlliancePlayerProperties& alliance, KavonPlayerEntity& cause, KavonBoardNode& clearing, bool isResume)
      : KavonAction(cause.match),
        alliance(alliance),
        player(alliance.self()),
        cause(cause),
        clearing(clearing),
        isResume(isResume) {}

 private:
  Steps<ActionPtr> execute() override;
  std::shared_ptr<SelectedFrom> askForCard(Pieces cards);
  ActionPtr handOver(Entity& card);
  Steps<ActionPtr> goWithoutCard();
  Steps<ActionPtr> showHand();
  // Saves the match, even in a computer player's turn if a person has caused the outrage.
  void save() { match.CurrentPlayer()->SaveGame({.force = !cause.IsAI()}); }

  IAlliancePlayerProperties& alliance;
  KavonPlayerEntity& player;
  KavonPlayerEntity& cause;
  KavonBoardNode& clearing;
  bool isResume;
};

Steps<ActionPtr> OutrageAction::execute() {
  if (player.IsAutomated() && cause.IsAutomated()) co_return;
  const Pieces matching = CardsThatFit(*cause.hand, Suit(clearing));
  if (!isResume) co_yield PlayFXAt("TriggerOutrage", cause);

  if (matching.empty()) {
    co_yield Each(goWithoutCard());
  } else {
    if (matching.size() == 1) {
      co_yield handOver(*matching.front());
    } else {
      co_yield match.PassToPlayerAction(cause);
      const auto pick = askForCard(matching);
      co_yield pick;
      Entity& picked = pick->succeeded ? *pick->targets.front() : *matching.front();
      if (auto* undo = dynamic_cast<UndoAbility*>(&picked)) {
        co_yield RunUndoAbility(*undo, *pick->context);
        save();
        co_return;
      }
      co_yield handOver(picked);
      co_yield match.PassToPlayerAction(*match.CurrentPlayer());
    }
    co_yield AddGameLog(KavonGameLog(player.IsAutomated() ? "Log.automated.Outrage" : "Log.Outrage").WithFaction(cause),
                        match);
  }

  co_yield ChangeAttribute(cause, KavonAttributes::OutrageLocation, EntityID::Empty);
  ++cause.causedOutrages;
  // The undo stack is cleared before saving, so that a resumed match doesn't offer to undo what led to the outrage.
  co_yield ClearUndoStack(match);
  save();
  if (auto* insurgents = dynamic_cast<FenlowAlliancePlayer*>(&player)) co_yield insurgents->HintAtFullSupporters();
}

std::shared_ptr<SelectedFrom> OutrageAction::askForCard(Pieces cards) {
  match.playmat->undo->AddUndoToSelection(cards, &cause);
  const auto pick = Make<SelectedFrom>(cards, match);
  // The keys of both texts really have this doubled beginning.
  pick->Ask(cause, player.IsAutomated() ? "kavon.varne.actions.kavon.varne.actions.automateactions.outrage"
                                        : Prompts::Outrage);
  pick->kind = "OutrageSelection";
  return pick;
}

ActionPtr OutrageAction::handOver(Entity& card) {
  const auto place = Make<PlaceSelectedPieceAtTarget>(alliance.OutrageCardDestination(card), match);
  return AsSequence(Targeting(place, card), sequenceName);
}

Steps<ActionPtr> OutrageAction::goWithoutCard() {
  if (!cause.IsAutomated()) {
    co_yield Each(showHand());
  }
  co_yield AsSequence(alliance.OutrageNoCardAction(), sequenceName);

  if (player.IsAutomated()) {
    co_yield AddGameLog(KavonGameLog("Log.automated.Outrage.vp").WithFaction(cause), match);
  } else {
    KavonGameLog line(cause.IsAutomated() ? "Log.Outrage.reveal.vornbot" : "Log.Outrage.reveal");
    co_yield AddGameLog(line.WithFaction(player).WithFaction2(cause), match);
  }
}

Steps<ActionPtr> OutrageAction::showHand() {
  const auto mark = Make<MarkForOutrage>();
  mark->gameID = match.gameID;
  mark->player = cause.accountID;
  mark->prompt = Make<LocalizableText>("kavon.varne.abilities.FenlowAllianceAbilities.OutrageHand");
  const auto message = Make<EffectPlayed>();
  message->effectMessage = mark;
  co_yield SendTo(message, player);

  co_yield AsSequence(ChangeAttribute(cause, KavonAttributes::OutrageHand, IDsOf(cause.hand->Children())),
                      "OutrageHandUpdate");
  co_yield FirstTimeHint(FirstTimeHints::OutrageSeeHand, player, cause);
}

}  // namespace

ActionPtr IAlliancePlayerPropertiesUtils::Outrage(IAlliancePlayerProperties& alliance, KavonPlayerEntity& cause,
                                                  KavonBoardNode& node, bool isResume) {
  return Make<OutrageAction>(alliance, cause, node, isResume);
}

}  // namespace game
