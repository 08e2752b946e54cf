#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/actions/action.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"

namespace engine {
class PlayerEntity;
class TutorialAction;
}  // namespace engine
namespace foundation {
class IHasAttributes;
class LocalizableText;
}  // namespace foundation

namespace game {

// Messages contain the names of these enumerators, so the names must never change.
VORN_ENUM(TutorialStepKind, Dialog, UpdateDialog, WaitForContinue, VisualHighlight, TutorialFocus, HideTutorialAction,
          CallToAction, ShowHint, DisableClientAction);
// How long a dialog is shown:
// - ClickToContinue: until the player clicks it away.
// - Persistent: until a HideTutorialAction step with the same id.
// - Continuable: like Persistent, but with several texts in turn. The player has to confirm each text.
// - Goals: not used by any step.
VORN_ENUM(TutorialDialogType, ClickToContinue, Persistent, Continuable, Goals);
// Whether a dialog lies beneath or over the panels that a player opens.
VORN_ENUM(TutorialDialogScope, BelowReveals, AboveReveals);

// One step of a lesson or a hint, which the rules send and the client shows. It is sent as a set of attributes in a
// TutorialEvent. The rules never wait for a step; only the client does, while it shows them one after the other.
struct KavonTutorialAction {
  TutorialStepKind kind = TutorialStepKind::Dialog;
  // Later steps use this id to update, wait for or hide what this step shows. Dialogs that are clicked away have 0.
  std::optional<int> id;

  // ---- A dialog

  std::shared_ptr<LocalizableText> text;  // which may have variables
  TutorialDialogType dialogType = TutorialDialogType::ClickToContinue;
  TutorialDialogScope scope = TutorialDialogScope::BelowReveals;
  bool blocking = true;  // the client finishes it before the next step
  std::string image;     // the portrait
  std::optional<Factions> faction;
  std::vector<std::string> tags;  // they select the look of the dialog; for ShowHint, the icons

  // ---- What it points at

  // The name of what the step highlights, focuses on, disables or asks the player to do; see TutorialConstants. What it
  // can focus on is listed in content/match/lessons/lessons.json. In the name of a call to action, "{0}" stands for the
  // entity or a faction.
  std::string name;
  // If set, `name` is the name of a part of an open panel. The value is the `id` of the step that opened this panel.
  std::optional<int> index;
  std::string targetEntityName;
  EntityID entity;
  std::shared_ptr<LocalizableText> description;  // shown beside a highlight

  // ---- When the step is shown: once the player's next choice has come to this stage

  bool selectionStepOneOnly = false;
  bool selectionStepTwoOnly = false;

  TutorialAction ToAttributes() const;
  // Reads a step. Returns nullopt if its kind is unknown.
  static std::optional<KavonTutorialAction> From(const IHasAttributes& attributes);
};

// Returns the name of the faction's portrait, or an empty string if it has none.
std::string GetTutorialCardImage(Factions faction);

// Sends the step in a message of its own to `player`, or to everybody if that is nullptr.
ActionPtr SendStep(const KavonTutorialAction& step, Match& match, PlayerEntity* player = nullptr);

}  // namespace game
