#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/messages/message.h"
#include "framework/online/cards/archetype_db.h"
#include "framework/online/service/drosk_source.h"

namespace framework::online {

struct SerializableArchetypeComponent {
  ArchetypeID archetypeID;
  SerializableAttributes attributes;

  RECORD(SerializableArchetypeComponent);
};

// The server sends this if a list of cards differs from the client's. The list with an empty key is the main one.
// Special lists, such as that of a draft, can have other cards.
struct ArchetypeListFound final : NetworkMessageEvent {
  std::string key;
  std::string checksum;
  std::vector<SerializableArchetypeComponent> archetypes;

  DESCRIBED(ArchetypeListFound);
};
// The client's main list of cards is up to date.
struct AllArchetypesChecksumMatch final : NetworkMessageEvent {
  DESCRIBED(AllArchetypesChecksumMatch);
};

namespace outgoing {
struct GetProtobufAllArchetypesList final : NetworkMessageEvent {
  std::string checksum;

  DESCRIBED(GetProtobufAllArchetypesList);
};
struct GetProtobufArchetypesList final : NetworkMessageEvent {
  std::string key, checksum;

  DESCRIBED(GetProtobufArchetypesList);
};
struct GetProtobufArchetypesLists final : NetworkMessageEvent {
  OrderedMap<std::string, std::string> keyedChecksums;

  DESCRIBED(GetProtobufArchetypesLists);
};
}  // namespace outgoing

// All cards of the game server. Needs an IArchetypeFactory on the same object.
class DroskArchetypesSource final : public DroskSource {
 public:
  std::uint64_t Version() const override { return DroskSource::Version() + database->Version(); }
  // Has the cards from earlier sessions until the server answers.
  ArchetypeDB& Database() { return *database; }

  // Updates special lists of cards, such as that of a draft.
  void RequestLists(const std::vector<std::string>& keys);

  RECORD(DroskArchetypesSource);

 private:
  ObjectPtr question() override;
  void listenTo(SessionProvider& hub) override;

  Ref<SessionProvider> server;
  std::unique_ptr<ArchetypeDB> database;
};

}  // namespace framework::online
