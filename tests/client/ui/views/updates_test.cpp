/*
 * Exercises the update queue and the observers that hang on it. Changed objects and updates that
 * are due are collected, and a drain then calls the observers of the changed objects followed by
 * the queued ones. The first tests use probes that write a letter into a shared log, so a string
 * shows who was called and in which order. The later ones go through views, pooled renderers and
 * managed data, where an observer should hear of a change when it is bound, enabled and has
 * something new to show.
 */
#include "client/core/data/text_data.h"
#include "client/ui/views/managed_data.h"
#include "client/ui/views/stock_observers.h"
#include "client/ui/views/views_test.h"

namespace client::ui {
namespace {

// Writes its letter before it runs its extra step, so a step that throws or changes the queue
// still leaves a trace in the log.
struct Probe : IAmDirty {
  Probe(std::string& log, char name) : log(log), name(name) {}
  void DirtyUpdate() override {
    log += name;
    if (then) then();
  }
  std::string& log;
  char name;
  std::function<void()> then;
};

struct UpdatesTest : ViewsTest {
  // Empties the log as it returns it, so each expectation sees the calls of its own drain.
  std::string Drained() {
    updates.Drain();
    return std::exchange(order, {});
  }
  std::string order;
  Probe a{order, 'a'}, b{order, 'b'}, c{order, 'c'};
  int model = 0;
};

// c is queued first, yet a and b come ahead of it because they observe: a the model, and b in turn
// a. Being queued as well doesn't give a a second call, nor does the model being added again while
// a updates. The exception from b is reported and doesn't keep c from its turn.
TEST_F(UpdatesTest, ObserversComeBeforeTheQueueAndEachComesOnce) {
  updates.MarkDirty(c);
  updates.MarkDirty(a);
  updates.UpdateMeWhenThisIsDirty(a, model, true);
  updates.UpdateMeWhenThisIsDirty(b, a);
  a.then = [&] { updates.Add(model); };
  b.then = [] { throw std::runtime_error("broken"); };
  updates.Add(model);
  EXPECT_EQ(Drained(), "abc");
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("broken")));
  EXPECT_EQ(updates.GetStatistics(), "IAmDirty Objects:0\nObjects:0\nObservers:2\n");
  EXPECT_EQ(Drained(), "");
}

// The queue is a, b, x, c. While b runs it destroys x, which must be neither called nor reached as
// an observer of the model. Removing a and marking it again gives it a new turn at the end, after
// c, which makes "abca".
TEST_F(UpdatesTest, TheQueueMayChangeWhileItIsWalked) {
  auto doomed = std::make_unique<Probe>(order, 'x');
  updates.UpdateMeWhenThisIsDirty(*doomed, model);
  for (IAmDirty* each : {&a, &b, doomed.get(), &c}) updates.MarkDirty(*each);
  b.then = [&] {
    doomed = nullptr;
    updates.RemoveDirty(b);
    updates.RemoveDirty(a);
    updates.MarkDirty(a);
    updates.Add(model);
  };
  EXPECT_EQ(Drained(), "abca");
}

// If the new entry were taken in the same drain, that drain would never end.
TEST_F(UpdatesTest, WhoQueuesItselfAnewInItsUpdateWaitsForTheNextDrain) {
  a.then = [&] {
    updates.RemoveDirty(a);
    updates.MarkDirty(a);
  };
  updates.MarkDirty(a);
  EXPECT_EQ(Drained(), "a");
}

// Notes the name each time the base class reports a new version, so an empty string means that
// nothing was redrawn.
struct NameProbe : VersionedDataComponentObserver<BasicName> {
  void versionChanged() override { drawn += Model()->Name(); }
  std::string drawn;
};

TEST_F(UpdatesTest, ARendererDrawsOnlyWhatIsNewAlsoAfterPooling) {
  EntityComponent &first = tree->Make("Card"), &second = tree->Make("Card");
  BasicName& name = first.Composition()->Add<BasicName>("a");
  second.Composition()->Add<BasicName>("z");
  UnitView& view = pools.Spawn<UnitView>(views.defaultUnit);
  NameProbe& probe = view.Object().Add<NameProbe>();
  const auto drawn = [&] { return updates.Drain(), std::exchange(probe.drawn, {}); };

  view.Init(&second, nullptr);
  EXPECT_EQ(drawn(), "z");
  view.Init(&first, nullptr);
  EXPECT_EQ(drawn(), "a");
  // The entity is marked as changed but its name is not, so there is nothing to draw.
  updates.Add(first);
  EXPECT_EQ(drawn(), "");
  name.SetName("b");
  updates.Add(first);
  EXPECT_EQ(drawn(), "b");

  view.DestroyNow();
  updates.Add(first);
  EXPECT_EQ(drawn(), "");
  // The pool hands out the same object, so the probe on it is still the one to watch. The name
  // hasn't changed since it was last drawn, but the new use must draw it anyway.
  ASSERT_EQ(&pools.Spawn<UnitView>(views.defaultUnit), &view);
  view.Init(&first, nullptr);
  EXPECT_EQ(drawn(), "b");
}

