/*
 * Carries out the crafting of a card, from the payment to the reward, and takes a craft back.
 * CraftAction yields its steps in order: pay, play the card, resolve a favor, then achievements
 * and bonus points. Along the way it notes the card, the pieces used and the item gained in the
 * undo node, which is where UndoCraft() reads them. The attribute ChosenCraftCard names the card
 * while the craft is in progress, so that ResumeFavorCraft() can pick up an interrupted favor. A
 * favor clears the undo stack instead of being undoable.
 */
#include "game/cards/crafting.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "foundation/util/extremes.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/cards/exhaust.h"
#include "game/cards/favor.h"
#include "game/cards/items.h"
#include "game/entities/craft_cost.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/records/playmat_records.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/setup/match_init_data.h"
#include "game/turn/reconnect.h"

namespace game {
namespace {

// ---- Paying for a craft

// Returns the pieces that pay for the card, without asking the player. If the cost consists only of birds, any pieces
// can pay for it. In that case, the pieces that are needed to craft BestOtherCard() aren't used.
std::vector<Entity*> piecesToExhaust(KavonPlayerEntity& player, const Entity& card) {
  // The card must be payable with the unexhausted pieces, because value() expects a payment to
  // exist.
  const std::vector<Suits> cost = CraftCost(card);
  std::vector<Entity*> pieces = player.GetUnexhaustedCraftLocations();
  if (std::ranges::count(cost, Suits::Bird) == std::ssize(cost)) {
    // Only as many pieces as this card leaves over may be reserved, so enough always remain to pay
    // for it. With 4 pieces and a cost of one bird, 3 are spare. If the best other card costs two
    // foxes, its 2 pieces are set aside and the bird is paid with one of the other 2.
    if (const Entity* other = BestOtherCard(player, card, pieces.size() - cost.size())) {
      pieces = Without(pieces, PiecesToCraftWith(CraftCost(*other), pieces).value());
    }
  }
  return PiecesToCraftWith(cost, pieces).value();
}

// A wanderer pays one hammer for each suit in the cost, whatever the suit: a cost of 3 uses the
// first 3 of 5 hammers. Taking the minimum matters, because resize() would otherwise fill a list
// that is too short with null pointers.
std::vector<Entity*> hammersToExhaust(const WendrikPlayer& wanderer, const Entity& card) {
  std::vector<Entity*> hammers = wanderer.GetAllUnexhaustedItems();
  std::erase_if(hammers, [](const Entity* item) { return ItemType(*item) != ItemTypes::Hammer; });
  hammers.resize(std::min(hammers.size(), CraftCost(card).size()));
  return hammers;
}

// Returns a trade post whose suit is part of the card's cost, or an empty list if there is none. The client shows the
// crafting at this trade post. The trade post isn't exhausted, because the trading faction pays with funds, which is
// done elsewhere.
std::vector<Entity*> tradePostFor(KavonPlayerEntity& player, const Entity& card) {
  const std::vector<Suits> cost = CraftCost(card);
  for (Entity* post : player.GetActiveTokens(TokenTypes::TradePost)) {
    if (std::ranges::count(cost, Suit(*post))) return {post};
  }
  return {};
}

// Returns the piece at which a craft is shown: the pawn of a wanderer, else the first of `pieces`; nullptr if there is
// none.
Entity* placeOfCraft(const KavonPlayerEntity& player, const std::vector<Entity*>& pieces) {
  if (const auto* wanderer = dynamic_cast<const WendrikPlayer*>(&player)) return wanderer->Wendrik();
  return pieces.empty() ? nullptr : pieces.front();
}

// ---- The craft

int scenarioBonus(const KavonPlayerEntity& player) {
  // Computer players never get the scenario's bonus.
  return player.IsAI() ? 0 : player.match.matchInitData->scenarioRules.craftBonus;
}

// Performs one craft as a series of steps that are yielded one after another. Members such as
// `place` and `gained` carry results from an earlier step to later ones, so the order of the steps
// matters. Only a favor is ever resumed, which is why the steps for other cards can use `undoNode`
// without checking it for null.
class CraftAction : public KavonAction {
 public:
  // If `undoNode` is null, this resumes a craft that was interrupted.
  CraftAction(KavonPlayerEntity& player, Entity& card, UndoNode* undoNode, CraftLogGenerator logGenerator = {})
      : KavonAction(player.match),
        player(player),
        card(card),
        undoNode(undoNode),
        logGenerator(std::move(logGenerator)) {}

