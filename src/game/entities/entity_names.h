/*
 * Keeps one list that pairs the name of an entity with its class, and turns the names into string
 * constants. The list is a macro that takes another macro as its argument and applies it to the
 * entries in turn, so each use can pick the columns it needs; the expansion here takes the names
 * and drops the classes. Code that creates an entity passes such a constant to the constructor,
 * and FindChild() later searches a parent's children for the same constant. A misspelled constant
 * therefore fails to compile, where a misspelled literal would just find nothing.
 */
#pragma once

#include "game/game.h"

namespace foundation {
// RebuildByName() takes this type by reference, so an incomplete type is enough here, but a source
// file that reads the members of a stored entity must include the full definition. The function
// names the type without a qualifier from inside namespace game, which relies on game/game.h, the
// one include above, to make the names of foundation visible there. Keep the keyword the same as
// in the definition, because some compilers encode struct and class differently in the names of
// functions.
struct SerializedEntity;
}

namespace engine {
// This must be declared in engine. A declaration inside namespace game would create a second,
// unrelated class, and pointers to the two would not convert into each other. The classes in the
// second column of the list need no declaration for this header, because the expansion below
// discards that column before the compiler sees it. Code that expands the list and does use the
// column needs the complete definition of each class that it constructs.
class Entity;
}

