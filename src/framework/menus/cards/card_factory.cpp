/*
 * Builds the data behind each card, ability and deck that the server sends, and stores the copy
 * counts of a card. For a card, the archetype, its name and its CardCopies share one composition,
 * so code that holds one of them can reach the others. The counts are zero until Set() is called.
 */
#include "framework/menus/cards/card_factory.h"

#include <utility>

#include "client/core/data/text_data.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {

void CardCopies::Set(int nowOwned, int nowChosen) {
  // Each exchange stores a count as well as comparing it, so both must run. Joined in one
  // condition, a change of the first would skip the second.
  const bool ownsOthers = std::exchange(owned, nowOwned) != nowOwned;
  if (std::exchange(chosen, nowChosen) != nowChosen || ownsOthers) markDirty();
}

ArchetypeTable CardFactory::Table() const {
  namespace Key = KavonAttributes;
  return {.Columns = {TableColumn::Of(CoreAttributes::Name), TableColumn::Of(Key::GameText),
                      TableColumn::Of(Key::CardImage), TableColumn::Of(Key::Suit), TableColumn::Of(Key::CraftCost),
                      TableColumn::Of(Key::CraftingType), TableColumn::Of(Key::AbilityIDs)}};
}

ArchetypePtr CardFactory::Create(const ArchetypeID& id, ReadOnlyAttributes attributes) {
  const auto card = std::make_shared<DataComposition>();
  auto& archetype = card->Add<ArchetypeComponent>(id, std::move(attributes));
  card->Add<NameData>(archetype.GetAttribute(CoreAttributes::Name));
  card->Add<CardCopies>();
  return Shared(archetype);
}

AbilityPtr CardFactory::Create(const AbilityID& id, ReadOnlyAttributes attributes) {
  return std::make_shared<AbilityComponent>(id, std::move(attributes));
}

DeckPtr CardFactory::Create(const SerializableDeck& deck) {
  return Shared(std::make_shared<DataComposition>()->Add<DeckComponent>(deck));
}

DESCRIBE_RECORD(CardFactory, void)

}  // namespace framework::menus
