#include "platform/scene/scene_text.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <optional>
#include <ranges>
#include <unordered_map>
#include <utility>

#include "foundation/json/strict_reading.h"
#include "platform/content/bundle.h"
#include "platform/drawing/drawable.h"
#include "platform/scene/components.h"
#include "platform/scene/rect_text.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"
#include "runtime/object_path.h"

namespace platform {
namespace {

// How deep templates can be nested. Without a limit, templates that contain each other would never end.
constexpr int deepest = 32;

template <class T>
T read(JsonReader& reader) {
  T value{};
  Json<T>::Read(reader, value);
  return value;
}

void readPosition(JsonReader& reader, SceneObject& object) {
  Transform& transform = TransformOf(object);
  const vec3 position = read<vec3>(reader);
  if (!transform.Rectangle()) return transform.SetLocalPosition(position);
  // The rectangle determines x and y, so only z is taken from the file.
  transform.SetLocalPosition(vec3(vec2(transform.LocalPosition()), position.z));
  if (vec2(position) != vec2(0)) reader.Fail("An object with a \"rect\" has its x and y in the rect's \"position\"");
}

struct ObjectMember {
  std::string_view name;
  void (*read)(JsonReader&, SceneObject&);
};
constexpr ObjectMember objectMembers[] = {
    {"tag", [](JsonReader& reader, SceneObject& object) { object.SetTag(reader.Text()); }},
    {"layer", [](JsonReader& reader, SceneObject& object) { object.Layer = static_cast<int>(reader.Int(0, 31)); }},
    {"rect", [](JsonReader& reader, SceneObject& object) { ReadRect(reader, RectOf(object)); }},
    {"position", readPosition},
    {"rotation",
     [](JsonReader& reader, SceneObject& object) { TransformOf(object).SetLocalRotation(read<quat>(reader)); }},
    {"scale", [](JsonReader& reader, SceneObject& object) { TransformOf(object).SetLocalScale(read<vec3>(reader)); }},
    // The following members are read elsewhere.
    {"name", nullptr},
    {"template", nullptr},
    {"active", nullptr},
    {"components", nullptr},
    {"children", nullptr},
    {"add", nullptr},
    {"set", nullptr},
};

// What is being read or written at the moment. References are resolved with it.
struct Scope {
  SceneObject* holder = nullptr;      // the object of the component that is being read or written
  SceneObject* top = nullptr;         // the top object of the file; nullptr for a scene
  const Scene* scene = nullptr;       // a path can lead to any object of this scene
  SceneObject* fence = nullptr;       // the top object of published content; paths can't lead to objects outside of it
  const CopyTable* copied = nullptr;  // while a copy is being built: what the references in its text refer to
  const std::vector<SceneObject*>* copies = nullptr;
  CopyTable* copying = nullptr;  // while the text for copying an object is written: collects what it refers to
};
Scope* scope = nullptr;

SceneObject* childNamed(const Scope& scope, const SceneObject* object, std::string_view name) {
  const auto& children = object ? object->Children() : scope.scene->Objects();
  const auto found =
      std::ranges::find_if(children, [&](const auto& child) { return !child->Destroyed() && child->Name() == name; });
  return found == children.end() ? nullptr : found->get();
}

SceneObject* followPath(const JsonReader& reader, std::string_view path) {
  SceneObject* object = scope->holder;
  if (path.starts_with('/')) {
    object = scope->top;
    path.remove_prefix(1);
  }
  while (!path.empty()) {
    const std::string_view name = path.substr(0, path.find('/'));
    path.remove_prefix(std::min(path.size(), name.size() + 1));
    if (name == ".") continue;
    if (name == "..") {
      if (object) object = object->Parent();
      continue;
    }
    object = childNamed(*scope, object, name);
    if (!object) reader.Fail(fmt::format("There is no object \"{}\" on this path", name));
  }
  if (!object) reader.Fail("This path leads to no object");
  for (const SceneObject* above = object; scope->fence && above != scope->fence; above = above->Parent())
    if (!above) reader.Fail("This path leads out of what is published");
  return object;
}

class Builder {
 public:
  explicit Builder(const Scene& scene, const CopyTable* copied = nullptr) : scene(scene), copied(copied) {}

