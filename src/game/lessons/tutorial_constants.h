/*
 * Fixes the spelling of the strings by which a lesson tells the client what to hide, highlight,
 * disable or ask for. A step carries such a string in KavonTutorialAction::name, and
 * ToAttributes() sends it under the same attribute whatever the step's kind, so it is the kind
 * that tells a highlight from a call to action. The dialog tags travel in `tags` instead. The
 * compiler can't notice a wrong value, because a step takes any string. A value must therefore
 * change together with the client's scenes, whereas the C++ identifier is not sent.
 */
#pragma once

#include "game/game.h"

// The names by which the steps of a lesson refer to things on the screen. The client's scenes use the same names.
namespace game::TutorialConstants {

// Parts of the match's screen that a lesson can hide, by adding them to HiddenVisualElements. Some can also be
// highlighted.
inline constexpr const char* WarriorsInHud = "WarriorsInHud";
// These constants are plain character pointers, so `==` between two of them compares addresses and
// not text. Comparing with a std::string, such as KavonTutorialAction::name, compares the text.
inline constexpr const char* ActionsCounter = "ActionsCounter";
inline constexpr const char* OpponentPortrait = "OpponentPortrait";
inline constexpr const char* CardDrawInHud = "CardDrawInHud";
inline constexpr const char* ShopInHud = "ShopInHud";
inline constexpr const char* Bases = "Bases";
inline constexpr const char* Officers = "Officers";
inline constexpr const char* Quests = "Quests";
inline constexpr const char* OutcastInHud = "OutcastInHud";
inline constexpr const char* TradePostsInHud = "TradePostsInHud";
inline constexpr const char* PaymentsFundsAndCommitments = "PaymentsFundsAndCommitments";
// The same words also occur in OpenLostSouls{0} and LostSoulsLabel, which are separate names, so a
// lookup has to compare the whole string and not just a part.
inline constexpr const char* LostSouls = "LostSouls";
inline constexpr const char* Acolytes = "Acolytes";
inline constexpr const char* Reveals = "Reveals";
inline constexpr const char* HatedOutcast = "HatedOutcast";

// Calls to action: what the player is asked to do before the lesson goes on.
inline constexpr const char* OpenInfoPanel = "OpenInfoPanel";
inline constexpr const char* ResolveDialog = "ResolveDialog";
inline constexpr const char* FindBuildDialog = "FindBuildDialog";
inline constexpr const char* OpenStore = "OpenStore";
// The value is a pattern, with "{0}" in the place of an entity or a faction. ToAttributes() copies
// a name unchanged and fills nothing in, so a step built with this constant is sent with the
// braces in it. With 3 filled in, the name would read "OpenOutrageHand3".
inline constexpr const char* OpenOutrageHand = "OpenOutrageHand{0}";
inline constexpr const char* DismissDecreeAssignment = "DismissDecreeAssignment";
inline constexpr const char* ReshowDecreeAssignment = "ReshowDecreeAssignment";
inline constexpr const char* DayNightCycle = "DayNightCycle";
inline constexpr const char* ZarqEntity = "ZarqEntity{0}";
// Ends with the complete text of ZarqEntity{0}, so a test for that ending would match both calls
// to action.
inline constexpr const char* PromptZarqEntity = "PromptZarqEntity{0}";
inline constexpr const char* OpenLostSouls = "OpenLostSouls{0}";
// Has no "{0}", unlike OpenLostSouls{0}, so the name is complete as it stands.
inline constexpr const char* OpenQuestBookAuto = "OpenQuestBookAuto";

// Parts of the screen that a lesson can highlight.
inline constexpr const char* BigXHighlight = "BigXHighlight";
inline constexpr const char* RuleBanner = "RuleBanner";
inline constexpr const char* ClearingBanner = "ClearingBanner";
inline constexpr const char* WoodInHud = "WoodInHud";
// The value begins with a small letter, unlike its identifier and the other values here. Names are
// compared as text, so "RollAdvantage" would be a different name.
inline constexpr const char* RollAdvantage = "rollAdvantage";
inline constexpr const char* TotalHits = "TotalHits";
inline constexpr const char* Building = "Building";
inline constexpr const char* WorkshopOnBoard = "WorkshopOnBoard";
inline constexpr const char* SawmillOnBoard = "SawmillOnBoard";
inline constexpr const char* BuildingSlot = "BuildingSlot";
inline constexpr const char* Score = "Score";
inline constexpr const char* ActionPanel = "ActionPanel";
// A different string from WorkshopOnBoard, so the two can't stand in for each other; the same goes
// for HighlightSawmill and SawmillOnBoard.
inline constexpr const char* HighlightWorkshop = "HighlightWorkshop";
inline constexpr const char* HighlightSawmill = "HighlightSawmill";
inline constexpr const char* HighlightRecruiter = "HighlightRecruiter";
inline constexpr const char* RoostOnBoard = "RoostOnBoard";
inline constexpr const char* TradePostOnBoard = "TradePostOnBoard";
inline constexpr const char* InfoPanelTrack = "InfoPanelTrack";
inline constexpr const char* SupporterArea = "SupporterArea";
inline constexpr const char* SympathyCost = "SympathyCost";
inline constexpr const char* ItemsOnPlayer = "ItemsOnPlayer";
inline constexpr const char* BrokenHeart = "BrokenHeart";
inline constexpr const char* QuestBook = "QuestBook";
inline constexpr const char* WendrikActionPanel = "WendrikActionPanel";
inline constexpr const char* ItemPanel = "ItemPanel";
inline constexpr const char* RuinOnBoard = "RuinOnBoard";
inline constexpr const char* NonSatchelItems = "NonSatchelItems";
inline constexpr const char* EveningActions = "EveningActions";
inline constexpr const char* LowerRightSatchelSlot = "LowerRightSatchelSlot";
inline constexpr const char* DecreeHighlight = "DecreeHighlight";
inline constexpr const char* FenlowWarriors = "FenlowWarriors";
inline constexpr const char* AbilityHighlight = "AbilityHighlight";
inline constexpr const char* Defenseless = "Defenseless";
inline constexpr const char* RecruitDecree = "RecruitDecree";
inline constexpr const char* PriorityNumber = "PriorityNumber";
inline constexpr const char* EbblingFunds = "EbblingFunds";
inline constexpr const char* EbblingPayments = "EbblingPayments";
inline constexpr const char* EbblingCommitments = "EbblingCommitments";
inline constexpr const char* GardenOnBoard = "GardenOnBoard";
inline constexpr const char* VessasReveals = "VessasReveals";
inline constexpr const char* EbblingFundsPanel = "EbblingFundsPanel";
inline constexpr const char* GardenSetup = "GardenSetup";
inline constexpr const char* LostSoulsLabel = "LostSoulsLabel";
inline constexpr const char* HighlightService = "HighlightService";
inline constexpr const char* ServiceCostLabel = "ServiceCostLabel";
inline constexpr const char* OutrageSymbol = "OutrageSymbol";

// Tags of the dialogs that introduce a lesson.
inline constexpr const char* IntroDialog = "IntroDialog";
// Belongs in KavonTutorialAction::tags, which is a list, so a dialog can carry several tags at
// once. In `name` it would be sent as the thing to point at.
inline constexpr const char* CatDialog = "CatDialog";
inline constexpr const char* SkerraDialog = "SkerraDialog";
inline constexpr const char* FenlowDialog = "FenlowDialog";
inline constexpr const char* WendrikDialog = "WendrikDialog";
inline constexpr const char* VessaDialog = "VessaDialog";
inline constexpr const char* EbblingDialog = "EbblingDialog";

// Actions of the client that a lesson can disable.
inline constexpr const char* CloseBuyEbblingServices = "CloseBuyEbblingServices";

}  // namespace game::TutorialConstants
