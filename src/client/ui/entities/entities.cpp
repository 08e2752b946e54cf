/*
 * Keeps the nodes of a match in two places: `all` finds them by id, and `compositions` owns them.
 * A node first comes in through Add(), and Introduce() later fills in its name and attributes.
 * Both call hooks through which a game's tree attaches its own data. Remove() takes nodes out of
 * the index and cuts their links, but leaves their memory alone, so plain pointers to them stay
 * valid. Temporary entities instead pass through `dismissed`, from which they are destroyed later.
 * The initialize() functions copy a whole tree from the top down with the same Add() and
 * Introduce() calls.
 */
#include "client/ui/entities/entities.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/match_state.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::ui {
namespace {

// The shortest time, in unscaled seconds, that a removed temporary entity is kept.
constexpr double secondsOfFarewell = 10;

}  // namespace

// Removes the pointers between the nodes. A view may keep a single node alive for longer than the tree, and the node's
// pointers to its parent and children would then dangle.
Entities::~Entities() {
  // The nodes are all still alive here, because members are destroyed only after this body.
  // Dismissed nodes need no such step, as Remove() has already cut their links.
  for (const DataCompositionPtr& composition : compositions) composition->GetOne<EntityComponent>().RemoveAllChildren();
}

EntityComponent* Entities::Find(EntityID id) const {
  EntityComponent* const* found = all.Find(id);
  return found ? *found : nullptr;
}

EntityComponent& Entities::operator[](EntityID id) const {
  if (EntityComponent* entity = Find(id)) return *entity;
  throw std::out_of_range("No such entity: " + id.ToString());
}

EntityComponent& Entities::Add(EntityID id, AccountID owner, EntityID parentID, std::optional<int> positionInParent) {
  EntityComponent* parent = Find(parentID);
  // A known id creates no node and calls no hook. If the parent is empty or unknown, the entity
  // stays where it is.
  if (EntityComponent* known = Find(id)) {
    if (known->OwningPlayerID() != owner)
      LogError("Duplicate add of entity {} has mismatched owningPlayerID: {} {}", id.ToString(),
               known->OwningPlayerID().ToString(), owner.ToString());
    if (parent) parent->AddChild(*known, positionInParent);
    return *known;
  }
  // Checked before anything is created, so a failed call leaves the tree as it was. An empty
  // `parentID` passes, and gives a node without a parent.
  if (parentID && !parent) throw std::invalid_argument("Non-existent parent: " + parentID.ToString());

  // The order matters to the hooks. createEntity() runs while the id can't be found yet and the
  // node has no parent, which is why the parent is passed to it. add() runs last, when the node
  // can be found and is linked.
  compositions.push_back(std::make_shared<DataComposition>());
  EntityComponent& entity = compositions.back()->Add<EntityComponent>(id, owner);
  createEntity(entity, parent);
  all.Add(id, &entity);
  if (parent) parent->AddChild(entity, positionInParent);
  add(entity);
  return entity;
}

EntityComponent& Entities::AddTemporary(AccountID owner) {
  const EntityID id = EntityID::New();
  // Recorded before Add(), so that isTemporary() already returns true in the hooks that Add()
  // calls.
  temporary.insert(id);
  return Add(id, owner, {});
}

EntityComponent& Entities::Introduce(EntityID id, std::string entityName, const ReadOnlyAttributes& attributes) {
  EntityComponent* entity = Find(id);
  // The playmat must be set before any entity is introduced. initialize() therefore sets it
  // between its calls of Add() and Introduce().
  if (!entity || !playmat) {
    const auto text = attributes.GetAttributeValue(CoreAttributes::Name);
    const std::string name = text ? text->ToString() : "";
    throw std::invalid_argument(
        entity ? fmt::format("Introduction of {} before Playmat introduction! Name: {}", id.ToString(), name)
               : fmt::format("Entity {} introduced before it was added. Name: {}", id.ToString(), name));
  }
  entity->Introduce(std::move(entityName), attributes);
  introduce(*entity);
  return *entity;
}

void Entities::Remove(EntityID id) {
  EntityComponent* entity = Find(id);
  if (!entity) return;
  // forget() only cuts the links downwards, so the link to the parent must be cut here.
  if (EntityComponent* parent = entity->Parent()) parent->RemoveChild(*entity);
  forget(*entity);
  // Other entities stop here. Their compositions stay in `compositions` until the whole tree is
  // destroyed.
  if (temporary.erase(id) == 0) return;

  const double now = Clock::Main().UnscaledTime();
  // A use count of 1 means that only this list still holds the composition. Old entries are looked
  // at only when another temporary entity is removed. For example, at time 112 an entry from 100
  // can go, since 110 < 112, but one from 105 stays.
  std::erase_if(dismissed,
                [&](const auto& each) { return each.first + secondsOfFarewell < now && each.second.use_count() == 1; });
  dismissed.emplace_back(now, entity->Composition());
  // Erased only after `dismissed` holds the composition, so the entity always has an owner.
  std::erase(compositions, dismissed.back().second);
}

