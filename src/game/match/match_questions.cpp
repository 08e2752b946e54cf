#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/message_action.h"
#include "engine/actions/sequence.h"
#include "engine/entities/selection_filter.h"
#include "engine/match/game_options.h"
#include "engine/messages/messages.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/timers.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_action.h"
#include "game/match/kavon_match.h"
#include "game/match/player_selection_filter_action.h"
#include "game/match/presentation_names.h"
#include "game/setup/match_init_data.h"

// The functions of KavonMatch that are called when a player is asked a question or answers it, and the action that
// passes the game from one player to the next.
namespace game {
namespace {

class PassToPlayerStep : public KavonAction {
 public:
  explicit PassToPlayerStep(KavonPlayerEntity& player) : KavonAction(player.match), player(player) {}

 private:
  Steps<ActionPtr> execute() override {
    KavonPlaymat& playmat = *match.playmat;
    const AccountID holder = playmat.GetAttributeValue(KavonAttributes::PassedToPlayerID);
    const bool isCurrent = &player == match.CurrentPlayer();
    if (match.IsPassAndPlay() && (isCurrent || !player.IsAI())) {
      const SequenceHelper sequence(SequenceNames::PassToPlayer, match);
      co_yield sequence.Start();
      auto message = Make<PassToPlayer>();
      message->accountID = player.accountID;
      message->username = player.PlayerName();
      co_yield Send(message, match);
      // The players share one device, which has shown the game as the previous player may see it. The whole state is
      // sent again, so that the device can show it as the next player may see it. A computer player doesn't need this.
      if (!player.IsAI()) co_yield match.WholeState();
      co_yield sequence.Stop();
    }

    if (holder == player.accountID) co_return;
    co_yield ChangeAttribute(playmat, KavonAttributes::PassedToPlayerID, player.accountID);
    player.NotifyPlayerOfTheirTurn();
    // Players can't undo each other's steps.
    if (holder || !isCurrent) co_yield ClearUndoStack(match);
  }

  KavonPlayerEntity& player;
};

}  // namespace

void KavonMatch::Write(Value message, const AccountID& account) {
  // The rules write a message, too, when they start the timer of a question. Then the text is still needed.
  if (!message.AsObject<SetTimer>()) GetThread(MatchThread::Main).PushAction(playmat->ClearNonPromptText());
  Match::Write(std::move(message), account);
}

int KavonMatch::GetTimerForSelection(PlayerEntity& player, const SelectionMessage&) {
  return player.GetAttributeValue(CoreAttributes::PlayerTurnTimer, TurnTimerSeconds(matchInitData->options));
}

Steps<ActionPtr> KavonMatch::PreProcessPlayerChoiceWithPlayer(SelectionPtr selection, PlayerEntity* player) {
  if (IsTutorial()) {
    const SelectionFilter* filter = playerSelectionFilter->GetValidSelectionFilter(*selection);
    co_yield Make<PlayerSelectionFilterAction>(filter ? filter->GetAttributes(*selection) : MutableAttributes(),
                                               *playmat->selectionAttrsEnt, *this);
  }

  // While a player is being asked, the other players see a text that says who has to choose, and what. If several
  // players are asked at once, the text names only the first.
  static const std::string ending = ".opponent";
  const auto text = playmat->GetAttributeValue(KavonAttributes::NonSelectionPromptText);
  const std::string shown = text ? text->id : "";
  const auto* asked = dynamic_cast<KavonPlayerEntity*>(player);
  if (shown.ends_with(ending) || !asked) co_return;
  co_yield ChangeAttribute(*playmat, KavonAttributes::CurrentSelectionPlayer, asked->accountID);
  // Some rules have already set a text of their own.
  if (!shown.empty() || !selection->prompt || selection->prompt->id.empty()) co_return;
  co_yield playmat->SetNonPromptText(
      selection->prompt->id + ending,
      TextVariables("[player]", "factionnames." + LowerCase(EnumUtil::GetName(asked->faction))));
}

ActionPtr KavonMatch::GetPreAIDecisionAction(const SelectionPtr& selection) {
  const SelectionFilter* filter = playerSelectionFilter->GetValidAISelectionFilter(*selection);
  if (!filter || !playmat->aiSelectionAttrsEnt) return Make<NoopAction>(*this);
  return Make<PlayerSelectionFilterAction>(filter->GetAttributes(*selection), *playmat->aiSelectionAttrsEnt, *this);
}

ActionPtr KavonMatch::PassToPlayerAction(KavonPlayerEntity& player) {
  return WithContext(Make<PassToPlayerStep>(player), *playmat);
}

}  // namespace game
