#pragma once

#include <cstdint>
#include <random>
#include <vector>

#include "platform/content/picture.h"
#include "platform/drawing/drawable.h"
#include "runtime/event.h"

namespace platform {

// Pictures that fly up from their object and fade: sparks, leaves, a puff of dust. Lengths are in the object's space.
// `lifetime` and `speed` are ranges, from which each particle gets a random value.
class Particles final : public Drawable {
 public:
  // The picture of each particle. Without it, particles are small squares.
  PicturePtr picture;
  // The color of new particles.
  Color startColor;
  // `burst` is how many particles Play() emits at once, `rate` how many more follow each second.
  int burst = 0;
  float rate = 0;
  vec2 lifetime{0.6f, 1.2f};
  vec2 speed{1, 2};
  // The largest angle between straight up and the direction of a particle, in degrees; 180 allows all directions.
  float spread = 60;
  float gravity = 0;
  // The width of a particle at the beginning and at the end of its life.
  vec2 size{0.2f, 0.2f};
  // How far a particle may turn in a second, in degrees.
  float spin = 180;

  // Whether new particles are emitted. If this is true when the component is enabled, it calls Play().
  bool Emitting() const { return emitting; }
  void SetEmitting(bool on);

  // Emits a burst, and turns Emitting() on.
  void Play();
  // Removes all particles at once.
  void Clear();
  // Returns how many particles are in the air.
  std::size_t Count() const { return flying.size(); }

  RECORD(Particles);

 private:
  struct Particle {
    vec2 velocity;
    float lifetime;
    float angle;
    float spin;
    Color color;
    float age = 0;
  };

  void onEnable() override;
  void onDisable() override;
  void draw(Painter& painter) override;
  void wake();
  void step();
  void emit();
  float between(float least, float most);

  std::vector<Particle> flying;
  std::minstd_rand random;
  float due = 0;  // the fraction of a particle that is due but not emitted yet
  bool emitting = true;
  // Calls step() in each frame. Empty while there is nothing to do.
  Subscription frames;
};

}  // namespace platform
