/*
 * Checks the way between pixels and the world: camera projections, rays against box colliders,
 * points on canvases and the boxes a camera sees. The fixture starts a window of 400 by 200
 * pixels, and the expected numbers follow from that size. Cameras and boxes are made by helpers,
 * and the tests then change them and ask again.
 */
#include "platform/platform_test.h"
#include "platform/scene/canvas.h"
#include "platform/scene/collider.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::FloatNear;

class PickingTest : public PlatformTest {
 protected:
  PickingTest() { Start({400, 200}); }

  Camera& CreateCamera(bool orthographic) {
    SceneObject& object = Create("Camera");
    TransformOf(object).SetPosition({1, 2, -5});
    TransformOf(object).SetRotation(Euler({10, -20, 5}));
    auto& camera = object.Add<Camera>();
    camera.orthographic = orthographic;
    // The right half of the window, so a projection that forgot the viewport's offset would be
    // noticed.
    camera.viewport = {0.5f, 0, 0.5f, 1};
    return camera;
  }
  BoxCollider& CreateBox(vec3 place, int layer) {
    SceneObject& object = Create("Box");
    object.Layer = layer;
    TransformOf(object).SetPosition(place);
    return object.Add<BoxCollider>();
  }
};

TEST_F(PickingTest, AnyPointFindsItsWayToTheScreenAndBack) {
  for (const bool orthographic : {false, true}) {
    SCOPED_TRACE(orthographic);
    const Camera& camera = CreateCamera(orthographic);
    for (const vec3 point : {vec3(0, 0, 0), vec3(2, 1, 7), vec3(-3, 4, 20)}) {
      const vec3 seen = camera.WorldToScreen(point);
      EXPECT_LT(glm::distance(camera.ScreenToWorld(seen), point), 1e-3f);
      // WorldToScreen() agrees with the matrix that is used for drawing.
      const vec4 clip = camera.ViewProjection() * vec4(point, 1);
      // The viewport spans pixels 200 to 400 across and 0 to 200 up. Its centre is (300, 100) and
      // it reaches 100 pixels each way, so this turns a pixel into the -1 to 1 of clip space.
      EXPECT_NEAR(clip.x / clip.w, (seen.x - 300) / 100, 1e-3f);
      EXPECT_NEAR(clip.y / clip.w, (seen.y - 100) / 100, 1e-3f);
      const Ray ray = camera.ScreenRay(seen);
      // The projection onto the ray gives a distance that At() can take only because the direction
      // has length one.
      const float along = glm::dot(point - ray.origin, ray.direction);
      EXPECT_LT(glm::distance(ray.At(along), point), 1e-3f);
    }
  }
  // Both cameras stand at z = -5 and look towards larger z, so whichever comes first has this
  // point behind it and gives it a negative depth.
  EXPECT_LT(Camera::All()[0]->WorldToScreen({0, 0, -50}).z, 0);
}

TEST_F(PickingTest, RaysMeetBoxesFromNearToFar) {
  BoxCollider& far = CreateBox({0, 0, 10}, 0);
  BoxCollider& near = CreateBox({0, 0, 4}, 3);
  BoxCollider& turned = CreateBox({0, 0, 7}, 0);
  TransformOf(turned).SetRotation(Euler({0, 45, 0}));
  TransformOf(turned).SetLocalScale({2, 1, 2});
  // It stands 3 to the side of the other boxes, where the ray at x = 0.25 misses it.
  CreateBox({3, 0, 4}, 0);
  const Ray ray{{0.25f, 0, 0}, {0, 0, 1}};
  const auto colliders = [](const std::vector<RayHit>& hits) {
    std::vector<BoxCollider*> found;
    for (const RayHit& hit : hits) found.push_back(hit.collider);
    return found;
  };
  EXPECT_THAT(colliders(RayCastAll(ray)), ElementsAre(&near, &turned, &far));
  // The limit counts to the surface, not the centre: turned is met at about 5.84, far only at 9.5.
  EXPECT_THAT(colliders(RayCastAll(ray, 7)), ElementsAre(&near, &turned));
  EXPECT_THAT(colliders(RayCastAll(ray, Endless, ~(1u << 3))), ElementsAre(&turned, &far));
  near.SetEnabled(false);
  const RayHit hit = RayCastAll(ray).at(0);
  EXPECT_EQ(hit.collider, &turned);
  // Scaled to 2 by 2 and turned by 45 degrees, the box points an edge at the ray, sqrt(2) before
  // its centre at 7. At x = 0.25 the slanted face lies 0.25 further back: 7 - 1.414 + 0.25 =
  // 5.836.
  EXPECT_NEAR(hit.distance, 7 - std::sqrt(2.0f) + 0.25f, 1e-3f);
  EXPECT_NEAR(hit.normal.x, std::sqrt(0.5f), 1e-3f);
  EXPECT_NEAR(hit.normal.z, -std::sqrt(0.5f), 1e-3f);
  turned.Object().SetActive(false);
  EXPECT_THAT(colliders(RayCastAll(ray)), ElementsAre(&far));
  EXPECT_TRUE(RayCastAll({{0, 0, 0}, {0, 0, -1}}).empty());
}

