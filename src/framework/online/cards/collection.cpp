/*
 * Counts the user's cards from one full list and the changes after it. CollectionCountFound fills
 * the map, and only then do added and removed cards count, either as single items or as numbers
 * for each card. All of them go through change(), which adds signed differences to the held
 * counts, and checked() keeps each result between 0 and 10,000.
 */
#include "framework/online/cards/collection.h"

#include <algorithm>

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "framework/online/line/messages.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::online {

Collection& Collection::Find() { return Finder::FindOrThrow<Collection>(); }

void Collection::listenTo(SessionProvider& hub) {
  server = &hub;
  // Each item is one copy, so it changes either the tradable or the nontradable count by 1. The
  // listeners capture this lambda by value, because they outlive listenTo().
  const auto changeBy = [this](const std::vector<Item>& items, int by) {
    if (Initialized())
      for (const Item& item : items) change(item.archetypeID, item.isTradable ? by : 0, item.isTradable ? 0 : by);
  };
  listening = {hub.AddListener<CollectionCountFound>([this](const CollectionCountFound& message) {
                 // change() adds to what is held, so a second list would double the counts: 3
                 // copies would become 6. For the same reason the other listeners ignore changes
                 // that come before the list.
                 if (Initialized()) return;
                 for (const auto& [id, tradable, nontradable] : message.collectionCountList)
                   change(id, tradable, nontradable);
                 arrived();
               }),
               hub.AddListener<ItemsAddedToCollection>(
                   [changeBy](const ItemsAddedToCollection& message) { changeBy(message.items, 1); }),
               hub.AddListener<ItemsRemovedFromCollection>(
                   [changeBy](const ItemsRemovedFromCollection& message) { changeBy(message.items, -1); }),
               hub.AddListener<ItemsRemovedFromCollectionById>([this](const ItemsRemovedFromCollectionById& message) {
                 if (Initialized())
                   for (const auto& [id, tradable, nontradable] : message.archCounts)
                     change(id, -std::int64_t{tradable}, -std::int64_t{nontradable});
               })};
}

// With 2 tradable copies and 1 nontradable held, a change of (-2, 0) leaves {0, 1}, and then (0,
// -1) erases the entry, so that cards without copies don't stay in the map. A positive count is
// stored only if HasRoomFor() agrees.
void Collection::change(const ArchetypeID& id, std::int64_t tradable, std::int64_t nontradable) {
  const CardCount held = cardCounts.GetOrElse(id, {});
  const CardCount count = {checked(id, true, held.Tradable + tradable),
                           checked(id, false, held.Nontradable + nontradable)};
  if (count.Total() > 0) {
    if (HasRoomFor(cardCounts, id)) cardCounts[id] = count;
  } else {
    cardCounts.erase(id);
  }
  markDirty();
}

// Takes 64 bits, because a held count plus a number from the server may not fit in an int. 9,999
// held and 5 added give 10,000, while 1 held and 3 removed give -2, which is reported and becomes
// 0.
int Collection::checked(const ArchetypeID& id, bool isTradable, std::int64_t count) {
  constexpr std::int64_t most = 10'000;
  if (count >= 0) return static_cast<int>(std::min(count, most));
  LogError("Collection negative: {}, Count.{} = {}", id.ToString(), isTradable ? "Tradable" : "Nontradable", count);
  const auto report = std::make_shared<outgoing::LogClientError>();
  report->name = "CollectionError";
  report->reason = "Collection count is negative.";
  report->debugInfo = {
      {"ArchetypeID", id.ToString()}, {"IsTradable", TrueOrFalse(isTradable)}, {"Value", std::to_string(count)}};
  // The error is logged in any case, but the report is dropped unless the session is initialized.
  if (server->Initialized()) server->Write(report);
  return 0;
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
