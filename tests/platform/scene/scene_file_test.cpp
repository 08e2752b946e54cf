/*
 * Builds objects and scenes from JSON files and checks the result: members, references, nested
 * templates, events, copies, and the complaints about mistakes. Lamp is a component with a member
 * of each kind the tests need, and it notes the brightness it had on awaking. Instantiate() writes
 * a text as thing.json, starts the platform if there is none and returns the object built from it.
 * Tests that go through several texts reset app and clear complaints before each, so that every
 * text meets a fresh platform and its complaints can be counted.
 */
#include "platform/scene/scene_file.h"

#include "platform/content/text_content.h"
#include "platform/platform_test.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_event.h"
#include "platform/scene/scene_text.h"
#include "platform/scene/template.h"

namespace platform {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Something with members of every kind.
class Lamp final : public Component {
 public:
  int Brightness() const { return brightness; }
  // Only the upper end is limited. The limit also shows whether a file's value went through this
  // setter: 700 arrives as 100.
  void SetBrightness(int value) { brightness = std::min(value, 100); }
  void Say(std::string text) { said.push_back(std::move(text)); }
  void Off() { brightness = 0; }
  void Switch(bool on) { brightness = on ? 100 : 0; }

  Ref<Lamp> next;
  Ref<SceneObject> holder;
  std::shared_ptr<const TextContent> note;
  SceneEvent<bool> onSwitched;
  // Stays -1 until the component awakes, which tells "never awoke" from any brightness the files
  // here set.
  int atAwake = -1;
  std::vector<std::string> said;
  RECORD(Lamp);

 private:
  // Keeps the value of this moment, so a test can tell whether the file's members were set before
  // awaking or after.
  void onAwake() override { atAwake = brightness; }
  int brightness = 1;
};
DESCRIBE_RECORD(Lamp, void, PROPERTY(Brightness, SetBrightness, "brightness"), MEMBER(next, "next"),
                MEMBER(holder, "holder"), MEMBER(note, "note"), MEMBER(onSwitched, "onSwitched"), OPERATION(Say, "Say"),
                OPERATION(Off, "Off"), OPERATION(Switch, "Switch"))

class SceneFileTest : public PlatformTest {
 protected:
  // Files name the component by its type, so Lamp has to be registered before the first one is
  // read.
  SceneFileTest() { components::Register<Lamp>(); }

  SceneObject& Instantiate(const std::string& text) {
    Write("thing.json", text);
    // A running platform is kept. A test that wants a fresh one for its next text resets app
    // first.
    if (!app) Start();
    return app->AllContent().Load<Template>("thing")->Instantiate();
  }
  // The object must have a Lamp, because the result of Find() is dereferenced unchecked.
  static Lamp& LampOf(const SceneObject& object) { return *object.Find<Lamp>(); }
};

TEST_F(SceneFileTest, MembersAreThereWhenTheTreeAwakes) {
  // References are paths from the object that holds them: "Corner/Shelf" goes down, "../" up, "."
  // is the object itself and "/" the top of the file. The top refers to Shelf, which comes later
  // in the file, so references can't be resolved while the objects are still being read one by
  // one.
  SceneObject& top = Instantiate(R"({
    "name": "Hall", "tag": "Rooms", "layer": 5, "position": [1, 2, 3],
    "components": [{"type": "Lamp", "next": "Corner/Shelf", "note": "note"}],
    "children": [
      {"name": "Corner", "rect": {"at": [0, 1], "size": [30, 20]},
       "children": [{"name": "Shelf", "components": [{"type": "Lamp", "brightness": 700, "next": "/", "holder": "."}]}]},
      {"name": "Cellar", "active": false, "components": [{"type": "Lamp", "enabled": false, "next": "../Corner/Shelf"}]}]})");
  EXPECT_THAT(complaints, IsEmpty());
  EXPECT_EQ(top.Name(), "Hall");
  EXPECT_EQ(top.Layer, 5);
  EXPECT_EQ(TransformOf(top).LocalPosition(), vec3(1, 2, 3));
  EXPECT_EQ(app->MainLoop().AllScenes().WithTag("Rooms"), std::vector{&top});
  Lamp& shelf = LampOf(*top.Children()[0]->Children()[0]);
  Lamp& cellar = LampOf(*top.Children()[1]);
  EXPECT_EQ(LampOf(top).next.Get(), &shelf);
  EXPECT_EQ(LampOf(top).note->text, "There is always something.");
  EXPECT_EQ(shelf.next.Get(), &LampOf(top));
  EXPECT_EQ(shelf.holder.Get(), &shelf.Object());
  // The setter has cut 700 to 100, and that happened before onAwake().
  EXPECT_EQ(shelf.atAwake, 100);
  EXPECT_EQ(cellar.next.Get(), &shelf);
  // An inactive object doesn't awake, but its members and references are set all the same.
  EXPECT_EQ(cellar.atAwake, -1);
  EXPECT_FALSE(cellar.Enabled());
  EXPECT_EQ(RectOf(*top.Children()[0]).Size(), vec2(30, 20));
}

