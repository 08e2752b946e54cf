#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/engine.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/value.h"
#include "foundation/util/ordered_map.h"

namespace engine {

class Match;
class MatchThread;

// Takes the messages that come into a match. Routers form a tree. If another router was installed for the name of a
// message, the message is passed on to that router. Otherwise, this router handles the message itself.
class MessageRouter {
 public:
  explicit MessageRouter(Match& match) : match(match) {}
  virtual ~MessageRouter() = default;

  // Makes `router` handle the messages of this name. A router may serve several names. Throws std::logic_error if the
  // name has a router already.
  void InstallSubrouter(std::string_view name, std::shared_ptr<MessageRouter> router);
  // Returns the router for a name, or nullptr.
  MessageRouter* GetSubrouter(std::string_view name) const;

  // Returns whether a router could handle the message. Exceptions that the rules throw because of the message are
  // passed on to the caller.
  bool Handle(const Value& message, std::string_view name, const AccountID& account);

 protected:
  virtual bool handle(const Value& message, std::string_view name, const AccountID& account) = 0;

  Match& match;

 private:
  OrderedMap<std::string, std::shared_ptr<MessageRouter>> subrouters;
};

// Takes the players' answers: it hands each to the question that waits for it, and the game goes on.
class MainMessageRouter : public MessageRouter {
 public:
  explicit MainMessageRouter(Match& match);

 private:
  bool handle(const Value& answer, std::string_view name, const AccountID& account) override;
  void stopTimer(const AccountID& account);

  MatchThread& mainThread;
};

// Handles the message "ResignPBMGame". It makes the player whose turn it is resign, even if another player has sent it.
class ResignMatchRouter : public MessageRouter {
 public:
  static constexpr std::string_view MessageName = "ResignPBMGame";

  using MessageRouter::MessageRouter;

 private:
  bool handle(const Value& message, std::string_view name, const AccountID& account) override;
};

}  // namespace engine
