#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/ui/pools/pool_manager.h"
#include "client/ui/views/update_manager.h"
#include "foundation/commands/command.h"

namespace client::ui {

class Entities;
class EntityComponent;
class EntityView;

// What a view that is part of a scene or template needs to find its entity.
struct EntityInitializationContext {
  Entities& entities;
  EntityComponent* data = nullptr;
  EntityView* parent = nullptr;
};

// A view that may come from a pool and return there. It also controls its object's animator, if there is one.
class MirrelView : public DirtyBehaviour {
 public:
  virtual void InitFromContext(const EntityInitializationContext&) {}

  // Returns the object's PoolableItem, which is added if there is none.
  PoolableItem& Poolable();
  void DestroyNow() { Poolable().Despawn(); }

  // Without an animator, or with an empty name, these do nothing.
  void PlayTrigger(const std::string& name);
  void SetBool(const std::string& name, bool value);
  bool GetBool(const std::string& name) const;

  // Called by the animations of the view's object.
  void AnimationSignal(const std::string& signal) { OnAnimationSignal.Raise(signal); }
  Event<const std::string&> OnAnimationSignal;
  // Waits until an animation sends `signal` the next time. Before the call, set the animator parameters that start this
  // animation, because the wait ends if no clip is going to send the signal. It also ends when the view is despawned or
  // destroyed.
  Steps<Wait> WaitForSignal(std::string signal);
  // When this view receives the next `signal`, `other` receives it as well.
  void BubbleUpSignal(std::string signal, MirrelView& other);

  RECORD(MirrelView);

 protected:
  void onAwake() override { Poolable(); }
  // Called when the view is despawned. Must reset it, because the pool will use it again. An override must call its
  // base.
  virtual void onDespawn();
  void markDirty() { UpdateManager::Get().MarkDirty(*this); }

 private:
  Ref<PoolableItem> poolable;
  Subscription despawning;
};

// Waits until `view` has received each of `signals`, in any order.
class WaitForSignals final : public Command {
 public:
  WaitForSignals(MirrelView& view, std::vector<std::string> signals) : view(&view), signals(std::move(signals)) {}

 private:
  Steps<Wait> execute() override;

  const Ref<MirrelView> view;
  const std::vector<std::string> signals;
};

}  // namespace client::ui
