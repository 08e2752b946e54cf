#pragma once

#include <string>
#include <vector>

#include "support/menus/online_test.h"
#include "support/service/publications.h"

namespace client::menus {

// The whole client with a stand-in, which also publishes what the test has it publish.
//
//   Configure(standin::PublishUpdate(service.network, 1, 29, 0));
class PublishingTest : public OnlineTest {
 protected:
  void Launch() override {
    hurries ? OnlineTest::Launch() : WithService::Launch();
    Device::Main().addressOpener = [this](const std::string& address) {
      opened.push_back(address);
      return true;
    };
  }

  // For sockets that stay open and requests that get no answer. Else what comes late is as late as it was told to be.
  bool hurries = false;
  // What the browser was given.
  std::vector<std::string> opened;
};

}  // namespace client::menus
