/*
 * Writes small cut-scenes as JSON, plays them through the manager and judges them by the signals
 * they emit. Scenes are found by key when they are played, so one can name another that is written
 * later. Time moves only with Pass, which each test needs between starting a scene, sending a
 * signal and looking at the result.
 */
#include "framework/match/cutscenes/cut_scene.h"

#include "client/match/pump/message_consumer.h"
#include "client/ui/views/views_test.h"
#include "foundation/commands/atomic_action.h"
#include "foundation/commands/command_executor.h"
#include "foundation/commands/command_util.h"

namespace framework::match {
namespace {

using testing::ElementsAre;

// What happens in a cut-scene shows in its signals.
struct CutSceneTest : client::ui::ViewsTest {
  CutSceneTest() {
    RegisterFrameworkMatch();
    AddService<CommandExecutor>();
    SceneObject& stage = Build(R"({"name": "Stage", "tag": "FastFind", "components": [
        {"type": "MirrelView"}, {"type": "CutSceneManager", "signalView": "."}, {"type": "CutSceneSession"}]})");
    manager = stage.Find<CutSceneManager>();
    listening =
        manager->signalView->OnAnimationSignal.Listen([this](const std::string& signal) { heard.push_back(signal); });
  }

  // The scene and its actions become components of one object, and the actions run in the order in
  // which they are written.
  void Write(const std::string& key, const std::string& actions) {
    Build(R"({"components": [{"type": "CutScene", "key": ")" + key + R"("}, )" + actions + "]}");
  }
  static std::string Emit(const std::string& signal) {
    return R"({"type": "CutSceneEmitSignal", "signal": ")" + signal + R"("})";
  }
  // Further fields go in through the last argument, which must begin with a comma.
  static std::string Await(const std::string& signal, const char* more = "") {
    return R"({"type": "CutSceneWaitForSignal", "signalName": ")" + signal + "\"" + more + "}";
  }

  CutSceneManager* manager;
  std::vector<std::string> heard;
  // Members are destroyed in reverse order, so this goes before the list that its callback writes
  // to.
  Subscription listening;
};

TEST_F(CutSceneTest, ActionsWaitForEachOtherUnlessTheyRunBeside) {
  // The wait for "never" runs beside the others and holds up nothing. The wait for "early" does
  // hold, since a signal sent before the wait began doesn't count.
  Write("scene",
        Emit("early") + "," + Await("never", R"(, "wait": false)") + "," + Await("early") + "," + Emit("late"));
  const CommandPtr playing = manager->PlayCutScene("scene", nullptr);
  Execute(playing);
  Pass(10);
  EXPECT_THAT(heard, ElementsAre("early"));  // which came before anybody waited for it
  manager->EmitSignal("early");
  Pass(3);
  EXPECT_THAT(heard, ElementsAre("early", "early", "late"));
  // The scene is complete although "never" has not come.
  EXPECT_TRUE(playing->Completed());
}

TEST_F(CutSceneTest, OneWithinAnotherCanEndBoth) {
  Write("outer", R"({"type": "CutScenePlayCutscene", "cutSceneKey": "inner"},)" + Emit("after"));
  Write("inner", Await("go") + "," + Emit("inside"));
  const auto context = std::make_shared<CutsceneContext>();
  Execute(manager->PlayCutScene("outer", context));
  Pass(3);
  // Set while the inner scene still waits. Once "go" releases it, neither "inside" nor "after" may
  // follow, because both scenes share this context.
  context->ShouldContinue = false;
  manager->EmitSignal("go");
  Pass(5);
  EXPECT_THAT(heard, ElementsAre("go"));
}

TEST_F(CutSceneTest, OneThatWasSkippedIsNotShownAgain) {
  Write("scene", Await("go") + "," + Emit("after"));
  const CommandPtr playing = AsCommand(manager->Present("scene"));
  Execute(playing);
  Pass(3);
  manager->Skip();
  Pass(3);
  EXPECT_TRUE(playing->Completed());
  // Only what the second showing emits is of interest.
  heard.clear();
  Execute(manager->Present("scene"));
  Pass(3);
  EXPECT_THAT(heard, ElementsAre());
}

TEST_F(CutSceneTest, TheMatchWaitsForOneThatThePlayerHasBegunButNotForEver) {
  auto& match = AddService<MatchCommandQueue>();
  Write("begun", Await("over"));
  Pass(1);
  // The first round ends the scene with its signal, the second never does.
  for (const bool ends : {true, false}) {
    bool goesOn = false;
    manager->PlayForPlayer("begun");
    match.Enqueue(std::make_shared<AtomicAction>([&] { goesOn = true; }));
    Pass(32 * 5);
    EXPECT_FALSE(goesOn);
    if (ends) manager->EmitSignal("over");
    // After the signal a short while is enough. Without it the match must go on by itself within a
    // second long stretch, having still waited at the end of the first.
    Pass(ends ? 3 : 32 * 5);
    EXPECT_TRUE(goesOn);
  }
}

}  // namespace
}  // namespace framework::match
