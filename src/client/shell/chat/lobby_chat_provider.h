#pragma once

#include "client/shell/chat/lines_on_their_way.h"

namespace client::online {
class LobbySessionProvider;
}

namespace client::shell {

// Beside the LobbySessionProvider: the chat of all who are in the lobby. It begins anew with each connection.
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
