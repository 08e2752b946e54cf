/*
 * Exercises the pools that hand out views and effects, and what has to be undone when an item goes
 * back. Items are spawned from templates, may have other items spawned under them and are reused
 * later, so several tests go through a second use to see that nothing of the first remains.
 * Effects, signals and the gradual clean-up run over time and are stepped with Pass.
 */
#include "client/ui/pools/effects.h"
#include "client/ui/views/stock_observers.h"
#include "client/ui/views/views_test.h"
#include "runtime/object_path.h"

namespace client::ui {
namespace {

using PoolsTest = ViewsTest;

TEST_F(PoolsTest, ChildrenAndNestedViewsGoWithTheirItem) {
  const TemplatePtr card = TemplateOf(R"({"components": [{"type": "UnitView"}],
      "children": [{"name": "Inner", "components": [{"type": "EntityView"}, {"type": "RegisterEntityView"}]}]})");
  EntityComponent& entity = tree->Make("Card");
  // The second round gets items that have been used before, which must register and despawn
  // exactly as new ones do.
  for (int use = 0; use < 2; ++use) {
    UnitView& outer = pools.Spawn<UnitView>(card);
    EntityView& inner = *FindChild(outer.Object(), "Inner")->Find<EntityView>();
    // This one is spawned under the outer item, while the inner view is part of the template
    // itself.
    UnitView& child = pools.Spawn<UnitView>(views.defaultUnit, &outer.Poolable());
    inner.Init(&entity, &outer);
    updates.Drain();
    EXPECT_EQ(views.Find(entity.ID()), &inner);

    std::string order;
    const Subscription listening[] = {outer.Poolable().OnDespawn.Listen([&] { order += 'o'; }),
                                      child.Poolable().OnDespawn.Listen([&] { order += 'c'; }),
                                      inner.Poolable().OnDespawn.Listen([&] { order += 'i'; })};
    pools.DespawnAll();
    // The item has already gone back, so this must not raise the events again: each letter appears
    // once, the outer item ahead of what belongs to it.
    outer.DestroyNow();
    EXPECT_EQ(order, "oci");
    EXPECT_THAT(pools.Spawned(), IsEmpty());
    EXPECT_FALSE(views.Find(entity.ID()));
  }
}

TEST_F(PoolsTest, APoolKeepsNoMoreThanItsDefinitionSays) {
  // The template is defined twice and the first definition counts. It keeps 2, so the third unit
  // is destroyed on its return and its reference turns empty.
  pools.PoolDefinitions = {{views.defaultUnit, 0, 2}, {views.defaultUnit, 0, 9}};
  std::vector<Ref<UnitView>> units;
  for (int i = 0; i < 3; ++i) units.emplace_back(&pools.Spawn<UnitView>(views.defaultUnit));
  pools.DespawnAll();
  EXPECT_TRUE(units[0] && units[1] && !units[2]);
}

TEST_F(PoolsTest, AnEffectsTimerDoesNotOutliveItsUse) {
  FXHelper& helper = Create("View").Add<FXHelper>();
  helper.spawns = {{"Puff", {}, TemplateOf(R"({"components": [{"type": "FXUnit", "despawnAfter": 1}]})")}};
  FXUnit* puff = helper.SpawnInternal("Puff");
  Pass(20);
  puff->FXDespawn();
  // The same object is in use again, and the timer of its first use had less than half its time
  // left. If that timer were still running it would end this use within the next 20 frames. The
  // new timer runs out during the 14 after those.
  ASSERT_EQ(helper.SpawnInternal("Puff"), puff);
  Pass(20);
  EXPECT_TRUE(puff->Poolable().IsSpawned());
  Pass(14);
  EXPECT_FALSE(puff->Poolable().IsSpawned());
  EXPECT_FALSE(helper.SpawnInternal("Unknown"));
}

TEST_F(PoolsTest, AKeyHasOneLastingEffectUntilItIsToldToGo) {
  FXHelper& helper = Create("View").Add<FXHelper>();
  helper.spawns = {{"Glow", {}, TemplateOf(R"({"components": [{"type": "FXUnit"}]})")}};
  helper.FXSpawnAndPersist("Glow");
  // Told to go before any time has passed, the effect must not appear afterwards.
  helper.FXDespawnPersisted("Glow");
  Pass(2);
  EXPECT_THAT(pools.Spawned(), IsEmpty());

  // Passing 0 and 1 frames in turn repeats the key both at once and after a frame. One effect
  // remains either way.
  for (int i = 0; i < 4; ++i) helper.FXSpawnAndPersist("Glow"), Pass(i % 2);
  EXPECT_EQ(pools.Spawned().size(), 1u);
  helper.FXDespawnPersisted("Glow");
  Pass(2);
  EXPECT_THAT(pools.Spawned(), IsEmpty());
}

TEST_F(PoolsTest, NobodyWaitsForASignalThatNoClipGives) {
  const RoutineHandle waiting =
      app->MainLoop().Start(nullptr, pools.Spawn<UnitView>(views.defaultUnit).WaitForSignal("Unblock"));
  // The wait doesn't end on the spot. It gives up soon after, because no clip is there that could
  // give the signal; otherwise a caller would wait for ever.
  EXPECT_FALSE(waiting.Ended());
  Pass(2);
  EXPECT_TRUE(waiting.Ended());
}

TEST_F(PoolsTest, ASignalIsHandedUpUnlessTheViewAboveHasGone) {
  auto& effect = pools.Spawn<UnitView>(views.defaultUnit);
  auto& above = pools.Spawn<UnitView>(views.defaultUnit);
  std::string heard;
  const Subscription listening = above.OnAnimationSignal.Listen([&](const std::string& signal) { heard += signal; });
  // Just the named signal is handed up, so "Miss" is not heard above.
  effect.BubbleUpSignal("Hit", above);
  effect.AnimationSignal("Miss");
  effect.AnimationSignal("Hit");
  Pass(1);
  EXPECT_EQ(heard, "Hit");
  effect.BubbleUpSignal("Hit", above);
  above.DestroyNow();
  // The view above is gone, so the signal has nowhere to go, and raising it must do no harm.
  effect.AnimationSignal("Hit");
  Pass(2);
  EXPECT_EQ(heard, "Hit");
}

TEST_F(PoolsTest, ABigCleanUpTakesSomeFrames) {
  for (int i = 0; i < 12; ++i) pools.Spawn<UnitView>(views.defaultUnit);
  pools.Spawn<UnitView>(views.defaultUnit, pools.Spawned().front());
  const RoutineHandle cleaning = app->MainLoop().Start(nullptr, pools.DespawnOverTime());
  // Starting the routine already runs its first step. Of 13 items six are gone: five taken by the
  // step, and the child that went with the first of them. Two more frames suffice for the other
  // seven.
  EXPECT_EQ(pools.Spawned().size(), 7u) << "the child goes with its parent";
  Pass(2);
  EXPECT_TRUE(cleaning.Ended());
  EXPECT_THAT(pools.Spawned(), IsEmpty());
}

}  // namespace
}  // namespace client::ui
