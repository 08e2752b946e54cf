/*
 * Redraws the widgets of a set-up screen from a shared GameSetupData and starts the dialogs that
 * change it. Each dirtyUpdate() reads the model afresh and sets texts, tints and visibility, while
 * user events go the other way, into the model. The two dialogs run as coroutines: they give a
 * prompt its own copy of the settings, wait for it to close, and write the copy back if it was
 * confirmed. The tooltip sources store nothing and find the widget above them in the scene when
 * asked for their text.
 */
#include "client/menus/setup/setup_widgets.h"

#include <algorithm>
#include <array>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/core/scene/or_throw.h"
#include "client/match/data/template_lookup.h"
#include "client/menus/setup/setup_prompts.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/constants.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "foundation/util/trimmed.h"
#include "game/attributes.h"
#include "game/content/kavon_archetypes.h"
#include "game/setup/faction_utils.h"
#include "platform/content/palette.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

// Counted in characters, not bytes. Check() refuses whatever would exceed it.
constexpr std::size_t longestName = 16;

// Takes the shared_ptr by value, so the set-up stays alive while the dialog is open, even if the
// screen that started it goes away.
Steps<Wait> runTickwellConfigurationFlow(std::shared_ptr<GameSetupData> setup, int seat) {
  const auto prompt = std::make_shared<TickwellSettingsPrompt>(setup->Seats()[seat]);
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, prompt);
  if (prompt->Result) setup->EditSeats()[seat].tickwell = prompt->Config;
}

// Only Config is written back. The seats and HasComputer are copies from the moment of opening,
// which the dialog just reads.
Steps<Wait> runGameDetailsConfigurationFlow(std::shared_ptr<GameSetupData> setup) {
  const auto prompt = std::make_shared<ConfigureGameDetailsPrompt>();
  prompt->Config = setup->Config();
  prompt->HasComputer = setup->HasComputer();
  prompt->Seats = setup->Seats();
  // The tag and the title must be set before the prompt is displayed below.
  if (setup->Config().IsOnline()) {
    prompt->TemplateLookupTags = {"online"};
    prompt->PromptData->GetOne<BasicName>().SetName(L::LT("setup.details.title.online"));
  }
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, prompt);
  if (!prompt->Result) co_return;
  // Dismissing the dialog reaches neither of these steps, so an abandoned choice is not remembered
  // either.
  setup->SetConfig(prompt->Config);
  prompt->Config.Remember();
}

// Expects a card that has a name, because the attribute is dereferenced at once. An empty id must
// be filtered out before.
std::string nameOf(const ArchetypeID& card) {
  return KavonArchetypes::Instance().Get(card).GetAttributeValue(CoreAttributes::Name)->DisplayText();
}

// Random traits count too, since their elements hold a card id. Two random traits therefore give
// the plural text with "2".
std::string summaryOf(const PlayerSlot& automated) {
  const ArchetypeID level = TranslateTickwellLeveltoArchID(automated.faction, automated.tickwell.difficulty);
  const int traits = automated.tickwell.TraitCount();
  return L::LT(traits == 0   ? "setup.tickwell.notraits"
               : traits == 1 ? "setup.tickwell.onetrait"
                             : "setup.tickwell.traits",
               {nameOf(level), std::to_string(traits)});
}

// Returns the name of the look that was chosen for the faction's figure, or an empty string.
std::string lookOf(const PlayerSlot& slot) {
  // A character with a card takes precedence over the cosmetic look. Unknown has no card, so an
  // undecided character falls through to the next line.
  if (WendbotCharacterCard(slot.tickwell.character)) return EnumUtil::ToString(slot.tickwell.character);
  return match::HasCosmeticLook(slot.faction) ? "Cosmetic" : "";
}

// Returns a line with the game's pace and `table`, which names the map and the level of the computer players, if there
// are any. If anything is unusual about the game, a second line says what.
std::string onlineSummaryOf(const KavonMatchConfigData& config, const std::string& table) {
  constexpr std::string_view between = "  ·  ";
  const std::string pace = PaceText(config.IsLive(), config.TurnTimer);

  std::vector<std::string> unusual;
  if (config.HasPassword) unusual.push_back(L::LT("setup.details.password"));
  if (config.CoopMode) unusual.push_back(L::LT("setup.details.coop"));
  if (config.RandomFactions) unusual.push_back(L::LT("setup.details.randomfactions"));
  std::string banned;
  // The signs of all banned factions are joined without a separator and become one entry of the
  // second line. An empty string means that nothing is banned.
  for (const Factions faction : config.Banned()) banned += L::LT("factionicons." + EnumUtil::ToString(faction));
  if (!banned.empty()) unusual.push_back(L::LT("setup.details.without", {banned}));
  // A live game with a password and no other extras gives "pace  ·  table", a line break and the
  // password text. Without extras there is no line break, so the label stays at one line.
  return JoinString(std::array{pace, table}, between) + (unusual.empty() ? "" : "\n" + JoinString(unusual, between));
}

}  // namespace

