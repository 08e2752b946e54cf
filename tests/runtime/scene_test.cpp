/*
 * Checks the life of scene objects: the order of component callbacks, destruction, loading of
 * scenes, moves within the tree, and searches by type, tag and path. Witness components write each
 * callback to a list shared by the fixture, and takeTold() empties it between steps so that a
 * check sees only what is new. A witness may also react to a callback, which lets the tests
 * destroy, create, load or throw in the middle of one. Some effects come at once and others at the
 * end of the frame, so the place of each Frame() call matters.
 */
#include "runtime/scene.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "runtime/loop_test.h"
#include "runtime/object_path.h"

namespace runtime {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// It has no tie to Component, so finding it shows that searches work for interfaces as well as for
// component types.
struct INamed {
  virtual ~INamed() = default;
  virtual std::string Title() const = 0;
};

// Records what happens to it, such as "A.awake".
class Witness : public Component, public INamed {
 public:
  // Keeps a reference to the list of the fixture, so the loop must end before that list is
  // destroyed. LoopTest::TearDown sees to this.
  Witness(std::string title, std::vector<std::string>& told) : title(std::move(title)), told(told) {}
  std::string Title() const override { return title; }

  std::function<void(const std::string&)> Reaction;

 private:
  // Writes the entry before it reacts, so a callback is recorded even if the reaction throws or
  // destroys the object.
  void tell(const std::string& what) {
    told.push_back(title + "." + what);
    if (Reaction) Reaction(what);
  }
  void onAwake() override { tell("awake"); }
  void onEnable() override { tell("enable"); }
  void onStart() override { tell("start"); }
  void onUpdate() override { tell("update"); }
  void onLateUpdate() override { tell("late"); }
  void onDisable() override { tell("disable"); }
  void onDestroy() override { tell("destroy"); }
  void onParentChanged() override { tell("parent"); }
  void onChildrenChanged() override { tell("children"); }

  std::string title;
  std::vector<std::string>& told;
};

class SceneTest : public LoopTest {
 protected:
  // On an active object of a loaded scene, the component awakes and is enabled before this
  // returns. A Reaction set on the result therefore misses both callbacks.
  Witness& witness(SceneObject& object, std::string title) { return object.Add<Witness>(std::move(title), told); }
  // Returns the entries and leaves the list empty for the next check.
  std::vector<std::string> takeTold() { return std::exchange(told, {}); }

