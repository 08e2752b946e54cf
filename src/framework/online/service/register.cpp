/*
 * Makes this folder's types known to the program: components in one call, and messages in several
 * calls, grouped by topic.
 */
#include "framework/online/service/alerts.h"
#include "framework/online/service/message_of_the_day.h"
#include "framework/online/service/notices.h"
#include "framework/online/service/queues.h"
#include "framework/online/service/switchboard.h"
#include "framework/online/service/text_releases.h"
#include "framework/online/service/timers.h"
#include "platform/scene/components.h"

namespace framework::online {

// A new component or incoming message has to be added here. GetMotd, GetNotifications and
// AcknowledgeNotification, which the client sends, are not in these lists.
void RegisterService() {
  components::Register<AlertQueue, DroskMotd, FeatureSwitchboard, LocalizationProvider, Timers>();
  classes::Register<AllLocalizationReleases, Motd, NoMotdSet, NotificationsRequested, ScenarioSuggested>();
  classes::Register<MatchQueuePlayerEntered, QueueList, SpecificQueueLeft>();
  classes::Register<AllFeatureStatuses_v2, FeatureIsOpen, FeatureIsClosed>();
  classes::Register<AddDuration, ChangeTimerEvent, CreateTimer, DeleteTimer, ResetTimer, SetRate, TimerStopped>();
}

}  // namespace framework::online
