#pragma once

#include <string_view>

#include "foundation/json/reader.h"
#include "foundation/json/writer.h"
#include "platform/scene/rect_transform.h"

// Functions for the member "rect" of an object in a scene or template file. src/platform/README.md describes its
// format.

namespace platform {

// Reads a JSON object, and changes those properties of the rectangle that it names. The order of its members doesn't
// matter. Throws a JsonError, and changes nothing, if two of them set the same thing.
void ReadRect(JsonReader& reader, RectTransform& rect);
// Like ReadRect(), but reads only the value of the member `name`.
void ReadRectMember(JsonReader& reader, std::string_view name, RectTransform& rect);

void WriteRect(JsonWriter& writer, const RectTransform& rect);

}  // namespace platform
