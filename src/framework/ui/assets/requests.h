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

// What both kinds of requests tell. AssetManager::Get() makes and runs them.
class PublishedRequest : public Command {
 public:
  AssetRequestStates State() const { return state; }
  // Why the last attempt failed, with its code.
  const std::string& Error() const { return error; }
  float Progress() const { return progress; }

 protected:
  PublishedRequest(AssetManager& assets, RequestPriority priority);

  // Waits for one attempt to load the bundle, unless the request is interrupted.
  Steps<Wait> load(AssetBundleRequestPtr bundle, bool isFirstAttempt);

  // Without it the request fails.
  const Ref<AssetManager> assets;
  const RequestPriority priority;
  AssetRequestStates state = AssetRequestStates::Initialized;
  std::string error;
  float progress = 0;
};

// Makes sure that a bundle is on the device, in up to six attempts. It is closed again at once, so no state says that
// it is loaded: it is there when the request has completed without an error.
class BundleRequest final : public PublishedRequest {
 public:
  BundleRequest(AssetManager& assets, std::string bundleName, RequestPriority priority)
      : PublishedRequest(assets, priority), bundleName(std::move(bundleName)) {}

 private:
  Steps<Wait> execute() override;

  const std::string bundleName;
};

// Takes one asset out of its bundle, in up to five attempts. The last three are for the default asset, if there is one;
// so is the first for an asset that isn't published.
class AssetRequestSteps : public PublishedRequest {
 public:
  // Of what is loaded: it may be the default's.
  const std::string& AssetName() const { return assetName; }
  // Only while it is loading.
  void Cancel();

 protected:
  AssetRequestSteps(AssetManager& assets, std::string assetName, RequestPriority priority, std::string defaultAsset)
      : PublishedRequest(assets, priority), assetName(std::move(assetName)), defaultAsset(std::move(defaultAsset)) {}

  // False when there is no such asset.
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
  // It stays when the bundle closes.
  std::shared_ptr<const T> Asset() const override { return asset; }

 private:
  bool assignAsset(const std::string& path) override {
    asset = FindSound<T>(path);
    return asset != nullptr;
  }

  std::shared_ptr<const T> asset;
};

}  // namespace framework::ui
