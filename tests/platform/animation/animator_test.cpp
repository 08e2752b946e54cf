/*
 * Plays small state machines, written as JSON, on an object and checks the states, moved members
 * and called operations that result. Play starts the platform and builds the object "Notice" with
 * a Diary, a child "Panel" and an Animator, and Run then draws frames and steps the clock.
 * Operations called by a clip or through EnsureCall land in the Diary with the time of their
 * frame, so tests can compare text like "half 0.5". Tests that go through several machines reset
 * the app after each one, because Play starts it anew.
 */
#include "platform/animation/animator.h"

#include "platform/platform_test.h"
#include "platform/scene/canvas.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/template.h"
#include "platform/scene/transform.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Writes down what animations call on its object, and when.
class Diary final : public Component {
 public:
  std::vector<std::string> entries;
  Color color;
  std::string title;
  // Must be set before a clip calls Act, since calling an empty std::function throws.
  std::function<void()> act;

  void Act() { act(); }
  void Unblock() { note("Unblock"); }
  void Raise(const std::string& signal) { note(signal); }

  RECORD(Diary);

 private:
  // One decimal is enough as frames are 0.1 seconds apart, and it hides the rounding errors that
  // add up in the clock.
  void note(const std::string& what) { entries.push_back(fmt::format("{} {:.1f}", what, Clock::Main().Time())); }
};
// Machines refer to these strings, as in the track "Diary.color" or the call "Unblock", so a name
// changed here must change in the JSON below too.
DESCRIBE_RECORD(Diary, void, MEMBER(color, "color"), MEMBER(title, "title"), OPERATION(Act, "Act"),
                OPERATION(Unblock, "Unblock"), OPERATION(Raise, "Raise"))

// Runs animations in frames of 0.1 seconds.
class AnimatorTest : public PlatformTest {
 protected:
  AnimatorTest() { components::Register<Diary>(); }

  // Creates an object with a diary, a child "Panel" and an animator, which plays `machine` if that isn't empty.
  Animator& Play(const std::string& machine) {
    if (!machine.empty()) Write("animations/test.json", machine);
    Start();
    SceneObject& object = Create("Notice");
    diary = &object.Add<Diary>();
    panel = &object.CreateChild("Panel");
    auto& animator = object.Add<Animator>();
    // With an empty `machine` the animator stays without a controller, which is a case of its own
    // for EnsureCall.
    if (!machine.empty()) animator.SetController(Content::Main().Load<AnimatorController>("animations/test"));
    return animator;
  }
  // The clock moves after the frame, so Run(3) at the start makes frames at 0.0, 0.1 and 0.2, and
  // a parameter set then is first seen by the frame at 0.3.
  void Run(int frames) {
    for (; frames > 0; --frames) {
      RunFrame();
      app->MainLoop().Time().Advance(0.1);
    }
  }
  // A listener on OnAnimation is taken as the sign that something still has to be moved, so a
  // resting animator should leave none.
  bool Busy() { return app->MainLoop().OnAnimation.HasListeners(); }

  // Both are set again by Play and belong to the objects of its latest call.
  Diary* diary = nullptr;
  SceneObject* panel = nullptr;
};

// Begins in "Hidden", the first state. "Opening" gets its length of 0.4 from its last key, while
// "Hopping" has no tracks and therefore states its length itself.
constexpr auto notice = R"({
  "parameters": {"Visible": false, "Hop": "trigger"},
  "states": {
    "Hidden": {"next": {"Opening": "Visible"}},
    "Opening": {"move": {"Panel/position": [[0, [0, 0, 0]], [0.4, [4, 0, 0]]]},
                "call": [[0.2, "Raise", "half"], [0.4, "Unblock"]],
                "next": {"Open": "end"}},
    "Open": {"next": {"Hidden": "!Visible", "Hopping": "Hop"}},
    "Hopping": {"length": 0.3, "next": {"Open": "end"}}}})";

