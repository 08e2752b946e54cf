/*
 * Written JSON and SVG files go through the content loader here, and the templates, pictures,
 * pools and rows that come out are checked. Tests that need a scene write their files, start the
 * platform and then instantiate a template, and the row tests go on to set data and run a frame
 * before they look at the children. The fixture supplies a row template and three named
 * compositions, so a list of rows can be compared as a short string such as "#ab". Expected
 * complaints are taken out and matched by text.
 */
#include "client/core/assets/provider_instantiator.h"
#include "client/core/assets/sprites.h"
#include "client/core/assets/template_lookup.h"
#include "client/core/assets/template_providers.h"
#include "client/core/assets/triggered_instantiator.h"
#include "client/core/data/most_listed.h"
#include "client/core/data/subscriber.h"
#include "client/core/data/text_data.h"
#include "client/core/quiet_test.h"
#include "platform/scene/transform.h"

namespace client::core {
namespace {

class AssetsTest : public QuietTest {
 protected:
  // The position isn't zero, so that a test can tell whether an instance kept it or was moved to
  // the origin.
  AssetsTest() { Write("row.json", R"({"position": [1, 2, 3], "components": [{"type": "SubscriptionProvider"}]})"); }

  static TemplatePtr Load(std::string_view path) { return Content::Main().Load<Template>(path); }
  // Starts the platform, with an object of these components.
  SceneObject& StartWith(const std::string& components, const std::string& children = "") {
    // The components are pasted between the brackets as they are, so a caller may pass several,
    // separated by commas.
    Write("top.json", R"({"components": [)" + components + R"(], "children": [)" + children + "]}");
    Start();
    return Load("top")->Instantiate();
  }
  // Returns the active children's names, which may come from their data.
  static std::string RowsOf(const SceneObject& list) {
    std::string text;
    for (const auto& child : list.Children()) {
      // Rows that are merely switched off stay children of the list, so they must be skipped to
      // get what is shown.
      if (!child->ActiveSelf()) continue;
      const auto* provider = child->Find<SubscriptionProvider>();
      // A row is named by its data, while a fixed child without a provider gives its object name.
      // A provider found here must already have data with a name.
      text += provider ? provider->Data()->GetOne<NameLookup>().Name() : child->Name();
    }
    return text;
  }

  const DataCompositionPtr a = Compose(BasicName("a")), b = Compose(BasicName("b")), c = Compose(BasicName("c"));
};

// A template matches when the context has all its plain flavours and none of those marked with
// "!". Among the matches the one with most flavours wins, and a "!" entry counts as one of them.
TEST_F(AssetsTest, TheMatchingTemplateWithMostFlavoursWins) {
  for (const auto& [name, flavors] :
       std::vector<std::pair<std::string, std::string>>{{"any", ""},
                                                        {"card", R"("Card")"},
                                                        {"deep/hidden", R"("Card", "Hidden", "!Opponent")"},
                                                        {"pile", R"("Card", "Hidden", "Pile")"}})
    Write("views/" + name + ".json", R"({"name": "View", "components": [{"type": "SubscriptionProvider"},
        {"flavors": [)" + flavors + R"(], "type": "TemplateByFlavorMetadata"}]})");
  // Neither file may disturb the lookup: the first has no flavours, and the second lies in a
  // folder whose name merely begins like "views". Reading the broken one would add a complaint to
  // those matched at the end.
  Write("views/a_part.json", "{}");
  Write("views_too/any.json", "broken");
  const auto& loader =
      *StartWith(R"({"type": "TemplateByFlavorLoader", "lookup": "views"})").Find<TemplateByFlavorLoader>();

  const TemplateFlavorContext hidden{"Card", "Hidden"};
  // Lower-case "card" matches no flavour, so it falls back to the template without any. Card,
  // Hidden and Pile fit both three-flavour templates, and the tie goes to "views/deep/hidden".
  // Adding Opponent rules that one out and leaves "views/pile".
  const std::pair<TemplateFlavorContext, const char*> cases[] = {
      {{}, "views/any"},
      {{"card"}, "views/any"},
      {{"Card", "Unknown"}, "views/card"},
      {hidden.WithFlavors({"Opponent"}), "views/card"},
      {hidden, "views/deep/hidden"},
      {hidden.WithFlavors({"Pile"}), "views/deep/hidden"},
      {hidden.WithFlavors({"Pile", "Opponent"}), "views/pile"},
  };
  for (const auto& [wanted, path] : cases) EXPECT_EQ(loader.GetTemplate(wanted)->Path(), path) << wanted.ToString();

  // Flavours can be set once. The instance already has Card from its file, so the second call
  // leaves it as it was and complains.
  auto& metadata = loader.GetAndInstantiateTemplate({"Card"}, nullptr)->Find<TemplateByFlavorMetadata>()->metadata;
  metadata.SetFlavors({"Other"});
  EXPECT_THAT(metadata.Flavors(), ElementsAre("Card"));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("flavors already exist [Card]")));
}

