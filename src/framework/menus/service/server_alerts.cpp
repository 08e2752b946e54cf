/*
 * Turns the game server's scenario suggestions into dialogs that the user can accept or decline.
 * The listener from onStart() matches a suggestion with an offline tutorial and puts an alert in
 * the AlertQueue. When the home dialog is free, onUpdate() takes one alert out and runs present(),
 * which ends in Confirmed() or Dismissed().
 */
#include "framework/menus/service/server_alerts.h"

#include <algorithm>
#include <string>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/menus/local_play/local_play.h"
#include "client/menus/local_play/presets.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/service/foreign_words.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/menus/dialogs/answers.h"
#include "framework/menus/home/home.h"
#include "framework/online/line/game_server.h"
#include "framework/online/service/alerts.h"
#include "game/setup/game_options.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::menus {
namespace {

// Finds the tutorial whose game ID equals the scenario's ID, or returns null if there is none. The
// pointer is copied out of the list, so it doesn't depend on the local `lessons`.
const KavonMatchInitData* lessonFor(ScenarioID scenario) {
  const auto lessons = KavonOfflineMatches::Get().GetMatches(KavonMatchTypes::TutorialType);
  const auto found = std::ranges::find_if(
      lessons, [scenario](const auto* lesson) { return lesson->gameID.Value() == scenario.Value(); });
  return found == lessons.end() ? nullptr : *found;
}

// Suggests a scenario, and starts it if the user agrees.
class ScenarioAlert final : public Alert {
 public:
  ScenarioAlert(std::shared_ptr<ScenarioSuggested> suggestion, const std::string& lesson)
      : suggestion(std::move(suggestion)) {
    // The parameter hides the member of the same name and has been moved from by now, so only
    // `this->` reaches the suggestion.
    const GameNotification& told = *this->suggestion->notification;
    Message.id = "framework.alert.scenario";
    Message.textVars.WithObject("[title]", EscapedServiceText(told.title))
        .WithObject("[text]", EscapedServiceText(told.text));
    Confirm.id = "framework.alert.play";
    // The lambda keeps its own copy of the lesson's name, because the event comes after the
    // constructor has returned.
    following = AddListener<GameNotification::ActivateEvent>(told, [lesson] {
      ConfigureAndPlay(std::make_shared<RunConfigureOfflineMatchFlow>(KavonOfflineMatches::Get().GetMatch(lesson)));
    });
  }

  // Doesn't start the match itself: that is left to the listener in `following`, which waits for
  // the notification's ActivateEvent.
  void Confirmed() override {
    suggestion->notification->Activate();
    suggestion->Consume();
  }
  void Dismissed() override { suggestion->Consume(); }

 private:
  const std::shared_ptr<ScenarioSuggested> suggestion;
  Subscription following;
};

Steps<Wait> present(std::shared_ptr<Alert> alert) {
  const Ref<MultiResultDialogInt> dialog = &Finder::FindOrThrow<MultiResultDialogInt>();
  dialog->WithMessage(alert->Message.DisplayText(), {{alert->Confirm.DisplayText(), 1}});
  co_yield Each(dialog->ShowOnStack());
  // The dialog can disappear during either wait, so the Ref is tested again after each. A dialog
  // that is gone, a cancelled one and a result other than 1, the confirm button's number, all
  // count as a dismissal.
  if (dialog) co_yield Each(dialog->WaitUntilResolved());
  dialog && !dialog->wasCanceled && dialog->Result == 1 ? alert->Confirmed() : alert->Dismissed();
}

}  // namespace

void ServerAlerts::onStart() {
  listening = OrThrow(Object().Find<GameServer>())
                  .AddListener<ScenarioSuggested>([this](const std::shared_ptr<ScenarioSuggested>& suggestion) {
                    const KavonMatchInitData* lesson = lessonFor(suggestion->scenarioID);
                    // The notification is tested here because the constructor of ScenarioAlert
                    // dereferences it.
                    if (!lesson || !suggestion->notification)
                      return LogInfo("The game server suggests a scenario that isn't known here.");
                    const NotificationType type = suggestion->behaviorType;
                    if (type == NotificationType::AutoAcknowledge || type == NotificationType::NoPopup)
                      return suggestion->Consume();
                    OrThrow(Object().Find<AlertQueue>())
                        .Enqueue(std::make_shared<ScenarioAlert>(suggestion, lesson->scenarioName));
                  });
}

void ServerAlerts::onUpdate() {
  auto& alerts = OrThrow(Object().Find<AlertQueue>());
  const auto* home = Finder::TryFind<HomeDialog>();
  if (alerts.Count() == 0 || !presenting.Ended() || !home || !home->Visible() || DialogRenderer::Top() != home) return;
  if (DialogIsOpen()) return;
  // The limiter is asked last, so that frames in which nothing could be shown don't use up its
  // allowance. If it refuses, the alert stays in the queue for a later frame.
  if (interruptions.TryAcquire()) presenting = Execute(present(alerts.Dequeue()));
}

DESCRIBE_RECORD(ServerAlerts, void)

}  // namespace framework::menus
