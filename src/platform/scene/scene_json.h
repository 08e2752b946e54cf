#pragma once

#include <memory>
#include <string>

#include "foundation/json/json.h"
#include "platform/content/content.h"
#include "platform/geometry.h"
#include "runtime/ref.h"
#include "runtime/scene_object.h"

// How scene and template files write the members of components. A component's source file includes this header before
// its DESCRIBE_RECORD.
//
//   "#rrggbb", "#rrggbbaa"      a color; also one of the palette: "paper", "ink 0.5" (see palette.h)
//   [1, 2, 3]                   a vector; for a rotation its angles
//   [x, y, width, height]       a rectangle
//   "ui/frame"                  a resource, by its path in content/
//   "../Menu/Title"             another object, or a component of it, by its path from the object that refers to it;
//                               "/Menu/Title" begins at the top of the file, "." is the object itself

namespace platform {

// Reads a path in the file of a scene or template, and returns the object to which it leads. Throws a JsonError if
// there is none.
SceneObject* ReadReference(JsonReader& reader);
void WriteReference(JsonWriter& writer, const SceneObject* target);

using ResourcePtr = std::shared_ptr<const Resource>;
void WriteResource(JsonWriter& writer, const ResourcePtr& resource);
// In the text for copying an object, "#resource2" refers to a resource. Reads such a reference, and returns the
// resource. For any other value, returns nullptr and reads nothing.
ResourcePtr ReadCopiedResource(JsonReader& reader);

}  // namespace platform

namespace foundation {

template <>
struct Json<platform::Color> {
  static void Write(JsonWriter& writer, const platform::Color& color);
  static void Read(JsonReader& reader, platform::Color& color);
};

template <>
struct Json<platform::Rect> {
  static void Write(JsonWriter& writer, const platform::Rect& rect);
  static void Read(JsonReader& reader, platform::Rect& rect);
};

template <>
struct Json<glm::quat> {
  static void Write(JsonWriter& writer, const glm::quat& rotation);
  static void Read(JsonReader& reader, glm::quat& rotation);
};

template <int size, class Number>
struct Json<glm::vec<size, Number>> {
  static void Write(JsonWriter& writer, const glm::vec<size, Number>& vector) {
    writer.BeginArray();
    for (int i = 0; i < size; ++i) Json<Number>::Write(writer, vector[i]);
    writer.EndArray();
  }
  static void Read(JsonReader& reader, glm::vec<size, Number>& vector) {
    reader.BeginArray();
    for (int i = 0; i < size; ++i) {
      if (!reader.NextItem()) reader.Fail("Too few numbers");
      Json<Number>::Read(reader, vector[i]);
    }
    if (reader.NextItem()) reader.Fail("Too many numbers");
  }
};

template <std::derived_from<platform::Resource> T>
struct Json<std::shared_ptr<const T>> {
  static bool IsAbsent(const std::shared_ptr<const T>& resource) { return !resource; }
  static void Write(JsonWriter& writer, const std::shared_ptr<const T>& resource) {
    platform::WriteResource(writer, resource);
  }
  static void Read(JsonReader& reader, std::shared_ptr<const T>& resource) {
    if (reader.TryNull()) {
      resource = nullptr;
    } else if (auto copied = platform::ReadCopiedResource(reader)) {
      resource = std::static_pointer_cast<const T>(copied);
    } else {
      resource = platform::Content::Main().Load<T>(reader.PlainText());
    }
  }
};

template <class T>
struct Json<runtime::Ref<T>> {
  static bool IsAbsent(const runtime::Ref<T>& target) { return !target; }
  static void Write(JsonWriter& writer, const runtime::Ref<T>& target) {
    if constexpr (std::same_as<T, runtime::SceneObject>) {
      platform::WriteReference(writer, target.Get());
    } else {
      platform::WriteReference(writer, target ? &dynamic_cast<runtime::Component&>(*target).Object() : nullptr);
    }
  }
  static void Read(JsonReader& reader, runtime::Ref<T>& target) {
    target = nullptr;
    if (reader.TryNull()) return;
    runtime::SceneObject* object = platform::ReadReference(reader);
    if constexpr (std::same_as<T, runtime::SceneObject>) {
      target = object;
    } else {
      target = object->Find<T>();
      if (!target) reader.Fail("The object that this refers to has no such component");
    }
  }
};

}  // namespace foundation
