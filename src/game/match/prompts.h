#pragma once

#include "game/game.h"

// A question is known by the key of its text: to computer players, lessons and the client. Here stand the keys that
// more than one of them needs; those of a faction's own turn stand beside its rules, as in skerra_prompts.h.
namespace game::Prompts {

// ---- Of all factions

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

// ---- Of the wanderer, the cult and the trading faction

inline constexpr const char* Character = "kavon.varne.actions.WendrikActions.WendrikSetup.ChooseWendrik";
inline constexpr const char* WendrikSlip = "kavon.varne.actions.WendrikActions.WendrikBirdsongActionSlip";
inline constexpr const char* WendrikDaylight = "kavon.varne.actions.WendrikActions.DaylightChoice";

inline constexpr const char* Outcast = "kavon.varne.actions.VessaCultActions.VessaCultSetup.ChooseOutcast";

inline constexpr const char* Prices = "kavon.varne.actions.EbblingCompanyActions.SetEbblingServicePrices";
inline constexpr const char* CommitFund = "kavon.varne.actions.EbblingCompanyActions.CommitFund";
inline constexpr const char* SpendFund = "kavon.varne.actions.EbblingCompanyActions.SpendFund";

}  // namespace game::Prompts
