/*
 * Fills the panel that describes one challenge, and keeps the player's choice of faction. Show
 * writes the texts and the opponents' seats, then works out which factions are allowed and which
 * of them to start with. From there, step moves through them in a circle. The faction chosen last
 * is one preference for all challenges: step and RememberChallenge write it, and preferredOf reads
 * it. The list of factions must not be empty, because choose divides by its size.
 */
#include "client/menus/challenges/selected_challenge.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/menus/challenges/challenge_groups.h"
#include "client/menus/lobby/foreign_options.h"
#include "client/menus/local_play/progression.h"
#include "client/menus/setup/choice_tile.h"
#include "client/shell/achievements/challenge_texts.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/prefs.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "game/content/kavon_archetypes.h"
#include "game/setup/faction_utils.h"
#include "game/setup/game_options.h"
#include "platform/scene/scene_json.h"

namespace client::menus {
namespace {

// The name of the faction is used both in the path of the badge and in the text key, so a new
// faction needs both under the same name.
void showSeat(const ChoiceTile& seat, Factions faction, std::string role) {
  const std::string name = EnumUtil::ToString(faction);
  seat.picture->SetShown(Content::Main().Load<Picture>("art/badges/" + name));
  seat.title->SetText(L::LT("factionnames." + name));
  seat.text->SetText(std::move(role));
}

// Tickwell opponents take their strength from the difficulty card in their configuration, and the
// others from the AI level. A Tickwell opponent without a configuration or difficulty gets an
// empty text.
std::string strengthOf(const KavonPlayerMatchInitData& opponent) {
  if (!FactionUtils::IsTickwellFaction(opponent.faction))
    return L::LT(KavonConstants::AIDifficultyLevelNames.at(opponent.aiLevel));
  if (!opponent.tickwellConfig || !opponent.tickwellConfig->difficulty) return {};
  const KavonArchetype& card = KavonArchetypes::Instance().Get(opponent.tickwellConfig->difficulty);
  return card.GetAttributeValue(CoreAttributes::Name)->DisplayText();
}

// Returns nullopt if no match is saved, or if the version that saved it didn't record the faction.
std::optional<Factions> savedFaction(const KavonMatchInitData& challenge) {
  // Event_Play of the menu writes this option into the settings of the match that it starts.
  const auto saved = Finder::FindOrThrow<SaveMetaDataProvider>().GetSaveForGame(challenge.gameID);
  return saved ? EnumUtil::TryParse<Factions>(OptionIn(saved->options, KavonGameOptions::Faction)) : std::nullopt;
}

// Returns the faction that the player chose last for a challenge, or the first of `choices` if that one isn't among
// them.
Factions preferredOf(const std::vector<Factions>& choices) {
  // The preference is a plain number. If it matches none of the choices, the first choice is used,
  // so `choices` needs at least one element.
  const auto last = static_cast<Factions>(KavonPrefs().LastChallengeFaction.Get());
  return std::ranges::count(choices, last) > 0 ? last : choices.front();
}

}  // namespace

void RememberChallenge(const KavonMatchInitData& challenge, std::optional<Factions> faction) {
  KavonPrefs().LastChallenge.Set(challenge.scenarioName);
  // A challenge that lacks the faction that was chosen last leaves it chosen for others.
  if (faction && *faction != preferredOf(FactionsToChooseFrom(challenge)))
    KavonPrefs().LastChallengeFaction.Set(static_cast<int>(*faction));
}

void SelectedChallengeRenderer::Show(const KavonMatchInitData& challenge) {
  picture->SetShown(PictureOf(challenge));
  title->SetText(L::LT(challenge.category));
  idea->SetText(ChallengeTexts::Idea(challenge));
  difficulty->SetText(L::LT("singleplayer.difficulty.label", {ChallengeTexts::Difficulty(challenge)}));
  description->SetText(L::LT(challenge.description));
  map->SetText(L::LT("setup.details.maponly", {L::LT("setup.map." + EnumUtil::ToString(challenge.chosenMap))}));

  // Includes inactive tiles, because an earlier call may have hidden some that this challenge
  // needs again. Tile 0 is the player's and is filled by choose. With four tiles and two players,
  // tile 1 shows the opponent, and tiles 2 and 3 are hidden.
  const auto tiles = seats->FindAllBelow<ChoiceTile>(Inactive::Include);
  for (std::size_t at = 1; at < tiles.size(); ++at) {
    const auto* opponent = at < challenge.kavonPlayers.size() ? challenge.kavonPlayers[at].get() : nullptr;
    tiles[at]->Object().SetActive(opponent);
    if (opponent) showSeat(*tiles[at], opponent->faction, strengthOf(*opponent));
  }

  choices = FactionsToChooseFrom(challenge);
  arrows->SetActive(LeavesAChoice());
  // A saved faction that isn't among the choices gives the position after the last one, which
  // choose wraps to the first: with three choices, 3 % 3 is 0.
  choose(std::ranges::find(choices, savedFaction(challenge).value_or(preferredOf(choices))) - choices.begin());
}

// Adds the size first, so that a step back from the first place doesn't go below zero. With three
// choices, going back from 0 gives (0 + 3 - 1) % 3 = 2, and going forward from 2 gives 6 % 3 = 0.
// Only a step by the player stores the faction here; Show leaves the preference alone.
void SelectedChallengeRenderer::step(int by) {
  choose(chosen + choices.size() + by);
  KavonPrefs().LastChallengeFaction.Set(static_cast<int>(PlayerFaction()));
}

void SelectedChallengeRenderer::choose(std::size_t place) {
  chosen = place % choices.size();
  showSeat(OrThrow(seats->FindBelow<ChoiceTile>()), PlayerFaction(),
           L::LT(LeavesAChoice() ? "singleplayer.factionselect.label" : "singleplayer.factionselect.locked.label"));
}

DESCRIBE_RECORD(SelectedChallengeRenderer, void, MEMBER(picture, "picture"), MEMBER(title, "title"),
                MEMBER(idea, "idea"), MEMBER(difficulty, "difficulty"), MEMBER(description, "description"),
                MEMBER(map, "map"), MEMBER(seats, "seats"), MEMBER(arrows, "arrows"),
                OPERATION(Event_Increment, "Event_Increment"), OPERATION(Event_Decrement, "Event_Decrement"))

}  // namespace client::menus