TEST_F(SceneFileTest, ATemplateWithinAnotherTakesChanges) {
  Write("lamps/pair.json", R"({
    "name": "Pair", "components": [{"type": "Lamp", "brightness": 10, "next": "/Second"}],
    "children": [{"name": "Second", "components": [{"type": "Lamp", "brightness": 20, "note": "note"}]}]})");
  // In an entry with a "template", "components" and "children" change what the template brought:
  // an existing Lamp is altered, a missing BoxCollider is added, and a child is found by its name.
  // New children go under "add".
  SceneObject& top = Instantiate(R"({
    "name": "Street", "components": [{"type": "Lamp"}],
    "children": [
      {"template": "lamps/pair"},
      {"template": "lamps/pair", "name": "Other", "position": [0, 1, 0],
       "components": [{"type": "Lamp", "brightness": 11}, {"type": "BoxCollider"}],
       "children": [{"name": "Second", "components": [{"type": "Lamp", "next": "/"}]}], "add": [{"name": "Third"}]}]})");
  EXPECT_THAT(complaints, IsEmpty());
  SceneObject& plain = *top.Children()[0];
  SceneObject& other = *top.Children()[1];
  // Without a name of its own, the entry is called after the template's path, not after the "Pair"
  // within that file.
  EXPECT_EQ(plain.Name(), "pair");
  EXPECT_EQ(LampOf(plain).Brightness(), 10);
  // A "/" means the top of the file it is written in. Here that is the pair, although the pair
  // hangs below Street.
  EXPECT_EQ(LampOf(plain).next.Get(), &LampOf(*plain.Children()[0]));
  EXPECT_EQ(LampOf(other).Brightness(), 11);
  EXPECT_EQ(LampOf(other).next.Get(), &LampOf(*other.Children()[0]));
  EXPECT_EQ(other.Components().size(), 2);
  ASSERT_EQ(other.Children().size(), 2);
  // Only "next" was changed, so the template's 20 remains. The new "/" was written in the outer
  // file and so leads to Street.
  EXPECT_EQ(LampOf(*other.Children()[0]).Brightness(), 20);
  EXPECT_EQ(LampOf(*other.Children()[0]).next.Get(), &LampOf(top));
}

TEST_F(SceneFileTest, ValuesAreSetByTheirPath) {
  Write("inner.json", R"({"components": [{"type": "Lamp"}], "children": [{"name": "Arm", "children": [
    {"name": "Bulb", "rect": {"size": [5, 5]}, "components": [{"type": "Lamp", "brightness": 20}]}]}]})");
  Write("outer.json", R"({"template": "inner", "set": {"Arm/Bulb/Lamp.brightness": 30, "Lamp.brightness": 2}})");
  // Three files set the bulb's brightness: 20 in inner, 30 in outer and 40 here. The outermost
  // wins, and it does so before the Lamp awakes. The path to Shade works only because "set" is
  // applied after "add" has made that object.
  SceneObject& top = Instantiate(R"({
    "template": "outer",
    "set": {"Arm/Bulb/Lamp.brightness": 40, "Arm/Bulb/Lamp.next": "/", "Arm/Bulb/rect.size": [7, 8],
            "Arm/Bulb/Shade/active": false, "Lamp.enabled": false, "Arm/scale": [2, 2, 2]},
    "children": [{"name": "Arm/Bulb", "add": [{"name": "Shade"}]}]})");
  EXPECT_THAT(complaints, IsEmpty());
  SceneObject& bulb = *top.Children()[0]->Children()[0];
  EXPECT_EQ(LampOf(bulb).atAwake, 40);
  EXPECT_EQ(LampOf(bulb).next.Get(), &LampOf(top));
  EXPECT_EQ(RectOf(bulb).Size(), vec2(7, 8));
  EXPECT_EQ(TransformOf(bulb).LossyScale(), vec3(2));
  EXPECT_FALSE(bulb.Children().at(0)->ActiveSelf());
  // The 2 comes from outer. Disabling the Lamp here leaves its other members alone.
  EXPECT_EQ(LampOf(top).Brightness(), 2);
  EXPECT_FALSE(LampOf(top).Enabled());
}

