#include "client/match/pump/message_consumer.h"

#include <algorithm>

#include "client/match/data/game_options_data.h"
#include "client/match/host/varne_match.h"
#include "client/match/log/deed_teller.h"
#include "client/match/nodes/selection.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/pump/command_tables.h"
#include "client/match/pump/match_hub.h"
#include "client/shell/prompts/prompter.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/game_flow.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/sequence_messages.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// Returns whether the player is reading something that covers the board, such as the page about a player, the goal of
// the challenge, or the shop. Lessons go on meanwhile, because they explain the pages.
bool readsOverBoard() {
  const auto* prompter = KavonGenericPrompter::For(KavonModalScope::PlaymatReveals);
  const IPrompt* shown = prompter ? prompter->CurrentPrompt() : nullptr;
  const auto* shop = dynamic_cast<const ShopPrompt*>(shown);
  const bool covers = dynamic_cast<const DismissablePrompt*>(shown) || (shop && !shop->Step);
  return covers && !KavonMatchHub::Get().Options().IsTutorial();
}

}  // namespace

Subscription MatchCommandQueue::Register(const IPauseCommandQueue& pauser) {
  const auto entry = std::make_shared<const IPauseCommandQueue*>(&pauser);
  std::erase_if(pausers, [](const auto& each) { return each.expired(); });
  pausers.push_back(entry);
  return entry;
}

bool MatchCommandQueue::getIsDequeuePaused() const {
  return std::ranges::any_of(pausers, [](const auto& each) {
    const auto pauser = each.lock();
    return pauser && (*pauser)->PauseDequeue();
  });
}

DESCRIBE_RECORD(MatchCommandQueue, void)
DESCRIBE_RECORD(KavonMatchMessageConsumer, void)

KavonMatchMessageConsumer::KavonMatchMessageConsumer()
    : factory(std::make_shared<SequenceCommands>(), std::make_shared<MessageCommands>()) {}

void KavonMatchMessageConsumer::onStart() {
  messages = &Finder::FindOrThrow<KavonGameMessageQueue>();
  commandQueue = &Finder::FindOrThrow<MatchCommandQueue>();
  initialized = true;
  Start(pump());
}

bool KavonMatchMessageConsumer::HoldsBack() const {
  if (!running) return true;
  const auto* host = Finder::TryFind<VarneMatch>();
  return host && !host->User() && (DialogIsOpen() || readsOverBoard());
}

std::vector<GameMessagePtr> KavonMatchMessageConsumer::Unplayed() const {
  std::vector<GameMessagePtr> unplayed = begun;
  if (messages) unplayed.insert(unplayed.end(), messages->Waiting().begin(), messages->Waiting().end());
  return unplayed;
}

void KavonMatchMessageConsumer::TerminateEarly() {
  if (!initialized) return;
  hasDropped |= !Idle();
  messages->KeepOnlyGameEnded();
  commandQueue->Clear();
  parser = SequenceParser();  // without their last messages, open sequences would never end
}

Steps<Wait> KavonMatchMessageConsumer::pump() {
  while (true) {
    while (!HoldsBack() && messages->Count() > 0) {
      const GameMessagePtr message = messages->Dequeue();
      if (!gate.Passes(message)) continue;
      busy = true;
      begun.push_back(message);
      if (const RoutineHandle offer = feedSelection(Unwrapped(message)); !offer.Ended()) co_yield offer;
      feedSequence(message);
      if (parser.Count() > 0)
        if (const RoutineHandle telling = DeedTeller::Get().Before(begun); !telling.Ended()) co_yield telling;
      // Meanwhile, a dialog may have opened, or TerminateEarly() may have dropped the sequence.
      while (parser.Count() > 0 && HoldsBack()) co_yield NextFrame{};
      if (parser.Count() > 0) co_yield Each(play(parser.Dequeue()));
      if (!parser.InSequence()) begun.clear();
      busy = false;
    }
    co_yield NextFrame{};
  }
}

RoutineHandle KavonMatchMessageConsumer::feedSelection(const GameMessagePtr& message) {
  if (auto request = std::dynamic_pointer_cast<SelectionMessage>(message)) return Start(SelectionOffer(request));
  if (dynamic_cast<const SelectionFinished*>(message.get())) CatchAndLog([] { Selection::Get().EndOffer(); });
  return {};
}

// Passes a message to `parser`, which adds the message to its sequence. If the parser refuses the message, it logs why.
void KavonMatchMessageConsumer::feedSequence(const GameMessagePtr& message) {
  if (const auto* wrapped = dynamic_cast<const SequenceMessage*>(message.get())) {
    // A StopSequence fails if it ends another sequence than the open one. Then neither the open sequence nor any later
    // one will ever be played.
    const bool isEnd = dynamic_cast<const StopSequence*>(wrapped->msg.get());
    if (parser.Enqueue(*wrapped).Failed() && isEnd && parser.InSequence()) ReportStuckMatch();
  } else if (dynamic_cast<const SerializedGameState*>(message.get()) ||
             dynamic_cast<const IdleResignFromGame*>(message.get())) {
    parser.Enqueue(SequenceMessage(SequenceID::Empty, message));
  } else {
    LogWarning("Expected a SequenceMessage but got a {} instead.", TextOf(*message));
  }
}

Steps<Wait> KavonMatchMessageConsumer::play(SequenceElement sequence) {
  const CommandPtr command = factory.GetCommand(sequence);
  commandQueue->Enqueue(command);
  while (commandQueue->Contains(command)) co_yield NextFrame{};
  CatchAndLog([&] { SequencePlayed.Raise(sequence); });
}

}  // namespace client::match
