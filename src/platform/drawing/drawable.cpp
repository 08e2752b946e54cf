#include "platform/drawing/drawable.h"

#include "platform/drawing/projection.h"
#include "platform/scene/scene_json.h"

namespace platform {

Drawable::Drawable() : cache(std::make_unique<Cache>()) {}
Drawable::~Drawable() = default;

DESCRIBE_RECORD(Drawable, void, MEMBER(sortingLayer, "sortingLayer"), MEMBER(sortingOrder, "sortingOrder"))

}  // namespace platform
