// Shows what the platform layer can do, scene by scene: gallery [--headless --frames=3 --picture=FILE] [SCENE]

#include <cmath>

#include "platform/app.h"
#include "platform/palette.h"
#include "platform/scene_file.h"
#include "platform/template.h"
#include "platform/transform.h"
#include "platform/world_views.h"
#include "runtime/log.h"
#include "runtime/scene.h"

using namespace platform;

namespace {

// A hundred pieces in the clearings of the board, always in the same places.
void placePieces(SceneObject& pieces) {
  constexpr vec2 clearings[] = {{210, 190}, {620, 150}, {1050, 170}, {1400, 230}, {330, 480}, {760, 430},
                                {1190, 500}, {1440, 600}, {190, 800}, {600, 790}, {980, 810}, {1370, 860}};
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

}  // namespace

int main(int argc, char** argv) {
  Platform platform(Options::FromCommandLine(argc, argv));
  const auto& arguments = platform.Settings().arguments;
  const std::string scene = arguments.empty() ? "board" : arguments[0];
  LoadScene("gallery/" + scene);
  for (SceneObject* pieces : runtime::Scenes::Main().WithTag("Pieces")) placePieces(*pieces);
  platform.Run();
}