TEST_F(AnimatorTest, AClipMovesMembersAndCallsOperations) {
  Animator& animator = Play(notice);
  Run(3);
  EXPECT_EQ(animator.State(), "Hidden");
  EXPECT_FALSE(Busy());

  animator.SetBool("Visible", true);
  // The frame at 0.3 enters "Opening" at its very beginning. The next one is 0.1 seconds into a
  // way of 4 that takes 0.4, so x is 1; "half" follows at 0.3 + 0.2 and "Unblock" at 0.3 + 0.4.
  Run(1);
  EXPECT_EQ(animator.State(), "Opening");
  EXPECT_EQ(TransformOf(*panel).LocalPosition().x, 0);
  Run(1);
  EXPECT_FLOAT_EQ(TransformOf(*panel).LocalPosition().x, 1);
  Run(4);
  EXPECT_EQ(animator.State(), "Open");
  EXPECT_EQ(TransformOf(*panel).LocalPosition().x, 4);
  EXPECT_THAT(diary->entries, ElementsAre("half 0.5", "Unblock 0.7"));
  EXPECT_FALSE(Busy());
}

TEST_F(AnimatorTest, ATriggerLeadsOnOnceWhenItsTurnComes) {
  Animator& animator = Play(notice);
  Run(1);
  // Set while still in "Hidden", where no condition asks for it, so the trigger has to stay set
  // until "Open" is reached. Going to "Hopping" then uses it up, which is why it reads false
  // afterwards.
  animator.SetTrigger("Hop");
  animator.SetBool("Visible", true);
  Run(7);
  EXPECT_EQ(animator.State(), "Hopping");
  EXPECT_FALSE(animator.GetBool("Hop"));
  Run(4);
  EXPECT_EQ(animator.State(), "Open");

  animator.SetTrigger("Hop");
  // A trigger taken back before the next frame leads nowhere.
  animator.ResetTrigger("Hop");
  Run(1);
  EXPECT_EQ(animator.State(), "Open");
}

TEST_F(AnimatorTest, ConditionsCompareNumbersAndLoopsAskAtEachEnd) {
  Animator& animator = Play(R"({
    "parameters": {"Level": 1, "Random": 0.0, "Stop": false},
    "states": {
      "Idle": {"length": 0.2, "loop": true, "next": {"Dancing": "end & Random > 0.5 & Level = 3"}},
      "Dancing": {},
      "Still": {}},
    "anywhere": {"Still": "Stop"}})");
  animator.SetInt("Level", 3);
  // "Idle" ends a round at 0.2, when Random is still 0, so it starts over. Random is raised before
  // the frame at 0.4, the end of the second round, and only there does the condition hold.
  Run(4);
  animator.SetFloat("Random", 0.7f);
  Run(1);
  EXPECT_EQ(animator.State(), "Dancing");
  animator.SetBool("Stop", true);
  // "Dancing" has no way out of its own, so this change comes from "anywhere".
  Run(2);
  EXPECT_EQ(animator.State(), "Still");
}

// The tracks for color, rotation and activity have their first key at 0.2 and none at 0, so they
// must start from the values that the members have when "On" is entered.
TEST_F(AnimatorTest, ATrackGoesOnFromWhereItsMemberStands) {
  Write("ui/palette.json", R"({"snow": "#ffffff"})");
  Animator& animator = Play(R"({"parameters": {"On": false}, "states": {
    "Off": {"next": {"On": "On"}},
    "On": {"move": {"Diary.color": [[0.2, "snow"]],
                    "Diary.title": [[0.1, "begun"], [0.2, "done"]],
                    "rotation": [[0.2, [0, 0, 720]]],
                    "Panel/active": [[0.2, false]]}}}})");
  // Black on its way to "snow", which the palette gives as white, is halfway at 0.1 seconds, hence
  // the 0.5 below.
  diary->color = {0, 0, 0, 1};
  diary->title = "before";
  animator.SetBool("On", true);
  Run(1);
  EXPECT_EQ(diary->title, "before");
  Run(1);
  EXPECT_NEAR(diary->color.g, 0.5f, 0.01f);
  EXPECT_EQ(diary->title, "begun");
  // Half of 720 degrees is one full turn, which reads as 0 again.
  EXPECT_NEAR(EulerDegrees(TransformOf(*diary).LocalRotation()).z, 0, 0.1f);
  // Text and truth values can't be blended: they keep the old value until the time of a key and
  // then jump.
  EXPECT_TRUE(panel->ActiveSelf());
  Run(1);
  EXPECT_EQ(diary->color, Color());
  EXPECT_EQ(diary->title, "done");
  EXPECT_FALSE(panel->ActiveSelf());
  EXPECT_THAT(complaints, IsEmpty());
}

