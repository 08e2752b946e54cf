/*
 * Implements the data components whose results take more than reading one attribute: looks taken
 * from a table, localized texts, sums over a track and lists gathered from child entities. Results
 * are worked out anew on each call, from the attributes and children as they are at that moment.
 * FactionData and VictoryPointsData can also carry a value that belongs to no entity.
 */
#include "client/match/data/piece_data.h"

#include <algorithm>
#include <iterator>

#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"

namespace client::match {
namespace {

struct RelationshipLook {
  const char* image = "";
  const char* text = "";
};

// The status is an index into the table: 1 gives "Indifferent" and "1", and 4 gives "Allied"
// without a text. A missing status, or one outside 0 to 4, gives two empty texts.
RelationshipLook lookOfRelationship(std::optional<int> status) {
  static constexpr RelationshipLook looks[] = {
      {"Hostile", ""}, {"Indifferent", "1"}, {"One", "2"}, {"Two", "3"}, {"Allied", ""}};
  return status && *status >= 0 && *status < std::ssize(looks) ? looks[*status] : RelationshipLook{};
}

AbilityID abilityOf(const EntityComponent* entity) {
  return entity->GetAttributeValue(CoreAttributes::AbilityIDAttribute);
}

}  // namespace

// Creates a new attribute and passes it to the private constructor, which keeps it alive through
// the base class and remembers it in `own` as the one that SetFaction() may write.
FactionData::FactionData(std::optional<Factions> faction)
    : FactionData(std::shared_ptr(KavonAttributes::Faction.Factory(faction))) {}

void FactionData::SetFaction(std::optional<Factions> faction) {
  if (own) own->SetValue(faction);
}

bool StatusData::Is(Statuses status) const { return std::ranges::count(StatusList(), status) > 0; }

std::string DecreeListData::DisplayText() const {
  const std::vector<DecreeTypes>& decrees = DecreeList();
  if (decrees.size() != 2) return {};
  // The key ends in the name of the enum value, so renaming a value also changes which text is
  // looked up.
  const auto word = [](DecreeTypes decree) { return L::LT("vorn.skerra.action." + EnumUtil::ToString(decree)); };
  return L::LT("vorn.skerra.actions", {word(decrees[0]), word(decrees[1])});
}

// The base class needs some attribute to refer to. Its value isn't read, because `fixed` is set
// from the start.
VictoryPointsData::VictoryPointsData(int points)
    : AttributeData(KavonAttributes::VictoryPoints.Unset()), fixed(points) {}

std::string RelationshipData::ImageName() const { return lookOfRelationship(value()).image; }

std::string RelationshipData::DisplayText() const { return lookOfRelationship(value()).text; }

CraftingData::CraftingData(const EntityComponent& card)
    : cost(follow(card.GetAttribute(KavonAttributes::CraftCost))),
      items(follow(card.GetAttribute(KavonAttributes::ItemList))) {}

TrackInfoData::TrackInfoData(const EntityComponent& pile)
    : pieces(follow(pile.Children())), track(follow(pile.GetAttribute(KavonAttributes::TrackInfo))) {}

TrackPositionInfo TrackInfoData::GetTrackInfoForSlot(int slot) const {
  // MaxCount() is -1 if the pile isn't a track, so this check also keeps the line below from
  // reading a track that doesn't exist.
  if (slot < 0 || slot >= MaxCount()) return {-1, -1, -1};
  return (*track.Value())[slot];
}

int TrackInfoData::TotalDrawRate() const {
  int rate = 1;
  // Pieces cover the last slots, so the uncovered ones come first. With five slots and three
  // pieces, slots 0 and 1 count; if they add 0 and 1, the result is 2. If the pile isn't a track,
  // the limit is negative and the rate stays 1.
  for (int slot = 0; slot < MaxCount() - CurrentCount(); ++slot) rate += GetTrackInfoForSlot(slot).drawRate;
  return rate;
}

EntityComponent* NamedPilesData::Find(std::string_view name) const {
  EntityComponent* const* pile = piles.Find(name);
  return pile ? *pile : nullptr;
}

void NamedPilesData::RegisterPile(EntityComponent& pile) {
  // A pile with the same name as an earlier one takes its place.
  piles[pile.EntityName()] = &pile;
  markDirty();
}

std::vector<EntityComponent*> AbilityData::Abilities() const {
  std::vector<EntityComponent*> abilities;
  for (EntityComponent* child : container.Children()) {
    // Children of the container that have no ability ID are left out.
    if (abilityOf(child)) abilities.push_back(child);
  }
  return abilities;
}

std::vector<AbilityID> AbilityData::AbilityIDs() const {
  std::vector<AbilityID> ids;
  // This and EntityIDs() both go through Abilities(), so equal positions mean the same ability as
  // long as the container doesn't change between the calls.
  std::ranges::transform(Abilities(), std::back_inserter(ids), abilityOf);
  return ids;
}

std::vector<EntityID> AbilityData::EntityIDs() const {
  std::vector<EntityID> ids;
  std::ranges::transform(Abilities(), std::back_inserter(ids), &EntityComponent::ID);
  return ids;
}

}  // namespace client::match
