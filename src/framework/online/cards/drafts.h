#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/map_provider.h"
#include "client/core/data/versioned_property.h"
#include "foundation/attributes/reward_definition.h"
#include "foundation/messages/message.h"
#include "framework/online/cards/card_ids.h"
#include "framework/online/service/drosk_source.h"

// A draft: players pick cards in turn, which become their decks.

namespace framework::online {

// The stage that a draft has reached.
struct DraftSubState {
  // While cards are picked, the name of the list that they come from.
  std::string archetypeList;

  RECORD(DraftSubState);
};

struct SerializableDraftCollectionInfo {
  // The cards that the user has picked, each with a flag that the client doesn't use.
  std::vector<std::pair<ArchetypeID, bool>> previousPicks;

  RECORD(SerializableDraftCollectionInfo);
};
struct DraftUserState : Object {
  DraftSubState currentSubState;
  SerializableDraftCollectionInfo collection;

  DESCRIBED(DraftUserState);
};
using DraftUserStatePtr = std::shared_ptr<DraftUserState>;

struct DraftResult : Object {
  DESCRIBED(DraftResult);
};

struct ActiveDrafts final : NetworkMessageEvent {
  OrderedMap<DraftEntryID, DraftUserStatePtr> states;

  DESCRIBED(ActiveDrafts);
};
struct DraftStateUpdated final : NetworkMessageEvent {
  DraftEntryID instanceID;
  DraftUserStatePtr state;

  DESCRIBED(DraftStateUpdated);
};
struct DraftEnded final : NetworkMessageEvent {
  DraftEntryID instanceID;
  std::shared_ptr<DraftResult> result;
  std::vector<std::shared_ptr<RewardDefinition>> chestRewards, rewards;

  DESCRIBED(DraftEnded);
};

namespace outgoing {
struct GetActiveDrafts final : NetworkMessageEvent {
  DESCRIBED(GetActiveDrafts);
};
}  // namespace outgoing

// A draft that the user takes part in.
class DraftVersionModel final : public VersionedModel {
 public:
  void UpdateState(const DraftUserStatePtr& state);

  VersionedProperty<DraftUserStatePtr> State{[this] { markDirty(); }};
  // The cards picked so far, in their order.
  VersionedProperty<std::vector<ArchetypeID>> PreviousPicks{[this] { markDirty(); }};
};
using DraftPtr = std::shared_ptr<DraftVersionModel>;

// The drafts that the user takes part in.
class DraftProvider final : public MapProvider<DraftEntryID, DraftPtr> {
 public:
  void UpdateState(const DraftEntryID& id, const DraftUserStatePtr& state);
  void Remove(const DraftEntryID& id) { writableAll.Remove(id); }
  void Clear();

  RECORD(DraftProvider);
};

// Fills the DraftProvider on the same object with the user's drafts.
class DroskDraftSource final : public DroskSource {
 public:
  RECORD(DroskDraftSource);

 private:
  ObjectPtr question() override { return std::make_shared<outgoing::GetActiveDrafts>(); }
  void listenTo(SessionProvider& hub) override;
  void forget() override;
};

}  // namespace framework::online