 private:
  Steps<ActionPtr> execute() override {
    // Set before anything else and cleared as the last step. An interruption in between leaves the
    // ID behind for ResumeFavorCraft().
    co_yield ChangeAttribute(player, KavonAttributes::ChosenCraftCard, card.entityID);
    // A resumed craft has already been paid for, so nothing is exhausted again. Only the place is
    // worked out anew, from the player's crafting locations instead of the pieces that paid.
    if (isResume()) {
      place = placeOfCraft(player, paysWithFunds() ? tradePostFor(player, card) : player.GetCraftingLocations());
    } else {
      co_yield Each(pay());
    }

    // This needs `place`, which pay() sets, so it can't move above the payment.
    const SequenceHelper sequence = CraftSequence(player, card, place);
    co_yield FireEvent("CraftingCard", match);
    const bool isFavor = CraftingType(card) == CraftingTypes::Favor;
    // For a favor, `undoNode` isn't touched here, which matters because it is null on a resume.
    co_yield isFavor ? ClearUndoStack(match) : undoNode->ChangeAttribute(KavonAttributes::ChosenEntity, card.entityID);
    co_yield sequence.Start();
    co_yield Each(playCard());
    co_yield sequence.Stop();
    if (gained) co_yield FirstTimeHint(FirstTimeHints::WendrikItemAcquire, player, *gained);
    if (isFavor) {
      co_yield Each(ResolveFavor(&player, Suit(card), isResume()));
      co_yield Each(ReconnectablePhaseUtils::ReconnectDamageThreeActions(&player));
    }

    // The list must be built before the counter is lowered below, since both depend on
    // replacesAnother(). If two crafts were undone, the counter is 2, so the next two crafts don't
    // earn "craft" and bring it back to 0. The third one earns it again.
    const std::vector<std::string> earned = achievements();
    if (!earned.empty()) co_yield GeneralAchievementEvent(player.accountID, earned, match);
    if (replacesAnother()) co_yield Make<ModifyAttribute>(player, KavonAttributes::CraftsTakenBack, -1);
    co_yield FireEvent("PostCraft", match);
    if (const int bonus = scenarioBonus(player)) {
      co_yield GainVP(player, bonus, "crafting", {.undoNode = undoNode, .boardSource = place});
    }
    co_yield ChangeAttribute(player, KavonAttributes::ChosenCraftCard, EntityID::Empty);
  }

  bool isResume() const { return undoNode == nullptr; }
  bool paysWithFunds() const { return player.faction == Factions::EbblingCompany; }

  std::vector<Entity*> piecesToUse() const {
    if (wanderer) return hammersToExhaust(*wanderer, card);
    return paysWithFunds() ? tradePostFor(player, card) : piecesToExhaust(player, card);
  }

  // Besides exhausting the pieces, this sets `place` for all later steps. The trading faction's
  // post is recorded as used but not exhausted.
  Steps<ActionPtr> pay() {
    const std::vector<Entity*> pieces = piecesToUse();
    place = placeOfCraft(player, pieces);

    const SequenceHelper sequence(SequenceNames::CraftExhaust, match);
    co_yield sequence.Start();
    std::vector<EntityID> used;
    for (Entity* piece : pieces) {
      used.push_back(piece->entityID);
      if (!paysWithFunds()) co_yield Make<Exhaust>(*piece);
    }
    // Without a place there were no pieces either, so there is nothing to record, and UndoCraft()
    // falls back to an empty list. A wanderer is shown at the pawn, even if no hammer was needed.
    if (place) {
      co_yield MoveCameraTo(*place->Parent());
      co_yield PlayFXAt(wanderer ? FXNames::UseCraft : FXNames::CraftExhaust, *place);
      co_yield undoNode->ChangeAttribute(KavonAttributes::ChosenTargets, std::move(used));
    }
    co_yield sequence.Stop();
  }

