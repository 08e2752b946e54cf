/*
 * Feeds hand-made messages to a started match and checks what is played, in which order, and what
 * the entity tree and its views hold afterwards. Tests build piles with pile(), make messages with
 * move(), flash() and sequence(), and hand them to play(), which dispatches them offline and runs
 * on to the next question. The effect command and the piles made here write into one shared
 * vector, so the order of its entries is the order of playback. The constructor has to empty that
 * vector after the opening of the match. Two tests look at the message queue and the gate directly
 * instead.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/kavon_move_context.h"
#include "client/match/nodes/selection_node.h"
#include "client/match/pump/command_tables.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/match_messages.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/selection/responder.h"
#include "client/match/sequences/generic_sequence.h"
#include "client/online/session/session_provider.h"
#include "client/ui/moves/path_provider.h"
#include "client/ui/views/container_view.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/sequence_messages.h"
#include "runtime/scene.h"
#include "support/client/client_match_test.h"

namespace client::match {
namespace {

using enum Factions;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Written by FlashCommand, NotingPile and NotingPaths, and read by the tests as one timeline of
// effects and arrivals.
std::vector<std::string> seen;

// An effect that takes a frame, or fails.
struct Flash : EffectMessage {
  // FlashCommand copies this, and throws on execution when it is set.
  bool fails = false;
  DESCRIBED(Flash);
};
DESCRIBE(Flash, EffectMessage, MEMBER(fails, "fails"))

struct BrightFlash : Flash {
  // Has no command registered for it. The flashes that are sent are of this type, so they play
  // only if the lookup goes on to the command of the base, Flash.
  DESCRIBED(BrightFlash);
};
DESCRIBE(BrightFlash, Flash)

struct FlashCommand : Command, IKavonFXCommand {
  explicit FlashCommand(const Flash& flash) : fails(flash.fails) {}
  // Has to be called before execute(), which puts the name into its note. A flash in a nested
  // sequence gets the inner name, as in "flash in Inner".
  void HandleAttributes(const std::string& name, const ReadOnlyAttributes&) override { sequence = name; }
  Steps<Wait> execute() override {
    // Comes before the note, so a flash that fails leaves nothing in seen, only a complaint.
    if (fails) throw std::runtime_error("No flash");
    seen.push_back("flash in " + sequence);
    co_yield NextFrame{};
  }
  bool fails;
  std::string sequence;
};

// Fails after one frame, when playback of the sequence is already under way. The moves inside it
// are expected to reach the tree nevertheless.
struct BrokenSequence : KavonGenericSequence {
  using KavonGenericSequence::KavonGenericSequence;
  Steps<Wait> executeSequence() override {
    co_yield NextFrame{};
    throw std::runtime_error("No banner");
  }
};

// Makes an empty unit for whatever entity it is given, so the makeshift "Box" and "Warrior"
// entities can be shown without looks of their own.
struct BareUnits : UnitViewProvider {
  UnitView& GetUnitView(EntityComponent&) override { return Object().CreateChild("Unit").Add<UnitView>(); }
};

// Records each group that arrives, and how many children the pile has in the tree by then.
struct NotingPile : ContainerView {
  Steps<Wait> OnPrepareToReceiveEntities(MoveContextPtr move) override {
    // The count includes the group that is arriving: two pieces sent to an empty B give "2 to B,
    // which has 2". That shows the tree is brought up to date before the pile prepares.
    seen.push_back(fmt::format("{} to {}, which has {}", move->views.size(), Name(), Data()->Children().size()));
    co_yield NextFrame{};
  }
};

class Playback : public ClientMatchTest {
 protected:
  using Messages = std::vector<std::shared_ptr<GameMessage>>;

  Playback() {
    // The commands are registered for the base type and by sequence name before any message can
    // ask for them.
    MessageCommands::Register<Flash, FlashCommand>();
    SequenceCommands::Register<BrokenSequence>("Broken");
    StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties), Computer(Wendrik)}));
    RunToQuestion();
    // Setting up the match may already have played moves and effects, which no test wants to
    // count.
    seen.clear();
  }

  static ContainerView& show(EntityComponent& pile, const std::string& name) {
    // showsItsChildren() looks a container up by the ID of its pile, so a container that already
    // shows this pile has to let go of it before the new one takes over.
    if (ContainerView* onScreen = ViewManager::Get().FindContainer(pile.ID())) onScreen->Reset();
    SceneObject& object = Scenes::Main().Active().Create(name);
    object.Add<BareUnits>();
    auto& view = object.Add<NotingPile>();
    view.Init(&pile, nullptr);
    return view;
  }
  // A pile without a name isn't shown.
  EntityComponent& pile(const std::string& name, int pieces = 0) {
    // The pieces go in before the pile is shown, so its view starts out with them and they don't
    // count as arrivals.
    EntityComponent& made = Tree().CreateTemporaryEntity("Box");
    while (pieces-- > 0) made.AddChild(Tree().CreateTemporaryEntity("Warrior"));
    if (!name.empty()) show(made, name);
    return made;
  }
  // Compares without regard to order, by the entity behind each view. A view too many fails as
  // well as one too few. The pile must have a container.
  static bool showsItsChildren(const EntityComponent& pile) {
    return std::ranges::is_permutation(ViewManager::Get().FindContainer(pile.ID())->Views(), pile.Children(), {},
                                       &UnitView::Data);
  }

  // Carries IDs and a position, no pointers. Nothing moves until the message is played.
  static std::shared_ptr<GameMessage> move(const EntityComponent* entity, const EntityComponent& to, int position = 0) {
    auto message = std::make_shared<EntityMoved>();
    message->entityID = entity->ID(), message->destinationID = to.ID(), message->positionInParent = position;
    return message;
  }
  static std::shared_ptr<GameMessage> flash(bool fails = false) {
    auto effect = std::make_shared<BrightFlash>();
    effect->fails = fails;
    auto message = std::make_shared<EffectPlayed>();
    message->effectMessage = effect;
    return message;
  }
  // Start and stop share one new ID. A part may itself come from sequence(), which nests it:
  // "March" below becomes start, five messages, the four messages of "Inner", and stop, eleven in
  // all.
  static Messages sequence(const std::string& name, const std::vector<Messages>& parts) {
    const auto start = std::make_shared<StartSequence>();
    const auto stop = std::make_shared<StopSequence>();
    start->sequenceID = stop->sequenceID = SequenceID::New();
    start->name = name;
    Messages all{start};
    for (const Messages& part : parts) all.insert(all.end(), part.begin(), part.end());
    all.push_back(stop);
    return all;
  }
  static void send(const Messages& messages) {
    for (const auto& message : messages) {
      // The queue refuses a message that bears the ID of another match, so each gets that of the
      // current one.
      message->gameID = KavonMatchHub::Get().Game();
      SessionProvider::Find().DispatchOfflineMessage(std::make_shared<SequenceMessage>(SequenceID::Empty, message));
    }
  }
  void play(const Messages& messages) { send(messages), RunToQuestion(); }
};

TEST_F(Playback, UnbrokenRunsOfMovesPlayAsGroupsAndTheTreeFollowsEach) {
  auto &a = pile("A", 4), &b = pile("B"), &c = pile("C", 1), &d = pile("D");
  const auto e = a.Children().Items();
  play(sequence("March", {{move(e[0], b), move(e[1], b), flash(), move(e[2], b), move(c.Children()[0], d)},
                          sequence("Inner", {{move(e[3], b), flash()}})}));
  // A flash, another destination or another sequence ends a run. The first two moves to B arrive
  // together, the third alone after the flash, and the fourth alone because it belongs to "Inner".
  // The counts 2, 3 and 4 show that the tree grows with each group and not all at once.
  EXPECT_THAT(seen, ElementsAre("2 to B, which has 2", "flash in March", "1 to B, which has 3", "1 to D, which has 1",
                                "1 to B, which has 4", "flash in Inner"));
  EXPECT_TRUE(showsItsChildren(a) && showsItsChildren(b) && showsItsChildren(d));
}

TEST_F(Playback, UnitsVanishAndAppearAtPilesThatArentShownAndKeepTheirOrder) {
  auto &shown = pile("A", 2), &box = pile("", 1), &otherBox = pile("");
  const EntityComponent *leaves = shown.Children()[0], *comes = box.Children()[0];
  play(sequence("Swap", {{move(leaves, box)}, sequence("Inner", {{move(leaves, otherBox), move(comes, shown)}})}));
  // This piece moves twice, to box and then on to otherBox. Applied the other way round, the moves
  // would leave it in box.
  EXPECT_EQ(leaves->Parent(), &otherBox);
  EXPECT_FALSE(ViewManager::Get().HasViewFor(leaves->ID()));
  EXPECT_TRUE(showsItsChildren(shown));
  // A view that was made for the newcomer but stayed hidden would not do.
  EXPECT_TRUE(dynamic_cast<UnitView&>(ViewManager::Get().ViewFor(comes->ID())).CurrentPosition()->Show);
}

TEST_F(Playback, TheLastOfItsKindLeavesAClearingByAPathOfItsOwn) {
  struct NotingPaths : PathProvider {
    void AddPathToContext(MoveContext& context) override {
      if (dynamic_cast<KavonMoveContext&>(context).VFXFlavors.contains("LastInStack")) seen.push_back("last");
    }
  };
  ViewManager::Get().pathGroup = &ViewManager::Get().Object().Add<NotingPaths>();
  EntityComponent &clearing = *Tree().Clearings()[0], &supply = pile("Supply");
  const auto warriors = pile("", 2).Children().Items();
  for (EntityComponent* warrior : warriors) clearing.AddChild(*warrior);
  // Stays behind, so the clearing isn't empty after the second move. What counts is that the last
  // warrior goes.
  clearing.AddChild(Tree().CreateTemporaryEntity("Wood"));
  show(clearing, "Clearing");

  play({move(warriors[0], supply), move(warriors[1], supply)});
  // Both moves have the same destination and would otherwise be one group. The last warrior gets a
  // group of its own, and its path is asked for after the pile has prepared.
  EXPECT_THAT(seen, ElementsAre("1 to Supply, which has 1", "1 to Supply, which has 2", "last"));
}

TEST_F(Playback, WhatFailsIsLoggedAndTheTreeStillGetsEveryMove) {
  auto &a = pile("A", 3), &b = pile("B");
  const auto e = a.Children().Items();
  // A stop without a start is complained about and must not disturb what follows.
  send({std::make_shared<StopSequence>()});
  send(sequence("Fine", {{flash(/*fails=*/true), move(e[0], b)}, sequence("Broken", {{move(e[1], b)}})}));
  play(sequence("Broken", {{move(e[2], b)}}));
  EXPECT_THAT(a.Children(), IsEmpty());
  EXPECT_TRUE(showsItsChildren(b));
  // The order counts too: the complaint of the nested "Broken" comes before that of the flash,
  // though the flash was sent first.
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("no sequences in progress"), HasSubstr("No banner"),
                                            HasSubstr("No flash"), HasSubstr("No banner")));
}

