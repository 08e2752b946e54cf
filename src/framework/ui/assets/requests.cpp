/*
 * Runs requests for published bundles and assets as steps that wait for the manager, then try
 * repeatedly. Both kinds share load(), which waits for one bundle and records its error. The
 * manager may be destroyed during any wait, so the requests check the reference to it before the
 * next attempt.
 */
#include "framework/ui/assets/requests.h"

#include <fmt/format.h>

#include "client/core/logging/foreign_text.h"
#include "framework/ui/assets/asset_manager.h"

namespace framework::ui {
namespace {

using Codes = AssetBundleErrorCodes;

constexpr int bundleAttempts = 6;
constexpr int assetAttempts = 5;
constexpr int attemptsForItself = 2;  // for the requested asset, before the default one is tried

}  // namespace

PublishedRequest::PublishedRequest(AssetManager& assets, RequestPriority priority)
    : assets(&assets), priority(priority) {}

Steps<Wait> PublishedRequest::load(AssetBundleRequestPtr bundle, bool isFirstAttempt) {
  // Only the first attempt uses the caller's priority; repeated ones are made with High.
  assets->Bundles().Load(bundle, isFirstAttempt ? priority : RequestPriority::High);
  // Checks the state in each frame, because Cancel() only changes the state and doesn't stop the
  // steps itself.
  while (!bundle->Loaded() && state == AssetRequestStates::Loading) {
    progress = bundle->GetProgress();
    co_yield NextFrame{};
  }
  if (bundle->Error().empty()) co_return;
  error = bundle->Error();
  LogWarning("The bundle {} didn't come: {}", ForLog(bundle->Name()), error);
}

Steps<Wait> BundleRequest::execute() {
  state = AssetRequestStates::Loading;
  co_yield Until{[this] { return !assets || assets->Settled(); }};
  if (!assets || !assets->Bundles().DoesBundleExitsInManifest(bundleName)) {
    error = fmt::format("It isn't published ({})", Codes::BUNDLE_REQUEST_BUNDLE_NAME_NOT_IN_MANIFEST);
    LogWarning("The bundle {} didn't come: {}", ForLog(bundleName), error);
    state = AssetRequestStates::Failed;
    co_return;
  }
  for (int made = 0; made < bundleAttempts && assets; ++made) {
    const AssetBundleRequestPtr bundle = assets->Bundles().RequestManifestBundle(bundleName);
    // The language has changed to one that lacks the bundle.
    if (!bundle) break;
    co_yield Each(load(bundle, made == 0));
    if (!bundle->AssetBundle()) continue;
    // An empty error is the sign of success, so the errors of earlier attempts must go.
    error.clear();
    co_return;
  }
}

void AssetRequestSteps::Cancel() {
  if (state == AssetRequestStates::Loading) state = AssetRequestStates::Interrupted;
}

Steps<Wait> AssetRequestSteps::execute() {
  state = AssetRequestStates::Loading;
  co_yield Until{[this] { return !assets || assets->Settled() || state != AssetRequestStates::Loading; }};
  const auto isPublished = [this] { return assets && assets->Bundles().DoesAssetExistInManifest(assetName); };
  // If the default asset isn't published either, no attempt is made and the request fails without
  // an error text.
  if (!isPublished()) assetName = defaultAsset;
  // Taken after the replacement above: a default asset used from the start counts as the wanted
  // one, and its success clears the errors.
  const std::string wanted = assetName;
  if (isPublished()) {
    for (int made = 0; made < assetAttempts && assets && state == AssetRequestStates::Loading; ++made) {
      // With a default asset, attempts 0 and 1 are for the requested asset, and 2 to 4 for the
      // default one.
      if (made == attemptsForItself && !defaultAsset.empty()) assetName = defaultAsset;
      co_yield Each(attempt(made == 0));
      // Clears the errors of earlier attempts. If the default asset was loaded instead, they remain, to say why.
      if (state == AssetRequestStates::Loaded && assetName == wanted) error.clear();
    }
  }
  // Loaded and Interrupted are final and must not be overwritten.
  if (state == AssetRequestStates::Loading) state = AssetRequestStates::Failed;
}

Steps<Wait> AssetRequestSteps::attempt(bool isFirst) {
  const AssetBundleRequestPtr bundle = assets->Bundles().RequestAsset(assetName);
  if (!bundle) co_return;
  co_yield Each(load(bundle, isFirst));
  // The request may have been cancelled during the wait; then the asset must not be assigned, and
  // the state stays Interrupted.
  if (state != AssetRequestStates::Loading || !bundle->AssetBundle()) co_return;
  if (assignAsset(bundle->AssetBundle()->PathOf(assetName))) {
    state = AssetRequestStates::Loaded;
    progress = 1;
  } else {
    error = fmt::format("The bundle {} lacks {} ({})", bundle->Name(), assetName, Codes::BUNDLE_ASSET_MISSING_ERROR);
    LogWarning("{}", error);
  }
}

}  // namespace framework::ui