// Sets a parameter when its state is entered.
class Hurry final : public StateBehaviour {
 public:
  // The 1 is replaced by the 2 that the file gives under "enter".
  float pace = 1;
  void OnStateEnter(Animator& animator) override { animator.SetFloat("Pace", pace); }
  DESCRIBED(Hurry);
};
DESCRIBE(Hurry, StateBehaviour, MEMBER(pace, "pace"))

TEST_F(AnimatorTest, AStateCanSetItsOwnPace) {
  // Comes before Play, which loads a file that names this class.
  classes::Register<Hurry>();
  Animator& animator = Play(R"({"parameters": {"Pace": 1.0}, "states": {
    "Run": {"enter": [{"name": "Hurry", "pace": 2}], "speed": "Pace", "length": 0.6, "next": {"Rest": "end"}},
    "Rest": {}}})");
  // At a pace of 2, the length of 0.6 passes in 0.3 seconds, so "Run" lasts through the frames at
  // 0.0 to 0.2 and ends at 0.3. At the file's own Pace of 1 it would still be running.
  Run(3);
  EXPECT_EQ(animator.State(), "Run");
  Run(1);
  EXPECT_EQ(animator.State(), "Rest");
}

TEST_F(AnimatorTest, ParametersCanDriveAClip) {
  Animator& animator = Play(R"({"parameters": {"Progress": 0.0}, "states": {
    "Bar": {"progress": "Progress", "move": {"scale": [[0, [0, 1, 1]], [1, [2, 1, 1]]]}}}})");
  Run(2);
  // Time doesn't move this clip, so there is nothing to do between changes of the parameter.
  EXPECT_FALSE(Busy());
  animator.SetFloat("Progress", 0.25f);
  // A quarter of the way from 0 to 2 is 0.5.
  Run(1);
  EXPECT_FLOAT_EQ(TransformOf(animator).LocalScale().x, 0.5f);
}

TEST_F(AnimatorTest, WhoWaitsForACallGetsItFromTheClipOrElseInTheSameFrame) {
  struct Case {
    const char* what;
    std::string machine;
    // Counted from the frame at 0.2, the first after EnsureCall. In `notice` the clip enters
    // "Opening" there and calls 0.4 later, so 4 stands for "Unblock 0.6"; 0 means that no clip
    // will make the call and it comes at once.
    int frame;
  };
  const Case cases[] = {
      {"a clip makes it", notice, 4},
      {"no state machine", "", 0},
      {"a broken file", "{", 0},
      {"no such parameter", R"({"states": {"Only": {}}})", 0},
      {"another call", R"({"parameters": {"Visible": false}, "states": {"Off": {"next": {"On": "Visible"}},
         "On": {"length": 0.5, "call": [[0.1, "Raise", "other"]]}}})",
       0},
      {"a state that nothing leads to", R"({"parameters": {"Visible": false, "Never": false}, "states": {
         "Off": {"next": {"On": "Visible"}}, "On": {"next": {"Later": "end & Never"}},
         "Later": {"call": [[0, "Unblock"]]}}})",
       0},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.what);
    Animator& animator = Play(each.machine);
    Run(2);
    animator.SetBool("Visible", true);
    EnsureCall(animator.Object(), "Unblock");
    Run(10);
    // Exactly one entry: a call that the clip makes must not be made a second time for the one who
    // waits.
    EXPECT_EQ(std::ranges::count(diary->entries, fmt::format("Unblock {:.1f}", 0.2 + 0.1 * each.frame)), 1);
    EXPECT_FALSE(Busy());
    app.reset();
  }
}