TEST_F(Playback, AQuestionWaitsForTheSequenceBeforeItAndNothingIsLostWhileSuspended) {
  auto& pump = Finder::FindOrThrow<KavonMatchMessageConsumer>();
  const auto question = std::make_shared<CustomChoiceRequired>();
  question->kind = "Late";
  KavonSelectionResponder::Get().SetEnabled(false);  // it has no command for such a kind
  pump.Suspend();
  send({flash(), flash(), question});
  RunFor(1);
  EXPECT_THAT(seen, IsEmpty());
  pump.Resume();
  ASSERT_TRUE(RunUntil([] { return seen.size() == 2; }));
  // The second flash has made its note but still has its frame to finish, so the question behind
  // it can't have been asked yet.
  EXPECT_NE(Question()->Kind(), "Late");
  EXPECT_TRUE(RunToQuestion() && Question()->Kind() == "Late");
}

TEST_F(Playback, OnlyMessagesOfThisMatchAreKeptAndOnlyItsEndOutlivesATermination) {
  auto& queue = Finder::FindOrThrow<KavonGameMessageQueue>();
  // Sends the message bare, without the wrapping that send() gives it, and under an ID of the
  // caller's choice.
  const auto dispatch = [](std::shared_ptr<GameMessage> message, GameID game) {
    message->gameID = game;
    SessionProvider::Find().DispatchOfflineMessage(message);
  };
  dispatch(std::make_shared<PlayerStillInGame>(), queue.Game());
  dispatch(std::make_shared<GameEnded>(), GameID::New());
  // The first message leaves nothing in the queue without a complaint. The second is refused, and
  // complained about, because of its foreign ID.
  EXPECT_EQ(queue.Count(), 0u);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("GameID does not match")));

  send({flash()});
  // Stands between two flashes, so terminating has to drop what is queued before it and what is
  // queued behind it.
  dispatch(std::make_shared<GameEnded>(), queue.Game());
  send({flash()});
  Finder::FindOrThrow<KavonMatchMessageConsumer>().TerminateEarly();
  ASSERT_EQ(queue.Count(), 1u);
  EXPECT_TRUE(std::dynamic_pointer_cast<GameEnded>(queue.Dequeue()));
}

