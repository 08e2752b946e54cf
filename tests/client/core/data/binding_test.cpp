/*
 * Data is set on a provider, and notes record when subscribers and views hear of it and in which
 * order. New data reaches a listening subscriber at once, while a changed version is drawn in the
 * next frame, views before subscribers. The fixture starts the platform and puts one provider on
 * the top object, and subscribers are added to children below it. Notes pile up until they are
 * taken, so a test must empty them before the step it wants to look at. The allocation test is
 * built with the address sanitizer alone, since it counts through that tool's hooks.
 */
#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

#include "client/core/data/data_provider.h"
#include "client/core/data/subscriber.h"
#include "client/core/data/text_data.h"
#include "client/core/data/value_data.h"
#include "client/core/data/versioned_view.h"
#include "client/core/quiet_test.h"
#include "platform/ui/label.h"

namespace client::core {
namespace {

using Notes = std::vector<std::string>;

// The least that a real renderer needs.
class NameLabel final : public VersionedSubscriber<NameLookup> {
  void dirtyUpdate() override { Object().Find<Label>()->SetText(Model()->Name()); }
};

// Each hook leaves a note. The name is noted before the extra step runs, so a step that throws
// still leaves a trace of the draw.
struct NoteTaker final : VersionedSubscriber<BasicName> {
  explicit NoteTaker(Notes& notes) : notes(notes) {}
  void dataChanged() override { notes.push_back("data"); }
  void modelChanged() override { notes.push_back("model"); }
  void dirtyUpdate() override {
    notes.push_back(Model()->Name());
    if (then) then();
  }
  Notes& notes;
  std::function<void()> then;
};

// It notes the draw without reading its model, so a test sees that a draw took place but not what
// was drawn.
template <class T>
struct Watcher final : VersionedView<T> {
  explicit Watcher(Notes& notes) : notes(notes) {}
  void dirtyUpdate() override { notes.push_back("view"); }
  Notes& notes;
};

class BindingTest : public QuietTest {
 protected:
  BindingTest() {
    Start();
    top = &Create("Top");
    provider = &top->Add<SubscriptionProvider>();
  }
  NoteTaker& AddSubscriber() { return top->CreateChild("Row").Add<NoteTaker>(notes); }
  // The result includes notes left from before the frame, not just those made in it.
  Notes Frame() {
    RunFrame();
    return TakeNotes();
  }

  SceneObject* top;
  SubscriptionProvider* provider;
  // It is shared so that a test can rename it after composing it. A facet belongs to one
  // composition, so a test may compose it once.
  std::shared_ptr<BasicName> name = std::make_shared<BasicName>("a");
};

TEST_F(BindingTest, ALabelFollowsTheNameOfItsNearestProvider) {
  provider->SetData(Compose(BasicName("outer")));
  SceneObject& row = top->CreateChild("Row");
  row.Add<SubscriptionProvider>().SetData(Compose(name));
  SceneObject& text = row.CreateChild("Text");
  // The renderer is added before the label it writes to. That works because its first draw waits
  // for the frame, when both are there.
  text.Add<NameLabel>();
  const Label& label = text.Add<Label>();
  RunFrame();
  EXPECT_EQ(label.Text(), "a");
  name->SetName("b");
  RunFrame();
  EXPECT_EQ(label.Text(), "b");
}

TEST_F(BindingTest, ASubscriberDrawsForLateDataChangesAndComingBack) {
  NoteTaker& subscriber = AddSubscriber();
  EXPECT_THAT(Frame(), IsEmpty());
  const DataCompositionPtr data = Compose(name);
  provider->SetData(data);
  // Setting the same composition again is no change, so the hooks run once for the two calls, and
  // without a frame.
  provider->SetData(data);
  EXPECT_THAT(TakeNotes(), ElementsAre("data", "model", "a"));
  EXPECT_THAT(Frame(), IsEmpty());

  name->SetName("x");
  // Both changes fall between two frames, so they fold into one draw with the last name.
  name->SetName("b");
  EXPECT_THAT(Frame(), ElementsAre("b"));

  subscriber.SetEnabled(false);
  EXPECT_THAT(Frame(), IsEmpty());
  // Coming back draws in the next frame even though the data stayed the same.
  subscriber.SetEnabled(true);
  EXPECT_THAT(Frame(), ElementsAre("b"));
}

TEST_F(BindingTest, DataWithoutTheFacetLeavesTheModelAndKeepsItAlive) {
  provider->SetData(Compose(BasicName("a"), IDComponent(1)));
  NoteTaker& subscriber = AddSubscriber();
  RunFrame();
  TakeNotes();
  // This data has no name to serve as the model. The subscriber hears of the data, keeps its old
  // model and doesn't draw.
  provider->SetData(Compose(IDComponent(2)));
  EXPECT_THAT(Frame(), ElementsAre("data"));
  // The old model can still reach its neighbour with ID 1, so the subscriber keeps the whole
  // former composition alive after the provider has let it go.
  EXPECT_EQ(subscriber.Model()->GetOne<IDComponent<int>>().ID, 1);

  // Null is refused with a complaint, and subscribers keep the data they had.
  provider->SetData(nullptr);
  EXPECT_THAT(TakeComplaints(), ElementsAre("SubscriptionProvider.Data set to null!"));
  EXPECT_NE(subscriber.Data(), nullptr);
  provider->SetData(Compose(BasicName("b")));
  EXPECT_THAT(TakeNotes(), ElementsAre("data", "model", "b"));
}

TEST_F(BindingTest, SubscribersThatThrowOrGoDontStopTheOthers) {
  provider->SetData(Compose(name));
  NoteTaker &first = AddSubscriber(), &second = AddSubscriber();
  AddSubscriber();
  RunFrame();
  TakeNotes();
  // The first subscriber destroys the second in mid-round and then throws. The two notes are
  // therefore those of the first and the third.
  first.then = [&] {
    second.Object().DestroyNow();
    throw std::runtime_error("broken");
  };
  name->SetName("b");
  EXPECT_THAT(Frame(), ElementsAre("b", "b"));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("broken")));

