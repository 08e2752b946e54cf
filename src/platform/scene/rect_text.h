#pragma once

#include <string_view>

#include "foundation/json/reader.h"
#include "foundation/json/writer.h"
#include "platform/scene/rect_transform.h"

// The "rect" of an object in a scene or template file: see the README of this room.

namespace platform {

// Changes what the JSON object that comes next names, whatever the order of its members. Throws a JsonError, and
// changes nothing, when two of them say the same thing.
void ReadRect(JsonReader& reader, RectTransform& rect);
// The same for one member, whose value comes next.
void ReadRectMember(JsonReader& reader, std::string_view name, RectTransform& rect);

void WriteRect(JsonWriter& writer, const RectTransform& rect);

}  // namespace platform
