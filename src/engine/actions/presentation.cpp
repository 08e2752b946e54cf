/*
 * Turns cut scenes, popups and camera moves into messages to everybody or effects to play. Undoing
 * sends the same kind of message again without its content, so each undo() has to fit its
 * execute().
 */
#include "engine/actions/presentation.h"

#include "engine/actions/message_action.h"
#include "engine/messages/messages.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/effects.h"

namespace engine {

Steps<ActionPtr> ShowCutSceneAction::execute() {
  auto scene = Make<ShowCutScene>();
  scene->cutSceneKey = cutSceneKey;
  co_yield Send(scene, match);
}

// A ShowCutScene without a key ends the scene.
Steps<ActionPtr> ShowCutSceneAction::undo(Context) { co_yield Send(Make<ShowCutScene>(), match); }

Steps<ActionPtr> ShowTutorialPopup::execute() {
  co_yield Send(Make<ShowPopup>(Make<LocalizableText>(message), Make<LocalizableText>(title), nullptr, handle, blocking,
                                /*modal=*/false),
                match);
}

Steps<ActionPtr> ShowTutorialPopup::undo(Context) {
  // The handle is created once per action, so this empty popup carries the same one as the popup
  // that it replaces.
  co_yield Send(Make<ShowPopup>(nullptr, nullptr, nullptr, handle, /*blocking=*/true, /*modal=*/false), match);
}

ActionPtr TransitionCamera(std::string cameraKey, Match& match, AccountID player) {
  auto effect = Make<CameraTransitionEffect>();
  effect->cameraID = std::move(cameraKey);
  effect->playerID = player;
  effect->delayAfter = 0;
  return Play(effect, match);
}

ActionPtr ReleaseCamera(Match& match) { return TransitionCamera("EnvDrag", match); }

}  // namespace engine
