#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/online/session/session_provider.h"
#include "foundation/attributes/attributes.h"
#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/service/drosk_source.h"

namespace framework::online {

// How many copies of a card somebody has: those that they may trade, and the others.
struct CardCount {
  int Tradable = 0, Nontradable = 0;

  int Total() const { return Tradable + Nontradable; }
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

// The cards that the signed-in user owns.
class Collection final : public DroskSource {
 public:
  static Collection& Find();

  // Has only cards that the user owns at least once. Empty until the server has answered.
  const online::CardCounts& CardCounts() const { return cardCounts; }
  int GetTotalCount(const ArchetypeID& id) const { return cardCounts.GetOrElse(id, {}).Total(); }

  RECORD(Collection);

 private:
  ObjectPtr question() override { return std::make_shared<SimpleMessage>("GetCollectionCount"); }
  void listenTo(SessionProvider& hub) override;
  void forget() override { cardCounts.clear(); }
  void change(const ArchetypeID& id, std::int64_t tradable, std::int64_t nontradable);
  // Limits a number of copies. A negative one becomes 0, and is reported to the server.
  int checked(const ArchetypeID& id, bool isTradable, std::int64_t count);

  Ref<SessionProvider> server;
  online::CardCounts cardCounts;
};

}  // namespace framework::online
