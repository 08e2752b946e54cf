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

// Content that comes apart from the program: news, texts that were mended. It is a folder of files like those of
// content/, with names in lower case. While it is open they lie at "bundles/NAME/" there, which is also how they refer
// to each other; its templates can use all of the program's own content.
//
// Whoever has power over a bundle may show something, and do nothing else: see AllowInBundles(). Its pictures are PNG
// or JPEG files, and its fonts those of the program.
//
// Closing it forgets what was loaded from it. Whoever still holds a picture or a text keeps it.
class Bundle {
 public:
  // Of each name one can be open at a time.
  Bundle(std::string_view name, const std::filesystem::path& folder);

  // Where something of it lies in content/, for Content::Load(). Letter case doesn't matter.
  std::string PathOf(std::string_view name) const;
  // None when it has no such thing.
  template <class T>
  std::shared_ptr<const T> Find(std::string_view name) const {
    return Content::Main().Find<T>(PathOf(name));
  }

 private:
  std::string path;
  Subscription mounted;
};

// Lets templates of bundles have components of these classes, and their listeners call these operations ("Door.Slam").
// Whatever else they name is left out, with an error in the log: also in the program's own templates that they place.
// No way in them leads to an object outside.
void AllowInBundles(std::initializer_list<std::string_view> names);
bool IsAllowedInBundles(std::string_view name);
// Whether this path of content/ lies in a bundle.
bool IsPublished(std::string_view path);

// How much of the device they can take, for a few bytes can describe or claim any amount. What is beyond is left out,
// with an error in the log.
struct PublishedLimits {
  // Of an archive. They are listed at every start, and one tree of objects can't use more.
  static constexpr std::size_t Files = 5000;
  // In bytes, of a file of texts or JSON. A frame waits until it is read.
  static constexpr std::size_t File = 3'000'000;
  // Of all that is kept on the device.
  static constexpr std::uintmax_t Storage = 1'000'000'000;
  // Of a tree of objects. What stands in a template counts again each time that it is placed.
  static constexpr std::size_t Parts = 5000;  // objects, components and settings
  static constexpr std::size_t Text = 1'000'000;
  static constexpr int Depth = 60;
  // That are told. Each takes its time, so after them no more members are read.
  static constexpr int Faults = 50;
  // Of all published pictures that there are at a time, unpacked.
  static constexpr std::int64_t Pixels = 40'000'000;
  // Of all that is shown at a time, in pixels that a frame has to read or to paint.
  static constexpr double Work = 60'000'000;
};

struct BundleRequest {
  // Of an archive with the bundle's files: see storage/archive.h.
  std::string address;
  // Any text that changes with the bundle, such as its hash. A version that was fetched before is taken from the cache
  // without a word to the server; without one the server is always asked.
  std::string version;
  // The CRC-32 that the archive must have.
  std::optional<std::uint32_t> checksum;
};

// Brings a bundle into the device's cache folder. Dropping it ends the download. Where there is no more room for it,
// those go that were used least lately.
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
  // What the server answered, such as 404; 0 when it didn't, or wasn't asked.
  int Status() const { return status; }
  // Where its files lie, once it is done without an error.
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
