#pragma once

#include <string>
#include <vector>

#include "client/core/database/core_db.h"
#include "framework/ui/assets/manifest.h"

namespace framework::ui {

// A bundle in one language, as its row has it.
struct DatabaseBundleInfo {
  std::string locale;
  int version = 0;
  int alt_version = 0;
  // What its archive is checked by: the checksum, in decimal.
  std::string IV;
  std::string BundleName;
};

// A statement whose rows are bundles.
class BundleSQLiteCommand : public SimpleSQLiteCommand {
 public:
  using SimpleSQLiteCommand::SimpleSQLiteCommand;

  std::vector<DatabaseBundleInfo> ExecuteBundleQuery();
};

// The manifest of the last launch, for one at which the server can't be reached or has nothing new. Before the first
// there is that of "framework/bundles/Bundles.db" in content/, if the program comes with one: it lists the copies
// there.
class BundleTable {
 public:
  BundleTable();

  // Without bundles when there is none. The version is that of the list at this address: -1 when it isn't known.
  AssetBundleManifestV3 Read(const std::string& address);
  void Write(const AssetBundleManifestV3& manifest, const std::string& address);

 private:
  CoreDB database;
};

}  // namespace framework::ui