  // Gives an empty object everything that the node describes, except the members of its components. FillMembers() reads
  // these members later. Until then, the object or its scene must be inactive, so that no component awakes too early.
  void Add(const SceneText& text, const SceneText::Node& node, SceneObject& object) {
    root = &object;
    rootActive = true;
    fence = text.isPublished ? root : nullptr;
    copies.push_back(&object);
    textSize += text.text.size();
    apply(text, node, object, text.isScene ? nullptr : &object, 0, false);
  }

  void FillMembers() {
    const StrictReading strict;
    Scope inner{.scene = &scene, .fence = fence, .copied = copied, .copies = &copies};
    Scope* const outer = std::exchange(scope, &inner);
    for (const Filling& filling : fillings) {
      inner.holder = &filling.component->Object();
      inner.top = filling.top;
      fill(filling);
    }
    scope = outer;
  }

  // Returns whether the object passed to the last Add() is to be active.
  bool RootActive() const { return rootActive; }

 private:
  struct Filling {
    const SceneText* text;
    std::size_t place;                  // where the component's members, or the value of `setting`, are in the text
    const SceneText::Setting* setting;  // if this is nullptr, all members of the component are read
    Component* component;
    const components::Kind* kind;
    SceneObject* top;
  };

  // Applies a node to an object. If `existing` is true, a template has already built the object, and the node says what
  // is different.
  void apply(const SceneText& text, const SceneText::Node& node, SceneObject& object, SceneObject* top, int depth,
             bool existing) {
    if (!node.base.empty()) {
      if (depth == deepest) return complain(text, object, "templates stand in each other without end");
      const TemplatePtr base = Content::Main().Load<Template>(node.base);
      bases.push_back(base);
      if (!base->parsed || base->parsed->isScene || (base->parsed->isPublished && !fence))
        return complain(text, object, fmt::format("\"template\": \"{}\" can't be used", node.base));
      textSize += base->parsed->text.size();
      apply(*base->parsed, base->parsed->objects[0], object, &object, depth + 1, existing);
      existing = true;
    }
    if (fence && !isAffordable(text, node, object)) return;
    readHead(text, node, object);

    std::vector<Component*> taken;
    for (const SceneText::Part& part : node.components) {
      const components::Kind* kind = components::Find(part.type);
      if (!kind) {
        complain(text, object, fmt::format("there is no component class \"{}\"", part.type));
        continue;
      }
      if (fence && !IsAllowedInBundles(part.type)) {
        complain(text, object, fmt::format("what is published can't have the component \"{}\"", part.type));
        continue;
      }
      Component* component = nullptr;
      for (const auto& candidate : object.Components())
        if (existing && !component && components::Of(*candidate) == kind && !std::ranges::count(taken, candidate.get()))
          component = candidate.get();
      if (!component) component = &object.Add(kind->create());
      if (auto* drawable = dynamic_cast<Drawable*>(component)) drawable->isPublished |= fence != nullptr;
      taken.push_back(component);
      fillings.push_back({&text, part.place, nullptr, component, kind, top});
    }

    for (const SceneText::Node& child : node.children) {
      SceneObject* there = existing ? runtime::FindChild(object, child.name) : nullptr;
      if (there) {
        apply(text, child, *there, top, depth, true);
        continue;
      }
      if (existing)
        complain(text, object,
                 fmt::format("\"children\": its template has no child \"{}\"; new ones stand in \"add\"", child.name));
      create(text, child, object, top, depth);
    }
    for (const SceneText::Node& child : node.added) create(text, child, object, top, depth);
    for (const SceneText::Setting& setting : node.settings) set(text, setting, object, top);
  }

