#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/localization/locale.h"
#include "framework/ui/assets/requests.h"
#include "runtime/component.h"

namespace framework::ui {

// The service for what an operator publishes in bundles. "game.cfg" names the folder on the server:
//
//   AssetBundleURL=https://host/bundles/    with "version.txt", "manifest.json" and the bundles themselves
//
// Start-up fetches the manifest when there is a new version; else the last one holds, also without a connection. What
// has to be loaded always is open from then on, and is found before the program's own content: see resolver.h.
class AssetManager final : public Component {
 public:
  AssetBundleManager& Bundles() { return bundles; }
  // The manifest is there, or none will come.
  bool Settled() const { return settled; }

  // These start the request.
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
