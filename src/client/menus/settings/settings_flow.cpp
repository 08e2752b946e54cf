/*
 * Shows the settings again and again until the user closes them or leaves the match. Each round
 * creates a new prompt, waits for its result, and either ends the flow or runs what the user asked
 * for and goes round again. The open tab and the last selected control are handed from one prompt
 * to the next. In a match, each wait may outlast the match itself, which is why the hub is checked
 * again after it.
 */
#include "client/menus/settings/settings_flow.h"

#include <memory>
#include <string>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/host/exit_match.h"
#include "client/match/pump/match_hub.h"
#include "client/menus/account/account_actions.h"
#include "client/menus/account/eula.h"
#include "client/menus/account/feedback_form.h"
#include "client/menus/settings/rule_book.h"
#include "client/menus/settings/screen_change.h"
#include "client/menus/settings/settings_screen.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/device/device.h"
#include "platform/scene/components.h"

namespace client::menus {
namespace {

// Returns the web address of the license agreement, or an empty string if none is configured. Adds the user's locale,
// except in a match.
std::string agreementAddress(bool inMatch) {
  // The locale is appended as the first parameter, so the configured address has to come without a
  // query of its own.
  const std::string address = Prefs().EulaAgreementUrl.Get();
  return address.empty() || inMatch ? address : address + "?locale=" + EnumUtil::ToString(Prefs().SavedLocale.Get());
}

}  // namespace

Steps<Wait> RunSettingsFlow() {
  // Held until the coroutine ends, so it also covers the rules, the account and whatever else is
  // opened from here.
  const Subscription open = Whereabouts::OpenSettings();
  const Ref<KavonMatchHub> hub = Finder::TryFind<KavonMatchHub>();
  // Decided once, at the start. Later, a null `hub` together with a true `inMatch` means that the
  // match has ended in the meantime, and that ends the loop.
  const bool inMatch = static_cast<bool>(hub);
  const std::string place = inMatch ? PromptFlavors::Playmat : PromptFlavors::Frontend;

  SettingsTab tab = SettingsTab::General;
  std::string leftBy;
  // While the settings are open, the other players go on, and may end the match. Then `hub` is null.
  while (hub || !inMatch) {
    const auto settings = std::make_shared<SettingsPrompt>();
    settings->StartingTab = tab;
    settings->LeftBy = leftBy;
    settings->TemplateLookupTags = {place};
    settings->PromptData = Compose(BasicName(L::LT("settings.title")));
    co_yield DisplayKavonPrompt(KavonModalScope::Settings, settings);
    // The screen writes both values into the prompt while it is open, so they have to be read back
    // before the prompt is dropped.
    tab = settings->StartingTab;
    leftBy = settings->LeftBy;

    // A case that ends with co_return leaves the settings for good. After a break, they open
    // again.
    switch (settings->Result) {
      case SettingsPromptResult::Dismiss:
        co_return;
      case SettingsPromptResult::SaveAndExit:
        // If the match ended while the prompt was open, there is nothing left to exit.
        if (hub) Execute(KavonExitMatch(/*resign=*/false));
        co_return;
      case SettingsPromptResult::Resign: {
        const bool isShared = hub && hub->Options().IsPassAndPlay();
        const auto question = std::make_shared<ConfirmOrDenyPrompt>(isShared ? "playonline.confirmresign.shared"
                                                                             : "playonline.confirmresign");
        question->WithFlavor("Loss");
        co_yield DisplayKavonPrompt(KavonModalScope::Settings, question);
        // This break leaves only the switch, so a user who decides against resigning is back in
        // the settings.
        if (!question->Result) break;
        // Checked once more, because the match may also have ended during the question.
        if (hub) Execute(KavonExitMatch(/*resign=*/true));
        co_return;
      }
      case SettingsPromptResult::Account:
        co_yield Each(RunAccountActionsFlow());
        break;
      case SettingsPromptResult::Feedback:
        co_yield Each(RunFeedbackFlow());
        break;
      case SettingsPromptResult::Eula:
        // Opening the address isn't waited for, so the settings return at once. Without an
        // address, the agreement is shown in a prompt of its own, and the settings return when
        // that closes.
        if (const std::string address = agreementAddress(inMatch); !address.empty())
          Device::Main().OpenAddress(address);
        else
          co_yield DisplayKavonPrompt(KavonModalScope::Settings,
                                      std::make_shared<EulaPrompt>(/*actionRequired=*/false));
        break;
      case SettingsPromptResult::Rules: {
        const std::vector<std::string> flavors{PromptFlavors::Rules, place};
        const auto book =
            std::make_shared<FlavoredDismissablePrompt>(Compose(BasicName(L::LT("rules.title"))), flavors);
        AnalyticsManager::Log<AnalyticsSceneChangeStart>("Landing", "Rules");
        co_yield DisplayKavonPrompt(KavonModalScope::Settings, book);
        // Logged only after the book is closed, so that the two messages enclose the time spent in
        // it. Both say "Landing", even in a match.
        AnalyticsManager::Log<AnalyticsSceneChangeStart>("Rules", "Landing");
      }
    }
  }
}

void RegisterSettingsScreens() {
  components::Register<SettingsPromptBehaviour, ConfirmScreenChangeDialogRenderer, RulesPromptBehaviour, RulesChapter,
                       RulesLinkBehaviour>();
}

}  // namespace client::menus
