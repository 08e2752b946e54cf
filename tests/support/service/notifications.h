#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "support/service/accounts.h"

namespace standin {

// Notices that wait for a player until they are acknowledged. Feedback, error reports and devices are taken here as
// well: they stand among the network's requests.
class Notifications {
 public:
  struct Notice {
    std::string id;
    std::string payload;  // a message, as JSON text
    std::string type;
  };

  Notifications(Network& network, Accounts& accounts);

  // Answers the notice's id.
  std::string Add(const Account& to, std::string payload, std::string type = "Normal");
  const std::vector<Notice>& Pending(const Account& account) { return notices[account.id]; }
  // Takes back those whose payload holds a text.
  void Withdraw(const Account& account, std::string_view about);
  void Acknowledge(const Account& account, std::string_view id);
  void AcknowledgeAll(const Account& account) { notices[account.id].clear(); }

  // Hears of each new one.
  std::function<void(const Account&, const Notice&)> onAdding;

 private:
  std::map<std::string, std::vector<Notice>> notices;
};

}  // namespace standin
