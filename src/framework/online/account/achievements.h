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

// The achievements that the game server keeps for the user. The game's own ones are in client/shell/achievements/.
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

// Asks the server to add the day's quests to the achievements, and to send the whole list again.
struct GetDailyQuests final : NetworkMessageEvent {
  DESCRIBED(GetDailyQuests);
};

// How far the user has come with an achievement. Part of ListAchievements, and sent on its own when there is progress.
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

// The service that knows the user's achievements, in the server's order.
class AchievementStatuses final : public DroskSource {
 public:
  using Statuses = OrderedMap<AchievementID, AchievementStatus>;

  const Statuses& All() const { return statuses; }
  // Returns the achievement that was completed last, or nullptr if there is none since MarkSeen().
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
  // Does nothing if the achievement isn't in the list.
  void progress(const AchievementID& id, int current);

  Statuses statuses;
  AchievementID justCompleted;
};

}  // namespace framework::online
