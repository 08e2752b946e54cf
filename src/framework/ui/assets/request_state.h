#pragma once

#include <memory>

#include "foundation/util/enum_names.h"
#include "framework/ui/ui.h"

namespace framework::ui {

VORN_ENUM(AssetRequestStates, Initialized, Loading, Loaded, Failed, Interrupted);

// What a view needs to know about an asset that may still be loading.
template <class T>
class IAssetRequest {
 public:
  virtual ~IAssetRequest() = default;

  virtual AssetRequestStates State() const = 0;
  // Returns nullptr until the asset is loaded.
  virtual std::shared_ptr<const T> Asset() const = 0;
};

// Error codes for published content that couldn't be loaded, as they appear in logs and users' questions.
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

  // `status` is the HTTP status of the server's answer, or 0 if there was none.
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
