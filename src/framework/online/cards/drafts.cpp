#include "framework/online/cards/drafts.h"

#include "foundation/json/json.h"
#include "platform/scene/scene_json.h"

namespace framework::online {

void DraftVersionModel::UpdateState(const DraftUserStatePtr& state) {
  std::vector<ArchetypeID> picks;
  if (state)
    for (const auto& [card, flag] : state->collection.previousPicks) picks.push_back(card);
  State.SetValue(state);
  PreviousPicks.SetValue(std::move(picks));
}

class DraftProvider::DroskDraftSource final : public DroskSource {
 public:
  DroskDraftSource(SessionProvider& hub, DraftProvider& drafts) : DroskSource(hub), drafts(drafts) {
    awaitAll<ActiveDrafts>([&drafts](const ActiveDrafts& message) {
      OrderedMap<DraftEntryID, DraftPtr> all;
      for (const auto& [id, state] : message.states)
        (all[id] = std::make_shared<DraftVersionModel>())->UpdateState(state);
      drafts.Initialize(std::move(all));
    });
    listen<DraftStateUpdated>(
        [&drafts](const DraftStateUpdated& message) { drafts.updateState(message.instanceID, message.state); });
    listen<DraftEnded>([&drafts](const DraftEnded& message) { drafts.writableAll.Remove(message.instanceID); });
  }

 private:
  void ask() override { hub.Write(std::make_shared<outgoing::GetActiveDrafts>()); }
  void forget() override {
    drafts.writableAll.Clear();
    drafts.setInitialized(false);
  }

  DraftProvider& drafts;
};

void DraftProvider::SetSource(SessionProvider& hub) { source = std::make_shared<DroskDraftSource>(hub, *this); }

void DraftProvider::Request() {
  if (source) source->Request();
}

void DraftProvider::updateState(const DraftEntryID& id, const DraftUserStatePtr& state) {
  if (!writableAll.contains(id)) writableAll.Add(id, std::make_shared<DraftVersionModel>());
  writableAll.at(id)->UpdateState(state);
  markDirty();
}

DESCRIBE_AS(ClassKind::Hinted, DraftSubState, void)
DESCRIBE(PickingCards, DraftSubState, MEMBER(archetypeList, "archetypeList"))
DESCRIBE_RECORD(SerializableDraftCollectionInfo, void, MEMBER(previousPicks, "previousPicks"))
DESCRIBE_AS(ClassKind::Hinted, DraftUserState, void, MEMBER(currentSubState, "currentSubState"),
            MEMBER(collection, "collection"))
DESCRIBE_AS(ClassKind::Hinted, DraftResult, void)
DESCRIBE(ActiveDrafts, NetworkMessageEvent, MEMBER(states, "states"))
DESCRIBE(DraftStateUpdated, NetworkMessageEvent, MEMBER(instanceID, "instanceID"), MEMBER(state, "state"))
DESCRIBE(DraftEnded, NetworkMessageEvent, MEMBER(instanceID, "instanceID"), MEMBER(result, "result"),
         MEMBER(chestRewards, "chestRewards"), MEMBER(rewards, "rewards"))
namespace outgoing {
DESCRIBE(GetActiveDrafts, NetworkMessageEvent)
}
DESCRIBE_RECORD(DraftProvider, void)

}  // namespace framework::online
