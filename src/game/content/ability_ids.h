/*
 * Gives each ability a fixed value by which content and code refer to it. The constants hold no
 * behavior: cards.cpp, for example, puts them into the AbilityIDs attribute of a card, and that
 * list is what ties an ability to the card. Being inline and constexpr, they can stand in
 * constexpr tables and be included in many source files without a second definition. A new ability
 * needs a value that no other ability has, or the two couldn't be told apart.
 */
#pragma once

#include "foundation/ids/typed_id.h"
#include "game/game.h"

// The identifiers of all abilities. Saved matches and messages contain them, so they must never change.
namespace game::abilities {

// ---- The industrial faction

inline constexpr AbilityID MarchAbility{"2e5ac526-b11d-460b-9a6f-cbe9fcff3a33"};
inline constexpr AbilityID BattleAbility{"a3c64eaf-8a29-48f0-bfd3-c2dfcfaf742a"};
inline constexpr AbilityID RecruitAbility{"4d2d4ec7-6dd3-49d7-b339-ab60ce1ef60e"};
inline constexpr AbilityID OverworkAbility{"9e2ee625-9376-43a9-9d7a-923166a77337"};
// Saved matches hold the value and not the name of the constant, so a constant can be renamed
// without harm to them, but its value can't be changed.
inline constexpr AbilityID SpendBirdForAction{"765b65c7-83df-49f9-8f26-b3a699ec9686"};
inline constexpr AbilityID BuildAbility{"6f05f4a3-7d0e-412e-b272-f0543934f427"};

// ---- The insurgent faction

inline constexpr AbilityID MobilizeAbility{"3749e444-41ce-416f-b833-f9e7c4f60332"};
inline constexpr AbilityID TrainAbility{"1c52ddd9-5246-4894-9ba4-71b5daf611de"};
inline constexpr AbilityID OrganizeAbility{"58fd70a7-a8c0-4ff7-b92b-bd23c50dd008"};
inline constexpr AbilityID FenlowAllianceMoveAbility{"9da388ae-dcc2-411b-b802-6da03a720c5e"};
// Recruiting has a separate identifier here, in RecruitAbility, in CultRecruitAbility and in
// EbblingRecruitAbility. A comparison with one of them doesn't match the others, so a rule meant
// for all four must name each.
inline constexpr AbilityID FenlowAllianceRecruitAbility{"8bbdd5f8-e451-4556-aa4c-91e88dbdae2e"};

// ---- The wanderer

inline constexpr AbilityID WendrikAidAbility{"38a24aa6-9b73-4986-80f2-91ad1dd60768"};
inline constexpr AbilityID WendrikBattleAbility{"c637744a-42b0-4ad4-b82b-2352b150d7cf"};
inline constexpr AbilityID WendrikExploreAbility{"5d5df33b-d6d4-4676-8218-faf4eaa282fa"};
inline constexpr AbilityID WendrikMoveAbility{"fc7e212c-0a07-4b79-860c-93f14b7679a9"};
inline constexpr AbilityID WendrikQuestAbility{"319b3261-f246-4720-b28a-aa43bbea50f6"};
inline constexpr AbilityID WendrikRepairAbility{"20d258f1-a45d-4f62-ab2d-7efa2d6b5313"};
inline constexpr AbilityID WendrikStrikeAbility{"d0f62d6b-135f-45bc-9164-0299dd06aeb6"};

// ---- The cult

inline constexpr AbilityID CultCrusadeBattleAbility{"452448f2-d906-481a-a882-25abbf06e8bf"};
inline constexpr AbilityID CultCrusadeMoveAndBattleAbility{"54f71427-a9a2-4242-9a43-33c4bb6d91d7"};
inline constexpr AbilityID CultConvertAbility{"865de63d-a6bf-40fe-acd2-fe8edbde4ec9"};
inline constexpr AbilityID CultSanctifyAbility{"1928e5c9-37be-4f97-b527-b11cf4768da6"};
inline constexpr AbilityID CultBuildAbility{"f263f8c6-0054-4b32-8783-af0e35836d79"};
inline constexpr AbilityID CultRecruitAbility{"740b5646-260e-4463-b45c-98542b3488c9"};
inline constexpr AbilityID CultScoreAbility{"1380b7a9-446b-4046-829c-f88cd9abee2e"};
inline constexpr AbilityID CultSacrificeAbility{"73b83017-8e64-4b7d-92a1-99aa47fa74b9"};

// ---- The trading faction

inline constexpr AbilityID EbblingBattleAbility{"985fc7f9-e3d5-4634-b1f2-b8ce024a43f5"};
inline constexpr AbilityID EbblingCraftAbility{"ad73dd7c-b3bc-4f92-982f-967a485d92d8"};
inline constexpr AbilityID EbblingDrawAbility{"93e26866-1865-4875-8766-82bbf13c0e3a"};
inline constexpr AbilityID EbblingEstablishTradePostAbility{"a8aa32ec-557e-4bba-ac88-4989a15eebe4"};
inline constexpr AbilityID EbblingExportAbility{"50b778a1-2dc6-440d-975d-0c8db52abd8e"};
inline constexpr AbilityID EbblingMoveAbility{"616b238b-abad-4125-98ea-b84438a27b16"};
inline constexpr AbilityID EbblingRecruitAbility{"1aa83c65-667f-4a04-b93b-2e7ac943de10"};

// ---- Crafting

inline constexpr AbilityID CraftAbility{"35820b25-8d37-485d-95a7-dc1e491b438c"};
// Marks the cards that can be crafted: in cards.cpp, the favor, item and persistent cards list it,
// while ambush and dominance cards don't. For a card from the persistentCards table, it comes
// second, after the card's own ability.
inline constexpr AbilityID CardCraftAbility{"974e1c59-d383-47ae-8295-c3d646d5abf8"};

// ---- Cards

inline constexpr AbilityID TwindrawAbility{"3b8be1dc-f0d5-4b5d-af17-2bd7cd161533"};
// Each ability in this section belongs to one row of persistentCards in cards.cpp. Only that table
// pairs them, as the names differ: this one goes with DuskMoveRabbit, BackblowAbility with
// CounterHitBird and LandtitheAbility with RuleTallyBird.
inline constexpr AbilityID DusktrekAbility{"9c0be86e-2fc1-4dc1-aaa2-4dd573413032"};
inline constexpr AbilityID DawnfightAbility{"95d7ab20-bd12-4d18-9115-d004b6ebd982"};
inline constexpr AbilityID HitguardAbility{"aa9d0d5f-d73f-4d5b-bbfd-ed9c9b01559c"};
inline constexpr AbilityID HardstrikeAbility{"55e7f514-66a8-41b8-9cc8-e9f45b5f519c"};
inline constexpr AbilityID HandpeekAbility{"3e1087ec-a4c8-4726-bd95-d1f3d1f05e1c"};
inline constexpr AbilityID BackblowAbility{"de066cd0-e62d-46a6-a01f-7121ca6f8584"};
inline constexpr AbilityID LevymanAbility{"596c718d-b36b-49df-bf33-d8a30143f9ae"};
inline constexpr AbilityID LandtitheAbility{"2354faa2-10bc-4442-afc9-fad2897c4ec2"};
inline constexpr AbilityID PursesnatchAbility{"428ef21d-b68a-47e9-b12e-0ec7c4a9e48e"};

// ---- Dominance

inline constexpr AbilityID ActivateDominanceAbility{"731c4941-fe17-456e-a408-78132b0f8e0e"};
inline constexpr AbilityID ClaimDominanceAbility{"1e10e45e-7cd0-4b87-a75c-960b3637c3da"};

// ---- Characters of the wanderer

inline constexpr AbilityID StealAbility{"7377444f-e045-4c77-869e-377b75d2e128"};
inline constexpr AbilityID HideoutAbility{"d6c905fb-3d97-4b73-839b-408d1cda1fe6"};
// Must not share its name with SalvagerArchetype. cards.cpp opens the namespaces of abilities and
// archetypes together, so a name that exists in both would be ambiguous there.
inline constexpr AbilityID SalvagerAbility{"3d08f53b-9a23-48b1-bc1e-68fd555ac78b"};
inline constexpr AbilityID InstigateAbility{"db0cb48e-1cbd-4667-80fa-85d66f296118"};
inline constexpr AbilityID ScorchedEarthAbility{"497f8f5f-be1b-4c7d-887b-6adf70edebdf"};

// ---- Undo

inline constexpr AbilityID UndoAbility{"80908100-1769-4817-8b24-242393803ab3"};

}  // namespace game::abilities
