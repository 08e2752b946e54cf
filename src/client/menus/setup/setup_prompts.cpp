/*
 * Moves settings between the prompts' data and the toggles of the set-up dialogs. Each
 * initialize() sets the toggles from the data, and the confirming methods write them back, so
 * changes on the screen stay out of the data until then. Most toggles carry no value of their own:
 * their position in the row is the number of an enum value or an index into a list. The rows must
 * therefore keep the order of those enums and lists.
 */
#include "client/menus/setup/setup_prompts.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/menus/setup/choice_tile.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/trimmed.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

// A tile for which there is no card stays as its template has it.
template <class CardAt>
void showCards(const SceneObject& row, CardAt cardAt) {
  // Inactive tiles are counted too, so a tile keeps its place number while its section is hidden.
  for (int place = 0; ChoiceTile * tile : row.FindAllBelow<ChoiceTile>(Inactive::Include))
    if (const ArchetypeID card = cardAt(place++)) tile->ShowCard(card);
}

}  // namespace

EditingPrompt::EditingPrompt(std::string_view titleKey) { PromptData = Compose(BasicName(L::LT(titleKey))); }

void ConfigureGameDetailsPromptBehaviour::initialize() {
  SetChosenIndex(*mapSelectionToggles, static_cast<std::size_t>(Prompt()->Config.ChosenMap));
  SetChosenIndex(*aILevelToggles, Prompt()->Config.AILevel);
  // Without a computer the level has no effect, so it can be seen but not changed. Confirming then
  // writes the same level back.
  for (Toggle* level : TogglesOf(*aILevelToggles)) level->SetInteractable(Prompt()->HasComputer);
}

void ConfigureGameDetailsPromptBehaviour::Event_Confirm() {
  Prompt()->Config.ChosenMap = static_cast<MapLayout>(ChosenIndex(*mapSelectionToggles));
  Prompt()->Config.AILevel = ChosenIndex(*aILevelToggles);
  Prompt()->Resolve(true);
}

void OnlineGameDetailsBehaviour::initialize() {
  const KavonMatchConfigData& config = Prompt()->Config;
  liveTurnTimeToggle->SetOnQuietly(config.IsLive());
  casualTurnTimeToggle->SetOnQuietly(!config.IsLive());
  randomFactionsToggle->SetOnQuietly(config.RandomFactions);
  password->SetText(config.Password);
  // Toggles are matched to PlayerFactions() by position. More toggles than factions would make
  // at() throw.
  for (std::size_t at = 0; Toggle * toggle : TogglesOf(*factionToggles))
    toggle->SetOnQuietly(std::ranges::count(config.Available, PlayerFactions().at(at++)) > 0);
  // Brings the locks and the warning in line with the toggles that were just set.
  Event_ToggleAvailableFaction();
}

void OnlineGameDetailsBehaviour::Event_ToggleAvailableFaction() {
  const std::vector<Toggle*> toggles = TogglesOf(*factionToggles);
  // At least two factions have to remain, as many as the seats that ResolveBannedFactions() keeps
  // open. With three toggles on, any of them can be switched off; with two, both are locked until
  // another one is switched on.
  const bool canSpareOne = std::ranges::count_if(toggles, &Toggle::IsOn) > 2;
  for (Toggle* toggle : toggles) toggle->SetInteractable(canSpareOne || !toggle->IsOn());

  const std::vector<Factions> factions = available();
  // Works on a copy: the warning needs the seats as they would be after these bans, but the bans
  // aren't confirmed yet.
  PlayerSlots seats = Prompt()->Seats;
  ConfigureGameUtils::ResolveBannedFactions(seats, factions);
  factionWarning->SetActive(!ConfigureGameUtils::HasEnoughReach(seats, factions));
}

// The result goes through FactionsWithout(), so it also lacks the automated versions of banned
// factions. If only Wendrik is switched off, the list keeps him and lacks SecondWendrik, and a
// screen that is filled from it shows the second toggle as off.
std::vector<Factions> OnlineGameDetailsBehaviour::available() const {
  std::vector<Factions> banned;
  for (std::size_t at = 0; const Toggle* toggle : TogglesOf(*factionToggles)) {
    if (!toggle->IsOn()) banned.push_back(PlayerFactions().at(at));
    ++at;
  }
  return FactionsWithout(banned);
}

void OnlineGameDetailsBehaviour::Event_ConfirmOnline() {
  KavonMatchConfigData& config = Prompt()->Config;
  config.Available = available();
  config.SetLive(liveTurnTimeToggle->IsOn());
  config.RandomFactions = randomFactionsToggle->IsOn();
  config.Password = Trimmed(password->Text());  // a space at the end can't be seen, and nobody would type it
  // Derived from the trimmed text, so a password of nothing but spaces counts as none.
  config.HasPassword = !config.Password.empty();
}

TickwellSettingsPrompt::TickwellSettingsPrompt(const PlayerSlot& seat)
    : EditingPrompt("factionnames." + EnumUtil::ToString(seat.faction)), Faction(seat.faction), Config(seat.tickwell) {}

