/*
 * Builds an entity tree from a serialized playmat or from another tree, and finds players by seat
 * and piles by name. createEntity() gives an entity its name data and lets the configurator add
 * more, while introduce() records the entity that stands for each seat. Until a seat's player is
 * introduced, lookups for that seat return nullptr.
 */
#include "framework/match/model/simple_entities.h"

#include <algorithm>
#include <utility>

#include "client/core/data/text_data.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/match_state.h"

namespace framework::match {
namespace {

// Finds a child by the name that users see, or by the one that the rules use.
EntityComponent* pileNamed(const EntityComponent* owner, std::string_view name) {
  // Lets GetPlayerPile() pass on the nullptr of an empty or invalid seat.
  if (!owner) return nullptr;
  const auto found = std::ranges::find_if(owner->Children(), [name](const EntityComponent* child) {
    return child->GetOne<NameLookup>().Name() == name || child->EntityName() == name;
  });
  return found == owner->Children().end() ? nullptr : *found;
}

}  // namespace

// The size of `players` comes from the member playerAccounts, since the parameter has been moved
// from by then. This needs playerAccounts to be declared before `players`.
SimpleEntities::SimpleEntities(std::vector<AccountID> accounts, const SerializedEntity& playmat,
                               Configurator configurator)
    : playerAccounts(std::move(accounts)), players(playerAccounts.size()), configurator(std::move(configurator)) {
  // Must come after the members are set, because createEntity() and introduce() use them.
  initialize(playmat);
}

SimpleEntities::SimpleEntities(std::vector<AccountID> accounts, const Entities& other, Configurator configurator)
    : playerAccounts(std::move(accounts)), players(playerAccounts.size()), configurator(std::move(configurator)) {
  initialize(*other.Playmat());
}

int SimpleEntities::GetPlayerIndexForAccountID(AccountID account) const {
  const auto seat = std::ranges::find(playerAccounts, account);
  return seat == playerAccounts.end() ? -1 : static_cast<int>(seat - playerAccounts.begin());
}

EntityComponent* SimpleEntities::GetPlayerByIndex(int playerIndex) const {
  // The first test rejects the -1 that GetPlayerIndexForAccountID() returns for an account without
  // a seat.
  return playerIndex >= 0 && std::cmp_less(playerIndex, players.size()) ? players[playerIndex] : nullptr;
}

EntityComponent* SimpleEntities::GetPlayerPile(int playerIndex, std::string_view pile) const {
  return pileNamed(GetPlayerByIndex(playerIndex), pile);
}

EntityComponent* SimpleEntities::GetPlaymatPile(std::string_view pile) const { return pileNamed(Playmat(), pile); }

void SimpleEntities::createEntity(EntityComponent& entity, EntityComponent* parent) {
  // Hands over the attribute itself and not its value, which a new entity doesn't have yet.
  entity.Composition()->Add<NameData>(entity.GetAttribute(CoreAttributes::Name));
  // The root is the playmat, and a child of the root with an owner is a player. Everything else is
  // a plain entity, such as a pile on the playmat without an owner or a pile below a player.
  if (!parent) {
    configurator->ConfigurePlaymat(entity);
  } else if (!parent->Parent() && entity.OwningPlayerID()) {
    // The index is -1 if the owner has no seat.
    configurator->ConfigurePlayer(entity, GetPlayerIndexForAccountID(entity.OwningPlayerID()));
  } else {
    configurator->ConfigureEntity(entity);
  }
}

void SimpleEntities::introduce(EntityComponent& entity) {
  const int seat = GetPlayerIndexForAccountID(entity.OwningPlayerID());
  // The test for a parent keeps the playmat itself out, and also avoids a match of nullptr with
  // nullptr.
  if (seat >= 0 && entity.Parent() && entity.Parent() == Playmat()) players[seat] = &entity;
}

}  // namespace framework::match
