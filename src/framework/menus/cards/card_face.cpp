/*
 * Fills the visible parts of a card from its data, labels its number of copies, and swaps the card
 * for a simple sign when it is drawn too small. CardFace and CopiesLabel write everything anew
 * from their models in dirtyUpdate(). The text of a card may come from the DroskAbilitiesSource,
 * so CardFace also follows the version of that source. LegibleCardModule decides anew on each
 * UpdateCard().
 */
#include "framework/menus/cards/card_face.h"

#include <fmt/format.h>

#include "client/core/data/text_data.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "framework/online/cards/abilities.h"
#include "game/attributes.h"
#include "platform/content/content.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace framework::menus {
namespace {

PicturePtr suitPicture(Suits suit) { return Content::Main().Find<Picture>("art/suits/" + EnumUtil::ToString(suit)); }

}  // namespace

// Adds both versions, so that a change of the abilities alone also counts as a change of the card.
// If the card stays at 3 and the abilities go from 0 to 1, the result goes from 3 to 4.
std::uint64_t CardFace::currentModelVersion() const {
  const auto* const abilities = Finder::TryFind<DroskAbilitiesSource>();
  return Model()->Version() + (abilities ? abilities->Version() : 0);
}

// The first ability that the source knows provides the whole text, and unknown ones are skipped.
// The card's own text is used only if there is no source or none of its abilities is found.
std::string CardFace::textOf(const ArchetypeComponent& card) {
  if (const auto* const abilities = Finder::TryFind<DroskAbilitiesSource>())
    for (const AbilityID& id : card.GetAttributeValue(KavonAttributes::AbilityIDs, {}))
      if (const AbilityPtr* ability = abilities->Data().Find(id))
        return (*ability)->GetAttributeValue(KavonAttributes::GameText, LocalizableText::Empty())->DisplayText();
  return card.GetAttributeValue(KavonAttributes::GameText, LocalizableText::Empty())->DisplayText();
}

void CardFace::dirtyUpdate() {
  const auto& card = Model()->GetOne<ArchetypeComponent>();
  const std::string picture = card.GetAttributeValue(KavonAttributes::CardImage, "");
  for (const auto& each : pictures) each->Show(picture);
  const Suits suit = card.GetAttributeValue(KavonAttributes::Suit, Suits::Invalid);
  for (const auto& each : suits) each->SetShown(suitPicture(suit));
  // There is no default here, so a card without this attribute gives an empty result and gets the
  // "Plain" frame.
  const auto kind = card.GetAttributeValue(KavonAttributes::CraftingType);
  frame->SetShown(Content::Main().Find<Picture>("art/frames/" + (kind ? EnumUtil::ToString(*kind) : "Plain")));
  for (const auto& each : titles) each->SetText(card.GetOne<NameLookup>().Name());
  text->SetText(textOf(card));

  const std::vector<Suits> costs = card.GetAttributeValue(KavonAttributes::CraftCost, {});
  cost->SetActive(!costs.empty());
  // The signs are fixed children of `cost`. With two costs and four signs, the first two are shown
  // and the others hidden; costs beyond the number of signs don't appear.
  for (std::size_t i = 0; i < cost->Children().size(); ++i) {
    SceneObject& sign = *cost->Children()[i];
    sign.SetActive(i < costs.size());
    if (i < costs.size()) sign.Find<Image>()->SetShown(suitPicture(costs[i]));
  }
}

void CopiesLabel::dirtyUpdate() {
  const CardCopies& copies = *Model();
  // With 4 copies owned and 1 chosen, this gives "3/4" if ofAll is set, and otherwise "×1".
  label->SetText(ofAll ? fmt::format("{}/{}", copies.Owned() - copies.Chosen(), copies.Owned())
                       : fmt::format("×{}", copies.Chosen()));
  // A single chosen copy needs no badge, so that one appears from 2 copies on.
  badge->SetActive(ofAll ? copies.Owned() > 0 : copies.Chosen() > 1);
}

void LegibleCardModule::UpdateCard(RenderRoot&, const DataComposition&, const VisibilityConfiguration& config) {
  // The limit is relative to the parent's scale: with a smallestScale of 0.5 and a parent scaled
  // by 2, a card is legible from a scale of 1. Only the x axis is compared.
  const bool isLegible = config.Transform.scale.x >= smallestScale * TransformOf(*Object().Parent()).LossyScale().x;
  // At most one of the two objects is active, and neither is while the card is hidden.
  whole->SetActive(config.Show && isLegible);
  sign->SetActive(config.Show && !isLegible);
}

DESCRIBE_RECORD(CardFace, void, MEMBER(pictures, "pictures"), MEMBER(suits, "suits"), MEMBER(frame, "frame"),
                MEMBER(titles, "titles"), MEMBER(text, "text"), MEMBER(cost, "cost"))
DESCRIBE_RECORD(CopiesLabel, void, MEMBER(ofAll, "ofAll"), MEMBER(label, "label"), MEMBER(badge, "badge"))
DESCRIBE_RECORD(LegibleCardModule, void, MEMBER(whole, "whole"), MEMBER(sign, "sign"),
                MEMBER(smallestScale, "smallestScale"))

}  // namespace framework::menus
