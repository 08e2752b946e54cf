#pragma once

#include <array>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"
#include "framework/ui/assets/manifest.h"
#include "platform/content/bundle.h"

namespace framework::ui {

VORN_ENUM(RequestPriority, Low, Normal, High, FastLane);

// Loads one bundle for everybody who needs it. The bundle closes when nobody holds this object any more.
class AssetBundleRequest {
 public:
  // `shipped` is the folder of the program's own copy of the bundle, or empty if there is no suitable one.
  AssetBundleRequest(std::string name, platform::BundleRequest source, std::filesystem::path shipped);

  const std::string& Name() const { return name; }
  const std::string& Version() const { return source.version; }
  // Returns whether the bundle can be opened without a download.
  bool IsVersionCached() const { return !shipped.empty() || BundleDownload::IsCached(source); }

  // Returns whether the attempt to load the bundle is over, also if it failed.
  bool Loaded() const { return loaded; }
  // Returns nullptr until the bundle is loaded, and if that failed.
  const Bundle* AssetBundle() const { return bundle ? &*bundle : nullptr; }
  // Returns why loading failed, or an empty string. Failed downloads have an error code.
  const std::string& Error() const { return error; }
  float GetProgress() const;

  // Starts loading. Only the AssetBundleManager calls this and Step().
  void Begin();
  // Must be called once a frame after Begin(). Returns true when the attempt is over.
  bool Step();

 private:
  void open(const std::filesystem::path& folder);

  const std::string name;
  const platform::BundleRequest source;
  const std::filesystem::path shipped;
  std::unique_ptr<BundleDownload> download;
  std::optional<Bundle> bundle;
  std::string error;
  bool loaded = false;
};
using AssetBundleRequestPtr = std::shared_ptr<AssetBundleRequest>;

// Finds the bundles of a manifest by their names or assets, and loads them: a few at a time, the urgent ones first.
// Bundles that need no download have a queue of their own.
class AssetBundleManager {
 public:
  static constexpr int MaxConcurrentRequests = 2;

  // `assetURL` is the folder with the manifest's bundles. Those that exist neither in the current language nor in
  // English are left out.
  void CacheManifest(AssetBundleManifestV3 manifest, std::string assetURL);
  const AssetBundleManifestV3& Manifest() const { return manifest; }

  bool DoesBundleExitsInManifest(std::string_view bundleName) const { return descriptors.contains(bundleName); }
  // The letter case of `asset` doesn't matter.
  bool DoesAssetExistInManifest(std::string_view asset) const;
  // Both return nullptr if the manifest lacks the bundle or asset.
  AssetBundleRequestPtr RequestManifestBundle(std::string_view bundleName);
  AssetBundleRequestPtr RequestAsset(std::string_view asset);
  // Returns the asset's path in content/ if its bundle is open, else an empty string.
  std::string PathOf(std::string_view asset) const;

  void Load(const AssetBundleRequestPtr& request, RequestPriority priority);
  // Continues loading. Must be called once a frame.
  void Step();

 private:
  AssetBundleRequestPtr getNextRequest(RequestPriority min, RequestPriority max);
  void work(std::vector<AssetBundleRequestPtr>& active, RequestPriority min, RequestPriority max);

  AssetBundleManifestV3 manifest;
  std::string assetURL;
  OrderedMap<std::string, const AssetBundleDescriptorV3*> descriptors;
  OrderedMap<std::string, std::string> bundleOfAsset;

  // The requests by the names of their bundles. The pointers are weak, so that a bundle closes when nobody needs it.
  OrderedMap<std::string, std::weak_ptr<AssetBundleRequest>> requests;
  std::array<std::vector<std::weak_ptr<AssetBundleRequest>>, 4> pending;  // by priority
  std::vector<AssetBundleRequestPtr> fromCache, fromServer;
};

}  // namespace framework::ui
