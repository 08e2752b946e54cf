/*
 * Sets up matches that are played on this device. The setup prompt fills its seats from the
 * preferences and repairs them to fit the limits of the scenario; Play() writes them into the
 * match, and Dismiss() stores them for the next time. Scenarios for several people keep their
 * seats in one text, others in separate preferences for each seat, so the functions that restore
 * and remember seats must be changed in pairs. The faction prompt is simpler: one choice decides
 * the whole line-up.
 */
#include "client/menus/local_play/configure_offline_game.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <string_view>
#include <utility>

#include "client/core/data/text_data.h"
#include "client/menus/landing/landing.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/setup/choice_tile.h"
#include "client/menus/setup/setup_prompts.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

// Stored for a seat whose faction isn't Wendbot, and the constant character of the first seat.
constexpr int noWendbotCharacter = -1;

// Type and character are declared as ISetting so that a constant can take the place of a
// preference. The faction is a real preference for all four seats.
struct SeatPrefs {
  PrefDefinition<int>& faction;
  ISetting<int>&type, &character;
};

// Returns the preferences for the seats. The first is always a person's, so its type and character are constant.
std::array<SeatPrefs, 4> seatPrefs() {
  // These must be static, because the returned array refers to them after the function has ended.
  static ConstantSetting<int> person(static_cast<int>(PlayerType::Human)), noCharacter(noWendbotCharacter);
  KavonPrefsTable& prefs = KavonPrefs();
  return {{
      {prefs.OfflineGamePlayer0Factions, person, noCharacter},
      {prefs.OfflineGamePlayer1Factions, prefs.OfflineGamePlayer1Type, prefs.OfflineGamePlayer1WendbotCharacter},
      {prefs.OfflineGamePlayer2Factions, prefs.OfflineGamePlayer2Type, prefs.OfflineGamePlayer2WendbotCharacter},
      {prefs.OfflineGamePlayer3Factions, prefs.OfflineGamePlayer3Type, prefs.OfflineGamePlayer3WendbotCharacter},
  }};
}

void remember(ISetting<int>& setting, int value) {
  // A setting that isn't a PrefDefinition is skipped without an error. This lets rememberSeats()
  // treat the first seat like the others.
  if (auto* preference = dynamic_cast<PrefDefinition<int>*>(&setting)) preference->Set(value);
}

// Returns a text such as "Tickwell:Wendbot:Mender".
std::string textOf(const PlayerSlot& seat) {
  return fmt::format("{}:{}:{}", EnumUtil::ToString(seat.type), EnumUtil::ToString(seat.faction),
                     EnumUtil::ToString(seat.tickwell.character));
}

// Reverses textOf(). Older versions stored only the type. Then the rest of the seat stays as it is.
void readSeat(std::string_view text, PlayerSlot& seat) {
  // Parts that can't be parsed have different fallbacks: type and faction keep the values that the
  // seat already has, but the character becomes Unknown. For example, "Human" alone changes just
  // the type, and so does a text with two parts.
  const std::vector<std::string_view> parts = Split(text, ':');
  seat.type = EnumUtil::TryParse<PlayerType>(parts.front()).value_or(seat.type);
  if (parts.size() != 3) return;
  seat.faction = EnumUtil::TryParse<Factions>(parts[1]).value_or(seat.faction);
  seat.tickwell.character = EnumUtil::TryParse<WendrikCharacters>(parts[2]).value_or(WendrikCharacters::Unknown);
}

// Restores the seats and the names of the people from the last set-up for several people. If there was none, the seats
// stay as they are.
void restorePeople(PlayerSlots& seats) {
  // The views in `texts` point into this string, so it has to be a local variable that lives as
  // long as they do.
  const std::string remembered = KavonPrefs().PassAndPlaySeats.Get();
  const std::vector<std::string_view> texts = Split(remembered, ',');
  for (std::size_t at = 0; at < seats.size(); ++at) {
    // The text is used only if it describes exactly as many seats as there are. The names have
    // preferences of their own and are restored in either case.
    if (texts.size() == seats.size()) readSeat(texts[at], seats[at]);
    seats[at].humanName = Prefs().RememberedPassAndPlayUser.at(at).Get();
  }
}

