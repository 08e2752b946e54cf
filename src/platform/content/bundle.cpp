#include "platform/content/bundle.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <stdexcept>
#include <vector>

#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "platform/device/worker.h"
#include "platform/net/http.h"
#include "platform/storage/archive.h"
#include "platform/storage/cipher.h"
#include "platform/storage/compression.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace platform {
namespace {

namespace fs = std::filesystem;

constexpr double timeout = 30;
constexpr std::size_t longestArchive = std::size_t{64} << 20;  // in bytes
constexpr std::string_view place = "bundles/";

std::set<std::string, std::less<>>& allowed() {
  static std::set<std::string, std::less<>> names;
  return names;
}

// Returns a hash to be used as the name of a folder. Addresses and versions come from servers, so they must not be part
// of a path as they are.
std::string folderName(std::string_view text) { return ToHex(HashOf(HashKind::SHA256, text)).substr(0, 32); }

fs::path allBundles() { return Device::Main().cacheFolder / "bundles"; }

fs::path folderOf(const BundleRequest& request) {
  return allBundles() / folderName(request.address) / folderName(request.version);
}

// The folders of all bundles that were used since the program began. makeRoom() doesn't delete them.
std::set<fs::path>& inUse() {
  static std::set<fs::path> folders;
  return folders;
}

void use(const fs::path& folder) {
  std::error_code ignored;
  fs::last_write_time(folder, fs::file_time_type::clock::now(), ignored);
  inUse().insert(folder);
}

std::vector<fs::path> contentsOf(const fs::path& folder) {
  std::error_code ignored;
  return {fs::directory_iterator(folder, ignored), {}};
}

std::uintmax_t sizeOf(const fs::path& folder) {
  constexpr std::uintmax_t leastOfFile = 4096;
  std::uintmax_t size = 0;
  std::error_code ignored, noFile;
  for (fs::recursive_directory_iterator entry(folder, ignored), end; entry != end; entry.increment(ignored)) {
    const std::uintmax_t length = entry->file_size(noFile);
    size += leastOfFile + (noFile ? 0 : length);
  }
  return size;
}

void makeRoom(const fs::path& all, std::uintmax_t needed, const std::set<fs::path>& kept) {
  std::vector<std::pair<fs::file_time_type, fs::path>> others;
  std::error_code ignored;
  for (const fs::path& address : contentsOf(all))
    for (const fs::path& version : contentsOf(address)) {
      needed += sizeOf(version);
      if (!kept.contains(version)) others.emplace_back(fs::last_write_time(version, ignored), version);
    }
  std::ranges::sort(others);
  for (auto oldest = others.begin(); needed > PublishedLimits::Storage && oldest != others.end(); ++oldest) {
    needed -= sizeOf(oldest->second);
    fs::remove_all(oldest->second, ignored);
    fs::remove(oldest->second.parent_path(), ignored);  // if it is empty now
  }
  if (needed > PublishedLimits::Storage) throw std::runtime_error("The other bundles take all the room there is");
}

// Unpacks the archive. The folder is either complete afterwards, or isn't created at all.
void store(std::string_view archive, const fs::path& folder) {
  const fs::path unfinished = folder.string() + "." + ToHex(RandomBytes(8));
  try {
    Unpack(archive, unfinished, PublishedLimits::Files);
    fs::remove_all(folder);
    fs::rename(unfinished, folder);
  } catch (...) {
    std::error_code ignored;
    fs::remove_all(unfinished, ignored);
    throw;
  }
}

// Deletes the other versions of the same bundle. Don't call this right after a download, because the previous version
// is still open then.
void removeOtherVersions(const fs::path& folder) {
  std::error_code ignored;
  for (const fs::path& other : contentsOf(folder.parent_path()))
    if (other != folder) fs::remove_all(other, ignored);
}

}  // namespace

Bundle::Bundle(std::string_view name, const fs::path& folder)
    : path(std::string(place) + LowerCase(name)), mounted(Content::Main().Mount(path, folder)) {}

std::string Bundle::PathOf(std::string_view name) const { return path + "/" + LowerCase(name); }

void AllowInBundles(std::initializer_list<std::string_view> names) { allowed().insert(names.begin(), names.end()); }

bool IsAllowedInBundles(std::string_view name) { return allowed().contains(name); }

bool IsPublished(std::string_view path) { return path.starts_with(place); }

bool BundleDownload::IsCached(const BundleRequest& request) {
  std::error_code unreachable;
  return !request.version.empty() && fs::is_directory(folderOf(request), unreachable);
}

BundleDownload::BundleDownload(BundleRequest request) : folder(folderOf(request)) {
  if (IsCached(request)) {
    removeOtherVersions(folder);
    use(folder);
    progress = 1;
  } else {
    work = Loop::Main().Start(nullptr, fetch(std::move(request)));
  }
}

BundleDownload::~BundleDownload() { work.Stop(); }

Steps<Wait> BundleDownload::fetch(BundleRequest request) {
  const HttpTransfer transfer(
      {.address = request.address, .onlyReads = true, .timeout = timeout, .longestAnswer = longestArchive});
  while (!transfer.Done()) {
    progress = transfer.DownloadProgress();
    co_yield NextFrame{};
  }
  const HttpResponse& response = transfer.Response();
  status = response.status;
  error = response.error;
  if (error.empty() && response.status != 200) error = fmt::format("The server answered {}", response.status);
  if (!error.empty()) co_return;

  // The worker is declared last, so that it ends before the variables that it refers to.
  const Worker worker([&, all = allBundles(), kept = inUse()](Worker::Job&) {
    if (request.checksum && Crc32(response.body) != *request.checksum)
      throw std::runtime_error("The bundle has another checksum than it should");
    makeRoom(all, response.body.size(), kept);
    store(response.body, folder);
  });
  co_yield worker.Finished();
  error = runtime::ExceptionText(worker.Failure());
  if (error.empty()) use(folder);
  progress = 1;
}

}  // namespace platform