TEST_F(Playback, OnlyAWrappedStateOpensTheGate) {
  const auto wrapped = [](GameMessagePtr message) { return std::make_shared<SequenceMessage>(SequenceID(), message); };
  const auto state = std::make_shared<SerializedGameState>();
  const auto start = std::make_shared<StartSequence>();
  Velorin gate;
  EXPECT_FALSE(gate.Passes(state));
  EXPECT_FALSE(gate.Passes(wrapped(start)));
  // The name lets this start through but doesn't open the gate yet: the wrapped flash after it is
  // still refused.
  start->name = "SerializedGameStateSequence";
  EXPECT_TRUE(gate.Passes(wrapped(start)));
  EXPECT_FALSE(gate.Passes(wrapped(flash())));
  // Evaluated from left to right: the wrapped state passes first, and after it even the bare state
  // that was refused at the beginning.
  EXPECT_TRUE(gate.Passes(wrapped(state)) && gate.Passes(state));
  // One for each refusal: the bare state, the start without a name and the flash.
  EXPECT_EQ(TakeComplaints().size(), 3u);
}

TEST_F(Playback, ThroughTurnsOfARealMatchEveryPileShowsWhatItHolds) {
  std::vector<EntityComponent*> piles;
  for (const auto& [id, entity] : Tree().All()) {
    using Kind = KavonEntityFlags;
    const bool isPile = Is(*entity, Kind::BoardNode | Kind::PlayArea | Kind::ItemArea);
    // Some piles have no view, as in the program itself.
    if (isPile && !entity->EntityName().starts_with("Undo") && entity->EntityName() != "Deck") piles.push_back(entity);
  }
  // Replaces whatever views the match gave these piles, so that arrivals in them are noted from
  // here on.
  for (EntityComponent* each : piles) show(*each, each->EntityName());
  for (int steps = 0; steps < 60 && RunToQuestion(); ++steps) {
    // Checked at each question, before the next answer changes anything. On failure the path and
    // the step tell where the view and the tree went apart.
    for (const EntityComponent* each : piles) ASSERT_TRUE(showsItsChildren(*each)) << each->GetPath() << steps;
    AnswerAtRandom();
  }
  // Guards against a match that ended or stalled early, in which the checks above would have had
  // little to compare.
  EXPECT_GT(seen.size(), 50u);
}

}  // namespace
}  // namespace client::match
