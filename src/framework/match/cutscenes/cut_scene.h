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
// happens, in their order (actions.h). The rules ask for it by its key, a piece plays it when it is clicked, and one
// may play another.

namespace framework::match {

class CutScene;

// What a cut-scene runs with. One that it plays within itself shares it.
struct CutsceneContext {
  // Asked after each action; without it the cut-scene ends there.
  bool ShouldContinue = true;
  // Nobody waits for what is still going on.
  bool SkipToEnd = false;
};
using CutsceneContextPtr = std::shared_ptr<CutsceneContext>;

// One thing that happens in a cut-scene.
class CutSceneAction : public Component {
 public:
  float initialDelay = 0;
  float postDelay = 0;
  // Whether the next action comes after this one, or beside it.
  bool wait = true;

  // May be none.
  virtual CommandPtr Play(const CutsceneContextPtr&) { return Play(); }
  // How it shows in the list of a cut-scene.
  virtual std::string Describe() const = 0;

  RECORD(CutSceneAction);

 protected:
  virtual CommandPtr Play() { return nullptr; }
};

// The run of one action, with its delays. What it has begun runs on when nobody waits for it any more.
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
  // Not by the player, when it sets the stage for what follows.
  bool canBeSkipped = true;

  CommandPtr GetCutScene(CutsceneContextPtr context) const;
  // One line for each action, for the author.
  std::string Describe() const;

  RECORD(CutScene);

 private:
  void onAwake() override;
};

// Remembers which cut-scenes aren't wanted any more: those that were skipped. It may outlive the match.
class CutSceneSession final : public Component {
 public:
  void Add(const CutScene& skipped) { ignoredScenes.insert(skipped.key); }
  bool ShouldIgnore(const CutScene& scene) const { return ignoredScenes.contains(scene.key); }

  RECORD(CutSceneSession);

 private:
  std::set<std::string> ignoredScenes;
};

// The service that knows the cut-scenes of the scene. Named signals lead from one action to another, and from clips to
// them, through its view: one that comes before anybody waits for it is lost.
class CutSceneManager final : public Component, public IPauseCommandQueue, public IQuibHoverHandler {
 public:
  Ref<MirrelView> signalView;
  // Active while the rules wait for a cut-scene: a button to skip it.
  Ref<SceneObject> whilePlaying;

  // Throws where the scenes have none.
  static CutSceneManager& Get();

  // In place of an earlier one of that key.
  void AddCutScene(CutScene& scene) { scenes[scene.key] = &scene; }
  CutScene* CutSceneForKey(const std::string& key) const;
  // Does nothing for an unknown key, or one that was skipped before.
  CommandPtr PlayCutScene(const std::string& key, CutsceneContextPtr context);

  void EmitSignal(const std::string& signal) { signalView->AnimationSignal(signal); }
  // Until the next such signal, or the end of the scene.
  Steps<Wait> WaitForSignal(std::string signal);

  // One that the rules wait for. The player may skip it, and what it was waiting for.
  Steps<Wait> Present(std::string key);
  void Skip();

  // One that the player has begun. The match goes on when it is over, or has taken long enough.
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

// The rules ask for a cut-scene, and go on when it is over. Without a key, the one that is shown goes away.
class ShowCutSceneCommand final : public Command, public IKavonFXCommand {
 public:
  explicit ShowCutSceneCommand(const ShowCutScene& message);

  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}

 private:
  Steps<Wait> execute() override;

  const std::string cutSceneKey;
};

// On the view of a piece: a click plays a cut-scene. So do keys and gamepads, if there is a Selectable beside it.
class ShowCutSceneOnClick final : public Component, public ClickHandler, public SubmitHandler {
 public:
  std::string cutSceneKey;

  void OnClick();
  void Clicked(PointerData&) override { OnClick(); }
  void Submitted(EventData&) override { OnClick(); }

  RECORD(ShowCutSceneOnClick);
};

// Gives a signal each time that the camera has moved and sees it.
class EmitSignalWhenVisible final : public DirtyBehaviour {
 public:
  std::string signal;

  void DirtyUpdate() override;

  RECORD(EmitSignalWhenVisible);

 private:
  void onStart() override;
};

}  // namespace framework::match
