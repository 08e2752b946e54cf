#include "framework/online/cards/collection.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "framework/online/line/messages.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::online {

DroskCollectionSource::DroskCollectionSource(SessionProvider& hub) : DroskSource(hub) {
  awaitAll<CollectionCountFound>([this](const CollectionCountFound& message) {
    for (const auto& [id, tradable, nontradable] : message.collectionCountList) set(id, {tradable, nontradable});
  });
  follow<ItemsAddedToCollection>([this](const ItemsAddedToCollection& message) { change(message.items, 1); });
  follow<ItemsRemovedFromCollection>([this](const ItemsRemovedFromCollection& message) { change(message.items, -1); });
  follow<ItemsRemovedFromCollectionById>([this](const ItemsRemovedFromCollectionById& message) {
    for (const auto& [id, tradable, nontradable] : message.archCounts) {
      const CardCount held = cardCounts.GetOrElse(id, {});
      set(id, {held.Tradable - tradable, held.Nontradable - nontradable});
    }
  });
}

void DroskCollectionSource::change(const std::vector<Item>& items, int by) {
  for (const Item& item : items) {
    CardCount count = cardCounts.GetOrElse(item.archetypeID, {});
    count.ByTradable(item.isTradable) += by;
    set(item.archetypeID, count);
  }
}

void DroskCollectionSource::set(const ArchetypeID& id, CardCount count) {
  count = {checked(id, true, count.Tradable), checked(id, false, count.Nontradable)};
  if (count.Total() > 0) {
    cardCounts[id] = count;
  } else {
    cardCounts.erase(id);
  }
}

int DroskCollectionSource::checked(const ArchetypeID& id, bool isTradable, int count) {
  if (count >= 0) return count;
  LogError("Collection negative: {}, Count.{} = {}", id.ToString(), isTradable ? "Tradable" : "Nontradable", count);
  if (hub.Initialized()) {
    const auto report = std::make_shared<outgoing::LogClientError>();
    report->name = "CollectionError";
    report->reason = "Collection count is negative.";
    report->debugInfo = {
        {"ArchetypeID", id.ToString()}, {"IsTradable", TrueOrFalse(isTradable)}, {"Value", std::to_string(count)}};
    hub.Write(report);
  }
  return 0;
}

Collection& Collection::Find() { return Finder::FindOrThrow<Collection>(); }

const CardCounts& Collection::CardCounts() const {
  if (!source) throw std::logic_error("Source not set");
  return source->CardCounts();
}

int Collection::GetTotalCount(const ArchetypeID& id) const { return CardCounts().GetOrElse(id, {}).Total(); }

void Collection::Request() {
  if (source) source->Request();
}

// clang-format off
DESCRIBE_RECORD(CollectionCount, void,
                MEMBER(archetypeID, "archetypeID"),
                MEMBER(tradable, "tradable"),
                MEMBER(nontradable, "nontradable"))
DESCRIBE_RECORD(Item, void,
                MEMBER(itemID, "itemID"),
                MEMBER(ownerID, "ownerID"),
                MEMBER(archetypeID, "archetypeID"),
                MEMBER(lockID, "lockID"),
                MEMBER(created, "created"),
                MEMBER(isTradable, "isTradable"),
                MEMBER(name, "name"),
                MEMBER(invoiceID, "invoiceID"),
                MEMBER(attributes, "attributes"))
// clang-format on
DESCRIBE(CollectionCountFound, NetworkMessageEvent, MEMBER(collectionCountList, "collectionCountList"))
DESCRIBE(ItemsAddedToCollection, NetworkMessageEvent, MEMBER(items, "items"))
DESCRIBE(ItemsRemovedFromCollection, NetworkMessageEvent, MEMBER(items, "items"))
DESCRIBE(ItemsRemovedFromCollectionById, NetworkMessageEvent, MEMBER(archCounts, "archCounts"))
DESCRIBE_RECORD(Collection, void)

}  // namespace framework::online
