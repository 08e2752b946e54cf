#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/core/data/data_provider.h"
#include "framework/online/cards/drosk_source.h"

namespace framework::online {

// How many copies of a card somebody has: those that they may trade, and the others.
struct CardCount {
  int Tradable = 0, Nontradable = 0;

  int Total() const { return Tradable + Nontradable; }
  int& ByTradable(bool isTradable) { return isTradable ? Tradable : Nontradable; }
};
using CardCounts = OrderedMap<ArchetypeID, CardCount>;

struct CollectionCount {
  ArchetypeID archetypeID;
  int tradable = 0, nontradable = 0;

  RECORD(CollectionCount);
};

// One copy of a card.
struct Item {
  std::optional<Guid> itemID, lockID, invoiceID;
  AccountID ownerID;
  ArchetypeID archetypeID;
  std::int64_t created = 0;
  bool isTradable = false;
  std::string name;
  SerializableAttributes attributes;

  RECORD(Item);
};

struct CollectionCountFound final : NetworkMessageEvent {
  std::vector<CollectionCount> collectionCountList;

  DESCRIBED(CollectionCountFound);
};
struct ItemsAddedToCollection final : NetworkMessageEvent {
  std::vector<Item> items;

  DESCRIBED(ItemsAddedToCollection);
};
struct ItemsRemovedFromCollection final : NetworkMessageEvent {
  std::vector<Item> items;

  DESCRIBED(ItemsRemovedFromCollection);
};
struct ItemsRemovedFromCollectionById final : NetworkMessageEvent {
  std::vector<CollectionCount> archCounts;

  DESCRIBED(ItemsRemovedFromCollectionById);
};

class DroskCollectionSource final : public DroskSource {
 public:
  explicit DroskCollectionSource(SessionProvider& hub);

  // Of the cards that the user has at least once; empty before the answer.
  const online::CardCounts& CardCounts() const { return cardCounts; }

 private:
  void ask() override { hub.WriteSimpleMessage("GetCollectionCount"); }
  void forget() override { cardCounts.clear(); }
  // A count below 0 is told to the server, and taken as 0.
  void set(const ArchetypeID& id, CardCount count);
  int checked(const ArchetypeID& id, bool isTradable, int count);
  void change(const std::vector<Item>& items, int by);

  online::CardCounts cardCounts;
};

// The cards of whoever is signed in, for views to follow.
class Collection final : public DataProvider, public IAsyncData {
 public:
  static Collection& Find();

  void SetSource(std::unique_ptr<DroskCollectionSource> newSource) { source = std::move(newSource); }
  std::uint64_t Version() const override { return DataProvider::Version() + (source ? source->Version() : 0); }
  bool Initialized() const override { return source && source->Initialized(); }
  void Request() override;
  // Throws std::logic_error without a source.
  const online::CardCounts& CardCounts() const;
  int GetTotalCount(const ArchetypeID& id) const;

  RECORD(Collection);

 private:
  std::unique_ptr<DroskCollectionSource> source;
};

}  // namespace framework::online
