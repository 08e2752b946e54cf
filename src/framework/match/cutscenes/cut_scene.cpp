/*
 * Turns the actions of a cut-scene object into commands that run one after another and share one
 * CutsceneContext. PlayCutScene() only builds such a command; its caller has to run it. Skip()
 * acts from outside through the context's two flags, which the coroutines here read while they
 * wait and after each action, and through a signal that ends waits for other signals. Present()
 * stores its context for Skip(), while a cut-scene from PlayForPlayer() gets a context of its own
 * that Skip() doesn't change.
 */
#include "framework/match/cutscenes/cut_scene.h"

#include <utility>

#include "engine/messages/messages.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/noop.h"
#include "framework/match/guide/client_triggers.h"
#include "platform/scene/camera.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace framework::match {
namespace {

Steps<Wait> playWithDelays(Ref<CutSceneAction> action, CutsceneContextPtr context) {
  if (action->initialDelay > 0) co_yield Seconds{action->initialDelay};
  // The action may have been destroyed during the delay, so the reference is tested again after
  // each wait.
  if (!action) co_return;
  if (const CommandPtr command = action->Play(context)) {
    // The command is started and then polled, not awaited with Each(). That way a skip can end the
    // wait in the next frame while the command itself goes on.
    Execute(command);
    while (action && !context->SkipToEnd && !command->Completed()) co_yield NextFrame{};
  }
  // A skip leaves this delay out, but doesn't shorten one that has already begun.
  if (action && !context->SkipToEnd && action->postDelay > 0) co_yield Seconds{action->postDelay};
}

// The signal that ends all waiting, whatever signal is awaited.
constexpr const char* skipped = "Skipped";

// The parameters are taken by value because the coroutine outlives the call that creates it. The
// view must exist when the wait begins; if it goes later, the wait ends.
Steps<Wait> waitForSignal(Ref<MirrelView> view, std::string signal) {
  bool given = false;
  // The listener writes to `given`, so the subscription is declared after it and is destroyed
  // first.
  const Subscription signals = view->OnAnimationSignal.Listen(
      [&](const std::string& each) { given = given || each == signal || each == skipped; });
  while (view && !given) co_yield NextFrame{};
}

}  // namespace

Steps<Wait> CutSceneCommand::execute() {
  if (!action) co_return;
  // Without `wait`, the steps run on their own and this command ends at once, so that the next
  // action starts beside them.
  if (action->wait)
    co_yield Each(playWithDelays(action, context));
  else
    Execute(playWithDelays(action, context));
}

Steps<Wait> CutSceneExecuteSerial::execute() {
  for (const auto& command : commands) {
    co_yield Each(StepsOf(command));
    // Tested only after an action, so the first one is played in any case. If the second of three
    // actions is skipped, its wait ends, and the third isn't started.
    if (!command->context->ShouldContinue) co_return;
  }
}

void CutScene::onAwake() { CutSceneManager::Get().AddCutScene(*this); }

CommandPtr CutScene::GetCutScene(CutsceneContextPtr context) const {
  if (!context) context = std::make_shared<CutsceneContext>();
  std::vector<std::shared_ptr<CutSceneCommand>> commands;
  // The order in which FindAll() returns the actions is the order in which they play.
  for (CutSceneAction* action : Object().FindAll<CutSceneAction>())
    commands.push_back(std::make_shared<CutSceneCommand>(*action, context));
  return std::make_shared<CutSceneExecuteSerial>(std::move(commands));
}

std::string CutScene::Describe() const {
  std::string lines;
  for (const CutSceneAction* action : Object().FindAll<CutSceneAction>()) lines += action->Describe() + '\n';
  return lines;
}

CutSceneManager& CutSceneManager::Get() { return Finder::FindOrThrow<CutSceneManager>(); }

CutScene* CutSceneManager::CutSceneForKey(const std::string& key) const {
  const auto found = scenes.find(key);
  return found == scenes.end() ? nullptr : found->second.Get();
}

CommandPtr CutSceneManager::PlayCutScene(const std::string& key, CutsceneContextPtr context) {
  const CutScene* scene = CutSceneForKey(key);
  const auto* session = Finder::TryFind<CutSceneSession>();
  if (!scene) {
    LogError("There is no cut-scene \"{}\"", key);
  } else if (session && session->ShouldIgnore(*scene)) {
    LogInfo("[CutSceneManager] ignoring cutscene:{}", key);
  } else {
    LogInfo("Cut-scene {}:\n{}", key, scene->Describe());
    return scene->GetCutScene(std::move(context));
  }
  // An unknown or ignored key gives an empty command instead of nullptr, so callers can run the
  // result without a test.
  return std::make_shared<Noop>();
}

