#pragma once

#include <limits>
#include <vector>

#include "foundation/json/class_info.h"
#include "platform/geometry.h"
#include "platform/ui/live.h"
#include "runtime/component.h"

namespace platform {

// A box that rays hit, in the space of its object.
class BoxCollider final : public Component {
 public:
  vec3 center{0};
  vec3 size{1};

  // The smallest box along the axes of the world that holds it.
  Bounds WorldBounds() const;

  RECORD(BoxCollider);

 private:
  const Listed<BoxCollider> listed{*this};
};

struct RayHit {
  vec3 point{0};
  vec3 normal{0};
  float distance = 0;
  BoxCollider* collider = nullptr;
};

constexpr std::uint32_t AllLayers = ~0u;
constexpr float Endless = std::numeric_limits<float>::infinity();

// What a ray meets on active objects, from near to far, of equals the older collider first. Only objects on a layer of
// the mask count.
std::vector<RayHit> RayCastAll(const Ray& ray, float length = Endless, std::uint32_t layers = AllLayers);

}  // namespace platform
