#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/attributes/attribute_table.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"

namespace foundation {
class AttributeDefinitions;
class LocalizableText;
class LocalizableTextVariables;
class ReadOnlyAttributes;
}  // namespace foundation

namespace game {

class KavonPlayerMatchInitData;
struct AidInfo;
struct CombatInfo;
struct MoveInfo;
struct Objective;
struct PathSegment;
struct QuestInfo;
struct ServiceInfo;
struct TrackPositionInfo;

#define KAVON_ATTRIBUTES(KEY)                                                                                       \
  KEY(NodeType, 500000, EnumKey<NodeTypes>)                                                                         \
  KEY(Suit, 500001, EnumKey<Suits>)                                                                                 \
  KEY(Index, 500002, IntKey)             /* of a board node or a faction */                                         \
  KEY(BuildableSpots, 500003, IntKey)    /* of a clearing */                                                        \
  KEY(StartingLocation, 500004, BoolKey) /* of a clearing where a faction may begin */                              \
  KEY(ItemType, 500005, EnumKey<ItemTypes>)                                                                         \
  KEY(ItemSource, 500124, EnumKey<ItemSources>)                                                                     \
  KEY(Neighbors, 500006, ListKey<EntityID>)                                                                         \
  KEY(Phase, 500007, EnumKey<Phases>) /* of the turn */                                                             \
  KEY(BuildingType, 500008, EnumKey<BuildingTypes>)                                                                 \
  KEY(PieceType, 500009, EnumKey<PieceTypes>)                                                                       \
  KEY(TokenType, 500010, EnumKey<TokenTypes>)                                                                       \
  KEY(Faction, 500011, EnumKey<Factions>)                                                                           \
  KEY(DecreeList, 500012, ListKey<DecreeTypes>) /* the column of a pile, or those of a leader's viziers */          \
  KEY(StatusList, 500013, ListKey<Statuses>)    /* of an item, a card or a piece */                                 \
  KEY(ItemList, 500014, ListKey<ItemTypes>)     /* that a card gives, a character brings or a quest takes */        \
  KEY(AbilityType, 500015, EnumKey<AbilityTypes>)                                                                   \
  KEY(CraftCost, 500016, ListKey<Suits>) /* the suits of the crafting pieces that a card uses */                    \
  KEY(VictoryPoints, 500017, IntKey)                                                                                \
  KEY(CraftingType, 500018, EnumKey<CraftingTypes>)                                                                 \
  KEY(RemainingActions, 500019, IntKey) /* of a player, this turn */                                                \
  KEY(Winner, 500020, ValueKey<AccountID>)                                                                          \
  KEY(AbilityIDs, 500021, ListKey<AbilityID>) /* that a card or a faction comes with */                             \
  KEY(GameText, 500022, ObjectKey<LocalizableText>)                                                                 \
  KEY(CombatDetails, 500023, ObjectKey<CombatInfo>) /* the battle in progress */                                    \
  KEY(CardTraits, 500024, ListKey<CardTrait>)                                                                       \
  KEY(ArchID, 500025, ValueKey<ArchetypeID>) /* the content that an entity was made of */                           \
  KEY(CardImage, 10020, TextKey)                                                                                    \
  KEY(AidInformation, 500026, ObjectKey<AidInfo>)                                                                   \
  KEY(AidGivenThisTurn, 500027, IntKey)                                                                             \
  KEY(QuestInformation, 500028, ObjectKey<QuestInfo>)                                                               \
  KEY(ActivatedDominance, 500029, EnumKey<Suits>) /* the suit of the card; its player scores no more points */      \
  KEY(CoalitionWith, 500030, EnumKey<Factions>)   /* the faction that a wanderer has joined */                      \
  KEY(HasRecruited, 500031, BoolKey)                                                                                \
  KEY(MoveInformation, 500032, ObjectKey<MoveInfo>)                                                                 \
  KEY(RelationshipStatus, 500033, IntKey)                     /* 0 is hostile, above 3 allied */                    \
  KEY(PossibleAvailableSelections, 500034, ListKey<EntityID>) /* the abilities that have a button */                \
  KEY(TrackInfo, 500035, ListKey<TrackPositionInfo>)          /* the slots of a track of buildings or tokens */     \
  KEY(FieldHospitalLocations, 500036, MapKey<EntityID, std::vector<int>>) /* warriors lost there each time */       \
  KEY(PlayerTurnLocation, 500037, IntKey) /* the step at which a turn or the set-up continues */                    \
  KEY(Cost, 500038, IntKey)                                                                                         \
  KEY(ChosenAbility, 500039, ValueKey<EntityID>) /* the ability in progress */                                      \
  KEY(CurrentTurnPlayer, 500040, ValueKey<AccountID>)                                                               \
  KEY(Disabled, 500041, BoolKey)                                                                                    \
  KEY(SelectionPhase, 500042, IntKey)                                                                               \
  KEY(InTurmoil, 500043, BoolKey)                                                                                   \
  KEY(EndDaylight, 500044, BoolKey)                                                                                 \
  KEY(AnimationSourceOverrides, 500045, MapKey<EntityID, EntityID>) /* where pieces seem to come from */            \
  KEY(VfxSequenceNameOverrides, 500046, MapKey<EntityID, std::string>)                                              \
  KEY(RulingFaction, 500047, EnumKey<Factions>)                                                                     \
  KEY(AILevel, 500048, IntKey)                                           /* of a computer player */                 \
  KEY(AnimationDestinationOverrides, 500049, MapKey<EntityID, EntityID>) /* where pieces seem to go */              \
  KEY(OverridePossibleAvailableSelections, 500050, ListKey<AbilityID>)   /* the abilities that a lesson offers */   \
  KEY(Objectives, 500051, ListKey<Objective>)                                                                       \
  KEY(CompletedObjectives, 500052, ListKey<int>)                                                                    \
  KEY(CompletedScenarioTasks, 500053, BoolKey)                                                                      \
  KEY(TutorialDisabledActions, 500054, ListKey<std::string>) /* what a lesson has disabled, by name */              \
  KEY(OverrideRollAmount, 500055, IntKey)                                                                           \
  KEY(HiddenVisualElements, 500056, ListKey<std::string>)                                                           \
  KEY(SelectionStepOneOnly, 500057, BoolKey)                                                                        \
  KEY(StartingOrder, 500058, IntKey) /* the place in the order of play that the settings ask for */                 \
  KEY(SelectionStepTwoOnly, 500059, BoolKey)                                                                        \
  KEY(VFXTags, 500060, ListKey<std::string>)                                                                        \
  KEY(DrawRate, 500061, IntKey)                                                                                     \
  KEY(NonSelectionPromptText, 500062, ObjectKey<LocalizableTextVariables>) /* for players who aren't being asked */ \
  KEY(StartingCameraAnchor, 500063, TextKey)                                                                        \
  KEY(SkipCameraIntro, 500064, BoolKey)                                                                             \
  KEY(ShowSkipButton, 500065, BoolKey)                                                                              \
  KEY(CardValue, 500066, IntKey) /* what the card is worth to a computer player */                                  \
  KEY(HaveMarched, 500067, BoolKey)                                                                                 \
  KEY(MidMarch, 500069, BoolKey)                                                                                    \
  KEY(HasDrawnForReconnect, 500070, BoolKey)               /* from the evening's draw to the last discard */        \
  KEY(ChosenCardForExhausting, 500071, ValueKey<EntityID>) /* any further entity that a step records */             \
  KEY(DamageThreeItems, 500072, BoolKey)                                                                            \
  KEY(AidedThisGame, 500073, ListKey<Factions>)                                                                     \
  KEY(HasTurmoiledThisGame, 500074, BoolKey)                                                                        \
  KEY(LastOverworkRound, 500075, IntKey)                                                                            \
  KEY(OutrageLocation, 500076, ValueKey<EntityID>)                                                                  \
  KEY(RiverNeighbors, 500077, ListKey<EntityID>)                                                                    \
  KEY(OutrageHand, 500078, ListKey<EntityID>)                                                                       \
  KEY(ShowDecreeMinimize, 500080, BoolKey)                                                                          \
  KEY(ThisWillEndTurnIfPassed, 500081, BoolKey)                                                                     \
  KEY(DisabledMoveTags, 500082, ListKey<std::string>)                                                               \
  KEY(PerFactionCardValue, 500083, MapKey<Factions, int>) /* added to CardValue for single factions */              \
  KEY(FirePostQuest, 500084, BoolKey)                                                                               \
  KEY(RememberedDominanceCards, 500085, SetKey<Suits>) /* the suits that can be claimed, for a computer player */   \
  KEY(HighestLevelReached, 500086, BoolKey)                                                                         \
  KEY(CanActivateDominance, 500087, BoolKey)                                                                        \
  KEY(GeneralPhaseButton, 500088, EnumKey<PhaseButtonTypes>)                                                        \
  KEY(StepTwoSelectionPhaseButton, 500089, MapKey<EntityID, PhaseButtonTypes>) /* by the entity chosen first */     \
  KEY(DecreesAssignedThisTurn, 500090, ListKey<EntityID>)                                                           \
  KEY(ConfirmedDecreeSelection, 500091, BoolKey)                                                                    \
  KEY(WendrikCharacter, 500092, EnumKey<WendrikCharacters>)                                                         \
  KEY(GameTextWithVars, 500093, ObjectKey<LocalizableTextVariables>)                                                \
  KEY(VornbotDifficulty, 500094, EnumKey<game::VornbotDifficulty>)                                                  \
  KEY(VornbotTrait, 500095, BoolKey)                                                                                \
  KEY(PriorityMarker, 500096, IntKey) /* of a clearing, for automated opponents */                                  \
  KEY(CoopWinners, 500097, ListKey<AccountID>)                                                                      \
  KEY(AnalyticsGameID, 500098, ValueKey<GameID>)                                                                    \
  KEY(IsEscalatedDaylight, 500099, BoolKey)                                                                         \
  KEY(FieldHospitalAtKeep, 500100, BoolKey)                                                                         \
  KEY(ZoomArea, 500101, ValueKey<EntityID>)                                                                         \
  KEY(PassedToPlayerID, 500102, ValueKey<AccountID>) /* who holds the device */                                     \
  KEY(LogHeaderType, 500103, EnumKey<LogHeaders>)                                                                   \
  KEY(ElectricSkerraExtraHit, 500104, BoolKey)                                                                      \
  KEY(ForceLost, 500105, BoolKey)                                                                                   \
  KEY(ElectricSkerraSuitsProcessed, 500106, ListKey<Suits>)                                                         \
  KEY(ChosenTargets, 500107, ListKey<EntityID>)                                                                     \
  KEY(MechOstrelBuiltThisTurn, 500108, BoolKey)                                                                     \
  KEY(MechOstrelMovedThisTurn, 500109, BoolKey)                                                                     \
  KEY(WendbotDaylightIndex, 500110, IntKey)                                                                         \
  KEY(ActiveOrderSuit, 500111, ValueKey<Suits>) /* Invalid without an order card */                                 \
  KEY(FirstPlayer, 500112, ValueKey<AccountID>)                                                                     \
  KEY(DecreeType, 500113, EnumKey<DecreeTypes>)                                                                     \
  KEY(RuinLocation, 500114, BoolKey)                                                                                \
  KEY(DeliveryChallengePresents, 500115, IntKey)                                                                    \
  KEY(RecentlyOutragedBy, 500116, SetKey<AccountID>)                                                                \
  KEY(ChosenEntity, 500117, ValueKey<EntityID>)                                                                     \
  KEY(SlippedLocation, 500118, ValueKey<EntityID>)                                                                  \
  KEY(MoveInformation2, 500119, ObjectKey<MoveInfo>) /* the second move that an undo node records */                \
  KEY(ChosenCraftCard, 500120, ValueKey<EntityID>)                                                                  \
  KEY(PendingFavorClearings, 500121, ListKey<EntityID>)                                                             \
  KEY(ScenarioName, 500122, TextKey)                                                                                \
  KEY(EbblingServicePrices, 500123, MapKey<game::EbblingService, int>)                                              \
  KEY(OutcastType, 500125, EnumKey<OutcastTypes>)                                                                   \
  KEY(FundsPaidForCurrentAction, 500126, ListKey<EntityID>) /* on an undo node, whatever the step was paid with */  \
  KEY(ScoredSuits, 500127, ListKey<Suits>)                                                                          \
  KEY(ExhaustedCraftingSuits, 500128, MapKey<Suits, int>)                                                           \
  KEY(ZealwakeLocations, 500129, ListKey<EntityID>)     /* of lost gardens that still cost a card */                \
  KEY(ContentsSeenByPlayers, 500130, ListKey<EntityID>) /* the players who know the items in a ruin */              \
  KEY(RemainingBuyableEbblingServices, 500131, IntKey)                                                              \
  KEY(EbblingService, 500132, EnumKey<game::EbblingService>)                                                        \
  KEY(BoughtEbblingServices, 500133, ListKey<game::EbblingService>)                                                 \
  KEY(EbblingServiceInformation, 500134, ObjectKey<ServiceInfo>)                                                    \
  KEY(EbblingLostTradePosts, 500135, ListKey<EntityID>) /* for which funds still have to be discarded */            \
  KEY(CurrentRiverFish, 500136, MapKey<PathSegment, Suits>)                                                         \
  KEY(CollectedFish, 500137, MapKey<Suits, int>)                                                                    \
  KEY(ForcePricesChoice, 500138, MapKey<game::EbblingService, int>)                                                 \
  KEY(FilterPricesChoice, 500139, MapKey<game::EbblingService, int>)                                                \
  KEY(ConspiraciesThisTurn, 500140, IntKey)                                                                         \
  KEY(RevealedHand, 500141, ListKey<EntityID>)                                                                      \
  KEY(TurnsSinceLastDoubleFish, 500142, IntKey)                                                                     \
  KEY(MidInstigateBattle, 500143, BoolKey)                                                                          \
  KEY(TargetEntityName, 500144, TextKey)                                                                            \
  KEY(KavonHinting, 500145, MapKey<EntityID, std::shared_ptr<ReadOnlyAttributes>>) /* hints shown at the targets */ \
  KEY(WillCauseOutrage, 500146, BoolKey)                                                                            \
  KEY(ForceBlockCameraMove, 500147, BoolKey)                                                                        \
  KEY(CurrentSelectionPlayer, 500148, ValueKey<AccountID>) /* who is being asked */                                 \
  KEY(RecordedBoughtServicesThisGame, 500149, MapKey<int, OrderedMap<game::EbblingService, int>>) /* by turn */     \
  KEY(PlacedWoodThisTurnAtSawmills, 500150, ListKey<EntityID>)                                                      \
  KEY(DialogScope, 500151, TextKey)                                                                                 \
  KEY(PlayerMatchInitData, 500152, ObjectKey<KavonPlayerMatchInitData>)                                             \
  KEY(ActionLogCard, 500153, ValueKey<EntityID>)                                                                    \
  KEY(EscalatedBattleClearings, 500154, ListKey<EntityID>)                                                          \
  KEY(Viziers, 500155, ListKey<EntityID>) /* the two viziers of the decree faction */                               \
  KEY(CraftsTakenBack, 500156, IntKey)    /* undone crafts that an achievement has counted */                       \
  KEY(ClientVersion, 10571, TextKey)                                                                                \
  KEY(ClientPlatform, 10572, TextKey)

// The attributes that this game sets on entities, content, undo nodes and messages. Most names say what the attribute
// means and what it belongs to: a Suit belongs to a card or a clearing, for example. The other attributes have a remark
// in the list above. It names one use, but there may be others.
namespace KavonAttributes {
DECLARE_ATTRIBUTES(KAVON_ATTRIBUTES)

// Returns all attributes that a match may contain: those above, then those of the engine, then the core attributes. A
// key that both the engine and the core define is taken from the core attributes.
const AttributeDefinitions& Definitions();
}  // namespace KavonAttributes

}  // namespace game
