/*
 * Turns a manifest into lookup tables for the current language and loads its bundles through
 * shared requests. RequestManifestBundle() and RequestAsset() find or create a request but don't
 * start it; Load() puts it in a queue, and Step() begins and continues it in later frames. The
 * manager owns a request only while it is active. Before and after that, the callers' pointers
 * keep it alive.
 */
#include "framework/ui/assets/bundle_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <utility>

#include "client/core/localization/text_localization.h"
#include "foundation/util/text.h"
#include "framework/ui/assets/request_state.h"

namespace framework::ui {

AssetBundleRequest::AssetBundleRequest(std::string name, platform::BundleRequest source, std::filesystem::path shipped)
    : name(std::move(name)), source(std::move(source)), shipped(std::move(shipped)) {}

// Is 1 after a failed attempt too, so it doesn't tell whether the bundle is usable.
float AssetBundleRequest::GetProgress() const {
  if (loaded) return 1;
  return download ? download->Progress() : 0;
}

// With a shipped copy, `download` stays null, which tells Step() to open that folder instead.
void AssetBundleRequest::Begin() {
  if (shipped.empty()) download = std::make_unique<BundleDownload>(source);
}

bool AssetBundleRequest::Step() {
  if (download && !download->Done()) return false;
  if (!download) {
    open(shipped);
  } else if (download->Error().empty()) {
    open(download->Folder());
  } else {
    const int code = AssetBundleErrorCodes::Get_BUNDLE_DOWNLOAD_ERROR(download->Status());
    error = fmt::format("{} ({})", download->Error(), code);
  }
  download.reset();
  // Set after a failure as well, so that the manager stops working on the request. AssetBundle()
  // and Error() tell how it ended.
  return loaded = true;
}

// If the constructor of the bundle throws, `bundle` stays empty and AssetBundle() returns nullptr.
void AssetBundleRequest::open(const std::filesystem::path& folder) try {
  // The prefix avoids conflicts with the names of broadcast bundles.
  bundle.emplace("published/" + name, folder);
} catch (const std::exception& thrown) {
  // Opening fails, for example, if the user has changed the language and a bundle of this name is still open in the
  // previous language.
  error = thrown.what();
}

void AssetBundleManager::CacheManifest(AssetBundleManifestV3 given, std::string address) {
  manifest = std::move(given);
  assetURL = std::move(address);
  // Requests that somebody still holds live on, but they are no longer found by name.
  requests.clear();
  descriptors.clear();
  bundleOfAsset.clear();
  const std::string locale = EnumUtil::ToString(TextLocalization::CurrentLocale);
  for (const AssetBundleDescriptorV3& bundle : manifest.bundles) {
    if (!bundle.GetListingPlatformVersioning(locale)) continue;
    // Points into `manifest`, so the manifest may only be replaced together with this table.
    descriptors[bundle.name] = &bundle;
    // If several bundles list the same asset, the last one wins.
    for (const Asset& asset : bundle.assets) bundleOfAsset[LowerCase(asset.name)] = bundle.name;
  }
}

bool AssetBundleManager::DoesAssetExistInManifest(std::string_view asset) const {
  return bundleOfAsset.contains(LowerCase(asset));
}

AssetBundleRequestPtr AssetBundleManager::RequestManifestBundle(std::string_view bundleName) {
  const auto* found = descriptors.Find(bundleName);
  if (!found) return nullptr;
  // Adds an empty entry if there is none. An empty or expired pointer can't be locked, and both
  // cases lead to a new request below.
  std::weak_ptr<AssetBundleRequest>& known = requests[std::string(bundleName)];
  if (AssetBundleRequestPtr request = known.lock()) return request;

  const AssetBundleDescriptorV3& bundle = **found;
  const auto& versioning = *bundle.GetListingPlatformVersioning(EnumUtil::ToString(TextLocalization::CurrentLocale));
  const std::string copy = bundle.AltPathMap(versioning);
  const bool hasCopy = !copy.empty() && !Content::Main().Paths(copy + "/").empty();
  const auto request =
      std::make_shared<AssetBundleRequest>(bundle.name,
                                           platform::BundleRequest{.address = assetURL + bundle.PathMap(versioning),
                                                                   .version = std::to_string(versioning.version),
                                                                   .checksum = versioning.CRC},
                                           hasCopy ? Content::Main().Root() / copy : std::filesystem::path());
  known = request;
  return request;
}

AssetBundleRequestPtr AssetBundleManager::RequestAsset(std::string_view asset) {
  const std::string* bundle = bundleOfAsset.Find(LowerCase(asset));
  return bundle ? RequestManifestBundle(*bundle) : nullptr;
}

// Never starts loading. The result is also empty if the bundle's request has expired, is
// unfinished or has failed.
std::string AssetBundleManager::PathOf(std::string_view asset) const {
  const std::string* name = bundleOfAsset.Find(LowerCase(asset));
  const auto* known = name ? requests.Find(*name) : nullptr;
  const AssetBundleRequestPtr request = known ? known->lock() : nullptr;
  return request && request->AssetBundle() ? request->AssetBundle()->PathOf(asset) : "";
}

// A cached bundle goes to the fast lane whatever `priority` says, so it doesn't wait behind
// downloads. The queue holds weak pointers: if the caller drops the request before its turn, it
// isn't loaded.
void AssetBundleManager::Load(const AssetBundleRequestPtr& request, RequestPriority priority) {
  if (request->IsVersionCached()) priority = RequestPriority::FastLane;
  auto& queue = pending[static_cast<int>(priority)];
  if (!std::ranges::count(queue, request, &std::weak_ptr<AssetBundleRequest>::lock)) queue.push_back(request);
}

// Takes the highest priority first, and the oldest entry within it. Load() looks for duplicates in
// one queue only, so a request may wait in two; the later entry is discarded here because the
// request is already active or loaded.
AssetBundleRequestPtr AssetBundleManager::getNextRequest(RequestPriority min, RequestPriority max) {
  for (int priority = static_cast<int>(max); priority >= static_cast<int>(min); --priority) {
    auto& queue = pending[priority];
    while (!queue.empty()) {
      const AssetBundleRequestPtr next = queue.front().lock();
      queue.erase(queue.begin());
      const bool isActive = std::ranges::count(fromCache, next) || std::ranges::count(fromServer, next);
      if (next && !next->Loaded() && !isActive) return next;
    }
  }
  return nullptr;
}

// First continues the active requests and removes the finished ones, then fills the free places in
// the same frame. If one of two finishes, one more begins now and gets its first Step() in the
// next frame.
void AssetBundleManager::work(std::vector<AssetBundleRequestPtr>& active, RequestPriority min, RequestPriority max) {
  std::erase_if(active, [this](const AssetBundleRequestPtr& request) {
    if (!request->Step()) return false;
    // Forget a failed request, so that the next one for this bundle tries again. After a change of the language, the
    // name may already belong to a newer request, which stays.
    const auto* known = requests.Find(request->Name());
    if (!request->AssetBundle() && known && known->lock() == request) requests.erase(request->Name());
    return true;
  });
  while (active.size() < MaxConcurrentRequests) {
    AssetBundleRequestPtr next = getNextRequest(min, max);
    if (!next) return;
    next->Begin();
    active.push_back(std::move(next));
  }
}

// Each list has its own limit, so up to two cached bundles and two downloads can be active
// together, and slow downloads don't hold up cached bundles.
void AssetBundleManager::Step() {
  work(fromCache, RequestPriority::FastLane, RequestPriority::FastLane);
  work(fromServer, RequestPriority::Low, RequestPriority::High);
}

}  // namespace framework::ui
