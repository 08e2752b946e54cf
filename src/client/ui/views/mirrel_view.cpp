/*
 * Ties a view to its pool item and its animator, and lets commands wait for the signals that
 * animations send. All waiting goes through waitForSignal(): WaitForSignal() uses it for one view,
 * BubbleUpSignal() adds a second view that gets the signal too, and WaitForSignals runs one wait
 * per signal in parallel.
 */
#include "client/ui/views/mirrel_view.h"

#include <utility>

#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"

namespace client::ui {
namespace {

// Waits until `view` receives `signal`, and then sends it to `above` as well, unless that is nullptr.
Steps<Wait> waitForSignal(Ref<MirrelView> view, std::string signal, Ref<MirrelView> above) {
  if (!view) co_return;
  // The listeners below refer to these flags. The subscriptions are declared later and therefore
  // destroyed first, so no listener outlives them.
  bool isGiven = false, isOver = false;
  const auto end = [&] { isOver = true; };
  const Subscription signals =
      view->OnAnimationSignal.Listen([&](const std::string& given) { isGiven |= given == signal; });
  // A despawned view may still exist in its pool, so checking `view` alone wouldn't end the wait.
  const Subscription despawn = view->Poolable().OnDespawn.Listen(end);
  const Subscription aboveDespawn = above ? above->Poolable().OnDespawn.Listen(end) : nullptr;
  // The listeners are in place before this call, so a signal that is raised during it counts.
  EnsureCall(view->Object(), "AnimationSignal", signal);
  while (view && !isGiven && !isOver) co_yield NextFrame{};
  // If a despawn came before the next check, the signal isn't passed on, even if it was given.
  if (isGiven && !isOver && above) above->AnimationSignal(signal);
}

}  // namespace

PoolableItem& MirrelView::Poolable() {
  // Subscribes only when the item is first looked up, so that repeated calls don't make
  // onDespawn() run several times per despawn.
  if (!poolable) {
    PoolableItem& item = PoolableItem::Of(Object());
    poolable = &item;
    despawning = item.OnDespawn.Listen([this] { onDespawn(); });
    return item;
  }
  return *poolable;
}

void MirrelView::onDespawn() {
  if (auto* updates = Finder::TryFind<UpdateManager>()) updates->RemoveDirty(*this);
}

void MirrelView::PlayTrigger(const std::string& name) {
  if (auto* animator = Object().Find<Animator>(); animator && !name.empty()) animator->SetTrigger(name);
}

void MirrelView::SetBool(const std::string& name, bool value) {
  if (auto* animator = Object().Find<Animator>(); animator && !name.empty()) animator->SetBool(name, value);
}

bool MirrelView::GetBool(const std::string& name) const {
  const auto* animator = Object().Find<Animator>();
  return animator && !name.empty() && animator->GetBool(name);
}

Steps<Wait> MirrelView::WaitForSignal(std::string signal) {
  return waitForSignal(this, std::move(signal), /*above=*/nullptr);
}

void MirrelView::BubbleUpSignal(std::string signal, MirrelView& other) {
  Start(waitForSignal(this, std::move(signal), &other));
}

Steps<Wait> WaitForSignals::execute() {
  std::vector<CommandPtr> waiting;
  // All waits are created before the first yield. Waiting for one signal after the other would
  // miss one that comes out of order.
  for (const std::string& signal : signals)
    if (view) waiting.push_back(AsCommand(view->WaitForSignal(signal)));
  if (!waiting.empty()) co_yield Parallel(std::move(waiting));
}

DESCRIBE_RECORD(MirrelView, void, OPERATION(AnimationSignal, "AnimationSignal"), OPERATION(DestroyNow, "DestroyNow"),
                OPERATION(PlayTrigger, "PlayTrigger"))

}  // namespace client::ui
