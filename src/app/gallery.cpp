// Shows what the platform layer can do, page by page: gallery [--headless --frames=3 --picture=FILE] [PAGE [console]]
//
// Page Up and Page Down turn the pages, the back quote opens the console, Escape ends it.

#include <algorithm>
#include <cmath>

#include "app/gallery_client.h"
#include "platform/app.h"
#include "platform/camera.h"
#include "platform/collider.h"
#include "platform/components.h"
#include "platform/device/device.h"
#include "platform/palette.h"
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

constexpr std::string_view pages[] = {"board", "looks", "widgets", "texts", "layouts", "motion", "client"};

// Puts controls into the states that their tags name, as if somebody used them.
void showStates() {
  const auto each = [](std::string_view tag, auto&& use) {
    for (SceneObject* object : runtime::Scenes::Main().WithTag(tag)) use(*object->Find<Selectable>());
  };
  PointerData pointer;
  each("Highlighted", [&](Selectable& control) { control.PointerEntered(pointer); });
  each("Pressed", [&](Selectable& control) { control.PointerPressed(pointer); });
  each("Selected", [&](Selectable& control) { EventSystem::Current()->Select(&control.Object()); });
}

}  // namespace

int main(int argc, char** argv) {
  Platform platform(Options::FromCommandLine(argc, argv));
  const Device device({.package = "vorn-gallery"});
  components::Register<GalleryPieces>();
  gallery::StartClient();
  const auto& arguments = platform.Settings().arguments;
  std::size_t page = arguments.empty() ? 0 : std::ranges::find(pages, arguments[0]) - std::begin(pages);
  const auto open = [&] {
    LoadScene("gallery/" + std::string(pages[page %= std::size(pages)]));
    gallery::EnsureEventSystem();
    showStates();
  };
  open();
  const Subscription listening = platform.MainLoop().OnInput.Listen([&] {
    const auto& keys = platform.Input().keys;
    if (keys.Pressed(Key::Escape)) platform.Quit();
    if (keys.Pressed(Key::PageDown)) ++page, open();
    if (keys.Pressed(Key::PageUp)) page += std::size(pages) - 1, open();
  });
  platform.Run();
}