TEST_F(SceneFileTest, TheOrderWithinARectangleDoesntMatter) {
  // All three describe one rectangle in a parent that reaches from -50 to 50. The fill is left,
  // right, top, bottom, so x runs from -50 + 1 to 50 - 2 and y from -50 + 4 to 50 - 3. The third
  // starts from the corner (50, 50): 50 - 99 = -49 and 50 - 96 = -46, then adds its size of 97 by
  // 93.
  SceneObject& top = Instantiate(R"({"rect": {"size": [100, 100]}, "children": [
    {"rect": {"fill": [1, 2, 3, 4], "pivot": [0, 0]}}, {"rect": {"pivot": [0, 0], "fill": [1, 2, 3, 4]}},
    {"rect": {"pivot": [0, 0], "size": [97, 93], "position": [-99, -96], "at": [1, 1]}}]})");
  EXPECT_THAT(complaints, IsEmpty());
  for (const auto& child : top.Children()) {
    EXPECT_EQ(RectOf(*child).WorldCorners()[0], vec3(-49, -46, 0));
    EXPECT_EQ(RectOf(*child).WorldCorners()[2], vec3(48, 47, 0));
  }
}

TEST_F(SceneFileTest, EventsCallWhatTheFileNames) {
  SceneObject& top = Instantiate(R"({
    "name": "Button",
    "components": [{"type": "Lamp", "onSwitched": [
      {"object": "Echo", "call": "Say", "argument": "hello"}, {"object": "Echo", "call": "Say"},
      {"object": "Bulb", "call": "Switch"}, {"object": "Echo", "call": "Off"}]}],
    "children": [{"name": "Echo", "components": [{"type": "Lamp"}]},
                 {"name": "Bulb", "components": [{"type": "Lamp"}]}]})");
  // The calls run in the order of the file. A call with an "argument" passes that, one without it
  // gets the raised value, which Say() receives as the text "true", and Off() takes none.
  LampOf(top).onSwitched.Raise(true);
  Lamp& echo = LampOf(*top.Children()[0]);
  EXPECT_THAT(echo.said, ElementsAre("hello", "true"));
  EXPECT_EQ(echo.Brightness(), 0);
  EXPECT_EQ(LampOf(*top.Children()[1]).Brightness(), 100);
  EXPECT_THAT(complaints, IsEmpty());
  // An unknown operation returns false and logs one complaint instead of throwing.
  EXPECT_FALSE(CallOperation(echo.Object(), "Explode"));
  EXPECT_THAT(complaints, ElementsAre(HasSubstr("Echo has no operation Explode")));
}

TEST_F(SceneFileTest, ACopyRefersToItself) {
  SceneObject& original = Instantiate(R"({
    "name": "Pair", "rotation": [10, 20, 30], "components": [{"type": "Lamp", "next": "Twin", "note": "note"}],
    "children": [{"name": "Twin"}, {"name": "Twin", "components": [{"type": "Lamp", "next": "/"}]}]})");
  // Two children of one name: a reference by name would find the wrong one.
  LampOf(original).next = &LampOf(*original.Children()[1]);
  Lamp& outside = Create("Outside").Add<Lamp>();
  LampOf(original).holder = &outside.Object();
  // Drops what loading may have logged, so that anything found below comes from Copy().
  complaints.clear();

  SceneObject& copy = Copy(original);
  EXPECT_THAT(complaints, IsEmpty());
  // References within the copied tree lead to their counterparts in the copy, while the one to
  // Outside still leads outside. Content such as the note is shared, not duplicated.
  EXPECT_EQ(LampOf(copy).next.Get(), &LampOf(*copy.Children()[1]));
  EXPECT_EQ(LampOf(*copy.Children()[1]).next.Get(), &LampOf(copy));
  EXPECT_EQ(LampOf(copy).holder.Get(), &outside.Object());
  EXPECT_EQ(LampOf(copy).note, LampOf(original).note);
  EXPECT_EQ(TransformOf(copy).LocalRotation(), TransformOf(original).LocalRotation());
}

TEST_F(SceneFileTest, ACopyTakesItsPlaceInAnyParent) {
  SceneObject& wide = Instantiate(R"({"name": "Wide", "rect": {"size": [400, 100]}, "children": [
    {"name": "Edge", "rect": {"at": [1, 0.5], "position": [-10, 0], "size": [20, 20]}, "position": [0, 0, 7]}]})");
  SceneObject& narrow = Create("Narrow");
  RectOf(narrow).SetSize({60, 60});
  SceneObject& copy = Copy(*wide.Children()[0], &narrow);
  // The anchor is the right edge, so the position depends on the parent's width: 400 / 2 - 10 =
  // 190 here, but 60 / 2 - 10 = 20 in the narrow parent. The depth of 7 isn't anchored and stays.
  EXPECT_EQ(TransformOf(*wide.Children()[0]).LocalPosition(), vec3(190, 0, 7));
  EXPECT_EQ(TransformOf(copy).LocalPosition(), vec3(20, 0, 7));
}

