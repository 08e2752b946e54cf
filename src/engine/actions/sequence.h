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

// Groups messages to the players. Everything that is announced between the start and the stop of a sequence is shown to
// them as one event, in a way that depends on the name of the sequence:
//
//   SequenceHelper sequence("Recruit", match);
//   sequence.Has(KavonAttributes::AnimationSourceOverrides, {{warrior.entityID, recruiter.entityID}});
//   co_yield sequence.Start();
//   co_yield Make<Move>(warrior, clearing, match);
//   co_yield sequence.Stop();
class SequenceHelper {
 public:
  SequenceHelper(std::string name, Match& match) : name(std::move(name)), match(match) {}

  // Sets an attribute that tells the players' programs how to show the sequence. Has no effect after Start() was
  // called.
  template <class V>
  void Has(const AttributeDefinition<V>& attribute, std::type_identity_t<V> value) {
    attributes.SetAttribute(attribute, std::move(value));
  }
  template <Collection T>
  void Has(const AttributeDefinition<std::shared_ptr<T>>& attribute, std::type_identity_t<T> content) {
    attributes.SetAttribute(attribute, std::move(content));
  }

  // These announce the start and the end of the sequence to `player`, or to everybody if it is null.
  ActionPtr Start(PlayerEntity* player = nullptr) const;
  ActionPtr Stop(PlayerEntity* player = nullptr) const;

 private:
  std::string name;
  SequenceID sequenceID = SequenceID::New();
  MutableAttributes attributes;
  Match& match;
};

// Runs an action as a sequence of its own, which is shown to the players as one event:
//   co_yield AsSequence(Make<Move>(keep, clearing, match), "Setup");
ActionPtr AsSequence(ActionPtr action, std::string name);

// Announces to everybody that a player has done something for which there may be an achievement. Does nothing if the
// players share one device.
ActionPtr GeneralAchievementEvent(AccountID owner, std::vector<std::string> events, Match& match);

}  // namespace engine
