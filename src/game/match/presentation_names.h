#pragma once

#include "game/game.h"

// The client finds the animations and effects for an event by these names. This file has the names that the common
// rules use; the others are next to the rules of a faction, card or scenario. A name that the client doesn't know is
// harmless: the event is then shown without an effect of its own.
namespace game {

// Sequences. The client shows everything that is sent between the start and the stop of a sequence as one event.
namespace SequenceNames {

inline constexpr const char* GameInitialized = "GameInitialized";
inline constexpr const char* PassToPlayer = "KavonPassToPlayer";
inline constexpr const char* PlayerTurn = "PlayerTurn";

inline constexpr const char* MovePieces = "MovePieces";

inline constexpr const char* BattleStarted = "BattleStarted";
inline constexpr const char* PlayAmbush = "PlayAmbush";
inline constexpr const char* PlayBattleInterrupt = "PlayBattleInterrupt";
inline constexpr const char* BattleFight = "BattleFight";
inline constexpr const char* BattleExtraHits = "BattleExtraHits";
inline constexpr const char* BattleAftermath = "BattleAftermath";
inline constexpr const char* BattleDamage = "BattleDamage";
inline constexpr const char* BattleResolved = "BattleResolved";
inline constexpr const char* FieldHospital = "FieldHospital";
inline constexpr const char* WarTax = "WarTax";
inline constexpr const char* WendbotMarksmanHit = "WendbotMarksmanHit";

inline constexpr const char* CraftCard = "CraftCard";
inline constexpr const char* CraftExhaust = "CraftExhaust";
inline constexpr const char* CraftItem = "CraftItem";  // the crafted item's own animation during CraftCard
inline constexpr const char* Favor = "Favor";
inline constexpr const char* UndoCraftCard = "UndoCraftCard";
inline constexpr const char* UndoCraftItem = "UndoCraftItem";

inline constexpr const char* PostResolveAbility = "PostResolveAbility";
inline constexpr const char* RefillDeckFromDiscard = "RefillDeckFromDiscard";
inline constexpr const char* DrawOrderCard = "DrawOrderCard";
inline constexpr const char* DiscardOrderCard = "DiscardOrderCard";

}  // namespace SequenceNames

// Effects, each of which is shown at an entity.
namespace FXNames {

// Effects at a clearing, a piece or a card.
inline constexpr const char* BattleClearing = "BattleClearing";
inline constexpr const char* FavorClearing = "FavorClearing";
inline constexpr const char* UseCraft = "UseCraft";
inline constexpr const char* CraftExhaust = "CraftExhaust";
inline constexpr const char* VPOnBoard = "VPOnBoard";
inline constexpr const char* UndoVPOnBoard = "UndoVPOnBoard";
inline constexpr const char* RemovalVPOnBoard = "RemovalVPOnBoard";
inline constexpr const char* PresentEntity = "PresentEntity";

// Effects to play at a player: `PlayFXAt(FXNames::IncreaseVP, player)`.
inline constexpr const char* IncreaseVP = "IncreaseVP";
inline constexpr const char* WarTax = "WarTax";
inline constexpr const char* DecreaseWarrior = "DecreaseWarrior";
inline constexpr const char* DecreaseWood = "DecreaseWood";
inline constexpr const char* DecreaseCardDraw = "DecreaseCardDraw";

// Effects in the scene of a battle, at the player who is hit, or whose ambush is prevented.
inline constexpr const char* DiceDamage = "DiceDamage";
inline constexpr const char* DefenselessDamage = "DefenselessDamage";
inline constexpr const char* AmbushDamage = "AmbushDamage";
inline constexpr const char* AmbushPrevented = "AmbushPrevented";
inline constexpr const char* AutoAmbushDamage = "AutoAmbushDamage";
inline constexpr const char* VanguardDamage = "VanguardDamage";
inline constexpr const char* ElectricSkerraDamage = "ElectricSkerraDamage";

}  // namespace FXNames

}  // namespace game
