/*
 * Exercises components that hold a Valid flag about one condition, and the resolvers beside them
 * that turn those flags into events or into the state of other objects. A test builds a small
 * scene, changes the condition from outside and compares the flag or its effect. Usually a frame
 * has to run between the change and the check, because flags and effects are brought up to date
 * during a frame. The platform and input module tests also read Valid with no frame in between,
 * straight after building or enabling.
 */
#include "client/ui/validation/validators.h"

#include "client/ui/client_ui_test.h"
#include "client/ui/validation/validation_resolvers.h"

namespace client::ui {
namespace {

struct Verdict final : Component, IValidator {
  explicit Verdict(bool valid) { Valid = valid; }
};

using ValidatorsTest = ClientUiTest;

// With no verdicts at all, the resolver that needs all of them passes and the one that needs any
// of them fails. Mixed verdicts separate the two the same way round the other way: {true, false}
// gives all = false and any = true.
TEST_F(ValidatorsTest, AResolverPutsTheVerdictsTogether) {
  const struct {
    std::vector<bool> verdicts;
    bool all, any;
  } cases[] = {{{}, true, false}, {{true, true}, true, true}, {{true, false}, false, true}, {{false}, false, false}};
  for (const auto& each : cases) {
    SceneObject& object = Create("Conditions");
    auto& all = object.Add<ActiveValidationResolver>();
    auto& any = object.Add<ActiveValidationResolver>();
    any.resolveOn = ResolveType::Any;
    for (bool verdict : each.verdicts) object.Add<Verdict>(verdict);
    // Nothing has been resolved before the first frame, so this is false even for the empty case,
    // which turns true afterwards.
    EXPECT_FALSE(all.Valid());
    RunFrame();
    EXPECT_EQ(all.Valid(), each.all);
    EXPECT_EQ(any.Valid(), each.any);
  }
}

// The verdict starts as false, so the inverted event says true ("I") and then the plain one false
// ("p"). When it turns true they say "i" and "P". Running three frames each time shows that an
// unchanged verdict raises nothing more.
TEST_F(ValidatorsTest, EventsComeAtFirstAndOnChangesTheInvertedOneAhead) {
  SceneObject& object = Create("Conditions");
  auto& resolver = object.Add<EventsOnValidationResolver>();
  auto& verdict = object.Add<Verdict>(false);
  std::string heard;
  const Subscription plain = resolver.OnModuleActiveStateChange.Listen([&](bool on) { heard += on ? "P" : "p"; });
  const Subscription invert =
      resolver.OnModuleActiveStateChangeInvert.Listen([&](bool on) { heard += on ? "I" : "i"; });
  RunFrames(3);
  verdict.Valid = true;
  RunFrames(3);
  EXPECT_EQ(heard, "IpiP");
}

TEST_F(ValidatorsTest, AChangeReachesAllTargetsInTheSameFrame) {
  SceneObject& tree = Build(R"({"components": [
      {"type": "ActiveValidationResolver", "validatable": "One", "validatableSceneObjects": ["Two"]},
      {"type": "SelectableValidationResolver", "validatable": "Control"},
      {"type": "EnableValidationResolver", "enableBehaviours": [{"object": "Control", "component": "Label"}]},
      {"type": "WhileActiveValidator", "activeObject": "Lamp"}],
    "children": [{"name": "Lamp"}, {"name": "One"}, {"name": "Two"},
                 {"name": "Control", "components": [{"type": "Button"}, {"type": "Label"}]}]})");
  // Starting with false matters: the targets must be switched off by the first verdict too, not
  // just by a later change. Children 1 and 2 are One and Two, in the order of the text above.
  for (bool on : {false, true, false}) {
    tree.Children()[0]->SetActive(on);
    RunFrame();
    EXPECT_EQ(tree.Children()[1]->ActiveSelf(), on);
    EXPECT_EQ(tree.Children()[2]->ActiveSelf(), on);
    EXPECT_EQ(tree.FindBelow<Selectable>()->Interactable(), on);
    // The control stays enabled and merely stops being interactable, whereas its label is disabled
    // as a component.
    EXPECT_TRUE(tree.FindBelow<Selectable>()->Enabled());
    EXPECT_EQ(tree.FindBelow<Label>()->Enabled(), on);
  }
}

