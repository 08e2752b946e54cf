/*
 * Ties the settings of a match to their names in JSON, and copies and queries them. A scenario
 * keeps one record as a template, and GetMatchInitData() hands out a clone, so that a new game can
 * change its settings and seats without touching the template. The members of type SharedList are
 * the exception: clone and template go on using the same lists.
 */
#include "game/setup/match_init_data.h"

#include <algorithm>

#include "engine/match/game_options.h"
#include "engine/match/save_data.h"
#include "game/setup/game_options.h"

namespace game {

// clang-format off
DESCRIBE(KavonMatchInitData, MatchInitData,
         MEMBER(scenarioName, "ScenarioName"),
         MEMBER(category, "Category"),
         MEMBER(description, "Description"),
         MEMBER(difficulty, "Difficulty"),
         MEMBER(gameType, "GameType"),
         MEMBER(scoreToWin, "ScoreToWin"),
         MEMBER(playmatTurnIndicator, "PlaymatTurnIndicator"),
         MEMBER(kavonPlayers, "KavonPlayers"),
         MEMBER(aiConstantsFile, "AIConstantsFile"),
         MEMBER(matchTurnIndicator, "MatchTurnIndicator"),
         MEMBER(deckStacking, "DeckStacking"),
         MEMBER(deckNumberToNotShuffle, "DeckNumberToNotShuffle"),
         MEMBER(filterFromDeck, "FilterFromDeck"),
         MEMBER(addToDeck, "AddToDeck"),
         MEMBER(skipRuins, "SkipRuins"),
         MEMBER(scoreForBuildings, "ScoreForBuildings"),
         MEMBER(specialClearings, "SpecialClearings"),
         MEMBER(tutorialBannerFaction, "TutorialBannerFaction"),
         MEMBER(diagnosticMode, "DiagnosticMode"),
         MEMBER(chosenMap, "ChosenMap"),
         MEMBER(unlimitedItemSupply, "UnlimitedItemSupply"),
         MEMBER(scenarioRules, "ScenarioRules"),
         MEMBER(clientMatchOptions, "ClientConfig"))
// clang-format on

std::shared_ptr<KavonMatchInitData> KavonMatchInitData::KavonClone() const {
  // The copy constructor is protected, so std::make_shared couldn't call it.
  std::shared_ptr<KavonMatchInitData> copy(new KavonMatchInitData(*this));
  copy->gameID = gameID;
  // Until this loop has run, both records point to the same seats. No seat may be null here.
  for (auto& seat : copy->kavonPlayers) seat = std::static_pointer_cast<KavonPlayerMatchInitData>(seat->Clone());
  if (clientMatchOptions) {
    // The new object has to exist before the lists are cleared. Clearing them through the shared
    // pointer would empty those of the original, too.
    copy->clientMatchOptions = std::make_shared<ClientMatchConfigData>(*clientMatchOptions);
    copy->clientMatchOptions->prerequisiteScenarios.clear();
    copy->clientMatchOptions->scenarioImage.clear();
  }
  return copy;
}

std::vector<AccountID> KavonMatchInitData::GetAccountIDs(bool human) const {
  std::vector<AccountID> accounts;
  for (const auto& seat : kavonPlayers) {
    if (seat->isHuman == human) accounts.push_back(seat->accountID);
  }
  return accounts;
}

KavonPlayerMatchInitData* KavonMatchInitData::GetPlayerInitData(Factions faction) const {
  const auto found = std::ranges::find(kavonPlayers, faction, &KavonPlayerMatchInitData::faction);
  return found == kavonPlayers.end() ? nullptr : found->get();
}

// A missing option means off. Any text other than these two spellings means on, even "0" or an
// empty one.
bool KavonMatchInitData::CooperativeMode() const {
  const std::string* mode = options.Find(KavonGameOptions::CoopMode);
  return mode && *mode != "False" && *mode != "false";
}

void KavonMatchInitData::SetCooperativeMode(bool on) { options[KavonGameOptions::CoopMode] = on ? "true" : "false"; }

std::shared_ptr<KavonMatchInitData> KavonMatchData::GetMatchInitData() const {
  auto copy = matchInitData->KavonClone();
  // The key is written to the copy, so the template's own options stay as they were.
  copy->options[TCGameOptions::Scenario] = id;
  return copy;
}

}  // namespace game
