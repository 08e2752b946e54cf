#pragma once

#include <string>
#include <vector>

#include "client/menus/menus.h"
#include "client/online/publications/feed.h"
#include "platform/content/picture.h"
#include "runtime/wait.h"

// The pictures of the news. Those that the client doesn't have itself are downloaded once, and kept on the device for
// as long as a tile shows them.
namespace client::menus {

// Deletes the files that none of these images needs, and downloads the missing ones, one after the other. A failed
// download is logged, and tried again when news next arrives.
Steps<Wait> KeepTilePictures(std::vector<TileImage> images, std::string client);

// Returns nullptr if the picture is neither part of the client nor downloaded.
PicturePtr LoadTilePicture(const TileImage& image);

}  // namespace client::menus
