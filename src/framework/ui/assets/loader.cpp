#include "framework/ui/assets/loader.h"

#include <algorithm>

#include "client/core/settings/configuration.h"
#include "foundation/util/text.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::ui {
namespace {

const std::string& defaultStrategy() {
  static const ConfigDefinition<std::string> definition{"DefaultLoaderStrategy"};
  static std::string name;
  return name = definition.Get();
}

}  // namespace

std::string AssetLoader::Format(std::string_view asset) const { return Replace(assetNameFormatter, "{0}", asset); }

const std::vector<AssetLoader>& Loader::loadersOf(std::string_view strategyName, std::string_view asset) {
  static const std::vector<AssetLoader> none;
  const std::string& chosen = defaultStrategy();
  const bool isDefault = strategyName == DefaultLoadStrategyName;
  if (const auto* loader = Finder::TryFind<Loader>())
    for (const LoaderStrategy& strategy : loader->loaderStrategies)
      if (isDefault && chosen.empty() ? strategy.isDefault : strategy.lookupName == (isDefault ? chosen : strategyName))
        return strategy.orderedAssetLoaders;
  LogError("Couldn't find a loader strategy named {} when trying to load {}.", strategyName, asset);
  return none;
}

DESCRIBE_RECORD(AssetLoader, void, MEMBER(mode, "mode"), MEMBER(assetNameFormatter, "assetNameFormatter"))
DESCRIBE_RECORD(LoaderStrategy, void, MEMBER(lookupName, "lookupName"), MEMBER(isDefault, "isDefault"),
                MEMBER(orderedAssetLoaders, "orderedAssetLoaders"))
DESCRIBE_RECORD(Loader, void, MEMBER(loaderStrategies, "loaderStrategies"))

}  // namespace framework::ui
