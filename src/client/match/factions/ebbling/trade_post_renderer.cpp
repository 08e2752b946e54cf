/*
 * Derives the display of one suit's trade posts from three counts: posts gone from the supply,
 * posts in the box, and crafts already spent.
 */
#include "client/match/factions/ebbling/trade_post_renderer.h"

#include <algorithm>
#include <string>

#include "client/match/model/kavon_entities.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "runtime/object_path.h"

namespace client::match {

void TradePostRenderer::DirtyUpdate() {
  if (!Data()) return;
  // Counts this suit's posts in a pile. It also subscribes to the pile, so that a post moving in
  // or out leads to another update.
  const auto postsIn = [this](const EntityComponent* pile) {
    UpdateManager::Get().UpdateMeWhenThisIsDirty(*this, pile);
    return std::ranges::count_if(OrThrow(pile).Children(), [this](const EntityComponent* piece) {
      return piece->GetAttributeValue(KavonAttributes::TokenType) == TokenTypes::TradePost &&
             piece->GetAttributeValue(KavonAttributes::Suit) == suit;
    });
  };
  const auto ofSuit = [this](const MapKey<Suits, int>& counts) {
    const auto bySuit = Data()->GetAttributeValue(counts);
    const int* count = bySuit ? bySuit->Find(suit) : nullptr;
    return count ? *count : 0;
  };
  const KavonEntities& entities = MatchEntities();
  // Whatever is missing from the supply counts as built, so destroyed posts are included. With 3
  // slots, 1 post in the supply and 1 in the box, `built` is 2 and `destroyed` is 1: slot 0 shows
  // as destroyed, slot 1 as in play and slot 2 as in supply.
  const auto built =
      std::ssize(slots) - postsIn(entities.GetPlayerPile(Factions::EbblingCompany, EntityNames::TokensArea));
  const auto destroyed = postsIn(entities.GetPlaymatPile(EntityNames::Box));
  const int used = ofSuit(KavonAttributes::ExhaustedCraftingSuits);

  for (int slot = 0; slot < std::ssize(slots); ++slot) {
    const auto show = [&](const char* part, bool shown) { OrThrow(FindChild(*slots[slot], part)).SetActive(shown); };
    show("InSupply", slot >= built);
    show("InPlay", slot >= destroyed && slot < built);
    show("Destroyed", slot < destroyed);
    // Collected fish allow more crafts than there are built posts, so the marks stop at `built`.
    // With 2 built, 1 fish and 3 used, two slots are marked and the label shows 0.
    show("Used", slot < std::min<std::ptrdiff_t>(used, built));
  }
  craftsLeft->SetText(std::to_string(built + ofSuit(KavonAttributes::CollectedFish) - used));
}

DESCRIBE_RECORD(TradePostRenderer, void, MEMBER(suit, "suit"), MEMBER(slots, "slots"), MEMBER(craftsLeft, "craftsLeft"))

}  // namespace client::match
