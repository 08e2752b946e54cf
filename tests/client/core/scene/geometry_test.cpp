/*
 * Checks the arithmetic of places, rectangles and rays in a scene of a few boxes and cameras. The
 * fixture puts its boxes on the z axis, which the cameras look along, so the point {960, 540} in
 * the middle of the 1920 x 1080 screen meets them in the order of their z. From there the tests go
 * on to picking, where cameras are asked from the highest depth down and a component beside a
 * camera or a collider may answer instead. The last ones measure boxes in pixels, which works out
 * by hand because the cameras are orthographic.
 */
#include "client/core/scene/directions.h"
#include "client/core/scene/gizmos.h"
#include "client/core/scene/picking.h"
#include "client/core/scene/scene_objects.h"
#include "client/core/screen/anchoring.h"
#include "client/core/screen/resolution.h"
#include "client/core/services_test.h"
#include "platform/drawing/painter.h"
#include "platform/scene/camera.h"
#include "platform/scene/transform.h"

namespace client::core {
namespace {

class SceneGeometryTest : public ServicesTest {
 protected:
  // At the origin, with 108 pixels to a unit.
  Camera& AddCamera(float depth = 0, std::uint32_t layers = AllLayers) {
    Camera& camera = Create("Camera").Add<Camera>();
    // Without perspective, the size of a box on the screen doesn't depend on its distance, so the
    // expected pixels follow from 108 to a unit alone.
    camera.orthographic = true;
    camera.depth = depth;
    camera.cullingMask = layers;
    return camera;
  }
  // The box stands straight ahead of a camera from AddCamera(). Its z decides which box a ray
  // meets first, and its layer which cameras see it.
  BoxCollider& AddBox(std::string name, float z, int layer) {
    SceneObject& object = Create(std::move(name));
    object.Layer = layer;
    TransformOf(object).SetPosition({0, 0, z});
    return object.Add<BoxCollider>();
  }
};

TEST_F(SceneGeometryTest, APlaceIsTheSameInTheWorldAndBelowAParent) {
  SceneObject& parent = Create("Parent");
  SceneObject& child = parent.CreateChild("Child");
  // The expected global place follows from this parent: (1, 0, 0) doubled and turned by 90 degrees
  // is (0, 2, 0), and with (1, 2, 3) added it is (1, 4, 3). The scale is 2 * 0.5 = 1 and the angle
  // 90 + 30 = 120.
  LocalTransform{{1, 2, 3}, vec3(2), Euler({0, 0, 90})}.ApplyToTransform(parent);
  const LocalTransform local{{1, 0, 0}, vec3(0.5f), Euler({0, 0, 30})};
  const GlobalTransform global{{1, 4, 3}, vec3(1), Euler({0, 0, 120})};

  EXPECT_EQ(local.ToGlobal(&parent), global);
  EXPECT_EQ(local.ToGlobal(GlobalTransform::Of(parent)), global);
  EXPECT_EQ(global.ToLocal(&parent), local);
  global.ApplyToTransform(child);
  EXPECT_EQ(LocalTransform::Of(child), local);
  EXPECT_TRUE(NearlyEqual(global.InverseTransformPoint(TransformOf(child).PointToWorld({1, 1, 0})), {1, 1, 0}));
  // A factor beyond 1 stops at the target instead of overshooting it.
  EXPECT_EQ(LocalTransform::Lerp({}, local, 2), local);

  // A parent that is flat in z can't be undone by division. The child gets 1 / 2 = 0.5 in x and y,
  // and 1 in z, where 1 / 0 would have no finite result.
  TransformOf(parent).SetLocalScale({2, 2, 0});
  global.ApplyToTransform(child);
  EXPECT_EQ(TransformOf(child).LocalScale(), vec3(0.5f, 0.5f, 1));
}

TEST_F(SceneGeometryTest, WhatIsMissingOfAPathIsCreatedOnce) {
  SceneObject& tools = Create("Tools");
  auto& camera = FindOrCreateComponentObject<Camera>("/Tools/View/Camera");
  EXPECT_EQ(ToPath(camera.Object()), ".Tools.View.Camera");
  EXPECT_TRUE(camera.Object().IsBelow(tools));
  EXPECT_EQ(&FindOrCreateComponentObject<Camera>("/Tools/View/Camera"), &camera);
  // A bare name finds an object at any depth, here the one below View. A path that starts with a
  // slash is followed from the top, so "/Others/Tools" doesn't settle for the Tools that exists
  // and makes another.
  EXPECT_EQ(&FindOrCreateObject("Camera"), &camera.Object());
  EXPECT_EQ(ToPath(FindOrCreateObject("/Others/Tools")), ".Others.Tools");
}

TEST_F(SceneGeometryTest, DirectionsPlaceAndTurnThings) {
  using enum Direction;
  // The box reaches from 0 to 2 in x and from -1 to 1 in y. Positive puts its lower side at the
  // anchor, which takes a shift of 0 in x. Negative puts its upper side there: -1 in y, or -2 in
  // x. Fixed and directions left out give 0.
  const Bounds box{{1, 0, 0}, vec3(1)};
  EXPECT_EQ(LocalPositionRelativeToAnchor(box, {Positive, Negative, Fixed}), vec3(0, -1, 0));
  EXPECT_EQ(LocalPositionRelativeToAnchor(box, {Negative}), vec3(-2, 0, 0));

  SceneObject& arrow = Create("Arrow");
  for (const vec3 way : {vec3(1, 0, 0), vec3(-1, 1, 0), vec3(0, -1, 0), vec3(0, 1, 0)}) {
    FaceAlongPlane(arrow, way * 3.0f);
    EXPECT_TRUE(NearlyEqual(TransformOf(arrow).Up(), glm::normalize(way))) << way.x << ' ' << way.y;
  }
  // A zero vector has no direction and can't be normalized. The last turn left the arrow upright,
  // and it has to stay so.
  FaceAlongPlane(arrow, vec3(0));
  EXPECT_TRUE(NearlyEqual(TransformOf(arrow).Up(), {0, 1, 0}));
}

TEST_F(SceneGeometryTest, GizmosAreLinesThroughTheCamerasThatSeeThem) {
  AddCamera(0, 0b01);
  const SceneObject& seen = AddBox("seen", 3, 0).Object();
  const SceneObject& unseen = AddBox("unseen", 3, 1).Object();
  // Counts lines by their indices: a line is a quad of two triangles, so 6 indices. at(0) throws
  // if there is no shape, so Paint() has to add one even when no camera sees the object and the
  // count is 0.
  const auto linesOf = [&](auto&& draw) {
    GizmosUtil gizmos(Create("Canvas"));
    draw(gizmos);
    Painter painter;
    gizmos.Paint(painter);
    return std::get<Painter::Triangles>(painter.shapes.at(0)).indices.size() / 6;
  };
  EXPECT_EQ(linesOf([&](GizmosUtil& gizmos) { gizmos.DrawWireCube(seen, {{}, vec3(1)}, {}); }), 12);
  EXPECT_EQ(linesOf([&](GizmosUtil& gizmos) { gizmos.DrawWireCube(unseen, {{}, vec3(1)}, {}); }), 0);
  EXPECT_EQ(linesOf([&](GizmosUtil& gizmos) { gizmos.DrawWireCircle({0, 0, 5}, {0, 0, 1}, 1, 2); }), 3);
  EXPECT_EQ(linesOf([&](GizmosUtil& gizmos) { gizmos.DrawPlane({{0, 0, -1}, {0, 0, 5}}, 1); }), 5);
}

TEST(ApproximatelyTest, TheToleranceIsRelative) {
  EXPECT_TRUE(Approximately(1.f, 1.0000005f));
  EXPECT_TRUE(Approximately(0.f, 0.f));
  // The tolerance shrinks with the values. Beside 1, a difference of 0.0000005 passes and 0.000002
  // doesn't, while beside 0 even 0.000001 is too much.
  EXPECT_FALSE(Approximately(1.f, 1.000002f));
  EXPECT_FALSE(Approximately(0.f, 0.000001f));
}

TEST(ScreenRectTest, EdgesCountAndMayBeSwapped) {
  // A width of -4 spans x from 10 back to 6, so (6, 16) is a corner of this rectangle, and corners
  // belong to it.
  EXPECT_TRUE((ScreenRect{10, 10, -4, 6}.Contains({6, 16})));
  const ScreenRect square{0, 0, 10, 10};
  // Rectangles that touch in a point share an empty rectangle at that point. Those with a gap
  // between them, as from 10 to 10.5, give the default one.
  EXPECT_EQ(square.Intersection({10, 10, 5, 5}), (ScreenRect{10, 10, 0, 0}));
  EXPECT_EQ(square.Intersection({10.5f, 0, 1, 1}), ScreenRect());
  // The default rectangle counts as the origin, which is why the result starts at 0. One without
  // width adds nothing, or else the result would reach 9 instead of 5 + 2 = 7.
  ScreenRect growing;
  growing.Encapsulate({9, 9, 0, 2});
  growing.Encapsulate({5, 5, 2, 2});
  EXPECT_EQ(growing, (ScreenRect{0, 0, 7, 7}));
}

TEST_F(SceneGeometryTest, PickingGoesFromTheTopCameraDown) {
  AddCamera(0, 0b101);
  Camera& upper = AddCamera(5, 0b010);
  AddBox("far", 9, 0);
  AddBox("near", 3, 0);
  AddBox("never", 2, RayUtil::UnpickedLayer);
  BoxCollider& top = AddBox("top", 20, 1);
  const vec2 centre{960, 540};
  // Returns the names of the boxes hit, first to last, and checks on the way that the query for a
  // single hit agrees with the first of them. There has to be at least one hit.
  const auto picked = [&](bool offCamera) {
    std::vector<std::string> names;
    for (const auto& each : RayUtil::RacastQueryInAllCameras(centre, offCamera))
      names.push_back(each.hit.collider->Name());
    EXPECT_EQ(RayUtil::GetSingleHitInAllCameras(centre, offCamera)->hit.collider->Name(), names.front());
    return names;
  };
  // "top" is the farthest box but comes first, since the depth of the camera counts before the
  // distance. "never" is the nearest and is left out because of its layer.
  EXPECT_THAT(picked(false), ElementsAre("top", "near", "far"));

  // The upper camera now has the left half, which ends at x = 960, and the point there is outside.
  // With offCamera its ray still goes out, 480 / 108 = 4.4 units beside the axis, so the box has
  // to grow to be met.
  upper.viewport = {0, 0, 0.5f, 1};
  top.size = vec3(10);
  EXPECT_THAT(picked(false), ElementsAre("near", "far"));
  EXPECT_THAT(picked(true), ElementsAre("top", "near", "far"));
  top.SetEnabled(false);
  EXPECT_THAT(picked(true), ElementsAre("near", "far"));
}

// GetHits() returns its box, whatever the point.
struct OneHit final : Component, IOverrideMouseManager {
  std::vector<RayHit> GetHits(vec2) override { return {{.collider = box}}; }
  std::optional<CameraRaycastHit> GetBestHit(vec2) override { return std::nullopt; }
  BoxCollider* box = nullptr;
};

TEST_F(SceneGeometryTest, AnotherMayAnswerForACamera) {
  Camera& upper = AddCamera(2);
  Camera& lower = AddCamera(1);
  BoxCollider& seen = AddBox("Seen", 1, 0);
  BoxCollider& elsewhere = AddBox("Elsewhere", -500, 0);
  // No ray from the cameras at z = 0 would meet a box at z = -500. Finding it first proves that
  // the component answers in place of the upper camera's own ray.
  upper.Object().Add<OneHit>().box = &elsewhere;
  const auto hits = RayUtil::RacastQueryInAllCameras({960, 540}, false);
  ASSERT_EQ(hits.size(), 2u);
  EXPECT_EQ(hits[0].hit.collider, &elsewhere);
  EXPECT_EQ(hits[1].hit.collider, &seen);
  // Asks GetBestHit(), which has no answer here, though GetHits() has one. The search then has to
  // go on to the lower camera.
  const auto best = RayUtil::GetSingleHitInAllCameras({960, 540}, false);
  ASSERT_TRUE(best);
  EXPECT_EQ(best->camera, &lower) << "one that finds nothing hides nothing";
}

// A window to what stands 500 to the right of it.
struct Outlook final : Component, IMousethroughArea {
  std::vector<CameraRaycastHit> GetMousethroughHits(const RayHit& hit) override {
    std::vector<CameraRaycastHit> behind;
    // Starts 100 units before the pane and looks forward, so that things a little nearer than the
    // pane are met too. The hits carry the other camera, the one that really shows them.
    for (const RayHit& each : RayCastAll({hit.point + vec3(500, 0, -100), {0, 0, 1}})) behind.push_back({camera, each});
    return behind;
  }
  std::optional<CameraRaycastHit> GetBestHit(const RayHit& hit) override {
    const auto behind = GetMousethroughHits(hit);
    return behind.empty() ? std::nullopt : std::optional(behind.front());
  }
  // The way back: a point on the screen becomes a place before the other camera, and is then moved
  // by 500 to where the window shows it.
  vec3 MousethroughScreenToGlobalPoint(vec2 point) override {
    return camera->ScreenToWorld({point, 5}) - vec3(500, 0, 0);
  }
  Camera* camera = nullptr;
};
struct OutlookCamera final : Component, IMousethroughCamera {
  SceneObject* VirtualParent() override { return window; }
  SceneObject* window = nullptr;
};

TEST_F(SceneGeometryTest, AWindowIsPointedThrough) {
  Camera& camera = AddCamera();
  Camera& other = AddCamera(-1);
  TransformOf(other).SetPosition(TransformOf(camera).Position() + vec3(500, 0, 0));
  BoxCollider& pane = AddBox("Pane", 5, 0);
  BoxCollider& seen = AddBox("Seen", 5, 0);
  // This parent makes the chain below: from the box to the camera that it hangs on, and from there
  // by VirtualParent() to the pane.
  seen.Object().SetParent(&other.Object());
  TransformOf(seen).SetPosition({500, 0, 5});
  pane.Object().Add<Outlook>().camera = &other;
  other.Object().Add<OutlookCamera>().window = &pane.Object();

  const auto best = RayUtil::GetSingleHitInAllCameras({960, 540}, false);
  ASSERT_TRUE(best);
  EXPECT_EQ(best->hit.collider, &seen);
  const auto hits = RayUtil::RacastQueryInAllCameras({960, 540}, false);
  ASSERT_GE(hits.size(), 2u);
  EXPECT_EQ(hits[0].hit.collider, &seen);
  EXPECT_EQ(hits[1].hit.collider, &pane);
  const auto chain = RayUtil::GetVisualHierarchy(&seen.Object());
  EXPECT_THAT(chain, ElementsAre(&seen.Object(), &other.Object(), &pane.Object()));
  // The box stands 500 units aside, yet it is measured where the viewer sees it: in the camera
  // that looks at the pane, around the middle of the screen.
  const VisibleScreenRect shown = RayUtil::GetLargestVisibleScreenRect(seen.Object(), {vec3(0), vec3(0.5f)});
  EXPECT_EQ(shown.camera, &camera);
  EXPECT_NEAR(shown.rect.Center().x, 960, 1);
}

TEST_F(SceneGeometryTest, ABoxIsMeasuredInTheCameraThatShowsMostOfIt) {
  Camera& close = AddCamera();
  // Twice the size halves the scale to 54 pixels to a unit. A box of 2 units is 108 pixels wide
  // here and 216 in the other camera, which therefore wins.
  AddCamera().orthographicSize = 10;
  const SceneObject& object = AddBox("box", 5, 0).Object();
  const VisibleScreenRect seen = RayUtil::GetLargestVisibleScreenRect(object, {vec3(0), vec3(1)});
  EXPECT_EQ(seen.camera, &close);
  EXPECT_NEAR(seen.rect.Width, 216, 0.01);
  // From its place at z = 5, this box reaches back to z = -1, behind both cameras, and then no
  // camera is given.
  EXPECT_EQ(RayUtil::GetLargestVisibleScreenRect(object, {vec3(0), vec3(6)}).camera, nullptr);
}

TEST_F(SceneGeometryTest, ABoxIsPutBesideARectangleAndKeptWithinTheBorders) {
  using RectAlignmentAnchor::Anchor;
  Camera& camera = AddCamera();
  auto& borders = camera.Object().Add<ComponentScreenBorders>();
  RunFrame();
  // A tenth of the screen is left free at each side: 192 of 1920 and 108 of 1080.
  EXPECT_EQ(borders.Rect(), (ScreenRect{192, 108, 1536, 864}));
  // Half the width of 20 is added to the left border: 192 + 10 = 202. The height of 900 doesn't
  // fit into 864, so the box is centred: 108 + 432 = 540.
  EXPECT_EQ(CameraUtil::PositionWithinScreenRect(borders.Rect(), {20, 900}, {0, 0}), vec2(202, 540));

  // The box is 108 pixels wide, and the gap is 36 pixels, given in inches. Above the rectangle,
  // with right edges aligned: x = 600 - 54 = 546 and y = 400 + 36 + 54 = 490. To the left, with
  // bottom edges aligned: x = 400 - 36 - 54 = 310 and y = 300 + 54 = 354.
  const std::pair<Anchor, vec2> cases[] = {{Anchor::Middle, {500, 350}},
                                           {Anchor::TopAlignRightEdges, {546, 490}},
                                           {Anchor::LeftAlignBottomEdges, {310, 354}}};
  SceneObject& parent = Create("Parent");
  // The parent stands apart from the origin, so a place that was wrongly left relative to it would
  // show.
  TransformOf(parent).SetPosition({7, 7, 7});
  for (const auto& [anchor, expected] : cases) {
    const vec3 place = RectAlignmentAnchor::PositionRelative({400, 300, 200, 100}, {vec3(0), vec3(0.5f)}, parent,
                                                             anchor, 36 / ScreenResolution::DPI(), camera, 5);
    EXPECT_LT(glm::distance(vec2(camera.WorldToScreen(place)), expected), 0.01) << EnumUtil::ToString(anchor);
  }

  const auto before = borders.Version();
  // A single pixel more is enough to count as a change, and the version tells whoever has laid
  // something out by the old borders.
  Window::Main().Resize({1920, 1081}, false);
  RunFrame();
  EXPECT_GT(borders.Version(), before);
}

}  // namespace
}  // namespace client::core
