#pragma once

#include <memory>

#include "client/core/database/core_db.h"
#include "framework/online/cards/data_cache.h"

namespace framework::online {

// Caches data from the server in a file. Deletes damaged data, so that the next request gets it again.
class DataCacheStore final : public Component, public IDataCacheRepository {
 public:
  bool enabled = true;

  bool Enabled() const override { return enabled; }
  void Write(const ChecksumDiff& diff) override;
  Checksums GetChecksums(const std::string& dataType) override;
  ChecksumDiff GetCachedDiff(const std::string& dataType) override;
  void Clear(const std::string& dataType) override;

  RECORD(DataCacheStore);

 private:
  CoreDB& file();

  std::unique_ptr<CoreDB> database;
};

}  // namespace framework::online