// Stores nothing in seatPrefs(), so that the next match against the computer has the opponents that were chosen for it.
void rememberPeople(const PlayerSlots& seats) {
  std::vector<std::string> texts;
  for (const PlayerSlot& seat : seats) {
    // texts.size() is the index of the current seat, because each earlier seat has added one text.
    // It must be read before push_back(). The name remembered for a computer's seat isn't touched,
    // so it is still there when a person takes that seat again.
    if (seat.type == PlayerType::Human) Prefs().RememberedPassAndPlayUser.at(texts.size()).Set(seat.humanName);
    texts.push_back(textOf(seat));
  }
  // The names aren't part of this text, so a comma or colon typed by a user can't disturb the way
  // it is split.
  KavonPrefs().PassAndPlaySeats.Set(fmt::to_string(fmt::join(texts, ",")));
}

// Builds the seats in layers: first the preferences for each seat, then the last set-up for
// several people if the scenario allows more than one, then the repair to fit the limits.
PlayerSlots restoreSeats(const ClientMatchConfigData& limits) {
  PlayerSlots seats;
  for (const auto& [faction, type, character] : seatPrefs()) {
    const int at = static_cast<int>(seats.size());
    PlayerSlot& seat = seats.emplace_back();
    // A stored number that is no longer a valid type gives a computer player, and an unknown
    // faction gives Invalid, so old or damaged preferences still result in four seats.
    seat.type = EnumUtil::TryFromInt<PlayerType>(type.Get()).value_or(PlayerType::CPU);
    seat.faction = EnumUtil::TryFromInt<Factions>(faction.Get()).value_or(Factions::Invalid);
    // With minHumanPlayers 1 and maxPlayers 3, the seats 0 and 3 are locked, and the user can
    // change the type of seats 1 and 2.
    seat.playerTypeLocked = at < limits.minHumanPlayers || at >= limits.maxPlayers;
    seat.tickwell.character =
        EnumUtil::TryFromInt<WendrikCharacters>(character.Get()).value_or(WendrikCharacters::Unknown);
  }
  if (limits.maxHumanPlayers > 1) restorePeople(seats);
  ConfigureGameUtils::Repair(seats, limits);

  // This comes last so that it judges the factions that the seats end up with, whichever step has
  // set them. A character remains only on a Wendbot seat, and only if there is a card for it.
  for (PlayerSlot& seat : seats)
    if (seat.faction != Factions::Wendbot || !WendbotCharacterCard(seat.tickwell.character))
      seat.tickwell.character = WendrikCharacters::Unknown;
  return seats;
}

// Reverses the first layer of restoreSeats(). It walks through all four entries of seatPrefs(), so
// `seats` must have at least four elements.
void rememberSeats(const PlayerSlots& seats) {
  for (std::size_t at = 0; const auto& [faction, type, character] : seatPrefs()) {
    const PlayerSlot& seat = seats[at++];
    faction.Set(static_cast<int>(seat.faction));
    remember(type, static_cast<int>(seat.type));
    remember(character,
             seat.faction == Factions::Wendbot ? static_cast<int>(seat.tickwell.character) : noWendbotCharacter);
  }
}

}  // namespace

SetupScreenPrompt::SetupScreenPrompt(std::shared_ptr<SerializedMatchComponent> matchData)
    : MatchData(std::move(matchData)) {
  // The parameter has been moved from, so the member is used here and in the constructor below.
  PromptData = Compose(BasicName(L::LT("scenariotitle.config." + MatchData->Match->scenarioName)));
}

ConfigureOfflineGamePrompt::ConfigureOfflineGamePrompt(std::shared_ptr<SerializedMatchComponent> matchData)
    : SetupScreenPrompt(std::move(matchData)) {
  const ClientMatchConfigData& limits = *MatchData->Match->clientMatchOptions;
  PromptData->Add<GameSetupData>(restoreSeats(limits), KavonMatchConfigData::LastOffline(), limits);
}

