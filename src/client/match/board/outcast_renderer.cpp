/*
 * Shows the cult's present outcast suit and the one that would follow it. DirtyUpdate() takes the
 * first child of the cult's tokens area as the outcast marker, subscribes to the entities it
 * reads, and passes the suits to showSuit(). The second suit comes from ProjectedOutcast(), which
 * counts the lost souls by suit and falls back to the marker's suit.
 */
#include "client/match/board/outcast_renderer.h"

#include <algorithm>
#include <array>

#include "client/match/data/game_options_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "foundation/commands/finder.h"
#include "foundation/util/comparison.h"
#include "foundation/util/extremes.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "platform/content/picture.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"

namespace client::match {
namespace {

Suits suitOfEntity(const EntityComponent* entity) {
  return entity ? entity->GetAttributeValue(KavonAttributes::Suit, Suits::Invalid) : Suits::Invalid;
}

void showSuit(Image* image, Suits suit) {
  if (!image) return;
  image->SetEnabled(suit != Suits::Invalid);
  // The picture is also set for Suits::Invalid, but the image is disabled then.
  image->SetShown(Content::Main().Load<Picture>("art/suits/" + EnumUtil::ToString(suit)));
}

// Returns whether this is the challenge in which the cult swaps its hand for lost souls before the outcast is chosen.
// Then nobody can know the next outcast, and an empty disc stands for it.
bool swapsHand() {
  const auto* match = Finder::TryFind<KavonMatchHub>();
  return match && match->Options().Category == "challenge.souls";
}

}  // namespace

Suits ProjectedOutcast(const EntityComponent& lostSouls, Suits present) {
  constexpr std::array ofClearings{Suits::Fox, Suits::Rabbit, Suits::Mouse};
  const auto cardsOf = [&](Suits suit) { return std::ranges::count(lostSouls.Children(), suit, suitOfEntity); };
  // Two foxes and one rabbit give Fox. Two foxes and two rabbits tie and give `present`, as does
  // an empty pile, where all three counts are 0.
  return SingleMaxBy(ofClearings, OrderingOn(cardsOf)).value_or(present);
}

void OutcastRenderer::DirtyUpdate() {
  const KavonEntities* entities = TryMatchEntities();
  const EntityComponent* tokens =
      entities ? entities->GetPlayerPile(Factions::VessaCult, EntityNames::TokensArea) : nullptr;
  if (!tokens) return;
  const EntityComponent& lostSouls = OrThrow(entities->GetPlayerPile(Factions::VessaCult, EntityNames::LostSouls));
  const EntityComponent* marker = tokens->Children().empty() ? nullptr : tokens->Children()[0];
  // The first token is looked up anew in each update, so the subscription has to be renewed here
  // to follow the marker that lies there now.
  for (const EntityComponent* followed : {tokens, &lostSouls, marker})
    if (followed) UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, followed);

  const Suits suit = suitOfEntity(marker);
  const bool hated = marker && marker->GetAttributeValue(KavonAttributes::OutcastType) == OutcastTypes::Hated;
  showSuit(outcastImage.Get(), suit);
  showSuit(projectedImage.Get(), ProjectedOutcast(lostSouls, suit));
  // Must come after showSuit(), which would overwrite the picture. Whether the image is enabled
  // stays as showSuit() decided.
  if (projectedImage && swapsHand()) projectedImage->SetShown(Content::Main().Load<Picture>("art/suits/Invalid"));
  if (hatedIndicator) hatedIndicator->SetActive(hated && suit != Suits::Invalid);
}

DESCRIBE_RECORD(OutcastRenderer, void, MEMBER(outcastImage, "outcastImage"), MEMBER(hatedIndicator, "hatedIndicator"),
                MEMBER(projectedImage, "projectedImage"))

}  // namespace client::match
