#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/core/events/endorsement.h"
#include "foundation/messages/client_events.h"
#include "framework/match/match.h"

// The rules can say beforehand what the client is to do when the player does something: they install a response to an
// event. What the player has done is a trigger, which knows the events that it matches.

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

// Something that must hold on the client's table.
struct ConditionalState : Object {
  virtual bool Satisfied() const = 0;

  DESCRIBED(ConditionalState);
};

// A pile has so many children at least.
struct PileHolds final : ConditionalState {
  std::string path;  // see cutscenes/pieces.h
  int count = 1;

  PileHolds() = default;
  PileHolds(std::string path, int count) : path(std::move(path)), count(count) {}
  bool Satisfied() const override;
  DESCRIBED(PileHolds);
};

// The player is asked something while all of these hold.
struct StateCheckEvent final : ClientEvent {
  std::vector<std::shared_ptr<ConditionalState>> StateChecks;

  StateCheckEvent() = default;
  explicit StateCheckEvent(std::vector<std::shared_ptr<ConditionalState>> stateChecks)
      : StateChecks(std::move(stateChecks)) {}
  bool Allowed() const;
  DESCRIBED(StateCheckEvent);
};

// The player has answered the prompt bar, whose OK button is 0 and whose other one is 1; or has clicked on a piece that
// plays a cut-scene, with 0.
struct CustomChoiceSelected final : ClientEvent {
  std::string Key;
  int Choice = 0;

  CustomChoiceSelected() = default;
  CustomChoiceSelected(std::string key, int choice) : Key(std::move(key)), Choice(choice) {}
  DESCRIBED(CustomChoiceSelected);
};

// The player is about to end the turn, and to draw.
struct PreDrawSelection final : ClientEvent {
  DESCRIBED(PreDrawSelection);
};

// ---- What the player does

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

// The player is asked something.
class QuestionTrigger final : public ClientTrigger {
 private:
  bool matches(const ClientEvent& event) const override;
};

// The service that keeps what the rules have installed, and plays it.
class ClientEventResponses final : public Component {
 public:
  void Install(std::shared_ptr<const ClientEventResponse> response);
  void Uninstall(ClientEventResponseID handle) { responses.erase(handle); }

  // Plays the actions of all that match, one after the other.
  void Respond(const ClientTrigger& trigger);

  RECORD(ClientEventResponses);

 private:
  void onStart() override;

  std::map<ClientEventResponseID, std::shared_ptr<const ClientEventResponse>> responses;
  Subscription steps;
};

void RegisterClientTriggers();

}  // namespace framework::match
