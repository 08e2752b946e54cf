/*
 * Tests what moves along a path or is built on one: an animator, a follower, a joint for a body, a
 * row of copies, and the meshes of a road and a tube. Path() supplies either a straight line or a
 * closed square with known corners, so the expected numbers can be worked out by hand. Each test
 * attaches a component to such a path, lets time pass or calls Generate(), and then reads
 * positions, events or vertices.
 */
#include <algorithm>

#include "client/ui/views/views_test.h"
#include "framework/ui/paths/distribute_on_path.h"
#include "framework/ui/paths/path_follower.h"
#include "framework/ui/paths/path_joint.h"
#include "framework/ui/paths/path_mesh.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"

namespace framework::ui {
namespace {

using testing::ElementsAre;

struct PathsTest : client::ui::ViewsTest {
  PathsTest() { RegisterFrameworkUi(); }

  // Straight along x for 8 units; or a square of 8 by 8 that closes. Each segment is slow at its ends.
  PathMirrel& Path(bool loop = false) {
    auto& path = Create("Path").Add<PathMirrel>();
    const vec3 corners[] = {{0, 0, 0}, {8, 0, 0}, {8, 0, 8}, {0, 0, 8}};
    // The tangents are zero, so the distance within a segment is 8 * (3t² - 2t³). A quarter of the
    // way in t gives 1.25 units, the half gives 4 and three quarters give 6.75.
    for (int i = 0; i < (loop ? 4 : 2); ++i)
      path.waypoints.push_back(
          {.position = corners[i], .inTangent = vec3(0), .outTangent = vec3(0), .rotation = LookRotation({1, 0, 0})});
    path.loop = loop;
    return path;
  }
  static float X(Component& component) { return TransformOf(component).Position().x; }
};

TEST_F(PathsTest, AnAnimatorPlaysItsObjectToTheEndAndRoundALoop) {
  auto& open = Create("Open").Add<PathMirrelAnimator>();
  open.pathMirrel = &Path();
  auto& round = Create("Round").Add<PathMirrelAnimator>();
  round.pathMirrel = &Path(true);
  round.updateMode = PathUpdateMode::OnFixedUpdate;
  std::vector<int> passed;
  const Subscription listening = round.waypointChanged.Listen([&](int waypoint) { passed.push_back(waypoint); });
  Pass(32);
  EXPECT_NEAR(X(open), 4, 0.5f);
  Pass(64);
  EXPECT_EQ(X(open), 8);
  // Pass(32) took the open path to its middle, so a whole run takes 64 and the 96 so far make one
  // and a half rounds. That is close to 0.5, the corner with index 2, which is not yet in the list
  // below.
  EXPECT_NEAR(round.currentPos, 0.5f, 0.03f);
  EXPECT_THAT(passed, ElementsAre(0, 1, 2, 3, 0, 1));
  open.Stop();
  EXPECT_EQ(X(open), 0);
  open.Play();
  open.velocityBias = 0;  // as in a frame without game time
  // A frame without progress must not end the playing, so the object still reaches the middle
  // afterwards.
  RunFrame();
  open.velocityBias = 1;
  Pass(32);
  EXPECT_NEAR(X(open), 4, 0.5f);
}

TEST_F(PathsTest, AFollowerStaysNearItsTargetAndTakesTheShortWay) {
  PathMirrel& rail = Path(true);
  auto& follower = rail.Object().Add<PathMirrelFollower>();
  follower.target = &Create("Target");
  TransformOf(*follower.target).SetPosition({1.25f, 0, -5});  // nearest at 1/16, on the other side of the seam
  RunFrame();
  // Set after a first frame, so that nothing which happens in that frame can replace it.
  follower.SetCurrentPos(0.95f);
  RunFrame();
  // The target lies at 1.0625 when counted across the seam, 0.1125 ahead. One frame covers a tenth
  // of that and gives 0.961, whereas the long way round would lead down to about 0.86.
  EXPECT_NEAR(follower.CurrentPos(), 0.961f, 0.001f);
  follower.lerpPosition = false;
  RunFrame();
  EXPECT_NEAR(follower.CurrentPos(), 0.0625f, 0.001f);
  TransformOf(*follower.target).SetPosition({7, 0, 9});
  follower.waypointsOnly = true;
  RunFrame();
  // Waypoint 2 at (8, 0, 8) is nearest, and 2 of 4 segments make 0.5. Without waypointsOnly the
  // follower would go a little further, to x = 7 on the next side.
  EXPECT_NEAR(follower.CurrentPos(), 0.5f, 0.001f);
}

TEST_F(PathsTest, AFollowerFindsAndTellsOfTheWaypointsThatItComesTo) {
  PathMirrel& rail = Path(true);
  rail.presampledPath = true;
  // There are now five waypoints, and the segment between the first two has no length. The corner
  // at (0, 0, 8) moves from index 3 to 4, which is why the test expects 4.
  rail.waypoints.insert(rail.waypoints.begin(), rail.waypoints.front());  // two in one place
  auto& follower = rail.Object().Add<PathMirrelFollower>();
  follower.target = &Create("Target");
  follower.waypointsOnly = true;
  follower.lerpPosition = false;
  std::vector<int> reached;
  const Subscription listening = rail.waypointChanged.Listen([&](int waypoint) { reached.push_back(waypoint); });
  for (const vec3 place : {vec3(8, 0, 8), vec3(0, 0, 8)}) {
    TransformOf(*follower.target).SetPosition(place);
    RunFrame();
    EXPECT_LT(glm::distance(follower.PointOfView(), place), 0.2f);
  }
  EXPECT_THAT(reached, testing::Contains(4));
}

TEST_F(PathsTest, AJointLetsItsBodyOnlySlide) {
  auto& body = Create("Bead").Add<Body>();
  auto& joint = body.Object().Add<PathMirrelJoint>();
  joint.connectedPath = &Path();
  body.velocity = {1, 5, 0};
  Pass(32);
  EXPECT_NEAR(X(body), 1, 0.1f);
  // The path runs along x, so the upward speed of 5 has to be taken away completely, while the
  // speed of 1 along x carries on.
  EXPECT_EQ(TransformOf(body).Position().y, 0);
  joint.motor = true;
  Pass(16);
  EXPECT_NEAR(body.velocity.x, 6, 0.5f);
}

TEST_F(PathsTest, CopiesStandInARowAndAreKept) {
  auto& row = Create("Row").Add<DistributeOnPath>();
  row.path = &Path();
  row.target = TemplateOf(R"({"name": "Post"})");
  const auto places = [&] {
    std::vector<float> found;
    for (const auto& post : row.Object().Children()) found.push_back(TransformOf(*post).Position().x);
    return found;
  };
  row.count = 4;
  row.Generate();
  // The copies stand at i / count along the path, so four of them are at 0, 0.25, 0.5 and 0.75.
  // The end stays free.
  EXPECT_THAT(places(), ElementsAre(0, 1.25f, 4, 6.75f));
  SceneObject* const first = row.Object().Children()[0].get();
  row.count = 2;
  row.Generate();
  EXPECT_THAT(places(), ElementsAre(0, 4));
  // Generate() must reuse the objects that it has already made, not replace them with new ones.
  EXPECT_EQ(row.Object().Children()[0].get(), first);
}

TEST_F(PathsTest, ARoadAndATubeFollowThePath) {
  auto& road = Create("Road").Add<PathMirrelRoad>();
  road.path = &Path();
  road.closeFront = road.closeBack = true;
  road.Generate();
  const Mesh& strip = road.Object().Find<MeshView>()->Shown();
  EXPECT_EQ(strip.vertices.size(), 218);
  EXPECT_EQ(strip.normals.size(), 218);
  std::vector<std::size_t> triangles;
  for (const auto& part : strip.parts) triangles.push_back(part.size() / 3);
  EXPECT_THAT(triangles, ElementsAre(200, 80, 4));
  // Given a whole container, minmax returns copies of the two elements, so the names below hold
  // vertices and not iterators.
  const auto [left, right] = std::ranges::minmax(strip.vertices, {}, &vec3::x);
  const auto [lowest, highest] = std::ranges::minmax(strip.vertices, {}, &vec3::y);
  EXPECT_FLOAT_EQ(right.x - left.x, 8);
  EXPECT_FLOAT_EQ(highest.y - lowest.y, 0.3f);

  auto& tube = Create("Tube").Add<PathMirrelTorus>();
  tube.path = road.path;
  tube.sections = 4;
  tube.pieces = 1;  // three at least
  tube.closeFront = true;
  tube.Generate();
  const Mesh& pipe = tube.Object().Find<MeshView>()->Shown();
  // Three pieces have four rings of five vertices, because the first of the four around is
  // repeated to close the ring. The closed front adds four triangles with three vertices of their
  // own each.
  EXPECT_EQ(pipe.vertices.size(), 4 * 5 + 3 * 4);
  EXPECT_EQ(pipe.parts[1].size() / 3, 4);
}

}  // namespace
}  // namespace framework::ui
