/*
 * Checks what moves without a state machine: tweens, easing, curves, following, bodies and
 * particles. The fixture's Run advances the clock before each frame, by 0.25 seconds unless told
 * otherwise, so expected values are sums of whole steps. Easing, curves and following are plain
 * calculations and are tested without a running platform.
 */
#include "platform/animation/body.h"
#include "platform/animation/curve.h"
#include "platform/animation/particles.h"
#include "platform/animation/smoothing.h"
#include "platform/animation/tween.h"
#include "platform/platform_test.h"
#include "platform/scene/transform.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::FloatEq;

class MotionTest : public PlatformTest {
 protected:
  void Run(int frames, double seconds = 0.25) {
    for (; frames > 0; --frames) {
      app->MainLoop().Time().Advance(seconds);
      RunFrame();
    }
  }
  bool Busy() { return app->MainLoop().OnAnimation.HasListeners(); }
};

TEST_F(MotionTest, ATweenGoesAllTheWayAndEndsWithItsObject) {
  Start();
  SceneObject& object = Create("Card");
  auto& owner = object.Add<Body>();
  std::vector<float> ways;
  const auto note = [&](float way) { ways.push_back(way); };

  // The first value comes from Start itself and the other four from frames, so two of the six
  // frames add nothing. A quarter of the way gives 2 * 0.25 * 0.25 = 0.125.
  const runtime::RoutineHandle handle = owner.Start(Tween(1, note, Ease::InOutQuad));
  Run(6);
  EXPECT_THAT(ways, ElementsAre(0, 0.125f, 0.5f, 0.875f, 1));
  EXPECT_TRUE(handle.Ended());

  ways.clear();
  // Without any duration the tween goes straight to its end, within Start.
  owner.Start(Tween(0, note));
  EXPECT_THAT(ways, ElementsAre(1));

  ways.clear();
  app->MainLoop().Time().SetTimeScale(0);
  Run(1);
  owner.Start(Tween(1, note, Ease::Linear));
  owner.Start(RealTween(1, note, Ease::Linear));
  Run(2);
  object.SetActive(false);
  Run(2);
  // In pairs: both tweens start at 0, then the scaled one stays at 0 while the real one goes on to
  // 0.25 and 0.5. Switching the object off ends both.
  EXPECT_THAT(ways, ElementsAre(0, 0, 0, 0.25f, 0, 0.5f));
}

TEST(EasingTest, AllBeginAndEndAtTheSamePlaces) {
  for (const Ease ease : EnumUtil::Values<Ease>()) {
    EXPECT_NEAR(Eased(ease, 0), 0, 1e-6) << EnumUtil::ToString(ease);
    EXPECT_EQ(Eased(ease, 1), 1) << EnumUtil::ToString(ease);
  }
  // 4 * 0.25³ is 0.0625, and the second half mirrors the first: 1 - 0.0625.
  EXPECT_FLOAT_EQ(Eased(Ease::InOutCubic, 0.25f), 0.0625f);
  EXPECT_FLOAT_EQ(Eased(Ease::InOutCubic, 0.75f), 0.9375f);
}

TEST(CurveTest, RunsThroughItsKeys) {
  const auto straight = JSON::Parse<Curve>("[[0, 1], [2, 5], [3, 5]]");
  EXPECT_EQ(straight.At(-1), 1);
  // A quarter of the way from 1 to 5. Outside its keys the curve keeps the nearest value.
  EXPECT_EQ(straight.At(0.5f), 2);
  EXPECT_EQ(straight.At(9), 5);

  // After time and value come the slopes on arriving and on leaving. With 0 at both ends, a
  // quarter of the time covers 3 * 0.25² - 2 * 0.25³ = 0.15625 of the way, which makes 0.625 of 4.
  const auto bent = JSON::Parse<Curve>("[[0, 0, null, 0], [2, 4, 0, null]]");
  EXPECT_EQ(bent.At(1), 2);
  EXPECT_FLOAT_EQ(bent.At(0.5f), 0.625f);
  EXPECT_EQ(JSON::ToJSON(bent), "[[0,0,null,0],[2,4,0,null]]");
  EXPECT_THROW(JSON::Parse<Curve>("[[1, 0], [0, 1]]"), JsonError);
}

TEST(FollowTest, ArrivesWithoutPassingTheTarget) {
  // The velocity is carried from call to call, so it must outlive the loop.
  float place = 0, velocity = 0;
  for (int frame = 0; frame < 30; ++frame) {
    const float before = place;
    place = Follow(place, 10.0f, velocity, 0.25f, 1 / 60.0f);
    EXPECT_GE(place, before);
    EXPECT_LE(place, 10);
  }
  EXPECT_GT(place, 9);

  vec2 drift{-4, 3}, change{0};
  for (int frame = 0; frame < 120; ++frame) drift = Follow(drift, vec2(0), change, 0.1f, 1 / 60.0f);
  EXPECT_LT(glm::length(drift), 1e-3f);
}

TEST_F(MotionTest, ABodyMovesInEvenSteps) {
  Start();
  for (const double frame : {0.1, 0.01}) {
    auto& body = Create("Ball").Add<Body>();
    body.mass = 2;
    // Works for one step of 0.02 seconds: 100 / 2 * 0.02 = 1. A frame of 0.1 holds five steps and
    // one of 0.01 half a step, yet the speed comes out the same; the place may be off by about one
    // step.
    body.AddForce({100, 0, 0});
    Run(static_cast<int>(1 / frame), frame);
    EXPECT_FLOAT_EQ(body.velocity.x, 1);
    EXPECT_NEAR(TransformOf(body).Position().x, 1, 0.021f);
    body.Object().DestroyNow();
  }
}

TEST_F(MotionTest, ParticlesComeFlyAndFade) {
  Start();
  SceneObject& object = Create("Sparks");
  // Switched off while the values are set, so that the burst on activation already uses them.
  object.SetActive(false);
  auto& sparks = object.Add<Particles>();
  sparks.burst = 5;
  sparks.rate = 8;
  sparks.lifetime = {1, 1};
  object.SetActive(true);
  EXPECT_EQ(sparks.Count(), 5u);
  Run(3);
  // A rate of 8 gives 2 particles in 0.25 seconds, and after 0.75 seconds none has reached its
  // lifetime of 1.
  EXPECT_EQ(sparks.Count(), 5u + 3 * 2);
  sparks.SetEmitting(false);
  Run(4);
  EXPECT_EQ(sparks.Count(), 0u);
  EXPECT_FALSE(Busy());

  sparks.Play();
  EXPECT_TRUE(sparks.Emitting());
  sparks.Clear();
  EXPECT_EQ(sparks.Count(), 0u);
}

}  // namespace
}  // namespace platform