void ConfigureTickwellSettingsPromptBehavior::initialize() {
  const Factions faction = Prompt()->Faction;
  const TickwellConfigData& config = Prompt()->Config;
  const std::vector<ArchetypeID> traits = TraitsForFaction(faction);
  showCards(*difficultyToggles, [&](int at) { return TranslateTickwellLeveltoArchID(faction, VornbotDifficulty(at)); });
  showCards(*traitToggles, [&](int at) { return traits.at(at); });
  showCards(*characterToggles, [](int at) { return WendbotCharacterCard(WendrikCharacters(at)); });

  SetChosenIndex(*difficultyToggles, static_cast<std::size_t>(config.difficulty));
  SetChosenIndex(*characterToggles, static_cast<std::size_t>(config.character));
  characterSection->SetActive(faction == Factions::Wendbot);
  // Has to be set before showTraits(), which reads this toggle to decide which row of traits to
  // show.
  randomToggle->SetOnQuietly(config.RandomTraitCount() > 0);
  showTraits(config);
}

// Starts from an empty configuration, so that choices made in one row don't carry over to the
// other. The prompt's data stays as it is until the player confirms.
void ConfigureTickwellSettingsPromptBehavior::ChangeTraitAssignmentType() { showTraits({}); }

// Fills both rows but shows only one. In the random row, a toggle's position is the number of
// traits to draw, so the first one stands for none.
void ConfigureTickwellSettingsPromptBehavior::showTraits(const TickwellConfigData& config) {
  traitToggles->SetActive(!randomToggle->IsOn());
  randomTraitToggles->SetActive(randomToggle->IsOn());
  for (std::size_t at = 0; Toggle * trait : TogglesOf(*traitToggles))
    trait->SetOnQuietly(!config.traits.at(at++).IsNone());
  SetChosenIndex(*randomTraitToggles, config.RandomTraitCount());
}

void ConfigureTickwellSettingsPromptBehavior::Event_Confirm() {
  TickwellConfigData& config = Prompt()->Config;
  config.difficulty = VornbotDifficulty(ChosenIndex(*difficultyToggles));
  config.character = WendrikCharacters(ChosenIndex(*characterToggles));
  if (randomToggle->IsOn()) {
    config.SetRandomTraitCount(ChosenIndex(*randomTraitToggles));
  } else {
    const std::vector<ArchetypeID> traits = TraitsForFaction(Prompt()->Faction);
    const std::vector<Toggle*> toggles = TogglesOf(*traitToggles);
    // Each trait keeps the index of its toggle, and a toggle that is off leaves an empty entry.
    // showTraits() depends on this to find the right toggles again.
    for (std::size_t at = 0; at < toggles.size(); ++at)
      config.traits.at(at) = toggles[at]->IsOn() ? traits.at(at) : ArchetypeID();
  }
  Prompt()->Resolve(true);
}

void CoopOptionPromptBehaviour::Event_Confirm() {
  Prompt()->CoopMode = coopToggle->IsOn();
  Prompt()->Resolve(true);
}

void ShowSeatTipOnce(Component& screen) {
  if (KavonPrefs().SeenSecondWendrikCreate.Get()) return;
  // Stored before the tip opens, so that another call returns at once even while the tip is still
  // on the screen.
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  // Don't use the scope Curtain here. Spinners open there, and would have to wait until the tip is closed. So would a
  // match that begins.
  screen.Start(DisplayKavonPrompt(KavonModalScope::MenusModals, std::make_shared<FlavoredDismissablePrompt>(
                                                                    "ftt.twowendrik.create", "setup.tip.title")));
}

DESCRIBE_RECORD(OnlineGameDetailsBehaviour, void, MEMBER(liveTurnTimeToggle, "liveTurnTimeToggle"),
                MEMBER(casualTurnTimeToggle, "casualTurnTimeToggle"),
                MEMBER(randomFactionsToggle, "randomFactionsToggle"), MEMBER(factionToggles, "factionToggles"),
                MEMBER(factionWarning, "factionWarning"), MEMBER(password, "password"),
                OPERATION(Event_ToggleAvailableFaction, "Event_ToggleAvailableFaction"),
                OPERATION(Event_ConfirmOnline, "Event_ConfirmOnline"))
DESCRIBE_RECORD(ConfigureGameDetailsPromptBehaviour, void, MEMBER(mapSelectionToggles, "mapSelectionToggles"),
                MEMBER(aILevelToggles, "aILevelToggles"), OPERATION(Event_Confirm, "Event_Confirm"))
DESCRIBE_RECORD(ConfigureTickwellSettingsPromptBehavior, void, MEMBER(difficultyToggles, "difficultyToggles"),
                MEMBER(traitToggles, "traitToggles"), MEMBER(randomTraitToggles, "randomTraitToggles"),
                MEMBER(characterToggles, "characterToggles"), MEMBER(randomToggle, "randomToggle"),
                MEMBER(characterSection, "characterSection"),
                OPERATION(ChangeTraitAssignmentType, "ChangeTraitAssignmentType"),
                OPERATION(Event_Confirm, "Event_Confirm"))
DESCRIBE_RECORD(CoopOptionPromptBehaviour, void, MEMBER(coopToggle, "coopToggle"),
                OPERATION(Event_Confirm, "Event_Confirm"))

}  // namespace client::menus
