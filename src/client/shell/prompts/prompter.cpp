/*
 * Runs each prompt from request to removal. Prompt() adds a Display to `displays` and starts
 * run(), which waits for mayBegin(), then goes through begin(), instantiate(), open() and close().
 * `shown` is the stack of prompts that have begun; it decides who may begin next, where the
 * background lies and what onShowModalBG says. However run() ends, forget() cleans up, so stopping
 * the routine is enough to remove a prompt.
 */
#include "client/shell/prompts/prompter.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <functional>
#include <stdexcept>
#include <utility>

#include "client/core/data/subscriber.h"
#include "client/core/scene/scene_objects.h"
#include "client/shell/prompts/vignette.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/ui/animation/fade.h"
#include "client/ui/navigation/create_input_context.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"
#include "runtime/type_name.h"

namespace client::shell {
namespace {

std::string classOf(const IPrompt& prompt) { return TypeName(typeid(prompt)); }

TemplatePtr templateFor(const IPrompt& prompt, const TemplateLookupPtr& preloaded) {
  // The prompt's class name is added to its own tags, so a template can be found by class even if
  // the prompt has no tags.
  std::vector<std::string> flavors = prompt.TemplateLookupTags;
  flavors.push_back(classOf(prompt));
  const TemplateFlavorContext wanted(flavors);
  const TemplatePtr own = preloaded ? preloaded->GetTemplate(wanted) : nullptr;
  return own ? own : Content::Main().Load<TemplateByFlavorLookup>("prompts")->GetTemplate(wanted);
}

Subscription blockInputFor(const SceneObject& instance) {
  const auto* options = instance.Find<PromptOptions>();
  // Input is blocked unless the template has PromptOptions that say otherwise.
  return !options || options->shouldBlockInputContext ? BlockInput() : nullptr;
}

}  // namespace

KavonGenericPrompter* KavonGenericPrompter::For(KavonModalScope scope) {
  const auto find = [scope](auto serves) {
    KavonGenericPrompter* found = nullptr;
    // std::exchange() returns the prompter found before, so the condition only holds for a second
    // live match, and that throws.
    for (KavonGenericPrompter* each : Listed<KavonGenericPrompter>::All())
      if (serves(*each) && IsLive(*each) && std::exchange(found, each))
        throw std::logic_error(fmt::format("More than one prompter serves the scope {}", EnumUtil::ToString(scope)));
    return found;
  };
  KavonGenericPrompter* const named = find([scope](const KavonGenericPrompter& each) {
    return each.scope == scope || std::ranges::count(each.moreScopes, scope) > 0;
  });
  return named ? named : find(std::mem_fn(&KavonGenericPrompter::allowNoScope));
}

RoutineHandle KavonGenericPrompter::Prompt(PromptPtr prompt, KavonPromptDisplayData displayData) {
  // `shown` and the routine keep pointers to this entry. A std::list leaves them valid when other
  // prompts are added or removed.
  Display* const display = &displays.emplace_back(std::move(prompt), displayData, Scenes::Main().Active().Name());
  const RoutineHandle routine = Start(run(display));
  // If the routine has already ended, forget() has erased the entry and `display` must not be
  // touched.
  if (!routine.Ended()) display->routine = routine;
  return routine;
}

Steps<Wait> KavonGenericPrompter::run(Display* display) {
  // Calls forget() when this routine ends, even if a behaviour throws or the routine is stopped.
  const Subscription listedWhileRunning(display, [this](Display* ended) { forget(*ended); });

  while (!mayBegin(*display)) co_yield NextFrame{};
  // If the prompt was resolved while it waited, what it shows may have been destroyed since.
  if (display->prompt->Resolved()) co_return;
  begin(*display);
  // Without a template the routine ends here, and forget() dismisses the prompt, because begin()
  // has already marked it as no longer waiting.
  if (!instantiate(*display)) co_return;
  co_yield Each(open(display));
  while (!display->prompt->Resolved() && display->instance) co_yield NextFrame{};
  if (display->instance) co_yield Each(close(display));
}

// Asked again in each frame while a prompt waits. It isn't a pure question: it dismisses a prompt
// on top that has DismissOnYield(). Even then the new prompt only begins once the old one yields
// or has left `shown`.
bool KavonGenericPrompter::mayBegin(const Display& display) {
  IPrompt* const current = CurrentPrompt();
  if (!current) return true;
  if (current->DismissOnYield() && !current->Resolved()) current->Dismiss();
  return current->YieldsTo(*display.prompt);
}

void KavonGenericPrompter::begin(Display& display) {
  display.waiting = false;
  shown.push_back(&display);
  onShowModalBG.Raise(display.wishes.ShowModalBG);
  if (shown.size() == 1) onNewPromptingStarted.Raise();
}

bool KavonGenericPrompter::instantiate(Display& display) {
  const PromptPtr& prompt = display.prompt;
  const TemplatePtr look = templateFor(*prompt, preloadedPrompts);
  if (!look) {
    LogError("Template lookup failed for prompt {} with the flavors [{}]", classOf(*prompt),
             fmt::join(prompt->TemplateLookupTags, ", "));
    return false;
  }

  SceneObject& instance = look->Instantiate(&Object());
  // Must be set before placeBackground(), which does nothing while the top prompt has no instance.
  display.instance = &instance;
  placeBackground();
  // Adds the prompter's own `scope`, not the one that was asked for. If a prompter for MenusModals
  // (30) also serves Settings (35), a context on layer 2 gets 32 in both cases.
  if (display.wishes.SyncInputLayerToScope)
    for (auto* context : instance.FindAllBelow<CreateInputContext>(Inactive::Include))
      context->UpdateContextLayer(static_cast<int>(scope), /*combineLayers=*/true);
  if (prompt->PromptData) GetComponentForced<SubscriptionProvider>(instance).SetData(prompt->PromptData);
  // Comes last, so that behaviours find the input layers and the prompt's data already in place.
  for (auto* behaviour : instance.FindAllBelow<AnyPromptBehaviour>()) behaviour->Initialize(prompt);
  return true;
}

Steps<Wait> KavonGenericPrompter::open(Display* display) {
  // The backdrop loads while the prompt plays its opening animation. The loop further down waits
  // for whichever takes longer.
  if (dynamic_cast<IVignetteScenePrompt*>(display->prompt.get())) swapBackdrop(*display, display->prompt);
  {
    const Subscription blocked = blockInputFor(*display->instance);
    if (auto* anims = display->instance->Find<PromptAnims>())
      co_yield Each(anims->AnimateOpen());
    else
      co_yield RealSeconds{fallbackFadeTimeSecs};
  }
  while (!display->backdrop.Ended()) co_yield NextFrame{};
  // Code that waits for a prompt to be visible polls this, such as a spinner with
  // `waitForDisplayed` or the fade around a change of backdrop.
  display->prompt->TheySeenMe = true;
  // Another screen may have dismissed this one while it opened.
  const auto* screen = dynamic_cast<const KavonTopLevelMenuPrompt*>(display->prompt.get());
  if (screen && !screen->Resolved()) Whereabouts::Arrive(screen->Location());
}

Steps<Wait> KavonGenericPrompter::close(Display* display) {
  const auto* vignette = dynamic_cast<IVignetteScenePrompt*>(display->prompt.get());
  // A newer prompt may have brought its own backdrop meanwhile, which must stay.
  if (vignette && vignette->UnloadOnResolve() && vignette->SceneName() == loadedVignetteScene)
    swapBackdrop(*display, nullptr);
  if (isAlone(*display)) onShowModalBG.Raise(false);

  const Ref<CanvasGroup> group = &GetComponentForced<CanvasGroup>(*display->instance);
  group->interactable = false;
  Subscription blocked = blockInputFor(*display->instance);
  auto* const anims = display->instance->Find<PromptAnims>();
  if (anims) co_yield Each(anims->AnimateClose());

  // Asked again, because another prompt may have arrived during the animation, and before leave(),
  // after which this prompt is no longer in `shown`.
  const bool wasLast = isAlone(*display);
  const bool fades = !anims && !wasLast;
  // From here on the next prompt may begin, so it can open while this one still fades out.
  leave(*display);
  if (wasLast && blockingCloseAnim) co_yield Each(blockingCloseAnim->TriggerAndBlock());
  if (fades) co_yield Each(FadeCanvasGroup(group, 1, 0, fallbackFadeTimeSecs));
  blocked.reset();
  while (!display->backdrop.Ended()) co_yield NextFrame{};
}

void KavonGenericPrompter::swapBackdrop(Display& display, PromptPtr newOwner) {
  // A null `newOwner` gives no vignette, so the old backdrop goes and none takes its place.
  const auto* vignette = dynamic_cast<IVignetteScenePrompt*>(newOwner.get());
  std::string old = std::exchange(loadedVignetteScene, vignette ? vignette->SceneName() : "");
  display.backdrop = Start(LoadPromptVignette(std::move(newOwner), std::move(old)));
}

bool KavonGenericPrompter::isAlone(const Display& display) const {
  return shown == std::vector{&display} && std::ranges::none_of(displays, &Display::waiting);
}

// Removes a prompt from those that count as shown, so that the next one may begin.
void KavonGenericPrompter::leave(const Display& display) {
  // close() and forget() both call this for the same prompt. The second time it is no longer in
  // `shown`, so nothing is raised again.
  const bool wasOnTop = !shown.empty() && shown.back() == &display;
  std::erase(shown, &display);
  if (wasOnTop && !shown.empty() && !Destroyed()) onShowModalBG.Raise(shown.back()->wishes.ShowModalBG);
}

void KavonGenericPrompter::forget(const Display& display) {
  leave(display);
  display.backdrop.Stop();
  // Destroys the prompt's object now and not at the end of the frame, so that its components stop listening at once.
  if (display.instance) display.instance->DestroyNow();
  // A prompt that was stopped while it still waited is not dismissed and stays unresolved.
  if (!display.waiting && !display.prompt->Resolved()) display.prompt->Dismiss();
  // Destroys the entry, so `display` must not be used after this line.
  displays.remove_if([&](const Display& each) { return &each == &display; });
  if (Destroyed()) return;
  placeBackground();
  // When a prompt closes while another one is waiting, the background stays visible for the waiting prompt. If the
  // waiting prompt is stopped before it is shown, the background has to be hidden here.
  if (shown.empty() && std::ranges::none_of(displays, &Display::waiting)) onShowModalBG.Raise(false);
}

void KavonGenericPrompter::placeBackground() const {
  if (!modalBackground || shown.empty() || !shown.back()->instance) return;
  const std::size_t top = shown.back()->instance->SiblingIndex();
  // Moving the background from below the prompt shifts the prompt down by one. With the background
  // at 1 and the prompt at 4, index 3 puts it right behind. With the background at 5 and the
  // prompt at 2, it takes index 2 and pushes the prompt to 3.
  modalBackground->SetSiblingIndex(modalBackground->SiblingIndex() < top ? top - 1 : top);
}

void KavonGenericPrompter::onEnable() {
  scenes = Scenes::Main().OnUnloaded.Listen([this](const std::string& scene) { sceneLeft(scene); });
}

void KavonGenericPrompter::sceneLeft(const std::string& scene) {
  if (promptsOutliveScenes) return;
  // The handles are collected first, because Stop() leads to forget(), which removes entries from
  // `displays`.
  std::vector<RoutineHandle> ending;
  for (const Display& display : displays)
    if (display.scene == scene) ending.push_back(display.routine);
  // Stops the newest prompts first, because a newer prompt may be waiting for an older one to close.
  for (auto routine = ending.rbegin(); routine != ending.rend(); ++routine) routine->Stop();
}

// InSettings() is also asked, because no prompt is open between two pages of the settings.
bool DialogIsOpen() {
  using enum KavonModalScope;
  return Whereabouts::InSettings() ||
         std::ranges::any_of(std::array{MenusModals, Settings, Application}, [](auto scope) {
           const auto* prompter = KavonGenericPrompter::For(scope);
           // Counts whatever this prompter shows, even a prompt requested for another of its
           // scopes. Prompts that only wait don't count.
           return prompter && prompter->IsPrompting();
         });
}

DESCRIBE_RECORD(KavonGenericPrompter, void, MEMBER(scope, "scope"), MEMBER(moreScopes, "moreScopes"),
                MEMBER(allowNoScope, "allowNoScope"), MEMBER(blockingCloseAnim, "blockingCloseAnim"),
                MEMBER(preloadedPrompts, "preloadedPrompts"), MEMBER(promptsOutliveScenes, "promptsOutliveScenes"),
                MEMBER(modalBackground, "modalBackground"), MEMBER(fallbackFadeTimeSecs, "fallbackFadeTimeSecs"),
                MEMBER(onNewPromptingStarted, "onNewPromptingStarted"), MEMBER(onShowModalBG, "onShowModalBG"))

}  // namespace client::shell
