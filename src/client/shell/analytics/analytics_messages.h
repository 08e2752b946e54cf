#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/shell/shell.h"
#include "foundation/analytics/analytics.h"
#include "foundation/ids/guid.h"

// The events that the client reports. The collector relies on their keys as they are spelt, and on their order.

namespace client::shell {

// An event with the device's identifier after its values.
class ClientAnalyticsMessage : public BaseAnalyticsMessage {
 public:
  ClientAnalyticsMessage(std::string eventName, Value::Map values);
};

// Once for each start of the program.
class AnalyticsApplicationStart final : public BaseAnalyticsMessage {
 public:
  AnalyticsApplicationStart();
};

// Each time the window loses the focus: on a phone that may be the last that is heard of the program.
class AnalyticsApplicationEnd final : public BaseAnalyticsMessage {
 public:
  AnalyticsApplicationEnd();
};

// Also for a step from one screen of the menus to another, with their names.
class AnalyticsSceneChangeStart final : public ClientAnalyticsMessage {
 public:
  AnalyticsSceneChangeStart(std::string leaving, std::string entering, Guid id = Guid::New());

  const Guid id;
  const std::int64_t utcMilliseconds;
};

// How a scene did, from before it was loaded until the next one was.
struct ScenePerformance {
  int lowFrameRate = -1, highFrameRate = -1, averageFrameRate = -1;
  // Bytes in use.
  std::uint64_t preLoadMemory = 0, preUnloadMemory = 0, postUnloadMemory = 0, postLoadMemory = 0;
};

class AnalyticsSceneChangePerformance final : public ClientAnalyticsMessage {
 public:
  // `start` may be none.
  AnalyticsSceneChangePerformance(const ScenePerformance& figures, const std::string& leaving,
                                  const std::string& entering, const AnalyticsSceneChangeStart* start);
};

// The same in the middle of a scene, now and then.
class AnalyticsPeriodicPerformance final : public ClientAnalyticsMessage {
 public:
  struct Period {
    int lowFrameRate = -1, highFrameRate = -1, averageFrameRate = -1;
    std::uint64_t lowMemory = 0, highMemory = 0;  // bytes in use
  };
  explicit AnalyticsPeriodicPerformance(const Period& period);
};

class MemoryWarningAnalyticsEvent final : public ClientAnalyticsMessage {
 public:
  MemoryWarningAnalyticsEvent(std::uint64_t bytesBefore, std::uint64_t bytesAfter);
};

// A tile of the news was shown or clicked.
class AnalyticsMOTDTile final : public ClientAnalyticsMessage {
 public:
  // What is empty is left out.
  struct Tile {
    std::string tileID, tileTitle, linkUrl, tileType, tileState;
    int displayPosition = 0;
  };
  AnalyticsMOTDTile(const std::string& eventType, const Tile& tile, const std::string& gameName);
};

// A tile was clicked at its place in the list, which counts from 0.
class AnalyticsOlvyByteTile final : public ClientAnalyticsMessage {
 public:
  AnalyticsOlvyByteTile(const std::string& eventType, const std::string& displayType, const std::string& tileID,
                        const std::string& tileName, int priority, int position);
};

// The event is "FriendAdded", "FriendInvite", "FriendInviteDeclined" or "FriendRemoved".
class AnalyticsFriendUpdate final : public BaseAnalyticsMessage {
 public:
  AnalyticsFriendUpdate(const std::string& eventType, AccountID source, AccountID target);
};

// The offer of the first lesson was turned down.
class AnalyticsSkipTutorial final : public BaseAnalyticsMessage {
 public:
  AnalyticsSkipTutorial();
};

// About one challenge. Its body is escaped as a whole.
class AnalyticsChallengeMessage : public BaseAnalyticsMessage {
 public:
  struct Rank {
    int level = 0;
    int challengesCompleted = 0;
    int challengesRequired = 0;  // 0 at the last level
  };
  std::string Body(const IAnalyticsManager& manager) override;

 protected:
  AnalyticsChallengeMessage(std::string eventName, int challengeID, const std::string& challengeName,
                            std::optional<Rank> rank);
};

class AnalyticsChallengeComplete final : public AnalyticsChallengeMessage {
 public:
  AnalyticsChallengeComplete(int challengeID, const std::string& challengeName, std::optional<Rank> rank)
      : AnalyticsChallengeMessage("AnalyticsChallengeComplete", challengeID, challengeName, rank) {}
};

// The person looks at a challenge that they haven't won.
class AnalyticsChallengeOffered final : public AnalyticsChallengeMessage {
 public:
  AnalyticsChallengeOffered(int challengeID, const std::string& challengeName, Rank rank)
      : AnalyticsChallengeMessage("AnalyticsChallengeOffered", challengeID, challengeName, rank) {}
};

// Matches on this device are reported as forms, each kind to an address of its own.
class AnalyticsOfflineGameStarted final : public IAnalyticsMessage {
 public:
  explicit AnalyticsOfflineGameStarted(int numPlayers) : numPlayers(numPlayers) {}

  std::string URL(const IAnalyticsManager& manager) override { return manager.URL() + "offlineGameStarted"; }
  std::string Body(const IAnalyticsManager& manager) override;

 private:
  const int numPlayers;
};

class AnalyticsOfflineGameResults final : public IAnalyticsMessage {
 public:
  // The players in their order, which the winner's number counts from 1; 0 when nobody has won.
  using NameScoreList = std::vector<std::pair<std::string, int>>;
  AnalyticsOfflineGameResults(NameScoreList players, int winningPlayer)
      : players(std::move(players)), winningPlayer(winningPlayer) {}

  std::string URL(const IAnalyticsManager& manager) override { return manager.URL() + "offlineGameResults"; }
  std::string Body(const IAnalyticsManager& manager) override;

 private:
  const NameScoreList players;
  const int winningPlayer;
};

}  // namespace client::shell