TEST_F(AnimatorTest, ACallIsMadeWhenItsClipIsCutOff) {
  Animator& animator = Play(notice);
  animator.SetBool("Visible", true);
  EnsureCall(animator.Object(), "Unblock");
  // The clip raises "half" but not "bye", so the argument counts too and this call is made in the
  // first frame, while "Unblock" is left to the clip.
  EnsureCall(animator.Object(), "Raise", "bye");
  Run(2);
  EXPECT_THAT(diary->entries, ElementsAre("bye 0.0"));

  // "Opening" began at 0.0 and would call "Unblock" at 0.4. Disabled at 0.2, it can't be relied
  // on, so the promised call is made right then.
  animator.SetEnabled(false);
  Run(1);
  EXPECT_THAT(diary->entries, ElementsAre("bye 0.0", "Unblock 0.2"));
  animator.SetEnabled(true);
  Run(5);
  // The two further entries are "half" and the clip's own "Unblock", which isn't held back by the
  // earlier call.
  EXPECT_EQ(diary->entries.size(), 4u) << "its clip went on, too";

  animator.Object().SetActive(false);
  EnsureCall(animator.Object(), "Raise", "inactive");
  Run(1);
  EXPECT_THAT(diary->entries.back(), HasSubstr("inactive"));
}

TEST_F(AnimatorTest, WhoWaitsForAStateIsNotLeftWaiting) {
  Animator& animator = Play(notice);
  Run(1);
  animator.SetBool("Visible", true);
  // No frame has run since Visible was set, yet the way to "Open" already counts as lying ahead.
  // "Elsewhere" isn't a state at all, and answering false would let its caller wait forever.
  EXPECT_FALSE(animator.Reached("Open"));
  EXPECT_TRUE(animator.Reached("Hidden"));
  EXPECT_TRUE(animator.Reached("Elsewhere"));
  Run(6);
  EXPECT_TRUE(animator.Reached("Open"));
  animator.SetBool("Visible", false);
  // The state is still "Open", but "Hidden" can now be reached, so waiting for it makes sense.
  EXPECT_FALSE(animator.Reached("Hidden"));
}

TEST_F(AnimatorTest, AnObjectThatIsUsedAgainBeginsAnew) {
  Animator& animator = Play(notice);
  animator.SetBool("Visible", true);
  Run(8);
  animator.SetEnabled(false);
  animator.SetEnabled(true);
  // Disabling the component keeps the state, unlike switching off the whole object below, which
  // puts both state and parameters back without needing a frame.
  EXPECT_EQ(animator.State(), "Open");

  animator.Object().SetActive(false);
  animator.Object().SetActive(true);
  EXPECT_EQ(animator.State(), "Hidden");
  EXPECT_FALSE(animator.GetBool("Visible"));

  animator.keepsState = true;
  animator.SetBool("Visible", true);
  Run(8);
  animator.Object().SetActive(false);
  animator.Object().SetActive(true);
  EXPECT_EQ(animator.State(), "Open");
}

TEST_F(AnimatorTest, UnknownParametersAreToldOnceAndKeepTheirValues) {
  Animator& animator = Play(notice);
  for (int i = 0; i < 3; ++i) animator.SetFloat("Progress", 0.5f);
  // The value is kept although the file doesn't declare it, but FindParameter still knows just the
  // declared ones.
  EXPECT_EQ(animator.GetFloat("Progress"), 0.5f);
  EXPECT_EQ(animator.FindParameter(ParameterHash("Progress")), nullptr);
  EXPECT_EQ(animator.FindParameter(ParameterHash("Hop"))->type, ParameterType::Trigger);
  EXPECT_THAT(complaints, ElementsAre(R"(The animation "animations/test" has no parameter Progress)"));
}

TEST_F(AnimatorTest, TwoThatWaitForOneCallBothGetIt) {
  Animator& animator = Play(notice);
  // Two components of one type on the same object: a call goes to both, in the same frame.
  auto& second = animator.Object().Add<Diary>();
  animator.SetBool("Visible", true);
  Run(5);
  EXPECT_THAT(second.entries, ElementsAre("half 0.2", "Unblock 0.4"));
  EXPECT_EQ(diary->entries, second.entries);
}

