/*
 * Keeps the stored cards in step with the server's lists. question() sends the checksum of the
 * main list, and the answer is either a match, which leaves the database alone, or a list that is
 * written to it. A main list replaces all cards, so the special lists known until then are
 * requested again, while a special list only adds cards. listenTo() has to run before the other
 * methods, because it sets the server and opens the database that they use.
 */
#include "framework/online/cards/archetypes_source.h"

#include <cstddef>

#include "client/core/scene/or_throw.h"
#include "client/online/session/session_provider.h"
#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace framework::online {
namespace {

// Too many cards would slow down the screen that lists them, even after a restart, because the cards are stored.
constexpr std::size_t mostCards = 2000;

}  // namespace

void DroskArchetypesSource::listenTo(SessionProvider& hub) {
  server = &hub;
  database = std::make_unique<ArchetypeDB>(Device::Main().persistentFolder / "Cards.db",
                                           OrThrow(Object().Find<IArchetypeFactory>()));
  listening = {hub.AddListener<AllArchetypesChecksumMatch>([this] { arrived(); }),
               hub.AddListener<ArchetypeListFound>([this](const ArchetypeListFound& message) {
                 // A main list starts from nothing, but a special list shares the limit with the
                 // cards that are already stored. With 1990 cards stored, only the first 10 of a
                 // special list are kept.
                 const std::size_t others = message.key.empty() ? 0 : database->GetAllArchetypeIDs().size();
                 ArchetypeRecords cards;
                 for (const auto& [id, attributes] : message.archetypes)
                   if (others + cards.size() < mostCards) cards.emplace_back(id, attributes);
                 if (message.key.empty()) {
                   // The keys have to be collected before Clear(), which deletes them along with
                   // their checksums.
                   std::vector<std::string> specialLists;
                   for (const auto& [key, checksum] : database->GetChecksums())
                     if (!key.empty()) specialLists.push_back(key);
                   // With the old checksums gone, RequestLists() below sends empty ones, so the
                   // server can't take the deleted cards for up to date.
                   database->Clear();
                   database->SetArchetypeData(cards);
                   arrived();
                   // SetArchetypeData() has also deleted the cards of the special lists.
                   RequestLists(specialLists);
                 } else {
                   database->AddArchetypeData(cards);
                 }
                 // Has to come after Clear(), which would delete the new checksum too.
                 database->SetChecksums({{message.key, message.checksum}});
               })};
}

ObjectPtr DroskArchetypesSource::question() {
  const auto request = std::make_shared<outgoing::GetProtobufAllArchetypesList>();
  request->checksum = database->GetChecksums()[""];
  return request;
}

void DroskArchetypesSource::RequestLists(const std::vector<std::string>& keys) {
  if (!server->Initialized()) return;
  // `wanted` merges repeated keys, so "a" given twice still leads to the request for a single
  // list. A key without a stored checksum gets an empty one.
  OrderedMap<std::string, std::string> known = database->GetChecksums(), wanted;
  for (const std::string& key : keys) wanted[key] = known[key];
  if (wanted.size() == 1) {
    const auto request = std::make_shared<outgoing::GetProtobufArchetypesList>();
    request->key = wanted.begin()->first;
    request->checksum = wanted.begin()->second;
    server->Write(request);
  } else if (!wanted.empty()) {
    const auto request = std::make_shared<outgoing::GetProtobufArchetypesLists>();
    request->keyedChecksums = std::move(wanted);
    server->Write(request);
  }
}

DESCRIBE_RECORD(SerializableArchetypeComponent, void, MEMBER(archetypeID, "archetypeID"),
                MEMBER(attributes, "attributes"))
DESCRIBE(ArchetypeListFound, NetworkMessageEvent, MEMBER(key, "key"), MEMBER(checksum, "checksum"),
         MEMBER(archetypes, "archetypes"))
DESCRIBE(AllArchetypesChecksumMatch, NetworkMessageEvent)
DESCRIBE_RECORD(DroskArchetypesSource, void)
namespace outgoing {
DESCRIBE(GetProtobufAllArchetypesList, NetworkMessageEvent, MEMBER(checksum, "checksum"))
DESCRIBE(GetProtobufArchetypesList, NetworkMessageEvent, MEMBER(key, "key"), MEMBER(checksum, "checksum"))
DESCRIBE(GetProtobufArchetypesLists, NetworkMessageEvent, MEMBER(keyedChecksums, "keyedChecksums"))
}  // namespace outgoing

}  // namespace framework::online
