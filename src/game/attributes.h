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

#define KAVON_ATTRIBUTES(KEY)                                                                                      \
  KEY(NodeType, 500000, EnumKey<NodeTypes>)                                                                        \
  KEY(Suit, 500001, EnumKey<Suits>)                                                                                \
  KEY(Index, 500002, IntKey)             /* of a board node or a faction */                                        \
  KEY(BuildableSpots, 500003, IntKey)    /* of a clearing */                                                       \
  KEY(StartingLocation, 500004, BoolKey) /* of a clearing where a faction may begin */                             \
  KEY(ItemType, 500005, EnumKey<ItemTypes>)                                                                        \
  KEY(ItemSource, 500124, EnumKey<ItemSources>)                                                                    \
  KEY(Neighbors, 500006, ListKey<EntityID>)                                                                        \
  KEY(Phase, 500007, EnumKey<Phases>) /* of the turn */                                                            \
  KEY(BuildingType, 500008, EnumKey<BuildingTypes>)                                                                \
  KEY(PieceType, 500009, EnumKey<PieceTypes>)                                                                      \
  KEY(TokenType, 500010, EnumKey<TokenTypes>)                                                                      \
  KEY(Faction, 500011, EnumKey<Factions>)                                                                          \
  KEY(DecreeList, 500012, ListKey<DecreeTypes>) /* of a leader: the columns of its viziers */                      \
  KEY(StatusList, 500013, ListKey<Statuses>)    /* of an item */                                                   \
  KEY(ItemList, 500014, ListKey<ItemTypes>)     /* that a card gives, a character brings or a quest takes */       \
  KEY(AbilityType, 500015, EnumKey<AbilityTypes>)                                                                  \
  KEY(CraftCost, 500016, ListKey<Suits>) /* the suits of the crafting pieces that a card uses */                   \
  KEY(VictoryPoints, 500017, IntKey)                                                                               \
  KEY(CraftingType, 500018, EnumKey<CraftingTypes>)                                                                \
  KEY(RemainingActions, 500019, IntKey) /* of a player, this turn */                                               \
  KEY(Winner, 500020, ValueKey<AccountID>)                                                                         \
  KEY(AbilityIDs, 500021, ListKey<AbilityID>) /* that a card or a faction comes with */                            \
  KEY(GameText, 500022, ObjectKey<LocalizableText>)                                                                \
  KEY(CombatDetails, 500023, ObjectKey<CombatInfo>) /* the battle in progress */                                   \
  KEY(CardTraits, 500024, ListKey<CardTrait>)                                                                      \
  KEY(ArchID, 500025, ValueKey<ArchetypeID>) /* the content that an entity was made of */                          \
  KEY(CardImage, 10020, TextKey)                                                                                   \
  KEY(AidInformation, 500026, ObjectKey<AidInfo>)                                                                  \
  KEY(AidGivenThisTurn, 500027, IntKey)                                                                            \
  KEY(QuestInformation, 500028, ObjectKey<QuestInfo>)                                                              \
  KEY(ActivatedDominance, 500029, EnumKey<Suits>) /* of a player, who scores no more points */                     \
  KEY(CoalitionWith, 500030, EnumKey<Factions>)   /* of a wanderer */                                              \
  KEY(HasRecruited, 500031, BoolKey)                                                                               \
  KEY(MoveInformation, 500032, ObjectKey<MoveInfo>)                                                                \
  KEY(RelationshipStatus, 500033, IntKey)                     /* 0 is hostile, above 3 allied */                   \
  KEY(PossibleAvailableSelections, 500034, ListKey<EntityID>) /* all abilities that a player is ever offered */    \
  KEY(TrackInfo, 500035, ListKey<TrackPositionInfo>)          /* of an area whose pieces leave it in order */      \
  KEY(FieldHospitalLocations, 500036, MapKey<EntityID, std::vector<int>>) /* the warriors lost there */            \
  KEY(PlayerTurnLocation, 500037, IntKey) /* the step at which a turn or the set-up goes on */                     \
  KEY(Cost, 500038, IntKey)                                                                                        \
  KEY(ChosenAbility, 500039, ValueKey<EntityID>) /* the one in progress */                                         \
  KEY(CurrentTurnPlayer, 500040, ValueKey<AccountID>)                                                              \
  KEY(Disabled, 500041, BoolKey)                                                                                   \
  KEY(SelectionPhase, 500042, IntKey)                                                                              \
  KEY(InTurmoil, 500043, BoolKey)                                                                                  \
  KEY(EndDaylight, 500044, BoolKey)                                                                                \
  KEY(AnimationSourceOverrides, 500045, MapKey<EntityID, EntityID>) /* where pieces seem to come from */           \
  KEY(VfxSequenceNameOverrides, 500046, MapKey<EntityID, std::string>)                                             \
  KEY(RulingFaction, 500047, EnumKey<Factions>)                                                                    \
  KEY(AILevel, 500048, IntKey)                                           /* of a computer player */                \
  KEY(AnimationDestinationOverrides, 500049, MapKey<EntityID, EntityID>) /* and to go */                           \
  KEY(OverridePossibleAvailableSelections, 500050, ListKey<AbilityID>)   /* all that a lesson offers */            \
  KEY(Objectives, 500051, ListKey<Objective>)                                                                      \
  KEY(CompletedObjectives, 500052, ListKey<int>)                                                                   \
  KEY(CompletedScenarioTasks, 500053, BoolKey)                                                                     \
  KEY(TutorialDisabledActions, 500054, ListKey<std::string>) /* steps that a player is not asked to take */        \
  KEY(OverrideRollAmount, 500055, IntKey)                                                                          \
  KEY(HiddenVisualElements, 500056, ListKey<std::string>)                                                          \
  KEY(SelectionStepOneOnly, 500057, BoolKey)                                                                       \
  KEY(StartingOrder, 500058, IntKey) /* of a player, among the seats */                                            \
  KEY(SelectionStepTwoOnly, 500059, BoolKey)                                                                       \
  KEY(VFXTags, 500060, ListKey<std::string>)                                                                       \
  KEY(DrawRate, 500061, IntKey)                                                                                    \
  KEY(NonSelectionPromptText, 500062, ObjectKey<LocalizableTextVariables>) /* for those who are not being asked */ \
  KEY(StartingCameraAnchor, 500063, TextKey)                                                                       \
  KEY(SkipCameraIntro, 500064, BoolKey)                                                                            \
  KEY(ShowSkipButton, 500065, BoolKey)                                                                             \
  KEY(CardValue, 500066, IntKey) /* to a computer player */                                                        \
  KEY(HaveMarched, 500067, BoolKey)                                                                                \
  KEY(MidMarch, 500069, BoolKey)                                                                                   \
  KEY(HasDrawnForReconnect, 500070, BoolKey)               /* this evening, and may hold too many cards */         \
  KEY(ChosenCardForExhausting, 500071, ValueKey<EntityID>) /* whatever second thing a step notes down */           \
  KEY(DamageThreeItems, 500072, BoolKey)                                                                           \
  KEY(AidedThisGame, 500073, ListKey<Factions>)                                                                    \
  KEY(HasTurmoiledThisGame, 500074, BoolKey)                                                                       \
  KEY(LastOverworkRound, 500075, IntKey)                                                                           \
  KEY(OutrageLocation, 500076, ValueKey<EntityID>)                                                                 \
  KEY(RiverNeighbors, 500077, ListKey<EntityID>)                                                                   \
  KEY(OutrageHand, 500078, ListKey<EntityID>)                                                                      \
  KEY(ShowDecreeMinimize, 500080, BoolKey)                                                                         \
  KEY(ThisWillEndTurnIfPassed, 500081, BoolKey)                                                                    \
  KEY(DisabledMoveTags, 500082, ListKey<std::string>)                                                              \
  KEY(PerFactionCardValue, 500083, MapKey<Factions, int>) /* added for a computer player */                        \
  KEY(FirePostQuest, 500084, BoolKey)                                                                              \
  KEY(RememberedDominanceCards, 500085, SetKey<Suits>) /* that lie open, to a computer player */                   \
  KEY(HighestLevelReached, 500086, BoolKey)                                                                        \
  KEY(CanActivateDominance, 500087, BoolKey)                                                                       \
  KEY(GeneralPhaseButton, 500088, EnumKey<PhaseButtonTypes>)                                                       \
  KEY(StepTwoSelectionPhaseButton, 500089, MapKey<EntityID, PhaseButtonTypes>) /* by what was chosen first */      \
  KEY(DecreesAssignedThisTurn, 500090, ListKey<EntityID>)                                                          \
  KEY(ConfirmedDecreeSelection, 500091, BoolKey)                                                                   \
  KEY(WendrikCharacter, 500092, EnumKey<WendrikCharacters>)                                                        \
  KEY(GameTextWithVars, 500093, ObjectKey<LocalizableTextVariables>)                                               \
  KEY(VornbotDifficulty, 500094, EnumKey<game::VornbotDifficulty>)                                                 \
  KEY(VornbotTrait, 500095, BoolKey)                                                                               \
  KEY(PriorityMarker, 500096, IntKey) /* of a clearing, for automated opponents */                                 \
  KEY(CoopWinners, 500097, ListKey<AccountID>)                                                                     \
  KEY(AnalyticsGameID, 500098, ValueKey<GameID>)                                                                   \
  KEY(IsEscalatedDaylight, 500099, BoolKey)                                                                        \
  KEY(FieldHospitalAtKeep, 500100, BoolKey)                                                                        \
  KEY(ZoomArea, 500101, ValueKey<EntityID>)                                                                        \
  KEY(PassedToPlayerID, 500102, ValueKey<AccountID>) /* who holds the device */                                    \
  KEY(LogHeaderType, 500103, EnumKey<LogHeaders>)                                                                  \
  KEY(ElectricSkerraExtraHit, 500104, BoolKey)                                                                     \
  KEY(ForceLost, 500105, BoolKey)                                                                                  \
  KEY(ElectricSkerraSuitsProcessed, 500106, ListKey<Suits>)                                                        \
  KEY(ChosenTargets, 500107, ListKey<EntityID>)                                                                    \
  KEY(MechOstrelBuiltThisTurn, 500108, BoolKey)                                                                    \
  KEY(MechOstrelMovedThisTurn, 500109, BoolKey)                                                                    \
  KEY(WendbotDaylightIndex, 500110, IntKey)                                                                        \
  KEY(ActiveOrderSuit, 500111, ValueKey<Suits>) /* Invalid without an order card */                                \
  KEY(FirstPlayer, 500112, ValueKey<AccountID>)                                                                    \
  KEY(DecreeType, 500113, EnumKey<DecreeTypes>)                                                                    \
  KEY(RuinLocation, 500114, BoolKey)                                                                               \
  KEY(DeliveryChallengePresents, 500115, IntKey)                                                                   \
  KEY(RecentlyOutragedBy, 500116, SetKey<AccountID>)                                                               \
  KEY(ChosenEntity, 500117, ValueKey<EntityID>)                                                                    \
  KEY(SlippedLocation, 500118, ValueKey<EntityID>)                                                                 \
  KEY(MoveInformation2, 500119, ObjectKey<MoveInfo>) /* of an undo node that holds two moves */                    \
  KEY(ChosenCraftCard, 500120, ValueKey<EntityID>)                                                                 \
  KEY(PendingFavorClearings, 500121, ListKey<EntityID>)                                                            \
  KEY(ScenarioName, 500122, TextKey)                                                                               \
  KEY(EbblingServicePrices, 500123, MapKey<game::EbblingService, int>)                                             \
  KEY(OutcastType, 500125, EnumKey<OutcastTypes>)                                                                  \
  KEY(FundsPaidForCurrentAction, 500126, ListKey<EntityID>) /* on an undo node, whatever the step was paid with */ \
  KEY(ScoredSuits, 500127, ListKey<Suits>)                                                                         \
  KEY(ExhaustedCraftingSuits, 500128, MapKey<Suits, int>)                                                          \
  KEY(ZealwakeLocations, 500129, ListKey<EntityID>)     /* of lost gardens that are yet to be settled */           \
  KEY(ContentsSeenByPlayers, 500130, ListKey<EntityID>) /* of a ruin */                                            \
  KEY(RemainingBuyableEbblingServices, 500131, IntKey)                                                             \
  KEY(EbblingService, 500132, EnumKey<game::EbblingService>)                                                       \
  KEY(BoughtEbblingServices, 500133, ListKey<game::EbblingService>)                                                \
  KEY(EbblingServiceInformation, 500134, ObjectKey<ServiceInfo>)                                                   \
  KEY(EbblingLostTradePosts, 500135, ListKey<EntityID>) /* that are yet to be settled */                           \
  KEY(CurrentRiverFish, 500136, MapKey<PathSegment, Suits>)                                                        \
  KEY(CollectedFish, 500137, MapKey<Suits, int>)                                                                   \
  KEY(ForcePricesChoice, 500138, MapKey<game::EbblingService, int>)                                                \
  KEY(FilterPricesChoice, 500139, MapKey<game::EbblingService, int>)                                               \
  KEY(ConspiraciesThisTurn, 500140, IntKey)                                                                        \
  KEY(RevealedHand, 500141, ListKey<EntityID>)                                                                     \
  KEY(TurnsSinceLastDoubleFish, 500142, IntKey)                                                                    \
  KEY(MidInstigateBattle, 500143, BoolKey)                                                                         \
  KEY(TargetEntityName, 500144, TextKey)                                                                           \
  KEY(KavonHinting, 500145, MapKey<EntityID, std::shared_ptr<ReadOnlyAttributes>>) /* shown at targets */          \
  KEY(WillCauseOutrage, 500146, BoolKey)                                                                           \
  KEY(ForceBlockCameraMove, 500147, BoolKey)                                                                       \
  KEY(CurrentSelectionPlayer, 500148, ValueKey<AccountID>) /* who is being asked */                                \
  KEY(RecordedBoughtServicesThisGame, 500149, MapKey<int, OrderedMap<game::EbblingService, int>>) /* by turn */    \
  KEY(PlacedWoodThisTurnAtSawmills, 500150, ListKey<EntityID>)                                                     \
  KEY(DialogScope, 500151, TextKey)                                                                                \
  KEY(PlayerMatchInitData, 500152, ObjectKey<KavonPlayerMatchInitData>)                                            \
  KEY(ActionLogCard, 500153, ValueKey<EntityID>)                                                                   \
  KEY(EscalatedBattleClearings, 500154, ListKey<EntityID>)                                                         \
  KEY(Viziers, 500155, ListKey<EntityID>) /* of the faction of the decree: its own two */                          \
  KEY(CraftsTakenBack, 500156, IntKey)    /* that have counted for an achievement */                               \
  KEY(ClientVersion, 10571, TextKey)                                                                               \
  KEY(ClientPlatform, 10572, TextKey)

// What the board game writes on its entities, content, undo nodes and questions. A key without a remark is what its
// name says, and belongs to whatever it describes.
namespace KavonAttributes {
DECLARE_ATTRIBUTES(KAVON_ATTRIBUTES)

// These keys, those of the engine and the core keys, in this order: all that a match may hold. Where the engine's and
// the core table have the same key, it is the core table's.
const AttributeDefinitions& Definitions();
}  // namespace KavonAttributes

}  // namespace game
