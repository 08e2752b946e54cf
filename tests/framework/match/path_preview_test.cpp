/*
 * Runs one path preview twice on a fixture board and counts the unit views that show the previewed
 * piece. The first command is left to run out, the second is ended through MarkCompleted. Both
 * times the count must rise and then return to its starting value.
 */
#include "framework/match/guide/path_preview.h"

#include <algorithm>

#include "client/match/board_fixture.h"
#include "foundation/commands/command_util.h"
#include "platform/scene/scene_text.h"
#include "platform/scene/template.h"

namespace framework::match {
namespace {

using PathPreviewTest = BoardFixture;

TEST_F(PathPreviewTest, AUnitThatStillFliesWhenTheOthersGoArrivesFirst) {
  RegisterFrameworkMatch();
  Begin();
  // The flight takes a second, but blocks others only for a moment.
  const auto flight = std::make_shared<Template>();
  flight->parsed = std::make_shared<SceneText>("flight", R"({"components": [
      {"type": "PathMirrel", "velocityBias": 2, "unblockTime": 0.1, "waypoints": [{}, {"weight": [1, 1, 1]}]}]})");
  // The result is dereferenced without a check, so the board needs a clearing whose container
  // holds a view.
  EntityComponent& home = **std::ranges::find_if(Tree().Clearings(), [](const EntityComponent* clearing) {
    ContainerView* view = ViewManager::Get().FindContainer(clearing->ID());
    return view && !view->Views().empty();
  });
  PathPreviewContext preview;
  preview.startView = ViewManager::Get().FindContainer(home.ID());
  preview.destinationPath =
      (*std::ranges::find_if(Tree().Clearings(), [&](auto* each) { return each != &home; }))->EntityName();
  preview.childIndices = {0};
  preview.path = flight;
  preview.postDelay = 0.1f;

  const auto views = [&] {
    // A preview unit shares its Data with the real one, so counting by entity finds both.
    return std::ranges::count(Scenes::Main().FindAll<UnitView>(), home.Children()[0], &UnitView::Data);
  };
  const auto before = views();
  const auto command = std::make_shared<PathPreviewMoveCommand>(preview);
  Execute(command);
  // The command completes within 0.7 seconds, while the second of flight is still going on, so the
  // extra view must remain here.
  EXPECT_TRUE(RunUntil([&] { return command->Completed(); }, 0.7));
  EXPECT_GT(views(), before);
  RunFor(1);
  EXPECT_EQ(views(), before);

  // A preview that is ended early takes all of its units with it.
  const auto ended = std::make_shared<PathPreviewMoveCommand>(preview);
  Execute(ended);
  RunFor(0.1);
  EXPECT_GT(views(), before);
  ended->MarkCompleted();
  RunFor(0.1);
  EXPECT_EQ(views(), before);
}

}  // namespace
}  // namespace framework::match
