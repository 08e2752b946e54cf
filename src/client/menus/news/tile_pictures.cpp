/*
 * Finds the pictures of the news tiles, either among the game's own assets or among files
 * downloaded to the device. KeepTilePictures() determines which files the given images need,
 * deletes the other recorded ones, and downloads the missing ones one after the other.
 * LoadTilePicture() only reads, and returns nullptr for what hasn't arrived. Both rely on the
 * preference CurrentDownloadedOlvyByteImages, which lists the wanted file names and is written
 * before the files exist.
 */
#include "client/menus/news/tile_pictures.h"

#include <algorithm>
#include <exception>
#include <filesystem>
#include <memory>
#include <string_view>
#include <system_error>
#include <utility>

#include "client/core/assets/sprites.h"
#include "client/online/web/web_request.h"
#include "client/shell/settings/prefs.h"
#include "foundation/util/ordered_map.h"
#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "platform/device/worker.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

namespace fs = std::filesystem;

constexpr std::size_t longestPicture = std::size_t{16} << 20;  // in bytes

fs::path pictureFolder() {
  const std::string space = LoginPrefs().SettingNamespace.Get();
  // With the namespace "beta", the folder is "Images_beta"; without one, it is "Images".
  return Device::Main().persistentFolder / (space.empty() ? "Images" : "Images_" + space);
}

bool isDownloaded(std::string_view file) {
  std::error_code unreadable;
  // A listed name may belong to a download that failed or hasn't ended, so the file itself must
  // exist, too.
  return std::ranges::count(Split(Prefs().CurrentDownloadedOlvyByteImages.Get(), ','), file) &&
         fs::exists(pictureFolder() / file, unreadable);
}

PicturePtr ownPicture(const TileImage& image) {
  // The shape's numeric value is the index, so the order must match TileShape, and a new shape
  // needs an entry here. For the token "abc" and a shape with the value 1, the first attempt is
  // "abc_olvybyte_png_Tile_Horizontal" in the sheet "abc_olvybyte_png".
  constexpr const char* cropsByShape[] = {"Tile_Vertical", "Tile_Horizontal", "Tile_Rectangle", "Default"};
  for (const char* ending : {"_olvybyte_png", "_cardimages_png"}) {
    const std::string sheet = image.token + ending;
    if (PicturePtr found = Loader::LoadSprite(sheet, sheet + '_' + cropsByShape[static_cast<int>(image.shape)]))
      return found;
  }
  // The picture may also be an asset that is named like `image.token` or `image.path`. If the asset contains several
  // pictures, the one whose name ends with "_default" is used.
  if (PicturePtr found = Loader::LoadSprite(image.token, image.token + "_default")) return found;
  return Loader::LoadSprite(image.path, image.path + "_default");
}

void storeAsPng(std::string bytes, const fs::path& file) {
  // Decodes the picture and encodes it again, so the file is a PNG whatever format the server
  // sent.
  const PicturePtr picture = Picture::FromBytes(std::move(bytes));
  fs::create_directories(file.parent_path());
  files::Write(file, picture->ToPng(), files::Durable::No);
}

Steps<Wait> downloadPicture(std::string address, fs::path file) {
  const auto request = std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = address, .onlyReads = true, .longestAnswer = longestPicture});
  request->Ignore404 = true;
  co_yield request;
  std::string error = request->Response().ErrorMessage.value_or("");
  if (error.empty()) {
    // The job uses this routine's local variables by reference, so the routine must wait for it.
    // If storing fails, the error is logged like that of a request, and the caller goes on with
    // the next picture.
    const Worker worker([&](Worker::Job&) { storeAsPng(request->Response().Text(), file); });
    co_yield worker.Finished();
    error = runtime::ExceptionText(worker.Failure());
  }
  if (!error.empty()) LogError("Had a problem loading image from {}, error: {}", address, error);
}

}  // namespace

Steps<Wait> KeepTilePictures(std::vector<TileImage> images, std::string client) {
  OrderedSet<std::string> inUse;
  std::vector<std::pair<std::string, std::string>> missing;  // paths on the server and local file names
  for (const TileImage& image : images) {
    const auto file = ImageFileName(image.path);
    // Skips duplicates and pictures that the game itself contains. The latter don't get into
    // `inUse`, so an earlier download of such a picture is deleted below.
    if (!file || inUse.contains(*file) || ownPicture(image)) continue;
    inUse.insert(*file);
    // This check reads the stored list, so it has to happen before the list is replaced below.
    if (!isDownloaded(*file)) missing.emplace_back(image.path, *file);
  }

  const std::string downloaded = Prefs().CurrentDownloadedOlvyByteImages.Get();
  for (const std::string_view listed : Split(downloaded, ',')) {
    std::error_code ignored;
    if (const auto file = ImageFileName(listed); file && !inUse.contains(*file))
      fs::remove(pictureFolder() / *file, ignored);
  }
  // Records the names of the files before the download. If the program ends during it, a later call can still delete
  // them.
  Prefs().CurrentDownloadedOlvyByteImages.Set(JoinString(inUse, ","));

  const std::string server = Replace(Prefs().OlvyBytesImageURL.Get(), "{0}", client);
  // Without a server, the old files are still cleaned up, but nothing is downloaded.
  if (server.empty()) co_return;
  for (const auto& [path, file] : missing) co_yield Each(downloadPicture(server + '/' + path, pictureFolder() / file));
}

PicturePtr LoadTilePicture(const TileImage& image) {
  // The same precedence as in KeepTilePictures(), which doesn't download a picture that the game
  // has.
  if (PicturePtr own = ownPicture(image)) return own;
  const auto file = ImageFileName(image.path);
  if (!file || !isDownloaded(*file)) return nullptr;
  try {
    return Picture::FromBytes(files::Read(pictureFolder() / *file));
  } catch (const std::exception& error) {
    LogError("The picture {} of the news can't be read: {}", *file, error.what());
    return nullptr;
  }
}

}  // namespace client::menus
