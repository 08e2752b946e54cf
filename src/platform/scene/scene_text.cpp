#include "platform/scene/scene_text.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <optional>
#include <ranges>
#include <unordered_map>
#include <utility>

#include "platform/scene/components.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace platform {
namespace {

// Templates that stand in each other would never end.
constexpr int deepest = 32;

template <class T>
T read(JsonReader& reader) {
  T value{};
  Json<T>::Read(reader, value);
  return value;
}

// The members of "rect", in files that people write: the short forms first.
struct RectMember {
  std::string_view name;
  void (*read)(JsonReader&, RectTransform&);
};
constexpr RectMember rectMembers[] = {
    // All of the parent but a margin: left, right, top, bottom.
    {"fill",
     [](JsonReader& reader, RectTransform& rect) {
       const vec4 margin = read<vec4>(reader);
       rect.Fill({margin[0], margin[1], margin[2], margin[3]});
     }},
    // Anchors and pivot at one point.
    {"at",
     [](JsonReader& reader, RectTransform& rect) {
       const vec2 point = read<vec2>(reader);
       rect.SetAnchors(point, point);
       rect.SetPivot(point);
     }},
    {"anchorMin",
     [](JsonReader& reader, RectTransform& rect) { rect.SetAnchors(read<vec2>(reader), rect.AnchorMax()); }},
    {"anchorMax",
     [](JsonReader& reader, RectTransform& rect) { rect.SetAnchors(rect.AnchorMin(), read<vec2>(reader)); }},
    {"pivot", [](JsonReader& reader, RectTransform& rect) { rect.SetPivot(read<vec2>(reader)); }},
    {"position", [](JsonReader& reader, RectTransform& rect) { rect.SetAnchoredPosition(read<vec2>(reader)); }},
    {"size", [](JsonReader& reader, RectTransform& rect) { rect.SetSizeDelta(read<vec2>(reader)); }},
    {"offsetMin",
     [](JsonReader& reader, RectTransform& rect) { rect.SetOffsets(read<vec2>(reader), rect.OffsetMax()); }},
    {"offsetMax",
     [](JsonReader& reader, RectTransform& rect) { rect.SetOffsets(rect.OffsetMin(), read<vec2>(reader)); }},
};

void readRect(JsonReader& reader, SceneObject& object) {
  RectTransform& rect = RectOf(object);
  reader.BeginObject();
  std::string_view name;
  while (reader.NextMember(name)) {
    const auto* member = std::ranges::find(rectMembers, name, &RectMember::name);
    if (member == std::end(rectMembers)) reader.Fail(fmt::format("A rectangle has no \"{}\"", name));
    member->read(reader, rect);
  }
}

struct ObjectMember {
  std::string_view name;
  void (*read)(JsonReader&, SceneObject&);
};
constexpr ObjectMember objectMembers[] = {
    {"tag", [](JsonReader& reader, SceneObject& object) { object.SetTag(reader.Text()); }},
    {"layer", [](JsonReader& reader, SceneObject& object) { object.Layer = static_cast<int>(reader.Int(0, 31)); }},
    {"rect", readRect},
    {"position",
     [](JsonReader& reader, SceneObject& object) {
       Transform& transform = TransformOf(object);
       const vec3 position = read<vec3>(reader);
       // A rectangle says itself where it lies in its parent, whatever size that has.
       transform.SetLocalPosition(transform.Rectangle() ? vec3(vec2(transform.LocalPosition()), position.z) : position);
     }},
    {"rotation",
     [](JsonReader& reader, SceneObject& object) { TransformOf(object).SetLocalRotation(read<quat>(reader)); }},
    {"scale", [](JsonReader& reader, SceneObject& object) { TransformOf(object).SetLocalScale(read<vec3>(reader)); }},
    // The others are matters of the builder.
    {"name", nullptr},
    {"template", nullptr},
    {"active", nullptr},
    {"components", nullptr},
    {"children", nullptr},
};

// What is being read or written just now, for the references in it.
struct Scope {
  SceneObject* holder = nullptr;      // of the component
  SceneObject* top = nullptr;         // of the file; none for a scene
  const Scene* scene = nullptr;       // where the way ends that leads out at the top
  const CopyTable* copied = nullptr;  // reading a copy
  const std::vector<SceneObject*>* copies = nullptr;
  CopyTable* copying = nullptr;  // writing one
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
    if (!object) reader.Fail(fmt::format("There is no object \"{}\" on this way", name));
  }
  if (!object) reader.Fail("This way leads to no object");
  return object;
}

