/*
 * Turns what the players agreed on into option texts and JSON for the clients and into init data
 * for the rules. Settings() builds on AllOptions(), so the defaults filled in there reach the
 * rules' options too. The plan itself stays unchanged, and accounts are read through pointers, so
 * they have to outlive it.
 */
#include "support/service/game_plan.h"

#include <algorithm>

#include "foundation/util/text.h"
#include "game/setup/game_options.h"
#include "game/setup/match_init_data.h"
#include "game/setup/packer_utils.h"
#include "game/setup/player_match_init_data_packer.h"
#include "support/service/plain.h"

namespace standin {
namespace {

std::string valueOf(const Texts& texts, std::string_view key) {
  const auto found = texts.find(std::string(key));
  return found == texts.end() ? "" : found->second;
}

std::shared_ptr<game::KavonPlayerMatchInitData> personAt(const Player& player) {
  namespace keys = game::KavonGameOptions;
  using game::Factions;
  auto seat =
      std::make_shared<game::KavonPlayerMatchInitData>(player.account->screenName, AccountID(player.account->id));
  // A missing or unknown faction gives Invalid instead of an error.
  seat->faction = EnumUtil::TryParse<Factions>(valueOf(player.metadata, keys::Faction)).value_or(Factions::Invalid);
  seat->allowedRandomFactions = game::PackerUtils::Int32HexStringToEnumCollection<Factions>(
      valueOf(player.metadata, keys::AllowedRandomFactions));
  seat->advancedMode = valueOf(player.metadata, keys::AdvancedMode) == "true";
  return seat;
}

}  // namespace

json::value Player::ToJson() const {
  return json::object{
      {"accountID", account->id}, {"username", account->screenName}, {"metadata", standin::ToJson(metadata)}};
}

// Compares addresses, so a copy of an account isn't found.
bool GamePlan::Has(const Account& account) const { return std::ranges::count(players, &account, &Player::account); }

bool GamePlan::IsByMail() const { return valueOf(options, "gameType") == "PBM"; }

Texts GamePlan::AllOptions() const {
  Texts all = options;
  // These two replace whatever `options` holds, while try_emplace() below only fills gaps. There
  // must be at least one player.
  all["matchType"] = matchType;
  all["CreatorID"] = players.front().account->id;
  all.try_emplace("ChosenMap", "Fall");
  all.try_emplace("Timers", IsLive() ? "300" : "432000");
  return all;
}

json::value GamePlan::PlayersToJson() const {
  json::array list;
  for (const Player& player : players) list.push_back(player.ToJson());
  return list;
}

std::shared_ptr<game::KavonMatchInitData> GamePlan::Settings() const {
  namespace keys = game::KavonGameOptions;
  auto settings = std::make_shared<game::KavonMatchInitData>(GameID(id));
  game::PlayerMatchInitDataPacker::Seats others;
  for (const auto& [key, value] : AllOptions()) {
    settings->options[key] = value;
    game::PlayerMatchInitDataPacker::UnpackPlayerMatchInitData(others, key, value);
  }
  const int level = TryParseNumber<int>(valueOf(options, keys::AIDifficulty)).value_or(1);
  // Fills up to `computers`: if that is 2 and the options describe one seat, one more is added.
  // Seats beyond that number are kept.
  while (std::ssize(others) < computers)
    others.push_back(std::make_shared<game::KavonPlayerMatchInitData>(level, AccountID()));

  // Reads the plan's own options, which may lack a map, so the default of AllOptions() is
  // repeated.
  settings->chosenMap =
      EnumUtil::TryParse<game::MapLayout>(valueOf(options, keys::ChosenMap)).value_or(game::MapLayout::Fall);
  for (const Player& player : players) settings->kavonPlayers.push_back(personAt(player));
  settings->kavonPlayers.insert(settings->kavonPlayers.end(), others.begin(), others.end());
  return settings;
}

}  // namespace standin
