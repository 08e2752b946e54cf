#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <utility>

#include "platform/storage/files.h"
#include "support/service/service.h"

namespace standin {

// Adds a service to a fixture that launches the whole client, such as MenusTest, and configures the client for it. The
// service lasts through all launches. The test fails for complaints that it hasn't fetched with TakeComplaints().
//
//   class FriendsTest : public standin::WithService<MenusTest> {};
template <class Fixture>
class WithService : public Fixture {
 protected:
  WithService() {
    const std::filesystem::path folder = this->home.Path() / "data";
    std::filesystem::create_directories(folder);
    files::Write(folder / "game.cfg", service.Configuration(), files::Durable::No);
  }
  ~WithService() override { EXPECT_THAT(service.network.TakeComplaints(), testing::IsEmpty()); }

  void Launch() override {
    if (std::exchange(hasLaunched, true)) {
      EXPECT_TRUE(this->RunUntil([this] { return service.games.AtRest(); }));
    }
    Fixture::Launch();
    service.JoinLoop();
  }

  Service service;

 private:
  bool hasLaunched = false;
};

}  // namespace standin
