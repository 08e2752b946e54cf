#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/commands/command.h"
#include "foundation/commands/finder.h"
#include "framework/ui/assets/asset_manager.h"
#include "framework/ui/assets/resolver.h"

namespace framework::ui {

VORN_ENUM(LoaderMode, Synchronous = 1, Asynchronous = 2);

// One way to look for an asset.
struct AssetLoader {
  // Synchronous finds only what is available at once. Asynchronous loads the bundle that contains the asset.
  LoaderMode mode = LoaderMode::Synchronous;
  // The name to look for, such as "match/cards/{0}", where {0} is the requested name.
  std::string assetNameFormatter = "{0}";

  std::string Format(std::string_view asset) const;

  RECORD(AssetLoader);
};

// The ways to look for assets of one kind. They are tried in this order until one finds the asset.
struct LoaderStrategy {
  std::string lookupName;
  bool isDefault = false;
  std::vector<AssetLoader> orderedAssetLoaders;

  RECORD(LoaderStrategy);
};

// Loads an asset, and waits for its bundle if necessary.
template <class T>
class AssetLoad final : public Command {
 public:
  AssetLoad(std::string asset, std::string defaultAsset, std::vector<AssetLoader> loaders)
      : asset(std::move(asset)), defaultAsset(std::move(defaultAsset)), loaders(std::move(loaders)) {}
  // Cancels the request, because nobody waits for the asset any more.
  ~AssetLoad() override {
    if (request) request->Cancel();
  }

  // Returns nullptr if the asset wasn't found.
  const std::shared_ptr<const T>& Result() const { return result; }
  // Returns why a bundle with the asset couldn't be loaded, or an empty string.
  const std::string& Error() const { return error; }

 private:
  Steps<Wait> execute() override {
    for (std::size_t at = 0; at < loaders.size() && !result; ++at) {
      const std::string name = loaders[at].Format(asset);
      auto* published = Finder::TryFind<AssetManager>();
      if (loaders[at].mode == LoaderMode::Synchronous) {
        result = AssetResolver::Resolve<T>(name);
      } else if (published) {
        request = published->Get<T>(name, RequestPriority::Normal, defaultAsset);
        co_yield request;
        result = request->Asset();
        if (!request->Error().empty()) error = request->Error();
      }
    }
  }

  const std::string asset, defaultAsset;
  const std::vector<AssetLoader> loaders;
  std::shared_ptr<AssetRequest<T>> request;
  std::shared_ptr<const T> result;
  std::string error;
};

// The service that loads assets by named strategies. A missing asset gives nullptr, and isn't logged as an error. An
// unknown strategy is.
//
// "Default" means the strategy that the configuration names in "DefaultLoaderStrategy". If there is no such strategy,
// it means the one with `isDefault`.
class Loader final : public Component {
 public:
  static constexpr const char* DefaultLoadStrategyName = "Default";

  std::vector<LoaderStrategy> loaderStrategies;

  // Returns the asset if it is available at once, else nullptr.
  template <class T>
  static std::shared_ptr<const T> LoadWith(std::string_view asset, std::string_view strategyName) {
    for (const AssetLoader& loader : loadersOf(strategyName, asset))
      if (loader.mode == LoaderMode::Synchronous)
        if (auto found = AssetResolver::Resolve<T>(loader.Format(asset))) return found;
    return nullptr;
  }
  // Returns a command to wait for. If no bundle can provide the asset, the command looks for `defaultAsset` in the
  // bundles instead.
  template <class T>
  static std::shared_ptr<AssetLoad<T>> LoadAsyncWith(std::string asset, std::string_view strategyName,
                                                     std::string defaultAsset = {}) {
    const auto& loaders = loadersOf(strategyName, asset);
    return std::make_shared<AssetLoad<T>>(std::move(asset), std::move(defaultAsset), loaders);
  }

  RECORD(Loader);

 private:
  static const std::vector<AssetLoader>& loadersOf(std::string_view strategyName, std::string_view asset);
  const LoaderStrategy* named(std::string_view name) const;
  const LoaderStrategy* defaultStrategy();

  std::string unknownDefault;  // the last unknown "DefaultLoaderStrategy", which isn't logged again
};

}  // namespace framework::ui
