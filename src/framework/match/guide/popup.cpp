/*
 * Carries out the stage directions of the rules: camera moves and lesson popups. StageDirector
 * finds the camera manager or the TutorialRenderer when a direction arrives and wraps its
 * coroutine in a command, or returns nullptr if the service isn't there. Show() brings the popup
 * in, ignores presses for a while and then polls each frame for the press that closes it. Close()
 * starts the animation out, and a routine of its own switches the popup off when this has ended.
 */
#include "framework/match/guide/popup.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/model/kavon_entities.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/navigation/create_input_context.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/noop.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "framework/match/cutscenes/camera_positions.h"
#include "platform/animation/animator.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace framework::match {
namespace {

// For this many seconds after it was closed, the popup still catches input, so that the closing press does nothing
// else.
constexpr double lastGlance = 0.025;

// Puts the colour outside the bold tags, so that the pairs stay nested: "<b>Move</b>" becomes
// "<color=#008080ff><b>Move</b></color>".
std::string colored(std::string text) {
  text = Replace(text, "<b>", "<color=#008080ff><b>");
  return Replace(text, "</b>", "</b></color>");
}

// Returns whether the player has pressed anywhere. False while something is in front of the popup, such as the
// settings.
bool anyPressStarted(const SceneObject& popup) {
  return OrThrow(popup.Find<CreateInputContext>()).IsActive() && InputManager::Find().AnyPressStarted();
}

// Returns the player's index in AllPlayers(), counted from 0, or -1 if no player has this account.
int seatOf(AccountID player) {
  const auto& seats = MatchEntities().AllPlayers();
  const auto seat = std::ranges::find(seats, player, &EntityComponent::OwningPlayerID);
  return seat == seats.end() ? -1 : static_cast<int>(seat - seats.begin());
}

}  // namespace

Steps<Wait> TutorialRenderer::Show(std::string prompt, std::string title, std::string titleKey, bool blocking) {
  // This component can be destroyed during any of the waits below, so `self` is tested after each
  // of them before a member is used.
  const Ref<TutorialRenderer> self = this;
  wideanimator->Object().SetSiblingIndex(-1);
  wideanimator->Object().SetActive(true);
  wideanimator->SetBool("active", true);
  // Not every title has its own picture, so the trigger is only set if the animator has it.
  if (wideanimator->FindParameter(ParameterHash(titleKey))) wideanimator->SetTrigger(titleKey);
  // Forgets a click on the previous popup's button, which would otherwise end the wait below at
  // once.
  tutorialPromptComplete = false;
  canvasGroup->blocksRaycasts = false;
  titleText->SetText(title);
  widePromptText->SetText(colored(std::move(prompt)));
  if (blockForSeconds > 0) co_yield Seconds{blockForSeconds};
  if (!self) co_return;
  canvasGroup->blocksRaycasts = true;
  if (!blocking) {
    // Also ends when the component is gone. The test for this comes first, because the other two
    // read its members.
    co_yield runtime::Until{
        [self] { return !self || self->tutorialPromptComplete || anyPressStarted(self->wideanimator->Object()); }};
    if (self) Close();
  }
  co_yield Seconds{lastGlance};
  if (self) canvasGroup->blocksRaycasts = false;
}

void TutorialRenderer::Close() {
  wideanimator->SetBool("active", false);
  Start(disableOnceClosed());
}

// Close() returns before the popup is out of sight. If Show() sets "active" again meanwhile, the
// loop ends and the object stays switched on, so that an old closing can't hide a new popup.
Steps<Wait> TutorialRenderer::disableOnceClosed() {
  while (!wideanimator->GetBool("active") && !wideanimator->Reached("Away")) co_yield NextFrame{};
  if (!wideanimator->GetBool("active")) wideanimator->Object().SetActive(false);
}

CommandPtr StageDirector::MoveCamera(const CameraTransitionEffect& effect) {
  auto* camera = Finder::TryFind<EnvironmentCameraManager>();
  // For the player in seat 1, "Seat{0}" becomes "Seat1". Without a player, the name is used
  // unchanged.
  const std::string place =
      effect.playerID ? Replace(effect.cameraID, "{0}", std::to_string(seatOf(effect.playerID))) : effect.cameraID;
  if (!camera || !camera->Knows(place)) return nullptr;
  // The player may drag the camera once it is sent to this place. Moves to other places leave the
  // setting as it is.
  if (place == EnvironmentCameraManager::Environment) camera->SetDragEnabled(true);
  return AsCommand(camera->TransitionTo(place));
}

CommandPtr StageDirector::Popup(const ShowPopup& popup) {
  auto* renderer = Finder::TryFind<TutorialRenderer>();
  if (!renderer) return nullptr;
  // A title alone is enough: the prompt is then empty, and the title's id still chooses the
  // picture.
  if (popup.text || popup.title) {
    const auto words = [](const auto& text) { return text ? text->DisplayText() : std::string(); };
    return AsCommand(
        renderer->Show(words(popup.text), words(popup.title), popup.title ? popup.title->id : "", popup.blocking));
  }
  renderer->Close();
  // Closing needs no wait. The Noop tells the caller that the direction was carried out, whereas
  // nullptr means that there was no renderer.
  return std::make_shared<Noop>();
}

DESCRIBE_RECORD(TutorialRenderer, void, MEMBER(wideanimator, "wideanimator"), MEMBER(widePromptText, "widePromptText"),
                MEMBER(titleText, "titleText"), MEMBER(canvasGroup, "canvasGroup"),
                MEMBER(blockForSeconds, "blockForSeconds"), OPERATION(Close, "Close"),
                OPERATION(TutorialPromptComplete, "TutorialPromptComplete"))
DESCRIBE_RECORD(StageDirector, void)

}  // namespace framework::match
