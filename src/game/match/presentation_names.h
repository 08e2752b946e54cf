#pragma once

#include "game/game.h"

// What the client plays by its name. Here stand the names that the common rules use; those of a single faction, card or
// scenario stand beside its rules. A name that the client doesn't know does no harm: it shows what happens without it.
namespace game {

// Sequences: everything that is told between their start and their stop is shown as one event.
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
inline constexpr const char* CraftItem = "CraftItem";  // how an item moves within CraftCard
inline constexpr const char* Favor = "Favor";
inline constexpr const char* UndoCraftCard = "UndoCraftCard";
inline constexpr const char* UndoCraftItem = "UndoCraftItem";

inline constexpr const char* PostResolveAbility = "PostResolveAbility";
inline constexpr const char* RefillDeckFromDiscard = "RefillDeckFromDiscard";
inline constexpr const char* DrawOrderCard = "DrawOrderCard";
inline constexpr const char* DiscardOrderCard = "DiscardOrderCard";

}  // namespace SequenceNames

// Effects, each shown at an entity.
namespace FXNames {

// At a clearing, or at a piece there.
inline constexpr const char* BattleClearing = "BattleClearing";
inline constexpr const char* FavorClearing = "FavorClearing";
inline constexpr const char* UseCraft = "UseCraft";
inline constexpr const char* CraftExhaust = "CraftExhaust";
inline constexpr const char* VPOnBoard = "VPOnBoard";
inline constexpr const char* UndoVPOnBoard = "UndoVPOnBoard";
inline constexpr const char* RemovalVPOnBoard = "RemovalVPOnBoard";
inline constexpr const char* PresentEntity = "PresentEntity";

// At a player.
inline constexpr const char* IncreaseVP = "IncreaseVP";
inline constexpr const char* WarTax = "WarTax";
inline constexpr const char* DecreaseWarrior = "DecreaseWarrior";
inline constexpr const char* DecreaseWood = "DecreaseWood";
inline constexpr const char* DecreaseCardDraw = "DecreaseCardDraw";

// In the scene of a battle, at the player who deals or wards off the hits.
inline constexpr const char* DiceDamage = "DiceDamage";
inline constexpr const char* DefenselessDamage = "DefenselessDamage";
inline constexpr const char* AmbushDamage = "AmbushDamage";
inline constexpr const char* AmbushPrevented = "AmbushPrevented";
inline constexpr const char* AutoAmbushDamage = "AutoAmbushDamage";
inline constexpr const char* VanguardDamage = "VanguardDamage";
inline constexpr const char* ElectricSkerraDamage = "ElectricSkerraDamage";

}  // namespace FXNames

}  // namespace game
