/*
 * Turns the passed part of a duration into the part of the way that is done. The Out curves are In
 * curves run backwards, and the InOut curves join a half of both.
 */
#include "platform/animation/easing.h"

namespace platform {
namespace {

float in(float time, int power) {
  float way = time;
  while (--power > 0) way *= time;
  return way;
}

float out(float time, int power) { return 1 - in(1 - time, power); }

float inOut(float time, int power) {
  // At time 0.75 with power 2, out(0.5) is 0.75, which gives 0.5 + 0.375 = 0.875.
  return time < 0.5f ? in(2 * time, power) / 2 : 0.5f + out(2 * time - 1, power) / 2;
}

// Returns a value that rises from 0 to about 1.1, and then falls back to 1.
float outBack(float time) {
  constexpr float swing = 1.70158f;
  const float left = time - 1;
  return 1 + left * left * ((swing + 1) * left + swing);
}

}  // namespace

float Eased(Ease ease, float time) {
  switch (ease) {
    case Ease::Linear:
      return time;
    case Ease::InQuad:
      return in(time, 2);
    case Ease::OutQuad:
      return out(time, 2);
    case Ease::InOutQuad:
      return inOut(time, 2);
    case Ease::InCubic:
      return in(time, 3);
    case Ease::OutCubic:
      return out(time, 3);
    case Ease::InOutCubic:
      return inOut(time, 3);
    case Ease::OutBack:
      return outBack(time);
    case Ease::Step:
      return time < 1 ? 0.0f : 1.0f;
  }
  // Reached if `ease` is none of the enumerators.
  return time;
}

}  // namespace platform
