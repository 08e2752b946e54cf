#include "support/gallery/gallery.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <vector>

#include "client/ui/navigation/create_input_context.h"
#include "platform/animation/tween.h"
#include "platform/app.h"
#include "platform/content/palette.h"
#include "platform/input/input_bindings.h"
#include "platform/scene/camera.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_file.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/template.h"
#include "platform/scene/transform.h"
#include "platform/scene/world_views.h"
#include "platform/ui/event_system.h"
#include "platform/ui/label.h"
#include "platform/ui/selectable.h"
#include "runtime/scene.h"

namespace gallery {
namespace {

using namespace platform;

std::vector<GalleryPage> allPages;

std::string sceneOf(const GalleryPage& page) { return fmt::format("gallery/{}", page.name); }

// The parts that all pages have: the title, and the buttons and keys for the previous and the next page.
class GalleryFrame final : public Component {
 public:
  RECORD(GalleryFrame);

 private:
  void onStart() override {
    title->SetText(std::string(neighbour(0).title));
    previous->SetText(fmt::format("‹ {}", neighbour(-1).title));
    next->SetText(fmt::format("{} ›", neighbour(1).title));
    showStates();
  }

  void onUpdate() override {
    const InputState& input = Platform::Main().Input();
    if (bindings->Pressed(input, "Page")) turn(static_cast<int>(bindings->Axis(input, "Page")));
  }

  void turn(int pages) { LoadSceneLater(sceneOf(neighbour(pages))); }

  static const GalleryPage& neighbour(int away) {
    const auto open = std::ranges::find(allPages, Scenes::Main().Active().Name(), sceneOf) - allPages.begin();
    const auto count = std::ssize(allPages);
    return allPages[(open + away + count) % count];
  }

  // Puts controls into the states that their tags name, as if somebody used them.
  static void showStates() {
    const auto each = [](std::string_view tag, auto&& use) {
      for (SceneObject* object : Scenes::Main().WithTag(tag)) use(*object->Find<Selectable>());
    };
    PointerData pointer;
    each("Highlighted", [&](Selectable& control) { control.PointerEntered(pointer); });
    each("Pressed", [&](Selectable& control) { control.PointerPressed(pointer); });
    // The selection becomes visible as soon as keys or a gamepad are used.
    each("Selected", [&](Selectable& control) {
      control.Object().FindAbove<client::ui::CreateInputContext>()->initialSelectionPriority = {&control};
    });
  }

  Ref<Label> title;
  Ref<Label> previous;
  Ref<Label> next;
  const std::shared_ptr<const InputBindings> bindings = InputBindings::Main();
};

// Rises while a pointer is on it.
class GalleryPiece final : public Component, public EnterHandler, public ExitHandler {
 public:
  void PointerEntered(PointerData&) override { riseTo(0.15f); }
  void PointerExited(PointerData&) override { riseTo(0); }

  RECORD(GalleryPiece);

 private:
  void riseTo(float height) {
    const vec3 from = TransformOf(*figure).LocalPosition();
    StopRoutines();
    Start(
        Tween(0.12, [=, this](float way) { TransformOf(*figure).SetLocalPosition(Lerp(from, {0, height, 0}, way)); }));
  }

  Ref<SceneObject> figure;
};

// Puts a hundred pieces into the clearings of the board, always in the same places, and keeps the whole board in view.
class GalleryBoard final : public Component {
 public:
  RECORD(GalleryBoard);

 private:
  void onAwake() override {
    // The places are in the units of the board's picture, from its upper left corner.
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
        auto& picture = *copy.FindBelow<WorldPicture>(Inactive::Include);
        picture.SetTint(*ParseColor(colors[(i * 7 + round) % 5]));
        if (i % 9 == 0) picture.SetShown(house);
      });
    }
    designedView = camera->fieldOfView;
  }

  // In a window that is narrower than 16:9, shows more at the top and the bottom instead of cutting off the sides.
  void onUpdate() override {
    const float narrower = std::max(16.0f / 9 / camera->Aspect(), 1.0f);
    camera->fieldOfView = 2 * glm::degrees(std::atan(std::tan(glm::radians(designedView / 2)) * narrower));
  }

  Ref<Camera> camera;
  float designedView = 0;
};

DESCRIBE_RECORD(GalleryFrame, void, MEMBER(title, "title"), MEMBER(previous, "previous"), MEMBER(next, "next"),
                OPERATION(turn, "Turn"))
DESCRIBE_RECORD(GalleryPiece, void, MEMBER(figure, "figure"))
DESCRIBE_RECORD(GalleryBoard, void, MEMBER(camera, "camera"))

}  // namespace

void RegisterGallery() { components::Register<GalleryFrame, GalleryPiece, GalleryBoard>(); }

void OpenGallery(std::string_view page, std::span<const GalleryPage> more) {
  allPages.assign(std::begin(GalleryPages), std::end(GalleryPages));
  allPages.insert(allPages.end(), more.begin(), more.end());
  const auto found = std::ranges::find(allPages, page, &GalleryPage::name);
  if (found == allPages.end()) throw std::invalid_argument(fmt::format("The gallery has no page {}", page));
  RegisterGallery();
  client::ui::RegisterUi();
  Scenes::Main().Persist(Content::Main().Load<Template>("ui/event_system")->Instantiate());
  LoadScene(sceneOf(*found));
}

}  // namespace gallery
