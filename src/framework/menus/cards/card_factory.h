#pragma once

#include "client/core/data/data_composition.h"
#include "framework/menus/menus.h"
#include "framework/online/cards/archetype_table.h"
#include "framework/online/cards/content_components.h"
#include "framework/online/cards/decks_source.h"

namespace framework::menus {

// How many copies of a card the user has, and how many of them are in the deck being edited.
class CardCopies final : public VersionedDataComponent {
 public:
  int Owned() const { return owned; }
  int Chosen() const { return chosen; }
  void Set(int nowOwned, int nowChosen);

 private:
  int owned = 0, chosen = 0;
};

// Turns what the server sends about cards into data that lists and views can show. Each card also gets a name and a
// CardCopies. Belongs on the GameServer's object.
class CardFactory final : public Component, public IArchetypeFactory, public IAbilityFactory, public IDeckFactory {
 public:
  ArchetypeTable Table() const override;
  ArchetypePtr Create(const ArchetypeID& id, ReadOnlyAttributes attributes) override;
  AbilityPtr Create(const AbilityID& id, ReadOnlyAttributes attributes) override;
  DeckPtr Create(const SerializableDeck& deck) override;

  RECORD(CardFactory);
};

}  // namespace framework::menus
