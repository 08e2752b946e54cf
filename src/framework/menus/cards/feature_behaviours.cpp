/*
 * Connects components to the server's feature switches. The base class binds to the
 * FeatureSwitchboard, stores the feature's status in Valid on each update and then calls
 * featureChanged(), where the subclasses change a tooltip, a control or an object to match.
 */
#include "framework/menus/cards/feature_behaviours.h"

#include "client/core/scene/or_throw.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {

void FeatureBehaviour::start() {
  // Done before the model is set, so that each status lookup uses the name in lower case.
  Feature = LowerCase(Feature);
  SetModel(&Finder::FindOrThrow<FeatureSwitchboard>());
}

void FeatureBehaviour::dirtyUpdate() {
  // Set this before featureChanged(), because the overrides read it through Bulwarked().
  Valid = Model()->GetStatus(Feature);
  featureChanged();
}

std::string FeatureBehaviour::DisabledTooltip() const {
  // Without a key the tooltip is empty, and nothing is looked up.
  return disabledTooltipKey.empty() ? "" : L::LT(disabledTooltipKey);
}

void DisabledFeatureTooltipChange::featureChanged() {
  auto& tooltip = OrThrow(Object().Find<StringTooltipSource>());
  if (originalTooltip.empty()) originalTooltip = tooltip.tooltipString;
  tooltip.tooltipString = Bulwarked() ? disabledTooltip : originalTooltip;
}

// An open feature gives true != false with EnabledWithFeature, so the object is active. With
// EnabledWithFeature off, false != false hides it, and a closed feature shows it.
void FeatureSceneObject::featureChanged() { OrThrow(featureObject.Get()).SetActive(EnabledWithFeature != Bulwarked()); }

DESCRIBE_RECORD(FeatureBehaviour, void, MEMBER(Feature, "feature"), MEMBER(disabledTooltipKey, "disabledTooltipKey"))
DESCRIBE_RECORD(DisableFeatureButton, FeatureBehaviour)
DESCRIBE_RECORD(DisableFeatureValidator, FeatureBehaviour)
DESCRIBE_RECORD(DisabledFeatureTooltipChange, FeatureBehaviour, MEMBER(disabledTooltip, "disabledTooltip"))
DESCRIBE_RECORD(EventsForFeatureState, FeatureBehaviour, MEMBER(OnFeatureStateChange, "onFeatureStateChange"))
DESCRIBE_RECORD(FeatureSceneObject, FeatureBehaviour, MEMBER(featureObject, "featureObject"),
                MEMBER(EnabledWithFeature, "enabledWithFeature"))

}  // namespace framework::menus
