/*
 * Keeps the user's achievements in step with the server's messages. A ListAchievements message
 * replaces the whole list, while the messages about progress and completion change one entry
 * through progress(). That method also remembers the achievement that JustCompleted() returns.
 */
#include "framework/online/account/achievements.h"

#include <utility>

#include "client/online/session/session_provider.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/attributes/reward_definition.h"
#include "foundation/json/json.h"

namespace framework::online {

std::vector<std::shared_ptr<RewardDefinition>> SerializableAchievement::Rewards() const {
  return attributes.GetAttributeValue(CoreAttributes::Rewards, {});
}

void AchievementStatuses::listenTo(SessionProvider& hub) {
  listening = {hub.AddListener<ListAchievements>([this](const ListAchievements& list) { take(list); }),
               hub.AddListener<AchievementProgress>([this](const AchievementProgress& news) {
                 progress(news.achievement.achievementID, news.activations);
               }),
               hub.AddListener<AchievementCompleted>([this](const AchievementCompleted& news) {
                 const AchievementStatus* status = statuses.Find(news.achievement.achievementID);
                 // The message has no count, so completion is treated as progress up to Max. A
                 // completed achievement is left alone, or else a count above Max would fall back
                 // to it.
                 if (status && !status->IsCompleted()) progress(news.achievement.achievementID, status->Max);
               })};
}

void AchievementStatuses::take(const ListAchievements& list) {
  // `justCompleted` stays as it is: an achievement that is already complete in the list isn't
  // reported as new.
  statuses.clear();
  for (const auto& entry : list.achievements)
    if (entry && HasRoomFor(statuses, entry->achievement.achievementID, MostShown))
      statuses[entry->achievement.achievementID] = {entry->achievement, entry->activations, entry->activationsNeeded};
  arrived();
}

void AchievementStatuses::progress(const AchievementID& id, int current) {
  AchievementStatus* status = statuses.Find(id);
  // A repeated count must not overwrite Previous, which would then equal Current.
  if (!status || status->Current == current) return;
  // Has to come before Current changes. With a Max of 5, the step from 4 to 5 counts as
  // completion, but the one from 5 to 6 doesn't.
  if (!status->IsCompleted() && current >= status->Max) justCompleted = id;
  status->Previous = std::exchange(status->Current, current);
  markDirty();
}

// clang-format off
DESCRIBE_RECORD(SerializableAchievement, void,
                MEMBER(achievementID, "achievementID"),
                MEMBER(name, "name"),
                MEMBER(attributes, "attributes"))
DESCRIBE(GetAchievements, NetworkMessageEvent)
DESCRIBE(GetDailyQuests, NetworkMessageEvent)
DESCRIBE(AchievementProgress, NetworkMessageEvent,
         MEMBER(achievement, "achievement"),
         MEMBER(activations, "activations"),
         MEMBER(activationsNeeded, "activationsNeeded"))
DESCRIBE(ListAchievements, NetworkMessageEvent, MEMBER(achievements, "achievements"))
DESCRIBE(AchievementCompleted, NetworkMessageEvent, MEMBER(achievement, "achievement"))
// clang-format on
DESCRIBE_RECORD(AchievementStatuses, void)

}  // namespace framework::online
