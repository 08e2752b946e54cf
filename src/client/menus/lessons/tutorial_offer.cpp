#include "client/menus/lessons/tutorial_offer.h"

#include <algorithm>
#include <memory>

#include "client/core/data/text_data.h"
#include "client/match/host/play_match.h"
#include "client/menus/landing/landing.h"
#include "client/menus/lessons/lesson_menu.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/local_play/presets.h"
#include "client/menus/local_play/progression.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/setup/game_options.h"
#include "platform/scene/scene_json.h"

namespace client::menus {
namespace {

// A lesson is only offered after this time, because a player who knows where to go has left the menu by then.
constexpr double secondsBeforeOffer = 0.5;
constexpr double secondsAfterLesson = 2;

constexpr char playedKey[] = "HasPlayed";

// Also counts a saved match: another account or an earlier version may have begun it.
bool hasPlayed() {
  const auto& saved = Finder::FindOrThrow<SaveMetaDataProvider>().GameData().MatchData;
  return Prefs().GetLastAccountInt(playedKey, 0) || std::ranges::any_of(saved, [](const auto& game) {
           const std::string& type = game.second.matchType;
           return type != KavonMatchTypes::TutorialType && type != KavonMatchTypes::AdvancedTutorialType;
         });
}

// Returns the lesson that the player can continue, after closing the program in the middle of it, or nullptr.
const KavonMatchInitData* begunLesson() {
  auto lessons = KavonOfflineMatches::Get().GetMatches(KavonMatchTypes::TutorialType);
  const auto advanced = KavonOfflineMatches::Get().GetMatches(KavonMatchTypes::AdvancedTutorialType);
  lessons.insert(lessons.end(), advanced.begin(), advanced.end());
  return LastSavedOf(lessons);
}

// Offers a lesson, but not in a demo, nor to a user who has played a match, has finished a lesson, or doesn't want to
// be asked again.
Steps<Wait> offerLesson(const char* messageKey) {
  if (!Prefs().ShowTutorialClient.Get() || Prefs().DemoBuild.Get() || hasPlayed()) co_return;
  const auto lessons = KavonOfflineMatches::Get().GetMatches(KavonMatchTypes::TutorialType);
  if (lessons.empty() || std::ranges::any_of(lessons, [](const auto* each) { return IsCompleted(*each); })) co_return;

  const auto offer = std::make_shared<TutorialOfferPrompt>();
  const KavonMatchInitData* begun = begunLesson();
  offer->PromptData = begun ? Compose(BasicName(L::LT("continuegame.lesson.title")),
                                      BasicDescription(L::LT("lessons.offer.begun", {LessonTitle(*begun)})))
                            : Compose(BasicName(L::LT("lessons.offer.title")), BasicDescription(L::LT(messageKey)));
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, offer);
  if (offer->Result == TutorialOfferAnswer::Yes) {
    if (const auto saved = begun ? ContinuationOf(*begun) : nullptr)
      Execute(std::make_shared<PlayOfflineMatch>(saved));
    else
      ConfigureAndPlay(std::make_shared<RunConfigureOfflineMatchFlow>(begun ? *begun : *lessons.front()));
    co_return;
  }
  if (offer->Result == TutorialOfferAnswer::Never) Prefs().ShowTutorialClient.Set(false);
  AnalyticsManager::Log<AnalyticsSkipTutorial>();
}

}  // namespace

void RememberPlaying() { Prefs().SetLastAccountInt(playedKey, 1); }

Steps<Wait> GameInitTutorialPrompt() {
  co_yield Each(WaitForUncoveredLanding(secondsBeforeOffer));
  co_yield Each(offerLesson("lessons.offer"));
}

Steps<Wait> ExitTutorialPrompt() {
  co_yield RealSeconds{secondsAfterLesson};
  co_yield Each(offerLesson("lessons.offer.again"));
}

DESCRIBE_RECORD(PromptForTutorialMenu, void, OPERATION(Yes, "Yes"), OPERATION(Never, "Never"))

}  // namespace client::menus
