/*
 * Opens the gallery without a window, loads each of its pages as a scene, and gathers the paths of
 * the images shown, to check that each .svg or .png picture under art/ turns up exactly once.
 */
#include "support/gallery/gallery_pictures.h"

#include <set>
#include <string>

#include "platform/platform_test.h"
#include "platform/scene/scene_file.h"
#include "platform/ui/image.h"
#include "runtime/scene.h"

namespace platform {
namespace {

TEST(PicturePagesTest, EveryPictureIsOnOneOfThem) {
  Platform app{{.headless = true, .paints = false}};
  gallery::RegisterPictures();
  gallery::OpenGallery(gallery::PicturePages[0].name, gallery::PicturePages);
  // Keeps repeats, so that a picture shown twice gives 2 and fails as surely as a missing one.
  std::multiset<std::string> shown;
  for (const gallery::GalleryPage& page : gallery::PicturePages) {
    LoadScene("gallery/" + std::string(page.name));
    app.MainLoop().RunFrame();
    for (const Image* image : Scenes::Main().FindAll<Image>())
      if (image->Shown()) shown.insert(image->Shown()->Path());
  }
  ASSERT_THAT(shown, testing::Contains("art/cards/fox_ambush"));
  for (const std::string& path : app.AllContent().Paths("art/"))
    if (!app.AllContent().File(path, {".svg", ".png"}).empty()) EXPECT_EQ(shown.count(path), 1u) << path;
}

}  // namespace
}  // namespace platform
