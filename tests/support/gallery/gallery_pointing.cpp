/*
 * Shows what the client's pointing code reports. Every update writes the chain of objects under
 * the mouse into a label and turns the table by the two-finger gesture, while the operation ShowAt
 * moves a ring to a given place on the screen and plays its animation.
 */
#include "support/gallery/gallery_pointing.h"

#include <string>

#include "client/core/data/subscriber.h"
#include "client/core/data/text_data.h"
#include "client/core/scene/picking.h"
#include "client/ui/input/multitouch.h"
#include "client/ui/layout/canvas_space.h"
#include "foundation/commands/finder.h"
#include "framework/ui/pointing/mouse_manager.h"
#include "platform/animation/animator.h"
#include "platform/scene/components.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace gallery {
namespace {

using namespace framework::ui;

// Says what the mouse points at, marks where the user presses, and turns the small table when two fingers turn.
class GalleryPointer final : public Component {
 public:
  void ShowAt(vec2 place) {
    // The place is in screen coordinates, but an anchored position is in those of the canvas, so
    // it must be converted for the canvas that holds the ring.
    RectOf(*ring).SetAnchoredPosition(UGUIUtil::ScreenPointToCanvasPoint(place, *CanvasOf(*ring)));
    ring->Find<Animator>()->SetTrigger("Select");
  }

  RECORD(GalleryPointer);

 private:
  void onStart() override { leaf->SetData(Compose(BasicName("Leaf"))); }
  void onUpdate() override {
    std::string chain;
    // An empty chain marks the first name. Leaf inside Table gives "The mouse points at Leaf, in
    // Table", and an empty hierarchy leaves the chain empty for the line below.
    for (const SceneObject* each : RayUtil::GetVisualHierarchy(MouseManager::MouseTarget()))
      chain += (chain.empty() ? "The mouse points at " : ", in ") + each->Name();
    told->SetText(chain.empty() ? "The mouse points at nothing" : chain);
    // Adds the gesture's delta to the rotation that the table already has. The page needs a
    // RotateGesture, because FindOrThrow throws without one.
    TransformOf(*table).Rotate({0, Finder::FindOrThrow<RotateGesture>().Delta(), 0});
  }

  Ref<Label> told;
  Ref<SceneObject> ring, table;
  Ref<SubscriptionProvider> leaf;
};
DESCRIBE_RECORD(GalleryPointer, void, MEMBER(told, "told"), MEMBER(ring, "ring"), MEMBER(table, "table"),
                MEMBER(leaf, "leaf"), OPERATION(ShowAt, "ShowAt"))

}  // namespace

void RegisterPointer() { components::Register<GalleryPointer>(); }

}  // namespace gallery
