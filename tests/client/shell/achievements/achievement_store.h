/*
 * A game service for tests that calls back before each call returns. Signing in and reporting
 * succeed, no earlier achievements are loaded, and the reported ids are kept in order, repeated
 * ones included.
 */
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/device/bridge.h"

namespace client::shell {

// A store that takes every achievement.
struct AchievementStore final : platform::GameService {
  void SignIn(std::function<void(std::optional<Player>)> done) override { done(Player{}); }
  void LoadAchievements(std::function<void(std::vector<Achievement>)> done) override { done({}); }
  void ReportProgress(std::string id, double, std::function<void(bool)> done) override {
    reported.push_back(std::move(id));
    done(true);
  }
  void ShowAchievements() override {}

  std::vector<std::string> reported;
};

}  // namespace client::shell