  // Returns whether published content stays within its limits. Everything that a node lists is counted before any of it
  // is created.
  bool isAffordable(const SceneText& text, const SceneText::Node& node, const SceneObject& object) {
    parts += node.components.size() + node.children.size() + node.added.size() + node.settings.size();
    int height = 1;
    for (const SceneObject* above = &object; above != fence; above = above->Parent()) ++height;
    if (parts <= PublishedLimits::Parts && textSize <= PublishedLimits::Text && height <= PublishedLimits::Depth)
      return true;
    if (!std::exchange(isOverBudget, true))
      complain(text, object, "what is published is too large, or nested too deep");
    return false;
  }

  void create(const SceneText& text, const SceneText::Node& node, SceneObject& parent, SceneObject* top, int depth) {
    SceneObject& created = parent.CreateChild(node.name);
    copies.push_back(&created);
    apply(text, node, created, top, depth, false);
  }

  // Sets a member of an object or of one of its components. For example, the path "Title/Caption/Label.text" leads to
  // the member `text` of the component Label on the object Title/Caption.
  void set(const SceneText& text, const SceneText::Setting& setting, SceneObject& from, SceneObject* top) {
    JsonReader& reader = readerOf(text);
    reader.Return(setting.place);
    readMember(text, from, "set", setting.path, reader, [&](std::string_view path) {
      const std::size_t slash = path.rfind('/');
      SceneObject* object = slash == path.npos ? &from : runtime::FindChild(from, path.substr(0, slash));
      if (!object) reader.Fail(fmt::format("There is no object \"{}\"", path.substr(0, slash)));
      const std::string_view member = path.substr(slash + 1);
      const std::size_t dot = member.find('.');
      if (dot == member.npos) return readOwn(reader, member, *object);
      const std::string_view owner = member.substr(0, dot);
      if (owner == "rect") {
        ReadRectMember(reader, member.substr(dot + 1), RectOf(*object));
        return true;
      }
      const components::Kind* kind = components::Find(owner);
      const auto component = std::ranges::find_if(
          object->Components(), [&](const auto& candidate) { return kind && components::Of(*candidate) == kind; });
      if (component == object->Components().end())
        reader.Fail(fmt::format("{} has no component \"{}\"", object->Name(), owner));
      fillings.push_back({&text, setting.place, &setting, component->get(), kind, top});
      return true;
    });
  }

  void readHead(const SceneText& text, const SceneText::Node& node, SceneObject& object) {
    // The rectangle must exist before the members are read, because it changes how "position" is read.
    if (node.hasRect) RectOf(object);
    JsonReader& reader = readerOf(text);
    reader.Return(node.place);
    readMembers(text, object, {}, reader, [&](std::string_view name) {
      if (readOwn(reader, name, object)) return true;
      if (!std::ranges::count(objectMembers, name, &ObjectMember::name)) return false;
      reader.Skip();
      return true;
    });
  }

  // Reads a member of the object itself, not of a component. Returns false, and reads nothing, if the member is unknown
  // or read elsewhere, like "children".
  bool readOwn(JsonReader& reader, std::string_view name, SceneObject& object) {
    if (name == "active") {
      const bool active = reader.Bool();
      if (&object == root) {
        rootActive = active;
      } else {
        object.SetActive(active);
      }
      return true;
    }
    const auto* member = std::ranges::find(objectMembers, name, &ObjectMember::name);
    if (member == std::end(objectMembers) || !member->read) return false;
    member->read(reader, object);
    return true;
  }

  void fill(const Filling& filling) {
    JsonReader& reader = readerOf(*filling.text);
    reader.Return(filling.place);
    const SceneObject& object = filling.component->Object();
    const auto read = [&](std::string_view name) {
      if (name != "enabled")
        return filling.kind->info->ReadMember(reader, name, dynamic_cast<void*>(filling.component));
      filling.component->SetEnabled(reader.Bool());
      return true;
    };
    if (filling.setting) {
      readMember(*filling.text, object, "set", filling.setting->path, reader,
                 [&](std::string_view path) { return read(path.substr(path.rfind('.') + 1)); });
      return;
    }
    readMembers(*filling.text, object, filling.kind->info->name, reader, [&](std::string_view name) {
      if (name != "type") return read(name);
      reader.Skip();
      return true;
    });
  }

