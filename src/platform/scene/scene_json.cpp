/*
 * Converts colors, rectangles and rotations to and from JSON, and reads lists of calls to
 * operations of components. Numbers go through the vector templates of scene_json.h, which insist
 * on the exact count. ReadCalls() looks at the components of the target objects, so these must
 * exist before it runs; the builder in scene_text.cpp therefore fills in members last.
 */
#include "platform/scene/scene_json.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/content/palette.h"
#include "platform/scene/scene_event.h"
#include "platform/scene/scene_text.h"

namespace foundation {

using platform::Color;

// Clamping keeps each part at two digits. For example, (1, 0.5, 0) with alpha 1 gives "#ff8000",
// because 127.5 is rounded to 128; with alpha 0.5 it gives "#ff800080".
void Json<Color>::Write(JsonWriter& writer, const Color& color) {
  const auto part = [](float value) { return static_cast<int>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255)); };
  std::string text = fmt::format("#{:02x}{:02x}{:02x}", part(color.r), part(color.g), part(color.b));
  if (color.a < 1) text += fmt::format("{:02x}", part(color.a));
  writer.Text(text);
}

void Json<Color>::Read(JsonReader& reader, Color& color) {
  if (reader.Next() == JsonReader::Kind::ArrayBegin) {  // an animation sets a color as four numbers
    glm::vec4 parts{1};
    Json<glm::vec4>::Read(reader, parts);
    color = {parts[0], parts[1], parts[2], parts[3]};
    return;
  }
  const std::string_view text = reader.PlainText();
  if (auto parsed = platform::ParseColor(text)) {
    color = *parsed;
  } else {
    reader.Fail(fmt::format("There is no color \"{}\"", text));
  }
}

void Json<platform::Rect>::Write(JsonWriter& writer, const platform::Rect& rect) {
  Json<glm::vec4>::Write(writer, {rect.x, rect.y, rect.width, rect.height});
}

void Json<platform::Rect>::Read(JsonReader& reader, platform::Rect& rect) {
  glm::vec4 numbers{0};
  Json<glm::vec4>::Read(reader, numbers);
  rect = {numbers[0], numbers[1], numbers[2], numbers[3]};
}

void Json<glm::quat>::Write(JsonWriter& writer, const glm::quat& rotation) {
  Json<glm::vec3>::Write(writer, platform::EulerDegrees(rotation));
}

// The count decides the form: three numbers are angles, four are the quaternion x, y, z, w that
// the text for copying an object contains. The constructor of glm::quat takes w first, so [0, 0,
// 0, 1] becomes quat(1, 0, 0, 0), which is no rotation.
void Json<glm::quat>::Read(JsonReader& reader, glm::quat& rotation) {
  std::vector<float> numbers;
  Json<std::vector<float>>::Read(reader, numbers);
  if (numbers.size() == 3) {
    rotation = platform::Euler({numbers[0], numbers[1], numbers[2]});
  } else if (numbers.size() == 4) {
    rotation = glm::quat(numbers[3], numbers[0], numbers[1], numbers[2]);
  } else {
    reader.Fail("Expected the three angles of a rotation");
  }
}

}  // namespace foundation

namespace platform {

DESCRIBE_RECORD(SceneCall, void, MEMBER(object, "object"), MEMBER(component, "component"), MEMBER(operation, "call"),
                MEMBER(argument, "argument"))

void ReadCalls(JsonReader& reader, std::vector<SceneCall>& calls) {
  // Reading into a separate list leaves `calls` as it was if a call is refused.
  std::vector<SceneCall> read;
  Json<std::vector<SceneCall>>::Read(reader, read);
  for (const SceneCall& call : read) {
    if (!call.object) reader.Fail(fmt::format("The call \"{}\" needs an \"object\"", call.operation));
    // An empty component name matches every registered component, so one that has the operation is
    // enough. A plain data member of that name doesn't count, and MayCall() narrows the choice
    // further inside published content.
    const auto answers = [&](const auto& component) {
      const components::Kind* kind = components::Of(*component);
      if (!kind || (!call.component.empty() && kind->info->name != call.component)) return false;
      const MemberInfo* member = kind->info->FindMember(call.operation);
      return member && member->isOperation && MayCall(kind->info->name, call.operation);
    };
    if (std::ranges::none_of(call.object->Components(), answers))
      reader.Fail(fmt::format("{} has no operation {}{}{}", call.object->Name(), call.component,
                              call.component.empty() ? "" : ".", call.operation));
  }
  calls = std::move(read);
}

}  // namespace platform