  std::vector<std::string> told;
};

TEST_F(SceneTest, ALoadedSceneAwakesWholeThenStarts) {
  Ref<Witness> first;
  // No component awakes until this function has returned, so it can build the tree in any order.
  scenes.Load("Menu", LoadMode::Single, [&](Scene& scene) {
    // Components awake in the order of their creation, not in that of the tree.
    SceneObject& top = scene.Create("Top");
    SceneObject& child = top.CreateChild("Child");
    first = &witness(child.CreateChild("Grandchild"), "A");
    witness(child, "B");
    SceneObject& off = scene.Create("Off");
    // The component on this object never awakes, and so it never hears of its destruction either.
    off.SetActive(false);
    witness(off, "C");
    // A disabled component on an active object still awakes, but it is neither enabled nor
    // started.
    witness(top, "D").SetEnabled(false);
    EXPECT_THAT(told, IsEmpty());
    // The whole scene exists when the first component awakes.
    first->Reaction = [&](const std::string& what) {
      // Finds A, B and the disabled D, but not C, whose object is inactive.
      if (what == "awake") EXPECT_EQ(scenes.FindAll<Witness>().size(), 3u);
    };
  });
  EXPECT_THAT(takeTold(), ElementsAre("A.awake", "A.enable", "B.awake", "B.enable", "D.awake"));

  Frame();
  // Every start comes before the first update, and every update before the first late update.
  EXPECT_THAT(takeTold(), ElementsAre("A.start", "B.start", "A.update", "B.update", "A.late", "B.late"));
  Frame();
  EXPECT_THAT(takeTold(), ElementsAre("A.update", "B.update", "A.late", "B.late"));

  SceneObject& top = *scenes.Active().Objects().front();
  // Switching the object off and on takes effect within the calls, and nothing awakes a second
  // time.
  top.SetActive(false);
  top.SetActive(true);
  EXPECT_THAT(takeTold(), ElementsAre("A.disable", "B.disable", "A.enable", "B.enable"));
  Frame();
  EXPECT_THAT(takeTold(), ElementsAre("A.update", "B.update", "A.late", "B.late")) << "no second start";

  // The Ref is empty at once, but the callbacks come at the end of the next frame. D was never
  // enabled, so it is destroyed without being disabled first.
  top.Destroy();
  EXPECT_FALSE(first);
  EXPECT_THAT(takeTold(), IsEmpty());
  Frame();
  EXPECT_THAT(takeTold(), ElementsAre("A.disable", "B.disable", "A.destroy", "B.destroy", "D.destroy"));
}

TEST_F(SceneTest, AComponentCreatedInAnUpdateStartsBeforeItIsDrawn) {
  Witness& creator = witness(NewObject(), "A");
  Frame();
  takeTold();
  creator.Reaction = [&](const std::string& what) {
    // B comes too late for an update in this frame, but it still gets its start and its late
    // update.
    if (what == "update") witness(NewObject(), "B");
  };
  Frame();
  EXPECT_THAT(takeTold(), ElementsAre("A.update", "B.awake", "B.enable", "B.start", "A.late", "B.late"));
}

TEST_F(SceneTest, ADisabledComponentStartsOnceItIsEnabled) {
  Witness& late = witness(NewObject(), "A");
  // This happens before the first frame, so A has been awake and enabled but not yet started.
  late.SetEnabled(false);
  Frame();
  EXPECT_THAT(takeTold(), ElementsAre("A.awake", "A.enable", "A.disable"));
  // However often it is switched before the frame, it is started only once.
  late.SetEnabled(true);
  late.SetEnabled(false);
  late.SetEnabled(true);
  takeTold();
  Frame();
  EXPECT_THAT(takeTold(), ElementsAre("A.start", "A.update", "A.late"));
}

TEST_F(SceneTest, DestroyedObjectsAreGoneForEverybodyAtOnce) {
  SceneObject& parent = NewObject("Parent");
  SceneObject& child = parent.CreateChild("Child");
  child.SetTag("Target");
  const Ref<SceneObject> object = &child;
  // Refers to the component by its interface, and must still become empty when the object goes.
  const Ref<INamed> named = &witness(child, "A");
  EXPECT_EQ(named->Title(), "A");

  // From here on Refs and searches treat the object as gone, although it stays among its parent's
  // children until the frame ends.
  child.Destroy();
  EXPECT_FALSE(object);
  EXPECT_FALSE(named);
  EXPECT_EQ(child.Find<Witness>(), nullptr);
  EXPECT_EQ(scenes.Find<Witness>(), nullptr);
  EXPECT_THAT(scenes.WithTag("Target"), IsEmpty());
  EXPECT_EQ(parent.Children().size(), 1u) << "until the end of the frame";
  Frame();
  EXPECT_EQ(parent.Children().size(), 0u);
}

TEST_F(SceneTest, CallbacksMayDestroyAnything) {
  // For each callback in turn, every component destroys its parent object with all children, at once or later.
  for (const std::string when : {"awake", "enable", "start", "update", "late", "disable", "destroy", "children"}) {
    for (const bool now : {false, true}) {
      SCOPED_TRACE(when + (now ? " now" : " later"));
      SceneObject& parent = NewObject();
      const Ref<SceneObject> kept = &parent;
      // Keeps the children from awaking until all three exist and have their reactions, which lets
      // these also catch "awake" and "enable".
      parent.SetActive(false);
      for (const char* title : {"A", "B", "C"}) {
        SceneObject& object = parent.CreateChild(title);
        witness(object, title).Reaction = [&, now](const std::string& what) {
          if (what == when) now ? parent.DestroyNow() : parent.Destroy();
        };
      }
      parent.SetActive(true);
      parent.Children().front()->CreateChild("Grandchild");
      Frame();
      // Start, update and late update came in the frame above. Whatever is still alive is now
      // driven into the disable and destroy callbacks.
      if (kept) parent.SetActive(false);
      if (kept) parent.Children().front()->Destroy();
      Frames(2);
      EXPECT_FALSE(kept);
      // Each component was disabled as often as it was enabled, and destroyed as often as it awoke.
      for (const std::string title : {"A.", "B.", "C."}) {
        EXPECT_EQ(std::ranges::count(told, title + "enable"), std::ranges::count(told, title + "disable"));
        EXPECT_EQ(std::ranges::count(told, title + "awake"), std::ranges::count(told, title + "destroy"));
      }
      // The entries of one round must not count in the next, as the titles are the same.
      told.clear();
    }
  }
}

TEST_F(SceneTest, AFailingCallbackStopsNobodyElse) {
  Witness& failing = witness(NewObject("Broken"), "A");
  witness(NewObject(), "B");
  // Set after A awoke, so only the callbacks from the start on throw.
  failing.Reaction = [](const std::string& what) { throw std::runtime_error(what); };
  takeTold();
  Frame();
  EXPECT_THAT(takeTold(), ElementsAre("A.start", "B.start", "A.update", "B.update", "A.late", "B.late"));
  for (const char* callback : {"start", "update", "late"}) log.Expect(LogKind::Exception, callback);
  // The component is still to be disabled and destroyed when the loop ends. If it threw then, the
  // LogWatch would fail the test for unexpected errors.
  failing.Reaction = nullptr;
}

TEST_F(SceneTest, LoadingReplacesAllButWhatPersists) {
  SceneObject& service = NewObject("Service");
  scenes.Persist(service);
  const Ref<SceneObject> kept = &service;
  const Ref<SceneObject> replaced = &NewObject("Old");
  Scene* const old = &scenes.Active();
  std::vector<std::string> notices;
  const Subscription loaded = scenes.OnLoaded.Listen([&](Scene& scene, LoadMode mode) {
    notices.push_back(scene.Name() + (mode == LoadMode::Single ? " alone" : " added"));
  });
  const Subscription unloaded =
      scenes.OnUnloaded.Listen([&](const std::string& name) { notices.push_back("no " + name); });

  // If the function that fills a scene throws, Load passes the exception on and the old scene
  // stays active with its objects. The half-built component never awoke, so A is missing from the
  // list at the end.
  EXPECT_THROW(scenes.Load("Broken", LoadMode::Single,
                           [&](Scene& scene) {
                             witness(scene.Create("Half"), "A");
                             throw std::runtime_error("unreadable");
                           }),
               std::runtime_error);
  EXPECT_EQ(&scenes.Active(), old);
  EXPECT_TRUE(replaced);

  // The old scene's own code may load the next one.
  witness(*replaced, "B").Reaction = [&](const std::string& what) {
    // The scene is replaced in the middle of B's update, so B gets no late update, only its
    // disable and destroy.
    if (what == "update") scenes.Load("Match", LoadMode::Single, [](Scene& scene) { scene.Create("Board"); });
  };
  Frame();
  EXPECT_FALSE(replaced);
  EXPECT_TRUE(kept);
  EXPECT_EQ(scenes.Active().Name(), "Match");
  // An added scene doesn't become the active one.
  Scene& added = scenes.Load("Weather", LoadMode::Additive, [](Scene&) {});
  EXPECT_EQ(scenes.Active().Name(), "Match");
  scenes.Unload(added);
  // When a scene is replaced, the notice of the old one's unloading comes before that of the new
  // one's loading. The failed load gave no notice.
  EXPECT_THAT(notices, ElementsAre("no ", "Match alone", "Weather added", "no Weather"));
  // The object that persists is still alive, but what holds it isn't counted as a loaded scene.
  EXPECT_EQ(scenes.Loaded().size(), 1u);
  EXPECT_THAT(told, ElementsAre("B.awake", "B.enable", "B.start", "B.update", "B.disable", "B.destroy"));
}

TEST_F(SceneTest, MovingAnObjectKeepsOrderAndLife) {
  SceneObject& awakeParent = NewObject("On");
  SceneObject& asleepParent = NewObject("Off");
  asleepParent.SetActive(false);
  SceneObject& moved = NewObject("Moved");
  witness(moved, "A");
  witness(awakeParent, "P");
  takeTold();

  // Below an inactive parent the component is disabled, and it hears of that before it hears of
  // its new parent.
  moved.SetParent(&asleepParent);
  EXPECT_THAT(takeTold(), ElementsAre("A.disable", "A.parent"));
  // The moved object hears of the move first, then the new parent hears of its children.
  moved.SetParent(&awakeParent);
  EXPECT_THAT(takeTold(), ElementsAre("A.enable", "A.parent", "P.children"));
  // The new parent is a child of this object, so the move would close a circle. It is refused
  // before anything changes.
  EXPECT_THROW(awakeParent.SetParent(&moved), std::invalid_argument);
  EXPECT_EQ(moved.Parent(), &awakeParent);
  // Without a parent the object stands at the top of the scene, behind those already there.
  moved.SetParent(nullptr);
  EXPECT_EQ(moved.Parent(), nullptr);

  const auto order = [&] {
    std::string names;
    for (const auto& object : scenes.Active().Objects()) names += object->Name() + " ";
    return names;
  };
  EXPECT_EQ(order(), "On Off Moved ");
  moved.SetSiblingIndex(0);
  EXPECT_EQ(order(), "Moved On Off ");
  moved.SetSiblingIndex(1);
  EXPECT_EQ(order(), "On Moved Off ");
  // An index past the end puts the object last.
  awakeParent.SetSiblingIndex(99);
  EXPECT_EQ(order(), "Moved Off On ");
}

TEST_F(SceneTest, SearchesFindTheFirstOfATypeOrInterface) {
  SceneObject& parent = NewObject("Parent");
  SceneObject& child = parent.CreateChild("Child");
  SceneObject& asleep = parent.CreateChild("Asleep");
  asleep.SetActive(false);
  // A component without the interface comes first, so a search by interface has to pass over it.
  parent.Add<Component>();
  witness(asleep, "hidden");
  EXPECT_EQ(parent.FindBelow<INamed>(), nullptr);
  EXPECT_EQ(parent.FindBelow<INamed>(Inactive::Include)->Title(), "hidden");

  witness(parent, "A");
  witness(parent, "B");
  // With two matches on one object, the one added first is found.
  EXPECT_EQ(parent.Find<INamed>()->Title(), "A");
  EXPECT_EQ(child.Find<INamed>(), nullptr);
  EXPECT_EQ(child.FindAbove<INamed>()->Title(), "A");
  EXPECT_EQ(parent.FindAll<Component>().size(), 3u);
  // Despite its name the search includes the object itself, where both matches are. The one on the
  // inactive child is left out.
  EXPECT_EQ(parent.FindAllBelow<INamed>().size(), 2u);
  EXPECT_EQ(scenes.FindAll<INamed>().size(), 2u);

  // The objects are in the order of their creation, however late they got their tags.
  child.SetTag("Spot");
  parent.SetTag("Spot");
  // An inactive object isn't found by its tag.
  asleep.SetTag("Spot");
  EXPECT_THAT(scenes.WithTag("Spot"), ElementsAre(&parent, &child));
  parent.SetTag("");
  EXPECT_THAT(scenes.WithTag("Spot"), ElementsAre(&child));
}

TEST_F(SceneTest, ObjectsAreFoundByTheirPaths) {
  // The search must not give up at the first object that fits the start of a path.
  NewObject("Menu");  // has the same name, but no children
  SceneObject& menu = NewObject("Menu");
  SceneObject& panel = menu.CreateChild("Panel");
  SceneObject& title = panel.CreateChild("Title");
  // A path without a leading slash may begin at any depth, while one with it must begin at the
  // top.
  for (const char* path : {"Title", "Panel/Title", "/Menu/Panel/Title"}) EXPECT_EQ(FindObject(path), &title) << path;
  // Each name must be a direct child of the one before, so "Menu/Title" fails because Panel lies
  // between them. Paths with an empty name at the end find nothing.
  for (const char* path : {"/Title", "Menu/Title", "Panel/", "/", ""}) EXPECT_EQ(FindObject(path), nullptr) << path;
  scenes.Persist(menu);
  EXPECT_EQ(FindObject("/Menu/Panel"), &panel);

  // Title is active itself, but its inactive parent hides it from FindObject. FindChild looks
  // below a given object and finds it all the same.
  panel.SetActive(false);
  EXPECT_EQ(FindObject("Title"), nullptr);
  EXPECT_EQ(FindChild(menu, "Panel/Title"), &title);
  // No frame has run yet, but a destroyed object is no longer found.
  title.Destroy();
  EXPECT_EQ(FindChild(menu, "Panel/Title"), nullptr);
}

}  // namespace
}  // namespace runtime
