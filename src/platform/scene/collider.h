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

  // Returns the smallest box along the axes of the world that contains the collider.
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

// Returns the enabled colliders on active objects that a ray hits, from near to far. A collider in which the ray begins
// isn't hit. At equal distances, the older collider comes first. `layers` has a bit for each layer that counts.
std::vector<RayHit> RayCastAll(const Ray& ray, float length = Endless, std::uint32_t layers = AllLayers);

}  // namespace platform
