// Shows what the platform layer can do, page by page: gallery [--headless --frames=3 --picture=FILE] [PAGE [console]]
//
// The buttons at the top turn the pages, and so do Page Up, Page Down and the shoulders of a gamepad. The back quote
// opens the console.

#include "support/gallery/gallery.h"

#include <exception>

#include "platform/app.h"
#include "platform/device/device.h"
#include "runtime/log.h"
#include "support/gallery/gallery_client.h"

int main(int argc, char** argv) try {
  platform::Platform program(platform::Options::FromCommandLine(argc, argv));
  const platform::Device device({.package = "vorn-gallery"});
  gallery::StartClient();
  constexpr platform::GalleryPage clientPages[] = {{"client", "Logs"}};
  const auto& arguments = program.Settings().arguments;
  platform::OpenGallery(arguments.empty() ? platform::GalleryPages[0].name : arguments[0], clientPages);
  program.Run();
} catch (const std::exception& error) {
  runtime::LogError(error.what());
  return 1;
}