Steps<Wait> CutSceneManager::WaitForSignal(std::string signal) { return waitForSignal(signalView, std::move(signal)); }

Steps<Wait> CutSceneManager::Present(std::string key) {
  const Ref<CutSceneManager> self = this;
  // Each call makes a new context, which also serves as the mark of this presentation.
  const auto context = presentedContext = std::make_shared<CutsceneContext>();
  presented = CutSceneForKey(key);
  if (whilePlaying) whilePlaying->SetActive(presented && presented->canBeSkipped);
  co_yield Each(StepsOf(PlayCutScene(key, context)));
  // The manager may be gone by now, or another Present() may have taken over. If B began while A
  // was playing, the end of A must not hide B's button or clear B's context.
  if (!self || presentedContext != context) co_return;
  if (whilePlaying) whilePlaying->SetActive(false);
  presentedContext = nullptr;
}

void CutSceneManager::Skip() {
  if (!presentedContext || !presented || !presented->canBeSkipped) return;
  // Only the key of the presented cut-scene is remembered, not those of cut-scenes that its
  // actions play.
  if (auto* session = Finder::TryFind<CutSceneSession>()) session->Add(*presented);
  presentedContext->ShouldContinue = false;
  presentedContext->SkipToEnd = true;
  EmitSignal(skipped);
}

void CutSceneManager::onStart() {
  if (auto* match = Finder::TryFind<MatchCommandQueue>()) pausing = match->Register(*this);
}

void CutSceneManager::PlayForPlayer(const std::string& key) {
  constexpr double patience = 8;
  // A second cut-scene replaces the first here, so the pause then depends on the newer one alone.
  // Begun at time 100, it holds the match until 108 at the latest.
  begunByPlayer = PlayCutScene(key, nullptr);
  playersTimeEnds = Clock::Main().Time() + patience;
  Execute(begunByPlayer);
}

bool CutSceneManager::PauseDequeue() const {
  return begunByPlayer && !begunByPlayer->Completed() && Clock::Main().Time() < playersTimeEnds;
}

// A missing key becomes an empty one, which execute() takes as the request to skip.
ShowCutSceneCommand::ShowCutSceneCommand(const ShowCutScene& message) : cutSceneKey(message.cutSceneKey.value_or("")) {}

Steps<Wait> ShowCutSceneCommand::execute() {
  auto* manager = Finder::TryFind<CutSceneManager>();
  if (!manager) co_return;
  if (cutSceneKey.empty())
    manager->Skip();
  else
    co_yield Each(manager->Present(cutSceneKey));
}

void ShowCutSceneOnClick::OnClick() {
  if (auto* responses = Finder::TryFind<ClientEventResponses>())
    responses->Respond(CustomChoiceTrigger(cutSceneKey, 0));
  CutSceneManager::Get().PlayForPlayer(cutSceneKey);
}

void EmitSignalWhenVisible::onStart() {
  // The check is tied to the camera's object, so a movement of this object alone doesn't cause
  // one.
  if (const Camera* camera = Camera::Main()) UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, camera->Object());
}

void EmitSignalWhenVisible::DirtyUpdate() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  // Viewport coordinates run from 0 to 1 across the picture, and z is the depth. Thus (0.5, 0.5,
  // 10) is seen and (1.2, 0.5, 10) isn't. The test of z is needed because a point behind the
  // camera can also fall within the range. Only the object's position counts, not its size.
  const vec3 seen = camera->WorldToViewport(TransformOf(*this).Position());
  if (seen.z > 0 && seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1) CutSceneManager::Get().EmitSignal(signal);
}

DESCRIBE_RECORD(CutSceneAction, void, MEMBER(initialDelay, "initialDelay"), MEMBER(postDelay, "postDelay"),
                MEMBER(wait, "wait"))
DESCRIBE_RECORD(CutScene, void, MEMBER(key, "key"), MEMBER(canBeSkipped, "canBeSkipped"))
DESCRIBE_RECORD(CutSceneSession, void)
DESCRIBE_RECORD(CutSceneManager, void, MEMBER(signalView, "signalView"), MEMBER(whilePlaying, "whilePlaying"),
                OPERATION(Skip, "Skip"))
DESCRIBE_RECORD(ShowCutSceneOnClick, void, MEMBER(cutSceneKey, "cutSceneKey"), OPERATION(OnClick, "OnClick"))
DESCRIBE_RECORD(EmitSignalWhenVisible, void, MEMBER(signal, "signal"))

}  // namespace framework::match
