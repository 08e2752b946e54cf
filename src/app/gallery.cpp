// Shows pages with the features of the platform layer and with all of the art. With --show, shows a single scene,
// template or picture instead:
//
//   gallery [PAGE [console]] [--picture=FILE]
//   gallery --show PATH [--awake] [--picture=FILE]
//
// The buttons at the top turn the pages, and so do Page Up, Page Down and the shoulder buttons of a gamepad. The back
// quote key opens the console. --show displays things without animations and game logic, unless --awake is given. At
// the end, --show logs visible flaws, such as text that doesn't fit. With --picture, there is no window.

#include "support/gallery/gallery.h"

#include <algorithm>
#include <exception>
#include <iterator>
#include <stdexcept>
#include <utility>
#include <vector>

#include "platform/app.h"
#include "platform/device/device.h"
#include "runtime/log.h"
#include "support/gallery/gallery_client.h"
#include "support/gallery/gallery_pictures.h"
#include "support/inspection/exhibit.h"
#include "support/inspection/flaws.h"

int main(int argc, char** argv) try {
  auto options = platform::Options::FromCommandLine(argc, argv);
  if (!options.picture.empty()) {
    options.headless = true;
    if (options.frames == 0) options.frames = 3;
  }
  platform::Platform program(std::move(options));
  const platform::Device device({.package = "vorn-gallery"});
  inspection::LoadEnglishTexts();

  const auto& arguments = program.Settings().arguments;
  const auto show = std::ranges::find(arguments, "--show");
  if (show == arguments.end()) {
    gallery::StartClient();
    std::vector<gallery::GalleryPage> morePages = {
        {"client", "Logs"}, {"prompts", "Prompts"}, {"pointing", "Pointing"}, {"places", "Places"}};
    std::ranges::copy(gallery::PicturePages, std::back_inserter(morePages));
    gallery::OpenGallery(arguments.empty() ? gallery::GalleryPages[0].name : arguments[0], morePages);
    program.Run();
    return 0;
  }

  if (show + 1 == arguments.end()) throw std::invalid_argument("The option --show needs a path such as ui/button");
  gallery::RegisterAll();
  using inspection::Behaviour;
  inspection::Exhibit(show[1], std::ranges::count(arguments, "--awake") ? Behaviour::Running : Behaviour::Removed);
  program.Run();
  for (const std::string& flaw : inspection::FlawsOnScreen()) runtime::LogWarning(flaw);
} catch (const std::exception& error) {
  runtime::LogError(error.what());
  return 1;
}
