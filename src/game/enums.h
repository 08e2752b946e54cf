#pragma once

#include "foundation/util/enum_names.h"
#include "game/game.h"

// The enums that the rules, the content and the client share. Saved games, options and messages contain their numbers
// and names, so neither may ever change.
namespace game {

// Invalid also stands for the faction of a seat that gets a random one.
VORN_ENUM(Factions, OstrelBryx = 0, SkerraDynasties = 1, FenlowAlliance = 2, Wendrik = 3, Invalid = 4,
          SecondWendrik = 5, VessaCult = 6, EbblingCompany = 7, DunmereDuchy = 8, ThraneConspiracy = 9,
          MechanicalOstrel = 10, ElectricSkerra = 11, AutomatedAlliance = 12, Wendbot = 13);

VORN_ENUM(Suits, Rabbit = 0, Fox = 1, Mouse = 2, Bird = 3, Invalid = 4);

// ---- The board and its pieces

VORN_ENUM(MapLayout, Fall = 0, Winter = 1, Lake = 2, Mountain = 3, Invalid = 4);
VORN_ENUM(NodeTypes, Forest = 0, Clearing = 1, None = 2);

VORN_ENUM(PieceTypes, Warrior = 0, Building = 1, Token = 2, Item = 3, Card = 4, RelationshipMarker = 5, Pawn = 6,
          Invalid = 7);
VORN_ENUM(BuildingTypes, Sawmill = 0, Workshop = 1, Recruiter = 2, Base = 3, Roost = 4, Ruin = 5, Garden = 6, None = 7);
VORN_ENUM(TokenTypes, None = 0, Wood = 1, Keep = 2, Sympathy = 3, TradePost = 4);

VORN_ENUM(ItemTypes, Sack = 0, Boot = 1, Crossbow = 2, Hammer = 3, Sword = 4, TeaPot = 5, Torch = 6, GoldStack = 7,
          Invalid = 8);
VORN_ENUM(ItemSources, Crafted = 0, Ruins = 1, Character = 2, Invalid = 3);
VORN_ENUM(Statuses, Damaged = 0, Exhausted = 1);

// ---- Cards and abilities

VORN_ENUM(CardTrait, AmbushCard = 0, CannotBeAmbushed = 1, AttackInterrupt = 2, DefenderInterrupt = 3,
          BirdsongStart = 4, DaylightStart = 5, EveningStart = 6, DominanceCard = 7, SuitDominance = 8,
          CornerDominance = 9, GrantVP = 10);
VORN_ENUM(CraftingTypes, Persistent = 0, OneTime = 1, Invalid = 2, Favor = 3);
VORN_ENUM(AbilityTypes, PlayAbility = 0, ResponseAbility = 1, TriggeredAbility = 2, BirdsongActivated = 3,
          DaylightActivated = 4, DaylightHandActivated = 5, None = 6);

// ---- A turn, and how the client shows it

VORN_ENUM(Phases, Setup = 0, Birdsong = 1, Daylight = 2, Evening = 3);
VORN_FLAGS(GamePhases, GameOver = 1, EndTurn = 2, OnGameEnd = 4);
VORN_ENUM(PhaseButtonTypes, MoveToDaylight = 0, MoveToEvening = 1, Dismiss = 2, Skip = 3, EndTurn = 4, Cancel = 5,
          Disabled = 6, None = 7);
VORN_ENUM(LogHeaders, Header = 0, SubHeader = 1);

// ---- Enums of single factions

// The columns of the decree: first the four of the decree faction, then the four of its automated counterpart.
VORN_ENUM(DecreeTypes, Recruit = 0, Move = 1, Battle = 2, Build = 3, Mouse = 4, Rabbit = 5, Fox = 6, Bird = 7,
          Invalid = 8);
VORN_ENUM(WendrikCharacters, Unknown = 0, Salvager = 1, Pilferer = 2, Mender = 3, Agitator = 4, Warden = 5,
          Firebrand = 6, Nessick = 7, Orvald = 8, Seeker = 9);
VORN_ENUM(OutcastTypes, Outcast = 0, Hated = 1);
VORN_ENUM(EbblingService, HandCard = 0, Riverboats = 1, Mercenaries = 2, Invalid = 3);
VORN_ENUM(VornbotDifficulty, Easy = 0, Normal = 1, Challenging = 2, Nightmare = 3, None = 4);

}  // namespace game
