#pragma once

#include <memory>

#include "foundation/util/enum_names.h"
#include "framework/ui/ui.h"

namespace framework::ui {

VORN_ENUM(AssetRequestStates, Initialized, Loading, Loaded, Failed, Interrupted);

// How a view looks at an asset that is on its way.
template <class T>
class IAssetRequest {
 public:
  virtual ~IAssetRequest() = default;

  virtual AssetRequestStates State() const = 0;
  // None until it is loaded.
  virtual std::shared_ptr<const T> Asset() const = 0;
};

// Why something published couldn't be had, as logs and people's questions name it.
struct AssetBundleErrorCodes {
  static constexpr int MANIFEST_VERSION_DOWNLOAD_ERROR_PREFIX = 1700000;
  static constexpr int MANIFEST_DOWNLOAD_ERROR_PREFIX = 1800000;
  static constexpr int BUNDLE_DOWNLOAD_ERROR_PREFIX = 1900000;
  static constexpr int BUNDLE_ASSET_MISSING_ERROR = 2000000;
  static constexpr int CANT_PARSE_MANIFEST = 2000110;
  static constexpr int MANIFEST_VERSION_DOWNLOAD_NO_RESPONSE = 3700010;
  static constexpr int MANIFEST_DOWNLOAD_NO_RESPONSE = 3700020;
  static constexpr int BUNDLE_DOWNLOAD_NO_RESPONSE = 3700030;
  static constexpr int BUNDLE_REQUEST_BUNDLE_NAME_NOT_IN_MANIFEST = 3700060;

  // For the status that a server answered; 0 when it didn't.
  static int Get_MANIFEST_VERSION_DOWNLOAD_ERROR_PREFIX(int status) {
    return status ? MANIFEST_VERSION_DOWNLOAD_ERROR_PREFIX + status : MANIFEST_VERSION_DOWNLOAD_NO_RESPONSE;
  }
  static int Get_MANIFEST_DOWNLOAD_ERROR(int status) {
    return status ? MANIFEST_DOWNLOAD_ERROR_PREFIX + status : MANIFEST_DOWNLOAD_NO_RESPONSE;
  }
  static int Get_BUNDLE_DOWNLOAD_ERROR(int status) {
    return status ? BUNDLE_DOWNLOAD_ERROR_PREFIX + status : BUNDLE_DOWNLOAD_NO_RESPONSE;
  }
};

}  // namespace framework::ui
