/*
 * Gives each piece of content a fixed value that stands for it wherever it is stored or looked up.
 * The attributes are set elsewhere: cards.cpp pairs the constants of the shared deck with suits,
 * costs and values, and newCard stores the identifier both in the archetype and in its ArchID
 * attribute. New content therefore needs a constant here and an entry where its kind is built. Its
 * value must differ from all others, because KavonArchetypes lists content by identifier.
 */
#pragma once

#include "foundation/ids/typed_id.h"
#include "game/game.h"

// The identifiers of all content (factions, cards, quests, …), in the order of KavonArchetypes. Saved matches, decks
// and settings contain them, so they must never change.
namespace game::archetypes {

// ---- Factions that people can play

inline constexpr ArchetypeID SkerraDynastiesArchetype{"ac39f167-7166-4fa5-b2e9-8a394f5fdc91"};
inline constexpr ArchetypeID OstrelBryxArchetype{"10b5d453-173a-49ee-8641-be7257b07c04"};
inline constexpr ArchetypeID WendrikArchetype{"6aea303b-0116-4290-b3f0-293c25663873"};
inline constexpr ArchetypeID FenlowAllianceArchetype{"8c0a0331-0efe-4a90-829d-c7c8ced5fdfb"};
// Has its own identifier, so a comparison with WendrikArchetype alone doesn't match the second
// wanderer.
inline constexpr ArchetypeID SecondWendrikArchetype{"0a4787b5-e81c-4463-9b36-8e2a9cd793c5"};
inline constexpr ArchetypeID VessaCultArchetype{"b9a11d87-2913-451a-a46d-ecf5758e37b2"};
inline constexpr ArchetypeID EbblingCompanyArchetype{"01d02c7e-c729-48c8-ae6c-b53aee10adbd"};

// ---- Leaders and vizier of the decree faction

inline constexpr ArchetypeID ArtificerLeader{"2cd1a4d4-fec9-4e63-9db1-c67a8648c9bf"};
inline constexpr ArchetypeID RallierLeader{"5a1ce40b-5190-4440-a851-3c4d50f8161e"};
inline constexpr ArchetypeID VanguardLeader{"1144dcdb-1c2e-4921-9ffd-cbc2305295a8"};
inline constexpr ArchetypeID WreckerLeader{"14d179d2-f110-44da-935a-e575a1b34e1f"};
inline constexpr ArchetypeID SwornVizier{"355cb24d-caf8-4720-b4c1-ff72c6b862b2"};

// ---- Characters of the wanderer

inline constexpr ArchetypeID MenderArchetype{"a48a586a-a6af-4847-91db-b67f8cc73a71"};
inline constexpr ArchetypeID PilfererArchetype{"a8b3d824-aad9-492d-be8e-480bb9198fa2"};
inline constexpr ArchetypeID SalvagerArchetype{"aa501f4d-3b96-457f-bf63-440eb0406892"};
inline constexpr ArchetypeID AgitatorArchetype{"763c82b7-fdfe-46b0-9e18-7455077e1e73"};
inline constexpr ArchetypeID WardenArchetype{"9cf97f74-01be-4537-8c91-373ebb6e1a1f"};
inline constexpr ArchetypeID FirebrandArchetype{"764550a4-4ee9-42eb-a31b-904822246fde"};

// ---- Favor cards

inline constexpr ArchetypeID FoxSweepFox{"6a56108c-07bb-4d1c-82c2-af65d475fc5c"};
// A favor card costs three cards' worth of its own suit, here three times Mouse. Unlike the item
// cards, its cost follows from its suit in cards.cpp.
inline constexpr ArchetypeID MouseSweepMouse{"21319d5b-15d6-476f-96bc-c1ef8eb62514"};
inline constexpr ArchetypeID RabbitSweepRabbit{"0bd907ad-7e1f-49ad-a50c-03f49e7242e8"};

// ---- Item cards

inline constexpr ArchetypeID HomeBootsRabbit{"b925b5aa-2d6d-48d2-a0a7-fab0e0a12e3b"};
// Gives a GoldStack, like CoinHoardMouse and CoinLevyFox. All three cost two Rabbit, score 3
// points and have the value 90, because the item decides these and not the suit of the card.
inline constexpr ArchetypeID CoinJarRabbit{"d38d7acd-5248-4248-bc17-934dff5b96fd"};
inline constexpr ArchetypeID RoadBootsMouse{"8d4e5e7f-1cb3-421b-86cb-e786ff3a9757"};
// A Sack has the value 60, but 70 for Wendrik (60 + 10). That lifts it over the limit of 65, so
// computer players who use this limit go by 70 as Wendrik, and by the card's 1 point as any other
// faction.
inline constexpr ArchetypeID HiddenBagRabbit{"3d1cf6d8-0c7a-49b9-b732-cf2db48bf8a5"};
inline constexpr ArchetypeID BrewPotRabbit{"fa7261e5-93cd-478b-aff3-dc58e0d090a1"};
inline constexpr ArchetypeID CoinHoardMouse{"d097bfc1-54a8-4d7f-af5d-aa1f891462d4"};
inline constexpr ArchetypeID FeatherBagBird{"c2f5ab25-b8c5-49c2-99dd-de1c0a9b0ab2"};
inline constexpr ArchetypeID BrewPotMouse{"bfa5240f-e016-46dc-bc2d-d5829bb86cdd"};
inline constexpr ArchetypeID SwordMouse{"b723d2ef-65cf-4104-9422-14f12f5a69eb"};
inline constexpr ArchetypeID FleetBootsBird{"ded29263-b62d-4135-a9c9-120d026e4f58"};
// Shares the name "roadboots" with RoadBootsMouse; only the suit tells their pictures apart. A
// cheat must include the suit too, as in "roadbootsfox", to be sure of this one.
inline constexpr ArchetypeID RoadBootsFox{"ab489127-a24c-43c6-90f8-037f1e57c0fe"};
inline constexpr ArchetypeID ForgeHammerFox{"3ba4b9f6-b69b-49b2-b60f-be5cead956fd"};
inline constexpr ArchetypeID PatchedBagFox{"c49dd95c-6ab2-4187-944f-4575b37d08e7"};
inline constexpr ArchetypeID StowBagMouse{"c0830781-60ce-4607-9d19-67b4e10cf931"};
// The suit of a card isn't the suit of its cost: this bird card costs one Fox, as CrossbowMouse
// does.
inline constexpr ArchetypeID CrossbowBird{"762648ac-56cf-4d93-8c99-bf9cdb2b46d8"};
inline constexpr ArchetypeID CoinLevyFox{"3623e1a9-7893-451b-af1f-7f37c280ff42"};
inline constexpr ArchetypeID BladeDealerBird{"c67a92ef-04db-4c15-a217-77d28b07ad86"};
inline constexpr ArchetypeID CrossbowMouse{"d177affb-2b78-4fc0-8591-9de3f4f1140b"};
inline constexpr ArchetypeID TemperedBladeFox{"33d88880-b064-4511-81bb-0f20a041f7fe"};
inline constexpr ArchetypeID BrewPotFox{"f8046ccd-cc72-47bc-b412-90c78aa8d25d"};

// ---- Persistent cards

inline constexpr ArchetypeID AmbushGuardMouse{"e33232d6-907c-4436-b7fe-63989425de96"};
// Worth 45, which is below 65, and without points to fall back on. Computer players who follow
// that rule never craft it.
inline constexpr ArchetypeID DuskMoveRabbit{"c080bab1-8c19-4b12-8ed3-7c19cb0dc214"};
inline constexpr ArchetypeID DawnBattleRabbit{"1d4e72b2-febf-4097-a9f6-fa3cb8bbcdec"};
// Worth 50, but 75 to VessaCult (50 + 25). Among the computer players with the limit of 65, only
// those of the cult would craft it.
inline constexpr ArchetypeID SharedDrawRabbit{"375198cb-4f5d-45ef-8b6c-96ace3c240d1"};
inline constexpr ArchetypeID WarriorTitheFox{"71fe184f-cea4-47a9-93fd-ed2da746ee3a"};
inline constexpr ArchetypeID HandPeekMouse{"43cfa49a-d4ef-4a9b-8d96-b2b9bb3a1408"};
// Costs four Bird and has the highest value of the persistent cards, 95. For Wendrik, the
// adjustment of -95 brings it down to 0.
inline constexpr ArchetypeID RuleTallyBird{"7b2a38a8-cf2b-460e-8dbd-70272ef5a22e"};
inline constexpr ArchetypeID CardSnatchFox{"e95babde-d767-41c2-9697-f17f7a15c558"};
// Worth exactly 65. The limit excludes only lower sums, so this is just enough; one less would
// stop those computer players from crafting it.
inline constexpr ArchetypeID CounterHitBird{"70214cdb-46da-4ef0-a688-9e03db24321d"};
inline constexpr ArchetypeID HitWardBird{"a5d9abe4-c5ac-4683-8f1b-bbd2d08e2578"};
// Worth 75, and 65 to Wendrik (75 - 10), who thus still just reaches the limit for crafting.
inline constexpr ArchetypeID PricedHitBird{"83c436c4-d749-4366-9232-a46a3cf9e8cf"};

// ---- Ambush cards

inline constexpr ArchetypeID AmbushRabbit{"d46c251d-a039-4caa-b1d7-912f18748d4f"};
// Worth 101 instead of 100, so the bird card ranks just above the other ambush cards. By FitsSuit,
// a bird card fits any clearing, while the others fit only their own suit.
inline constexpr ArchetypeID AmbushBird{"76db8d41-9fbe-4020-a3ec-395bfd01a39a"};
inline constexpr ArchetypeID AmbushFox{"403bce2d-cec4-4b87-aebd-8b0cf483af3b"};
inline constexpr ArchetypeID AmbushMouse{"c5b020a3-d748-4ba7-8d25-a250ed5f37bf"};

// ---- Dominance cards

inline constexpr ArchetypeID DominanceFox{"579d1788-89a9-4c3c-a28a-fdb1f0bc50c8"};
inline constexpr ArchetypeID DominanceMouse{"2307b32c-8185-4ef8-b7ea-30eef4c9f712"};
inline constexpr ArchetypeID DominanceRabbit{"5acc1013-c735-41c6-b72b-6b10be7ba5ae"};
// The only dominance card with the trait CornerDominance; the other three have SuitDominance.
// addDominanceCards chooses by suit, so a further bird card in its table would get the same trait.
inline constexpr ArchetypeID DominanceBird{"b44f261c-2784-47d1-b5b6-ac0b4b623295"};

// ---- Quests

inline constexpr ArchetypeID TorchHammerFox{"c17c52c7-e75d-47dd-bb13-b0327ca1e3a9"};
inline constexpr ArchetypeID BootPairMouse{"4f61329d-4868-40c6-8237-98e9b6e8fb54"};
inline constexpr ArchetypeID TeaGoldFox{"fa3057dd-4127-4be7-8c3b-029614f151af"};
inline constexpr ArchetypeID TorchCrossbowMouse{"1d09627c-923b-4b68-97fe-f972d7815bd3"};
inline constexpr ArchetypeID TorchCrossbowRabbit{"2604d93a-4423-4932-a3c3-ffe7ba828088"};
inline constexpr ArchetypeID SwordPairRabbit{"df9bad1d-fb47-43f1-9658-08b8fe9d3c7f"};
inline constexpr ArchetypeID SwordPairMouse{"7b552483-de6d-439a-a61c-439147ca9e63"};
inline constexpr ArchetypeID TorchSwordMouse{"9205854e-7f4d-4bbf-836a-a0548de265a8"};
inline constexpr ArchetypeID TorchSwordRabbit{"d6c1f404-fc56-4b00-b712-17c1c74ec453"};
inline constexpr ArchetypeID BootSackMouse{"beee0aa0-0b0f-4be2-97e7-6b72f7f94dfb"};
inline constexpr ArchetypeID BootSackFox{"7c406988-7e87-4ecd-b8e6-373ac1ec467d"};
inline constexpr ArchetypeID TeaBootFox{"2483b086-b025-4575-9d1c-eaee71a63c7f"};
inline constexpr ArchetypeID TeaBootRabbit{"4c11d121-e55c-4547-bbec-ebce900d7d82"};
inline constexpr ArchetypeID TorchTeaRabbit{"e9de7218-7e10-43af-9815-10c33ac8b59c"};
inline constexpr ArchetypeID TorchTeaFox{"5df6d2cd-2ec4-489a-8727-a81bc54568c6"};

// ---- Placeholders for an automated opponent whose trait or faction is random: a trait, and the difficulty levels

inline constexpr ArchetypeID VornboticRandomTrait{"60733acd-b266-4210-ab7c-251a4627cf52"};
// The placeholders have levels of their own. A check for one level must therefore cover this
// identifier as well as the Easy level of each opponent below.
inline constexpr ArchetypeID RandomVornbotEasy{"448a333c-857d-421d-a0f0-c266b78463be"};
inline constexpr ArchetypeID RandomVornbotNormal{"f2d77fb2-f008-4867-9348-8297dce1de89"};
inline constexpr ArchetypeID RandomVornbotChallenging{"82a93272-1e23-4329-a2fa-cae85c26a68c"};
inline constexpr ArchetypeID RandomVornbotNightmare{"02d1e371-66c9-4281-a6f1-8e4e54a1c840"};

// ---- Automated opponents: each with its levels, its traits and, for the last one, characters

inline constexpr ArchetypeID MechanicalOstrelArchetype{"91fb8563-0070-45af-af4c-9cf1757698cb"};
// Each opponent follows the same pattern: its faction, four levels from Easy to Nightmare, then
// four traits. The levels aren't shared between opponents. In play, an opponent has one current
// level but a list of traits, which is why the hooks in cheat_utils.cpp treat the two kinds of
// card differently.
inline constexpr ArchetypeID MechanicalOstrelEasy{"7ef220cf-347a-4ef5-8ee6-89609a5455c5"};
inline constexpr ArchetypeID MechanicalOstrelNormal{"087dd4fd-f985-4da7-b333-1088c68e8ca6"};
inline constexpr ArchetypeID MechanicalOstrelChallenging{"d22693d2-e502-42a4-91ff-7d5a8b53350e"};
inline constexpr ArchetypeID MechanicalOstrelNightmare{"c0a607de-d829-4835-9f37-aa0062628072"};
inline constexpr ArchetypeID MechanicalOstrelQuickMarch{"8ad42863-a12e-4296-aca3-ecc331f816e4"};
inline constexpr ArchetypeID MechanicalOstrelSturdy{"653586c4-d24f-495d-a827-96d4b6ed6033"};
inline constexpr ArchetypeID MechanicalOstrelInfirmary{"7fe17449-7b99-4e8b-becd-53acce509161"};
inline constexpr ArchetypeID MechanicalOstrelDoubleMuster{"ba78fdae-8a4d-4f81-9f93-3fcd4c22c2ab"};

inline constexpr ArchetypeID ElectricSkerraArchetype{"fb291ed5-74b0-4dde-b1fc-6b8c449f898f"};
inline constexpr ArchetypeID ElectricSkerraEasy{"e2c1bc92-7ff3-4715-8771-884de8a90226"};
inline constexpr ArchetypeID ElectricSkerraNormal{"2a9260a1-b7c5-4ad0-a2da-17a43c951834"};
inline constexpr ArchetypeID ElectricSkerraChallenging{"ff4dda25-b012-45f1-b62c-9e60b6198d9c"};
inline constexpr ArchetypeID ElectricSkerraNightmare{"3c690350-177f-4377-8c9e-b1316ec47fd1"};
inline constexpr ArchetypeID ElectricSkerraTurmoilGain{"f7fbf60f-de13-4bae-aa67-7bfbb3062092"};
inline constexpr ArchetypeID ElectricSkerraPursuit{"ffd27f7d-67dc-4a3f-b7fa-410bf478ae36"};
inline constexpr ArchetypeID ElectricSkerraDropIn{"0ec6a84b-9675-4dc7-b668-9af66616e00a"};
inline constexpr ArchetypeID ElectricSkerraPointToll{"9a8fd3a5-af0b-44f0-bd06-d0d80a031c55"};

inline constexpr ArchetypeID AutomatedAllianceArchetype{"d35104bf-6fe4-48d9-956c-d397e53d9014"};
inline constexpr ArchetypeID AutomatedAllianceEasy{"325d2847-bd68-42b6-ac52-7e417b5599ce"};
inline constexpr ArchetypeID AutomatedAllianceNormal{"4a005774-34f4-443a-a77d-c809874fae5f"};
inline constexpr ArchetypeID AutomatedAllianceChallenging{"7141b167-8326-4956-9c29-d0c9f121dd0d"};
inline constexpr ArchetypeID AutomatedAllianceNightmare{"5658771c-9363-42e4-a712-0ca13a0e37ce"};
inline constexpr ArchetypeID AutomatedAllianceLookouts{"372de06f-d84c-49f1-89e8-1345a9030b99"};
inline constexpr ArchetypeID AutomatedAllianceNoBounty{"c94c6063-2bef-44f8-b9f7-e25970379c76"};
inline constexpr ArchetypeID AutomatedAllianceHighGround{"4013b188-e7ff-45be-ac52-1f74cff813f3"};
inline constexpr ArchetypeID AutomatedAllianceEveningSpread{"841aaff3-6ec7-4888-8772-c30cf0a5b598"};

inline constexpr ArchetypeID WendbotArchetype{"6ca0d13b-e4e6-45f5-ad3b-5ce3111cb480"};
inline constexpr ArchetypeID WendbotEasy{"6064b7ec-9018-4487-b86d-2e194c7af87d"};
inline constexpr ArchetypeID WendbotNormal{"9d5c3b57-5031-4605-80f4-6bafccfd312c"};
inline constexpr ArchetypeID WendbotChallenging{"a66de4f4-a2db-4c1d-a70a-ffbf213a00c4"};
inline constexpr ArchetypeID WendbotNightmare{"466f0690-fc7f-4b1e-9afb-6637b8634695"};
inline constexpr ArchetypeID WendbotSeeker{"4cad67da-7ebb-4299-98f9-bc6385cb7402"};
inline constexpr ArchetypeID WendbotRampage{"3ab2916e-06e7-4d47-95a2-156d2dc37803"};
inline constexpr ArchetypeID WendbotDoubleAid{"b1cd9a3c-7a50-438a-a6eb-102849acaa6c"};
inline constexpr ArchetypeID WendbotSharpshot{"f6a82331-82c7-45d8-acf8-81576d7957ea"};
// Not the same content as PilfererArchetype, the character for people. The automated wanderer has
// separate identifiers for its three characters.
inline constexpr ArchetypeID WendbotPilfererArchetype{"da9bc2da-be47-4294-bd6e-2d97aef1a9a9"};
inline constexpr ArchetypeID WendbotSalvagerArchetype{"5bd8aa05-efc7-488c-92fd-e05ee5c80740"};
inline constexpr ArchetypeID WendbotMenderArchetype{"d55bcf6c-e296-4f20-bedf-a5db5bb1e4c1"};

}  // namespace game::archetypes
