/*
 * Asks the computer player for an answer to the open question and translates it into things to
 * press. Ask() lets the person's own AI profile decide on a copy of the question, while a
 * temporary router catches the answer. AimsIn() is then called for each step on the screen:
 * choiceIn() picks the part of the answer that belongs to the step, and the small factories above
 * turn it into aims. Each aim scores what is sighted, so the caller can press the best fit.
 */
#include "support/player/advice.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>

#include "ai/profile/ai_constants.h"
#include "client/match/data/presentation_data.h"
#include "client/match/host/local_host.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choice_roots.h"
#include "client/match/nodes/entity_roots.h"
#include "client/match/nodes/selection.h"
#include "client/match/nodes/target_nodes.h"
#include "client/match/selection/offers.h"
#include "engine/actions/message_action.h"
#include "engine/messages/message_router.h"
#include "foundation/commands/finder.h"
#include "game/attributes.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_player_entity.h"
#include "game/entities/seat_answers.h"
#include "game/match/kavon_match.h"
#include "game/records/game_messages.h"
#include "support/player/audit.h"

namespace client::match {
namespace {

// Stands in for the match's message router while the computer decides, and keeps the answer for
// Ask() to read.
struct Overhearing final : MainMessageRouter {
  using MainMessageRouter::MainMessageRouter;

  bool handle(const Value& answer, std::string_view, const AccountID&) override {
    heard = answer;
    // Reports the answer as handled although it has only been stored, so the open question stays
    // open for the player.
    return true;
  }

