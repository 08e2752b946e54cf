#include "framework/online/cards/abilities.h"

#include "foundation/json/json.h"
#include "runtime/log.h"

namespace framework::online {

std::shared_ptr<NetworkMessageEvent> AllAbilitiesFound::MergeMessages(const MessageList& parts) const {
  const auto merged = std::make_shared<AllAbilitiesFound>();
  for (const auto& part : parts) {
    const AbilityRecords& records = dynamic_cast<const AllAbilitiesFound&>(*part).abilities;
    merged->abilities.insert(merged->abilities.end(), records.begin(), records.end());
  }
  return merged;
}

DroskAbilitiesSource::DroskAbilitiesSource(SessionProvider& hub, IAbilityFactory& factory)
    : DroskSource(hub), factory(factory) {
  listen<AllAbilitiesFound>([this](const AllAbilitiesFound& message) {
    OrderedMap<AbilityID, AbilityPtr> all;
    for (const auto& [id, attributes] : message.abilities)
      if (!all.try_emplace(id, this->factory.Create(id, attributes)).second)
        LogError("Duplicate abilityID: {}", id.ToString());
    data.Set(std::move(all));
    setInitialized();
  });
  // Updates are heard here, too.
  listen<AddAbilities>([this](const AddAbilities& message) {
    for (const auto& [id, attributes] : message.abilities) data.Set(id, this->factory.Create(id, attributes));
  });
  listen<DeleteAbilities>([this](const DeleteAbilities& message) {
    for (const AbilityID& id : message.abilities) data.Remove(id);
  });
}

void DroskAbilitiesSource::ask() { hub.Write(std::make_shared<outgoing::GetAllAbilitiesList>()); }

DESCRIBE(AllAbilitiesFound, NetworkMessageEvent, MEMBER(abilities, "abilities"))
DESCRIBE(AddAbilities, NetworkMessageEvent, MEMBER(abilities, "abilities"))
DESCRIBE(UpdateAbilities, AddAbilities)
DESCRIBE(DeleteAbilities, NetworkMessageEvent, MEMBER(abilities, "abilities"))
namespace outgoing {
DESCRIBE(GetAllAbilitiesList, CacheableDataRequest)
}

}  // namespace framework::online