class Builder {
 public:
  explicit Builder(const Scene& scene, const CopyTable* copied = nullptr) : scene(scene), copied(copied) {}

  // Gives an empty object what the node describes: all but the members of its components. Nothing may awake before
  // these are there, so the object is inactive, or its scene is.
  void Add(const SceneText& text, const SceneText::Node& node, SceneObject& object) {
    root = &object;
    copies.push_back(&object);
    apply(text, node, object, text.isScene ? nullptr : &object, 0, false);
  }

  void FillMembers() {
    Scope inner{.scene = &scene, .copied = copied, .copies = &copies};
    Scope* const outer = std::exchange(scope, &inner);
    for (const Filling& filling : fillings) {
      inner.holder = &filling.component->Object();
      inner.top = filling.top;
      fill(filling);
    }
    scope = outer;
  }

  // Whether the object of the last Add() is to be active.
  bool RootActive() const { return rootActive; }

 private:
  struct Filling {
    const SceneText* text;
    const SceneText::Part* part;
    Component* component;
    const components::Kind* kind;
    SceneObject* top;
  };

  // `existing`: the object stands already, from a template, and the node says what is different here.
  void apply(const SceneText& text, const SceneText::Node& node, SceneObject& object, SceneObject* top, int depth,
             bool existing) {
    if (!node.base.empty()) {
      if (depth == deepest) {
        complain(text, object, "templates stand in each other without end");
        return;
      }
      const TemplatePtr base = Content::Main().Load<Template>(node.base);
      bases.push_back(base);
      if (base->parsed) apply(*base->parsed, base->parsed->objects[0], object, &object, depth + 1, existing);
      existing = true;
    }
    readHead(text, node, object);

    std::vector<Component*> taken;
    for (const SceneText::Part& part : node.components) {
      const components::Kind* kind = components::Find(part.type);
      if (!kind) {
        complain(text, object, fmt::format("there is no component class \"{}\"", part.type));
        continue;
      }
      Component* component = nullptr;
      for (const auto& candidate : object.Components())
        if (existing && !component && components::Of(*candidate) == kind && !std::ranges::count(taken, candidate.get()))
          component = candidate.get();
      if (!component) component = &object.Add(kind->create());
      taken.push_back(component);
      fillings.push_back({&text, &part, component, kind, top});
    }

    // Children that are added here may have equal names: only those that were there before are changed.
    std::vector<SceneObject*> before;
    if (existing)
      for (const auto& child : object.Children()) before.push_back(child.get());
    for (const SceneText::Node& child : node.children) {
      const auto found = std::ranges::find(before, child.name, &SceneObject::Name);
      SceneObject* there = found == before.end() ? nullptr : *found;
      if (there) {
        apply(text, child, *there, top, depth, true);
      } else {
        SceneObject& created = object.CreateChild(child.name);
        copies.push_back(&created);
        apply(text, child, created, top, depth, false);
      }
    }
  }

  void readHead(const SceneText& text, const SceneText::Node& node, SceneObject& object) {
    JsonReader& reader = readerOf(text);
    reader.Return(node.place);
    readMembers(text, object, {}, reader, [&](std::string_view name) {
      const auto* member = std::ranges::find(objectMembers, name, &ObjectMember::name);
      if (member == std::end(objectMembers)) return false;
      if (name == "active") {
        const bool active = reader.Bool();
        if (&object == root) {
          rootActive = active;
        } else {
          object.SetActive(active);
        }
      } else if (member->read) {
        member->read(reader, object);
      } else {
        reader.Skip();
      }
      return true;
    });
  }

