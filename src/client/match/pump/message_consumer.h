#pragma once

#include <memory>
#include <vector>

#include "client/match/pump/velorin.h"
#include "foundation/commands/command_queue.h"
#include "foundation/commands/sequences/sequence_command_factory.h"
#include "foundation/commands/sequences/sequence_parser.h"

namespace client::match {

class IPauseCommandQueue {
 public:
  virtual ~IPauseCommandQueue() = default;
  // Whether the next sequence has to wait.
  virtual bool PauseDequeue() const = 0;
};

// The service on which the sequences of a match play, one after another.
class MatchCommandQueue : public CommandQueue {
 public:
  // It has a say for as long as the answer is held.
  [[nodiscard]] Subscription Register(const IPauseCommandQueue& pauser);

  RECORD(MatchCommandQueue);

 private:
  bool getIsDequeuePaused() const override;

  std::vector<std::weak_ptr<const IPauseCommandQueue*>> pausers;
};

// The pump. It takes one message at a time from the queue and through the gate; opens or ends the question that it
// may be; and adds it to its sequence. A sequence that is complete is played, and the next message waits for its end:
// so neither the tree nor a question ever runs ahead of what is shown. What doesn't wait costs no frame.
//
// A message that fails is logged, and the next one has its turn.
class KavonMatchMessageConsumer : public Component {
 public:
  KavonMatchMessageConsumer();

  // Whether it has started, and so has the rest of its scene.
  bool Initialized() const { return initialized; }
  // Whether all that has arrived is played.
  bool Idle() const { return !busy && (!messages || messages->Count() == 0); }

  // All that has arrived and isn't played to its end, in that order.
  std::vector<GameMessagePtr> Unplayed() const;

  // Whether the player has seen all that has arrived. It stays so, or not, once the rest was dropped.
  bool HasPlayedAll() const { return Idle() && !hasDropped; }

  // Messages wait meanwhile. A sequence that is playing goes on.
  void Suspend() { running = false; }
  void Resume() { running = true; }
  // Whether they wait now: also while a dialog lies over the table, where nobody plays elsewhere.
  bool HoldsBack() const;
  // Drops all that waits, but for the notice that the game has ended.
  void TerminateEarly();

  // After each outermost sequence. A message outside of any counts as one.
  Event<const SequenceElement&> SequencePlayed;

  RECORD(KavonMatchMessageConsumer);

 private:
  void onStart() override;
  Steps<Wait> pump();
  RoutineHandle feedSelection(const GameMessagePtr& message);
  void feedSequence(const GameMessagePtr& message);
  Steps<Wait> play(SequenceElement sequence);

  Ref<KavonGameMessageQueue> messages;
  Ref<MatchCommandQueue> commandQueue;
  Velorin gate;
  SequenceParser parser;
  SequenceCommandFactory factory;
  std::vector<GameMessagePtr> begun;  // of the sequence that is open or plays
  bool initialized = false;
  bool running = true;
  bool busy = false;
  bool hasDropped = false;
};

}  // namespace client::match
