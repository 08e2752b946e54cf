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

// The service that plays the sequences of messages of a match, one after another.
class MatchCommandQueue : public CommandQueue {
 public:
  // Lets `pauser` hold back the next sequence while the returned Subscription exists.
  [[nodiscard]] Subscription Register(const IPauseCommandQueue& pauser);

  RECORD(MatchCommandQueue);

 private:
  bool getIsDequeuePaused() const override;

  std::vector<std::weak_ptr<const IPauseCommandQueue*>> pausers;
};

// The pump, which plays the messages of a match. It takes one message at a time from the queue, and drops it if it came
// before the sequence with the first state (see Velorin). If the message is about a question, the pump opens or ends
// the question. Then it adds the message to its sequence. A complete sequence is played to its end before the next
// message is taken, so neither the entity tree nor a question ever runs ahead of what is shown. A message that doesn't
// have to wait for anything costs no frame.
//
// If a message fails, the pump logs that, and goes on with the next message.
class KavonMatchMessageConsumer : public Component {
 public:
  KavonMatchMessageConsumer();

  // Returns whether this component has started.
  bool Initialized() const { return initialized; }
  // Returns whether all messages that have arrived were played, except those of a sequence that is still incomplete.
  bool Idle() const { return !busy && (!messages || messages->Count() == 0); }

  // Returns the messages that have arrived and weren't played to their end, oldest first.
  std::vector<GameMessagePtr> Unplayed() const;

  // Like Idle(), but always returns false if anything was unplayed at TerminateEarly().
  bool HasPlayedAll() const { return Idle() && !hasDropped; }

  // Messages wait until Resume(). A sequence that is playing goes on.
  void Suspend() { running = false; }
  void Resume() { running = true; }
  // Returns whether messages have to wait now, because of Suspend(), or in a local match, because a dialog is open or a
  // page covers the board.
  bool HoldsBack() const;
  // Drops everything that waits, except the message that the game has ended.
  void TerminateEarly();

  // Raised after each outermost sequence. A message outside of any sequence counts as one.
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
  std::vector<GameMessagePtr> begun;  // the messages of the sequence that is being received or played
  bool initialized = false;
  bool running = true;
  bool busy = false;
  bool hasDropped = false;
};

}  // namespace client::match
