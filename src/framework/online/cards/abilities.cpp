/*
 * Keeps the map of abilities up to date from the server's messages. The full list replaces the
 * map, and later messages add, replace or remove single entries. The abilities themselves are made
 * by the IAbilityFactory on the same object.
 */
#include "framework/online/cards/abilities.h"

#include "client/core/scene/or_throw.h"
#include "client/online/session/session_provider.h"
#include "foundation/json/json.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::online {

// Joins the parts in the order given, and leaves them unchanged. Each part must be an
// AllAbilitiesFound, or else the cast throws std::bad_cast.
std::shared_ptr<NetworkMessageEvent> AllAbilitiesFound::MergeMessages(const MessageList& parts) const {
  const auto merged = std::make_shared<AllAbilitiesFound>();
  for (const auto& part : parts) {
    const AbilityRecords& records = dynamic_cast<const AllAbilitiesFound&>(*part).abilities;
    merged->abilities.insert(merged->abilities.end(), records.begin(), records.end());
  }
  return merged;
}

void DroskAbilitiesSource::listenTo(SessionProvider& hub) {
  // The handlers below keep this reference, so the factory must live as long as they listen.
  IAbilityFactory& factory = OrThrow(Object().Find<IAbilityFactory>());
  listening = {hub.AddListener<AllAbilitiesFound>([this, &factory](const AllAbilitiesFound& message) {
                 // The new map is built apart and then set as a whole, so abilities that the
                 // server no longer lists disappear. If an ID occurs twice, the first one is kept.
                 OrderedMap<AbilityID, AbilityPtr> all;
                 for (const auto& [id, attributes] : message.abilities)
                   if (HasRoomFor(all, id) && !all.try_emplace(id, factory.Create(id, attributes)).second)
                     LogError("Duplicate abilityID: {}", id.ToString());
                 data.Set(std::move(all));
                 arrived();
               }),
               // This also receives UpdateAbilities, which is a subclass.
               hub.AddListener<AddAbilities>([this, &factory](const AddAbilities& message) {
                 for (const auto& [id, attributes] : message.abilities)
                   if (HasRoomFor(data, id)) data.Set(id, factory.Create(id, attributes));
               }),
               hub.AddListener<DeleteAbilities>([this](const DeleteAbilities& message) {
                 for (const AbilityID& id : message.abilities) data.Remove(id);
               })};
}

DESCRIBE(AllAbilitiesFound, NetworkMessageEvent, MEMBER(abilities, "abilities"))
DESCRIBE(AddAbilities, NetworkMessageEvent, MEMBER(abilities, "abilities"))
DESCRIBE(UpdateAbilities, AddAbilities)
DESCRIBE(DeleteAbilities, NetworkMessageEvent, MEMBER(abilities, "abilities"))
DESCRIBE_RECORD(DroskAbilitiesSource, void)
namespace outgoing {
DESCRIBE(GetAllAbilitiesList, CacheableDataRequest)
}

}  // namespace framework::online
