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

// One bundle on its way, and then open, for all who want it: it closes when nobody holds this any more.
class AssetBundleRequest {
 public:
  // `shipped` is the folder of the program's own copy, if it has one that will do.
  AssetBundleRequest(std::string name, platform::BundleRequest source, std::filesystem::path shipped);

  const std::string& Name() const { return name; }
  const std::string& Version() const { return source.version; }
  // It needs no download.
  bool IsVersionCached() const { return !shipped.empty() || BundleDownload::IsCached(source); }

  // The attempt to load it is over.
  bool Loaded() const { return loaded; }
  // None before that, and when it failed.
  const Bundle* AssetBundle() const { return bundle ? &*bundle : nullptr; }
  // Why it failed, with its code; empty when it didn't.
  const std::string& Error() const { return error; }
  float GetProgress() const;

  // For the manager.
  void Begin();
  // Once a frame from then on. True when the attempt is over.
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

// Finds the bundles of a manifest by their names and by what they hold, and loads them: a few at a time, the urgent
// ones first, and those that need no download in a lane of their own.
class AssetBundleManager {
 public:
  static constexpr int MaxConcurrentRequests = 2;

  // Below the address lies what the manifest lists. Each bundle counts in the current language.
  void CacheManifest(AssetBundleManifestV3 manifest, std::string assetURL);
  const AssetBundleManifestV3& Manifest() const { return manifest; }

  bool DoesBundleExitsInManifest(std::string_view bundleName) const { return descriptors.contains(bundleName); }
  // Letter case makes no difference to an asset.
  bool DoesAssetExistInManifest(std::string_view asset) const;
  // Both are none for what the manifest lacks.
  AssetBundleRequestPtr RequestManifestBundle(std::string_view bundleName);
  AssetBundleRequestPtr RequestAsset(std::string_view asset);
  // Where the asset lies in content/, if its bundle is open; else empty.
  std::string PathOf(std::string_view asset) const;

  void Load(const AssetBundleRequestPtr& request, RequestPriority priority);
  // Once a frame.
  void Step();

 private:
  AssetBundleRequestPtr getNextRequest(RequestPriority min, RequestPriority max);
  void work(std::vector<AssetBundleRequestPtr>& active, RequestPriority min, RequestPriority max);

  AssetBundleManifestV3 manifest;
  std::string assetURL;
  OrderedMap<std::string, const AssetBundleDescriptorV3*> descriptors;
  OrderedMap<std::string, std::string> bundleOfAsset;

  // By the bundle's name. Whoever wants a bundle holds it; nobody has to be told when it is given up.
  OrderedMap<std::string, std::weak_ptr<AssetBundleRequest>> requests;
  std::array<std::vector<std::weak_ptr<AssetBundleRequest>>, 4> pending;  // by priority
  std::vector<AssetBundleRequestPtr> fromCache, fromServer;
};

}  // namespace framework::ui