// Tests whether there is a timer, not its length, so a timer of zero seconds would still be
// displayed.
std::string PaceText(bool isLive, std::optional<std::chrono::seconds> turnTimer) {
  const std::string pace = L::LT(isLive ? "playonline.live.title" : "playonline.casual.title");
  return turnTimer ? L::LT("setup.details.pace", {pace, GetTimerDisplayString(*turnTimer)}) : pace;
}

// A faction that isn't singled out here needs a palette color with the name of its enum value,
// because the result of ParseColor() is dereferenced unchecked.
Color SeatColorOf(Factions faction) {
  // The colors of the second wanderer and of the cult are too pale to write on.
  if (faction == Factions::SecondWendrik || faction == Factions::Invalid) return *ParseColor("bark");
  if (faction == Factions::VessaCult) return *ParseColor("VessaCultText");
  return *ParseColor(EnumUtil::ToString(faction));
}

void ConfigureGamePlayerSlot::dirtyUpdate() {
  const PlayerSlot& slot = Model()->Seats().at(seat);
  const std::string whyVacant = Model()->Vacancy(seat);
  const bool isVacant = !whyVacant.empty();

  playerType->SetText(Model()->SeatTitle(seat));
  typeArrows->SetActive(!slot.playerTypeLocked);
  const bool isOff = slot.type == PlayerType::Off;
  // The two tints belong together: faction colors are backgrounds for cream writing, while the
  // pale band of a seat that is off needs ink.
  band->SetTint(isOff ? *ParseColor("mist") : SeatColorOf(slot.faction));
  playerType->SetTint(ParseColor(isOff ? "ink" : "cream"));

  vacancy->SetActive(isVacant);
  if (isVacant) vacancyText->SetText(L::LT(whyVacant));
  faction->Object().SetActive(!isVacant);
  // ShowFaction() must run before the refinements below, which replace its picture and extend its
  // title. The title is read back from the label, so without a fresh start the character's name
  // would be appended again at each redraw.
  faction->ShowFaction(slot.faction);
  if (const std::string look = lookOf(slot); !look.empty())
    faction->picture->SetShown(
        Content::Main().Load<Picture>("art/portraits/" + EnumUtil::ToString(slot.faction) + look));
  if (const ArchetypeID character = WendbotCharacterCard(slot.tickwell.character))
    faction->title->SetText(L::LT("setup.seat.character", {faction->title->Text(), nameOf(character)}));
  factionArrows->SetActive(!slot.factionLocked);

  nameField->Object().SetActive(slot.type == PlayerType::Human && Model()->TakesNames());
  // Stays usable if either of its two actions is possible: changing the type or entering a name.
  // It reads the state that the line above has just set, so the order matters.
  titleButton->SetInteractable(!slot.playerTypeLocked || nameField->Object().ActiveSelf());
  if (Model()->TakesNames()) nameField->placeholder->SetText(L::LT(Model()->DefaultName(seat)));
  // Leaves the text alone while the user is typing. The stored name is trimmed, so writing it back
  // would swallow a space that was just typed between two words.
  if (!nameField->IsFocused()) nameField->SetText(slot.humanName);

  tickwellSettings->Object().SetActive(slot.type == PlayerType::Tickwell);
  tickwellSettings->SetInteractable(!Model()->IsSettled());
  // The summary needs a level card of the seat's faction, which the faction of a person may lack.
  if (slot.type == PlayerType::Tickwell) tickwellSummary->SetText(summaryOf(slot));
}

void ConfigureGamePlayerSlot::Event_ChangeFaction(int step) { Model()->ChangeFaction(seat, step); }

// A name of nothing but spaces is stored as an empty one.
void ConfigureGamePlayerSlot::Event_SetName(std::string name) { Model()->EditSeats()[seat].humanName = Trimmed(name); }

void ConfigureGamePlayerSlot::OpenTickwellConfig() { Start(runTickwellConfigurationFlow(Shared(*Model()), seat)); }

// Returns the character to accept it, or 0 to refuse it.
char32_t ConfigureGamePlayerSlot::Check(const std::string& text, std::size_t, char32_t character) {
  // In UTF-8, bytes of the form 10xxxxxx continue a character, so counting the others counts
  // characters: "Zoë" has four bytes but counts as three.
  const auto beginsCharacter = [](char byte) { return (byte & 0xC0) != 0x80; };
  // The text doesn't contain the new character yet. With 15 characters one more fits, with 16 it
  // is refused. The comparison is between a signed count and an unsigned limit, hence
  // std::cmp_greater_equal.
  const bool isFull = std::cmp_greater_equal(std::ranges::count_if(text, beginsCharacter), longestName);
  return isFull || std::u32string_view(U"<>[]{}").find(character) != std::u32string_view::npos ? 0 : character;
}

