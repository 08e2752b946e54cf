#pragma once

#include <cstdint>
#include <random>
#include <vector>

#include "platform/content/picture.h"
#include "platform/drawing/drawable.h"
#include "runtime/event.h"

namespace platform {

// Pictures that fly up from their object and fade: sparks, leaves, a puff of dust. Lengths are in the object's space,
// pairs are the least and the most, of which each particle gets something between.
class Particles final : public Drawable {
 public:
  // What flies; without a picture small squares.
  PicturePtr picture;
  // Of those that are still to come.
  Color startColor;
  // How many there are at once when it plays, and how many more come each second.
  int burst = 0;
  float rate = 0;
  vec2 lifetime{0.6f, 1.2f};
  vec2 speed{1, 2};
  // How far from straight up they start, in degrees; 180 is every way.
  float spread = 60;
  float gravity = 0;
  // How wide one is at first and at last.
  vec2 size{0.2f, 0.2f};
  // How far it may turn in a second, in degrees.
  float spin = 180;

  // Whether more of them come. One that emits when it is enabled plays by itself.
  bool Emitting() const { return emitting; }
  void SetEmitting(bool on);

  // A burst, and the emission is on from now on.
  void Play();
  // Those that fly are gone at once.
  void Clear();
  // How many fly.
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
  float due = 0;  // the part of the next particle that has come already
  bool emitting = true;
  // Held while there is something to see.
  Subscription frames;
};

}  // namespace platform