  void fill(const Filling& filling) {
    JsonReader& reader = readerOf(*filling.text);
    reader.Return(filling.part->place);
    void* object = dynamic_cast<void*>(filling.component);
    readMembers(*filling.text, filling.component->Object(), filling.part->type, reader, [&](std::string_view name) {
      if (name == "type") {
        reader.Skip();
        return true;
      }
      if (name == "enabled") {
        filling.component->SetEnabled(reader.Bool());
        return true;
      }
      return filling.kind->info->ReadMember(reader, name, object);
    });
  }

  // Each builder reads with readers of its own: a member's setter may instantiate the same template.
  JsonReader& readerOf(const SceneText& text) { return readers.try_emplace(&text, text.reader).first->second; }

  // Reads the members of the JSON object that comes next. One that can't be read is told in the log and left out.
  template <class Read>
  void readMembers(const SceneText& text, const SceneObject& object, std::string_view component, JsonReader& reader,
                   Read&& read) {
    reader.BeginObject();
    std::string_view name;
    while (reader.NextMember(name)) {
      const std::size_t place = reader.Place();
      std::string wrong;
      try {
        if (read(name)) continue;
        wrong = "there is no such member";
      } catch (const JsonError& error) {
        wrong = fmt::format("{} (line {})", error.what(), error.line);
      } catch (const std::exception& error) {
        wrong = error.what();
      }
      complain(text, object, fmt::format("{}{}\"{}\": {}", component, component.empty() ? "" : ", ", name, wrong));
      reader.Return(place);
      reader.Skip();
    }
  }

  static void complain(const SceneText& text, const SceneObject& object, std::string_view what) {
    std::string path = object.Name();
    for (const SceneObject* above = object.Parent(); above; above = above->Parent()) path = above->Name() + "/" + path;
    WriteLog(runtime::LogKind::Error, fmt::format("{}: {}: {}", text.file, path, what), &object);
  }

  const Scene& scene;
  const CopyTable* copied;
  SceneObject* root = nullptr;
  bool rootActive = true;
  std::vector<SceneObject*> copies;
  std::vector<Filling> fillings;
  std::vector<TemplatePtr> bases;  // held while their texts are in use
  std::unordered_map<const SceneText*, JsonReader> readers;
};

template <class T>
void writeMember(JsonWriter& writer, std::string_view name, const T& value, const T& usual) {
  if (value == usual) return;
  writer.Key(name);
  Json<T>::Write(writer, value);
}

void writeRect(JsonWriter& writer, const RectTransform& rect) {
  writer.Key("rect");
  writer.BeginObject();
  const std::pair<std::string_view, vec2> members[] = {{"anchorMin", rect.AnchorMin()},
                                                       {"anchorMax", rect.AnchorMax()},
                                                       {"pivot", rect.Pivot()},
                                                       {"size", rect.SizeDelta()},
                                                       {"position", rect.AnchoredPosition()}};
  for (const auto& [name, value] : members) {
    writer.Key(name);
    Json<vec2>::Write(writer, value);
  }
  writer.EndObject();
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
  if (const RectTransform* rect = transform.Rectangle()) writeRect(writer, *rect);
  writeMember(writer, "position", transform.LocalPosition(), vec3(0));
  if (scope->copying) {
    // Angles would lose a little.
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
    } else if (name == "children") {
      reader.BeginArray();
      while (reader.NextItem()) readNode(reader, node.children.emplace_back());
    } else {
      reader.Skip();
    }
  }
  if (node.name.empty()) node.name = node.base.substr(node.base.rfind('/') + 1);
}

// In the text of a copy: "#3" is the fourth object of the original, "#outside1" the second of the others.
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

SceneText::SceneText(std::string fileName, std::string contents)
    : file(std::move(fileName)), text(std::move(contents)), reader(text) {
  JsonReader start = reader;
  reader.BeginObject();
  std::string_view name;
  if (reader.Next() == JsonReader::Kind::Property && reader.TextAt(0) == "objects") {
    isScene = true;
    reader.NextMember(name);
    reader.BeginArray();
    while (reader.NextItem()) readNode(reader, objects.emplace_back());
  } else {
    reader.Return(start.Place());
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
