/*
 * Turns a manifest into rows of three SQLite tables and back. Write() replaces all rows in one
 * transaction, and Read() joins them again by bundle name. What has no column of its own is folded
 * into other data: force-loaded bundles are stored as a list that is already in loading order, and
 * the program's own copies are derived from alt_version. The lists of names are joined with
 * commas, which namesIn() undoes.
 */
#include "framework/ui/assets/bundle_table.h"

#include <utility>

#include "foundation/util/ordered_map.h"
#include "foundation/util/text.h"
#include "platform/content/content.h"
#include "platform/device/device.h"
#include "platform/storage/cipher.h"

namespace framework::ui {
namespace {

constexpr Table bundleTable{
    "Bundles",
    "locale TEXT NOT NULL, version INT NOT NULL, alt_version INT NOT NULL, IV TEXT, BundleName TEXT NOT NULL"};
// Maps each asset to the names of the bundles that contain it, separated by commas.
constexpr StringPairTable assetTable{"BundleAssets"};
constexpr StringPairTable factTable{"ManifestFacts"};

// Returns the key under which the version of the manifest from this address is stored. Each address has its own key,
// because the versions of different servers can't be compared.
std::string versionAt(const std::string& address) { return "version at " + address; }

// Skips empty pieces, because Write() puts a comma after each owner: "a,b," gives a and b, and an
// empty list gives no names.
std::vector<std::string> namesIn(const std::string& list) {
  std::vector<std::string> names;
  for (const std::string_view name : Split(list, ','))
    if (!name.empty()) names.emplace_back(name);
  return names;
}

DatabaseConfig configuration() {
  DatabaseConfig config{.SchemaVersion = 1, .DbPath = Device::Main().persistentFolder / "Bundles.db"};
  config.PrebuiltPath = Content::Main().File("framework/bundles/Bundles", {".db"});
  // The hash of the content serves as the version, so a changed file gets a different version
  // without a number to maintain. With an empty path there is nothing to hash.
  if (!config.PrebuiltPath.empty())
    config.PrebuiltVersion = ToHex(HashOf(HashKind::MD5, Content::ReadFile(config.PrebuiltPath)));
  return config;
}

}  // namespace

// Reads the columns by position, so the query must select locale, version, alt_version, IV and
// BundleName in exactly this order. A text without a value becomes an empty string.
std::vector<DatabaseBundleInfo> BundleSQLiteCommand::ExecuteBundleQuery() {
  std::vector<DatabaseBundleInfo> bundles;
  for (Begin(); SingleStep();)
    bundles.push_back({.locale = Text(0).value_or(""),
                       .version = static_cast<int>(Int(1)),
                       .alt_version = static_cast<int>(Int(2)),
                       .IV = Text(3).value_or(""),
                       .BundleName = Text(4).value_or("")});
  return bundles;
}

BundleTable::BundleTable() : database(configuration(), {bundleTable, assetTable, factTable}) {}

AssetBundleManifestV3 BundleTable::Read(const std::string& address) {
  // Stays -1 if the stored version belongs to another address. The bundles are returned all the
  // same.
  AssetBundleManifestV3 manifest{.version = -1};
  OrderedMap<std::string, AssetBundleDescriptorV3> bundles;
  database.Attempt("BundleTable.Read", [&](const SQLiteConnection& connection) {
    BundleSQLiteCommand select(connection, "SELECT locale, version, alt_version, IV, BundleName FROM Bundles");
    for (const DatabaseBundleInfo& row : select.ExecuteBundleQuery()) {
      // A bundle has one row for each language. The first row creates the descriptor, and later
      // ones add to it.
      AssetBundleDescriptorV3& bundle = bundles[row.BundleName];
      // The column IV holds the CRC as decimal text; text that isn't a number gives 0.
      bundle.versionings.push_back({.locale = row.locale,
                                    .version = row.version,
                                    .alt_version = row.alt_version,
                                    .CRC = TryParseNumber<std::uint32_t>(row.IV).value_or(0)});
      // Precached copies have no table. An entry is made from the same locale and alt_version, so
      // AltPathMap() finds it for this versioning.
      if (row.alt_version >= 0) bundle.precached.push_back({.alt_locale = row.locale, .alt_version = row.alt_version});
    }
  });
  // An asset with the owners "x,y," is added to both x and y. A bundle that has no row in Bundles
  // is created here.
  for (const auto& [asset, owners] : database.ReadAll(assetTable))
    for (const std::string& bundle : namesIn(owners)) bundles[bundle].assets.push_back({asset});
  for (auto& [name, bundle] : bundles) {
    bundle.name = name;
    manifest.bundles.push_back(std::move(bundle));
  }
  for (const auto& [fact, value] : database.ReadAll(factTable)) {
    if (fact == versionAt(address)) manifest.version = TryParseNumber<int>(value).value_or(-1);
    if (fact == "preloadBundles") manifest.preloadBundles = namesIn(value);
    if (fact == "forceloadBundles") manifest.forceloadBundles = namesIn(value);
  }
  return manifest;
}

void BundleTable::Write(const AssetBundleManifestV3& manifest, const std::string& address) {
  database.BeginTransaction();
  // The facts are cleared too, so only the address written last has a version. The transaction
  // keeps the old rows in place if the program ends before EndTransaction().
  for (const Table& table : {bundleTable, Table(assetTable), Table(factTable)}) database.Clear(table);
  OrderedMap<std::string, std::string> assets;
  database.Attempt("BundleTable.Write", [&](const SQLiteConnection& connection) {
    SimpleSQLiteCommand insert(connection, "INSERT INTO Bundles VALUES (?, ?, ?, ?, ?)");
    for (const AssetBundleDescriptorV3& bundle : manifest.bundles) {
      for (const ListingPlatformVersioning& each : bundle.versionings)
        insert.Run(each.locale, each.version, each.alt_version, std::to_string(each.CRC), bundle.name);
      // The table has one entry for each asset, so its owners are gathered first: an asset in a
      // and b gets "a,b,". Bundle names must not contain commas.
      for (const Asset& asset : bundle.assets) assets[asset.name] += bundle.name + ',';
    }
  });
  database.Insert(assetTable, {assets.begin(), assets.end()});
  // Stores the computed order, because timesensitive isn't stored. After Read() it is 0 for each
  // bundle, and GetForceLoadBundles() returns this list unchanged.
  database.Insert(factTable, {{versionAt(address), std::to_string(manifest.version)},
                              {"preloadBundles", JoinString(manifest.preloadBundles, ",")},
                              {"forceloadBundles", JoinString(manifest.GetForceLoadBundles(), ",")}});
  database.EndTransaction();
}

}  // namespace framework::ui