  provider->Destroy();
  name->SetName("c");
  EXPECT_THAT(Frame(), IsEmpty());
}

TEST_F(BindingTest, ASubscriberWithoutAProviderSaysSo) {
  Create("Stray").Add<NoteTaker>(notes);
  RunFrame();
  // The message contains the class name of the subscriber, so renaming that class changes the
  // expected text.
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("Subscriber of type NoteTaker on Stray found no provider.")));
}

TEST_F(BindingTest, AViewDrawsBeforeSubscribersAndAtOnceWhenItComesBack) {
  provider->SetData(Compose(name));
  // The subscriber is added before the view, so the order of the notes below can't come from the
  // order of adding.
  AddSubscriber();
  auto& view = top->Add<Watcher<BasicName>>(notes);
  view.SetModel(name.get());
  Frame();
  name->SetName("b");
  EXPECT_THAT(Frame(), ElementsAre("view", "b"));

  view.SetEnabled(false);
  name->SetName("c");
  // A view that comes back draws within this call, unlike a subscriber, which waits for the frame.
  view.SetEnabled(true);
  EXPECT_THAT(TakeNotes(), ElementsAre("view"));
}

TEST_F(BindingTest, AViewDrawsANewModelOfTheSameVersionAndNeverTouchesADeadOne) {
  auto& facetView = top->Add<Watcher<BasicName>>(notes);
  for (int round = 0; round < 2; ++round) {
    // The composition is a temporary that its maker drops at the end of this line, and the view
    // must still be able to draw. Both rounds bring a model with the same version, so comparing
    // versions alone would miss the second.
    facetView.SetModel(&Compose(BasicName("dropped by its maker"))->GetOne<BasicName>());
    EXPECT_THAT(Frame(), ElementsAre("view"));
  }

  auto& serviceView = top->Add<Watcher<DataProvider>>(notes);
  DataProvider& service = top->Add<DataProvider>();
  serviceView.SetModel(&service);
  EXPECT_THAT(Frame(), ElementsAre("view"));
  // The destruction takes effect in the frame that follows. Neither that frame nor the next may
  // draw, and the view's model must then read as null.
  service.Destroy();
  RunFrame();
  EXPECT_THAT(Frame(), IsEmpty());
  EXPECT_EQ(serviceView.Model(), nullptr);
}

#if __has_feature(address_sanitizer)
// The count is kept per thread, so allocations of other threads don't disturb it.
thread_local int allocations = 0;

TEST_F(BindingTest, AFrameWithoutChangeRunsNoRendererAndAllocatesNothing) {
  // It is static so that running the test again in one process doesn't install the hooks twice.
  // The result is zero if they couldn't be installed.
  static const int installed = __sanitizer_install_malloc_and_free_hooks(
      [](const volatile void*, std::size_t) { ++allocations; }, [](const volatile void*) {});
  ASSERT_NE(installed, 0);
  // Ends the platform, whose own part of a frame isn't measured.
  app.reset();
  Loop loop(Clock::Kind::Simulated);
  const auto allocationsOfAFrame = [&] {
    allocations = 0;
    loop.RunFrame();
    return allocations;
  };
  for (int row = 0; row < 1000; ++row) {
    SceneObject& object = loop.AllScenes().Active().Create("Row");
    // The first row alone gets the name that is changed later, so that change must wake one row
    // out of a thousand.
    const DataCompositionPtr data = row == 0 ? Compose(name) : Compose(BasicName("other"));
    object.Add<SubscriptionProvider>().SetData(data);
    object.Add<NoteTaker>(notes);
    object.Add<Watcher<BasicName>>(notes).SetModel(&data->GetOne<BasicName>());
  }
  // The first frame has to allocate. This proves that the hook counts, without which the zero
  // below would mean nothing.
  EXPECT_GT(allocationsOfAFrame(), 0);
  // Each of the 1000 rows leaves four notes: data, model and name from the subscriber and one from
  // the view.
  EXPECT_EQ(TakeNotes().size(), 4000);

  EXPECT_EQ(allocationsOfAFrame(), 0);
  EXPECT_THAT(TakeNotes(), IsEmpty());

  name->SetName("b");
  loop.RunFrame();
  EXPECT_THAT(TakeNotes(), ElementsAre("view", "b"));
}
#endif

}  // namespace
}  // namespace client::core
