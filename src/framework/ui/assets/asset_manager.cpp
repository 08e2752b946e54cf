/*
 * Gets the list of published bundles, installs it for the current language and lets asset lookups
 * see the bundles that are open. onAwake() registers the two asset sources and starts
 * fetchManifest(), which ends by calling install(); onUpdate() calls install() again when the
 * language changes. onUpdate() also drives the loading of the bundles, so requests wait for it to
 * make progress.
 */
#include "framework/ui/assets/asset_manager.h"

#include <fmt/format.h>

#include <utility>

#include "client/core/localization/text_localization.h"
#include "client/core/settings/configuration.h"
#include "client/online/web/web_request.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "foundation/util/trimmed.h"
#include "framework/ui/assets/bundle_table.h"
#include "framework/ui/assets/resolver.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace framework::ui {
namespace {

using Codes = AssetBundleErrorCodes;

const ConfigDefinition<std::string>& assetBundleURL() {
  static const ConfigDefinition<std::string> definition{"AssetBundleURL"};
  return definition;
}

// Returns the HTTP status, or 0 if no answer came or no request was sent.
int statusOf(const WebResponseData& answer) {
  return answer.Code == KvlWebRequestCommand::NetworkError ? 0 : answer.Code;
}

// Claims an asset only while its bundle is open, because PathOf() is empty otherwise. It refers to
// the manager's own bundles, so onDestroy() has to end its registration.
class OpenBundles final : public IResolveAssets {
 public:
  explicit OpenBundles(const AssetBundleManager& bundles) : bundles(bundles) {}

  int Priority() const override { return 1; }
  bool CanResolve(std::string_view asset) const override { return !bundles.PathOf(asset).empty(); }
  std::string Resolve(std::string_view asset) const override { return bundles.PathOf(asset); }

 private:
  const AssetBundleManager& bundles;
};

// Takes any name that isn't empty and returns it unchanged, without checking that such content
// exists.
class OwnContent final : public IResolveAssets {
 public:
  int Priority() const override { return 0; }
  bool CanResolve(std::string_view asset) const override { return !asset.empty(); }
  std::string Resolve(std::string_view asset) const override { return std::string(asset); }
};

}  // namespace

void AssetManager::onAwake() {
  sources = {AssetResolver::Register(std::make_shared<OpenBundles>(bundles)),
             AssetResolver::Register(std::make_shared<OwnContent>())};
  address = assetBundleURL().Get();
  // Without an address there is nothing to wait for, so the manager is settled at once.
  settled = address.empty();
  if (!settled) Start(fetchManifest());
}

void AssetManager::onDestroy() {
  sources.clear();
  alwaysLoaded.clear();
}

void AssetManager::onUpdate() {
  // Until a manifest is installed, `locale` has no meaning, hence the check for bundles. The
  // manifest is passed as a copy, since install() replaces the one it comes from.
  if (!bundles.Manifest().bundles.empty() && locale != TextLocalization::CurrentLocale) install(bundles.Manifest());
  bundles.Step();
}

std::shared_ptr<BundleRequest> AssetManager::Get(std::string bundleName, RequestPriority priority) {
  const auto request = std::make_shared<BundleRequest>(*this, std::move(bundleName), priority);
  Start(request);
  return request;
}

// Starts with the manifest that the table has for this address, and replaces it only with a
// published one that can be parsed and isn't too long. A failure is logged and leaves the old one
// in use, so install() runs in any case.
Steps<Wait> AssetManager::fetchManifest() {
  BundleTable table;
  AssetBundleManifestV3 manifest = table.Read(address);

  // The query differs each time, so that no cache on the way answers with an old file.
  const std::string antiCacheMechanism = fmt::format("?{}", Clock::Main().UtcMilliseconds());
  const auto query = std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = address + "version.txt" + antiCacheMechanism, .onlyReads = true});
  co_yield query;
  const WebResponseData& version = query->Response();
  if (!version.Success()) {
    LogWarning("The version of the published bundles isn't known: {} ({})", *version.ErrorMessage,
               Codes::Get_MANIFEST_VERSION_DOWNLOAD_ERROR_PREFIX(statusOf(version)));
  } else if (TryParseNumber<int>(Trimmed(version.Data)) != manifest.version) {
    const auto request = std::make_shared<KvlWebRequestCommand>(
        HttpRequest{.address = address + "manifest.json" + antiCacheMechanism, .onlyReads = true});
    co_yield request;
    const WebResponseData& answer = request->Response();
    if (!answer.Success()) {
      LogWarning("The list of the published bundles didn't come: {} ({})", *answer.ErrorMessage,
                 Codes::Get_MANIFEST_DOWNLOAD_ERROR(statusOf(answer)));
    } else if (AssetBundleManifestV3 published;
               JSON::TryDeserialize(answer.Data, published) && !published.IsTooLong()) {
      // Has to come before the move, which takes the contents out of `published`.
      table.Write(published, address);
      manifest = std::move(published);
    } else {
      LogWarning("The list of the published bundles can't be read. ({})", Codes::CANT_PARSE_MANIFEST);
    }
  }
  install(std::move(manifest));
  // These requests aren't stored, so unlike keepLoaded(), nothing here holds the bundles open
  // afterwards.
  for (const std::string& name : bundles.Manifest().GetPreloadBundles()) Get(name, RequestPriority::Low);
  settled = true;
}

void AssetManager::install(AssetBundleManifestV3 manifest) {
  // Stops onUpdate() from installing the manifest again in the next frame.
  locale = TextLocalization::CurrentLocale;
  // Closes the old bundles first, because a bundle can't be open in two languages at once.
  alwaysLoaded.clear();
  bundles.CacheManifest(std::move(manifest), address);
  for (const std::string& name : bundles.Manifest().GetForceLoadBundles()) Start(keepLoaded(name));
}

// The name is a copy, because this routine outlives the manifest entry it came from if another
// manifest is installed during the wait.
Steps<Wait> AssetManager::keepLoaded(std::string bundleName) {
  const auto request = Get(bundleName, RequestPriority::High);
  co_yield request;
  if (!request->Error().empty()) co_return;
  const AssetBundleRequestPtr bundle = bundles.RequestManifestBundle(bundleName);
  // The language may have changed to one that lacks the bundle.
  if (!bundle) co_return;
  // Has an effect only if the bundle isn't loaded yet, for example because a new manifest has led
  // to a new request. A loaded one is skipped when its turn comes.
  bundles.Load(bundle, RequestPriority::High);
  alwaysLoaded.push_back(bundle);
}

DESCRIBE_RECORD(AssetManager, void)

}  // namespace framework::ui
