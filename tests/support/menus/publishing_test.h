#pragma once

#include <string>
#include <vector>

#include "support/menus/online_test.h"
#include "support/service/publications.h"

namespace client::menus {

// Runs the whole client with a stand-in that publishes news, updates and the like for the test.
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

  // Whether waiting costs no time, as in OnlineTest. Set this if sockets stay open or requests get no answer.
  // Otherwise, waiting for the service takes real time, and late answers are exactly as late as the test wants.
  bool hurries = false;
  // The addresses that the client has opened in the browser.
  std::vector<std::string> opened;
};

}  // namespace client::menus