TEST_F(PickingTest, PointsOfTheScreenFallOnCanvasesWhereverTheyStand) {
  SceneObject& object = Create("Canvas");
  auto& canvas = object.Add<Canvas>();
  canvas.designSize = {800, 400};
  SceneObject& panel = object.CreateChild("Panel");
  // At half scale, 100 to 300 across and 100 to 200 up become pixels 50 to 150 and 50 to 100. So x
  // = 60 is inside, while 40 and 151 are just outside.
  RectOf(panel).Place({0, 0}, {0, 0}, {100, 100}, {200, 100});
  RunFrame();
  EXPECT_FLOAT_EQ(canvas.Scale(), 0.5f);
  EXPECT_TRUE(ContainsScreenPoint(panel, {60, 60}));
  EXPECT_FALSE(ContainsScreenPoint(panel, {40, 60}));
  EXPECT_FALSE(ContainsScreenPoint(panel, {151, 60}));

  // In front of a camera, the canvas covers the same part of the view.
  Camera& camera = CreateCamera(false);
  // The helper's half viewport would move the panel to other pixels.
  camera.viewport = {0, 0, 1, 1};
  canvas.mode = CanvasMode::Camera;
  canvas.camera = &camera;
  RunFrame();
  // Pixel 60 is 10 past the panel's corner at 50, which makes 20 units at scale 0.5.
  const vec2 local = *ScreenToLocal(panel, {60, 60});
  EXPECT_NEAR(local.x, 20, 0.1f);
  EXPECT_NEAR(local.y, 20, 0.1f);
  EXPECT_EQ(canvas.EventCamera(), &camera);
  EXPECT_NEAR(camera.WorldToScreen(RectOf(panel).WorldCorners()[2]).x, 150, 0.1f);

  // With CanvasFit::Height, the canvas keeps the height of its design in a window of another shape.
  canvas.mode = CanvasMode::Screen;
  canvas.fit = CanvasFit::Height;
  app->MainWindow().Resize({1000, 200}, false);
  RunFrame();
  EXPECT_FLOAT_EQ(canvas.Scale(), 0.5f);
  // The height gives the scale, 200 / 400 = 0.5, and the width follows from it: 1000 / 0.5 = 2000.
  EXPECT_EQ(RectOf(object).Size(), vec2(2000, 400));
}

TEST_F(PickingTest, ACameraKnowsWhichBoxesItSees) {
  for (const bool orthographic : {false, true}) {
    const Camera& camera = CreateCamera(orthographic);
    const auto sees = [&](vec3 place, float extent) {
      return camera.Sees({camera.ViewportToWorld(place), vec3(extent)});
    };
    EXPECT_TRUE(sees({0.5f, 0.5f, 10}, 0.1f));
    EXPECT_TRUE(sees({0.5f, 0.5f, 10}, 5000)) << "none of its corners is in view";
    // Each centre lies just outside one of the six sides of the view. A small box there is unseen,
    // while one with an extent of 3 reaches back in.
    for (const vec3 beyond : {vec3(-0.1f, 0.5f, 10), vec3(1.1f, 0.5f, 10), vec3(0.5f, -0.1f, 10), vec3(0.5f, 1.1f, 10),
                              vec3(0.5f, 0.5f, -1), vec3(0.5f, 0.5f, 1002)}) {
      EXPECT_FALSE(sees(beyond, 0.1f)) << orthographic << JSON::ToJSON(beyond);
      EXPECT_TRUE(sees(beyond, 3)) << orthographic << JSON::ToJSON(beyond);
    }
  }

  BoxCollider& box = CreateBox({1, 0, 0}, 0);
  box.center = {0, 0, 1};
  box.size = {2, 4, 6};
  TransformOf(box).SetRotation(Euler({0, 90, 0}));
  // The turn takes z to x, so the centre moves from (1, 0, 0) by 1 along x, and the half sizes (1,
  // 2, 3) become (3, 2, 1).
  EXPECT_TRUE(NearlyEqual(box.WorldBounds().center, vec3(2, 0, 0)));
  EXPECT_TRUE(NearlyEqual(box.WorldBounds().extents, vec3(3, 2, 1)));
  EXPECT_FALSE(NearlyEqual(box.WorldBounds().extents, vec3(3, 2, 1.001f)));
}

}  // namespace
}  // namespace platform
