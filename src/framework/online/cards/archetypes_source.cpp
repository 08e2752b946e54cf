#include "framework/online/cards/archetypes_source.h"

#include "foundation/json/json.h"

namespace framework::online {

DroskArchetypesSource::DroskArchetypesSource(SessionProvider& hub, ArchetypeDB& database)
    : DroskSource(hub), database(database) {
  awaitAll<AllArchetypesChecksumMatch>([](const AllArchetypesChecksumMatch&) {});
  listen<ArchetypeListFound>([this](const ArchetypeListFound& message) {
    ArchetypeRecords cards;
    for (const auto& [id, attributes] : message.archetypes) cards.emplace_back(id, attributes);
    if (message.key.empty()) {
      this->database.Clear();
      this->database.SetArchetypeData(cards);
      setInitialized();
    } else {
      this->database.AddArchetypeData(cards);
    }
    this->database.SetChecksums({{message.key, message.checksum}});
    markDirty();
  });
}

void DroskArchetypesSource::ask() {
  const auto request = std::make_shared<outgoing::GetProtobufAllArchetypesList>();
  request->checksum = database.GetChecksums()[""];
  hub.Write(request);
}

void DroskArchetypesSource::RequestLists(const std::vector<std::string>& keys) {
  OrderedMap<std::string, std::string> known = database.GetChecksums(), wanted;
  for (const std::string& key : keys) wanted[key] = known[key];
  if (wanted.size() == 1) {
    const auto request = std::make_shared<outgoing::GetProtobufArchetypesList>();
    request->key = wanted.begin()->first;
    request->checksum = wanted.begin()->second;
    hub.Write(request);
  } else if (!wanted.empty()) {
    const auto request = std::make_shared<outgoing::GetProtobufArchetypesLists>();
    request->keyedChecksums = std::move(wanted);
    hub.Write(request);
  }
}

DESCRIBE_RECORD(SerializableArchetypeComponent, void, MEMBER(archetypeID, "archetypeID"),
                MEMBER(attributes, "attributes"))
DESCRIBE(ArchetypeListFound, NetworkMessageEvent, MEMBER(key, "key"), MEMBER(checksum, "checksum"),
         MEMBER(archetypes, "archetypes"))
DESCRIBE(AllArchetypesChecksumMatch, NetworkMessageEvent)
namespace outgoing {
DESCRIBE(GetProtobufAllArchetypesList, NetworkMessageEvent, MEMBER(checksum, "checksum"))
DESCRIBE(GetProtobufArchetypesList, NetworkMessageEvent, MEMBER(key, "key"), MEMBER(checksum, "checksum"))
DESCRIBE(GetProtobufArchetypesLists, NetworkMessageEvent, MEMBER(keyedChecksums, "keyedChecksums"))
}  // namespace outgoing

}  // namespace framework::online
