#include "platform/scene/scene_file.h"

#include "platform/content/text_content.h"
#include "platform/platform_test.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_event.h"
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
  void SetBrightness(int value) { brightness = std::min(value, 100); }
  void Say(std::string text) { said.push_back(std::move(text)); }
  void Off() { brightness = 0; }
  void Switch(bool on) { brightness = on ? 100 : 0; }

  Ref<Lamp> next;
  Ref<SceneObject> holder;
  std::shared_ptr<const TextContent> note;
  SceneEvent<bool> onSwitched;
  int atAwake = -1;
  std::vector<std::string> said;
  RECORD(Lamp);

 private:
  void onAwake() override { atAwake = brightness; }
  int brightness = 1;
};
DESCRIBE_RECORD(Lamp, void, PROPERTY(Brightness, SetBrightness, "brightness"), MEMBER(next, "next"),
                MEMBER(holder, "holder"), MEMBER(note, "note"), MEMBER(onSwitched, "onSwitched"), OPERATION(Say, "Say"),
                OPERATION(Off, "Off"), OPERATION(Switch, "Switch"))

class SceneFileTest : public PlatformTest {
 protected:
  SceneFileTest() { components::Register<Lamp>(); }

  SceneObject& Instantiate(const std::string& text) {
    Write("thing.json", text);
    if (!app) Start();
    return app->AllContent().Load<Template>("thing")->Instantiate();
  }
  static Lamp& LampOf(const SceneObject& object) { return *object.Find<Lamp>(); }
};

TEST_F(SceneFileTest, MembersAreThereWhenTheTreeAwakes) {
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
  EXPECT_EQ(shelf.atAwake, 100);
  EXPECT_EQ(cellar.next.Get(), &shelf);
  EXPECT_EQ(cellar.atAwake, -1);
  EXPECT_FALSE(cellar.Enabled());
  EXPECT_EQ(RectOf(*top.Children()[0]).Size(), vec2(30, 20));
}

TEST_F(SceneFileTest, ATemplateWithinAnotherTakesChanges) {
  Write("lamps/pair.json", R"({
    "name": "Pair", "components": [{"type": "Lamp", "brightness": 10, "next": "/Second"}],
    "children": [{"name": "Second", "components": [{"type": "Lamp", "brightness": 20, "note": "note"}]}]})");
  SceneObject& top = Instantiate(R"({
    "name": "Street", "components": [{"type": "Lamp"}],
    "children": [
      {"template": "lamps/pair"},
      {"template": "lamps/pair", "name": "Other", "position": [0, 1, 0],
       "components": [{"type": "Lamp", "brightness": 11}, {"type": "BoxCollider"}],
       "children": [{"name": "Second", "components": [{"type": "Lamp", "next": "/"}]}, {"name": "Third"}]}]})");
  EXPECT_THAT(complaints, IsEmpty());
  SceneObject& plain = *top.Children()[0];
  SceneObject& other = *top.Children()[1];
  EXPECT_EQ(plain.Name(), "pair");
  EXPECT_EQ(LampOf(plain).Brightness(), 10);
  EXPECT_EQ(LampOf(plain).next.Get(), &LampOf(*plain.Children()[0]));
  EXPECT_EQ(LampOf(other).Brightness(), 11);
  EXPECT_EQ(LampOf(other).next.Get(), &LampOf(*other.Children()[0]));
  EXPECT_EQ(other.Components().size(), 2);
  ASSERT_EQ(other.Children().size(), 2);
  EXPECT_EQ(LampOf(*other.Children()[0]).Brightness(), 20);
  EXPECT_EQ(LampOf(*other.Children()[0]).next.Get(), &LampOf(top));
}

