/*
 * Checks which scene change wins when two overlap, and what remains of prompts, routines and
 * memory after one. The fixture mounts two small scenes under "test" and notes the model's current
 * scene at each load. ChangeTo runs a change to its end; tests that need changes to overlap
 * execute the command themselves and let time pass later.
 */
#include "client/shell/scenes/change_scene.h"

#include "client/core/app/memory.h"
#include "client/shell/prompts/prompting_test.h"

// A weak symbol that nobody defines has a null address, so the program links without a sanitizer
// and can ask at run time whether the function exists.
extern "C" [[gnu::weak]] std::size_t __sanitizer_get_current_allocated_bytes();

namespace client::shell {
namespace {

class ChangeSceneTest : public PromptingTest {
 protected:
  ChangeSceneTest() {
    for (const char* name : {"Menus.json", "Playmat.json"})
      Write(name, R"({"objects": [{"name": "Screen", "children": [{"template": "ui/button"}],
                       "components": [{"type": "Canvas"}, {"type": "CreateHeirarchicalInputContext"}]}]})");
    mounted = Content::Main().Mount("test", folder);
    model = &events->Object().Add<SceneChangeModel>();
    events->Object().Add<SceneChangeEndorser>();
  }

  void ChangeTo(std::string scene) {
    const RoutineHandle change = Execute(KavonChangeScene(std::move(scene)));
    ASSERT_TRUE(app->MainLoop().RunUntil([&] { return change.Ended(); }, 1));
  }

  Subscription mounted;
  SceneChangeModel* model = nullptr;
  std::vector<std::string> loads;
  // Declared after loads and model, so it is destroyed before them and the listener can't touch a
  // dead list. The model is still null here, but it is read only when a scene loads.
  const Subscription noting =
      Scenes::Main().OnLoaded.Listen([this](Scene&, LoadMode) { loads.push_back(model->CurrentScene); });
};

TEST_F(ChangeSceneTest, AChangeDeniesOthersUnlessTheyAreForced) {
  Execute(KavonChangeScene("test/Playmat"));
  // A denied change ends at once, so its routine is already over when Execute returns.
  EXPECT_TRUE(Execute(KavonChangeScene("test/Menus")).Ended());
  EXPECT_THAT(TakeComplaints(),
              ElementsAre("Ignoring change request to test/Menus while transitioning to test/Playmat"));
  EXPECT_EQ(model->LoadingScene, "test/Playmat");
  // The match counts only once its scene is there, not while it is loading.
  EXPECT_FALSE(model->IsInMatch());
  Settle();
  EXPECT_TRUE(model->IsInMatch());
  EXPECT_EQ(model->LoadingScene, "");

  Execute(KavonChangeScene("test/Playmat"));
  Execute(KavonChangeScene("test/Menus", /*forced=*/true));
  Settle();
  // The first entry is from the change above. The forced change doesn't cancel the one before it:
  // Playmat still loads, then Menus.
  EXPECT_THAT(loads, ElementsAre("test/Playmat", "test/Playmat", "test/Menus"));
}

TEST_F(ChangeSceneTest, OneThatWasStoppedDeniesNoOther) {
  // The change is stopped before any time has passed. If it still counted as under way, the next
  // one would be refused.
  Execute(KavonChangeScene("test/Playmat")).Stop();
  ChangeTo("test/Menus");
  EXPECT_THAT(loads, ElementsAre("test/Menus"));
}

TEST_F(ChangeSceneTest, ADeviceWithLittleMemoryPassesThroughAnEmptyScene) {
  events->Object().Add<MemoryWatchdog>().forceMinSpec = true;
  ChangeTo("test/Menus");
  EXPECT_THAT(loads, ElementsAre("MobileLoading", "test/Menus"));
}

TEST_F(ChangeSceneTest, OnlyCurtainsStayUp) {
  const auto curtain = Show<Spinner>(KavonModalScope::Curtain);
  const auto message = Show<FlavoredDismissablePrompt>(modals, "Open");
  ChangeTo("test/Menus");
  EXPECT_TRUE(message->Resolved());
  // Only the curtain's instance is left below the prompters; the message was resolved and taken
  // down.
  EXPECT_EQ(Instances(), 1u);
  EXPECT_EQ(KavonGenericPrompter::For(KavonModalScope::Curtain)->CurrentPrompt(), curtain.get());
}

