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

// A list of cards that differs from what the client has. The one without a key is that of all cards.
struct ArchetypeListFound final : NetworkMessageEvent {
  std::string key;
  std::string checksum;
  std::vector<SerializableArchetypeComponent> archetypes;

  DESCRIBED(ArchetypeListFound);
};
// The client has all cards as they are.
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

// All cards as the server has them. It needs a factory on its object.
class DroskArchetypesSource final : public DroskSource {
 public:
  std::uint64_t Version() const override { return DroskSource::Version() + database->Version(); }
  // Also what was there before the answer.
  ArchetypeDB& Database() { return *database; }

  // Brings some of the special lists up to date, such as that of a draft.
  void RequestLists(const std::vector<std::string>& keys);

  RECORD(DroskArchetypesSource);

 private:
  ObjectPtr question() override;
  void listenTo(SessionProvider& hub) override;

  Ref<SessionProvider> server;
  std::unique_ptr<ArchetypeDB> database;
};

}  // namespace framework::online
