#pragma once

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "foundation/json/value.h"
#include "foundation/messages/effects.h"
#include "foundation/messages/message.h"

// Messages that the client and the game service exchange about a match, except those of the game's rules.

namespace client::match {

// Throws if a list in a message contains null. This can happen if another program has written the message.
void RequireAll(const auto& pointers) {
  for (const auto& each : pointers)
    if (!each) throw std::invalid_argument("A part of the message is missing.");
}

struct GameEnded : GameMessage {
  std::vector<AccountID> winnerList;
  OrderedMap<AccountID, std::string> loserMap;  // the losers, each with the reason for the defeat
  bool draw = false;

  bool DidPlayerWin(AccountID account) const { return std::ranges::count(winnerList, account) > 0; }

  DESCRIBED(GameEnded);
};

struct PlayerStillInGame : GameMessage {
  DESCRIBED(PlayerStillInGame);
};

struct PlayerNotInGame : NetworkMessageEvent {
  DESCRIBED(PlayerNotInGame);
};

struct GamePaused : GameMessage {
  AccountID accountID;
  int clock = 0;
  bool forced = false;

  DESCRIBED(GamePaused);
};

// ---- Messages from the client

struct ReconnectToGame : Object {
  GameID gameID;

  DESCRIBED(ReconnectToGame);
};

struct ResignGame : NetworkMessageEvent {
  GameID gameID;
  int gameNum = 1;

  DESCRIBED(ResignGame);
};

struct ResignMatch : NetworkMessageEvent {
  GameID gameID;

  DESCRIBED(ResignMatch);
};

struct RequestAILogging : Object {
  GameID gameID;

  DESCRIBED(RequestAILogging);
};

// Sent in an online match when the player taps a clearing or a forest.
struct InteractedWithAThing : Object {
  GameID gameID;
  EntityID entity;
  std::string flavor;

  DESCRIBED(InteractedWithAThing);
};

// ---- Effects, most of which the client reads but doesn't show

struct InteractedWithAThingEffect : EffectMessage {
  EntityID entityID;
  std::string flavor;

  DESCRIBED(InteractedWithAThingEffect);
};

// An attack. The client shows it with a TargetedEffect.
struct AttackEffect : EffectMessage {
  EntityID attackerID;
  EntityID defenderID;
  std::string effectType;

  DESCRIBED(AttackEffect);
};

struct ClearAttackEffect : EffectMessage {
  EntityID attackerID;
  std::vector<EntityID> defenderList;
  std::string effectType;

  DESCRIBED(ClearAttackEffect);
};

struct SwapAttackerEffect : EffectMessage {
  EntityID oldAttackerID;
  EntityID newAttackerID;

  DESCRIBED(SwapAttackerEffect);
};

struct GenericTriggerEffect : EffectMessage {
  EntityID source;

  DESCRIBED(GenericTriggerEffect);
};

struct GameLogMessage : EffectMessage {
  struct LoggedMessage {
    std::string key;
    Value::Map textVars;

    RECORD(LoggedMessage);
  };

  LoggedMessage message;

  DESCRIBED(GameLogMessage);
};

struct GameEffectMessage : EffectMessage {
  EntityID sourceID;
  std::vector<EntityID> targets;
  std::shared_ptr<EffectMessage> msg;

  DESCRIBED(GameEffectMessage);
};

void RegisterMatchMessages();

}  // namespace client::match
