/*
 * Sends the user's taps on places of the board to the other players, and shows theirs as ripples.
 * An own tap goes from the board's click event straight to the host as a message. A tap by
 * somebody else arrives as a played effect, is stored in the model, and reaches the screen when
 * the changed model makes the view update.
 */
#include "client/match/online/interactions.h"

#include <memory>
#include <utility>

#include "client/match/board/board_pointer.h"
#include "client/match/input/pointer_effects.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/online/online_host.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/match_messages.h"
#include "client/online/session/session_provider.h"
#include "client/ui/views/entity_view.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

constexpr char tap[] = "Tap";

// Makes the board report clicks on clearings and forests, which are then sent to the other players. Clicks on anything
// else aren't sent. For example, a click on a card could reveal what the player has in their hand.
void hearOfPlaces() {
  const KavonEntities* entities = TryMatchEntities();
  // Before the match has entities there is nothing to enable; the listener on OnStateInitialize
  // calls this again later.
  if (!entities) return;
  std::vector<EntityID> places;
  for (const EntityComponent* place : entities->Board()->Children()) places.push_back(place->ID());
  Finder::FindOrThrow<QuibClickAndDrag>().EnableClick(places);
}

void tellOfTap(EntityID id) {
  auto* host = Finder::TryFind<VarneOnlineMatch>();
  if (!host) return;
  const auto message = std::make_shared<InteractedWithAThing>();
  message->gameID = KavonMatchHub::Get().Game();
  message->entity = id;
  message->flavor = tap;
  host->Write(message);
}

}  // namespace

void OpponentInteractionModel::Set(EntityID entity, std::string flavor) {
  if (entity == lastInteracted && flavor == lastFlavor) return;
  lastInteracted = entity;
  lastFlavor = std::move(flavor);
  markDirty();
}

void OpponentInteractions::start() {
  const auto model = std::make_shared<OpponentInteractionModel>();
  SetModel(model);
  hearOfPlaces();
  // The places are enabled both now and at each initialization of the state, since the board's
  // children are read afresh each time. The subscriptions are held by this view.
  listening = {ViewManager::Get().OnStateInitialize.Listen(hearOfPlaces),
               Finder::FindOrThrow<QuibClickAndDrag>().OnClicked.Listen(tellOfTap),
               SessionProvider::Find().AddListener<EffectPlayed>([model](const EffectPlayed& news) {
                 if (const auto* touch = dynamic_cast<const InteractedWithAThingEffect*>(news.effectMessage.get()))
                   model->Set(touch->entityID, touch->flavor);
               })};
}

void OpponentInteractions::dirtyUpdate() {
  // Other flavors than a tap show nothing, and neither does a place that has no view, or whose
  // object has no ripple animator.
  const EntityView* place = Model()->LastFlavor() == tap ? ViewManager::Get().Find(Model()->LastInteracted()) : nullptr;
  if (const auto* ripple = place ? place->Object().Find<ClickFXAnimator>() : nullptr) ripple->HandleClickEvent(false);
}

DESCRIBE_RECORD(OpponentInteractions, void)

}  // namespace client::match
