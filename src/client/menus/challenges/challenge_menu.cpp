/*
 * Runs the screen on which the player picks a preset challenge and starts it. On opening, it
 * builds a section for each match set from templates, then chooses the entry that the preferences
 * remember, or else the first. Choose moves the marks, fills the details panel and sets whether
 * the play button works. Event_Play later takes the challenge from the chosen entry and the
 * faction from that panel, so a choice has to come before a start.
 */
#include "client/menus/challenges/challenge_menu.h"

#include <algorithm>
#include <memory>

#include "client/core/scene/or_throw.h"
#include "client/menus/challenges/achievements_screen.h"
#include "client/menus/challenges/challenge_branch.h"
#include "client/menus/challenges/selected_challenge.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/local_play/presets.h"
#include "client/menus/local_play/progression.h"
#include "client/menus/setup/choice_tile.h"
#include "client/shell/achievements/challenge_texts.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/navigation/create_input_context.h"
#include "client/ui/navigation/scrolling.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "game/setup/game_options.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/scroll_view.h"

namespace client::menus {
namespace {

// The order of the checks decides which status wins. A challenge that was won before and has a
// saved game again reads as saved, and a locked one reads as locked whatever else is true. The
// text is empty if none applies.
std::string statusOf(const KavonMatchInitData& challenge) {
  if (const auto* before = LockedBy(challenge)) return L::LT("challenges.locked", {ChallengeTexts::FullName(*before)});
  if (HasSavedGame(challenge)) return L::LT("challenges.saved");
  return IsCompleted(challenge) ? L::LT("challenges.won") : "";
}

// Finds the tracker's definition whose Name equals the preset's scenarioName. Presets that the
// tracker doesn't know, and those already completed, aren't logged.
void reportOffer(const KavonMatchInitData& offered) {
  const OfflineChallenges& tracker = OfflineChallenges::Get();
  const auto challenge = std::ranges::find(tracker.Challenges(), offered.scenarioName, &ChallengeDefinition::Name);
  if (challenge == tracker.Challenges().end() || IsCompleted(offered)) return;
  const auto [level, completed, required] = tracker.CurrentLevel();
  AnalyticsManager::Log<AnalyticsChallengeOffered>(challenge->model.ChallengeID, challenge->Name,
                                                   AnalyticsChallengeMessage::Rank{level, completed, required});
}

}  // namespace

CommandPtr RunChallengesFlow() {
  return DisplayKavonPrompt(KavonModalScope::Menus, std::make_shared<ChallengesSelectPrompt>());
}

// The sections have to be built first, because the search for entries finds only objects that
// exist by then. If there are no entries at all, `chosen` stays empty, and Event_Play checks for
// that.
void ChallengesSelectPromptBehaviour::initialize() {
  for (const std::string& set : KavonOfflineMatches::Get().matchSetsToLoad) addSection(set);
  const auto entries = Object().FindAllBelow<SelectChallengeDifficultyButton>();
  // RememberChallenge stored this name. The comparison dereferences Challenge, so each entry must
  // have its preset by now.
  const auto last = std::ranges::find(entries, KavonPrefs().LastChallenge.Get(),
                                      [](const auto* entry) { return entry->Challenge->scenarioName; });
  if (last != entries.end()) {
    Choose(**last);
    Start(scrollToChosen());
  } else if (!entries.empty()) {
    Choose(*entries.front());
  }
  AnalyticsManager::Log<AnalyticsSceneChangeStart>("Single Player", "Challenges");
}

// Scrolls to the chosen entry. First waits a frame, until the rows have their positions.
Steps<Wait> ChallengesSelectPromptBehaviour::scrollToChosen() {
  co_yield NextFrame{};
  co_yield Each(ScrollRectUtil::ScrollTo(list, &chosen->Object(), 0));
}

// A set without challenges gets no section, so no heading with a count of 0 of 0 appears.
void ChallengesSelectPromptBehaviour::addSection(const std::string& set) {
  const auto challenges = KavonOfflineMatches::Get().GetMatches(KavonMatchTypes::ChallengeType, set);
  if (challenges.empty()) return;
  // The list shows one entry for all difficulties of a challenge, so they count as one.
  const std::vector<ChallengeGroup> groups = GroupChallenges(challenges);
  // One completed difficulty is enough for a group to count as won. With two groups, one of them
  // won only on its easiest level, the heading gets 1 and 2.
  const auto won = std::ranges::count_if(groups, [](const ChallengeGroup& group) {
    return std::ranges::any_of(group, [](const auto& each) { return IsCompleted(*each.second); });
  });

  SceneObject& section = sectionTemplate->Instantiate(list->content.Get());
  section.SetName(set);
  const ChoiceTile& heading = OrThrow(section.Find<ChoiceTile>());
  // The name of the set is part of the text key, so a new set needs its own "challenges.set."
  // text.
  heading.title->SetText(L::LT("challenges.set." + set));
  heading.text->SetText(L::LT("challenges.count", {std::to_string(won), std::to_string(groups.size())}));
  SceneObject& entries = *section.Children().back();
  for (const ChallengeGroup& group : groups)
    OrThrow(challengeEntryTemplate->Instantiate(&entries).Find<ChallengeBranchRenderer>()).Show(group);
}

// Clears the old marks before it sets the new ones. In this order, choosing the same entry twice
// still leaves it marked.
void ChallengesSelectPromptBehaviour::Choose(SelectChallengeDifficultyButton& entry) {
  if (chosen)
    for (const Ref<SceneObject>& mark : chosen->marks) mark->SetActive(false);
  chosen = &entry;
  for (const Ref<SceneObject>& mark : entry.marks) mark->SetActive(true);
  // Replaces the whole list of priorities, so the button of an entry chosen earlier doesn't stay
  // in it.
  OrThrow(Object().Find<CreateInputContext>()).initialSelectionPriority = {entry.Object().Find<Button>()};

  reportOffer(*entry.Challenge);
  details->Show(*entry.Challenge);
  status->SetText(statusOf(*entry.Challenge));
  // A locked challenge can be chosen and its details read, but not played.
  playButton->SetInteractable(!LockedBy(*entry.Challenge));
}

// For a locked challenge the play button isn't interactable, so this goes on to Event_Play, which
// returns without doing anything.
void ChallengesSelectPromptBehaviour::Confirm() {
  if (details->LeavesAChoice() && playButton->IsInteractable())
    SelectIfAllowed(playButton.Get());
  else
    Event_Play();
}

// Checks the lock itself, because Confirm can call it while the play button is disabled. `playing`
// keeps the started flow, so that a second press does nothing until that flow has ended.
void ChallengesSelectPromptBehaviour::Event_Play() {
  if (!chosen || LockedBy(*chosen->Challenge) || Prompt()->Resolved() || !playing.Ended()) return;
  // The preset is shared with the list and stays as it is. The chosen faction goes into a clone,
  // whose first player is the user.
  const auto settings = chosen->Challenge->KavonClone();
  settings->kavonPlayers.front()->faction = details->PlayerFaction();
  // The rules don't read this option. This menu reads it from the saved match.
  settings->options[KavonGameOptions::Faction] = EnumUtil::ToString(details->PlayerFaction());
  RememberChallenge(*chosen->Challenge, details->PlayerFaction());
  playing = ConfigureAndPlay(std::make_shared<RunConfigureOfflineMatchFlow>(*settings));
}

// Once the prompt is resolved, another screen is on its way, so a late click neither logs the
// change nor starts a second flow.
void ChallengesSelectPromptBehaviour::Event_OnReturnToLocalPlay() {
  if (Prompt()->Resolved()) return;
  AnalyticsManager::Log<AnalyticsSceneChangeStart>("Challenges", "Single Player");
  Execute(RunLocalPlayFlow());
}

DESCRIBE_RECORD(ChallengesSelectPromptBehaviour, void, MEMBER(list, "list"), MEMBER(sectionTemplate, "sectionTemplate"),
                MEMBER(challengeEntryTemplate, "challengeEntryTemplate"), MEMBER(details, "details"),
                MEMBER(status, "status"), MEMBER(playButton, "playButton"), OPERATION(Event_Play, "Event_Play"),
                OPERATION(Event_OnReturnToLocalPlay, "Event_OnReturnToLocalPlay"))

void RegisterChallengeMenu() {
  components::Register<ChallengesSelectPromptBehaviour, ChallengeBranchRenderer, SelectChallengeDifficultyButton,
                       SelectedChallengeRenderer, GameChallengeDialogRenderer, ChallengeCompletedSubscriber,
                       ChallengeRenderer, LevelUpBarRenderer, AchievementsButton>();
}

}  // namespace client::menus
