/*
 * Turns the name of a strategy into the ordered loaders that LoadWith() and LoadAsyncWith() go
 * through. "Default" is looked up in the configuration first, then by isDefault. A failed lookup
 * is logged and gives an empty list, so nothing is loaded.
 */
#include "framework/ui/assets/loader.h"

#include <algorithm>
#include <utility>

#include "client/core/settings/configuration.h"
#include "foundation/util/text.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::ui {

std::string AssetLoader::Format(std::string_view asset) const { return Replace(assetNameFormatter, "{0}", asset); }

const LoaderStrategy* Loader::named(std::string_view name) const {
  const auto found = std::ranges::find(loaderStrategies, name, &LoaderStrategy::lookupName);
  return found == loaderStrategies.end() ? nullptr : &*found;
}

const LoaderStrategy* Loader::defaultStrategy() {
  static const ConfigDefinition<std::string> definition{"DefaultLoaderStrategy"};
  if (const std::string& chosen = definition.Get(); !chosen.empty()) {
    if (const LoaderStrategy* strategy = named(chosen)) return strategy;
    // Logs a wrong name once, although each load with the default strategy comes through here. A
    // different wrong name is logged again.
    if (std::exchange(unknownDefault, chosen) != chosen)
      LogError("No loader strategy named {} found to set as default.", chosen);
  }
  const auto found = std::ranges::find(loaderStrategies, true, &LoaderStrategy::isDefault);
  return found == loaderStrategies.end() ? nullptr : &*found;
}

const std::vector<AssetLoader>& Loader::loadersOf(std::string_view strategyName, std::string_view asset) {
  // Static, because the function returns a reference that must outlive the call.
  static const std::vector<AssetLoader> none;
  if (auto* loader = Finder::TryFind<Loader>()) {
    const bool isDefault = strategyName == DefaultLoadStrategyName;
    const LoaderStrategy* strategy = isDefault ? loader->defaultStrategy() : loader->named(strategyName);
    // Refers into loaderStrategies, so the reference is valid only until that list changes.
    // AssetLoad keeps a copy, since it runs across frames.
    if (strategy) return strategy->orderedAssetLoaders;
  }
  LogError("Couldn't find a loader strategy named {} when trying to load {}.", strategyName, asset);
  return none;
}

DESCRIBE_RECORD(AssetLoader, void, MEMBER(mode, "mode"), MEMBER(assetNameFormatter, "assetNameFormatter"))
DESCRIBE_RECORD(LoaderStrategy, void, MEMBER(lookupName, "lookupName"), MEMBER(isDefault, "isDefault"),
                MEMBER(orderedAssetLoaders, "orderedAssetLoaders"))
DESCRIBE_RECORD(Loader, void, MEMBER(loaderStrategies, "loaderStrategies"))

}  // namespace framework::ui
