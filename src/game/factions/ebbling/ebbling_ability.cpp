/*
 * Holds the steps that the abilities of the trading faction share. A derived ability yields
 * begin() to record itself, its subject and the pending funds on the match, and end() to clear all
 * three once it is done.
 */
#include "game/factions/ebbling/ebbling_ability.h"

#include "engine/actions/change_attribute.h"
#include "game/attributes.h"
#include "game/entities/ai_judgement.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/ebbling_judgement.h"

namespace game {

EbblingCompanyPlayer& EbblingAbility::trader() const { return TraderOf(*this); }

IEbblingJudgement& EbblingAbility::judgementOf(const KavonAIChoiceContext& context) {
  // The AI profile must be set and implement IEbblingJudgement. A profile of another type makes
  // the reference cast throw std::bad_cast.
  return dynamic_cast<IEbblingJudgement&>(*context.player.aiProfile);
}

Steps<ActionPtr> EbblingAbility::begin(const Entity* subject, Pieces funds) const {
  co_yield SetChosenAbility();
  // Only the ID is stored, but the subject is dereferenced for it and so must not be null.
  co_yield ChangeAttribute(trader(), KavonAttributes::ChosenEntity, subject->entityID);
  co_yield trader().MarkFundsPending(IDsOf(funds));
}

Steps<ActionPtr> EbblingAbility::end() const {
  co_yield ClearChosenAbility();
  co_yield ChangeAttribute(trader(), KavonAttributes::ChosenEntity, EntityID::Empty);
  co_yield trader().ClearFundsPaid();
}

void EbblingAbility::countUse(const std::string& detail) const { ++trader().extraReports[name + detail]; }

}  // namespace game
