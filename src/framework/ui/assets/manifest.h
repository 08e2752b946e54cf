#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/json/class_info.h"
#include "framework/ui/ui.h"

// The list of the bundles that an operator publishes. The JSON document's keys are the names of these members.
namespace framework::ui {

// A file of a bundle, without its extension.
struct Asset {
  std::string name;

  RECORD(Asset);
};

// A bundle in one language.
struct ListingPlatformVersioning {
  std::string platform;
  std::string locale;  // "en_US"
  int version = 0;
  // The version of the copy in the program's own content that is as good; -1 for none.
  int alt_version = -1;
  std::uint32_t CRC = 0;

  RECORD(ListingPlatformVersioning);
};

// A copy that the program comes with.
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
  // Above 0, it is always loaded; the larger, the sooner.
  std::int64_t timesensitive = 0;

  // In this language, else in English; none where it has neither.
  const ListingPlatformVersioning* GetListingPlatformVersioning(std::string_view locale) const;
  // Where the server has it: "en_US/NAME.engine3d".
  std::string PathMap(const ListingPlatformVersioning& versioning) const;
  // The folder of content/ with the copy that stands for this version; empty for none.
  std::string AltPathMap(const ListingPlatformVersioning& versioning) const;

  RECORD(AssetBundleDescriptorV3);
};

struct AssetBundleManifestV3 {
  // Each bundle is looked at at every start, and those that are wanted early are asked for one by one.
  static constexpr std::size_t MostListed = 2000;
  // Files, languages and copies of all bundles together. They are read at every start.
  static constexpr std::size_t MostParts = 50'000;

  std::string platform;
  std::vector<AssetBundleDescriptorV3> bundles;
  // Those to have on the device early. Bundles of texts, whose names begin with "loc", are so without being named.
  std::vector<std::string> preloadBundles;
  int version = 0;
  std::vector<std::string> forceloadBundles;

  // Whether it lists so many that it must be a mistake.
  bool IsTooLong() const;
  std::vector<std::string> GetPreloadBundles() const;
  // Those that are always loaded, in the order in which they are.
  std::vector<std::string> GetForceLoadBundles() const;

  RECORD(AssetBundleManifestV3);
};

}  // namespace framework::ui
