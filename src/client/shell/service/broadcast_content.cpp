/*
 * Downloads a manifest of versions first, then the configured bundles that the manifest lists, and
 * loads what has arrived. Awaking starts the chain. The manifest's routine starts a further
 * routine per bundle, so the two bundles don't wait for each other. A bundle counts as settled
 * when its routine is through or when the manifest doesn't list it, and the getters in the header
 * rely on that mark.
 */
#include "client/shell/service/broadcast_content.h"

#include <filesystem>
#include <utility>

#include "client/shell/settings/prefs.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "platform/content/text_content.h"
#include "runtime/log.h"

namespace client::shell {
namespace {

using BundleVersions = OrderedMap<std::string, std::string>;

std::string forThisPlatform(const ConfigDefinition<std::string>& address) {
  return Replace(address.Get(), "{0}", "android");
}

// After a failed download the map is empty, so the caller finds no version and settles the waiting
// bundles without content.
BundleVersions readManifest(const BundleDownload& download) {
  BundleVersions versions;
  if (!download.Error().empty()) {
    LogWarning("The list of broadcast content didn't come: {}", download.Error());
    return versions;
  }
  const Bundle bundle("manifest", download.Folder());
  const auto manifest = bundle.Find<TextContent>("assetbundlemanifest");
  if (!manifest || !JSON::TryDeserialize(manifest->text, versions))
    LogWarning("The list of broadcast content can't be read.");
  return versions;
}

}  // namespace

void BroadcastContentProvider::onAwake() {
  const std::string manifestAddress = forThisPlatform(Prefs().BroadcastingVersionURL);
  // Both bundles are still settled by default here, so nobody waits for them if no manifest is
  // configured.
  if (manifestAddress.empty()) return;
  assets.address = forThisPlatform(Prefs().BroadcastingAssetURL);
  texts.address = forThisPlatform(Prefs().BroadcastingLocalizationURL);
  for (Published* published : {&assets, &texts}) published->settled = published->address.empty();
  Start(downloadBroadcastContent(manifestAddress));
}

void BroadcastContentProvider::onDestroy() {
  assets.bundle.reset();
  texts.bundle.reset();
}

Steps<Wait> BroadcastContentProvider::downloadBroadcastContent(std::string manifestAddress) {
  const BundleDownload download({.address = std::move(manifestAddress)});
  co_yield download.Finished();
  const BundleVersions versions = readManifest(download);
  for (Published* published : {&assets, &texts}) {
    if (published->settled) continue;
    // The manifest lists a bundle by its bare file name, so the query and the extension are cut
    // off: "x/assets.bundle?k=1" is looked up as "assets".
    const std::filesystem::path file = Split(published->address, '?').front();
    if (const std::string* version = versions.Find(file.stem().string()))
      Start(downloadBundle(published, *version));
    else
      published->settled = true;
  }
}

Steps<Wait> BroadcastContentProvider::downloadBundle(Published* published, std::string version) {
  const BundleDownload download({.address = published->address, .version = version});
  co_yield download.Finished();
  // Set after a failure as well, or code that waits for the bundle would wait forever. For the
  // texts, being settled without a bundle is what makes the getters turn to the assets.
  published->settled = true;
  if (download.Error().empty()) {
    published->bundle.emplace(published->name, download.Folder());
    published->version = std::move(version);
  } else {
    LogWarning("The broadcast {} didn't come: {}", published->name, download.Error());
  }
}

DESCRIBE_RECORD(BroadcastContentProvider, void)

}  // namespace client::shell
