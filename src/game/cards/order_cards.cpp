/*
 * Runs the order card of an automated player. DrawOrderCardAndMaybeCraft() draws a card into the
 * order zone, records its suit in ActiveOrderSuit and crafts it if it can give an item.
 * DiscardOrderCard() clears both the card and the suit, and ReplaceOrderCard() combines a discard
 * with a new draw. Announcing and discarding look the card up through OrderCard(), which may
 * return nullptr.
 */
#include "game/cards/order_cards.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/cards/crafting.h"
#include "game/cards/draw.h"
#include "game/cards/items.h"
#include "game/factions/tickwell/vornbotic_player.h"
#include "game/factions/wendrik/wendrik_properties.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "runtime/log.h"

namespace game {
namespace {

// Gives Draw the order zone as its destination, because a Tickwell faction that draws to its hand
// discards the card for a point instead.
ActionPtr drawIntoOrderZone(VornboticPlayer& bot) {
  return AsSequence(Make<Draw>(bot, *bot.activeOrderZone), SequenceNames::DrawOrderCard);
}

Steps<ActionPtr> announceOrder(VornboticPlayer* bot) {
  const Entity* card = bot->OrderCard();
  if (!card) co_return;
  co_yield ChangeAttribute(*bot, KavonAttributes::ActiveOrderSuit, Suit(*card));
  co_yield AddGameLog(KavonGameLog("log.order").WithFaction(*bot).WithSuit(*card), bot->match);
}

Steps<ActionPtr> drawOrderCard(VornboticPlayer* bot) {
  KavonMatch& match = bot->match;
  co_yield FireEvent("PreDrawOrder", match);
  co_yield drawIntoOrderZone(*bot);
  co_yield FireEvent("PostDrawOrder", match);
  co_yield Each(announceOrder(bot));

  // There is no card if the deck and the discard pile were both empty. The check for craftable
  // items matters because craft() dereferences the supply item without testing it.
  Entity* card = bot->OrderCard();
  if (card && CraftingType(*card) == CraftingTypes::OneTime && bot->CraftableItemsExistForCard(*card)) {
    co_yield VornboticCraft(*bot, *card);
  }
}

Steps<ActionPtr> discardOrderCard(VornboticPlayer* bot) {
  const SequenceHelper sequence(SequenceNames::DiscardOrderCard, bot->match);
  co_yield sequence.Start();
  if (Entity* card = bot->OrderCard()) co_yield Make<Discard>(*card);
  co_yield sequence.Stop();
  // Reset even if there was no card. ReplaceOrderCard() relies on this: if its draw finds nothing,
  // announceOrder() returns early and the suit stays Invalid.
  co_yield ChangeAttribute(*bot, KavonAttributes::ActiveOrderSuit, Suits::Invalid);
}

Steps<ActionPtr> craft(VornboticPlayer* bot, Entity* card) {
  KavonMatch& match = bot->match;
  const auto* wanderer = dynamic_cast<IWendrikPlayerProperties*>(bot);
  const SequenceHelper sequence = CraftSequence(*bot, *card, wanderer ? wanderer->Wendrik() : bot);
  co_yield FireEvent("CraftingCard", match);
  co_yield sequence.Start();
  // A card of any other type gives no item and no point, but the sequence and both events still
  // run.
  if (CraftingType(*card) == CraftingTypes::OneTime) {
    Entity& item = *SupplyItemFor(*card, match);
    item.SetAttribute(KavonAttributes::ItemSource, ItemSources::Crafted);
    // The card stays where it is. This move only makes the client show the craft.
    co_yield Make<Move>(*card, *card->Parent(), match);
    co_yield Make<Move>(item, ItemHomeOf(*bot, item), match);
    co_yield GainVP(*bot, 1, "crafting");
  } else {
    LogError("Vornbots can only craft cards that produce items!");
  }
  co_yield sequence.Stop();
  co_yield FireEvent("PostCraft", match);
}

}  // namespace

ActionPtr DrawOrderCardAndMaybeCraft(VornboticPlayer& bot) {
  return AsAction([&bot] { return drawOrderCard(&bot); }, bot.match);
}

ActionPtr DiscardOrderCard(VornboticPlayer& bot) {
  return AsAction([&bot] { return discardOrderCard(&bot); }, bot.match);
}

// Unlike drawOrderCard(), this fires no draw events and doesn't craft the new card.
Steps<ActionPtr> ReplaceOrderCard(VornboticPlayer* bot) {
  co_yield Each(discardOrderCard(bot));
  co_yield drawIntoOrderZone(*bot);
  co_yield Each(announceOrder(bot));
}

ActionPtr VornboticCraft(VornboticPlayer& bot, Entity& card) {
  return AsAction([&bot, &card] { return craft(&bot, &card); }, bot.match);
}

}  // namespace game
