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

  // Milliseconds since 1970, as stamped by the service; -1 for a line that is on its way there.
  std::int64_t Timestamp;
  AccountID Sender;
  std::string ScreenName;
  std::string Message;
  // The name of the sender's client. Only the lobby's service reports it.
  std::string Game;

  bool IsOwn() const;
  // Returns the line as it is quoted in a report about its sender.
  std::string ToString() const;
};
// A pointer to a line of the chat. It keeps the whole DataComposition of the line alive, which the chat needs to show
// the line.
using ChatMessagePtr = std::shared_ptr<const ClientChatMessage>;

// The service that keeps the lines of a channel. A scene has one at most.
class ChatProvider : public Component, public IVersionedModel {
 public:
  // Returns all lines in the order of their arrival, including those of blocked accounts.
  const std::vector<ChatMessagePtr>& Messages() const { return messages; }
  // Returns the lines to show, the oldest first. Those of blocked accounts are left out.
  std::vector<ChatMessagePtr> VisibleMessages() const;

  std::uint64_t Version() const override { return version; }
  // Call this when an account was blocked, which this class doesn't notice by itself.
  void IncrementVersion() { ++version; }

  // Returns whether a chat message that is posted now would reach the service.
  virtual bool CanPost() const = 0;
  // Posts a line if CanPost() is true. It appears in Messages() only when the service has sent it back.
  void AddChatMessage(std::string text);

  // The person has seen the lines up to this time stamp.
  std::int64_t LastViewedTimestamp() const { return lastViewed; }
  void MarkAllViewed();

 protected:
  virtual void post(const ClientChatMessage& line) = 0;
  // Stores `lastViewed`, if the channel remembers it until the next start of the program.
  virtual void storeLastViewed() {}

  void clear();
  void receive(ClientChatMessage line);
  // Adds the history of the channel, except for lines that have arrived by themselves since it was requested.
  void receiveHistory(std::vector<ClientChatMessage> lines);

  std::int64_t lastViewed = 0;
  std::vector<Subscription> listening;

 private:
  void onDestroy() final { listening.clear(); }

  std::vector<ChatMessagePtr> messages;
  std::uint64_t version = 0;
};

}  // namespace client::shell
