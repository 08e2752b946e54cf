/*
 * Loads one file of the content as the only scene, so that it can be looked at alone. Exhibit()
 * tries the path as a .json file first and only then as a picture. A scene is built as it is,
 * while a template goes under a stage object, with a canvas or before a camera aimed at its
 * pictures. removeBehaviour() comes last, on the finished objects but still inside the callback of
 * Load().
 */
#include "support/inspection/exhibit.h"

#include <algorithm>
#include <boost/core/demangle.hpp>
#include <stdexcept>
#include <string>
#include <typeinfo>

#include "foundation/localization/locale_text.h"
#include "foundation/localization/localizer.h"
#include "platform/animation/animator.h"
#include "platform/content/palette.h"
#include "platform/scene/canvas.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_text.h"
#include "platform/scene/world_views.h"
#include "platform/ui/image.h"
#include "platform/ui/layout.h"

namespace inspection {
namespace {

using namespace platform;

// Returns whether the component belongs to `platform`. Such components only display things; the others act.
bool isOfPlatform(const Component& component) {
  return boost::core::demangle(typeid(component).name()).starts_with("platform::");
}

void removeBehaviour(const SceneObject& object) {
  for (Component* component : object.FindAllBelow<Component>(runtime::Inactive::Include)) {
    // Layout groups are found by type, so subclasses from other namespaces stay too; localizers
    // are found by the end of their registered name. An Animator is removed although it belongs to
    // the platform.
    const bool shapesLooks =
        dynamic_cast<LayoutGroup*>(component) || components::Of(*component)->info->name.ends_with("Localizer");
    if (dynamic_cast<Animator*>(component) || (!isOfPlatform(*component) && !shapesLooks)) component->Destroy();
  }
}

Camera& addCamera(Scene& scene) {
  Camera& camera = scene.Create("Camera").Add<Camera>();
  camera.background = *ParseColor("pine");
  return camera;
}

// Makes the camera face the object's first picture, from where all of its pictures can be seen.
void aimAt(const SceneObject& object, Camera& camera) {
  const auto pictures = object.FindAllBelow<WorldPicture>(runtime::Inactive::Include);
  Transform& eye = TransformOf(camera);
  // The rotation must be set before the loop, which measures the corners in the camera's own
  // space.
  if (!pictures.empty()) eye.SetRotation(TransformOf(*pictures[0]).Rotation());
  camera.orthographic = true;
  camera.orthographicSize = 1;
  for (const WorldPicture* picture : pictures) {
    if (!picture->Shown()) continue;
    for (const vec2 corner : {vec2(0), vec2(1)}) {
      const vec3 own((corner - picture->Shown()->pivot) * picture->Size(), 0);
      // Adds a margin of 5 percent. An unrotated picture of 4 by 2 at the origin, with its pivot
      // in the middle, reaches 2 to the side and 1 up, with the margin 2.1 and 1.05. At an aspect
      // of 1.5 the size becomes 1.4, because the width needs 2.1 / 1.5.
      const vec3 seen = glm::abs(eye.PointToLocal(TransformOf(*picture).PointToWorld(own))) * 1.05f;
      camera.orthographicSize = std::max({camera.orthographicSize, seen.y, seen.x / camera.Aspect()});
    }
  }
  // Steps back along the line of sight, so that the pictures lie in front. An orthographic view
  // doesn't shrink with distance, so the size found above still fits.
  eye.SetPosition(eye.Forward() * -100.0f);
}

void exhibitTemplate(const Template& wanted, Scene& scene) {
  SceneObject& stage = scene.Create("Exhibit");
  SceneObject& object = wanted.Instantiate(&stage);
  object.SetActive(true);
  if (auto* group = object.Find<CanvasGroup>()) group->alpha = 1;
  Camera& camera = addCamera(scene);
  const auto* own = object.Find<Canvas>();
  // A canvas of its own makes one on the stage unnecessary, unless it overrides the sorting: then
  // it is treated as a nested canvas, which gets another above it.
  if (TransformOf(object).Rectangle() && (!own || own->overrideSorting)) {
    stage.Add<Canvas>();
  } else {
    aimAt(object, camera);
  }
}

void exhibitPicture(PicturePtr picture, Scene& scene) {
  addCamera(scene);
  SceneObject& object = scene.Create("Exhibit").Add<Canvas>().Object().CreateChild(picture->Path());
  RectOf(object).Fill({40, 40, 40, 40});
  auto& image = object.Add<Image>();
  image.SetKeepsShape(true);
  image.SetShown(std::move(picture));
}

}  // namespace

Scene& Exhibit(std::string_view path, Behaviour behaviour) {
  Content& content = Content::Main();
  return Scenes::Main().Load(std::string(path), LoadMode::Single, [&](Scene& scene) {
    if (content.File(path, {".json"}).empty()) {
      const PicturePtr picture = content.Find<Picture>(path);
      if (!picture) throw std::invalid_argument("There is no scene, template or picture " + std::string(path));
      return exhibitPicture(picture, scene);
    }
    const TemplatePtr file = content.Load<Template>(path);
    file->parsed && file->parsed->isScene ? BuildScene(*file->parsed, scene) : exhibitTemplate(*file, scene);
    if (behaviour == Behaviour::Removed)
      for (const auto& object : scene.Objects()) removeBehaviour(*object);
  });
}

void LoadEnglishTexts() {
  for (const char* file : {"Localization/en_US", "framework/Localization/en_US"})
    L::Localizer().SetPairs(ParseLocaleText(Content::ReadFile(Content::Main().File(file, {".txt"}))));
}

}  // namespace inspection
