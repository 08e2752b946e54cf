/*
 * Answers questions about a manifest: which version of a bundle suits a language, where its files
 * are, and which bundles to load early. PathMap() and AltPathMap() take a versioning, so their
 * paths follow the language that was found, not the one that was asked for. The descriptions at
 * the end tie the members to their JSON keys.
 */
#include "framework/ui/assets/manifest.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <utility>

#include "client/core/localization/locale.h"
#include "foundation/json/json.h"

namespace framework::ui {

const ListingPlatformVersioning* AssetBundleDescriptorV3::GetListingPlatformVersioning(std::string_view locale) const {
  // The order matters: a bundle with entries for en_US and de_DE gives de_DE for "de_DE", but
  // en_US for "fr_FR".
  for (const std::string_view wanted : {locale, EnumUtil::GetName(Locale::en_US)})
    if (const auto found = std::ranges::find(versionings, wanted, &ListingPlatformVersioning::locale);
        found != versionings.end())
      return &*found;
  return nullptr;
}

std::string AssetBundleDescriptorV3::PathMap(const ListingPlatformVersioning& versioning) const {
  return fmt::format("{}/{}.engine3d", versioning.locale, name);
}

// Both locale and alt_version must match, since a copy of another version has other content. For
// the bundle cards with en_US and 3, the result is "framework/bundles/en_US/en_US_cards_3".
std::string AssetBundleDescriptorV3::AltPathMap(const ListingPlatformVersioning& versioning) const {
  for (const PrecachedPlatformVersioning& copy : precached)
    if (copy.alt_locale == versioning.locale && copy.alt_version == versioning.alt_version)
      return fmt::format("framework/bundles/{0}/{0}_{1}_{2}", copy.alt_locale, name, copy.alt_version);
  return "";
}

bool AssetBundleManifestV3::IsTooLong() const {
  std::size_t parts = 0;
  for (const AssetBundleDescriptorV3& bundle : bundles)
    parts += bundle.assets.size() + bundle.versionings.size() + bundle.precached.size();
  // The limits themselves are allowed: 50,000 parts pass, and 50,001 are too many.
  return parts > MostParts || std::max({bundles.size(), preloadBundles.size(), forceloadBundles.size()}) > MostListed;
}

// Names with "loc" are appended without looking for duplicates, so a bundle that is also listed
// appears twice.
std::vector<std::string> AssetBundleManifestV3::GetPreloadBundles() const {
  std::vector<std::string> names = preloadBundles;
  for (const AssetBundleDescriptorV3& bundle : bundles)
    if (bundle.name.starts_with("loc")) names.push_back(bundle.name);
  return names;
}

std::vector<std::string> AssetBundleManifestV3::GetForceLoadBundles() const {
  std::vector<std::pair<std::int64_t, std::string>> urgent;
  for (const AssetBundleDescriptorV3& bundle : bundles)
    if (bundle.timesensitive > 0) urgent.emplace_back(bundle.timesensitive, bundle.name);
  // Listed names get the lowest urgency, 1. With timesensitive 5 for a and 20 for b, and c listed,
  // the order is b, a, c.
  for (const std::string& name : forceloadBundles) urgent.emplace_back(1, name);
  // The sort must be stable, so that names of equal urgency keep their order. The list that
  // BundleTable stores relies on this.
  std::ranges::stable_sort(urgent, std::greater(), &std::pair<std::int64_t, std::string>::first);

  std::vector<std::string> names;
  for (auto& [urgency, name] : urgent) names.push_back(std::move(name));
  return names;
}

// clang-format off
DESCRIBE_RECORD(Asset, void,
                MEMBER(name, "name"))
DESCRIBE_RECORD(ListingPlatformVersioning, void,
                MEMBER(platform, "platform"),
                MEMBER(locale, "locale"),
                MEMBER(version, "version"),
                MEMBER(alt_version, "alt_version"),
                MEMBER(CRC, "CRC"))
DESCRIBE_RECORD(PrecachedPlatformVersioning, void,
                MEMBER(alt_locale, "alt_locale"),
                MEMBER(alt_platform, "alt_platform"),
                MEMBER(alt_version, "alt_version"))
DESCRIBE_RECORD(AssetBundleDescriptorV3, void,
                MEMBER(name, "name"),
                MEMBER(assets, "assets"),
                MEMBER(versionings, "versionings"),
                MEMBER(precached, "precached"),
                MEMBER(timesensitive, "timesensitive"))
DESCRIBE_RECORD(AssetBundleManifestV3, void,
                MEMBER(platform, "platform"),
                MEMBER(bundles, "bundles"),
                MEMBER(preloadBundles, "preloadBundles"),
                MEMBER(version, "version"),
                MEMBER(forceloadBundles, "forceloadBundles"))
// clang-format on

}  // namespace framework::ui
