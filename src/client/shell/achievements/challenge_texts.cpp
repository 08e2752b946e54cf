/*
 * Builds the localized texts of a challenge preset from keys in its fields, with the larger texts
 * taking the smaller ones as arguments.
 */
#include "client/shell/achievements/challenge_texts.h"

#include "foundation/localization/localizer.h"
#include "game/setup/match_init_data.h"

namespace client::shell::ChallengeTexts {

std::string FullName(const KavonMatchInitData& preset) {
  return L::LT("challenges.fullname", {L::LT(preset.category), Difficulty(preset)});
}

std::string Difficulty(const KavonMatchInitData& preset) {
  return L::LT("singleplayer.difficulty." + preset.difficulty);
}

std::string Idea(const KavonMatchInitData& preset) { return L::LT(preset.category + ".idea"); }

std::string Rules(const KavonMatchInitData& preset) {
  // The description is a localization key too, so it is looked up before it is inserted.
  return L::LT("challenges.rules", {FullName(preset), Idea(preset), L::LT(preset.description)});
}

}  // namespace client::shell::ChallengeTexts