TEST_F(AssetsTest, AMissIsSilentAndABrokenFileIsTold) {
  Write("views/broken.json", "{");
  Write("views/card.json", R"({"components": [{"type": "TemplateByFlavorMetadata", "flavors": ["Card"]}]})");
  Start();
  // Loading the lookup reads the folder, so the complaint about the broken file comes here and not
  // at the first question. The other file stays usable.
  const auto lookup = Content::Main().Load<TemplateByFlavorLookup>("views");
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("broken.json")));
  EXPECT_NE(lookup->GetTemplate({"Card"}), nullptr);
  // No template here is free of flavours, so nothing can serve as a fallback and the answer is
  // null.
  EXPECT_EQ(lookup->GetAndInstantiateTemplate({"Pile"}, nullptr), nullptr);
}

TEST_F(AssetsTest, APictureThatIsMissingIsNoneAndOneThatNobodyHoldsIsUnloaded) {
  for (const char* file : {"icons/axe.svg", "icons/torch.svg"})
    Write(file, R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>)");
  Start();
  // Each case is an asset, a crop and the expected path. A folder with an empty crop gives the
  // axe, a folder with a crop gives the picture of that name, and a path to a single picture gives
  // it whatever the crop says.
  const char* const cases[][3] = {
      {"icons", "torch", "icons/torch"},
      {"icons", "", "icons/axe"},
      {"icons/torch", "", "icons/torch"},
      {"icons/torch", "any", "icons/torch"},
      {"icons", "sword", "none"},
      {"nothing", "", "none"},
      {"", "", "none"},
  };
  for (const auto& [asset, crop, path] : cases) {
    const PicturePtr picture = Loader::LoadSprite(asset, crop);
    EXPECT_EQ(picture ? picture->Path() : "none", path) << asset << "[" << crop << "]";
  }

  const PicturePtr held = Loader::LoadSprite("icons/axe");
  // The returned pointer dies at the end of this statement, so from here on the test has no share
  // in the torch, while it still holds the axe.
  const std::weak_ptr dropped = Loader::LoadSprite("icons/torch");
  Content::Main().UnloadUnused();
  EXPECT_TRUE(dropped.expired());
  // The held picture survived the unloading, so the same object must come back and not a second
  // copy.
  EXPECT_EQ(Loader::LoadSprite("icons/axe"), held);
}

// Items are handed out last in, first out. Preloading makes 1 and 2, so three calls give 2, 1 and
// a newly made 3.
TEST_F(AssetsTest, APoolHandsOutTheLatestAndResetsBeforeItOverflows) {
  int made = 0;
  Pool<int> pool([&] { return ++made; },
                 {.reset = [&](int& item) { notes.push_back("reset " + std::to_string(item)); },
                  .maxPoolSize = 2,
                  .overflow = [&](int& item) { notes.push_back("drop " + std::to_string(item)); },
                  .preloadCount = 2});
  const std::vector items{pool.Get(), pool.Get(), pool.Get()};
  EXPECT_THAT(items, ElementsAre(2, 1, 3));
  EXPECT_EQ(pool.GetStatistics(), "spawned:3, unspawned:0");
  // Each item is reset before the pool decides whether to keep it. With 2 and 1 back the limit of
  // two is reached, so 3 is reset as well and then dropped.
  for (int item : items) pool.Release(item);
  EXPECT_THAT(notes, ElementsAre("reset 2", "reset 1", "reset 3", "drop 3"));
  EXPECT_EQ(pool.GetStatistics(), "spawned:0, unspawned:2");
  // Preloading more than the pool may hold is refused at construction.
  EXPECT_THROW(Pool<int>([] { return 0; }, {.maxPoolSize = 1, .preloadCount = 2}), std::out_of_range);
}

// A released instance waits switched off under the holder. The pool keeps one here, so the second
// to be released is destroyed, which its Ref shows by turning false.
TEST_F(AssetsTest, InstancesComeBackResetUnlessTheyWereDestroyedWhileWaiting) {
  Start();
  SceneObject &holder = Create("Holder"), &table = Create("Table");
  int made = 0;
  TemplatePoolGroup pools;
  pools.AddPool(std::make_unique<TemplatePool>(Load("row"), &holder, 1, 1, [&](SceneObject&) { ++made; }));
  const Ref<SceneObject> first = pools.Request(Load("row"), &table), second = pools.Request(Load("row"), &table);
  EXPECT_TRUE(first->ActiveInHierarchy() && first->Parent() == &table);
  // The scale is changed to show that reuse undoes what the last user did to the transform.
  TransformOf(*first).SetLocalScale(vec3(2));
  pools.Release(Load("row"), *first);
  pools.Release(Load("row"), *second);
  EXPECT_TRUE(!first->ActiveSelf() && first->Parent() == &holder);
  EXPECT_FALSE(second);

  EXPECT_EQ(pools.Request(Load("row"), &table), first.Get());
  EXPECT_EQ(TransformOf(*first).LocalScale(), vec3(1));
  // Three requests have been served by two instances, because the third got the first one back.
  EXPECT_EQ(made, 2);
  pools.Release(Load("row"), *first);
  // The instance is destroyed while it waits in the pool. The pool must notice this and make a new
  // one, not hand out the dead object.
  first->Destroy();
  RunFrame();
  EXPECT_TRUE(pools.Request(Load("row"), &table)->ActiveInHierarchy());
  EXPECT_EQ(pools.GetStatistics(), "row spawned:1, unspawned:0\n");

  // A group without a pool for the template still serves it: it makes a plain instance and
  // destroys it on release.
  TemplatePoolGroup none;
  const Ref<SceneObject> plain = none.Request(Load("row"), &table);
  none.Release(Load("row"), *plain);
  EXPECT_FALSE(plain);
}

