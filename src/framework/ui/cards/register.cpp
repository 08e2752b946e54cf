/*
 * Registers the component types of this folder, from the manager down to the modules, so that one
 * call covers them all.
 */
#include "framework/ui/cards/card_effect.h"
#include "framework/ui/cards/card_modules.h"
#include "framework/ui/cards/card_views.h"
#include "platform/scene/components.h"

namespace framework::ui {

void RegisterCardViews() {
  components::Register<RendererManager, CardSource, CardViews, RenderRoot>();
  components::Register<PlaceCardModule, GlideCardModule, RenderAnimator>();
}

}  // namespace framework::ui
