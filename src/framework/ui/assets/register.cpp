/*
 * Registers the component types for published assets in one call, so that scenes can use them.
 */
#include "framework/ui/assets/asset_manager.h"
#include "framework/ui/assets/loader.h"
#include "framework/ui/assets/published_picture.h"
#include "platform/scene/components.h"

namespace framework::ui {

void RegisterPublishedAssets() { components::Register<AssetManager, Loader, PublishedPicture>(); }

}  // namespace framework::ui
