/*
 * Hands the component types that adapt objects to their parent, platform, rectangle or safe area
 * to the component registry, so that a caller needs only RegisterLayoutHelpers().
 */
#include "client/ui/layout/cover_parent.h"
#include "client/ui/layout/platform_layout.h"
#include "client/ui/layout/rect_followers.h"
#include "client/ui/layout/safe_area.h"
#include "platform/scene/components.h"

namespace client::ui {

void RegisterLayoutHelpers() {
  components::Register<CoverParent, PlatformDependentAdjuster, PlatformDependentEvents, PlatformDependentAnimator,
                       RectTransformBoxColliderSync, RectTransformBounds, RecycleCanvasGroupNonInteractable,
                       SafeAreaTransform>();
}

}  // namespace client::ui