  // Persistent cards stay in front of the player, while the others are discarded. A resumed favor
  // does nothing here, so its log line and its discard don't happen twice.
  Steps<ActionPtr> playCard() {
    const CraftingTypes type = CraftingType(card);
    if (type == CraftingTypes::Persistent) {
      co_yield Make<Move>(card, *player.persistentArea, match);
      co_yield AddGameLog(logLine("Craft.Persistent").WithCard(card.entityID), match, undoNode);
    } else if (type == CraftingTypes::OneTime) {
      co_yield Each(tradeForItem());
    } else if (type == CraftingTypes::Favor && !isResume()) {
      co_yield AddGameLog(logLine("Favor.Craft").WithSuit(card), match);
      co_yield Make<Discard>(card);
    }
  }

  Steps<ActionPtr> tradeForItem() {
    Entity& inSupply = *SupplyItemFor(card, match);
    inSupply.SetAttribute(KavonAttributes::ItemSource, ItemSources::Crafted);
    // The action is kept in a variable because its `retrievedItem` is needed once it has run. The
    // later steps work with that item and not with `inSupply`.
    const auto take = Make<GetItemFromSupply>(inSupply, ItemHomeOf(player, inSupply));
    co_yield Make<Discard>(card);
    co_yield take;
    Entity& item = *take->retrievedItem;
    co_yield undoNode->ChangeAttribute(KavonAttributes::ChosenCardForExhausting, item.entityID);
    if (wanderer) {
      co_yield wanderer->GetHUDItemVFXAction(item, SequenceNames::CraftCard);
      gained = &item;
    }

    // A craft can be worth 0 points, which selects a different log line. GainVP() is told not to
    // log, because the line below already reports the points together with the item.
    const int points = PointsToScore(player, player.GetCraftingVP(card));
    co_yield GainVP(player, points, "crafting", {.reportLog = false, .undoNode = undoNode, .boardSource = place});
    KavonGameLog line = logLine(points == 0 ? "Craft.Item.NoPoints" : "Craft.Item");
    co_yield AddGameLog(line.WithItem(item).WithAmt(points).WithCard(card.entityID), match, undoNode);
  }

  // A custom generator receives the bare kind, such as "Craft.Item". Without one, the key becomes
  // "Log.Craft.Item". Faction and card name are added in both cases.
  KavonGameLog logLine(std::string_view kind) const {
    KavonGameLog line = logGenerator ? logGenerator(kind) : KavonGameLog("Log." + std::string(kind));
    return line.WithFaction(player).WithName(card);
  }

  // Returns whether the player has undone an earlier craft that already counted for the achievement. If so, the current
  // craft doesn't count, because it replaces the one that was undone.
  bool replacesAnother() const { return player.GetAttributeValue(KavonAttributes::CraftsTakenBack, 0) > 0; }

  // The collector achievement is independent of crafts taken back, so a replacement craft can
  // still earn it.
  std::vector<std::string> achievements() const {
    std::vector<std::string> earned;
    if (!replacesAnother()) earned.push_back("craft");
    if (wanderer && !wanderer->CollectorAchievement().empty()) earned.push_back(wanderer->CollectorAchievement());
    return earned;
  }

