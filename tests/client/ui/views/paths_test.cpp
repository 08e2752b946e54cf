/*
 * Exercises the curves and the animators that carry a unit from one place to another. Curves are
 * measured directly, while the other tests send a unit over a path built from text and look at its
 * place, its scale and the signals on the way. Time moves on through Pass; where no time should
 * pass, the updates are drained by hand instead.
 */
#include "client/ui/paths/path_mirrel.h"
#include "client/ui/paths/root_modules.h"
#include "client/ui/views/views_test.h"

namespace client::ui {
namespace {

struct PathsTest : ViewsTest {
  // Sends a unit from the origin to (8, 0, 0).
  PathAnimator* Send(const std::string& path) {
    unit = AddPile("From", {0, 0, 0}, 1).Views()[0];
    MoveContext move;
    move.Path = TemplateOf(path);
    // The destination has a scale of 3 and the unit starts at 1, so a scale of 2 marks the middle
    // of the move.
    return Fly(move, *unit,
               {.parent = &Create("To"), .place = {{8, 0, 0}, vec3(3)}, .onComplete = [this] { arrived = true; }});
  }
  UnitView* unit = nullptr;
  bool arrived = false;
};

// Each segment takes an equal share of the path position, whatever its length. The open curve has
// two, so 0.5 is the middle waypoint at 6, although 9 / 2 is 4.5. The ring adds a third that leads
// back to the start, and -0.01 wraps round into it.
TEST(WaypointCurveTest, SegmentsShareThePathPositionAndLengthsCanBeMeasured) {
  const std::vector<Waypoint> points = {
      {.position = {0, 0, 0}, .velocity = 1, .outVariation = VelocityVariation::Fast},
      {.position = {0, 0, 6}, .rotation = Euler({0, 90, 0}), .velocity = 3, .inVariation = VelocityVariation::Slow},
      {.position = {0, 0, 9}}};
  const WaypointCurve open{points}, ring{points, true};
  EXPECT_THAT(open.PositionAt(0.125f), IsAt(0, 0, 1.21875));
  EXPECT_THAT(open.PositionAt(0.5f), IsAt(0, 0, 6));
  EXPECT_THAT(open.PositionAt(1), IsAt(0, 0, 9));
  EXPECT_THAT(ring.PositionAt(1), IsAt(0, 0, 0));
  EXPECT_EQ(ring.WaypointAt(-0.01f), 2);
  // Halfway through the first segment the velocity has gone 0.875 of the way from 1 to 3, but the
  // rotation 0.6875 of the way from 0 to 90 degrees, so the two are eased differently.
  EXPECT_FLOAT_EQ(open.VelocityAt(0.25f), 2.75f);
  EXPECT_NEAR(EulerDegrees(open.RotationAt(0.25f)).y, 61.875f, 0.01f);
  // Two thirds of the length of 9 is 6, which the curve reaches at path position 0.5. The
  // tolerance allows for measuring in 100 samples.
  EXPECT_NEAR(CurveLength(open, 100).PosAt(2 / 3.0f), 0.5f, 0.005f);
}

TEST_F(PathsTest, WeightsFitThePathToTheMove) {
  const char* const paths[] = {
      R"({"components": [{"type": "PathMirrel", "velocityBias": 2, "waypoints":
          [{}, {"position": [0, 2, 0], "weight": [0, 0, 0.5]}, {"weight": [1, 1, 1]}]}]})",
      R"({"components": [{"type": "RelativePathMirrel", "velocityBias": 2, "waypoints":
          [{"weight": [-1, -1, -1]}, {"position": [-4, 2, 0], "weight": [1, 1, 1], "scalePos": 0.5}, {"scalePos": 1}]}]})"};
  for (const char* path : paths) {
    Pass(1);
    Send(path);
    Pass(15);
    EXPECT_THAT(At(unit), IsAt(4, 2, 0));
    EXPECT_THAT(TransformOf(*unit).LossyScale(), IsAt(2, 2, 2));
  }
}

TEST_F(PathsTest, ALongStepTellsOfEveryWaypointAndAPauseEndsNothing) {
  auto* path = static_cast<PathMirrel*>(
      Send(R"({"components": [{"type": "PathMirrel", "velocityBias": 50, "waypoints": [{}, {}, {}, {}, {}]}]})"));
  std::vector<int> reached;
  const Subscription listening = path->waypointChanged.Listen([&](int index) { reached.push_back(index); });
  // RunFrames lets no time pass for the path, so it must not count as having arrived. The two
  // frames after it are long enough for the whole path, and each waypoint skipped over is still
  // told, in order.
  RunFrames(3);
  EXPECT_FALSE(arrived);
  Pass(2);
  EXPECT_THAT(reached, ElementsAre(1, 2, 3, 4));
  EXPECT_TRUE(arrived);
}

// The attaching module is listed ahead of the blending one, yet the unit must show the blended
// place, halfway at x = 4. The order of the list therefore doesn't decide.
TEST_F(PathsTest, ModulesRunByTheirOrderAndAPathWithoutAClipEnds) {
  Send(R"({"components": [{"type": "MirrelRenderAnimator", "parentToDestination": false}], "children": [{"components": [
      {"type": "MirrelRenderRoot"}, {"type": "AttachUnitRootModule"},
      {"type": "TransformBlendRootModule", "positionStartBlend": 0.75, "positionEndBlend": 0.75}]}]})");
  updates.Drain();
  EXPECT_THAT(At(unit), IsAt(4, 0, 0));
  // The reference turns empty if the unit is destroyed, so this also checks that the unit outlives
  // its path.
  const Ref<UnitView> traveller = unit;
  Pass(2);
  EXPECT_TRUE(arrived && traveller);
}

TEST_F(PathsTest, AnAuthoredArcIsStretchedOverTheMove) {
  PathAnimator* path = Send(R"({"components": [{"type": "MirrelRenderAnimator"}], "children": [
      {"name": "Marker", "components": [{"type": "MirrelStaticPath", "animationEndPoint": [0, 0, 4]}]},
      {"components": [{"type": "MirrelRenderRoot", "staticPath": "../Marker"},
                      {"type": "StretchCurveRootModule", "stretchWidth": 0}, {"type": "AttachUnitRootModule"}]}]})");
  // The authored path is 4 long and the move 8, so lengths double: 1 ahead becomes x = 2 and 1 up
  // becomes y = 2. With a stretchWidth of 0 the 1 to the side stays, and the turn towards x makes
  // it z = 1.
  TransformOf(*path->Object().FindBelow<MirrelStaticPath>()).SetLocalPosition({-1, 1, 1});
  updates.OnAnimated.Raise();
  updates.Drain();
  EXPECT_THAT(At(unit), IsAt(2, 2, 1));
}

}  // namespace
}  // namespace client::ui
