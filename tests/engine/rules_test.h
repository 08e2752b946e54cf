#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <utility>
#include <vector>

#include "engine/actions/decorators.h"
#include "engine/card_game.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace card_game {

using testing::ElementsAre;
using testing::IsEmpty;

// A match of two persons whose game never starts: tests run their own rules on it. Its deck holds 12 cards.
class RulesTest : public testing::Test {
 protected:
  RulesTest() { SetLogToStderr(false); }
  ~RulesTest() override { SetLogToStderr(true); }

  // A rule written in place. What it captures must outlive it.
  template <class Function>
  ActionPtr Rule(Function function) {
    return Make<AnonymousAction>(std::move(function), *match);
  }
  // Notes down that it ran, and on which entity.
  ActionPtr Note(std::string name) {
    return Rule([this, name](Context context) { notes.push_back(name + "@" + context.Target().name); });
  }
  void Run(ActionPtr action) { match->Run(MatchThread::Main, std::move(action)); }
  MatchThread& Thread() { return match->GetThread(MatchThread::Main); }
  Entity& Place(std::string name, Entity& parent) {
    Entity& entity = Create<Entity>(*match, std::move(name));
    entity.MoveTo(parent);
    return entity;
  }

  Loop loop{Clock::Kind::Simulated};
  std::unique_ptr<CardGameMatch> match = NewGame(2, 2);
  std::vector<std::string> notes;
  std::vector<std::string> errors;
  Subscription log = ListenToLog([this](const LogEntry& entry) { errors.push_back(entry.Text); });
};

}  // namespace card_game