TEST_F(AnimatorTest, MistakesInFilesAreToldWithTheirPlace) {
  struct Case {
    std::string machine;
    std::string complaint;
  };
  const Case cases[] = {
      {R"({"states": {"A": {"next": {"B": "end"}}}})", "There is no state \"B\" (line 1)"},
      {"{\"states\": {\n\"A\": {\"next\": {\"A\": \"Gone\"}}}}", "There is no parameter \"Gone\" (line 2)"},
      {R"({"states": {"A": {"lenght": 1}}})", "\"lenght\" means nothing here (line 1)"},
      {R"({"states": {"A": {"move": {"Panel/Diary.color": [[0, "#ffffff"]]}}}})", "Panel has no \"Diary.color\""},
      {R"({"states": {"A": {"move": {"Door/position": [[0, [0, 0, 0]]]}}}})",
       "there is no object \"Door\" below Notice"},
      {R"({"states": {"A": {"move": {"position": [[0, "up"]]}}}})", "can't move \"position\""},
  };
  for (const Case& each : cases) {
    complaints.clear();
    Play(each.machine);
    Run(2);
    // The complaints are searched rather than compared whole, so others may stand beside the
    // expected one.
    EXPECT_THAT(complaints, testing::Contains(HasSubstr(each.complaint)));
    app.reset();
  }
}

TEST_F(AnimatorTest, WhatACallDoesToItsAnimatorHoldsAtOnce) {
  Write("animations/other.json", R"({"states": {"Other": {}}})");
  constexpr auto machine =
      R"({"states": {"A": {"call": [[0, "Act"], [0, "Raise", "late"]], "next": {"B": "end"}}, "B": {}}})";
  const std::function<void(Animator&)> acts[] = {
      [](Animator& animator) { animator.SetController(Content::Main().Load<AnimatorController>("animations/other")); },
      [](Animator& animator) { animator.SetController(nullptr); },
      [](Animator& animator) { animator.SetEnabled(false); },
      [](Animator& animator) { animator.Object().SetActive(false); },
      [](Animator& animator) { animator.Object().DestroyNow(); },
  };
  for (const auto& act : acts) {
    Animator& animator = Play(machine);
    // Inside this function `act` is the one from the loop, not the diary's member. "late" is due
    // in the same frame, right after "Act", and the check sees that changing or stopping the
    // animator doesn't make that call on the spot.
    diary->act = [&] {
      act(animator);
      EXPECT_THAT(diary->entries, IsEmpty());
    };
    Run(1);
    EXPECT_THAT(complaints, IsEmpty());
    app.reset();
  }
}

TEST_F(AnimatorTest, AClipCanSwitchItsOwnObjectOff) {
  // The call falls on the same moment as the key that switches the object off, so the animator
  // loses its object in the middle of a frame.
  Animator& animator = Play(R"({"states": {"A": {"move": {"active": [[0.1, false]]}, "call": [[0.1, "Unblock"]],
                                                 "next": {"A": "end"}}}})");
  Run(3);
  EXPECT_FALSE(animator.Object().ActiveSelf());
  EXPECT_THAT(complaints, IsEmpty());
}

// A component that waits for the animations of prompts.
class Blocking final : public Component {
 public:
  int unblocked = 0;
  void UnblockAnimation() { ++unblocked; }
  RECORD(Blocking);
};
DESCRIBE_RECORD(Blocking, void, OPERATION(UnblockAnimation, "UnblockAnimation"))

TEST(AnimationFilesTest, PromptsOpenAndClose) {
  components::Register<Blocking>();
  Options options;
  options.headless = true;
  Platform app(options);
  SceneObject& prompt = app.MainLoop().AllScenes().Active().Create("Prompt");
  auto& group = prompt.Add<CanvasGroup>();
  auto& blocking = prompt.Add<Blocking>();
  auto& animator = prompt.Add<Animator>();
  animator.SetController(Content::Main().Load<AnimatorController>("animations/prompt"));
  // The first state applies as soon as the controller is set, before any frame.
  EXPECT_EQ(group.alpha, 0);
  for (const bool visible : {true, false}) {
    // Set back for each direction, or the wait for closing would end at once on the count from
    // opening.
    blocking.unblocked = 0;
    animator.SetBool("Visible", visible);
    EXPECT_TRUE(app.MainLoop().RunUntil([&] { return blocking.unblocked > 0; }, 1));
    EXPECT_EQ(group.alpha, visible ? 1 : 0);
  }
}

}  // namespace
}  // namespace platform