namespace game {

// RebuildByName() takes the match, the stored entity and the parent, in the same order as the
// constructors with which KavonEntity and its derived classes restore themselves. A KavonEntity
// keeps the match as a reference, so the match must outlive what is rebuilt for it. An entity
// class that joins the list should offer a constructor with these three parameters too, next to
// the one for new entities.
class KavonMatch;

// The names of all entities that the rules or the client find by name, each with the class of the entity. A resumed
// match uses the name to find the class, so neither may change. Seats are registered with Seats::Add() instead, and
// board nodes are called "BoardNode_" and their index.
#define ENTITY_NAMES(NAME)                                                          \
  /* The table, and what all players share */                                       \
  NAME(KavonPlaymat, Entity)                                                        \
  NAME(Board, KavonBoard)                                                           \
  NAME(Box, KavonPlayArea)                                                          \
  NAME(DominanceArea, KavonPlayArea)                                                \
  NAME(QuestsDeck, KavonPlayArea)                                                   \
  NAME(AvailableQuests, KavonPlayArea)                                              \
  NAME(LogHolder, Entity)                                                           \
  NAME(UndoStack, Entity)                                                           \
  NAME(UndoNode, UndoNode)                                                          \
  NAME(UndoAbility, UndoAbility)                                                    \
  NAME(SelectionAttrsEnt, Entity)                                                   \
  NAME(AISelectionAttrsEnt, Entity)                                                 \
  NAME(Ruin, KavonEntity)                                                           \
  /* Areas that both the playmat and the players have */                            \
  NAME(Deck, KavonPlayArea)                                                         \
  NAME(Discard, KavonPlayArea)                                                      \
  NAME(ItemArea, KavonItemArea)                                                     \
  /* Every player */                                                                \
  NAME(Hand, KavonPlayArea)                                                         \
  NAME(PersistentArea, KavonPlayArea)                                               \
  NAME(WarriorArea, KavonPlayArea)                                                  \
  NAME(TokensArea, KavonPlayArea)                                                   \
  NAME(BuildingsArea, KavonPlayArea)                                                \
  NAME(Warrior, KavonEntity)                                                        \
  /* Cards, items and their abilities */                                            \
  NAME(Playable, KavonPlayable)                                                     \
  NAME(KavonItem, KavonItem)                                                        \
  NAME(Abilities, Entity)                                                           \
  NAME(Restorer, KavonEntity)                                                       \
  /* The industrial faction */                                                      \
  NAME(Recruiters, KavonPlayArea)                                                   \
  NAME(Sawmills, KavonPlayArea)                                                     \
  NAME(Workshops, KavonPlayArea)                                                    \
  NAME(Recruiter, KavonEntity)                                                      \
  NAME(Sawmill, KavonEntity)                                                        \
  NAME(Workshop, KavonEntity)                                                       \
  NAME(Keep, KavonEntity)                                                           \
  NAME(Wood, KavonEntity)                                                           \
  /* The faction of the decree */                                                   \
  NAME(Roosts, KavonPlayArea)                                                       \
  NAME(Roost, KavonEntity)                                                          \
  NAME(ActiveLeader, KavonPlayArea)                                                 \
  NAME(RecruitDecree, KavonPlayArea)                                                \
  NAME(MoveDecree, KavonPlayArea)                                                   \
  NAME(BattleDecree, KavonPlayArea)                                                 \
  NAME(BuildDecree, KavonPlayArea)                                                  \
  NAME(MouseDecree, KavonPlayArea) /* these four: only its automated counterpart */ \
  NAME(RabbitDecree, KavonPlayArea)                                                 \
  NAME(FoxDecree, KavonPlayArea)                                                    \
  NAME(BirdDecree, KavonPlayArea)                                                   \
  /* The insurgents */                                                              \
  NAME(Supporters, KavonPlayArea)                                                   \
  NAME(OfficerPile, KavonPlayArea)                                                  \
  NAME(TrainDiscard, KavonPlayArea)                                                 \
  NAME(Base, KavonEntity)                                                           \
  NAME(Sympathy, KavonEntity)                                                       \
  /* The wanderers */                                                               \
  NAME(Wendrik, KavonEntity) /* the pawn */                                         \
  NAME(RelationshipMarker, KavonEntity)                                             \
  NAME(Satchel, KavonItemArea)                                                      \
  NAME(TeaArea, KavonItemArea)                                                      \
  NAME(GoldArea, KavonItemArea)                                                     \
  NAME(BagArea, KavonItemArea)                                                      \
  NAME(ActiveCardArea, KavonPlayArea)                                               \
  NAME(QuestDiscard, KavonPlayArea)                                                 \
  NAME(BattleTrack, KavonItemArea) /* these two: only the automated wanderer */     \
  NAME(ActiveQuestArea, KavonPlayArea)                                              \
  /* The trading faction */                                                         \
  NAME(Payments, KavonPlayArea)                                                     \
  NAME(Funds, KavonPlayArea)                                                        \
  NAME(Committed, KavonPlayArea)                                                    \
  NAME(TradePost, KavonEntity)                                                      \
  NAME(Services, KavonEntity)                                                       \
  /* The cult */                                                                    \
  NAME(Acolytes, KavonPlayArea)                                                     \
  NAME(LostSouls, KavonPlayArea)                                                    \
  NAME(Gardens, KavonPlayArea)                                                      \
  NAME(RevealArea, KavonPlayArea)                                                   \
  NAME(GardensTrack, KavonEntity)                                                   \
  NAME(Garden, KavonEntity)                                                         \
  NAME(OutcastMarker, KavonEntity)                                                  \
  /* Automated opponents */                                                         \
  NAME(ActiveOrderZone, KavonPlayArea)                                              \
  NAME(TickwellPersonality, KavonPlayArea)                                          \
  NAME(PersonalityCard, KavonPersonality)

namespace EntityNames {
// For example, NAME(Deck, KavonPlayArea) becomes: inline constexpr const char* Deck = "Deck"; so
// the identifier and its text can't drift apart. Class is unused here, but the parameter has to
// exist because the entries pass two arguments. With inline, all source files share one variable
// instead of each getting its own copy. The constants are plain pointers, so == between two of
// them compares addresses; convert one side to std::string_view to compare the text.
#define DECLARE_ENTITY_NAME(name, Class) inline constexpr const char* name = #name;
ENTITY_NAMES(DECLARE_ENTITY_NAME)
#undef DECLARE_ENTITY_NAME
}  // namespace EntityNames

// Rebuilds a stored entity that has one of these names. Returns nullptr for any other name.
Entity* RebuildByName(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

}  // namespace game
