#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/localization/locale.h"
#include "framework/ui/assets/requests.h"
#include "runtime/component.h"

namespace framework::ui {

// The service for assets that an operator publishes in bundles. "game.cfg" names the folder on the server:
//
//   AssetBundleURL=https://host/bundles/    with "version.txt", "manifest.json" and the bundles themselves
//
// At start-up, the manifest is downloaded if there is a new version. Otherwise the last one is used, also without a
// connection. Bundles that should always be loaded stay open from then on. Assets in open bundles are found before the
// program's own content: see resolver.h.
class AssetManager final : public Component {
 public:
  AssetBundleManager& Bundles() { return bundles; }
  // Returns whether the manifest has been loaded, or there won't be one.
  bool Settled() const { return settled; }

  // Both start the request that they return.
  std::shared_ptr<BundleRequest> Get(std::string bundleName, RequestPriority priority);
  template <class T>
  std::shared_ptr<AssetRequest<T>> Get(std::string assetName, RequestPriority priority, std::string defaultAsset = {}) {
    const auto request =
        std::make_shared<AssetRequest<T>>(*this, std::move(assetName), priority, std::move(defaultAsset));
    Start(request);
    return request;
  }

  RECORD(AssetManager);

 private:
  void onAwake() override;
  void onUpdate() override;
  void onDestroy() override;
  Steps<Wait> fetchManifest();
  void install(AssetBundleManifestV3 manifest);
  Steps<Wait> keepLoaded(std::string bundleName);

  std::string address;
  AssetBundleManager bundles;
  bool settled = false;
  Locale locale{};
  std::vector<AssetBundleRequestPtr> alwaysLoaded;
  std::vector<Subscription> sources;
};

}  // namespace framework::ui