TEST_F(ChangeSceneTest, WhatBelongsToASceneEndsWithItAndAsksNothingInTheNext) {
  struct Flow {
    static Steps<Wait> Run(KavonModalScope scope, int* begun) {
      // The count rises once at the start and again whenever a prompt ends, so a flow that
      // outlived its prompt would show as a higher number.
      for (++*begun;; ++*begun) co_yield DisplayKavonPrompt(scope, std::make_shared<ConfirmOrDenyPrompt>("Again?"));
    }
    static Steps<Wait> Request(int* arrived) {
      // Send is started with Execute and so doesn't belong to the scene, although Request, which
      // waits for it, does.
      co_yield Execute(Send(arrived));
      ++*arrived;
    }
    static Steps<Wait> Send(int* arrived) {
      co_yield RealSeconds{1};
      ++*arrived;
    }
  };
  ChangeTo("test/Menus");
  int begun = 0, arrived = 0;
  // The two prompts use different scopes, so both are open at once and two instances are expected
  // below.
  const RoutineHandle flows[] = {ExecuteInScene(Flow::Run(modals, &begun)),
                                 ExecuteInScene(Flow::Run(KavonModalScope::Application, &begun)),
                                 ExecuteInScene(Flow::Request(&arrived))};
  RunFor(0.3);
  EXPECT_EQ(Instances(), 2u);
  ChangeTo("test/Playmat");
  EXPECT_TRUE(std::ranges::all_of(flows, &RoutineHandle::Ended));
  RunFor(2);
  EXPECT_EQ(Instances(), 0u);
  // Each of the two flows asked once. Closing their prompts at the change didn't let them go round
  // again.
  EXPECT_EQ(begun, 2);
  // Send adds its 1 after a second, in the next scene. Request ended with its scene, so its own
  // increment never comes; otherwise this would be 2.
  EXPECT_EQ(arrived, 1) << "what was started from there comes to its end";
}

TEST_F(ChangeSceneTest, AHundredChangesWithPromptsOpenLeaveNothingBehind) {
  std::vector<std::weak_ptr<IPrompt>> prompts;
  const auto round = [&](int number) {
    // Prompts that are open, covered or waiting. At the scene change they are opening, open or closing.
    const auto closing = Show<FlavoredDismissablePrompt>(KavonModalScope::Settings, "Closing");
    prompts = {closing, Show<Spinner>(modals), Show<Spinner>(modals), Show<ConfirmOrDenyPrompt>(modals, "Waiting")};
    // Odd rounds wait 0.2 seconds and even rounds not at all, so the change meets prompts at
    // different stages.
    RunFor(number % 2 * 0.2);
    closing->Dismiss();
    ChangeTo(number % 2 ? "test/Menus" : "test/Playmat");
    RunFrames(2);
    // The fixture's list of loads would otherwise grow with each round and count as memory.
    loads.clear();
  };
  const auto census = [&] {
    return std::tuple(Scenes::Main().FindAll<Component>().size(), Listed<Selectable>::All().size(),
                      CommandRegistry::GetAllCommands().size(),
                      FindOnEventSystem<InputContextManager>()->ActiveContext().Layer);
  };
  const auto bytes = [&] {
    // What was drawn is kept for a while after it was last shown.
    RunFrames(1300);
    // Without a sanitizer this is 0 each time, and the two comparisons at the end hold by
    // themselves.
    return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : 0;
  };

  round(1);
  // After two rounds both scenes have been loaded once. Round 2 ends in Playmat, as do rounds 50
  // and 100, so the figures compared belong to the same scene.
  round(2);
  const auto before = census();
  const std::size_t afterSecond = bytes();
  std::size_t halfWay = 0;
  for (int number = 3; number <= 100; ++number) {
    round(number);
    ASSERT_EQ(Instances(), 0u);
    // The prompts are held weakly, so this shows that nobody else has kept one alive.
    ASSERT_TRUE(std::ranges::all_of(prompts, &std::weak_ptr<IPrompt>::expired));
    if (number == 50) halfWay = bytes();
  }
  EXPECT_EQ(census(), before);
  // The tables of the caches grow to their size in the first rounds; from then on nothing does.
  const std::size_t atEnd = bytes();
  EXPECT_LE(atEnd, afterSecond + 16 * 1024);
  EXPECT_LE(atEnd, halfWay);
}

}  // namespace
}  // namespace client::shell
