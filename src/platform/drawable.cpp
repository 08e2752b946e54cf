#include "platform/drawable.h"

#include "platform/projection.h"

namespace platform {

Drawable::Drawable() : cache(std::make_unique<Cache>()) {}
Drawable::~Drawable() = default;

}  // namespace platform
