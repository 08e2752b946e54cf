// Shows what the platform layer can do, scene by scene: gallery [--headless --frames=3 --picture=FILE] [SCENE]

#include <cmath>

#include "platform/app.h"
#include "platform/components.h"
#include "platform/painter.h"
#include "platform/palette.h"
#include "platform/rect_transform.h"
#include "platform/scene_file.h"
#include "platform/scene_json.h"
#include "platform/template.h"
#include "platform/transform.h"
#include "platform/ui/event_system.h"
#include "platform/ui/selectable.h"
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

// A hundred pieces in the clearings of the board, always in the same places.
void placePieces(SceneObject& pieces) {
  constexpr vec2 clearings[] = {{210, 190},  {620, 150},  {1050, 170}, {1400, 230}, {330, 480}, {760, 430},
                                {1190, 500}, {1440, 600}, {190, 800},  {600, 790},  {980, 810}, {1370, 860}};
  constexpr std::string_view colors[] = {"fox", "bird", "gold", "paper", "moss"};
  const TemplatePtr piece = Content::Main().Load<Template>("gallery/piece");
  const PicturePtr house = Content::Main().Load<Picture>("gallery/house");
  for (int i = 0; i < 100; ++i) {
    const vec2 clearing = clearings[i % 12];
    const float angle = static_cast<float>(i / 12) * 2.4f;
    const float away = 14 + 6.2f * static_cast<float>(i / 12);
    const vec2 place = clearing + away * vec2(std::cos(angle), std::sin(angle));
    piece->Instantiate(&pieces, [&](SceneObject& copy) {
      TransformOf(copy).SetLocalPosition({place.x / 100 - 8, 0, 5 - place.y / 100});
      TransformOf(copy).SetLocalRotation(Euler({50, 0, 0}));
      auto& picture = *copy.Find<WorldPicture>();
      picture.SetTint(*ParseColor(colors[(i * 7 + i / 12) % 5]));
      if (i % 9 == 0) picture.SetShown(house);
    });
  }
}

// Puts controls into states that they only have while somebody uses them.
void showStates() {
  const auto each = [](std::string_view tag, auto&& show) {
    for (SceneObject* object : runtime::Scenes::Main().WithTag(tag)) show(*object->Find<Selectable>());
  };
  PointerData pointer;
  each("ShowHighlighted", [&](Selectable& control) { control.PointerEntered(pointer); });
  each("ShowPressed", [&](Selectable& control) { control.PointerPressed(pointer); });
  each("ShowSelected", [&](Selectable& control) { EventSystem::Current()->Select(&control.Object()); });
}

}  // namespace

int main(int argc, char** argv) {
  Platform platform(Options::FromCommandLine(argc, argv));
  components::Register<GalleryPicture, GalleryText>();
  const auto& arguments = platform.Settings().arguments;
  const std::string scene = arguments.empty() ? "board" : arguments[0];
  LoadScene("gallery/" + scene);
  for (SceneObject* pieces : runtime::Scenes::Main().WithTag("Pieces")) placePieces(*pieces);
  showStates();
  platform.Run();
}
