#pragma once

#include <memory>
#include <string>
#include <utility>

#include "foundation/commands/command.h"
#include "framework/ui/assets/bundle_manager.h"
#include "framework/ui/assets/request_state.h"
#include "framework/ui/assets/resolver.h"
#include "runtime/ref.h"

namespace framework::ui {

class AssetManager;

// The base of requests for bundles and for assets. AssetManager::Get() creates and starts them.
class PublishedRequest : public Command {
 public:
  AssetRequestStates State() const { return state; }
  // Returns the reason of the latest failure, usually with an error code.
  const std::string& Error() const { return error; }
  float Progress() const { return progress; }

 protected:
  PublishedRequest(AssetManager& assets, RequestPriority priority);

  // Makes one attempt to load the bundle. Ends early if the request is interrupted.
  Steps<Wait> load(AssetBundleRequestPtr bundle, bool isFirstAttempt);

  // The request fails if the AssetManager is destroyed.
  const Ref<AssetManager> assets;
  const RequestPriority priority;
  AssetRequestStates state = AssetRequestStates::Initialized;
  std::string error;
  float progress = 0;
};

// Makes sure that a bundle is on the device, in up to six attempts. Doesn't keep the bundle open, so State() never
// returns Loaded. The request has succeeded if it completes without an error.
class BundleRequest final : public PublishedRequest {
 public:
  BundleRequest(AssetManager& assets, std::string bundleName, RequestPriority priority)
      : PublishedRequest(assets, priority), bundleName(std::move(bundleName)) {}

 private:
  Steps<Wait> execute() override;

  const std::string bundleName;
};

// Loads one asset from its bundle, in up to five attempts. If there is a default asset, the last three attempts are for
// that one, or all of them if the requested asset isn't published.
class AssetRequestSteps : public PublishedRequest {
 public:
  // Returns the name of the loaded asset, which may be the default one.
  const std::string& AssetName() const { return assetName; }
  // Does nothing unless the asset is loading.
  void Cancel();

 protected:
  AssetRequestSteps(AssetManager& assets, std::string assetName, RequestPriority priority, std::string defaultAsset)
      : PublishedRequest(assets, priority), assetName(std::move(assetName)), defaultAsset(std::move(defaultAsset)) {}

  // Returns false if the asset is missing or damaged.
  virtual bool assignAsset(const std::string& path) = 0;

 private:
  Steps<Wait> execute() final;
  Steps<Wait> attempt(bool isFirst);

  std::string assetName;
  const std::string defaultAsset;
};

template <class T>
class AssetRequest final : public AssetRequestSteps, public IAssetRequest<T> {
 public:
  AssetRequest(AssetManager& assets, std::string assetName, RequestPriority priority, std::string defaultAsset)
      : AssetRequestSteps(assets, std::move(assetName), priority, std::move(defaultAsset)) {}

  AssetRequestStates State() const override { return AssetRequestSteps::State(); }
  // The asset stays valid when its bundle closes.
  std::shared_ptr<const T> Asset() const override { return asset; }

 private:
  bool assignAsset(const std::string& path) override {
    asset = FindSound<T>(path);
    return asset != nullptr;
  }

  std::shared_ptr<const T> asset;
};

}  // namespace framework::ui
