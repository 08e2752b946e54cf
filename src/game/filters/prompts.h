/*
 * Names the questions put to players, so that a filter can pick out the one it steers.
 * KavonSelectionFilter compares the whole key with the id of the question's prompt, so a key has
 * to equal that id to the letter. A key that differs raises no error: its filter just doesn't
 * match.
 */
#pragma once

#include <string_view>

#include "game/game.h"

// The keys by which filters and computer players know a question. Those of the decree are in skerra_prompts.h.
namespace game::Prompts {

using Key = std::string_view;

// ---- Of all factions

inline constexpr Key Destination = "kavon.varne.actions.MovePieces.SelectDestination";
// The segment is MovePiece here but MovePieces in the key above; they are different keys.
inline constexpr Key NumberToMove = "kavon.varne.actions.MovePiece.NumberToMove";
inline constexpr Key Discard = "kavon.varne.actions.DrawThenDiscard";
inline constexpr Key DaylightActivations = "kavon.varne.actions.DaylightActivations";
// The question whether to foil one begins the same.
inline constexpr Key Ambush = "kavon.varne.actions.BattleActions.ChooseAmbushCards";
// The repeated beginning is part of the key and must stay.
inline constexpr Key Outrage = "kavon.varne.actions.kavon.varne.actions.FenlowAllianceActions.Outrage";
inline constexpr Key EnlistWarden = "kavon.varne.actions.WendrikActions.EnlistWendrikWarden";
// Answered with the index of a button, or a negative number to buy nothing.
inline constexpr Key BuyServices = "kavon.varne.actions.EbblingCompanyActions.BuyEbblingServices";
inline constexpr Key BuyHandCard = "kavon.varne.actions.EbblingCompanyActions.ChooseEbblingHandCard";

// ---- Of one

inline constexpr Key OstrelDaylight = "kavon.varne.actions.OstrelBryxActions.OstrelBryxChoicePhase";
inline constexpr Key Building = "kavon.varne.abilities.OstrelBryxAbilities.ChooseBuilding";

inline constexpr Key FenlowDaylight = "kavon.varne.actions.FenlowAllianceActions.FenlowAllianceDaylightAction";
inline constexpr Key FenlowEvening = "kavon.varne.actions.FenlowAllianceActions.FenlowAllianceEveningAction";

inline constexpr Key Character = "kavon.varne.actions.WendrikActions.WendrikSetup.ChooseWendrik";
inline constexpr Key WendrikSlip = "kavon.varne.actions.WendrikActions.WendrikBirdsongActionSlip";
inline constexpr Key WendrikDaylight = "kavon.varne.actions.WendrikActions.DaylightChoice";

inline constexpr Key Outcast = "kavon.varne.actions.VessaCultActions.VessaCultSetup.ChooseOutcast";

// Answered with a map from services to prices, not with a single number.
inline constexpr Key Prices = "kavon.varne.actions.EbblingCompanyActions.SetEbblingServicePrices";
inline constexpr Key CommitFund = "kavon.varne.actions.EbblingCompanyActions.CommitFund";
inline constexpr Key SpendFund = "kavon.varne.actions.EbblingCompanyActions.SpendFund";

}  // namespace game::Prompts