void Entities::forget(EntityComponent& entity) {
  // The recursion empties only the lists further down. The list in this loop is unchanged until
  // the loop has ended.
  for (EntityComponent* child : entity.Children()) forget(*child);
  entity.RemoveAllChildren();
  all.Remove(entity.ID());
}

void Entities::MapEntityID(EntityID oldID, EntityID newID) {
  EntityComponent* old = Find(oldID);
  if (!old || !old->Parent())
    throw std::invalid_argument(fmt::format("Cannot remap EntityID {} to {} as it {}!", oldID.ToString(),
                                            newID.ToString(), old ? "has no parent" : "does not exist"));
  // Without this, Add() would return the old node itself, and Remove() would then take it out of
  // the tree.
  if (oldID == newID) return;
  const auto& siblings = old->Parent()->Children();
  // The new node is inserted at the old one's index and pushes it back by one. With siblings A,
  // old, C, the place is 1, which gives A, new, old, C, and after Remove() A, new, C.
  const int place = static_cast<int>(std::ranges::find(siblings, old) - siblings.begin());
  EntityComponent& fresh = Add(newID, old->OwningPlayerID(), old->Parent()->ID(), place);
  if (old->Introduced()) Introduce(newID, old->EntityName(), old->Attributes());
  while (!old->Children().empty()) fresh.AddChild(*old->Children()[0]);
  // The loop above has moved the children away, the first one each time, which keeps their order.
  // Any child left here would be removed together with the old node.
  Remove(oldID);
}

void Entities::ModifyAttribute(EntityID id, const IAttribute& attribute) {
  EntityComponent* entity = Find(id);
  if (!entity)
    return LogWarning("Cannot modify attribute {} to value {} on entity {}", attribute.Name(),
                      attribute.ValueAsString(), id.ToString());
  // The node itself would ignore the change silently, so it is logged here.
  if (!entity->Introduced()) return LogWarning("Attribute modified before entity introduced: {}", attribute.Name());
  entity->ModifyAttribute(attribute);
}

void Entities::RemoveAttribute(EntityID id, const IAttributeDefinition& definition) {
  EntityComponent* entity = Find(id);
  if (!entity) return LogWarning("Cannot remove attribute {} on entity {}", definition.Key(), id.ToString());
  if (!entity->Introduced()) return LogWarning("Attribute removed before entity introduced: {}", definition.Key());
  entity->RemoveAttribute(definition);
}

void Entities::ResetAttributes(EntityID id) {
  EntityComponent* entity = Find(id);
  if (!entity)
    throw std::invalid_argument(
        fmt::format("Cannot reset attributes. Entity of id [{}] does not exist.", id.ToString()));
  entity->ResetAttributes();
}

void Entities::initialize(const SerializedEntity& entity) {
  EntityComponent& node = Add(entity.entityID, entity.owningPlayerID, entity.parentID);
  // Must come before Introduce(), which throws while there is no playmat.
  if (!playmat) playmat = &node;
  // A parent is added before its children, because Add() throws for an unknown parent. Below an
  // entity that isn't introduced nothing is added, and its children are only logged.
  if (entity.Introduced()) {
    Introduce(entity.entityID, entity.entityName, *entity.attributes);
    for (const SerializedEntity& child : entity.children) initialize(child);
  } else if (!entity.children.empty()) {
    std::vector<std::string> children;
    for (const SerializedEntity& child : entity.children) children.push_back(child.ToString());
    LogError("Unintroduced entity '{}' has children: {}!", entity.entityID.ToString(), fmt::join(children, ", "));
  }
}

void Entities::initialize(const EntityComponent& other) {
  const EntityID parent = other.Parent() ? other.Parent()->ID() : EntityID();
  // The top node of the copy may have a parent that isn't in this tree. It then gets no parent,
  // where Add() would otherwise throw.
  EntityComponent& node = Add(other.ID(), other.OwningPlayerID(), Find(parent) ? parent : EntityID());
  if (!playmat) playmat = &node;
  if (other.Introduced()) Introduce(other.ID(), other.EntityName(), other.Attributes());
  // Unlike in the other overload, the children are copied even if this node isn't introduced.
  for (const EntityComponent* child : other.Children()) initialize(*child);
}

EntitiesProvider& EntitiesProvider::Find() { return Finder::FindOrThrow<EntitiesProvider>(); }

void EntitiesProvider::Initialize(std::shared_ptr<ui::Entities> tree) {
  if (!tree) throw std::invalid_argument("Entities can't be null.");
  entities = std::move(tree);
  setInitialized(true);
}

void EntitiesProvider::Clear() {
  // Gives up only this reference. If others share the tree, it lives on.
  entities = nullptr;
  setInitialized(false);
}

Entities& EntitiesProvider::Entities() const {
  if (!entities) throw std::logic_error("EntitiesProvider not initialized.");
  return *entities;
}

DESCRIBE_RECORD(EntitiesProvider, void)

}  // namespace client::ui
