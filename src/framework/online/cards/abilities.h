/*
 * Declares the messages about abilities and the service that gathers them. The service asks with
 * GetAllAbilitiesList, fills its map from AllAbilitiesFound, and then follows the messages that
 * add, update or delete.
 */
#pragma once

#include <utility>
#include <vector>

#include "client/core/data/versioned_map.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/cards/content_components.h"
#include "framework/online/cards/data_cache.h"
#include "framework/online/service/drosk_source.h"

namespace framework::online {

using AbilityRecords = std::vector<std::pair<AbilityID, ReadOnlyAttributes>>;

// The complete list, which replaces what was known. It can be put together from several messages.
struct AllAbilitiesFound final : NetworkMessageEvent, IMergeableMessage {
  AbilityRecords abilities;

  std::shared_ptr<NetworkMessageEvent> MergeMessages(const MessageList& parts) const override;
  DESCRIBED(AllAbilitiesFound);
};

// Some abilities are new, or have changed.
struct AddAbilities : NetworkMessageEvent {
  // An ability is created anew from these attributes, so they must be complete, not just the
  // changed ones.
  AbilityRecords abilities;

  DESCRIBED(AddAbilities);
};
// Being a subclass is enough to be handled: the listener for AddAbilities receives it, too.
struct UpdateAbilities final : AddAbilities {
  DESCRIBED(UpdateAbilities);
};
struct DeleteAbilities final : NetworkMessageEvent {
  std::vector<AbilityID> abilities;

  DESCRIBED(DeleteAbilities);
};

namespace outgoing {
struct GetAllAbilitiesList final : CacheableDataRequest {
  GetAllAbilitiesList() : CacheableDataRequest("AbilityDefinitions") {}

  DESCRIBED(GetAllAbilitiesList);
};
}  // namespace outgoing

// The abilities of all cards. Needs an IAbilityFactory on the same object.
class DroskAbilitiesSource final : public DroskSource {
 public:
  // Single additions and deletions change only the map's version, so it has to be part of the sum.
  std::uint64_t Version() const override { return DroskSource::Version() + data.Version(); }
  // Incomplete until the server has answered.
  const VersionedMap<AbilityID, AbilityPtr>& Data() const { return data; }

  RECORD(DroskAbilitiesSource);

 private:
  ObjectPtr question() override { return std::make_shared<outgoing::GetAllAbilitiesList>(); }
  void listenTo(SessionProvider& hub) override;
  void forget() override { data.Clear(); }

  VersionedMap<AbilityID, AbilityPtr> data;
};

}  // namespace framework::online
