#include "client/menus/setup/setup_widgets.h"

#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>

#include "client/menus/setup/setup_prompts.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/constants.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/trimmed.h"
#include "game/content/kavon_archetypes.h"
#include "platform/content/palette.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

constexpr std::size_t longestName = 16;

bool hasComputer(const GameSetupData& setup) {
  return std::ranges::count(setup.Seats(), PlayerType::CPU, &PlayerSlot::type) > 0;
}

Steps<Wait> runTickwellConfigurationFlow(std::shared_ptr<GameSetupData> setup, int seat) {
  const auto prompt = std::make_shared<TickwellSettingsPrompt>(setup->Seats()[seat]);
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, prompt);
  if (prompt->Result) setup->EditSeats()[seat].tickwell = prompt->Config;
}

Steps<Wait> runGameDetailsConfigurationFlow(std::shared_ptr<GameSetupData> setup) {
  const auto prompt = std::make_shared<ConfigureGameDetailsPrompt>();
  prompt->Config = setup->Config();
  prompt->HasComputer = hasComputer(*setup);
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, prompt);
  if (!prompt->Result) co_return;
  setup->EditConfig() = prompt->Config;
  prompt->Config.RememberOffline();
}

std::string summaryOf(const PlayerSlot& automated) {
  const ArchetypeID level = TranslateTickwellLeveltoArchID(automated.faction, automated.tickwell.difficulty);
  const int traits = automated.tickwell.TraitCount();
  return L::LT(traits == 0   ? "setup.tickwell.notraits"
               : traits == 1 ? "setup.tickwell.onetrait"
                             : "setup.tickwell.traits",
               {KavonArchetypes::Instance().Get(level).GetAttributeValue(CoreAttributes::Name)->DisplayText(),
                std::to_string(traits)});
}

Color colorOf(Factions faction) {
  // The second wanderer's own is too pale to write on.
  if (faction == Factions::SecondWendrik || faction == Factions::Invalid) return *ParseColor("bark");
  return *ParseColor(EnumUtil::ToString(faction));
}

}  // namespace

void ConfigureGamePlayerSlot::dirtyUpdate() {
  const PlayerSlot& slot = Model()->Seats().at(seat);
  const bool isOff = slot.type == PlayerType::Off;
  const bool takesTurnsAtDevice = Model()->Limits.maxHumanPlayers > 1;

  playerType->SetText(L::LT(slot.type == PlayerType::Human && !takesTurnsAtDevice
                                ? "player.name.self"
                                : "playonline." + EnumUtil::ToString(slot.type) + "player.label"));
  typeArrows->SetActive(!slot.playerTypeLocked);
  band->SetTint(isOff ? *ParseColor("mist") : colorOf(slot.faction));

  vacancy->SetActive(isOff);
  faction->Object().SetActive(!isOff);
  faction->ShowFaction(slot.faction);

  nameField->Object().SetActive(slot.type == PlayerType::Human && takesTurnsAtDevice);
  if (takesTurnsAtDevice) nameField->placeholder->SetText(L::LT(Model()->DefaultName(seat)));
  if (!nameField->IsFocused()) nameField->SetText(slot.humanName);

  tickwellSettings->SetActive(slot.type == PlayerType::Tickwell);
  if (slot.type == PlayerType::Tickwell) tickwellSummary->SetText(summaryOf(slot));
}

void ConfigureGamePlayerSlot::Event_ChangeFaction(int step) {
  ConfigureGameUtils::ChangeFaction(Model()->EditSeats(), seat, step);
}

void ConfigureGamePlayerSlot::Event_ChangePlayerType(int step) {
  ConfigureGameUtils::ChangeOfflinePlayerType(Model()->EditSeats(), seat, step, Model()->Limits);
}

void ConfigureGamePlayerSlot::Event_SetName(std::string name) { Model()->EditSeats()[seat].humanName = Trimmed(name); }

void ConfigureGamePlayerSlot::OpenTickwellConfig() { Execute(runTickwellConfigurationFlow(Shared(*Model()), seat)); }

char32_t ConfigureGamePlayerSlot::Check(const std::string& text, std::size_t, char32_t character) {
  const auto beginsCharacter = [](char byte) { return (byte & 0xC0) != 0x80; };
  const bool isFull = std::cmp_greater_equal(std::ranges::count_if(text, beginsCharacter), longestName);
  return isFull || std::u32string_view(U"<>[]{}").find(character) != std::u32string_view::npos ? 0 : character;
}

void GameDetailsButton::dirtyUpdate() {
  const KavonMatchConfigData& config = Model()->Config();
  summary->SetText(L::LT(hasComputer(*Model()) ? "setup.details.mapandlevel" : "setup.details.maponly",
                         {L::LT("setup.map." + EnumUtil::ToString(config.ChosenMap)),
                          L::LT(KavonConstants::AIDifficultyLevelNames.at(config.AILevel))}));
}

void GameDetailsButton::OpenGameDetailsConfig() { Execute(runGameDetailsConfigurationFlow(Shared(*Model()))); }

void FactionWarning::dirtyUpdate() { warning->SetActive(!ConfigureGameUtils::HasEnoughReach(Model()->Seats())); }

DESCRIBE_RECORD(ConfigureGamePlayerSlot, void, MEMBER(seat, "seat"), MEMBER(playerType, "playerType"),
                MEMBER(band, "band"), MEMBER(faction, "faction"), MEMBER(typeArrows, "typeArrows"),
                MEMBER(vacancy, "vacancy"), MEMBER(nameField, "nameField"),
                MEMBER(tickwellSettings, "tickwellSettings"), MEMBER(tickwellSummary, "tickwellSummary"),
                OPERATION(Event_ChangeFaction, "Event_ChangeFaction"),
                OPERATION(Event_ChangePlayerType, "Event_ChangePlayerType"), OPERATION(Event_SetName, "Event_SetName"),
                OPERATION(OpenTickwellConfig, "OpenTickwellConfig"))
DESCRIBE_RECORD(GameDetailsButton, void, MEMBER(summary, "summary"),
                OPERATION(OpenGameDetailsConfig, "OpenGameDetailsConfig"))
DESCRIBE_RECORD(FactionWarning, void, MEMBER(warning, "warning"))

}  // namespace client::menus
