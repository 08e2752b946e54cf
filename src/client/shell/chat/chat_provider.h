#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/shell/shell.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::shell {

// A line of chat, of whatever channel.
struct ClientChatMessage : DataComponent {
  ClientChatMessage(std::int64_t timestamp, AccountID sender, std::string screenName, std::string message,
                    std::string game = {});

  // Milliseconds since 1970, as the service has stamped it; -1 on its way there.
  std::int64_t Timestamp;
  AccountID Sender;
  std::string ScreenName;
  std::string Message;
  // The name of its sender's client. Only the lobby tells it.
  std::string Game;

  bool IsOwn() const;
  // As a report quotes it.
  std::string ToString() const;
};
// It keeps the composition alive by which a row shows it.
using ChatMessagePtr = std::shared_ptr<const ClientChatMessage>;

// The service that keeps the lines of a channel. A scene has one at most.
class ChatProvider : public Component, public IVersionedModel {
 public:
  // In the order in which they came, those of blocked accounts too.
  const std::vector<ChatMessagePtr>& Messages() const { return messages; }
  // Those that are to be read, the oldest first.
  std::vector<ChatMessagePtr> VisibleMessages() const;

  std::uint64_t Version() const override { return version; }
  // For a change that it can't see: somebody was blocked.
  void IncrementVersion() { ++version; }

  // Whether a line would reach the service now.
  virtual bool CanPost() const = 0;
  // Posts a line, if it can. That is among the messages only when the service has sent it back.
  void AddChatMessage(std::string text);

  // The person has seen the lines up to this time stamp.
  std::int64_t LastViewedTimestamp() const { return lastViewed; }
  void MarkAllViewed();

 protected:
  virtual void post(const ClientChatMessage& line) = 0;
  // For a channel that remembers between two starts of the program what was seen.
  virtual void storeLastViewed() {}

  void clear();
  void receive(ClientChatMessage line);
  // The lines so far. Those that were posted since they were asked for are here already, and aren't taken twice.
  void receiveHistory(std::vector<ClientChatMessage> lines);

  std::int64_t lastViewed = 0;
  std::vector<Subscription> listening;

 private:
  void onDestroy() final { listening.clear(); }

  std::vector<ChatMessagePtr> messages;
  std::uint64_t version = 0;
};

}  // namespace client::shell