  // Returns this builder's own reader of a text. Builders can't share one, because a member's setter may start another
  // builder for the same text while this one is still reading it.
  JsonReader& readerOf(const SceneText& text) { return readers.try_emplace(&text, text.reader).first->second; }

  // Reads the members of the JSON object that comes next.
  template <class Read>
  void readMembers(const SceneText& text, const SceneObject& object, std::string_view owner, JsonReader& reader,
                   Read&& read) {
    reader.BeginObject();
    std::string_view name;
    while (reader.NextMember(name)) readMember(text, object, owner, name, reader, read);
  }

  // Reads a member with `read`, which returns whether there is such a member. One that can't be read is logged and left
  // out.
  template <class Read>
  void readMember(const SceneText& text, const SceneObject& object, std::string_view owner, std::string_view name,
                  JsonReader& reader, Read&& read) {
    if (fence && faults > PublishedLimits::Faults) return reader.Skip();
    const std::size_t place = reader.Place();
    std::string wrong;
    try {
      if (read(name)) return;
      wrong = "there is no such member";
    } catch (const JsonError& error) {
      wrong = fmt::format("{} (line {})", error.what(), error.line);
    } catch (const std::exception& error) {
      wrong = error.what();
    }
    complain(text, object, fmt::format("{}{}\"{}\": {}", owner, owner.empty() ? "" : ", ", name, wrong));
    reader.Return(place);
    reader.Skip();
  }

  void complain(const SceneText& text, const SceneObject& object, std::string_view what) {
    if (fence && ++faults > PublishedLimits::Faults) return;
    std::string path = object.Name();
    for (const SceneObject* above = object.Parent(); above; above = above->Parent()) path = above->Name() + "/" + path;
    WriteLog(runtime::LogKind::Error, fmt::format("{}: {}: {}", text.file, path, what), &object);
  }

