#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "client/match/board/board_pointer.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/sequences/generic_sequence.h"
#include "client/ui/views/mirrel_view.h"
#include "framework/match/match.h"
#include "platform/ui/event_handlers.h"

namespace engine {
struct ShowCutScene;
}

// A cut-scene is a short presentation on the table: an object of a scene file, with one component for each thing that
// happens, in their order (actions.h). The rules, a click on a piece, or another cut-scene can start it by its key.

namespace framework::match {

class CutScene;

// The state of a running cut-scene. If an action of the cut-scene plays another cut-scene, both share this state.
struct CutsceneContext {
  // Checked after each action. If this is false, the cut-scene ends there.
  bool ShouldContinue = true;
  // If this is true, the cut-scene no longer waits for the action that is playing.
  bool SkipToEnd = false;
};
using CutsceneContextPtr = std::shared_ptr<CutsceneContext>;

// One thing that happens in a cut-scene.
class CutSceneAction : public Component {
 public:
  float initialDelay = 0;
  float postDelay = 0;
  // Whether the next action begins only when this one has ended.
  bool wait = true;

  // Returns a command that has to run for this action, or nullptr if there is nothing to wait for.
  virtual CommandPtr Play(const CutsceneContextPtr&) { return Play(); }
  // Returns the action's line in CutScene::Describe().
  virtual std::string Describe() const = 0;

  RECORD(CutSceneAction);

 protected:
  virtual CommandPtr Play() { return nullptr; }
};

// Runs one action with its delays. If the cut-scene is skipped, the command doesn't wait for the action any more, but
// the action continues.
class CutSceneCommand final : public Command {
 public:
  CutSceneCommand(CutSceneAction& action, CutsceneContextPtr context) : action(&action), context(std::move(context)) {}

  const Ref<CutSceneAction> action;
  const CutsceneContextPtr context;

 private:
  Steps<Wait> execute() override;
};

class CutSceneExecuteSerial final : public Command {
 public:
  explicit CutSceneExecuteSerial(std::vector<std::shared_ptr<CutSceneCommand>> commands)
      : commands(std::move(commands)) {}

 private:
  Steps<Wait> execute() override;

  const std::vector<std::shared_ptr<CutSceneCommand>> commands;
};

class CutScene final : public Component {
 public:
  std::string key;
  // Whether the player may skip the cut-scene. Should be false if it prepares what follows.
  bool canBeSkipped = true;

  CommandPtr GetCutScene(CutsceneContextPtr context) const;
  // Returns one line for each action, for the log.
  std::string Describe() const;

  RECORD(CutScene);

 private:
  void onAwake() override;
};

// Remembers which cut-scenes were skipped, so that they aren't played again. It may outlive the match.
class CutSceneSession final : public Component {
 public:
  void Add(const CutScene& skipped) { ignoredScenes.insert(skipped.key); }
  bool ShouldIgnore(const CutScene& scene) const { return ignoredScenes.contains(scene.key); }

  RECORD(CutSceneSession);

 private:
  std::set<std::string> ignoredScenes;
};

// The service that finds and plays the scene's cut-scenes. An action can wait for a named signal, which another action
// or an animation clip gives. Signals go through `signalView`. A signal that comes before anybody waits for it is lost.
class CutSceneManager final : public Component, public IPauseCommandQueue, public IQuibHoverHandler {
 public:
  Ref<MirrelView> signalView;
  // A button to skip the cut-scene. Active while Present() shows a cut-scene that may be skipped.
  Ref<SceneObject> whilePlaying;

  // Throws if no scene has this service.
  static CutSceneManager& Get();

  // Replaces an earlier cut-scene with the same key.
  void AddCutScene(CutScene& scene) { scenes[scene.key] = &scene; }
  CutScene* CutSceneForKey(const std::string& key) const;
  // The returned command does nothing if the key is unknown, or if the cut-scene was skipped before.
  CommandPtr PlayCutScene(const std::string& key, CutsceneContextPtr context);

  void EmitSignal(const std::string& signal) { signalView->AnimationSignal(signal); }
  // Waits until this signal comes, a cut-scene is skipped, or the scene ends.
  Steps<Wait> WaitForSignal(std::string signal);

  // Plays a cut-scene for the rules. Skipping it also ends all waiting for signals.
  Steps<Wait> Present(std::string key);
  void Skip();

  // Plays a cut-scene that the player has started. Meanwhile, the match is paused. But if the cut-scene takes longer
  // than a few seconds, the match continues before it is over.
  void PlayForPlayer(const std::string& key);
  bool PauseDequeue() const override;
  bool BlocksHover() const override { return presentedContext != nullptr; }

  RECORD(CutSceneManager);

 private:
  void onStart() override;
  void onDestroy() override { pausing = nullptr; }

  std::map<std::string, Ref<CutScene>> scenes;
  Ref<CutScene> presented;
  CutsceneContextPtr presentedContext;
  CommandPtr begunByPlayer;
  double playersTimeEnds = 0;
  Subscription pausing;
};

// Plays the cut-scene that the rules ask for, and waits until it is over. If the rules give no key, skips the cut-scene
// that is playing.
class ShowCutSceneCommand final : public Command, public IKavonFXCommand {
 public:
  explicit ShowCutSceneCommand(const ShowCutScene& message);

  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}

 private:
  Steps<Wait> execute() override;

  const std::string cutSceneKey;
};

// Plays a cut-scene when the piece view on its object is clicked. Keys and gamepads work, too, if the object has a
// Selectable.
class ShowCutSceneOnClick final : public Component, public ClickHandler, public SubmitHandler {
 public:
  std::string cutSceneKey;

  void OnClick();
  void Clicked(PointerData&) override { OnClick(); }
  void Submitted(EventData&) override { OnClick(); }

  RECORD(ShowCutSceneOnClick);
};

// Gives a signal each time the camera has moved and sees this object.
class EmitSignalWhenVisible final : public DirtyBehaviour {
 public:
  std::string signal;

  void DirtyUpdate() override;

  RECORD(EmitSignalWhenVisible);

 private:
  void onStart() override;
};

}  // namespace framework::match
