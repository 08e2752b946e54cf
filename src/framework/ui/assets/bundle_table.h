#pragma once

#include <string>
#include <vector>

#include "client/core/database/core_db.h"
#include "framework/ui/assets/manifest.h"

namespace framework::ui {

// A row of the table of bundles: one bundle in one language.
struct DatabaseBundleInfo {
  std::string locale;
  int version = 0;
  int alt_version = 0;
  // The checksum of the bundle's archive, as a decimal number.
  std::string IV;
  std::string BundleName;
};

// A query for rows of the table of bundles.
class BundleSQLiteCommand : public SimpleSQLiteCommand {
 public:
  using SimpleSQLiteCommand::SimpleSQLiteCommand;

  std::vector<DatabaseBundleInfo> ExecuteBundleQuery();
};

// Stores the last manifest (the list of published bundles), for launches at which the server can't be reached or has
// nothing new.
//
// The program may come with a first manifest, "framework/bundles/Bundles.db" in content/, which lists the program's own
// copies of bundles. It is used until another one is stored.
class BundleTable {
 public:
  BundleTable();

  // Returns a manifest without bundles if none is stored. The version is -1 unless the manifest was downloaded from
  // `address`.
  AssetBundleManifestV3 Read(const std::string& address);
  void Write(const AssetBundleManifestV3& manifest, const std::string& address);

 private:
  CoreDB database;
};

}  // namespace framework::ui