TEST_F(ValidatorsTest, Platforms) {
  using enum PlatformKind;
  // Editor is valid unless it is switched off, as the first case shows, so the later cases set it
  // to false to see their own platforms alone. The expected lists must keep the order in which
  // EnumUtil::Values gives the kinds.
  const std::pair<std::string, std::vector<PlatformKind>> cases[] = {
      {R"("Mobile": false)", {Editor}},
      {R"("Mobile": true)", {Android, IOS, Editor}},
      {R"("Editor": false, "PC": true)", {Windows, MacOS, Linux}},
      {R"("Editor": false, "NintendoSwitch": true, "XBOX": true)", {Switch, Xbox}},
      {R"("Editor": false, "Playstation": true)", {Playstation}},
  };
  for (const auto& [settings, expected] : cases) {
    std::vector<PlatformKind> valid;
    for (PlatformKind kind : EnumUtil::Values<PlatformKind>()) {
      // The platform has to be set before Build, because Valid is read at once, without a frame.
      device.facts.platform = kind;
      if (Build(R"({"components": [{"type": "PlatformValidator", )" + settings + "}]}").Find<IValidator>()->Valid)
        valid.push_back(kind);
    }
    EXPECT_EQ(valid, expected) << settings;
  }
}

TEST_F(ValidatorsTest, TheInputModuleIsFollowed) {
  struct GamepadModule final : InputModule, ITypedInputModule {
    std::string TypeIdentifier() const override { return "Gamepad"; }
    void Process() override {}
  };
  Create("Too early").Add<InputModuleValidator>();
  RunFrame();
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("CurrentInputModuleType not found.")));

  events->Object().Add<CurrentInputModuleType>();
  events->Object().Add<GamepadModule>();
  auto& validator = Create("Cue").Add<InputModuleValidator>();
  validator.inputModuleType = "Gamepad";
  // The pointer module is still enabled and stays the current one, so having a gamepad module
  // present is not enough.
  RunFrame();
  EXPECT_FALSE(validator.Valid);

  // The module changes while the validator is disabled, so it can't follow the change. It has to
  // look again when it is enabled, and no frame runs before the check.
  validator.SetEnabled(false);
  events->Object().Find<PointerModule>()->SetEnabled(false);
  RunFrame();
  validator.SetEnabled(true);
  EXPECT_TRUE(validator.Valid);
}

// 4294967295 is the largest 32-bit unsigned number and stands past the end of any row here. At
// first B is at its index 1 and C is last, which gives "BC". Moving A to the end leaves B at 0 and
// C at 1, so A alone is valid.
TEST_F(ValidatorsTest, ALargeChildIndexMeansTheLastChild) {
  SceneObject& row = Build(R"({"components": [{"type": "VersionedParentTransform"}], "children": [
      {"name": "A", "components": [{"type": "ChildIndexValidator", "validIndex": 4294967295}]},
      {"name": "B", "components": [{"type": "ChildIndexValidator", "validIndex": 1}]},
      {"name": "C", "components": [{"type": "ChildIndexValidator", "validIndex": 4294967295}]}]})");
  const auto valid = [&] {
    RunFrame();
    std::string names;
    for (const ChildIndexValidator* each : row.FindAllBelow<ChildIndexValidator>())
      if (each->Valid) names += each->Name();
    return names;
  };
  EXPECT_EQ(valid(), "BC");
  row.Children()[0]->SetSiblingIndex(2);
  EXPECT_EQ(valid(), "A");
}

TEST_F(ValidatorsTest, TheSelectedObject) {
  auto& validator = Create("Control").Add<SelectedObjectValidator>();
  for (SceneObject* selected : {&validator.Object(), screen}) {
    events->Select(selected);
    RunFrame();
    EXPECT_EQ(validator.Valid, selected != screen);
  }
}

TEST_F(ValidatorsTest, OnScreenIsWhatReachesIntoTheView) {
  SceneObject& eye = Create("Camera");
  eye.SetTag("MainCamera");
  eye.Add<Camera>().fieldOfView = 90;  // at a distance of 10 it sees 10 up and 16.7 sideways
  SceneObject& piece = Create("Piece");
  piece.Add<BoxCollider>();
  TransformOf(piece).SetLocalScale({4, 1, 1});
  const auto& validator = piece.Add<OnScreenValidator>();
  // The piece is 4 wide and 1 deep. At x = 19 its left side is at 17, which is outside the 16.7
  // seen at distance 10 but inside the 17.5 seen at its back, 10.5 away. At x = 20 that side is at
  // 18 and nothing reaches in. The last two places are behind the camera and too far ahead of it.
  const std::pair<vec3, bool> cases[] = {{{0, 0, 10}, true},    {{19, 0, 10}, true},  {{20, 0, 10}, false},
                                         {{0, -12, 10}, false}, {{0, 0, -10}, false}, {{0, 0, 1001}, false}};
  for (const auto& [place, seen] : cases) {
    TransformOf(piece).SetLocalPosition(place);
    RunFrame();
    EXPECT_EQ(validator.Valid, seen) << place.x << ' ' << place.y << ' ' << place.z;
  }

  const auto& blind = Create("No collider").Add<OnScreenValidator>();
  // Several frames run, yet the complaint must come once and not in each of them.
  RunFrames(3);
  EXPECT_FALSE(blind.Valid);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("No Collider set to use for visibility")));
}

}  // namespace
}  // namespace client::ui
