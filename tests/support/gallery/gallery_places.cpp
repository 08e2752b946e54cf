/*
 * Demonstrates how things are placed next to others in the world and on the screen. At the start,
 * the component puts four pawns around a post and starts a coroutine that reports the signals of
 * the leaper. In every update it moves the wanderer and then places the sign beside the wanderer's
 * area on the screen, at the anchor that TurnSign has chosen.
 */
#include "support/gallery/gallery_places.h"

#include <cmath>

#include "client/core/scene/directions.h"
#include "client/core/scene/picking.h"
#include "client/core/screen/anchoring.h"
#include "client/ui/animation/blocking_animation.h"
#include "platform/scene/camera.h"
#include "platform/scene/components.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/template.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"

namespace gallery {
namespace {

using namespace client::ui;

// Shows four pawns around a post, a fifth one that wanders to and fro with a sign next to it, and a text that says
// whether a sixth one leaps or rests.
class GalleryPlaces final : public Component {
 public:
  // Steps through the values 0 to 16 and then starts again at 0. The sign moves with the next
  // update, which reads the new side.
  void TurnSign() { side = static_cast<Anchor>((static_cast<int>(side) + 1) % 17); }

  RECORD(GalleryPlaces);

 private:
  using Anchor = RectAlignmentAnchor::Anchor;

  void onStart() override {
    using enum Direction;
    const TemplatePtr piece = Content::Main().Load<Template>("gallery/piece");
    for (const Direction across : {Negative, Positive})
      for (const Direction up : {Negative, Positive}) {
        SceneObject& pawn = piece->Instantiate(post.Get());
        // Each pair of directions names another corner of the pawn's own box, so the four pawns
        // get four different places around the post.
        TransformOf(pawn).SetLocalPosition(LocalPositionRelativeToAnchor(boxOf(pawn), {across, up}));
        TransformOf(pawn).SetLocalRotation(NoRotation);
      }
    Start(tellOfLeaps());
  }

  void onUpdate() override {
    // The sine keeps the wanderer's x between -8 and 8. One tour takes 4π, about 12.6, units of
    // the clock's time.
    const auto way = static_cast<float>(std::sin(Clock::Main().Time() / 2));
    // The wanderer has to move first: its distance and its area on the screen are measured below,
    // and the sign would otherwise trail by one update.
    TransformOf(*wanderer).SetPosition({way * 8, 0, 0});
    const Camera& camera = *Camera::Main();
    const float distance = glm::distance(TransformOf(camera).Position(), TransformOf(*wanderer).Position());
    // Bounds take a centre and half of the size, here as in boxOf: a sign of 4 by 2 gives 2 and 1,
    // without depth.
    const Bounds board{vec3(0), vec3(RectOf(*sign).Size() / 2.0f, 0)};
    const ScreenRect area = RayUtil::GetLargestVisibleScreenRect(*wanderer, boxOf(*wanderer)).rect;
    TransformOf(*sign).SetPosition(
        RectAlignmentAnchor::PositionRelative(area, board, *sign, side, /*paddingInches=*/0.1f, camera, distance));
  }

  Steps<Wait> tellOfLeaps() {
    // Never ends by itself. The two waits alternate, so a text stays until the other signal comes.
    while (true) {
      co_yield Each(leaper->WaitForSignal("Leaps"));
      told->SetText("It leaps!");
      co_yield Each(leaper->WaitForSignal(""));
      told->SetText("It rests.");
    }
  }

  // The object must have a BoxCollider of its own.
  static Bounds boxOf(const SceneObject& object) {
    const auto& collider = *object.Find<BoxCollider>();
    return {collider.center, collider.size / 2.0f};
  }

  Ref<SceneObject> post, wanderer, sign;
  Ref<AnimationSignal> leaper;
  Ref<Label> told;
  Anchor side = Anchor::TopCenter;
};
DESCRIBE_RECORD(GalleryPlaces, void, MEMBER(post, "post"), MEMBER(wanderer, "wanderer"), MEMBER(sign, "sign"),
                MEMBER(leaper, "leaper"), MEMBER(told, "told"), OPERATION(TurnSign, "TurnSign"))

}  // namespace

void RegisterPlaces() { components::Register<GalleryPlaces>(); }

}  // namespace gallery