  const Scene& scene;
  const CopyTable* copied;
  SceneObject* root = nullptr;
  SceneObject* fence = nullptr;  // see Scope
  bool rootActive = true;
  std::size_t parts = 0, textSize = 0;  // see PublishedLimits
  bool isOverBudget = false;
  int faults = 0;
  std::vector<SceneObject*> copies;
  std::vector<Filling> fillings;
  std::vector<TemplatePtr> bases;  // held because `fillings` points to their texts
  std::unordered_map<const SceneText*, JsonReader> readers;
};

template <class T>
void writeMember(JsonWriter& writer, std::string_view name, const T& value, const T& usual) {
  if (value == usual) return;
  writer.Key(name);
  Json<T>::Write(writer, value);
}

void writeComponent(JsonWriter& writer, const Component& component) {
  const components::Kind* kind = components::Of(component);
  if (!kind) {
    WriteLog(runtime::LogKind::Error,
             fmt::format("A component of {} is left out: its class is not registered", component.Name()), &component);
    return;
  }
  scope->holder = &component.Object();
  writer.BeginObject();
  writer.Key("type");
  writer.Text(kind->info->name);
  writeMember(writer, "enabled", component.Enabled(), true);
  kind->info->WriteMembers(writer, dynamic_cast<const void*>(&component));
  writer.EndObject();
}

void write(JsonWriter& writer, const SceneObject& object) {
  Transform& transform = TransformOf(object);
  writer.BeginObject();
  writer.Key("name");
  writer.Text(object.Name());
  writeMember(writer, "tag", object.Tag(), std::string());
  writeMember(writer, "layer", object.Layer, 0);
  writeMember(writer, "active", object.ActiveSelf(), true);
  vec3 position = transform.LocalPosition();
  if (const RectTransform* rect = transform.Rectangle()) {
    writer.Key("rect");
    WriteRect(writer, *rect);
    position.x = position.y = 0;
  }
  writeMember(writer, "position", position, vec3(0));
  if (scope->copying) {
    // Copies get the quaternion itself, because a conversion to angles and back isn't exact.
    const quat& rotation = transform.LocalRotation();
    writeMember(writer, "rotation", vec4(rotation.x, rotation.y, rotation.z, rotation.w), vec4(0, 0, 0, 1));
  } else {
    writeMember(writer, "rotation", transform.LocalRotation(), NoRotation);
  }
  writeMember(writer, "scale", transform.LocalScale(), vec3(1));

  writer.Key("components");
  writer.BeginArray();
  for (const auto& component : object.Components())
    if (!component->Destroyed()) writeComponent(writer, *component);
  writer.EndArray();
  writer.Key("children");
  writer.BeginArray();
  for (const auto& child : object.Children())
    if (!child->Destroyed()) write(writer, *child);
  writer.EndArray();
  writer.EndObject();
}

void list(const SceneObject& object, std::vector<const SceneObject*>& all) {
  all.push_back(&object);
  for (const auto& child : object.Children())
    if (!child->Destroyed()) list(*child, all);
}

// Throws a JsonError if an object has two members of the same name. Otherwise the second would silently win.
void refuseRepeats(JsonReader& reader) {
  if (reader.Next() == JsonReader::Kind::ArrayBegin) {
    for (reader.BeginArray(); reader.NextItem();) refuseRepeats(reader);
  } else if (reader.Next() == JsonReader::Kind::ObjectBegin) {
    std::vector<std::pair<std::string_view, std::size_t>> members;  // names, and where they stand
    reader.BeginObject();
    for (std::string_view name; reader.NextMember(name); refuseRepeats(reader))
      members.emplace_back(name, reader.Place());
    std::ranges::sort(members);
    const auto repeated = std::ranges::adjacent_find(members, {}, &std::pair<std::string_view, std::size_t>::first);
    if (repeated == members.end()) return;
    reader.Return(std::next(repeated)->second);
    reader.Fail(fmt::format("\"{}\" stands twice", repeated->first));
  } else {
    reader.Skip();
  }
}

void readNode(JsonReader& reader, SceneText::Node& node) {
  node.place = reader.Place();
  reader.BeginObject();
  std::string_view name;
  while (reader.NextMember(name)) {
    if (name == "name") {
      node.name = reader.Text();
    } else if (name == "template") {
      node.base = reader.PlainText();
    } else if (name == "components") {
      reader.BeginArray();
      while (reader.NextItem()) {
        std::string_view type;
        if (!reader.FindText("type", type)) reader.Fail("A component needs a \"type\"");
        node.components.push_back({std::string(type), reader.Place()});
        reader.Skip();
      }
    } else if (name == "children" || name == "add") {
      reader.BeginArray();
      while (reader.NextItem()) readNode(reader, (name == "add" ? node.added : node.children).emplace_back());
    } else if (name == "set") {
      reader.BeginObject();
      for (std::string_view path; reader.NextMember(path); reader.Skip())
        node.settings.push_back({std::string(path), reader.Place()});
    } else {
      node.hasRect |= name == "rect";
      reader.Skip();
    }
  }
  if (node.name.empty()) node.name = node.base.substr(node.base.rfind('/') + 1);
}

// References in the text for copying an object: "#3" is the fourth of the copied objects, "#outside1" the second other
// object that they refer to, and "#resource0" the first resource.
constexpr std::string_view inside = "#";
constexpr std::string_view outside = "#outside";
constexpr std::string_view resource = "#resource";

template <class T>
void writeNumber(JsonWriter& writer, std::string_view kind, std::vector<T>& all, const T& wanted) {
  auto found = std::ranges::find(all, wanted);
  if (found == all.end()) found = all.insert(found, wanted);
  writer.Text(fmt::format("{}{}", kind, found - all.begin()));
}

std::optional<std::size_t> numberOf(std::string_view text, std::string_view kind) {
  if (!text.starts_with(kind)) return std::nullopt;
  text.remove_prefix(kind.size());
  std::size_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

}  // namespace

SceneObject* ReadReference(JsonReader& reader) {
  if (!scope) reader.Fail("Only files of scenes and templates can refer to objects");
  const std::string_view path = reader.PlainText();
  if (scope->copied) {
    if (auto number = numberOf(path, inside)) return scope->copies->at(*number);
    if (auto number = numberOf(path, outside)) return scope->copied->outside.at(*number);
  }
  return followPath(reader, path);
}

void WriteReference(JsonWriter& writer, const SceneObject* target) {
  if (!target || !scope) return writer.Null();
  if (CopyTable* table = scope->copying) {
    if (std::ranges::count(table->originals, target)) return writeNumber(writer, inside, table->originals, target);
    return writeNumber(writer, outside, table->outside, const_cast<SceneObject*>(target));
  }
  std::string path;
  for (const SceneObject* object = target; object != scope->top; object = object->Parent()) {
    if (!object) {
      LogError("{} refers to {}, which is in no file with it", scope->holder->Name(), target->Name());
      return writer.Null();
    }
    path = "/" + object->Name() + path;
  }
  writer.Text(path.empty() ? "/" : path);
}

void WriteResource(JsonWriter& writer, const ResourcePtr& wanted) {
  if (!wanted) return writer.Null();
  if (scope && scope->copying) return writeNumber(writer, resource, scope->copying->resources, wanted);
  writer.Text(wanted->Path());
}

ResourcePtr ReadCopiedResource(JsonReader& reader) {
  if (!scope || !scope->copied || reader.Next() != JsonReader::Kind::Text) return nullptr;
  const auto number = numberOf(reader.TextAt(0), resource);
  if (!number) return nullptr;
  reader.Skip();
  return scope->copied->resources.at(*number);
}

bool MayCall(std::string_view component, std::string_view operation) {
  return !scope || !scope->fence || IsAllowedInBundles(fmt::format("{}.{}", component, operation));
}

SceneText::SceneText(std::string fileName, std::string contents, bool isPublished)
    : file(std::move(fileName)), text(std::move(contents)), reader(text), isPublished(isPublished) {
  const std::size_t start = reader.Place();
  refuseRepeats(reader);
  reader.Return(start);
  reader.BeginObject();
  std::string_view name;
  if (reader.Next() == JsonReader::Kind::Property && reader.TextAt(0) == "objects") {
    isScene = true;
    reader.NextMember(name);
    reader.BeginArray();
    while (reader.NextItem()) readNode(reader, objects.emplace_back());
    if (reader.NextMember(name)) reader.Fail(fmt::format("A scene has no \"{}\"", name));
  } else {
    reader.Return(start);
    readNode(reader, objects.emplace_back());
  }
}

SceneObject& BuildTemplate(const SceneText& text, SceneObject* parent, const Template::Prepare& prepare,
                           const CopyTable* copied) {
  Scene& scene = Scenes::Main().Active();
  const SceneText::Node& node = text.objects[0];
  SceneObject& object = parent ? parent->CreateChild(node.name) : scene.Create(node.name);
  object.SetActive(false);
  Builder builder(scene, copied);
  builder.Add(text, node, object);
  builder.FillMembers();
  try {
    if (prepare) prepare(object);
  } catch (...) {
    object.DestroyNow();
    throw;
  }
  object.SetActive(builder.RootActive());
  return object;
}

void BuildScene(const SceneText& text, Scene& scene) {
  Builder builder(scene);
  for (const SceneText::Node& node : text.objects) {
    SceneObject& object = scene.Create(node.name);
    builder.Add(text, node, object);
    object.SetActive(builder.RootActive());
  }
  builder.FillMembers();
}

std::string WriteObjects(const SceneObject& object, CopyTable* copied) {
  Scope inner{.top = const_cast<SceneObject*>(&object), .copying = copied};
  Scope* const outer = std::exchange(scope, &inner);
  if (copied) list(object, copied->originals);
  JsonWriter writer(copied ? JsonWriter::Layout::Compact : JsonWriter::Layout::Indented);
  write(writer, object);
  scope = outer;
  return writer.Result();
}

}  // namespace platform
