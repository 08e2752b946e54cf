#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/actions/action.h"
#include "foundation/attributes/attributes.h"
#include "foundation/ids/typed_id.h"
#include "foundation/localization/localizable_text.h"

namespace foundation {
struct SelectionMessage;
struct SelectionWithTargetsRequired;
struct TargetInformation;
}  // namespace foundation

namespace engine {

// What may be chosen: entities, and for each of them the steps that follow.
using TargetMap = OrderedMap<EntityID, std::vector<std::shared_ptr<TargetInformation>>>;

// The question of a picker, whatever it picks. Some pickers have more to set.
class Picker : public Action {
 public:
  using Action::Action;

  // Puts the question to the owner of an entity, mostly a seat itself. The text may have variables:
  //
  //   pick->Ask(player, "kavon.varne.actions.DrawThenDiscard", {"[count]", cardsTooMany});
  //
  // Without this call, the question has no text and goes to the owner of the context's source.
  void Ask(Entity& asked, std::string_view text, TextVariables variables = {});

  std::shared_ptr<LocalizableTextVariables> prompt;
  std::string kind;                   // tells how the choice is presented; may be empty
  bool forced = true;                 // the player can't decline
  EntityID source = EntityID::Empty;  // what the question is about, if anything

  // Sends an attribute along: `pick->Has(GeneralPhaseButton, PhaseButtonTypes::Skip)`.
  template <class V>
  void Has(const AttributeDefinition<V>& attribute, std::type_identity_t<V> value) {
    if (!attributes) attributes = Make<MutableAttributes>();
    attributes->SetAttribute(attribute, std::move(value));
  }
  template <Collection Content>
  void Has(const AttributeDefinition<std::shared_ptr<Content>>& attribute, std::type_identity_t<Content> content) {
    Has(attribute, std::make_shared<Content>(std::move(content)));
  }
  std::shared_ptr<MutableAttributes> attributes;

  // Tells the player, as soon as there is an answer, that the choice is over.
  bool sendSelectionFinished = true;

  // The counter of the question. Once there is one it stays, also when the picker runs again.
  std::optional<int> selectionCounter;

 protected:
  // Sends a question, and with it what every question carries: counter, prompt and attributes.
  ActionPtr ask(std::shared_ptr<SelectionMessage> question);
  // A question that offers targets, with kind, force and source.
  std::shared_ptr<SelectionWithTargetsRequired> targetsQuestion(TargetMap offered) const;

  ActionPtr tellSelectionFinished() const;

  // A chain gives its own context to all that it runs. The question still goes to whom Ask() has named.
  void turnToAddressee();

 private:
  Entity* addressee = nullptr;
};

}  // namespace engine