  Value heard;
};

// Aims at the first of these buttons that is on the screen.
Advice::Aim button(std::vector<std::string> names) {
  // The score falls along the list. With Cancel, Confirm and PhaseButton, they score 3, 2 and 1,
  // and any other name scores 0, because the search then ends at names.end(). Glowing things are
  // choices of the match rather than plain buttons, so they score 0 too.
  return {names.front(), [names](const Sighted& seen) {
            return seen.glows ? 0 : static_cast<int>(names.end() - std::ranges::find(names, seen.object->Name()));
          }};
}

Advice::Aim entity(EntityID id) {
  return {MatchEntities()[id].GetPath(), [id](const Sighted& seen) {
            if (!StandsFor(seen, MatchEntities()[id])) return 0;
            // The entity itself scores 4 if it glows and 3 if not. Something that merely stands
            // for it, such as a similar warrior, scores 2 or 1, so it is pressed only if the
            // entity itself isn't in sight.
            return (RealID(*seen.entity) == id ? 3 : 1) + seen.glows;
          }};
}

Advice::Aim option(int index) {
  return {fmt::format("The option {}", index), [index](const Sighted& seen) {
            const auto* place = seen.glows ? seen.entity->TryGetOne<EntityIndexData>() : nullptr;
            return place && place->Index == index;
          }};
}

Advice::Aim price(EbblingService service, int amount) {
  const std::string row = EnumUtil::ToString(service), toggle = std::to_string(amount);
  return {"The price of " + row,
          [=](const Sighted& seen) { return seen.object->Name() == toggle && seen.object->Parent()->Name() == row; }};
}

}  // namespace

Advice Advice::Ask() {
  KavonMatch& rules = Finder::FindOrThrow<KavonVarneMatch>().Rules();
  const std::shared_ptr<RootSelection> offer = Selection::Get().CurrentOffer();
  // The pointer shares ownership with the offer but points at the request inside it. Copying
  // matters because the next lines remove choices, which must stay available in the question on
  // the screen.
  const auto question = CopyOf(
      std::const_pointer_cast<SelectionMessage>(std::shared_ptr<const SelectionMessage>(offer, &offer->Request())));
  RemoveUndo(*question, rules);
  // A lesson can refuse choices that the rules allow. Advice to take one of them couldn't be
  // followed.
  if (auto* targets = dynamic_cast<SelectionWithTargetsRequired*>(question.get()))
    erase_if(targets->targetMap, [](const auto& offered) { return LessonKeepsBack(offered.first); });

  KavonPlayerEntity& person = *rules.GetHumanPlayer();
  const auto overhearing = std::make_shared<Overhearing>(rules);
  // From here to the line that restores it, messages of the rules end up in `overhearing`. The
  // exchange has to come before MakeChoice(), or the answer would reach the real router and close
  // the question.
  const auto router = std::exchange(rules.messageRouter, overhearing);
  // The level is set just for the decision and cleared right after it, so that the person doesn't
  // keep an attribute of a computer player.
  person.SetAttribute(KavonAttributes::AILevel, static_cast<int>(ai::AIConstants::Hard));
  person.aiProfile->MakeChoice(question);
  person.SetAttribute(KavonAttributes::AILevel, std::optional<int>());
  rules.messageRouter = router;

  Advice advice;
  advice.answer = overhearing->heard;
  return advice;
}

std::vector<Advice::Aim> Advice::AimsIn(const SelectionNode& step) const {
  const auto* question = step.IsRoot() ? nullptr : step.Root().As<SelectionWithTargetsNode>();
  // Targets depend on what was chosen first. If the player has chosen another entity than the
  // advice did, the advised targets don't apply, and the empty result says so.
  if (question && !question->IgnoreFirst() && choiceIn(*question).entities != std::vector{ChosenFirst(step)}) return {};
  const auto [entities, number] = choiceIn(step);
  if (!std::ranges::all_of(entities, [&](EntityID id) { return Offers(step, id); })) return {};

  std::vector<Aim> aims;
  if (const auto prices = answer.AsObject<ChosenEbblingPrices>()) {
    for (const auto& [service, amount] : prices->selection) aims.push_back(price(service, amount));
    aims.push_back(button({"Confirm"}));
  } else if (const auto* dial = step.As<IntChoiceRequiredNode>(); dial && number > 0) {
    // The dial is taken to start at its minimum, but at 1 or more. For the number 4 and a minimum
    // of 0, `shown` runs 1, 2, 3, which makes three presses of Plus before Confirm.
    for (int shown = std::max(dial->MinAmount(), 1); shown < *number; ++shown) aims.push_back(button({"Plus"}));
    aims.push_back(button({"Confirm"}));
  } else if (number && step.As<ICustomChoice>()) {
    aims.push_back(button({*number ? "Confirm" : "Deny"}));
  } else if (number && !dial) {
    aims.push_back(option(*number));
  } else {
    // A dial with an advised number of 0 also gets here. It has no entities, so Cancel is
    // preferred to Confirm.
    for (const EntityID& id : entities) aims.push_back(entity(id));
    aims.push_back(entities.empty() ? button({"Cancel", "Confirm", "PhaseButton"})
                                    : button({"Confirm", "PhaseButton"}));
    // Ending a turn with actions left has to be confirmed. If no question appears, the button in the corner has ignored
    // the press because its text had just changed, and will take the next one.
    aims.push_back(button({"Confirm"}));
    aims.back().mayBeMissing = true;
  }
  return aims;
}

// Returns the entities or the number to choose in the step. If there is neither, the player leaves the step without a
// choice.
Advice::Choice Advice::choiceIn(const SelectionNode& step) const {
  if (const auto pressed = answer.AsObject<GameCustomChoice>(); pressed && pressed->selection >= 0)
    return {.number = pressed->selection};
  const auto targets = answer.AsObject<SelectionWithTargets>();
  if (!targets || !targets->selection) return {};
  if (step.IsRoot()) return {.entities = {targets->selection->entityID}};

  // Counts the answered steps between this one and the root, which gives the index of this step's
  // response. Steps left without a response don't count: with two steps before this one and one of
  // them skipped, `earlier` is 1 and responses[1] is used.
  std::size_t earlier = 0;
  for (const SelectionNode* node = step.Parent(); !node->IsRoot(); node = node->Parent())
    earlier += node->As<TargetInfoNode>()->GetResponse() != nullptr;
  const TargetResponses& responses = targets->selection->targetResponses;
  // An answer can have fewer responses than the question has steps. Both casts then yield null,
  // and the step is left without a choice.
  const TargetResponse* response = earlier < responses.size() ? responses[earlier].get() : nullptr;
  if (const auto* list = dynamic_cast<const EntityListTargetResponse*>(response)) return {.entities = list->entityList};
  if (const auto* number = dynamic_cast<const IntTargetResponse*>(response)) return {.number = number->amount};
  return {};
}

}  // namespace client::match
