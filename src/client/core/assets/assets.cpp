/*
 * Passes the component types of this folder to components::Register in one call. A type that is
 * added to the folder must be added to this list too.
 */
#include "client/core/assets/assets.h"

#include "client/core/assets/provider_instantiator.h"
#include "client/core/assets/template_lookup.h"
#include "client/core/assets/template_providers.h"
#include "client/core/assets/triggered_instantiator.h"
#include "platform/scene/components.h"

namespace client::core {

void RegisterAssets() {
  components::Register<TemplateByFlavorMetadata, TemplateByFlavorLoader, PooledSingleTemplateProvider,
                       ProviderInstantiator, TriggeredInstantiator>();
}

}  // namespace client::core