// AILevel must be a valid index even if no computer plays, because the name of the level is looked
// up in both cases.
void GameDetailsSummary::dirtyUpdate() {
  const KavonMatchConfigData& config = Model()->Config();
  const std::string table = L::LT(Model()->HasComputer() ? "setup.details.mapandlevel" : "setup.details.maponly",
                                  {L::LT("setup.map." + EnumUtil::ToString(config.ChosenMap)),
                                   L::LT(KavonConstants::AIDifficultyLevelNames.at(config.AILevel))});
  summary->SetText(config.IsOnline() ? onlineSummaryOf(config, table) : table);
}

void GameDetailsButton::OpenGameDetailsConfig() { Start(runGameDetailsConfigurationFlow(Shared(*Model()))); }

std::string KavonMapTooltipSource::Data() const {
  // Throws if no GameDetailsSummary is above this object. One that has no model yet gives an empty
  // text instead.
  const GameSetupData* setup = OrThrow(Object().FindAbove<GameDetailsSummary>()).Model();
  if (!setup) return {};
  return L::LT(setup->Config().ChosenMap == MapLayout::Winter ? "tooltip.wintermap" : "tooltip.regularmap");
}

std::string TickwellTooltipSource::Data() const {
  const auto& seat = OrThrow(Object().FindAbove<ConfigureGamePlayerSlot>());
  if (!seat.Model()) return {};
  const PlayerSlot& slot = seat.Model()->Seats().at(seat.seat);
  std::vector<ArchetypeID> cards(slot.tickwell.traits.begin(), slot.tickwell.traits.end());
  // The level goes in front and the character at the end, which is the order of the lines in the
  // tooltip.
  cards.insert(cards.begin(), TranslateTickwellLeveltoArchID(slot.faction, slot.tickwell.difficulty));
  cards.push_back(WendbotCharacterCard(slot.tickwell.character));
  // Unused trait elements, and a level or character without a card, leave empty ids. They have to
  // go before nameOf() is called, and before duplicates are removed, since they could separate
  // equal cards.
  std::erase(cards, ArchetypeID());
  // Removes neighboring duplicates only, which suffices because random traits are stored side by
  // side. A level, two random traits and no character end up as two lines; the number of traits is
  // in the summary on the button.
  cards.erase(std::ranges::unique(cards).begin(), cards.end());  // random traits all have the same card
  std::vector<std::string> lines;
  for (const ArchetypeID& card : cards) {
    const auto meaning = KavonArchetypes::Instance().Get(card).GetAttributeValue(KavonAttributes::GameText);
    lines.push_back("<b>" + nameOf(card) + "</b>: " + meaning->DisplayText());
  }
  return JoinString(lines, "<br>");
}

void FactionWarning::dirtyUpdate() {
  // Looks at the seats and the available factions together, so a change to either can switch the
  // warning on or off.
  warning->SetActive(!ConfigureGameUtils::HasEnoughReach(Model()->Seats(), Model()->Config().Available));
}

DESCRIBE_RECORD(ConfigureGamePlayerSlot, void, MEMBER(seat, "seat"), MEMBER(playerType, "playerType"),
                MEMBER(titleButton, "titleButton"), MEMBER(band, "band"), MEMBER(faction, "faction"),
                MEMBER(typeArrows, "typeArrows"), MEMBER(factionArrows, "factionArrows"), MEMBER(vacancy, "vacancy"),
                MEMBER(vacancyText, "vacancyText"), MEMBER(nameField, "nameField"),
                MEMBER(tickwellSettings, "tickwellSettings"), MEMBER(tickwellSummary, "tickwellSummary"),
                OPERATION(Event_ChangeFaction, "Event_ChangeFaction"),
                OPERATION(Event_ChangePlayerType, "Event_ChangePlayerType"), OPERATION(Event_SetName, "Event_SetName"),
                OPERATION(OpenTickwellConfig, "OpenTickwellConfig"))
DESCRIBE_RECORD(GameDetailsSummary, void, MEMBER(summary, "summary"))
DESCRIBE_RECORD(GameDetailsButton, GameDetailsSummary, OPERATION(OpenGameDetailsConfig, "OpenGameDetailsConfig"))
DESCRIBE_RECORD(KavonMapTooltipSource, void)
DESCRIBE_RECORD(TickwellTooltipSource, void)
DESCRIBE_RECORD(FactionWarning, void, MEMBER(warning, "warning"))

}  // namespace client::menus
