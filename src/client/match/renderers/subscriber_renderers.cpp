/*
 * Shows the name, description, image or victory points of a composition. Each renderer reads its
 * Model() in dirtyUpdate() and writes to the label or image on its own object, except for the last
 * one, which switches an object it refers to.
 */
#include "client/match/renderers/subscriber_renderers.h"

#include <utility>

#include "client/core/assets/sprites.h"
#include "client/core/scene/or_throw.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

void writeLabel(const Component& renderer, std::string text) {
  OrThrow(renderer.Object().Find<Label>()).SetText(std::move(text));
}

}  // namespace

void SubscriberNameRenderer::dirtyUpdate() { writeLabel(*this, Model()->Name()); }

// Clears the label when the new data has no description, so that the text of earlier data doesn't
// stay.
void DescriptionRenderer::dataChanged() {
  if (!Data()->TryGetOne<DescriptionLookup>()) writeLabel(*this, "");
}

void DescriptionRenderer::dirtyUpdate() { writeLabel(*this, Model()->Description()); }

void SubscriberImageRenderer::dirtyUpdate() {
  // The fallback stands in for an empty name, not for a picture that fails to load. If both names
  // are empty, nothing is loaded and the image is turned off.
  const std::string name = Model()->ImageName().empty() ? fallbackName : Model()->ImageName();
  const PicturePtr picture = name.empty() ? nullptr : Loader::LoadSprite(FillPlaces(assetPathFormat, {name}));
  Image& image = OrThrow(Object().Find<Image>());
  image.SetShown(picture);
  image.SetEnabled(picture != nullptr);
}

void SubscriberVictoryPointRenderer::dirtyUpdate() {
  const std::optional<int> points = Model()->VictoryPoints();
  writeLabel(*this, FillPlaces(numberFormatKey, {points ? std::to_string(*points) : ""}));
  // Points of exactly 0 turn the object off. A loss such as -2 stays visible.
  Object().SetActive(points != 0);
}

void SubscriberVictoryPointDirectionRenderer::dirtyUpdate() {
  // Zero and absent points take the positive text.
  writeLabel(*this, L::LT(Model()->VictoryPoints().value_or(0) < 0 ? negativeKey : positiveKey));
}

void ActivateForHasVictoryPoints::dirtyUpdate() {
  if (controlledObject) controlledObject->SetActive(Model()->VictoryPoints().value_or(0) > 0);
}

DESCRIBE_RECORD(SubscriberNameRenderer, void)
DESCRIBE_RECORD(DescriptionRenderer, void)
DESCRIBE_RECORD(SubscriberImageRenderer, void, MEMBER(assetPathFormat, "assetPathFormat"),
                MEMBER(fallbackName, "fallbackName"))
DESCRIBE_RECORD(SubscriberVictoryPointRenderer, void, MEMBER(numberFormatKey, "numberFormatKey"))
DESCRIBE_RECORD(SubscriberVictoryPointDirectionRenderer, void, MEMBER(negativeKey, "negativeKey"),
                MEMBER(positiveKey, "positiveKey"))
DESCRIBE_RECORD(ActivateForHasVictoryPoints, void, MEMBER(controlledObject, "controlledObject"))

}  // namespace client::match
