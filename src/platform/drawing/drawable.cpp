/*
 * Stores a drawable's named shader values, and asks for redrawing only when one is new or
 * different.
 */
#include "platform/drawing/drawable.h"

#include "platform/drawing/projection.h"
#include "platform/scene/scene_json.h"

namespace platform {

Drawable::Drawable() : cache(std::make_unique<Cache>()) {}
// Defined here because deleting the cache needs the whole Cache type, which the header only
// declares.
Drawable::~Drawable() = default;

void Drawable::SetShaderValue(const std::string& name, vec4 value) {
  const vec4* known = shaderValues.Find(name);
  // A name's first value counts as a change, even if it is vec4(0).
  if (known && *known == value) return;
  shaderValues[name] = value;
  Redraw();
}

vec4 Drawable::ShaderValue(const std::string& name, vec4 otherwise) const {
  const vec4* known = shaderValues.Find(name);
  return known ? *known : otherwise;
}

DESCRIBE_RECORD(Drawable, void, MEMBER(sortingLayer, "sortingLayer"), MEMBER(sortingOrder, "sortingOrder"))

}  // namespace platform
