#pragma once

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "platform/content/content.h"
#include "runtime/wait.h"

namespace platform {

// Content that is downloaded apart from the program, such as news or corrected texts. A bundle is a folder of files
// like those of content/, with names in lower case. While a Bundle exists, its files are found below "bundles/NAME/" in
// content/, and they refer to each other by these paths. Its templates can use all of the program's own content.
//
// Somebody who controls a bundle can only use it to show something: see AllowInBundles(). Its pictures are PNG or JPEG
// files, and its fonts are those of the program.
//
// Destroying a Bundle unloads its content. Pictures and texts that are still in use stay valid.
class Bundle {
 public:
  // Only one bundle of each name can be open at a time.
  Bundle(std::string_view name, const std::filesystem::path& folder);

  // Returns the path of something in this bundle, for Content::Load(). Letter case doesn't matter.
  std::string PathOf(std::string_view name) const;
  // Returns nullptr if the bundle has no such content.
  template <class T>
  std::shared_ptr<const T> Find(std::string_view name) const {
    return Content::Main().Find<T>(PathOf(name));
  }

 private:
  std::string path;
  Subscription mounted;
};

// Allows the templates of bundles to have components of these classes, and to call these operations ("Door.Slam") in
// their listeners. All other components and calls are left out, with an error in the log. References in these templates
// can't lead to objects outside of them.
//
// A bundle's template can contain a template of the program. Then the same limits apply to everything that comes from
// the program's template.
void AllowInBundles(std::initializer_list<std::string_view> names);
bool IsAllowedInBundles(std::string_view name);
// Whether this path of content/ lies in a bundle.
bool IsPublished(std::string_view path);

// Limits on the memory, storage and time that bundles can use. Without them, a file of a few bytes could demand any
// amount. Content that exceeds a limit is left out, with an error in the log. If the archive has too many files, or
// there is no room for it, the download fails.
struct PublishedLimits {
  // The most files that an archive may contain. The program lists all of them whenever it opens the bundle.
  static constexpr std::size_t Files = 5000;
  // Bytes in a text or JSON file. A frame has to wait until such a file is read.
  static constexpr std::size_t File = 3'000'000;
  // Bytes of all bundles that are kept on the device.
  static constexpr std::uintmax_t Storage = 1'000'000'000;
  // Limits for one tree of objects: how many parts it has, how many bytes its JSON text has, and how many levels. A
  // template that occurs several times in the tree counts each time.
  static constexpr std::size_t Parts = 5000;  // objects, components and settings
  static constexpr std::size_t Text = 1'000'000;
  static constexpr int Depth = 60;
  // The most errors that are logged for one tree of objects. Each error takes time, so the rest of the tree's JSON
  // members is skipped after this many.
  static constexpr int Faults = 50;
  // The most decoded pixels that all downloaded pictures together may have at the same time.
  static constexpr std::int64_t Pixels = 40'000'000;
  // The most pixels that a frame may read or paint to show all objects from bundles.
  static constexpr double Work = 60'000'000;
};

struct BundleRequest {
  // The address of an archive with the bundle's files: see storage/archive.h.
  std::string address;
  // Any text that changes with the bundle, such as its hash. A version that was downloaded before is taken from the
  // cache without asking the server. If this is empty, the server is always asked.
  std::string version;
  // The CRC-32 that the archive must have.
  std::optional<std::uint32_t> checksum;
};

// Downloads a bundle into the device's cache folder. Destroying this object cancels the download. If there isn't enough
// room, the bundles that haven't been used for the longest time are deleted.
//
//   BundleDownload download({.address = address, .version = hash});
//   co_yield download.Finished();
//   if (download.Error().empty()) news.emplace("news", download.Folder());
class BundleDownload {
 public:
  explicit BundleDownload(BundleRequest request);
  ~BundleDownload();
  BundleDownload(const BundleDownload&) = delete;
  BundleDownload& operator=(const BundleDownload&) = delete;

  static bool IsCached(const BundleRequest& request);

  bool Done() const { return work.Ended(); }
  RoutineHandle Finished() const { return work; }
  float Progress() const { return progress; }
  // Why it failed; empty when it didn't.
  const std::string& Error() const { return error; }
  // The HTTP status of the server's answer, such as 404; 0 if it didn't answer, or wasn't asked.
  int Status() const { return status; }
  // The folder with the bundle's files, once the download has finished without an error.
  const std::filesystem::path& Folder() const { return folder; }

 private:
  Steps<Wait> fetch(BundleRequest request);

  const std::filesystem::path folder;
  float progress = 0;
  std::string error;
  int status = 0;
  RoutineHandle work;
};

}  // namespace platform
