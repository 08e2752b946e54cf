#include "client/shell/scenes/change_scene.h"

#include <memory>

#include "client/core/app/memory.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/performance_metrics.h"
#include "client/ui/pools/pool_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_file.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::shell {
namespace {

Steps<Wait> denyDuringChange(std::shared_ptr<SceneChangeRequest> request, std::string scene) {
  LogWarning("Ignoring change request to {} while transitioning to {}", request->Scene, scene);
  request->Deny();
  co_return;
}

// Replaces all loaded scenes by `scene`. Sets CurrentScene first, because the scene's components may read it as soon as
// they awake.
Steps<Wait> loadAlone(std::string scene, bool atOnce) {
  if (!atOnce) co_yield NextFrame{};
  auto& model = Finder::FindOrThrow<SceneChangeModel>();
  model.CurrentScene = scene;
  if (model.LoadingScene == scene) model.LoadingScene.clear();
  LoadScene(scene);
}

Steps<Wait> leaveScene() {
  const auto* memory = Finder::TryFind<MemoryWatchdog>();
  const bool isWeakDevice = memory && memory->IsMemoryMinSpecDevice();
  if (auto* pools = Finder::TryFind<PoolManager>()) {
    // Takes several frames, so that the animation that hides the change of scenes doesn't stop meanwhile.
    if (isWeakDevice)
      co_yield Each(pools->DespawnOverTime());
    else
      pools->DespawnAll();
  }
  co_yield std::make_shared<FreeMemoryCommand>();
  if (isWeakDevice) {
    co_yield Each(loadAlone(KavonSceneNames::EmptyScene, /*atOnce=*/false));
    co_yield std::make_shared<FreeMemoryCommand>();
  }
}

Steps<Wait> changeTo(std::string scene, bool forced, bool syncLoad) {
  if (!forced) {
    const auto request = std::make_shared<SceneChangeRequest>(scene);
    // If all handlers answer at once, this must continue in the same frame. If it waited for the next frame, a second
    // change requested in this frame would also be allowed, because `denying` (below) wouldn't exist yet to deny it.
    const RoutineHandle asking = Finder::FindOrThrow<SceneChangeEndorser>().Endorse(request);
    while (!asking.Ended()) co_yield NextFrame{};
    if (request->Denied) co_return;
  }

  Subscription denying = Finder::FindOrThrow<SceneChangeEndorser>().Subscribe(
      [scene](std::shared_ptr<SceneChangeRequest> other) { return denyDuringChange(std::move(other), scene); });
  Finder::FindOrThrow<SceneChangeModel>().LoadingScene = scene;

  const std::string leaving = Scenes::Main().Active().Name();
  const auto start = AnalyticsManager::Log<AnalyticsSceneChangeStart>(leaving, scene);
  const Ref<PerformanceMetrics> metrics = Finder::TryFind<PerformanceMetrics>();
  if (metrics) metrics->UpdateScenePreUnloadMemory();
  co_yield Each(leaveScene());
  if (metrics) metrics->UpdateScenePostUnloadMemory();
  co_yield Each(loadAlone(scene, syncLoad));
  denying.reset();

  co_yield std::make_shared<FreeMemoryCommand>();
  if (metrics) metrics->SendSceneChangeAnalytics(leaving, scene, start.get());
}

Steps<Wait> endWithScene(RoutineHandle flow, std::string scene) {
  const Subscription leaving = Scenes::Main().OnUnloaded.Listen([&](const std::string& left) {
    if (left == scene) flow.Stop();
  });
  co_yield flow;
}

}  // namespace

RoutineHandle ExecuteInScene(CommandPtr flow) {
  const std::string scene = Scenes::Main().Active().Name();
  const RoutineHandle running = Execute(std::move(flow));
  Execute(endWithScene(running, scene));
  return running;
}

CommandPtr KavonChangeScene(std::string scene, bool forced, bool syncLoad) {
  return AsCommand(changeTo(std::move(scene), forced, syncLoad));
}

DESCRIBE_RECORD(SceneChangeModel, void)
DESCRIBE_RECORD(SceneChangeEndorser, void)
DESCRIBE_RECORD(KavonLoadingBlackout, void)

}  // namespace client::shell
