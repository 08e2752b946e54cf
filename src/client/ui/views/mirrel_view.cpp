#include "client/ui/views/mirrel_view.h"

#include <utility>

#include "foundation/commands/finder.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"

namespace client::ui {
namespace {

Steps<Wait> waitForSignal(Ref<MirrelView> view, std::string signal) {
  if (!view) co_return;
  bool over = false;
  const Subscription signals =
      view->OnAnimationSignal.Listen([&](const std::string& given) { over |= given == signal; });
  const Subscription despawn = view->Poolable().OnDespawn.Listen([&] { over = true; });
  EnsureCall(view->Object(), "AnimationSignal", signal);
  while (view && !over) co_yield NextFrame{};
}

}  // namespace

PoolableItem& MirrelView::Poolable() {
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

Steps<Wait> MirrelView::WaitForSignal(std::string signal) { return waitForSignal(this, std::move(signal)); }

DESCRIBE_RECORD(MirrelView, void, OPERATION(AnimationSignal, "AnimationSignal"), OPERATION(DestroyNow, "DestroyNow"),
                OPERATION(PlayTrigger, "PlayTrigger"))

}  // namespace client::ui
