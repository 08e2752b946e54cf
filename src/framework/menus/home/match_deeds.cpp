/*
 * Translates the messages of a match into the events that challenges count. MatchDeeds listens to
 * the timeline on its own object and compares each message with the timeline's current state,
 * which still has to be the one before the message. Moves go through tellOfMove(), while a change
 * of turn and the results are handled in hear(). What counts is whether a player is one of the
 * local persons, of whom there can be several.
 */
#include "framework/menus/home/match_deeds.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "client/match/data/piece_data.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/shell/achievements/offline_challenges.h"
#include "framework/match/model/match_timeline.h"
#include "framework/menus/home/challenge_events.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

bool isOwn(const AccountID& player) { return std::ranges::count(KavonMatchHub::Get().LocalPersons(), player) > 0; }

// Accepts null, so that the results of above() and GetPlayerByFaction() can be passed on
// unchecked.
bool isOwn(const EntityComponent* player) { return player && isOwn(player->OwningPlayerID()); }

// Looks the piece up in the match as it is shown. This may lag behind the messages, but a piece never changes its
// owner.
bool isOwnPiece(const EntityID& id) {
  const KavonEntities& entities = MatchEntities();
  const EntityComponent* piece = entities.Find(id);
  const auto* faction = piece ? piece->TryGetOne<FactionData>() : nullptr;
  return faction && faction->Faction() && isOwn(entities.GetPlayerByFaction(*faction->Faction()));
}

// Starts with the entity itself, then climbs through its parents. Returns null if none is of this
// kind.
const EntityComponent* above(const EntityComponent* entity, KavonEntityFlags kind) {
  while (entity && Classify(*entity) != kind) entity = entity->Parent();
  return entity;
}

bool isOwnPile(const EntityComponent& pile, std::string_view name) {
  return pile.EntityName() == name && isOwn(above(&pile, KavonEntityFlags::Player));
}

void tellOfMove(const Entities& tree, const EntityMoved& move) {
  OfflineChallenges& tracker = OfflineChallenges::Get();
  const EntityComponent* piece = tree.Find(move.entityID);
  const EntityComponent* to = tree.Find(move.destinationID);
  // The piece's parent is taken as the origin, which is right only while the tree doesn't contain
  // the move yet.
  const EntityComponent* from = piece ? piece->Parent() : nullptr;
  if (!from || !to) return;

  if (isOwnPile(*to, EntityNames::Hand) && from->EntityName() == EntityNames::Deck) {
    // The size is that of the hand before the draw: a player who holds 4 cards and draws a fifth
    // reports 4.
    tracker.FireEvent(RedrawStarted{static_cast<int>(to->Children().size())});
  } else if (isOwnPile(*from, EntityNames::Hand) && to->EntityName() == EntityNames::Discard) {
    tracker.FireEvent(YouExchangedPetal{});
  } else if (Classify(*piece) == KavonEntityFlags::Warrior && isOwnPiece(move.entityID)) {
    const EntityComponent *before = above(from, KavonEntityFlags::BoardNode),
                          *after = above(to, KavonEntityFlags::BoardNode);
    // Ignores warriors that leave the board and moves within one clearing. A warrior from outside
    // the board has no `before` and passes, with `fromFlower` false.
    if (!after || before == after) return;
    const auto& flowers = after->Parent()->Children();
    // The index is the position among the children of the clearing's parent, so the third child
    // gives 2.
    const auto place = std::ranges::find(flowers, after) - flowers.begin();
    tracker.FireEvent(YourGuardianMoved{.fromFlower = before != nullptr, .toFlower = static_cast<int>(place)});
  }
}

// Counts the clearings ruled by a local person in which no local person has a building. With four
// ruled clearings, one of them with such a building, the result is 3. Only direct children of a
// clearing are examined.
int openLand() {
  const KavonEntities& entities = MatchEntities();
  return static_cast<int>(std::ranges::count_if(entities.Clearings(), [&](const EntityComponent* clearing) {
    const auto ruler = clearing->GetAttributeValue(KavonAttributes::RulingFaction);
    const EntityComponent* player = ruler ? entities.GetPlayerByFaction(*ruler) : nullptr;
    const auto isOwnBuilding = [&](const EntityComponent* piece) {
      return Is(*piece, KavonEntityFlags::Building) && isOwnPiece(piece->ID());
    };
    return isOwn(player) && std::ranges::none_of(clearing->Children(), isOwnBuilding);
  }));
}

}  // namespace

void MatchDeeds::onStart() {
  // Throws if the object has no MatchTimeline. hear() relies on this and uses the timeline without
  // a check.
  listening =
      OrThrow(Object().Find<MatchTimeline>()).OnMessage.Listen([this](const IGameMessage& message) { hear(message); });
}

void MatchDeeds::hear(const IGameMessage& message) const {
  OfflineChallenges& tracker = OfflineChallenges::Get();
  const TrueTimelineMatchData& before = *Object().Find<MatchTimeline>()->Now();
  if (const auto* move = dynamic_cast<const EntityMoved*>(&message)) {
    tellOfMove(before.Tree(), *move);
  } else if (const auto* change = dynamic_cast<const AttributeModified*>(&message)) {
    // The message announces the next player, so the active player in the earlier state is the one
    // whose turn ends.
    if (change->attribute && change->attribute->Name() == KavonAttributes::CurrentTurnPlayer.Key())
      tracker.FireEvent(TurnEnded{before.ActivePlayer, isOwn(before.ActivePlayer)});
  } else if (const auto* results = dynamic_cast<const GameResults*>(&message)) {
    tracker.FireEvent(YouControlledIncompleteFlowersAtEndOfGame{openLand()});
    for (const GameResultsEntry& entry : results->results)
      if (isOwn(entry.accountID)) tracker.FireEvent(GameFinished{entry.didWin, entry.score});
  }
}

DESCRIBE_RECORD(MatchDeeds, void)

}  // namespace framework::menus
