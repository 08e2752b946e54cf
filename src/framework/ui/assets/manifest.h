#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/json/class_info.h"
#include "framework/ui/ui.h"

// The JSON document that lists the published bundles of assets. Its keys are the names of the struct members below.
namespace framework::ui {

// A file of a bundle, without its extension.
struct Asset {
  std::string name;

  RECORD(Asset);
};

// The version of a bundle in one language.
struct ListingPlatformVersioning {
  std::string platform;
  std::string locale;  // "en_US"
  int version = 0;
  // The version of the bundle's equivalent copy in the program's own content; -1 if there is none.
  int alt_version = -1;
  std::uint32_t CRC = 0;

  RECORD(ListingPlatformVersioning);
};

// Identifies the program's own copy of a bundle.
struct PrecachedPlatformVersioning {
  std::string alt_locale;
  std::string alt_platform;
  int alt_version = 0;

  RECORD(PrecachedPlatformVersioning);
};

struct AssetBundleDescriptorV3 {
  std::string name;
  std::vector<Asset> assets;
  std::vector<ListingPlatformVersioning> versionings;
  std::vector<PrecachedPlatformVersioning> precached;
  // If this is above 0, the bundle is always loaded; the larger, the sooner.
  std::int64_t timesensitive = 0;

  // Returns the entry for this language, else the one for English, else nullptr.
  const ListingPlatformVersioning* GetListingPlatformVersioning(std::string_view locale) const;
  // Returns the bundle's path on the server: "en_US/NAME.engine3d".
  std::string PathMap(const ListingPlatformVersioning& versioning) const;
  // The program comes with copies of some bundles. Returns the folder in content/ with the copy that has the same
  // content as this version of the bundle. Returns an empty string if there is no such copy.
  std::string AltPathMap(const ListingPlatformVersioning& versioning) const;

  RECORD(AssetBundleDescriptorV3);
};

struct AssetBundleManifestV3 {
  // The limit for each of `bundles`, `preloadBundles` and `forceloadBundles`. Longer lists would slow down every start
  // of the program, which goes through `bundles` and requests each bundle of the other two.
  static constexpr std::size_t MostListed = 2000;
  // The limit for the `assets`, `versionings` and `precached` of all bundles together. All of them are read at every
  // start.
  static constexpr std::size_t MostParts = 50'000;

  std::string platform;
  std::vector<AssetBundleDescriptorV3> bundles;
  // The bundles to download early, before they are needed. Bundles of texts, whose names begin with "loc", needn't be
  // listed.
  std::vector<std::string> preloadBundles;
  int version = 0;
  std::vector<std::string> forceloadBundles;

  // Returns whether one of the limits above is exceeded, which must be a mistake.
  bool IsTooLong() const;
  std::vector<std::string> GetPreloadBundles() const;
  // Returns the bundles that are always loaded, in the order in which they are loaded.
  std::vector<std::string> GetForceLoadBundles() const;

  RECORD(AssetBundleManifestV3);
};

}  // namespace framework::ui