// The parameter is the JSON of the list's components, so the same expectations hold wherever the
// rows get their template from.
class RowsTest : public AssetsTest, public testing::WithParamInterface<const char*> {};

TEST_P(RowsTest, RowsComeAndGoWithTheListAndTakeTheirPlaces) {
  // The fixed child "#" comes first, and the sibling offset of 1 in both parameters keeps the rows
  // behind it.
  SceneObject& list = StartWith(GetParam(), R"({"name": "#"})");
  auto& rows = *list.Find<ProviderInstantiator>();
  int updates = 0;
  const Subscription heard = rows.onInstantiateComplete.Listen([&] { ++updates; });
  const auto items = std::make_shared<CompositionList>();
  rows.SetModel(items);
  const auto show = [&](std::vector<DataCompositionPtr> now) {
    items->Set(std::move(now));
    RunFrame();
    return RowsOf(list);
  };
  EXPECT_EQ(show({a, b}), "#ab");
  // This remembers the row object of b, to prove below that it is moved from place 2 to place 1
  // and not made again.
  const Ref<SceneObject> rowOfB = list.Children()[2].get();
  EXPECT_EQ(show({b, c}), "#bc");
  EXPECT_EQ(list.Children()[1].get(), rowOfB.Get());
  EXPECT_EQ(show({b, a, c}), "#bac");
  // The same three items in another order leave the rows in the places they had.
  EXPECT_EQ(show({c, a, b}), "#bac");
  EXPECT_EQ(show({c, a, b}), "#bac");
  EXPECT_EQ(show({}), "#");
  // Six lists were shown, but the second {c, a, b} equals the one before it and starts no update.
  // The reordered list does count, although no row moved.
  EXPECT_EQ(updates, 5);
}
// The first source names the template in the instantiator itself, the second leaves it to a
// pooling provider on the same object.
INSTANTIATE_TEST_SUITE_P(
    Sources, RowsTest,
    testing::Values(R"({"type": "ProviderInstantiator", "siblingIndexOffset": 1, "template": "row"})",
                    R"({"type": "ProviderInstantiator", "siblingIndexOffset": 1},
                                            {"type": "PooledSingleTemplateProvider", "template": "row"})"));

TEST_F(AssetsTest, ARowWithoutATemplateIsToldOnce) {
  auto& rows = *StartWith(R"({"type": "ProviderInstantiator"})").Find<ProviderInstantiator>();
  // Both rounds lack a template, yet one complaint is expected for the two together.
  for (int round = 0; round < 2; ++round) {
    rows.SetItems({a});
    RunFrame();
  }
  EXPECT_THAT(TakeComplaints(), ElementsAre("Could not find template to instantiate."));
}

TEST_F(AssetsTest, NoListHasMoreRowsThanAnybodyReads) {
  SceneObject& list = StartWith(R"({"type": "ProviderInstantiator", "template": "row"})");
  std::vector<DataCompositionPtr> items;
  while (items.size() < 5000) items.push_back(Compose(BasicName("a")));
  list.Find<ProviderInstantiator>()->SetItems(std::move(items));
  RunFrame();
  // The list has no fixed children, so the count is that of the rows alone. The test needs a cap
  // below the 5000 items it passes.
  EXPECT_EQ(list.Children().size(), MostListed);
}

// A second call returns the instance that is already there. Destroying it makes room for a new
// one, which can also be asked for by the operation's name.
TEST_F(AssetsTest, ATriggerKeepsOneInstanceAtMost) {
  SceneObject& top =
      StartWith(R"({"type": "TriggeredInstantiator", "template": "row", "siblingIndex": 0})", R"({"name": "Other"})");
  auto& trigger = *top.Find<TriggeredInstantiator>();
  const Ref<SceneObject> instance = trigger.Instantiate();
  EXPECT_EQ(trigger.Instantiate(), instance.Get());
  EXPECT_EQ(instance->SiblingIndex(), 0);
  // The row template has position 1, 2, 3, so zero shows that the instance was moved to the origin
  // of its parent.
  EXPECT_EQ(TransformOf(*instance).LocalPosition(), vec3(0));
  trigger.DestroyInstance();
  EXPECT_FALSE(instance || trigger.Instantiated());
  EXPECT_TRUE(CallOperation(top, "Instantiate") && trigger.Instantiated());
}

}  // namespace
}  // namespace client::core
