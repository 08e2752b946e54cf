/*
 * Creates and destroys a Drawable with its own Cache, and describes its two sorting fields under
 * their names.
 */
#include "platform/drawable.h"

#include "platform/projection.h"
#include "platform/scene_json.h"

namespace platform {

Drawable::Drawable() : cache(std::make_unique<Cache>()) {}
Drawable::~Drawable() = default;

DESCRIBE_RECORD(Drawable, void, MEMBER(sortingLayer, "sortingLayer"), MEMBER(sortingOrder, "sortingOrder"))

}  // namespace platform
