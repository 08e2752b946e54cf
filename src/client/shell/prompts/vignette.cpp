#include "client/shell/prompts/vignette.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "client/shell/prompts/display_prompt.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_file.h"

namespace client::shell {
namespace {

Scene* loadedScene(const std::string& name) {
  const auto& scenes = Scenes::Main().Loaded();
  const auto found = std::ranges::find(scenes, name, &Scene::Name);
  return name.empty() || found == scenes.end() ? nullptr : found->get();
}

void bindBackdrop(const Scene& backdrop, const PromptPtr& prompt) {
  std::vector<AnyPromptBehaviour*> behaviours;
  for (const auto& object : backdrop.Objects())
    for (auto* behaviour : object->FindAll<AnyPromptBehaviour>()) behaviours.push_back(behaviour);
  for (auto* behaviour : behaviours) behaviour->Initialize(prompt);
}

}  // namespace

Steps<Wait> LoadPromptVignette(PromptPtr prompt, std::string oldVignette) {
  auto* const vignette = dynamic_cast<IVignetteScenePrompt*>(prompt.get());
  const std::string name = vignette ? vignette->SceneName() : "";

  RoutineHandle fading;
  // The old backdrop may already have been unloaded by a change of scene.
  if (name.empty() ? loadedScene(oldVignette) != nullptr : name != oldVignette || !loadedScene(name)) {
    const auto fade = std::make_shared<FlavoredSpinner>(PromptFlavors::FadeOutIn);
    const Subscription covering(fade.get(), [fade](void*) { fade->Stop(); });
    fading = Execute(DisplayKavonPrompt(KavonModalScope::BehindUI, fade));
    while (!fade->TheySeenMe && !fading.Ended()) co_yield NextFrame{};

    if (Scene* old = loadedScene(oldVignette)) Scenes::Main().Unload(*old);
    if (!name.empty() && !loadedScene(name)) {
      LoadScene(name, LoadMode::Additive);
      vignette->SceneLoaded = true;
      // Waits until the components of the scene have started, and its camera animations are known.
      co_yield NextFrame{};
    }
  }

  if (const Scene* backdrop = loadedScene(name)) {
    bindBackdrop(*backdrop, prompt);
    // A backdrop that is a still picture has no camera to move.
    if (auto* dolly = Finder::TryFind<IDollyGrip>(); dolly && !vignette->CameraAnimName().empty())
      co_yield Each(dolly->PlayDollyAnimation(vignette->CameraAnimName()));
  }
  co_yield fading;
}

}  // namespace client::shell
