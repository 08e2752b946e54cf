/*
 * Shows the pictures below some content paths as a grid of tiles, each with its file name. When it
 * starts, the component loads the pictures, picks the number of columns that shows them largest in
 * its rectangle, and then creates one tile for each. The grid is computed once, so a later change
 * of the rectangle does not rearrange it.
 */
#include "support/gallery/gallery_pictures.h"

#include <algorithm>
#include <string>
#include <vector>

#include "platform/content/content.h"
#include "platform/scene/components.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/template.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/scene.h"

namespace gallery {
namespace {

using namespace platform;

// Fills its rectangle with all pictures whose paths begin with one of `paths`, each with its name.
class GalleryPictures final : public Component {
 public:
  RECORD(GalleryPictures);

 private:
  void onStart() override {
    const std::vector<PicturePtr> pictures = load();
    const int count = static_cast<int>(pictures.size());
    const vec2 room = RectOf(*this).Size();
    // Rounds the number of rows up: 10 pictures in 4 columns need 3 rows. Without pictures this is
    // never called, so there is no division by zero rows.
    const auto cellOf = [&](int columns) { return room / vec2(columns, (count + columns - 1) / columns); };
    // The width or the height of the cell limits a picture. With a shape of 2, a cell of 200 by 80
    // shows it 80 high, not 100.
    const auto heightShown = [&](int columns) { return std::min(cellOf(columns).x / shape, cellOf(columns).y); };
    int columns = 1;
    // A tie keeps the smaller number of columns.
    for (int tried = 2; tried <= count; ++tried)
      if (heightShown(tried) > heightShown(columns)) columns = tried;

    const TemplatePtr tile = Content::Main().Load<Template>("gallery/picture");
    for (int i = 0; i < count; ++i) {
      tile->Instantiate(&Object(), [&](SceneObject& copy) {
        const vec2 cell = cellOf(columns);
        RectOf(copy).SetSize(cell);
        // Rows go down, hence the minus: with 4 columns, picture 6 lands in column 2 of row 1.
        RectOf(copy).SetAnchoredPosition(cell * vec2(i % columns, -(i / columns)));
        const std::string& path = pictures[i]->Path();
        copy.FindBelow<Image>(Inactive::Include)->SetShown(pictures[i]);
        // Also works for a path without a slash, since npos + 1 is 0.
        copy.FindBelow<Label>(Inactive::Include)->SetText(path.substr(path.rfind('/') + 1));
      });
    }
  }

  std::vector<PicturePtr> load() const {
    Content& content = Content::Main();
    std::vector<PicturePtr> pictures;
    // Paths that hold no picture are skipped. A picture that matches two prefixes appears twice.
    for (const std::string& prefix : paths)
      for (const std::string& path : content.Paths(prefix))
        if (PicturePtr picture = content.Find<Picture>(path)) pictures.push_back(std::move(picture));
    return pictures;
  }

  std::vector<std::string> paths;
  float shape = 1;  // width divided by height, of most of the pictures
};

DESCRIBE_RECORD(GalleryPictures, void, MEMBER(paths, "paths"), MEMBER(shape, "shape"))

}  // namespace

void RegisterPictures() { components::Register<GalleryPictures>(); }

}  // namespace gallery
