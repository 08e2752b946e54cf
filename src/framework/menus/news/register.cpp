/*
 * Registers the component classes of the published news in one call. Records that aren't
 * components, such as Catalog and CatalogEntry, don't belong in the list.
 */
#include "framework/menus/news/bundle_template.h"
#include "framework/menus/news/catalogue.h"
#include "framework/menus/news/tiles.h"
#include "framework/menus/news/tiles_prompt.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterPublishedNews() {
  components::Register<BundleTemplateLoader, CatalogDialog, CatalogEntryRenderer, NewsTilesValidator,
                       OfferedNewsProvider, OlvyBytesAlertDialogRenderer, OlvyBytesTileProvider,
                       OlvyBytesTilesDialogRenderer, OlvyBytesTilesPromptBehavior, OlvyBytesTilesButton>();
}

}  // namespace framework::menus
