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

// What a view that stands in a scene or template gets, to find its entity.
struct EntityInitializationContext {
  Entities& entities;
  EntityComponent* data = nullptr;
  EntityView* parent = nullptr;
};

// A view that may come from a pool and go back there, with the animator of its object, if that has one.
class MirrelView : public DirtyBehaviour {
 public:
  virtual void InitFromContext(const EntityInitializationContext&) {}

  // Its place in the pools, which it gets when it first asks.
  PoolableItem& Poolable();
  void DestroyNow() { Poolable().Despawn(); }

  // Without an animator, or with an empty name, they do nothing.
  void PlayTrigger(const std::string& name);
  void SetBool(const std::string& name, bool value);
  bool GetBool(const std::string& name) const;

  // For its animations to call.
  void AnimationSignal(const std::string& signal) { OnAnimationSignal.Raise(signal); }
  Event<const std::string&> OnAnimationSignal;
  // Waits for the next such signal: set the parameters that lead to it first. Also ends when no clip is going to give
  // it, and when the view is despawned or destroyed.
  Steps<Wait> WaitForSignal(std::string signal);
  // Has another view give the next such signal as well.
  void BubbleUpSignal(std::string signal, MirrelView& other);

  RECORD(MirrelView);

 protected:
  void onAwake() override { Poolable(); }
  // It goes back to its pool, and must be like new. An override calls its base.
  virtual void onDespawn();
  void markDirty() { UpdateManager::Get().MarkDirty(*this); }

 private:
  Ref<PoolableItem> poolable;
  Subscription despawning;
};

// Until a view has given each of these signals, in any order.
class WaitForSignals final : public Command {
 public:
  WaitForSignals(MirrelView& view, std::vector<std::string> signals) : view(&view), signals(std::move(signals)) {}

 private:
  Steps<Wait> execute() override;

  const Ref<MirrelView> view;
  const std::vector<std::string> signals;
};

}  // namespace client::ui
