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

// Messages hold the names of these members, so none may ever change.
VORN_ENUM(TutorialStepKind, Dialog, UpdateDialog, WaitForContinue, VisualHighlight, TutorialFocus, HideTutorialAction,
          CallToAction, ShowHint, DisableClientAction);
// The first is shown until it is clicked away. The others stay under their id until that is hidden; a Continuable one
// is updated and waited for meanwhile. Goals is the client's own: no step has it.
VORN_ENUM(TutorialDialogType, ClickToContinue, Persistent, Continuable, Goals);
// Whether a dialog lies beneath or over the panels that a player opens.
VORN_ENUM(TutorialDialogScope, BelowReveals, AboveReveals);

// One step of a lesson or a hint, as the rules write it and the client reads it. It travels as a set of attributes in a
// TutorialEvent. The rules never wait for a step; only the client's playback does.
struct KavonTutorialAction {
  TutorialStepKind kind = TutorialStepKind::Dialog;
  // By this, later steps update, wait for or hide what this one shows. Dialogs that are clicked away have 0.
  std::optional<int> id;

  // ---- A dialog

  std::shared_ptr<LocalizableText> text;  // which may have variables
  TutorialDialogType dialogType = TutorialDialogType::ClickToContinue;
  TutorialDialogScope scope = TutorialDialogScope::BelowReveals;
  bool blocking = true;  // the client finishes it before the next step
  std::string image;     // the portrait
  std::optional<Factions> faction;
  std::vector<std::string> tags;  // its look; for ShowHint, the flavours

  // ---- What it points at

  // The highlight, call to action, focus or action of the client; see TutorialConstants. In that of a call to action,
  // "{0}" stands for the entity.
  std::string name;
  std::optional<int> index;  // the id of a prompt that is shown
  std::string targetEntityName;
  EntityID entity;
  std::shared_ptr<LocalizableText> description;  // beside a highlight

  // ---- When: it is held back until the player's choice has come to that stage

  bool selectionStepOneOnly = false;
  bool selectionStepTwoOnly = false;

  TutorialAction ToAttributes() const;
  // None for a step of a kind that isn't known.
  static std::optional<KavonTutorialAction> From(const IHasAttributes& attributes);
};

// The portrait with which a faction speaks; empty for one that has none.
std::string GetTutorialCardImage(Factions faction);

// Sends a step in a message of its own: to one player, or to everybody.
ActionPtr SendStep(const KavonTutorialAction& step, Match& match, PlayerEntity* player = nullptr);

}  // namespace game
