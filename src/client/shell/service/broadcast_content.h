#pragma once

#include <optional>
#include <string>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "platform/content/bundle.h"
#include "runtime/component.h"

namespace client::shell {

// The service that fetches what the operator publishes between two versions of the client: a bundle of templates and
// pictures, and one of texts. A third bundle has the file "assetbundlemanifest.json", which lists the version of each
// bundle by its name. A bundle whose version hasn't changed comes from the cache. The service survives changes of
// scene.
class BroadcastContentProvider final : public Component {
 public:
  // Each returns true once its bundle is loaded or certain not to arrive. Without a configured service, this is so from
  // the start.
  bool InitializedAssets() const { return assets.settled; }
  bool InitializedLoc() const { return textSource().settled; }

  // Each returns nullptr if its bundle isn't loaded. But if there is no bundle of texts, or its download has failed,
  // BroadcastedLoc() returns BroadcastedAssets(), because that bundle may include texts, too.
  const Bundle* BroadcastedAssets() const { return assets.bundle ? &*assets.bundle : nullptr; }
  const Bundle* BroadcastedLoc() const { return textSource().bundle ? &*textSource().bundle : nullptr; }
  // Empty if there is no bundle of assets.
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
