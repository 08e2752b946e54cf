/*
 * Checks the arithmetic of transforms: the order of rotations, positions under moving parents,
 * changes of parent, anchored rectangles and version numbers. The fixture needs no platform, just
 * a loop with a simulated clock and a parent with one child. Most expected values can be worked
 * out by hand from the few numbers in the test.
 */
#include "platform/scene/transform.h"

#include <gtest/gtest.h>

#include "platform/scene/rect_transform.h"
#include "runtime/loop.h"
#include "runtime/scene.h"

namespace platform {
namespace {

void expectNear(vec3 actual, vec3 expected, float tolerance = 1e-3f) {
  EXPECT_LT(glm::distance(actual, expected), tolerance)
      << actual.x << " " << actual.y << " " << actual.z << " instead of " << expected.x << " " << expected.y << " "
      << expected.z;
}

class TransformTest : public testing::Test {
 protected:
  Loop loop{Clock::Kind::Simulated};
  SceneObject& parent = loop.AllScenes().Active().Create("Parent");
  SceneObject& child = parent.CreateChild("Child");
};

TEST_F(TransformTest, RotationsTurnAboutZThenXThenY) {
  expectNear(Euler({0, 90, 0}) * vec3(0, 0, 1), {1, 0, 0});
  expectNear(Euler({90, 0, 0}) * vec3(0, 0, 1), {0, -1, 0});
  // Tells the order apart: the turn about X takes y to z, then the one about Y takes z to x. The
  // other way round, y would end at z.
  expectNear(Euler({90, 90, 0}) * vec3(0, 1, 0), {1, 0, 0});
  // At 90 and 270 degrees about X, the turns about Y and Z share an axis and many angles mean one
  // rotation. So the turned axes are compared, not the angles.
  for (vec3 angles : {vec3(10, 20, 30), vec3(300, 200, 100), vec3(90, 40, 0), vec3(270, 40, 0)}) {
    const quat rotation = Euler(angles);
    const quat again = Euler(EulerDegrees(rotation));
    for (vec3 axis : {vec3(1, 0, 0), vec3(0, 1, 0), vec3(0, 0, 1)}) expectNear(again * axis, rotation * axis, 2e-3f);
  }
  // Straight down is parallel to the usual up direction, which leaves the roll undetermined, but
  // the view direction must still be right.
  expectNear(LookRotation({0, -1, 0}) * vec3(0, 0, 1), {0, -1, 0});
  expectNear(LookRotation({1, 0, 1}) * vec3(0, 1, 0), {0, 1, 0});
}

TEST_F(TransformTest, TheWorldFollowsEveryChangeAbove) {
  TransformOf(child).SetLocalPosition({1, 0, 0});
  TransformOf(parent).SetPosition({0, 5, 0});
  expectNear(TransformOf(child).Position(), {1, 5, 0});
  TransformOf(parent).SetLocalScale({2, 2, 2});
  TransformOf(parent).SetRotation(Euler({0, 0, 90}));
  // The child's (1, 0, 0) is scaled to (2, 0, 0), turned to (0, 2, 0) and moved up by 5. The next
  // line goes back the same way from (0, 9, 0).
  expectNear(TransformOf(child).Position(), {0, 7, 0});
  expectNear(TransformOf(child).PointToLocal({0, 9, 0}), {1, 0, 0});

  SceneObject& other = loop.AllScenes().Active().Create("Other");
  TransformOf(other).SetPosition({10, 0, 0});
  child.SetParent(&other);
  // SetParent() keeps the local position, so the child jumps to 10 + 1.
  expectNear(TransformOf(child).Position(), {11, 0, 0});
}

TEST_F(TransformTest, AnObjectCanKeepItsPlaceUnderAnotherParent) {
  TransformOf(parent).SetLocalScale({2, 2, 2});
  TransformOf(parent).SetRotation(Euler({0, 90, 0}));
  TransformOf(parent).SetPosition({3, 0, 0});
  Transform& transform = TransformOf(child);
  transform.SetPosition({7, 8, 9});
  transform.SetRotation(Euler({10, 20, 30}));
  const quat rotation = transform.Rotation();
  const vec3 scale = transform.LossyScale();
  // Here the place in the world is kept and the local values change instead. Without the parent's
  // scale of 2 the child needs 2 itself, and back under the parent it returns to 1.
  SetParentInPlace(child, nullptr);
  expectNear(transform.Position(), {7, 8, 9});
  expectNear(transform.LossyScale(), scale);
  SetParentInPlace(child, &parent);
  expectNear(transform.Position(), {7, 8, 9});
  expectNear(transform.Rotation() * vec3(1, 2, 3), rotation * vec3(1, 2, 3));
  expectNear(transform.LocalScale(), {1, 1, 1});
}

TEST_F(TransformTest, AnchorsHoldARectangleInItsParents) {
  RectOf(parent).SetSize({200, 100});
  RectTransform& rect = RectOf(child);
  struct Case {
    const char* what;
    void (*place)(RectTransform&);
    Rect area;      // around the pivot
    vec2 position;  // of the pivot, from the parent's
  };
  // The parent reaches from (-100, -50) to (100, 50). The fill leaves x from -90 to 80 and y from
  // -10 to 20, hence 170 by 30 around (-5, 5). The cases share one rectangle and run in order:
  // "given a size" keeps the stretched anchors of the case before and still has to come out 30
  // wide.
  const Case cases[] = {
      {"fills",
       [](RectTransform& rect) { rect.Fill({.left = 10, .right = 20, .top = 30, .bottom = 40}); },
       {-85, -15, 170, 30},
       {-5, 5}},
      {"in a corner",
       [](RectTransform& rect) { rect.Place({1, 1}, {1, 1}, {-5, -6}, {40, 20}); },
       {-40, -20, 40, 20},
       {95, 44}},
      {"half as wide",
       [](RectTransform& rect) {
         rect.Place({0, 0}, {0, 0}, {0, 0}, {0, 50});
         rect.SetAnchors({0, 0}, {0.5f, 0});
       },
       {0, 0, 100, 50},
       {-100, -50}},
      {"given a size", [](RectTransform& rect) { rect.SetSize({30, 60}); }, {0, 0, 30, 60}, {-100, -50}},
      {"moved as an object",
       [](RectTransform& rect) { rect.Place({0, 0}, {0.5f, 0.5f}, {0, 0}, {10, 10}); },
       {-5, -5, 10, 10},
       {-100, -50}},
  };
  for (const Case& test : cases) {
    SCOPED_TRACE(test.what);
    test.place(rect);
    EXPECT_EQ(rect.Area(), test.area);
    expectNear(TransformOf(child).LocalPosition(), vec3(test.position, 0));
  }

  // The anchor is still the parent's lower left corner at (-100, -50), so a local position of zero
  // is (100, 50) from it. When the parent grows to 400, that corner moves to -200 and takes the
  // child along to -100.
  TransformOf(child).SetLocalPosition({0, 0, 3});
  expectNear(vec3(rect.AnchoredPosition(), 0), {100, 50, 0});
  RectOf(parent).SetSize({400, 100});
  expectNear(TransformOf(child).LocalPosition(), {-100, 0, 3});
  expectNear(rect.WorldCorners()[2], {-95, 5, 3});
}

TEST_F(TransformTest, ItsVersionTellsWhetherAnythingMoved) {
  const auto version = TransformOf(child).Version();
  // Sets the value it already has, which must not count as a change. Moving the parent does count
  // for the child.
  TransformOf(child).SetLocalPosition({0, 0, 0});
  EXPECT_EQ(TransformOf(child).Version(), version);
  TransformOf(parent).SetLocalPosition({0, 0, 1});
  EXPECT_NE(TransformOf(child).Version(), version);
}

}  // namespace
}  // namespace platform
