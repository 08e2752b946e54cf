/*
 * Decides whether the match's messages must wait because of a question. At its start the component
 * registers with the MatchCommandQueue, which can then ask PauseDequeue(). The answer depends on
 * the running selection command, on whether the player is leaving, and on isAsked, which is reset
 * when a question begins and set when a sequence has been played.
 */
#include "framework/match/selection/predict_play_queue.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "client/match/host/varne_match.h"
#include "client/match/nodes/selection.h"
#include "foundation/commands/finder.h"
#include "foundation/messages/game_flow.h"
#include "foundation/messages/selection_request.h"
#include "framework/match/selection/node_command.h"
#include "game/records/game_messages.h"
#include "platform/scene/scene_json.h"

namespace framework::match {
namespace {

bool endsQuestion(const GameMessagePtr& message) {
  // The type is tested on the message inside, because a wrapper would hide it from the casts.
  const GameMessagePtr told = Unwrapped(message);
  return dynamic_cast<const SelectionFinished*>(told.get()) || dynamic_cast<const SelectionMessage*>(told.get()) ||
         dynamic_cast<const GameResults*>(told.get());
}

}  // namespace

void PredictPlayQueue::onStart() {
  selectionCommands = &OrThrow(Object().Find<FlavoredSelectionNodeCommandFactory>());
  listening = {Selection::Get().SelectionBegan.Listen([this](RootSelection&) { isAsked = false; }),
               Finder::FindOrThrow<KavonMatchMessageConsumer>().SequencePlayed.Listen(
                   [this](const SequenceElement&) { isAsked = true; }),
               Finder::FindOrThrow<MatchCommandQueue>().Register(*this)};
}

bool PredictPlayQueue::PauseDequeue() const {
  if (!selectionCommands || !selectionCommands->InSelection()) return false;
  const auto* host = Finder::TryFind<VarneMatch>();
  if (!host || host->Leaving()) return false;
  // The question is over, but its command is still running, so the messages wait until that has
  // left the screen.
  if (!Selection::Get().CurrentOffer()) return true;
  // Until the sequence with the question has been played, its remaining messages must get through.
  // After that, the queue waits unless a message in it ends the question.
  return isAsked && std::ranges::none_of(Finder::FindOrThrow<KavonGameMessageQueue>().Waiting(), endsQuestion);
}

DESCRIBE_RECORD(PredictPlayQueue, void)

}  // namespace framework::match
