/*
 * Mirrors the user's drafts from the server in the DraftProvider on the same object. A full list
 * goes in through Initialize(), and later messages update or remove single drafts. An update
 * reuses the existing DraftVersionModel, so views can hold on to it.
 */
#include "framework/online/cards/drafts.h"

#include "client/core/scene/or_throw.h"
#include "client/online/session/session_provider.h"
#include "foundation/json/json.h"
#include "platform/scene/scene_json.h"

namespace framework::online {

void DraftVersionModel::UpdateState(const DraftUserStatePtr& state) {
  std::vector<ArchetypeID> picks;
  // A null state gives an empty list, which clears the earlier picks. Flags are dropped whatever
  // their value: (A, true), (B, false) becomes A, B.
  if (state)
    for (const auto& [card, flag] : state->collection.previousPicks) picks.push_back(card);
  State.SetValue(state);
  PreviousPicks.SetValue(std::move(picks));
}

void DraftProvider::UpdateState(const DraftEntryID& id, const DraftUserStatePtr& state) {
  if (!HasRoomFor(writableAll, id, MostShown)) return;
  // An update for an unknown ID adds the draft, so one that starts after the full list appears
  // with its first state.
  if (!writableAll.contains(id)) writableAll.Add(id, std::make_shared<DraftVersionModel>());
  writableAll.at(id)->UpdateState(state);
  // The line above changes a model and not the map, so the provider has to be marked separately.
  markDirty();
}

void DraftProvider::Clear() {
  writableAll.Clear();
  // Lets readers tell drafts that aren't known yet from an empty list of drafts.
  setInitialized(false);
}

void DroskDraftSource::listenTo(SessionProvider& hub) {
  DraftProvider& drafts = OrThrow(Object().Find<DraftProvider>());
  listening = {
      hub.AddListener<ActiveDrafts>([this, &drafts](const ActiveDrafts& message) {
        // Filled separately and handed over as a whole, so views don't see half a list. The room
        // check therefore counts only drafts from this message.
        OrderedMap<DraftEntryID, DraftPtr> all;
        for (const auto& [id, state] : message.states)
          if (HasRoomFor(all, id, MostShown)) (all[id] = std::make_shared<DraftVersionModel>())->UpdateState(state);
        drafts.Initialize(std::move(all));
        arrived();
      }),
      hub.AddListener<DraftStateUpdated>(
          [&drafts](const DraftStateUpdated& message) { drafts.UpdateState(message.instanceID, message.state); }),
      hub.AddListener<DraftEnded>([&drafts](const DraftEnded& message) { drafts.Remove(message.instanceID); })};
}

// The source keeps no drafts of its own, so forgetting them means emptying the provider.
void DroskDraftSource::forget() { Object().Find<DraftProvider>()->Clear(); }

DESCRIBE_RECORD(DraftSubState, void, MEMBER(archetypeList, "archetypeList"))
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
DESCRIBE_RECORD(DroskDraftSource, void)

}  // namespace framework::online
