/*
 * Builds the records that tell the client what to show, and sends them. The free functions and the
 * methods of Speaker create a step, and the methods of Step return copies with a detail changed,
 * so calls can be chained without affecting a step that is used elsewhere. Nothing is sent until
 * the step is called as a beat. Only then is its subject looked up and the id of the entity found
 * put into the record.
 */
#include "tutorials/script/steps.h"

#include "foundation/localization/localizable_text.h"
#include "game/match/kavon_match.h"

namespace tutorials {
namespace {

using Kind = TutorialStepKind;

// Persistent dialogs are the only ones that don't block, because the player has to act while they
// are open. So Asks() starts as non-blocking, while Says() and Explains() block.
Step dialog(Factions speaker, TutorialDialogType type, int id, std::string_view text) {
  return Step({.id = id,
               .text = Make<LocalizableText>(text),
               .dialogType = type,
               .blocking = type != TutorialDialogType::Persistent,
               .image = GetTutorialCardImage(speaker),
               .faction = speaker});
}

}  // namespace

// std::type_identity_t keeps the compiler from deducing Value from the argument, so the field
// alone determines it. Otherwise an argument of a different but convertible type wouldn't compile.
template <class Value>
Step Step::with(Value KavonTutorialAction::* field, std::type_identity_t<Value> value) const {
  Step changed = *this;
  changed.record.*field = std::move(value);
  return changed;
}

Step Step::On(Subject what) const {
  Step changed = *this;
  changed.subject = std::move(what);
  return changed;
}
Step Step::InPrompt(int id) const { return with(&KavonTutorialAction::index, id); }
Step Step::OnNamed(std::string name) const { return with(&KavonTutorialAction::targetEntityName, std::move(name)); }
Step Step::Described(std::string_view text) const {
  return with(&KavonTutorialAction::description, Make<LocalizableText>(text));
}

Step Step::AtStageOne() const { return with(&KavonTutorialAction::selectionStepOneOnly, true); }
Step Step::AtStageTwo() const { return with(&KavonTutorialAction::selectionStepTwoOnly, true); }

Step Step::WithID(int id) const { return with(&KavonTutorialAction::id, id); }
Step Step::WithImage(std::string image) const { return with(&KavonTutorialAction::image, std::move(image)); }
Step Step::WithVariables(TextVariables variables) const {
  // Keeps the key of the present text and adds the variables to it, so the step must have been
  // created with a text.
  return with(&KavonTutorialAction::text, Make<LocalizableTextVariables>(record.text->id, std::move(variables)));
}
Step Step::Tagged(std::string tag) const {
  Step changed = *this;
  // Adds to the tags instead of replacing them: a Narration() keeps the tag it was created with.
  changed.record.tags.push_back(std::move(tag));
  return changed;
}
Step Step::AboveReveals() const { return with(&KavonTutorialAction::scope, TutorialDialogScope::AboveReveals); }
// Mainly changes something for dialogs from Asks(), since those from Says() and Explains() block
// already.
Step Step::Blocking() const { return with(&KavonTutorialAction::blocking, true); }

ActionPtr Step::operator()(const Stage& stage) const {
  // Works on a copy, so the same step can be sent again later and its subject may then find
  // another entity.
  KavonTutorialAction sent = record;
  // Calling an empty std::function throws, so a step without a subject has to be sorted out first.
  if (const Entity* entity = subject ? subject(stage) : nullptr) sent.entity = entity->entityID;
  // A null recipient sends the step to everybody.
  return SendStep(sent, stage.match, stage.isPrivate ? &stage.learner : nullptr);
}

Step Speaker::Says(std::string_view text) const {
  return dialog(faction, TutorialDialogType::ClickToContinue, 0, text);
}
Step Speaker::Asks(int id, std::string_view text) const {
  return dialog(faction, TutorialDialogType::Persistent, id, text);
}
Step Speaker::Explains(int id, std::string_view text) const {
  return dialog(faction, TutorialDialogType::Continuable, id, text);
}

Step Narration(std::string_view text, std::string tag) {
  return Step({.id = 0, .text = Make<LocalizableText>(text), .tags = {std::move(tag)}});
}
Step UpdateDialog(int id, std::string_view text) {
  return Step({.kind = Kind::UpdateDialog, .id = id, .text = Make<LocalizableText>(text)});
}
Step WaitForContinue(int id) { return Step({.kind = Kind::WaitForContinue, .id = id}); }

Step Highlight(int id, std::string name) {
  return Step({.kind = Kind::VisualHighlight, .id = id, .name = std::move(name)});
}
Step CallToAction(int id, std::string name) {
  return Step({.kind = Kind::CallToAction, .id = id, .name = std::move(name)});
}
Step Focus(int id, std::string name) { return Step({.kind = Kind::TutorialFocus, .id = id, .name = std::move(name)}); }
Step ShowHint(int id, std::vector<std::string> flavors) {
  // The flavors travel in the same field as the tags of a dialog.
  return Step({.kind = Kind::ShowHint, .id = id, .tags = std::move(flavors)});
}
Step DisableClientAction(int id, std::string name) {
  return Step({.kind = Kind::DisableClientAction, .id = id, .name = std::move(name)});
}

Step Hide(int id) { return Step({.kind = Kind::HideTutorialAction, .id = id}); }

std::vector<Step> StepsAmong(const std::vector<Beat>& beats) {
  std::vector<Step> steps;
  for (const Beat& beat : beats) {
    // target() gives a pointer only if the beat holds exactly this type, so for a lambda both
    // checks fail. One level is enough for Together, as it can contain only steps. The result
    // keeps the order of the script.
    if (const auto* one = beat.target<Step>()) steps.push_back(*one);
    if (const auto* some = beat.target<Together>()) steps.insert(steps.end(), some->steps.begin(), some->steps.end());
  }
  return steps;
}

}  // namespace tutorials
