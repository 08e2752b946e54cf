#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/attributes/attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/service/drosk_source.h"

namespace foundation {
class RewardDefinition;
}

// The achievements that the game server has for the user. Those of the game are in client/shell/achievements/.
namespace framework::online {

using AchievementID = ID<struct AchievementIDKind>;

struct SerializableAchievement {
  AchievementID achievementID;
  std::shared_ptr<LocalizableText> name;
  SerializableAttributes attributes;

  std::vector<std::shared_ptr<RewardDefinition>> Rewards() const;

  RECORD(SerializableAchievement);
};

struct GetAchievements final : NetworkMessageEvent {
  DESCRIBED(GetAchievements);
};

// Has the server add the day's quests to the list, which it then sends again.
struct GetDailyQuests final : NetworkMessageEvent {
  DESCRIBED(GetDailyQuests);
};

// How far the user has come; by itself, that they have come further.
struct AchievementProgress final : NetworkMessageEvent {
  SerializableAchievement achievement;
  int activations = 0;
  int activationsNeeded = 0;

  DESCRIBED(AchievementProgress);
};

struct ListAchievements final : NetworkMessageEvent {
  std::vector<std::shared_ptr<AchievementProgress>> achievements;

  DESCRIBED(ListAchievements);
};

struct AchievementCompleted final : NetworkMessageEvent {
  SerializableAchievement achievement;

  DESCRIBED(AchievementCompleted);
};

struct AchievementStatus {
  SerializableAchievement Achievement;
  int Current = 0;
  int Max = 0;
  // Where `Current` was before its last change.
  int Previous = 0;

  bool IsCompleted() const { return Current >= Max; }
};

// The service that knows them, in the server's order.
class AchievementStatuses final : public DroskSource {
 public:
  using Statuses = OrderedMap<AchievementID, AchievementStatus>;

  const Statuses& All() const { return statuses; }
  // The one that the user has just completed, until they have seen the list; or none.
  const AchievementStatus* JustCompleted() const { return statuses.Find(justCompleted); }
  void MarkSeen() { justCompleted = {}; }

  RECORD(AchievementStatuses);

 private:
  ObjectPtr question() override { return std::make_shared<GetAchievements>(); }
  void listenTo(SessionProvider& hub) override;
  void forget() override {
    statuses.clear();
    justCompleted = {};
  }

  void take(const ListAchievements& list);
  // Passes over what isn't in the list.
  void progress(const AchievementID& id, int current);

  Statuses statuses;
  AchievementID justCompleted;
};

}  // namespace framework::online
