/*
 * Builds objects from template files, and copies live objects by the same route: Copy() writes the
 * original as text, parses that and builds from it. A file is parsed once, when it is read, and
 * each Instantiate() builds from the kept parse. A Template without a parse gives a single empty
 * object.
 */
#include "platform/scene/template.h"

#include <stdexcept>

#include "platform/content/bundle.h"
#include "platform/scene/scene_text.h"

namespace platform {

SceneObject& Template::Instantiate(SceneObject* parent, const Prepare& prepare) const {
  if (parsed) return BuildTemplate(*parsed, parent, prepare);
  SceneObject& empty = parent ? parent->CreateChild(Path()) : Scenes::Main().Active().Create(Path());
  if (prepare) prepare(empty);
  return empty;
}

SceneObject& Copy(const SceneObject& original, SceneObject* parent, const Template::Prepare& prepare) {
  // The text refers to outside objects and resources by their index in this table, so both must
  // last until the build is done.
  CopyTable table;
  const SceneText text("Copy of " + original.Name(), WriteObjects(original, &table));
  return BuildTemplate(text, parent, prepare, &table);
}

std::shared_ptr<Template> ContentType<Template>::Read(Content& content, const std::string& path) {
  const std::filesystem::path file = content.File(path, {".json"});
  if (file.empty()) return nullptr;
  auto read = std::make_shared<Template>();
  read->parsed = std::make_shared<SceneText>(file.string(), Content::ReadFile(file), IsPublished(path));
  if (read->parsed->objects.empty()) throw std::runtime_error("It holds no object");
  return read;
}

std::shared_ptr<Template> ContentType<Template>::Fallback() { return std::make_shared<Template>(); }

}  // namespace platform
