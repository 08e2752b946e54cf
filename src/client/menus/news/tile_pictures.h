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

// Deletes the files that none of these needs, and fetches the missing ones, one after the other. One that fails is
// logged, and tried again with the next feed.
Steps<Wait> KeepTilePictures(std::vector<TileImage> images, std::string client);

// None when neither the client nor the device has it.
PicturePtr LoadTilePicture(const TileImage& image);

}  // namespace client::menus
