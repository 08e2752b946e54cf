/*
 * Emits short-lived particles and draws them as textured rectangles. Play() and SetEmitting()
 * start listening to the loop; step() then ages the particles, removes old ones, adds new ones and
 * asks for a redraw. It stops listening once nothing flies and nothing more is to come, so an idle
 * effect needs no frames.
 */
#include "platform/animation/particles.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "platform/drawing/painter.h"
#include "platform/scene/scene_json.h"
#include "platform/window/window.h"
#include "runtime/clock.h"
#include "runtime/entropy.h"
#include "runtime/loop.h"

namespace platform {
namespace {

// The lowest quality level has no particles: they are only decoration, and need a new frame all the time.
bool areShown() { return Window::Main().qualityLevel > 0; }

}  // namespace

void Particles::onEnable() {
  random.seed(static_cast<std::uint32_t>(runtime::entropy::Next()));
  if (emitting) Play();
}

void Particles::onDisable() {
  frames = nullptr;
  flying.clear();
}

void Particles::SetEmitting(bool on) {
  emitting = on;
  if (on) wake();
}

void Particles::Play() {
  // Set before the check, so that an effect which is still inactive plays when onEnable() runs.
  emitting = true;
  if (!ActiveAndEnabled() || !areShown()) return;
  for (int i = 0; i < burst; ++i) emit();
  wake();
}

void Particles::Clear() {
  flying.clear();
  Redraw();
}

void Particles::wake() {
  // `frames` is set while step() is listening, which keeps a second call from adding another
  // listener.
  if (!frames && ActiveAndEnabled()) frames = Loop::Main().OnAnimation.Listen([this] { step(); });
}

void Particles::step() {
  const auto passed = static_cast<float>(Clock::Main().DeltaTime());
  for (Particle& particle : flying) particle.age += passed;
  // Runs before new particles are added, so these start at age 0. Those that remain are younger
  // than their lifetime, which keeps `way` in draw() below 1.
  std::erase_if(flying, [](const Particle& particle) { return particle.age >= particle.lifetime; });
  const bool comeMore = emitting && rate > 0 && areShown();
  if (comeMore) {
    // `due` carries fractions over: a rate of 30 and 0.05 seconds give 1.5, so one particle comes
    // now and 0.5 stays.
    for (due += rate * passed; due >= 1; --due) emit();
  }
  Redraw();
  if (flying.empty() && !comeMore) frames = nullptr;
}

float Particles::between(float least, float most) {
  return std::uniform_real_distribution<float>(0, 1)(random) * (most - least) + least;
}

void Particles::emit() {
  // 90 degrees points up, so a spread of 20 gives directions from 70 to 110.
  const float direction = glm::radians(90 + between(-spread, spread));
  const vec2 velocity = between(speed.x, speed.y) * vec2(std::cos(direction), std::sin(direction));
  // The minimum of 0.01 keeps draw() from dividing by 0.
  flying.push_back(
      {velocity, std::max(between(lifetime.x, lifetime.y), 0.01f), between(0, 360), between(-spin, spin), startColor});
}

void Particles::draw(Painter& painter) {
  const float shape = picture ? picture->Size().y / picture->Size().x : 1;
  for (const Particle& particle : flying) {
    const float way = particle.age / particle.lifetime;
    // The position follows from the age alone: with an upward velocity of 4 and a gravity of 2,
    // the height at age 1 is 4 - 1 = 3.
    const vec2 center = particle.age * (particle.velocity - vec2(0, gravity * particle.age / 2));
    const float angle = glm::radians(particle.angle + particle.spin * particle.age);
    const vec2 right = glm::mix(size.x, size.y, way) / 2 * vec2(std::cos(angle), std::sin(angle));
    // `right` turned by 90 degrees and scaled to the picture's proportions.
    const vec2 up = shape * vec2(-right.y, right.x);
    // Fades slowly at first: the opacity is 0.75 at half of the lifetime.
    const Color color = particle.color.WithOpacity(1 - way * way);
    const std::array<MeshVertex, 4> corners{{{vec3(center - right - up, 0), {0, 0}, color},
                                             {vec3(center + right - up, 0), {1, 0}, color},
                                             {vec3(center + right + up, 0), {1, 1}, color},
                                             {vec3(center - right + up, 0), {0, 1}, color}}};
    constexpr std::array<std::uint32_t, 6> triangles{0, 1, 2, 0, 2, 3};
    painter.Mesh(picture, corners, triangles);
  }
}

DESCRIBE_RECORD(Particles, Drawable, MEMBER(picture, "picture"), MEMBER(startColor, "startColor"),
                MEMBER(burst, "burst"), MEMBER(rate, "rate"), MEMBER(lifetime, "lifetime"), MEMBER(speed, "speed"),
                MEMBER(spread, "spread"), MEMBER(gravity, "gravity"), MEMBER(size, "size"), MEMBER(spin, "spin"),
                PROPERTY(Emitting, SetEmitting, "emitting"), OPERATION(Play, "Play"), OPERATION(Clear, "Clear"))

}  // namespace platform
