/*
 * Keeps track of the entities of a match and finds players and piles among them. An entity first
 * passes through createEntity(), which adds the components that introduce() relies on. Then
 * introduce() classifies it, adds the data of its kind and files the board, nodes and players for
 * the lookups. Temporary entities get the same data but aren't filed. Other code reaches the
 * instance through MatchEntities() or TryMatchEntities().
 */
#include "client/match/model/kavon_entities.h"

#include <algorithm>
#include <utility>

#include "client/core/data/value_data.h"
#include "client/match/data/piece_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/model/entity_data.h"
#include "client/match/model/entity_kinds.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "game/attributes.h"

namespace client::match {
namespace {

// Accepts a null owner, so that callers can pass on the result of a player lookup unchecked.
EntityComponent* pileOf(const EntityComponent* owner, std::string_view pile) {
  const NamedPilesData* piles = owner ? owner->TryGetOne<NamedPilesData>() : nullptr;
  return piles ? piles->Find(pile) : nullptr;
}

// A player without the attribute counts as a person.
bool isPerson(const EntityComponent* player) { return !player->GetAttributeValue(TCAttributes::IsAIPlayer, false); }

}  // namespace

KavonEntities::KavonEntities(const SerializedEntity& playmat, AccountID localAccount) {
  // Must come first, because choosing the local player needs the playmat's ActivePlayerData and
  // the list of players.
  initialize(playmat);
  SetActiveLocalPlayer(localAccount ? localAccount : firstToHoldTheDevice());
}

// Prefers the player whose turn it is, if that is a person, then the first person in the order of
// seats. If all players are automated, the account is empty, and GetActiveLocalPlayer() falls back
// to the player with index 0.
AccountID KavonEntities::firstToHoldTheDevice() const {
  const EntityComponent* onTurn = Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayer();
  if (onTurn && isPerson(onTurn)) return onTurn->OwningPlayerID();
  const auto person = std::ranges::find_if(allPlayers, isPerson);
  return person == allPlayers.end() ? AccountID() : (*person)->OwningPlayerID();
}

void KavonEntities::createEntity(EntityComponent& entity, EntityComponent*) {
  entity.Composition()->Add<NameData>(entity.GetAttribute(CoreAttributes::Name));
  entity.Composition()->Add<KavonEntityData>();
}

void KavonEntities::introduce(EntityComponent& entity) {
  const KavonEntityFlags kind = Classify(entity);
  // If the entity was introduced before, as the same kind, it keeps its components. These show its new attributes.
  if (std::exchange(entity.GetOne<KavonEntityData>().EntityTypes, kind) == kind) return;
  // Comes before seat(), so that handlers of PlayerCreated find the player's components in place.
  AddDataComponents(entity, kind, *this);
  // Without this, a temporary copy of a player would take a seat and turn up in the lookups as a
  // second player.
  if (isTemporary(entity)) return;

  if (kind == KavonEntityFlags::Playmat) camera = &CreateTemporaryEntity("KavonCamera");
  if (kind == KavonEntityFlags::Board) board = &entity;
  if (kind == KavonEntityFlags::SelectionFilters) selectionFilters = &entity;
  if (kind == KavonEntityFlags::Player) seat(entity);
  // Any node that isn't marked as a clearing is filed as a forest.
  if (kind == KavonEntityFlags::BoardNode) {
    (entity.GetAttributeValue(KavonAttributes::NodeType) == NodeTypes::Clearing ? clearings : forests)
        .push_back(&entity);
  }
}

void KavonEntities::seat(EntityComponent& player) {
  // A player without an index goes behind the highest one so far: with seats 0, 1 and 3 taken, it
  // gets 4. The first player gets 0.
  const int index = player.GetAttributeValue(KavonAttributes::Index, seats.empty() ? 0 : seats.rbegin()->first + 1);
  const auto place = seats.emplace(index, &player);
  // Keeps allPlayers in the same order as `seats`, whatever order the players arrive in. If 0 and
  // 2 are seated and 1 arrives, its distance is 1, so it is inserted between them.
  allPlayers.insert(allPlayers.begin() + std::distance(seats.begin(), place), &player);
  // Raised last, so that handlers can already look up the new player.
  PlayerCreated.Raise(index, player);
}

// The index is the key of the seat, not a position in allPlayers. The two differ when there are
// gaps.
EntityComponent* KavonEntities::GetPlayerByIndex(int playerIndex) const {
  const auto found = seats.find(playerIndex);
  return found == seats.end() ? nullptr : found->second;
}

EntityComponent* KavonEntities::GetPlayerByFaction(Factions faction) const {
  for (EntityComponent* player : allPlayers) {
    if (player->GetAttributeValue(KavonAttributes::Faction) == faction) return player;
  }
  return nullptr;
}

EntityComponent* KavonEntities::GetPlayerByAccount(AccountID account) const {
  const auto found = std::ranges::find(allPlayers, account, &EntityComponent::OwningPlayerID);
  // Without the check of `account`, an empty account would match the first player that has no
  // account either.
  return account && found != allPlayers.end() ? *found : nullptr;
}

EntityComponent* KavonEntities::GetPlayerPile(int playerIndex, std::string_view pile) const {
  return pileOf(GetPlayerByIndex(playerIndex), pile);
}

EntityComponent* KavonEntities::GetPlayerPile(Factions faction, std::string_view pile) const {
  return pileOf(GetPlayerByFaction(faction), pile);
}

EntityComponent* KavonEntities::GetPlaymatPile(std::string_view pile) const {
  EntityComponent* found = pileOf(Playmat(), pile);
  // If both have a pile of this name, the playmat's is returned. `board` may still be null, which
  // pileOf() allows.
  return found ? found : pileOf(board, pile);
}

AccountID KavonEntities::GetActiveLocalPlayerID() const {
  return Playmat()->GetOne<ActivePlayerData>().ActiveLocalPlayerID();
}

EntityComponent* KavonEntities::GetActiveLocalPlayer() const {
  const AccountID account = GetActiveLocalPlayerID();
  return account ? GetPlayerByAccount(account) : GetPlayerByIndex(0);
}

void KavonEntities::SetActiveLocalPlayer(AccountID account) {
  Playmat()->GetOne<ActivePlayerData>().SetActiveLocalPlayerID(account);
}

EntityComponent& KavonEntities::CreateTemporaryEntity(std::string entityName, const ReadOnlyAttributes& attributes,
                                                      AccountID owner) {
  // The entity is added as a temporary one before it is introduced, because introduce() asks
  // whether it is temporary.
  return Introduce(AddTemporary(owner).ID(), std::move(entityName), attributes);
}

EntityComponent& KavonEntities::CreateTemporaryEntity(std::string entityName, const EntityComponent& other) {
  EntityComponent& copy = CreateTemporaryEntity(std::move(entityName), other.Attributes(), other.OwningPlayerID());
  // The copy has an ID of its own, so this records which entity it stands for. RealID() reads it.
  copy.Composition()->Add<IDComponent<ReferencedEntityID>>(ReferencedEntityID(other.ID().Value()));
  return copy;
}

// If entity 12 was copied as entity 90, this returns 12 for both. It follows a single reference,
// so for a copy of a copy it returns the ID of the first copy.
EntityID RealID(const EntityComponent& entity) {
  const auto* reference = entity.TryGetOne<IDComponent<ReferencedEntityID>>();
  return reference ? EntityID(reference->ID.Value()) : entity.ID();
}

DESCRIBE_RECORD(KavonEntitiesProvider, EntitiesProvider)

KavonEntities& MatchEntities() { return Finder::FindOrThrow<KavonEntitiesProvider>().KavonEntities(); }

// Returns nullptr without a provider, and also while the provider isn't initialized. Code that may
// run at such times, such as the magnifier's check for lessons, uses this instead of
// MatchEntities(), which throws if there is no provider.
KavonEntities* TryMatchEntities() {
  const auto* provider = Finder::TryFind<KavonEntitiesProvider>();
  return provider && provider->Initialized() ? &provider->KavonEntities() : nullptr;
}

}  // namespace client::match
