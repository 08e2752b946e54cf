/*
 * Checks the commands that run when a question opens and closes, and how they hold back the
 * sequences of the match. A slow command writes into a shared list when it has finished entering
 * or leaving, which makes the order visible. The tests end and begin the same offer again by hand,
 * and probe the match queue with an empty action.
 */
#include "framework/match/selection/node_command.h"

#include <gmock/gmock.h>

#include "client/match/board_fixture.h"
#include "client/match/nodes/selection.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/pump/message_queue.h"
#include "client/online/session/session_provider.h"
#include "foundation/commands/atomic_action.h"
#include "foundation/commands/finder.h"
#include "foundation/messages/sequence_messages.h"
#include "framework/match/selection/predict_play_queue.h"
#include "runtime/scene.h"

namespace framework::match {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Shared by all commands, so BeginWithCommands has to empty it for each test.
std::vector<std::string> told;

// Takes its time to come and to go.
class SlowCommand final : public SelectionCommand {
 public:
  using SelectionCommand::SelectionCommand;

 private:
  Steps<Wait> enterFromAdvance() override { return tell("in"); }
  Steps<Wait> exitFromAdvance() override { return tell("out"); }
  Steps<Wait> enterFromCancel() override { return tell("back in"); }
  // The text is taken by value because the coroutine still needs it after the caller has returned.
  static Steps<Wait> tell(std::string what) {
    co_yield Seconds{0.3};
    told.push_back(what);
  }
};

class NodeCommands : public BoardFixture {
 protected:
  NodeCommands() { RegisterFrameworkMatch(); }

  void BeginWithCommands() {
    const Subscription loads = Scenes::Main().OnLoaded.Listen([&](Scene& scene, LoadMode) {
      // The services must stand before the first question of the match arrives.
      if (scene.Name() != "Playmat") return;
      SceneObject& services = scene.Create("Commands");
      commands = &services.Add<FlavoredSelectionNodeCommandFactory>();
      services.Add<PredictPlayQueue>();
    });
    Begin();
    // The kind of choice is known only once the match has begun. The question already open then
    // has no slow command of its own.
    SelectionNodeCommands().Register<SlowCommand>({Selection::Get().CurrentChoice()->Kind()});
    told.clear();
  }
  // Whether a sequence that comes now is played.
  bool Plays() {
    const CommandPtr sequence = std::make_shared<AtomicAction>([] {});
    Finder::FindOrThrow<MatchCommandQueue>().Enqueue(sequence);
    // An action that does nothing completes at once if the queue runs, so half a second tells
    // whether the queue is held.
    RunFor(0.5);
    return sequence->Completed();
  }

  Ref<FlavoredSelectionNodeCommandFactory> commands;
};

TEST_F(NodeCommands, OneLeavesBeforeTheNextEnters) {
  BeginWithCommands();
  Selection& selection = Selection::Get();
  // Points to the message but shares ownership of the offer, which keeps both alive after the
  // offer has ended.
  const auto request = std::shared_ptr<const SelectionMessage>(selection.CurrentOffer(), selection.OfferMessage());
  for (int times = 0; times < 2; ++times) {
    selection.EndOffer();
    RunFor(1);
    selection.BeginOffer(request);
    RunFor(1);
  }
  // The first end tells nothing, since that question was opened before the command was registered.
  // Then come "in", "out" from the second end, and "in" again.
  EXPECT_THAT(told, ElementsAre("in", "out", "in"));
  EXPECT_TRUE(commands->InSelection());
  selection.EndOffer();
  RunFor(1);
  EXPECT_FALSE(commands->InSelection());
}

TEST_F(NodeCommands, TheMatchWaitsForWhoeverAnswersButNotForTheEndOfTheQuestion) {
  BeginWithCommands();
  Selection& selection = Selection::Get();
  const auto request = std::shared_ptr<const SelectionMessage>(selection.CurrentOffer(), selection.OfferMessage());
  selection.EndOffer();
  RunFor(0.1);
  selection.BeginOffer(request);
  EXPECT_TRUE(Plays()) << "what has brought the question";
  // Stands for the end of the sequence that brought the question. From here on, further sequences
  // have to wait for the answer.
  Finder::FindOrThrow<KavonMatchMessageConsumer>().SequencePlayed.Raise(
      SequenceElement(std::shared_ptr<IGameMessage>()));
  EXPECT_FALSE(Plays());

  auto& pump = Finder::FindOrThrow<KavonMatchMessageConsumer>();
  // With the pump suspended the message stays in its queue and the offer remains open. Its mere
  // arrival must be enough to let sequences through.
  pump.Suspend();
  const auto finished = std::make_shared<SelectionFinished>();
  // Messages are queued by match, so it needs the id of this one.
  finished->gameID = Finder::FindOrThrow<KavonGameMessageQueue>().Game();
  SessionProvider::Find().DispatchOfflineMessage(std::make_shared<SequenceMessage>(SequenceID(), finished));
  EXPECT_TRUE(Plays());
  pump.Resume();
  // Once the pump runs again it takes the message, and only then does the offer end.
  EXPECT_TRUE(RunUntil([&] { return !selection.CurrentOffer(); }, 5));
}

}  // namespace
}  // namespace framework::match
