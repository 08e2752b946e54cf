#pragma once

#include "game/game.h"

// Computer players, lessons and the client recognize a question by the key of its text. This file has some of these
// keys; others are next to the rules of a faction, as in skerra_prompts.h.
namespace game::Prompts {

// ---- Questions to all factions

inline constexpr const char* BirdsongActivations = "kavon.varne.actions.BirdsongActivations";
inline constexpr const char* DaylightActivations = "kavon.varne.actions.DaylightActivations";
inline constexpr const char* CraftActivations = "kavon.varne.actions.CraftActivations";
inline constexpr const char* Discard = "kavon.varne.actions.DrawThenDiscard";
inline constexpr const char* EndTurn = "kavon.varne.undo.endturnconfirmation";

inline constexpr const char* Origin = "kavon.varne.actions.MovePieces.SelectSource";
inline constexpr const char* Destination = "kavon.varne.actions.MovePieces.SelectDestination";
inline constexpr const char* NumberToMove = "kavon.varne.actions.MovePiece.NumberToMove";

inline constexpr const char* Ambush = "kavon.varne.actions.BattleActions.ChooseAmbushCards";
inline constexpr const char* FoilAmbush = "kavon.varne.actions.BattleActions.ChooseAmbushCards.CancelDefenderAmbush";
inline constexpr const char* Losses = "kavon.varne.entities.PlayableClasses.ChoosePiecesToRemove";

// ---- What one faction asks of the others

inline constexpr const char* Outrage = "kavon.varne.actions.kavon.varne.actions.FenlowAllianceActions.Outrage";
inline constexpr const char* EnlistWarden = "kavon.varne.actions.WendrikActions.EnlistWendrikWarden";
inline constexpr const char* BuyServices = "kavon.varne.actions.EbblingCompanyActions.BuyEbblingServices";
inline constexpr const char* BuyHandCard = "kavon.varne.actions.EbblingCompanyActions.ChooseEbblingHandCard";

// ---- Questions to the wanderer, the cult and the trading faction

inline constexpr const char* Character = "kavon.varne.actions.WendrikActions.WendrikSetup.ChooseWendrik";
inline constexpr const char* WendrikSlip = "kavon.varne.actions.WendrikActions.WendrikBirdsongActionSlip";
inline constexpr const char* WendrikDaylight = "kavon.varne.actions.WendrikActions.DaylightChoice";

inline constexpr const char* Outcast = "kavon.varne.actions.VessaCultActions.VessaCultSetup.ChooseOutcast";

inline constexpr const char* Prices = "kavon.varne.actions.EbblingCompanyActions.SetEbblingServicePrices";
inline constexpr const char* CommitFund = "kavon.varne.actions.EbblingCompanyActions.CommitFund";
inline constexpr const char* SpendFund = "kavon.varne.actions.EbblingCompanyActions.SpendFund";

}  // namespace game::Prompts
