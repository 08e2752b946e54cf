/*
 * Adds the difficulty levels and traits that can be chosen for an automated opponent.
 * AddPersonalities() finds the opponent's row in the table, adds its levels and then passes each
 * trait to addTrait(), which also makes the random trait. A level is marked by the attribute
 * VornbotDifficulty and a trait by VornbotTrait, so the two kinds can be told apart although they
 * share their other attributes.
 */
#include <fmt/format.h>

#include <algorithm>
#include <initializer_list>
#include <memory>
#include <utility>

#include "game/content/catalogue.h"

namespace game {
namespace {

using namespace archetypes;
using namespace KavonAttributes;
using CoreAttributes::Name;
using enum game::VornbotDifficulty;

struct Level {
  // The qualifier tells this enum from the attribute of the same name in KavonAttributes.
  // AddPersonalities() compares levels with >=, so the enumerators must run from the lowest level
  // to the highest.
  game::VornbotDifficulty level;
  ArchetypeID id;
  // The complete key of the description, used as it stands. The Normal level has the same one in
  // every row.
  std::string_view text;
};

struct Trait {
  ArchetypeID id;
  // The last part of the trait's text key and picture name. Its capitals are kept, whereas the
  // word for a level is put in lower case.
  std::string_view name;
};

// What can be chosen for an automated opponent: one difficulty level, and any number of traits.
struct Personality {
  Factions faction;
  std::string_view word;  // names the opponent in text keys and picture names
  std::initializer_list<Level> levels;
  std::initializer_list<Trait> traits;
};

constexpr Personality personalities[] = {
    {Factions::Invalid,
     "randomVornbot",
     {{Easy, RandomVornbotEasy, "vorn.randomVornbot.difficulty.easy.text"},
      {Normal, RandomVornbotNormal, "Tickwell.Normal"},
      {Challenging, RandomVornbotChallenging, "vorn.randomVornbot.difficulty.normal.challenging"},
      {Nightmare, RandomVornbotNightmare, "vorn.randomVornbot.difficulty.normal.nightmare"}},
     {}},
    {Factions::MechanicalOstrel,
     "mechOstrel",
     {{Easy, MechanicalOstrelEasy, "Mechanical.Ostrel.Easy"},
      {Normal, MechanicalOstrelNormal, "Tickwell.Normal"},
      {Challenging, MechanicalOstrelChallenging, "Mechanical.Ostrel.Challenging"},
      {Nightmare, MechanicalOstrelNightmare, "Mechanical.Ostrel.Nightmare"}},
     {{MechanicalOstrelQuickMarch, "quickMarch"},
      {MechanicalOstrelSturdy, "sturdy"},
      {MechanicalOstrelInfirmary, "infirmary"},
      {MechanicalOstrelDoubleMuster, "doubleMuster"}}},
    {Factions::ElectricSkerra,
     "electricSkerra",
     {{Easy, ElectricSkerraEasy, "Electric.Skerra.Easy"},
      {Normal, ElectricSkerraNormal, "Tickwell.Normal"},
      {Challenging, ElectricSkerraChallenging, "Electric.Skerra.Challenging"},
      {Nightmare, ElectricSkerraNightmare, "Electric.Skerra.Nightmare"}},
     {{ElectricSkerraTurmoilGain, "turmoilGain"},
      {ElectricSkerraPursuit, "pursuit"},
      {ElectricSkerraDropIn, "dropIn"},
      {ElectricSkerraPointToll, "pointToll"}}},
    {Factions::AutomatedAlliance,
     "automatedAlliance",
     {{Easy, AutomatedAllianceEasy, "Automated.Alliance.Easy"},
      {Normal, AutomatedAllianceNormal, "Tickwell.Normal"},
      {Challenging, AutomatedAllianceChallenging, "Automated.Alliance.Challenging"},
      {Nightmare, AutomatedAllianceNightmare, "Automated.Alliance.Nightmare"}},
     {{AutomatedAllianceLookouts, "lookouts"},
      {AutomatedAllianceNoBounty, "noBounty"},
      {AutomatedAllianceHighGround, "highGround"},
      {AutomatedAllianceEveningSpread, "eveningSpread"}}},
    {Factions::Wendbot,
     "wendbot",
     {{Easy, WendbotEasy, "Wendbot.Easy"},
      {Normal, WendbotNormal, "Tickwell.Normal"},
      {Challenging, WendbotChallenging, "Wendbot.Challenging"},
      {Nightmare, WendbotNightmare, "Wendbot.Nightmare"}},
     {{WendbotSeeker, "seeker"},
      {WendbotRampage, "rampage"},
      {WendbotDoubleAid, "doubleAid"},
      {WendbotSharpshot, "sharpshot"}}},
};

// Makes one trait, either from the table or the random one. The title is found under the key
// itself and the description under the key with .text added. An attribute that all traits should
// have belongs here.
void addTrait(KavonArchetypes& content, ArchetypeID id, Factions faction, const std::string& key, std::string picture) {
  auto card = std::make_unique<KavonArchetype>(id);
  card->Has(ArchID, id)
      .Has(Name, Text(key))
      .Has(GameText, Text(key + ".text"))
      .Has(CardImage, std::move(picture))
      .Has(Faction, faction)
      .Has(VornbotTrait, true);
  content.Add(std::move(card));
}

}  // namespace

void AddPersonalities(KavonArchetypes& content, Factions faction) {
  // The table lists no traits for Invalid, so this is the only one it gets. It comes before the
  // levels, while the traits of the other factions come after theirs.
  if (faction == Factions::Invalid) {
    addTrait(content, VornboticRandomTrait, faction, "vorn.vornbot.trait.random", "vornbot_randomTrait");
  }
  // The faction must be Invalid or an automated opponent. A faction such as Wendrik has no row,
  // and the result of the search is dereferenced at once.
  const auto& [_, word, levels, traits] = *std::ranges::find(personalities, faction, &Personality::faction);
  for (const auto& [level, id, text] : levels) {
    const std::string levelWord = LowerCase(EnumUtil::GetName(level));
    // The names of the two highest levels are the same for all opponents.
    const bool shared = level >= Challenging;
    auto card = std::make_unique<KavonArchetype>(id);
    // The Easy level of MechanicalOstrel is named vorn.mechOstrel.difficulty.easy, but its
    // Challenging level vorn.difficulty.challenging, without the opponent's word. The picture
    // keeps that word at every level: mechOstrel_easy and mechOstrel_challenging.
    card->Has(ArchID, id)
        .Has(Name, Text(fmt::format("vorn.{}difficulty.{}", shared ? "" : fmt::format("{}.", word), levelWord)))
        .Has(GameText, Text(text))
        .Has(CardImage, fmt::format("{}_{}", word, levelWord))
        .Has(Faction, faction)
        .Has(KavonAttributes::VornbotDifficulty, level);
    content.Add(std::move(card));
  }
  for (const auto& [id, name] : traits) {
    // The trait quickMarch of MechanicalOstrel gets the key vorn.mechOstrel.trait.quickMarch and
    // the picture mechOstrel_quickMarch.
    addTrait(content, id, faction, fmt::format("vorn.{}.trait.{}", word, name), fmt::format("{}_{}", word, name));
  }
}

}  // namespace game
