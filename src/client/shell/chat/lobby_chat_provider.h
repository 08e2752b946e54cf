#pragma once

#include "client/shell/chat/lines_on_their_way.h"

namespace client::online {
class LobbySessionProvider;
}

namespace client::shell {

// The chat of everybody in the lobby, on the same object as the LobbySessionProvider. With each new connection, it
// drops all lines and requests the history.
class LobbyChatProvider final : public ChatProvider {
 public:
  bool CanPost() const override;

  RECORD(LobbyChatProvider);

 private:
  void onStart() override;
  void post(const ClientChatMessage& line) override;
  void storeLastViewed() override;

  Ref<LobbySessionProvider> session;
  LinesOnTheirWay onTheirWay;
  double postedAt = 0;
};

}  // namespace client::shell