// The seats go into the match before Dismiss() marks the prompt as resolved, and Result is set by
// then too, so whoever waits for the prompt finds both complete.
void ConfigureOfflineGamePrompt::Play(bool cooperative) {
  if (Resolved()) return;
  KavonPrefs().OfflineCoopMode.Set(cooperative);
  MatchData->Configure(Setup(), cooperative);
  Result = true;
  Dismiss();
}

void ConfigureOfflineGamePrompt::Dismiss() {
  // This must be the same condition as in restoreSeats(). Otherwise the seats would be stored in
  // one place and looked up in the other.
  if (Setup().Limits.maxHumanPlayers > 1)
    rememberPeople(Setup().Seats());
  else
    rememberSeats(Setup().Seats());
  markResolved();
}

void ConfigureOfflineGamePromptBehaviour::Event_PlayGame() {
  if (ConfigureGameUtils::CouldPlayCoop(Prompt()->Setup().Seats()))
    Start(askForCooperation());
  else
    Prompt()->Play(/*cooperative=*/false);
}

Steps<Wait> ConfigureOfflineGamePromptBehaviour::askForCooperation() {
  const auto question = std::make_shared<CoopOptionPrompt>();
  question->CoopMode = KavonPrefs().OfflineCoopMode.Get();
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  // If the question is closed without a result, nothing is stored or started, and the setup screen
  // stays open.
  if (question->Result) Prompt()->Play(question->CoopMode);
}

void ConfigureOfflineGamePromptBehaviour::Event_Back() {
  if (!Prompt()->Resolved()) Execute(RunLocalPlayFlow());
}

void FactionSelectPrompt::Resolve(Factions faction) {
  if (Resolved()) return;
  std::vector<Factions> order = ValidChoices();
  // Moves the chosen faction to the front and keeps the order of the others: if the third of four
  // choices is taken, the order becomes third, first, second, fourth. `order` is a separate
  // vector, so the prompt's own choices aren't rearranged.
  std::ranges::stable_partition(order, [&](Factions each) { return each == faction; });
  const ClientMatchConfigData& limits = *MatchData->Match->clientMatchOptions;
  for (std::size_t at = 0; at < order.size(); ++at) {
    // Seats beyond the end of the default names are named after their faction. With two names, the
    // seats 0 and 1 use them, and seat 2 gets "aiplayername." followed by the faction.
    const std::vector<std::string>& names = limits.defaultPlayerNames;
    MatchData->ConfigurePlayer(at, order[at], std::cmp_less(at, limits.minHumanPlayers) ? -1 : 1,
                               at < names.size() ? names[at] : "aiplayername." + EnumUtil::ToString(order[at]));
  }
  Result = true;
  markResolved();
}

void FactionSelectPromptBehaviour::initialize() {
  const std::vector<Factions>& choices = Prompt()->ValidChoices();
  // Tiles are matched with choices by position, so their order in the scene decides which faction
  // each one shows. Tiles without a choice are hidden.
  for (std::size_t at = 0; ChoiceTile * tile : tiles->FindAllBelow<ChoiceTile>()) {
    at < choices.size() ? tile->ShowFaction(choices[at]) : tile->Object().SetActive(false);
    ++at;
  }
}

void FactionSelectPromptBehaviour::Event_Back() {
  // Once a faction has been chosen, a late press must not start another flow beside the match.
  if (!Prompt()->Resolved()) Execute(RunLandingFlow());
}

DESCRIBE_RECORD(ConfigureOfflineGamePromptBehaviour, void, OPERATION(Event_PlayGame, "Event_PlayGame"),
                OPERATION(Event_Back, "Event_Back"))
DESCRIBE_RECORD(FactionSelectPromptBehaviour, void, MEMBER(tiles, "tiles"), OPERATION(Event_Resolve, "Event_Resolve"),
                OPERATION(Event_Back, "Event_Back"))

}  // namespace client::menus