TEST_F(SceneFileTest, EventsCallWhatTheFileNames) {
  SceneObject& top = Instantiate(R"({
    "name": "Button",
    "components": [{"type": "Lamp", "onSwitched": [
      {"object": "Echo", "call": "Say", "argument": "hello"}, {"object": "Echo", "call": "Say"},
      {"object": "Bulb", "call": "Switch"}, {"object": "Echo", "call": "Off"}, {"object": "Echo", "call": "Explode"}]}],
    "children": [{"name": "Echo", "components": [{"type": "Lamp"}]},
                 {"name": "Bulb", "components": [{"type": "Lamp"}]}]})");
  LampOf(top).onSwitched.Raise(true);
  Lamp& echo = LampOf(*top.Children()[0]);
  EXPECT_THAT(echo.said, ElementsAre("hello", "true"));
  EXPECT_EQ(echo.Brightness(), 0);
  EXPECT_EQ(LampOf(*top.Children()[1]).Brightness(), 100);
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
  complaints.clear();

  SceneObject& copy = Copy(original);
  EXPECT_THAT(complaints, IsEmpty());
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
  EXPECT_EQ(TransformOf(*wide.Children()[0]).LocalPosition(), vec3(190, 0, 7));
  EXPECT_EQ(TransformOf(copy).LocalPosition(), vec3(20, 0, 7));
}

TEST_F(SceneFileTest, MistakesNameTheirPlaceAndHarmNothingElse) {
  struct Case {
    const char* text;
    std::vector<const char*> told;
  };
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
    EXPECT_EQ(top.Components().back()->Name(), "A");
    ASSERT_EQ(complaints.size(), 1);
    for (const char* part : test.told) EXPECT_THAT(complaints[0], HasSubstr(part));
  }
  // What can't be read at all is missing.
  for (const char* text : {"{", "[]", R"({"components": [{}]})", R"({"children": 3})"}) {
    SCOPED_TRACE(text);
    app.reset();
    complaints.clear();
    Instantiate(text);
    EXPECT_THAT(complaints, ElementsAre(HasSubstr("thing")));
  }
}

TEST_F(SceneFileTest, AnObjectSurvivesItsFile) {
  SceneObject& first = Instantiate(R"({
    "name": "A", "tag": "T", "layer": 3, "rotation": [0, 90, 0], "rect": {"fill": [1, 2, 3, 4]},
    "components": [{"type": "Lamp", "brightness": 7, "next": "B", "note": "note",
                    "onSwitched": [{"object": "B", "call": "Say", "argument": 3}]}],
    "children": [{"name": "B", "active": false, "components": [{"type": "Lamp"}]}]})");
  const std::string text = WriteTemplate(first);
  app.reset();
  EXPECT_EQ(WriteTemplate(Instantiate(text)), text);
  EXPECT_THAT(complaints, IsEmpty());
}

TEST_F(SceneFileTest, ScenesLoadNowOrLater) {
  Write("scenes/Hall.json", R"({"objects": [
    {"name": "A", "components": [{"type": "Lamp", "next": "/B"}]}, {"name": "B", "components": [{"type": "Lamp"}]}]})");
  Write("scenes/Broken.json", R"({"objects": [{"name": )");
  Start();
  Scene& hall = LoadScene("Hall");
  EXPECT_EQ(LampOf(*hall.Objects()[0]).next.Get(), &LampOf(*hall.Objects()[1]));

  const auto load = LoadSceneLater("Hall", LoadMode::Additive);
  load->holdBack = true;
  for (int frame = 0; frame < 3; ++frame) RunFrame();
  EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
  EXPECT_EQ(app->MainLoop().AllScenes().Loaded().size(), 1);
  load->holdBack = false;
  for (int frame = 0; frame < 3; ++frame) RunFrame();
  EXPECT_TRUE(load->Done());
  EXPECT_EQ(app->MainLoop().AllScenes().Loaded().size(), 2);
  EXPECT_THAT(complaints, IsEmpty());

  LoadScene("Broken");
  LoadScene("Nowhere");
  EXPECT_THAT(complaints, ElementsAre(AllOf(HasSubstr("Broken.json"), HasSubstr(":1:")), HasSubstr("Nowhere")));
  EXPECT_EQ(app->MainLoop().AllScenes().Active().Name(), "Nowhere");
}

}  // namespace
}  // namespace platform
