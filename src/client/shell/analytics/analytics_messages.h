#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/shell/shell.h"
#include "foundation/analytics/analytics.h"
#include "foundation/ids/guid.h"

// The events that the client reports. The service that collects them relies on the spelling and the order of their
// keys.

namespace client::shell {

// An event that also contains the device's identifier, as its last value.
class ClientAnalyticsMessage : public BaseAnalyticsMessage {
 public:
  ClientAnalyticsMessage(std::string eventName, Value::Map values);
};

// Sent once each time the program starts.
class AnalyticsApplicationStart final : public BaseAnalyticsMessage {
 public:
  AnalyticsApplicationStart();
};

// Sent each time the window loses the focus, because a phone may end the program after that.
class AnalyticsApplicationEnd final : public BaseAnalyticsMessage {
 public:
  AnalyticsApplicationEnd();
};

// Sent for each change of scene, and also when the user goes from one screen of the menus to another, with the names of
// the screens.
class AnalyticsSceneChangeStart final : public ClientAnalyticsMessage {
 public:
  AnalyticsSceneChangeStart(std::string leaving, std::string entering, Guid id = Guid::New());

  const Guid id;
  const std::int64_t utcMilliseconds;
};

// The frame rate of a scene, and the memory use from before the scene was loaded until the next scene had been loaded.
struct ScenePerformance {
  int lowFrameRate = -1, highFrameRate = -1, averageFrameRate = -1;
  // Bytes in use.
  std::uint64_t preLoadMemory = 0, preUnloadMemory = 0, postUnloadMemory = 0, postLoadMemory = 0;
};

class AnalyticsSceneChangePerformance final : public ClientAnalyticsMessage {
 public:
  // `start` may be nullptr.
  AnalyticsSceneChangePerformance(const ScenePerformance& figures, const std::string& leaving,
                                  const std::string& entering, const AnalyticsSceneChangeStart* start);
};

// Like AnalyticsSceneChangePerformance, but sent now and then while a scene lasts.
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
  // Empty texts are left out of the event.
  struct Tile {
    std::string tileID, tileTitle, linkUrl, tileType, tileState;
    int displayPosition = 0;
  };
  AnalyticsMOTDTile(const std::string& eventType, const Tile& tile, const std::string& gameName);
};

// A tile of the news was clicked. `position` is its place in the list, counted from 0.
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

// The offer of a lesson was turned down.
class AnalyticsSkipTutorial final : public BaseAnalyticsMessage {
 public:
  AnalyticsSkipTutorial();
};

// An event about one challenge. Its whole body is URL-encoded.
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

// A new match on this device is about to begin. Events about such matches are sent as forms instead of JSON, each kind
// to its own address.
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
  // The players in their order. `winningPlayer` is the winner's place in this list, from 1; 0 if nobody has won.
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
