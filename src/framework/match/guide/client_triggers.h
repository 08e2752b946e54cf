#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/core/events/endorsement.h"
#include "foundation/messages/client_events.h"
#include "framework/match/match.h"

// The rules can tell the client in advance what to do when the player does something or is asked something, by
// installing a response to a ClientEvent. When this happens, the client creates a ClientTrigger, and plays the
// responses whose events match the trigger.

namespace framework::match {

// ---- Events that the rules wait for

struct AnyClientEvent final : ClientEvent {
  DESCRIBED(AnyClientEvent);
};

struct NeverClientEvent final : ClientEvent {
  DESCRIBED(NeverClientEvent);
};

struct OrClientEvent final : ClientEvent {
  std::vector<std::shared_ptr<ClientEvent>> Subevents;

  OrClientEvent() = default;
  explicit OrClientEvent(std::vector<std::shared_ptr<ClientEvent>> subevents) : Subevents(std::move(subevents)) {}
  DESCRIBED(OrClientEvent);
};

// A condition on the match as the client currently shows it.
struct ConditionalState : Object {
  virtual bool Satisfied() const = 0;

  DESCRIBED(ConditionalState);
};

// Satisfied while a pile has at least `count` children.
struct PileHolds final : ConditionalState {
  std::string path;  // see cutscenes/pieces.h
  int count = 1;

  PileHolds() = default;
  PileHolds(std::string path, int count) : path(std::move(path)), count(count) {}
  bool Satisfied() const override;
  DESCRIBED(PileHolds);
};

// Happens when the player is asked something, if all `StateChecks` are satisfied at that moment.
struct StateCheckEvent final : ClientEvent {
  std::vector<std::shared_ptr<ConditionalState>> StateChecks;

  StateCheckEvent() = default;
  explicit StateCheckEvent(std::vector<std::shared_ptr<ConditionalState>> stateChecks)
      : StateChecks(std::move(stateChecks)) {}
  bool Allowed() const;
  DESCRIBED(StateCheckEvent);
};

// Happens when the player clicks a button of the prompt bar, or a piece that plays a cut-scene. `Key` is the key of the
// prompt or of the cut-scene. `Choice` is 0 for the OK button, 1 for the other button, and 0 for a piece.
struct CustomChoiceSelected final : ClientEvent {
  std::string Key;
  int Choice = 0;

  CustomChoiceSelected() = default;
  CustomChoiceSelected(std::string key, int choice) : Key(std::move(key)), Choice(choice) {}
  DESCRIBED(CustomChoiceSelected);
};

// Happens when the player is asked something and could end the turn. It is named after the cards that players draw at
// the end of their turns.
struct PreDrawSelection final : ClientEvent {
  DESCRIBED(PreDrawSelection);
};

// ---- Triggers: what has happened

class ClientTrigger : public Request {
 public:
  bool Matches(const ClientEvent& event) const;

 private:
  virtual bool matches(const ClientEvent& event) const = 0;
};

class CustomChoiceTrigger final : public ClientTrigger {
 public:
  CustomChoiceTrigger(std::string key, int choice) : key(std::move(key)), choice(choice) {}

 private:
  bool matches(const ClientEvent& event) const override;

  const std::string key;
  const int choice;
};

class PreDrawSelectionTrigger final : public ClientTrigger {
 private:
  bool matches(const ClientEvent& event) const override;
};

// Created when the player is asked something.
class QuestionTrigger final : public ClientTrigger {
 private:
  bool matches(const ClientEvent& event) const override;
};

// The service that keeps and plays the responses that the rules have installed for ClientEvents.
class ClientEventResponses final : public Component {
 public:
  void Install(std::shared_ptr<const ClientEventResponse> response);
  void Uninstall(ClientEventResponseID handle) { responses.erase(handle); }

  // Plays the actions of all responses whose events match, one after the other.
  void Respond(const ClientTrigger& trigger);

  RECORD(ClientEventResponses);

 private:
  void onStart() override;

  std::map<ClientEventResponseID, std::shared_ptr<const ClientEventResponse>> responses;
  Subscription steps;
};

void RegisterClientTriggers();

}  // namespace framework::match
