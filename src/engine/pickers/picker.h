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

// What may be chosen: entities, and for each of them the steps in which the player then chooses its targets.
using TargetMap = OrderedMap<EntityID, std::vector<std::shared_ptr<TargetInformation>>>;

// The base of all pickers. Most of them ask a player a question with the settings below; some have further settings.
class Picker : public Action {
 public:
  using Action::Action;

  // Sets the text of the question, and the player who is asked: the owner of `asked`. A player owns itself, so `asked`
  // can simply be the player. The text may have variables:
  //
  //   pick->Ask(player, "kavon.varne.actions.DrawThenDiscard", {"[count]", cardsTooMany});
  //
  // If this isn't called, the question has no text and goes to the player who owns `context->source`.
  void Ask(Entity& asked, std::string_view text, TextVariables variables = {});

  std::shared_ptr<LocalizableTextVariables> prompt;
  std::string kind;                   // tells how the choice is presented; may be empty
  bool forced = true;                 // the player can't decline
  EntityID source = EntityID::Empty;  // what the question is about, if anything

  // Adds an attribute that is sent with the question: `pick->Has(GeneralPhaseButton, PhaseButtonTypes::Skip)`.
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

  // Whether to tell the player that the choice is over, as soon as there is an answer.
  bool sendSelectionFinished = true;

  // The number that identifies the question. Once it is set, it stays the same, even if the picker runs again.
  std::optional<int> selectionCounter;

 protected:
  // Sends a question, after setting what all questions have: counter, prompt and attributes.
  ActionPtr ask(std::shared_ptr<SelectionMessage> question);
  // Returns a question that offers these targets, with the picker's `kind`, `forced` and `source`.
  std::shared_ptr<SelectionWithTargetsRequired> targetsQuestion(TargetMap offered) const;

  ActionPtr tellSelectionFinished() const;

  // Makes the question go to the player that Ask() has set. Needed because this depends on the context, which other
  // actions may have replaced.
  void turnToAddressee();

 private:
  Entity* addressee = nullptr;
};

}  // namespace engine
