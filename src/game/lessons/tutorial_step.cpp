/*
 * Translates a lesson step between its typed form and the set of attributes that travels in a
 * message. ToAttributes() leaves out optional parts that are empty or unset, and From() fills such
 * gaps with the defaults of KavonTutorialAction, so the two functions must change together.
 * SendStep() wraps one converted step in an event.
 */
#include "game/lessons/tutorial_step.h"

#include "engine/tc_attributes.h"
#include "engine/tutorial/tutorial_script.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"

namespace game {

TutorialAction KavonTutorialAction::ToAttributes() const {
  TutorialAction step;
  step.Has(CoreAttributes::TutorialScriptType, EnumUtil::ToString(kind));
  // Tests whether an id is set, not its value, so the id 0 of a dialog that is clicked away is
  // still sent. The same holds for `index` below.
  if (id) step.Has(CoreAttributes::TutorialID, *id);

  // A text with variables goes under its own attribute, and GameText then stays unset. The cast
  // has to come first, because the plain branch would accept such a text too. A null text fails
  // both tests and sends nothing.
  if (auto withVariables = std::dynamic_pointer_cast<LocalizableTextVariables>(text)) {
    step.Has(KavonAttributes::GameTextWithVars, std::move(withVariables));
  } else if (text) {
    step.Has(KavonAttributes::GameText, text);
  }
  // Other kinds lose these three values. For example, a ShowHint step with `blocking` false comes
  // back from From() with `blocking` true.
  if (kind == TutorialStepKind::Dialog) {
    step.Has(CoreAttributes::DialogType, EnumUtil::ToString(dialogType));
    step.Has(KavonAttributes::DialogScope, EnumUtil::ToString(scope));
    step.Has(CoreAttributes::Blocking, blocking);
  }
  if (!image.empty()) step.Has(KavonAttributes::CardImage, image);
  if (faction) step.Has(KavonAttributes::Faction, *faction);
  if (!tags.empty()) step.Has(KavonAttributes::VFXTags, tags);

  if (!name.empty()) step.Has(CoreAttributes::TutorialVisualHighlight, name);
  if (index) step.Has(KavonAttributes::Index, *index);
  if (!targetEntityName.empty()) step.Has(KavonAttributes::TargetEntityName, targetEntityName);
  if (entity) step.Has(CoreAttributes::EntityIDAttribute, entity);
  if (description) step.Has(TCAttributes::Description, description);

  if (selectionStepOneOnly) step.Has(KavonAttributes::SelectionStepOneOnly, true);
  if (selectionStepTwoOnly) step.Has(KavonAttributes::SelectionStepTwoOnly, true);
  return step;
}

std::optional<KavonTutorialAction> KavonTutorialAction::From(const IHasAttributes& attributes) {
  const auto word = [&](const TextKey& key) { return attributes.GetAttributeValue(key, ""); };
  const auto kind = EnumUtil::TryParse<TutorialStepKind>(word(CoreAttributes::TutorialScriptType));
  // Only the kind is indispensable. An unknown dialog type or scope falls back to its default
  // below instead of rejecting the step.
  if (!kind) return {};

  // Held as the base type so that both branches of the conditional below have one type. If both
  // attributes are present, the text with variables wins.
  std::shared_ptr<LocalizableText> text = attributes.GetAttributeValue(KavonAttributes::GameTextWithVars);
  return KavonTutorialAction{
      .kind = *kind,
      .id = attributes.GetAttributeValue(CoreAttributes::TutorialID),
      .text = text ? text : attributes.GetAttributeValue(KavonAttributes::GameText),
      .dialogType = EnumUtil::TryParse<TutorialDialogType>(word(CoreAttributes::DialogType))
                        .value_or(TutorialDialogType::ClickToContinue),
      .scope = EnumUtil::TryParse<TutorialDialogScope>(word(KavonAttributes::DialogScope))
                   .value_or(TutorialDialogScope::BelowReveals),
      .blocking = attributes.GetAttributeValue(CoreAttributes::Blocking, true),
      .image = word(KavonAttributes::CardImage),
      .faction = attributes.GetAttributeValue(KavonAttributes::Faction),
      .tags = attributes.GetAttributeValue(KavonAttributes::VFXTags, {}),
      .name = word(CoreAttributes::TutorialVisualHighlight),
      .index = attributes.GetAttributeValue(KavonAttributes::Index),
      .targetEntityName = word(KavonAttributes::TargetEntityName),
      .entity = attributes.GetAttributeValue(CoreAttributes::EntityIDAttribute),
      .description = attributes.GetAttributeValue(TCAttributes::Description),
      .selectionStepOneOnly = attributes.GetAttributeValue(KavonAttributes::SelectionStepOneOnly, false),
      .selectionStepTwoOnly = attributes.GetAttributeValue(KavonAttributes::SelectionStepTwoOnly, false),
  };
}

std::string GetTutorialCardImage(Factions faction) {
  switch (faction) {
    // The second Wendrik shares the portrait of the first, so its own name is never returned.
    case Factions::SecondWendrik:
      return EnumUtil::ToString(Factions::Wendrik);
    case Factions::OstrelBryx:
    case Factions::SkerraDynasties:
    case Factions::FenlowAlliance:
    case Factions::Wendrik:
    case Factions::VessaCult:
    case Factions::EbblingCompany:
      return EnumUtil::ToString(faction);
    default:
      // Used as a step's `image`, the empty string makes ToAttributes() leave out CardImage.
      return {};
  }
}

ActionPtr SendStep(const KavonTutorialAction& step, Match& match, PlayerEntity* player) {
  // The step is converted right here, so later changes to `step` don't reach the returned action.
  return Make<EmitTutorialEvent>(std::vector{step.ToAttributes()}, match, player);
}

}  // namespace game
