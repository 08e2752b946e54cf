/*
 * Small data objects are composed, changed and asked here, without any drawing. A composition
 * answers with the first facet of the wanted kind, and a facet can ask the composition it belongs
 * to for its neighbours. Most checks then compare version numbers, which start at 1 and tell a
 * reader whether to look again. The rest cover providers that must be initialized, a factory that
 * chooses a class by flavour, and loading that waits for several sources.
 */
#include "client/core/data/animation_signal_data.h"
#include "client/core/data/async_data.h"
#include "client/core/data/flavored_class_factory.h"
#include "client/core/data/map_provider.h"
#include "client/core/data/text_data.h"
#include "client/core/data/value_data.h"
#include "client/core/quiet_test.h"
#include "foundation/attributes/attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"

namespace client::core {
namespace {

using testing::ThrowsMessage;
using CompositionTest = QuietTest;

TEST_F(CompositionTest, AnswersWithTheFirstFacetOfAKind) {
  const DataCompositionPtr data = Compose(IDComponent(7), BasicName("first"), BasicName("second"));
  // The question is for a base kind that both names fit, and the one added first answers.
  EXPECT_EQ(data->GetOne<NameLookup>().Name(), "first");
  // A facet passes the question on to its composition, so a name can lead to the ID beside it.
  EXPECT_EQ(data->GetOne<NameLookup>().GetOne<IDComponent<int>>().ID, 7);
  EXPECT_EQ(data->TryGetOne<ImageLookup>(), nullptr);
  EXPECT_THAT([&] { data->GetOne<ImageLookup>(); },
              ThrowsMessage<std::runtime_error>("Could not Get client::core::ImageLookup"));
}

TEST_F(CompositionTest, AFacetBelongsToOneCompositionAndItsCopyToNone) {
  const auto name = std::make_shared<BasicName>("a");
  DataCompositionPtr first = Compose(name);
  // The copy starts without a composition, so it can join this one although its original belongs
  // to the first. The null is skipped with a complaint, which leaves one component.
  const DataCompositionPtr second = Compose(BasicName(*name), DataComponentPtr());
  EXPECT_THAT(TakeComplaints(), ElementsAre("Attempt to add a null component"));
  // The original still belongs to the first composition, so adding it throws and the second stays
  // as it was.
  EXPECT_THROW(second->Add(name), std::logic_error);
  EXPECT_EQ(second->Components().size(), 1);
  EXPECT_EQ(second->GetOne<BasicName>().Composition(), second);

  // This pointer to the facet shares ownership of its composition, so the composition outlives the
  // reset of its own pointer.
  std::shared_ptr<BasicName> held = Shared(*name);
  first = nullptr;
  EXPECT_TRUE(name->Has<NameLookup>());
  held = nullptr;
  // With the last share gone the composition is destroyed. The facet itself lives on through its
  // own pointer, but questions to it now throw.
  EXPECT_THAT([&] { name->Has<NameLookup>(); }, ThrowsMessage<std::logic_error>("Component not attached."));
}

TEST_F(CompositionTest, ANameFollowsItsAttribute) {
  MutableAttributes attributes;
  const NameData name(attributes.GetAttribute(CoreAttributes::Name));
  // The name is constant and is never written below. Its version has to move because the attribute
  // behind it does.
  const auto before = name.Version();
  EXPECT_EQ(name.Name(), "");

  const auto text = std::make_shared<LocalizableText>("card.ambush");
  attributes.SetAttribute(CoreAttributes::Name, text);
  EXPECT_NE(name.Version(), before);
  EXPECT_EQ(name.UnlocalizedName(), "card.ambush");
  EXPECT_EQ(name.Name(), text->DisplayText());
}

TEST_F(CompositionTest, ADescriptionIsAKeyOrAWording) {
  BasicDescription description("plain");
  description.SetDescription(std::make_shared<LocalizableText>("some.key"));
  EXPECT_EQ(description.DescriptionKey(), "some.key");
  EXPECT_NE(description.Description(), "plain");
  // A plain wording replaces the key as well, so the key is empty afterwards and can't bring the
  // old text back.
  description.SetDescriptionWithoutLocalization("other");
  EXPECT_EQ(description.Description(), "other");
  EXPECT_EQ(description.DescriptionKey(), "");
  // The version began at 1 and each of the two changes added one.
  EXPECT_EQ(description.Version(), 3);
}

TEST_F(CompositionTest, SelectionsAndListsStepOnChangesAndSignalsOnEachCall) {
  SelectedData<int> selection(1);
  const Subscription heard =
      selection.OnSelectionChanged.Listen([&](int now) { notes.push_back(std::to_string(now)); });
  // Selecting what is already selected is silent: no event, and no step of the version.
  selection.SetSelected(1);
  selection.SetSelected(2);
  EXPECT_THAT(notes, ElementsAre("2"));
  EXPECT_EQ(selection.Version(), 2);

  ListData<int> list({1, 2});
  const auto before = list.Version();
  // Equal contents in a new list are no change either.
  list.SetData({1, 2});
  EXPECT_EQ(list.Version(), before);
  list.SetData({2});
  EXPECT_EQ(list.Version(), before + 1);

  AnimationSignalData signals;
  signals.SetBool("x", true);
  // Signals count calls, not changes, so the repeated SetBool is a step too. Two of these, a
  // trigger and its consumption take the version from 1 to 5.
  signals.SetBool("x", true);
  signals.SetTrigger("go");
  // Consuming clears the triggers but leaves the bools set.
  signals.ConsumeTriggers();
  EXPECT_THAT(signals.SetBools(), ElementsAre("x"));
  EXPECT_TRUE(signals.PendingTriggers().empty());
  EXPECT_EQ(signals.Version(), 5);
}

struct Scores final : MapProvider<int, int> {};

TEST_F(CompositionTest, AMapProviderIsInitializedOnce) {
  Start();
  Scores& scores = Create("Board").Add<Scores>();
  const auto before = scores.Version();
  // Reading before initialization throws. The message joins the class name and the object's name.
  EXPECT_THAT([&] { scores.All(); }, ThrowsMessage<std::logic_error>("Scores:Board not initialized."));
  // An empty map counts as initialized, so the second call throws and its entry isn't taken over.
  scores.Initialize({});
  EXPECT_NE(scores.Version(), before);
  EXPECT_THAT([&] { scores.Initialize({{1, 2}}); },
              ThrowsMessage<std::logic_error>("Scores:Board already initialized."));
  EXPECT_TRUE(scores.All().empty());
}

struct Shape {
  virtual ~Shape() = default;
  int kind, size;
};
// The number tells the registered classes apart, and the size shows that the argument of Create
// arrived.
template <int number>
struct Kind : Shape {
  explicit Kind(int given) { kind = number, size = given; }
};

// One shared flavour is enough to match. Repeated flavours count once, so three times "x" loses to
// "x" and "y". For "y" two classes tie with two flavours each, and the one registered first wins.
// Case matters, so "X" finds nothing.
TEST(FlavoredClassFactory, TheClassWithMostFlavoursWinsThoughOnlyOneMatches) {
  FlavoredClassFactory<Shape, int> factory;
  factory.Register<Kind<1>>({"x", "x", "x"});
  factory.Register<Kind<2>>({"x", "y"});
  factory.Register<Kind<3>>({"y", "z"});
  EXPECT_EQ(factory.Create({"x"}, 5)->kind, 2);
  EXPECT_EQ(factory.Create({"y"}, 5)->kind, 2);
  EXPECT_EQ(factory.Create({"other", "z"}, 5)->size, 5);
  EXPECT_EQ(factory.Create({"X"}, 5), nullptr);
}

// It becomes ready when the test says so, and it counts how often it was asked.
struct Slow final : Component, IAsyncData {
  bool Initialized() const override { return there; }
  void Request() override { ++requests; }
  bool there = false;
  int requests = 0;
};

TEST_F(CompositionTest, LoadingAsksEachSetOnceAndWaitsForThoseThatStillExist) {
  Start();
  SceneObject& object = Create("Data");
  Slow &a = object.Add<Slow>(), &b = object.Add<Slow>(), &c = object.Add<Slow>(), &d = object.Add<Slow>();
  a.there = true;
  LoadAsyncData load({&a, &b, &b, &c, &d});
  EXPECT_TRUE(load.Step());
  // One of four sets is there. The duplicate of b doesn't count, or the share would be a fifth.
  EXPECT_EQ(load.GetPercent(), 0.25f);

  b.there = c.there = true;
  EXPECT_TRUE(load.Step());
  // The last set never becomes ready. Once it is destroyed there is nothing left to wait for, so
  // the loading ends.
  d.Destroy();
  RunFrame();
  EXPECT_FALSE(load.Step());
  EXPECT_EQ(b.requests, 1);
  // With nothing to load the share is complete, not a division by zero.
  EXPECT_EQ(LoadAsyncData({}).GetPercent(), 1);
}

}  // namespace
}  // namespace client::core
