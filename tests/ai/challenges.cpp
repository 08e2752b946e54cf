/*
 * Reads the preset files and keeps the challenges, then turns a chosen one into the settings of a
 * game. The settings are a clone, so a preset can be played many times with different seeds.
 */
#include "ai/challenges.h"

#include "foundation/json/strict_reading.h"
#include "game/english_texts.h"
#include "game/register.h"
#include "game/setup/game_options.h"

namespace ai {

using Preset = std::shared_ptr<game::KavonMatchInitData>;

std::vector<Preset> AllChallenges() {
  game::RegisterGame();
  // Stays in force until the return, and so covers the parsing of every set.
  const foundation::StrictReading strict;
  std::vector<Preset> challenges;
  for (const std::string set :
       {"KavonOfflineMatches", "KavonTickwellOfflineMatches", "KavonWinterMapMatches", "KavonEbblingMatches"}) {
    for (const Preset& preset :
         foundation::JSON::Parse<std::vector<Preset>>(game::ContentText("presets/" + set + ".json"))) {
      if (preset->gameType == game::KavonMatchTypes::ChallengeType) challenges.push_back(preset);
    }
  }
  return challenges;
}

Preset GameOf(const game::KavonMatchInitData& challenge, int seed) {
  Preset settings = challenge.KavonClone();
  settings->randomSeed = seed;
  settings->options[game::TCGameOptions::MatchType] = challenge.gameType;
  game::KavonPlayerMatchInitData& person = *settings->kavonPlayers.front();
  if (person.faction == game::Factions::Invalid) {
    const std::vector<game::Factions>& choice = challenge.clientMatchOptions->allowedFactions;
    // Successive seeds go through the allowed factions in turn: of three, seed 4 takes index 1.
    // The list must not be empty.
    person.faction = choice[seed % choice.size()];
  }
  return settings;
}

}  // namespace ai