  KavonPlayerEntity& player;
  WendrikPlayer* wanderer = dynamic_cast<WendrikPlayer*>(&player);
  Entity& card;
  UndoNode* undoNode;
  Entity* gained = nullptr;  // the item that a wanderer has gained
  CraftLogGenerator logGenerator;
  Entity* place = nullptr;  // where the craft is shown
};

}  // namespace

// The undo node is a reference, so a craft started here always pays and is never treated as a
// resume.
ActionPtr Craft(KavonPlayerEntity& player, Entity& card, UndoNode& undo, CraftLogGenerator logGenerator) {
  return Make<CraftAction>(player, card, &undo, std::move(logGenerator));
}

// Considers only other cards in hand that the player can craft and that cost no more than
// `sparePieces`, and picks the one worth the most points. With 2 spare pieces, a card worth 1
// point for one piece is chosen over a card worth 3 points for three pieces.
Entity* BestOtherCard(KavonPlayerEntity& player, const Entity& card, std::size_t sparePieces) {
  std::vector<Entity*> others = player.hand->Children();
  std::erase_if(others, [&](const Entity* other) {
    return other == &card || CraftCost(*other).size() > sparePieces || !player.CanCardBeCrafted(*other);
  });
  return MaxByOrElse(others, OrderingOn([](const Entity* other) { return VictoryPoints(*other); }));
}

// Continues the craft even if the card has already taken effect in all of its clearings, because later steps may still
// be missing.
ActionPtr ResumeFavorCraft(KavonPlayerEntity& player) {
  // The card is looked up when the steps run. If no craft is in progress, or the card isn't a
  // favor, no steps are yielded and the action does nothing.
  const auto steps = [&player]() -> Steps<ActionPtr> {
    Entity* card = FindEntity(player.match, player.GetAttributeValue(KavonAttributes::ChosenCraftCard));
    if (card && CraftingType(*card) == CraftingTypes::Favor) co_yield Make<CraftAction>(player, *card, nullptr);
  };
  return AsAction(steps, player.match);
}

// Reverses the craft recorded in the node, which must belong to the current player, since the card
// goes back to that player's hand. The card is required, and at() throws if it is gone, but item
// and pieces may be missing, as with a persistent card that gives no item.
Steps<ActionPtr> UndoCraft(UndoNode* node) {
  auto& match = dynamic_cast<KavonMatch&>(node->match);
  KavonPlayerEntity& player = *match.CurrentPlayer();
  Entity& card = *match.entities.at(node->GetAttributeValue(KavonAttributes::ChosenEntity));
  Entity* item = FindEntity(match, node->GetAttributeValue(KavonAttributes::ChosenCardForExhausting));
  const std::vector<Entity*> pieces = AsEntities(node->GetAttributeValue(KavonAttributes::ChosenTargets, {}), match);
  const Entity* place = placeOfCraft(player, pieces);

  SequenceHelper sequence(SequenceNames::UndoCraftCard, match);
  // The card is shown flying back to where it was crafted. Without such a place, its own ID stands
  // in as the destination.
  sequence.Has(KavonAttributes::AnimationDestinationOverrides, {{card.entityID, (place ? place : &card)->entityID}});
  if (item) {
    sequence.Has(KavonAttributes::VfxSequenceNameOverrides, {{item->entityID, SequenceNames::UndoCraftItem}});
    sequence.Has(KavonAttributes::AnimationSourceOverrides, {{card.entityID, ItemHomeOf(player, *item).entityID}});
  }
  co_yield sequence.Start();
  co_yield Make<Move>(card, *player.hand, match);
  if (item) co_yield Make<Move>(*item, *match.playmat->itemArea, match);
  for (Entity* piece : pieces) co_yield Make<Unexhaust>(*piece);
  co_yield sequence.Stop();
  // Tells the next craft that it replaces this one, so that undoing and crafting again doesn't
  // count twice for the achievement.
  co_yield Make<ModifyAttribute>(player, KavonAttributes::CraftsTakenBack, 1);
  // With an unlimited supply, the item was created only for this craft.
  if (item && match.matchInitData->unlimitedItemSupply) co_yield Make<DestroyEntity>(*item);
}

// Only describes how the craft is shown; the caller starts and stops the sequence around the real
// moves. Without a place, the animations keep their defaults.
SequenceHelper CraftSequence(KavonPlayerEntity& player, const Entity& card, const Entity* place) {
  SequenceHelper sequence(SequenceNames::CraftCard, player.match);
  if (!place) return sequence;

  OrderedMap<EntityID, EntityID> sources = {{card.entityID, place->entityID}};
  // Only a one-time card brings an item. Both then start at the place of the craft, and the card
  // ends where the item will be kept, so it seems to turn into the item.
  if (const Entity* item = CraftingType(card) == CraftingTypes::OneTime ? SupplyItemFor(card, player.match) : nullptr) {
    sources[item->entityID] = place->entityID;
    sequence.Has(KavonAttributes::VfxSequenceNameOverrides, {{item->entityID, SequenceNames::CraftItem}});
    sequence.Has(KavonAttributes::AnimationDestinationOverrides, {{card.entityID, ItemHomeOf(player, *item).entityID}});
  }
  sequence.Has(KavonAttributes::AnimationSourceOverrides, std::move(sources));
  return sequence;
}

}  // namespace game
