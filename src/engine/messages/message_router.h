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

// Takes the messages that come into a match. Routers form a tree: a message goes to the router that was installed for
// its name, and only where there is none does a router handle it itself.
class MessageRouter {
 public:
  explicit MessageRouter(Match& match) : match(match) {}
  virtual ~MessageRouter() = default;

  // One router may serve several names, but a name has one router: a second one throws.
  void InstallSubrouter(std::string_view name, std::shared_ptr<MessageRouter> router);
  // The router for a name, or none.
  MessageRouter* GetSubrouter(std::string_view name) const;

  // Answers whether somebody could do something with the message. What the rules throw on its account comes out of
  // this call.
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

// The player whose turn it is gives up.
class ResignMatchRouter : public MessageRouter {
 public:
  static constexpr std::string_view MessageName = "ResignPBMGame";

  using MessageRouter::MessageRouter;

 private:
  bool handle(const Value& message, std::string_view name, const AccountID& account) override;
};

}  // namespace engine