TEST_F(SceneFileTest, MistakesNameTheirPlaceAndHarmNothingElse) {
  struct Case {
    const char* text;
    std::vector<const char*> told;
  };
  // Each text has a single mistake, and told lists the parts its one complaint must contain: the
  // file, mostly the object, and the wrong word. For a path it is the first step not found,
  // "Nobody" rather than "C".
  const Case cases[] = {
      {R"({"name": "A", "components": [{"type": "Lamp", "brightness": "high"}, {"type": "BoxCollider"}]})",
       {"thing.json", "A:", "Lamp", "\"brightness\"", "integer"}},
      {R"({"name": "A", "components": [{"type": "Lamp", "weight": 3}, {"type": "BoxCollider"}]})",
       {"thing.json", "A:", "Lamp", "\"weight\""}},
      {R"({"name": "A", "components": [{"type": "Lamb"}, {"type": "BoxCollider"}]})", {"thing.json", "A:", "\"Lamb\""}},
      {R"({"name": "A", "components": [{"type": "Lamp", "next": "../B"}, {"type": "BoxCollider"}]})",
       {"thing.json", "\"next\"", "\"B\""}},
      {R"({"name": "A", "components": [{"type": "Lamp", "next": "."}, {"type": "BoxCollider"}],
           "children": [{"name": "B", "components": [{"type": "Lamp", "next": "/Nobody/C"}]}]})",
       {"thing.json", "A/B", "\"next\"", "\"Nobody\""}},
      {R"({"name": "A", "layer": 40, "components": [{"type": "BoxCollider"}]})", {"thing.json", "A:", "\"layer\""}},
      {R"({"name": "A", "rect": {"size": [1]}, "components": [{"type": "BoxCollider"}]})", {"thing.json", "\"rect\""}},
      {R"({"name": "A", "template": "thing", "components": [{"type": "BoxCollider"}]})", {"thing.json", "without end"}},
  };
  for (const Case& test : cases) {
    SCOPED_TRACE(test.text);
    app.reset();
    complaints.clear();
    SceneObject& top = Instantiate(test.text);
    EXPECT_EQ(top.Name(), "A");
    // In the texts without a valid Lamp, such as "Lamb" or layer 40, back() has something to
    // return only if the BoxCollider was built despite the mistake.
    EXPECT_EQ(top.Components().back()->Name(), "A");
    ASSERT_EQ(complaints.size(), 1);
    for (const char* part : test.told) EXPECT_THAT(complaints[0], HasSubstr(part));
  }
  // A file that can't be read at all counts as missing.
  for (const char* text : {"{", "[]", R"({"layer": 1, "layer": 2})", R"({"components": [{}]})", R"({"children": 3})"}) {
    SCOPED_TRACE(text);
    app.reset();
    complaints.clear();
    // The helper dereferences what Load() returns, so even an unreadable file has to yield a
    // template that can be instantiated.
    Instantiate(text);
    EXPECT_THAT(complaints, ElementsAre(HasSubstr("thing")));
  }
}

