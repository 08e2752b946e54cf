/*
 * Builds small objects from JSON or code, drives their helper components by direct calls or by
 * running frames, and reads back the resulting state. Some tests also take the complaints that the
 * components raise and match their text. The fog test alters settings shared by the scene, so it
 * has to put them back itself.
 */
#include "client/ui/animation/scene_helpers.h"

#include "client/ui/animation/animator_parameters.h"
#include "client/ui/audio/clips.h"
#include "client/ui/client_ui_test.h"
#include "client/ui/wiring/model_events.h"

namespace client::ui {
namespace {

using SceneHelpersTest = ClientUiTest;

TEST_F(SceneHelpersTest, AStateChoosesAtRandomWhereItLeads) {
  std::set<std::string> states;
  // One run shows one outcome, so many are gathered. Were the three states equally likely, 40 runs
  // would miss one less than once in a million times. The set sorts them, hence the alphabetical
  // order below.
  for (int sign = 0; sign < 40; ++sign) {
    SceneObject& object = Build(R"({"components": [{"type": "Animator", "controller": "animations/effect_sign"}],
        "children": [{"name": "Sign", "rect": {}, "components": [{"type": "CanvasGroup"}]}]})");
    RunFrames(3);
    states.insert(object.Find<Animator>()->State());
    object.DestroyNow();
  }
  EXPECT_THAT(states, ElementsAre("Rising", "RisingLeft", "RisingRight"));
}

TEST_F(SceneHelpersTest, ClicksMakeSomethingSpecialLikelierAndLikelier) {
  SceneObject& object =
      Build(R"({"components": [{"type": "Animator"}, {"type": "ClickCounter", "increaseProbabilityAt": 3}]})");
  std::vector<int> percents;
  for (int click = 1; click <= 7; ++click) {
    object.Find<ClickCounter>()->AddToClickCounter();
    percents.push_back(static_cast<int>(std::round(object.Find<Animator>()->GetFloat("Random") * 1000)));
  }
  // In thousandths: nothing before the third click, then 0.1, 0.2 and 0.3, after which each click
  // multiplies by 1.5, so 0.3 becomes 0.45 and then 0.675.
  EXPECT_THAT(percents, ElementsAre(0, 0, 100, 200, 300, 450, 675));
  TakeComplaints();
}

TEST_F(SceneHelpersTest, AnAnimatorRestsOnceTheLastOfItsBooleansHasFadedOut) {
  SceneObject& object = Build(R"({"components": [{"type": "CanvasGroup"},
      {"type": "Animator", "controller": "animations/dimming"},
      {"type": "AnimParamDependencies", "animatorDependencies": ["Visible"]}]})");
  auto& rests = *object.Find<AnimParamDependencies>();
  const auto runsAfterClip = [&] {
    rests.Event_DisableReady();
    RunFrames(4);
    return object.Find<Animator>()->Enabled();
  };
  rests.HandleDependencies();
  EXPECT_FALSE(object.Find<Animator>()->Enabled());
  rests.SetBoolHandleDependencies("Visible", true);
  EXPECT_TRUE(runsAfterClip());
  rests.SetBoolHandleDependencies("Visible", false);
  // The boolean is already false, but the Animator has to keep running to play the fade. It goes
  // off only after Event_DisableReady, and that event leaves it on while the boolean is true.
  EXPECT_TRUE(object.Find<Animator>()->Enabled());
  EXPECT_FALSE(runsAfterClip());
}

TEST_F(SceneHelpersTest, FogBeginsAsItIsAndKeepsWhatAClipLeavesAlone) {
  SceneFog() = {.color = {1, 0, 0}, .density = 0.5f};
  auto& fog = Create("Weather").Add<AnimateFogSettings>();
  fog.show = true;
  // Clear black and a density of -1 count as untouched by the clip, so the red and 0.5 set above
  // survive, while the endDistance of 20 is applied.
  fog.color = {0, 0, 0, 0};
  fog.density = -1;
  fog.endDistance = 20;
  RunFrame();
  EXPECT_TRUE(SceneFog().on);
  EXPECT_EQ(SceneFog().color, Color(1, 0, 0));
  EXPECT_EQ(SceneFog().density, 0.5f);
  EXPECT_EQ(SceneFog().endDistance, 20);
  SceneFog() = {};
}

