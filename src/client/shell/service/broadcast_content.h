#pragma once

#include <optional>
#include <string>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "platform/content/bundle.h"
#include "runtime/component.h"

namespace client::shell {

// The service that fetches what the operator publishes between two versions of the client: a bundle of templates and
// pictures, and one of texts. A third bundle holds "assetbundlemanifest.json", an object with the version of each by
// its name, so that one that hasn't changed comes from the cache. It outlives the scenes.
class BroadcastContentProvider final : public Component {
 public:
  // Each is true once its bundle is there or won't come; without a configured service, from the start.
  bool InitializedAssets() const { return assets.settled; }
  bool InitializedLoc() const { return textSource().settled; }

  // None where there is none. Texts without an address of their own, or whose bundle didn't come, are among the assets.
  const Bundle* BroadcastedAssets() const { return assets.bundle ? &*assets.bundle : nullptr; }
  const Bundle* BroadcastedLoc() const { return textSource().bundle ? &*textSource().bundle : nullptr; }
  // Empty without that bundle.
  const std::string& AssetsVersion() const { return assets.version; }

  RECORD(BroadcastContentProvider);

 private:
  struct Published {
    const char* name;
    std::string address;
    bool settled = true;
    std::string version;
    std::optional<Bundle> bundle;
  };

  void onAwake() override;
  void onDestroy() override;
  Steps<Wait> downloadBroadcastContent(std::string manifestAddress);
  Steps<Wait> downloadBundle(Published* published, std::string version);
  const Published& textSource() const { return texts.settled && !texts.bundle ? assets : texts; }

  Published assets{"assets"};
  Published texts{"localization"};
};

}  // namespace client::shell
