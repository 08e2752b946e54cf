#include "game/entities/seat_answers.h"

#include <algorithm>

#include "engine/entities/ability.h"
#include "engine/match/match_thread.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/logging/debug.h"
#include "foundation/messages/selection_request.h"
#include "game/attributes.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_player_entity.h"
#include "game/factions/ebbling/prices.h"
#include "game/lessons/tutorial_step.h"
#include "game/match/kavon_match.h"
#include "game/records/game_messages.h"
#include "game/records/playmat_records.h"

// How the computer answers for a seat: its own, or that of a person who has left or taken too long.
namespace game {
namespace {

bool isUndo(const Match& match, const EntityID& id) {
  const auto* ability = dynamic_cast<AbilityDefinition*>(FindEntity(match, id));
  return ability && ability->GetAbilityID() == UndoAbility::AbilityID;
}

}  // namespace

void RemoveUndo(SelectionMessage& question, const Match& match) {
  if (auto* buttons = dynamic_cast<ArchetypeCustomChoiceRequired*>(&question)) {
    std::erase_if(buttons->buttons, [](const std::shared_ptr<ReadOnlyAttributes>& button) {
      return button->HasAttribute(TCAttributes::UndoAbility) && button->HasAttribute(KavonAttributes::AbilityIDs);
    });
  } else if (auto* prices = dynamic_cast<EbblingPricesRequired*>(&question); prices && prices->attributes) {
    auto attributes = std::make_shared<MutableAttributes>(*prices->attributes);
    attributes->ClearAttribute(TCAttributes::UndoAbility);
    prices->attributes = attributes;
  } else if (auto* targets = dynamic_cast<SelectionWithTargetsRequired*>(&question)) {
    erase_if(targets->targetMap, [&](const auto& offered) { return isUndo(match, offered.first); });
    for (auto& [id, steps] : targets->targetMap) {
      for (const std::shared_ptr<TargetInformation>& step : steps) {
        if (auto* list = dynamic_cast<EntityListTargetInformation*>(step.get())) {
          std::erase_if(list->validTargets, [&](const EntityID& target) { return isUndo(match, target); });
        } else if (auto* weighted = dynamic_cast<KnapsackEntityListTargetInformation*>(step.get())) {
          erase_if(weighted->validTargets, [&](const auto& target) { return isUndo(match, target.first); });
        }
      }
    }
  }
}

void KavonPlayerEntity::SelectFrom(const std::shared_ptr<SelectionMessage>& question) {
  if (Debug::LogsAI()) Debug::LogAI("[{}] SelectFrom {}", ToString(), question->ToString());
  RemoveUndo(*question, match);
  // The engine's random answers don't support questions about prices.
  const auto* prices = dynamic_cast<EbblingPricesRequired*>(question.get());
  if (!aiProfile) return prices ? match.Write(KeepPrices(*prices)) : PlayerEntity::SelectFrom(question);
  try {
    const int questionsSoFar = match.questionCount;
    aiProfile->MakeChoice(question);
    // If the match still waits for a response, the profile hasn't answered. But the match may also wait for the
    // response to the next question, which can have the same counter. In that case, `questionCount` has changed, and
    // there is no error.
    if (match.questionCount == questionsSoFar && match.HasPendingResponse(question->counter)) {
      throw std::runtime_error("The computer has left its question unanswered");
    }
  } catch (const std::exception&) {
    Debug::LogError(fmt::format("Caught error trying to SelectFrom {} with prompt {}", question->ToString(),
                                question->prompt ? question->prompt->id : ""));
    Debug::LogError("    with " + match.GetThread(MatchThread::Main).DebugInfo());
    if (prices && match.HasPendingResponse(question->counter)) match.Write(KeepPrices(*prices));
    throw;  // the caller then answers at random
  }
}

void KavonPlayerEntity::NotifyPlayerOfAITakeover() {
  const KavonTutorialAction dialog{.id = 0,
                                   .text = Make<LocalizableText>("prompt.game.aitakeover"),
                                   .blocking = false,
                                   .faction = faction,
                                   .tags = {"NoAvatar"}};
  match.Run(MatchThread::Main, SendStep(dialog, match, this));
}

}  // namespace game
