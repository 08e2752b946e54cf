#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "support/service/accounts.h"

namespace standin {

// Notices that wait for a player until they are acknowledged. Feedback, error reports and registrations of devices are
// accepted as well, and tests find them in Network::Requests().
class Notifications {
 public:
  struct Notice {
    std::string id;
    std::string payload;  // a message, as JSON text
    std::string type;
  };

  Notifications(Network& network, Accounts& accounts);

  // Returns the notice's id.
  std::string Add(const Account& to, std::string payload, std::string type = "Normal");
  const std::vector<Notice>& Pending(const Account& account) { return notices[account.id]; }
  // Removes the notices whose payload contains `about`.
  void Withdraw(const Account& account, std::string_view about);
  void Acknowledge(const Account& account, std::string_view id);
  void AcknowledgeAll(const Account& account) { notices[account.id].clear(); }

  // If set, it is called with each new notice.
  std::function<void(const Account&, const Notice&)> onAdding;

 private:
  std::map<std::string, std::vector<Notice>> notices;
};

}  // namespace standin
