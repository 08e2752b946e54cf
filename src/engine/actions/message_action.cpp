/*
 * Delivers messages and questions, and steps several actions side by side. A plain message is
 * dispatched and the action ends. A question first gets a counter, then goes either to the
 * computer player or through the match's preprocessing to the person, and at last a wait marker
 * with the same counter is yielded. The free functions only choose the receiver and the context
 * for a MessageAction.
 */
#include "engine/actions/message_action.h"

#include "engine/actions/decorators.h"
#include "engine/actions/waits.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/effects.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/messages/timers.h"

namespace engine {
namespace {

// Starts the timer that limits how long a person may take to answer a question.
void startTimer(PlayerEntity& player, const std::shared_ptr<SelectionMessage>& question) {
  auto timer = Make<SetTimer>();
  timer->timerID = TimerID::New();
  timer->accountID = player.accountID;
  timer->selectionMessage = question;
  timer->wait = player.match.GetTimerForSelection(player, *question);
  player.match.Write(timer);
}

}  // namespace

Steps<ActionPtr> MessageAction::execute() {
  if (auto* gameMessage = dynamic_cast<GameMessage*>(message.get())) gameMessage->gameID = match.gameID;
  const auto question = std::dynamic_pointer_cast<SelectionMessage>(message);
  if (!question) {
    // A null player means everybody, so the message is sent then, too. Only a computer player gets
    // no plain messages.
    if (!player || !player->IsAI()) dispatch();
    co_return;
  }

  ++match.questionCount;
  // Counter 0 means that the question has no number yet; one set earlier is kept. This has to come
  // before the question is handed on, as the wait markers below register the same number.
  if (question->counter == 0) question->counter = match.GetNextSelectionCounter();
  // A person whose turn the computer has taken over is treated like a computer player for
  // questions, but still receives plain messages above.
  if (player && (player->IsAI() || player->GetAttributeValue(CoreAttributes::AITakesPlayerTurn, false))) {
    co_yield match.GetPreAIDecisionAction(question);
    co_yield player->GetPlayerPreAIDecisionAction(question);
    player->StartAnswering(question);
  } else {
    // A question that nobody waits for gets no timer, and neither does one that goes to everybody.
    if (player && match.useTimers && waitForResponse) startTimer(*player, question);
    co_yield match.PreProcessPlayerChoice(question);
    co_yield Each(match.PreProcessPlayerChoiceWithPlayer(question, player));
    dispatch();
  }

  if (waitForResponse) {
    co_yield Make<WaitForResponseAction>(player, question->counter, match);
  } else {
    co_yield Make<ParallelResponseAction>(player, question->counter, match);
  }
}

void MessageAction::dispatch() {
  std::shared_ptr<NetworkMessageEvent> sent = message;
  if (auto gameMessage = std::dynamic_pointer_cast<GameMessage>(message)) {
    // Only game messages are wrapped in a SequenceMessage; others are sent as they are.
    sent = Make<SequenceMessage>(SequenceID(), gameMessage);
  }
  match.DispatchMessage(player ? player->accountID : AccountID(), sent, true);
}

ActionPtr Send(std::shared_ptr<NetworkMessageEvent> message, Match& match) {
  return Make<MessageAction>(std::move(message), nullptr, match);
}

ActionPtr SendTo(std::shared_ptr<NetworkMessageEvent> message, PlayerEntity& player, bool waitForResponse) {
  return WithContext(Make<MessageAction>(std::move(message), &player, player.match, waitForResponse), player);
}

ActionPtr SendTo(std::shared_ptr<NetworkMessageEvent> message, Context context, Match& match, bool waitForResponse) {
  // The context must have a source, since it is dereferenced here. Its owner may be null.
  PlayerEntity* player = context.source->owningPlayer;
  return WithContext(Make<MessageAction>(std::move(message), player, match, waitForResponse), context);
}

ActionPtr Play(std::shared_ptr<EffectMessage> effect, Match& match) {
  auto message = Make<EffectPlayed>();
  message->effectMessage = std::move(effect);
  return Send(message, match);
}

Steps<ActionPtr> SimultaneousAction::execute() {
  struct Running {
    ActionPtr action;
    Steps<ActionPtr> steps;
  };
  std::vector<Running> running;
  for (const ActionPtr& action : actions) {
    // The context is passed on before Begin(), so that it is there from the action's first step.
    action->InheritContext(*this);
    running.push_back({action, action->Begin()});
  }
  while (!running.empty()) {
    bool allWait = true;
    // Going backwards makes it possible to erase while looping: if entry 1 of 3 ends, the old
    // entry 2 moves to 1, but it has had its step already, and the loop goes on with entry 0.
    for (std::size_t at = running.size(); at-- > 0;) {
      Running& one = running[at];
      if (!one.steps.Step()) {
        running.erase(running.begin() + at);
      } else if (const ActionPtr next = one.steps.Current()) {
        allWait = false;
        next->InheritContext(*one.action);
        co_yield next;
      }
    }
    // Reached without a wait if any action yielded something in this round. Without the check for
    // an empty list, the match would stop after the last action had ended.
    if (allWait && !running.empty()) co_yield Make<WaitForParallelResponse>(match);
  }
}

}  // namespace engine