TEST_F(SceneHelpersTest, ClipsDestroyOrFreeWhatTheyAreToldTo) {
  SceneObject& object = Build(R"({"components": [{"type": "DestroyAt", "targets": ["A", "B"]},
      {"type": "DetachTarget", "targets": ["C"]}, {"type": "DestroyAfter", "destroyTime": 0.5}],
      "children": [{"name": "A"}, {"name": "B"}, {"name": "C", "active": false}]})");
  // Taken before anything is destroyed, since each reference turns false with its object and
  // removals may shift the child indices.
  const Ref<SceneObject> top = &object, b = object.Children()[1].get(), c = object.Children()[2].get();
  object.Find<DestroyAt>()->Event_DestroyTargetNamed("B");
  object.Find<DestroyAt>()->Event_DestroyTargetNamed("D");
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("D")));
  EXPECT_FALSE(b);
  object.Find<DetachTarget>()->Event_DetachIndex(0);
  // The condition is never true, so the loop runs the whole 0.6 seconds, past the destroyTime of
  // 0.5. C outlives its former parent because it was detached before.
  app->MainLoop().RunUntil([] { return false; }, 0.6);
  EXPECT_FALSE(top);
  ASSERT_TRUE(c);
  EXPECT_TRUE(c->ActiveInHierarchy());
}

TEST_F(SceneHelpersTest, ACategoryDucksAsTheNearestOneAboveIt) {
  const AudioToolkit toolkit(JSON::Parse<AudioLibrary>(R"({"categories": [
      {"name": "VO"}, {"name": "Lesson", "parent": "VO"}, {"name": "Battle"}, {"name": "Dice", "parent": "Battle"},
      {"name": "Wind"}]})"),
                             AudioToolkit::Output::Silent);
  auto& dictionary = Create("Sounds").Add<AudioCategoryDuckingDictionary>();
  dictionary.duckingConfigs = {{.CategoryName = "Battle", .DuckPercent = 0.5f}};
  const auto percentOf = [&](const char* category) {
    const auto* found = dictionary.GetConfiguration(*toolkit.FindCategory(category));
    return found ? found->DuckPercent : -1;
  };
  // The 0.25 is not among the configs given here; the dictionary supplies it. Dice has no entry
  // either and takes 0.5 from its parent Battle, while Wind has no parent to ask.
  EXPECT_EQ(percentOf("Lesson"), 0.25f);
  EXPECT_EQ(percentOf("Dice"), 0.5f);
  EXPECT_EQ(percentOf("Wind"), -1);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("Wind")));
}

TEST_F(SceneHelpersTest, AChangeDeepDownIsToldAsFarUpAsItIsHandedOn) {
  SceneObject& top = Build(R"({"components": [{"type": "VersionedParentTransform"}], "children": [
      {"components": [{"type": "VersionedParentTransform"}], "children": [
          {"components": [{"type": "VersionedParentTransform", "propagateUpHierarchy": true}]}]}]})");
  SceneObject &middle = *top.Children()[0], &low = *middle.Children()[0];
  const auto changesOf = [](SceneObject& object) { return object.Find<VersionedParentTransform>()->Version(); };
  const auto before = std::tuple(changesOf(low), changesOf(middle), changesOf(top));
  low.CreateChild("New");
  // The lowest object hands the change on to middle, which lacks propagateUpHierarchy and so
  // counts it without telling top. Differences are compared because building the tree may already
  // have raised the versions.
  EXPECT_EQ(std::tuple(changesOf(low), changesOf(middle), changesOf(top)),
            std::tuple(std::get<0>(before) + 1, std::get<1>(before) + 1, std::get<2>(before)));
}

}  // namespace
}  // namespace client::ui