struct CountingObserver : Observer {
  void DirtyUpdate() override { ++count; }
  int count = 0;
};

TEST_F(UpdatesTest, AViewFollowsTheChildrenThatAParentHasNow) {
  EntityComponent &pile = tree->Make("Pile"), &card = tree->Make("Card");
  EntityView& view = Create("View").Add<EntityView>();
  CountingObserver& observer = view.Object().Add<CountingObserver>();
  view.Init(&tree->Make("Other"), nullptr);
  view.ObserveParentAndChildren(pile);
  // Drains what is left from earlier steps before counting, so the count belongs to this change of
  // the card. Comparing with 1 also catches a view that subscribed twice.
  const auto hearsOfCard = [&] {
    updates.Drain();
    observer.count = 0;
    updates.Add(card);
    updates.Drain();
    return observer.count == 1;
  };
  EXPECT_FALSE(hearsOfCard());
  Run(std::make_shared<MirrelEntityMovedCommand>(card.ID(), pile.ID(), 0));
  EXPECT_TRUE(hearsOfCard());
  view.Init(&tree->Make("Another"), nullptr);
  EXPECT_TRUE(hearsOfCard()) << "whatever it is bound to itself";
  Run(std::make_shared<MirrelEntityMovedCommand>(card.ID(), tree->Playmat()->ID(), 0));
  EXPECT_FALSE(hearsOfCard());
}

struct Mood : ManagedDataComponent {};
// Logs a plus for an update and a minus for a clean-up.
struct MoodProbe : ManagedDataObserver<Mood> {
  void dirtyUpdate() override { seen += '+'; }
  void cleanup() override { seen += '-'; }
  std::string seen;
};

TEST_F(UpdatesTest, ManagedDataReachesItsObserverWhileThatIsEnabled) {
  auto& provider = Create("Dialog").Add<ManagedDataProvider>();
  MoodProbe& probe = provider.Object().CreateChild("Part").Add<MoodProbe>();
  provider.SetData(Compose(Mood()));
  Mood& mood = provider.Data()->GetOne<Mood>();
  // The five steps give "+" for the data set before, "+" for the change, "-" for disabling,
  // nothing for a change while disabled, and "+" for enabling again.
  const std::function<void()> steps[] = {[] {}, [&] { mood.MarkDirty(); }, [&] { probe.SetEnabled(false); },
                                         [&] { mood.MarkDirty(); }, [&] { probe.SetEnabled(true); }};
  for (const auto& step : steps) step(), updates.Drain();
  EXPECT_EQ(probe.seen, "++-+");
}

struct Crowd : ManagedEntityDataComponent {
  using ManagedEntityDataComponent::ManagedEntityDataComponent;
  // SetProperty passes a change on when the value differs. The initial -1 can't be a number of
  // children, so the first count is always news, even if it is 0.
  void DirtyUpdate() override { SetProperty(size, static_cast<int>(Data().Children().size())); }
  int size = -1;
};
struct CrowdProbe : ManagedDataObserver<Crowd> {
  void dirtyUpdate() override { seen += std::to_string(Model()->size); }
  std::string seen;
};

TEST_F(UpdatesTest, AModelFollowsItsEntityAndTellsOfChangesOnly) {
  EntityComponent& pile = tree->Make("Pile");
  auto& provider = Create("Dialog").Add<ManagedDataProvider>();
  CrowdProbe& probe = provider.Object().Add<CrowdProbe>();
  provider.SetData(Compose(std::make_shared<Crowd>(pile)));
  // The model counts in one drain and its observer may hear of it in the next, so two are needed
  // before the log is cleared.
  updates.Drain();
  updates.Drain();
  probe.seen.clear();
  const auto report = [&] {
    updates.Add(pile);
    updates.Drain();
    updates.Drain();
  };
  // The pile is marked but still has no cards, so nothing is told. The first card then gives "1".
  // After Uninitialize the model no longer follows its pile, and the second card goes unnoticed.
  report();
  tree->Make("Card", &pile);
  report();
  provider.Data()->GetOne<Crowd>().Uninitialize();
  tree->Make("Card", &pile);
  report();
  EXPECT_EQ(probe.seen, "1");
}

}  // namespace
}  // namespace client::ui
