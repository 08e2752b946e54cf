// Tests that a frame in which nothing changed allocates no more memory when there is more on the screen. The sanitizer
// counts the allocations.

#if __has_feature(address_sanitizer)

#include <sanitizer/allocator_interface.h>

#include <atomic>

#include "platform/device/device.h"
#include "platform/frame_picture.h"
#include "platform/ui/ui_test.h"
#include "support/gallery/gallery.h"
#include "support/temporary_folder.h"

namespace platform {
namespace {

std::atomic<int> allocations = 0;

class IdleTest : public UiTest {
 protected:
  IdleTest() {
    static const int installed = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, std::size_t) { ++allocations; }, [](const volatile void*) {});
    EXPECT_NE(installed, 0);
  }
  int CountFrame() {
    for (int frame = 0; frame < 5; ++frame) RunFrame();
    // Waits for the threads that draw large pictures.
    FramePicture();
    RunFrame();
    allocations = 0;
    RunFrame();
    return allocations;
  }

  TemporaryFolder home;
  Device device{{.home = home.Path()}};
};

TEST_F(IdleTest, AFullScreenAllocatesNoMoreThanAnEmptyOne) {
  const int empty = CountFrame();
  for (std::string_view scene : {"board", "looks", "widgets", "texts", "layouts"}) {
    gallery::OpenGallery(scene);
    EXPECT_LE(CountFrame(), empty + 3) << scene;
  }
}

}  // namespace
}  // namespace platform

#endif