TEST_F(SceneFileTest, WhatWouldSilentlyDoNothingIsAMistake) {
  Write("ui/text_styles.json", R"({"heading": {}})");
  Write("base.json", R"({"children": [{"name": "Bulb", "components": [{"type": "Lamp"}]}]})");
  // Each entry completes an object named Desk that is based on base.json, which has just the child
  // Bulb with a Lamp. Most are slips of spelling. The last ones give a rectangle the same value
  // twice, as "size" and "fill" do, or move an object with a "rect" by its "position" in x or y.
  const std::pair<std::string, const char*> cases[] = {
      {R"("children": [{"name": "Blub"}])", "no child \"Blub\""},
      {R"("set": {"Blub/Lamp.brightness": 1})", "no object \"Blub\""},
      {R"("set": {"Bulb/Light.color": "#ffffff"})", "no component \"Light\""},
      {R"("set": {"Bulb/Lamp.weight": 1})", "\"Bulb/Lamp.weight\": there is no such member"},
      {R"("set": {"Bulb/brightness": 1})", "\"Bulb/brightness\": there is no such member"},
      {R"("set": {"Bulb/rect.width": 1})", "no \"width\""},
      {R"("components": [{"type": "Label", "style": "haeding"}])", "\"style\": There is no text style \"haeding\""},
      {R"("components": [{"type": "Button", "navigation": {"lfet": "Bulb"}}])", "no member \"lfet\""},
      {R"("components": [{"type": "Button", "onClick": [{"object": "Bulb", "call": "Of"}]}])", "no operation Of"},
      {R"("components": [{"type": "Button", "onClick": [{"object": "Bulb", "call": "next"}]}])", "no operation next"},
      {R"("components": [{"type": "Button", "onClick": [{"objcet": "Bulb", "call": "Off"}]}])", "\"objcet\""},
      {R"("components": [{"type": "Button", "onClick": [{"call": "Off"}]}])", "needs an \"object\""},
      {R"("rect": {"size": [5, 5], "fill": [0, 0, 0, 0]})", "\"fill\" would overwrite \"size\""},
      {R"("rect": {"at": [0, 0], "anchorMax": [1, 1]})", "\"anchorMax\" would overwrite \"at\""},
      {R"("rect": {"offsetMax": [0, 0], "position": [1, 1]})", "\"position\" would overwrite \"offsetMax\""},
      {R"("position": [5, 0, 0], "rect": {})", "\"position\": An object with a \"rect\""},
      {R"("rect": {}, "position": [0, 5, 0])", "\"position\": An object with a \"rect\""},
  };
  for (const auto& [members, told] : cases) {
    app.reset();
    complaints.clear();
    // The members are spliced in after the comma, and the closing brace follows them.
    Instantiate(R"({"name": "Desk", "template": "base", )" + members + "}");
    EXPECT_THAT(complaints, ElementsAre(AllOf(HasSubstr("thing.json: Desk"), HasSubstr(told)))) << members;
  }
}

TEST_F(SceneFileTest, AnObjectSurvivesItsFile) {
  SceneObject& first = Instantiate(R"({
    "name": "A", "tag": "T", "layer": 3, "rotation": [0, 90, 0], "rect": {"fill": [1, 2, 3, 4]},
    "components": [{"type": "Lamp", "brightness": 7, "next": "B", "note": "note",
                    "onSwitched": [{"object": "B", "call": "Say", "argument": 3}]}],
    "children": [{"name": "B", "active": false, "components": [{"type": "Lamp"}]}]})");
  // The text has to be taken before the reset, which destroys the objects that first belongs to.
  const std::string text = WriteObjects(first);
  app.reset();
  // Writing, reading and writing again must give the same text, so nothing that was written may
  // get lost or change on the way back.
  EXPECT_EQ(WriteObjects(Instantiate(text)), text);
  EXPECT_THAT(complaints, IsEmpty());
}

TEST_F(SceneFileTest, ScenesLoadNowOrLater) {
  Write("scenes/Hall.json", R"({"objects": [
    {"name": "A", "active": false, "components": [{"type": "Lamp", "next": "/B"}]},
    {"name": "B", "components": [{"type": "Lamp"}]}]})");
  Write("scenes/Broken.json", R"({"objects": [{"name": )");
  Start();
  Scene& hall = LoadScene("Hall");
  // In a scene, "/B" finds another top object, here one that comes after the object that refers to
  // it.
  EXPECT_EQ(LampOf(*hall.Objects()[0]).next.Get(), &LampOf(*hall.Objects()[1]));
  EXPECT_TRUE(hall.Objects()[1]->ActiveSelf());

  const auto load = LoadSceneLater("Hall", LoadMode::Additive);
  // While this is set, the scene neither counts as done nor appears among the loaded ones, however
  // many frames run.
  load->holdBack = true;
  for (int frame = 0; frame < 3; ++frame) RunFrame();
  EXPECT_FALSE(load->Done());
  EXPECT_EQ(app->MainLoop().AllScenes().Loaded().size(), 1);
  load->holdBack = false;
  for (int frame = 0; frame < 3; ++frame) RunFrame();
  EXPECT_TRUE(load->Done());
  // An additive load leaves the first Hall in place, so there are two.
  EXPECT_EQ(app->MainLoop().AllScenes().Loaded().size(), 2);
  EXPECT_THAT(complaints, IsEmpty());

  LoadScene("Broken");
  LoadScene("Nowhere");
  EXPECT_THAT(complaints, ElementsAre(AllOf(HasSubstr("Broken.json"), HasSubstr(":1:")), HasSubstr("Nowhere")));
  // A scene without a file is still created and made active, empty of what the file would have
  // held.
  EXPECT_EQ(app->MainLoop().AllScenes().Active().Name(), "Nowhere");
}

}  // namespace
}  // namespace platform
