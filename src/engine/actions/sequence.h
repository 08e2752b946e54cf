#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/actions/action.h"
#include "foundation/attributes/attributes.h"
#include "foundation/ids/typed_id.h"

namespace engine {

class PlayerEntity;

// What the players are told between the start and the stop of a sequence is shown to them as one, in the way that the
// name of the sequence stands for:
//
//   SequenceHelper sequence("Recruit", match);
//   sequence.Has(KavonAttributes::AnimationSourceOverrides, {{warrior.entityID, recruiter.entityID}});
//   co_yield sequence.Start();
//   co_yield Make<Move>(warrior, clearing, match);
//   co_yield sequence.Stop();
class SequenceHelper {
 public:
  SequenceHelper(std::string name, Match& match) : name(std::move(name)), match(match) {}

  // Tells how to show it. What is set after the start isn't told any more.
  template <class V>
  void Has(const AttributeDefinition<V>& attribute, std::type_identity_t<V> value) {
    attributes.SetAttribute(attribute, std::move(value));
  }
  template <Collection T>
  void Has(const AttributeDefinition<std::shared_ptr<T>>& attribute, std::type_identity_t<T> content) {
    attributes.SetAttribute(attribute, std::move(content));
  }

  // For one player, or for everybody.
  ActionPtr Start(PlayerEntity* player = nullptr) const;
  ActionPtr Stop(PlayerEntity* player = nullptr) const;

 private:
  std::string name;
  SequenceID sequenceID = SequenceID::New();
  MutableAttributes attributes;
  Match& match;
};

// Runs an action within a sequence of its own: `co_yield AsSequence(Make<Move>(keep, clearing, match), "Setup");`
ActionPtr AsSequence(ActionPtr action, std::string name);

// Tells everybody that a player has reached something for which there may be an achievement. Not where players share
// the device.
ActionPtr GeneralAchievementEvent(AccountID owner, std::vector<std::string> events, Match& match);

}  // namespace engine
