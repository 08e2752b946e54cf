/*
 * Carries an action's source, target and named parameters from step to step, and turns a player's
 * answer into the entity it points to. The With-style functions copy the context and change only
 * the copy, but a record inside the target stays shared between the copies. Typed access goes
 * through Aim::As, and a mismatch ends in wrongTarget, which builds the error text from the type
 * names.
 */
#include "engine/match/context.h"

#include <stdexcept>

#include "engine/entities/entity.h"
#include "engine/match/match.h"
#include "foundation/messages/selection_answers.h"
#include "runtime/type_name.h"

namespace engine {
namespace {

Entity* find(const Match& match, const EntityID& id) { return match.entities.GetOrElse(id, nullptr); }

}  // namespace

std::string Aim::TypeName() const {
  // The entity is dereferenced so that typeid sees its dynamic class. An empty target would fall
  // through to int, so ToString() and wrongTarget() rule that out first.
  if (const Entity* entity = As<Entity>()) return runtime::TypeName(typeid(*entity));
  if (const Record* record = std::get_if<Record>(&held)) return runtime::TypeName(*record->type);
  return runtime::TypeName(typeid(int));
}

std::string Aim::ToString() const {
  if (!*this) return "";
  if (const Entity* entity = As<Entity>()) return entity->ToString();
  if (const int* number = As<int>()) return std::to_string(*number);
  return TypeName();
}

Entity& Context::Target() const { return GetTarget<Entity>(); }

Entity* Context::GetTargetEntity(const Match& match) const {
  if (auto* entity = TargetAs<Entity>()) return entity;
  const auto& answer = GetTarget<EntityIDTargetResponses>();
  // The entity chosen first must still be in the match, although it isn't what is returned.
  if (!find(match, answer.entityID) || answer.targetResponses.empty()) return nullptr;
  // A cast to a reference throws std::bad_cast if the first step wasn't answered with a list of
  // entities.
  const auto& chosen = dynamic_cast<const EntityListTargetResponse&>(*answer.targetResponses.front());
  return chosen.entityList.empty() ? nullptr : find(match, chosen.entityList.front());
}

Entity* Context::GetFirstSelection(const Match& match) const {
  return find(match, GetTarget<EntityIDTargetResponses>().entityID);
}

Context::Context(Entity* source, Aim target) : source(source), target(std::move(target)) {}
Context::Context(const Context& other) = default;
Context::Context(Context&& other) noexcept = default;
Context& Context::operator=(const Context& other) = default;
Context& Context::operator=(Context&& other) noexcept = default;
Context::~Context() = default;

Context Context::WithTarget(Aim other) const {
  Context context = *this;
  context.target = std::move(other);
  return context;
}

Context Context::Where(std::string_view parameter, Value value) const {
  Context context = *this;
  context.parameters[parameter] = std::move(value);
  return context;
}

void Context::CopyParameters(const Context& from) {
  // Parameters that exist only in this context stay as they are.
  for (const auto& [name, value] : from.parameters) parameters[name] = value;
}

std::string Context::ToString() const {
  std::string text = "[Context Source:" + (source ? source->ToString() : "") + ", target:" + target.ToString() + ",";
  for (const auto& [name, value] : parameters) text += name + "=" + JSON::ToJSON(value);
  return text + "]";
}

void Context::wrongTarget(const std::type_info& expected) const {
  const std::string name = TypeName(expected);
  if (!target) throw std::runtime_error("Target is null in GetTarget " + name);
  throw std::runtime_error("Trying to get " + target.TypeName() + " out of a context as " + name);
}

}  // namespace engine
