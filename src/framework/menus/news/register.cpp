#include "framework/menus/news/register.h"

#include "framework/menus/news/bundle_template.h"
#include "framework/menus/news/catalogue.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterPublishedNews() { components::Register<BundleTemplateLoader, CatalogDialog, CatalogEntryRenderer>(); }

}  // namespace framework::menus
