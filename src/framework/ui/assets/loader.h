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

// Looks for an asset under one name.
struct AssetLoader {
  // Synchronous: takes what is at hand. Asynchronous: fetches the bundle that has it.
  LoaderMode mode = LoaderMode::Synchronous;
  // What becomes of the asset's name: "match/cards/{0}".
  std::string assetNameFormatter = "{0}";

  std::string Format(std::string_view asset) const;

  RECORD(AssetLoader);
};

// Where assets of one kind are looked for, in this order. The first loader that has one wins.
struct LoaderStrategy {
  std::string lookupName;
  bool isDefault = false;
  std::vector<AssetLoader> orderedAssetLoaders;

  RECORD(LoaderStrategy);
};

// A load that may have to wait for a bundle.
template <class T>
class AssetLoad final : public Command {
 public:
  AssetLoad(std::string asset, std::string defaultAsset, std::vector<AssetLoader> loaders)
      : asset(std::move(asset)), defaultAsset(std::move(defaultAsset)), loaders(std::move(loaders)) {}
  // Nobody waits for it any more.
  ~AssetLoad() override {
    if (request) request->Cancel();
  }

  // None when nobody has such an asset.
  const std::shared_ptr<const T>& Result() const { return result; }
  // Why a bundle that has it didn't come, or empty.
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

// The service that knows the strategies. One of them also goes by the name "Default"; the entry "DefaultLoaderStrategy"
// of the configuration names another one in its place, which the console can change; an unknown name there changes
// nothing. A missing asset is none, without a word; an unknown strategy is an error in the log.
class Loader final : public Component {
 public:
  static constexpr const char* DefaultLoadStrategyName = "Default";

  std::vector<LoaderStrategy> loaderStrategies;

  // What is at hand.
  template <class T>
  static std::shared_ptr<const T> LoadWith(std::string_view asset, std::string_view strategyName) {
    for (const AssetLoader& loader : loadersOf(strategyName, asset))
      if (loader.mode == LoaderMode::Synchronous)
        if (auto found = AssetResolver::Resolve<T>(loader.Format(asset))) return found;
    return nullptr;
  }
  // A command to wait for. A bundle that can't give the asset gives the default one.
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

  std::string unknownDefault;  // has been told
};

}  // namespace framework::ui
