// Shows what the platform layer can do, page by page: gallery [--headless --frames=3 --picture=FILE] [PAGE]
//
// The arrow keys turn the pages, Escape ends it.

#include <algorithm>
#include <cmath>

#include "platform/app.h"
#include "platform/camera.h"
#include "platform/collider.h"
#include "platform/components.h"
#include "platform/painter.h"
#include "platform/palette.h"
#include "platform/rect_transform.h"
#include "platform/scene_file.h"
#include "platform/scene_json.h"
#include "platform/template.h"
#include "platform/transform.h"
#include "platform/world_views.h"
#include "runtime/log.h"
#include "runtime/scene.h"

using namespace platform;

namespace {

// A picture on a canvas: as a frame that keeps its borders, or in part.
class GalleryPicture final : public Drawable {
 public:
  PicturePtr picture;
  Color color;
  bool frame = false;
  FillKind fill = FillKind::Whole;
  float amount = 1;
  RECORD(GalleryPicture);

 private:
  void draw(Painter& painter) override {
    const Rect& area = RectOf(*this).Area();
    frame ? painter.DrawFrame(picture, area, color) : painter.Draw(picture, area, color, {fill, amount});
  }
};
DESCRIBE_RECORD(GalleryPicture, Drawable, MEMBER(picture, "picture"), MEMBER(color, "color"), MEMBER(frame, "frame"),
                MEMBER(fill, "fill"), MEMBER(amount, "amount"))

// A line of text in the middle of its rectangle.
class GalleryText final : public Drawable {
 public:
  std::string text;
  FontPtr font = Content::Main().Load<Font>("fonts/body");
  float size = 24;
  Color color;
  bool bold = false, italic = false;
  RECORD(GalleryText);

 private:
  void draw(Painter& painter) override {
    const FontStyle style{bold, italic};
    const vec2 center = RectOf(*this).Area().Center();
    const float height = font->Ascent(size) - font->Descent(size);
    painter.Text(font, text, {center.x - font->Width(text, size, style) / 2, center.y - height / 2}, size, color,
                 style);
  }
};
DESCRIBE_RECORD(GalleryText, Drawable, MEMBER(text, "text"), MEMBER(font, "font"), MEMBER(size, "size"),
                MEMBER(color, "color"), MEMBER(bold, "bold"), MEMBER(italic, "italic"))

// A hundred pieces in the clearings of the board, always in the same places. The one under the mouse rises.
class GalleryPieces final : public Component {
 public:
  RECORD(GalleryPieces);

 private:
  void onAwake() override {
    constexpr vec2 clearings[] = {{210, 190},  {620, 150},  {1050, 170}, {1400, 230}, {330, 480}, {760, 430},
                                  {1190, 500}, {1440, 600}, {190, 800},  {600, 790},  {980, 810}, {1370, 860}};
    constexpr std::string_view colors[] = {"fox", "bird", "gold", "paper", "moss"};
    const TemplatePtr piece = Content::Main().Load<Template>("gallery/piece");
    const PicturePtr house = Content::Main().Load<Picture>("gallery/house");
    for (int i = 0; i < 100; ++i) {
      const int round = i / 12;
      const float angle = static_cast<float>(round) * 2.4f;
      const float away = 14 + 6.2f * static_cast<float>(round);
      const vec2 place = clearings[i % 12] + away * vec2(std::cos(angle), std::sin(angle));
      piece->Instantiate(&Object(), [&](SceneObject& copy) {
        TransformOf(copy).SetLocalPosition({place.x / 100 - 8, 0, 5 - place.y / 100});
        TransformOf(copy).SetLocalRotation(Euler({50, 0, 0}));
        auto& picture = *copy.Find<WorldPicture>();
        picture.SetTint(*ParseColor(colors[(i * 7 + round) % 5]));
        if (i % 9 == 0) picture.SetShown(house);
      });
    }
  }

  void onUpdate() override {
    const InputState& input = Platform::Main().Input();
    const Camera* camera = Camera::Main();
    if (!camera || !input.mousePresent) return;
    const std::optional<RayHit> hit = RayCast(camera->ScreenRay(input.mouse));
    SceneObject* const under = hit ? &hit->collider->Object() : nullptr;
    if (under == risen.Get()) return;
    if (risen) TransformOf(*risen).SetLocalPosition(restingPlace);
    risen = under;
    if (!risen) return;
    restingPlace = TransformOf(*risen).LocalPosition();
    TransformOf(*risen).SetLocalPosition(restingPlace + vec3(0, 0.15f, 0));
  }

  Ref<SceneObject> risen;
  vec3 restingPlace{0};
};
DESCRIBE_RECORD(GalleryPieces, void)

constexpr std::string_view pages[] = {"board", "looks", "motion"};

}  // namespace

int main(int argc, char** argv) {
  Platform platform(Options::FromCommandLine(argc, argv));
  components::Register<GalleryPicture, GalleryText, GalleryPieces>();
  const auto& arguments = platform.Settings().arguments;
  std::size_t page = arguments.empty() ? 0 : std::ranges::find(pages, arguments[0]) - std::begin(pages);
  const auto open = [&] { LoadScene("gallery/" + std::string(pages[page %= std::size(pages)])); };
  open();
  const Subscription listening = platform.MainLoop().OnInput.Listen([&] {
    const auto& keys = platform.Input().keys;
    if (keys.Pressed(Key::Escape)) platform.Quit();
    if (keys.Pressed(Key::Right)) ++page, open();
    if (keys.Pressed(Key::Left)) page += std::size(pages) - 1, open();
  });
  platform.Run();
}
