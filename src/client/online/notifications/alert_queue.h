#pragma once

#include <deque>
#include <utility>

#include "client/core/data/data_provider.h"
#include "client/online/online.h"
#include "foundation/localization/localizable_text.h"

namespace client::online {

// A sentence for the user, and the label of the button that closes it.
struct Alert {
  LocalizableText Message;
  LocalizableText Confirm;
};

// The alerts that wait to be shown, the oldest first. Its version moves when one comes or goes.
class AlertQueue final : public DataProvider {
 public:
  void Enqueue(Alert alert) {
    queue.push_back(std::move(alert));
    markDirty();
  }
  int Count() const { return static_cast<int>(queue.size()); }

  // These two throw when it is empty.
  const Alert& Peek() const { return queue.at(0); }
  Alert Dequeue() {
    Alert oldest = Peek();
    queue.pop_front();
    markDirty();
    return oldest;
  }

 private:
  std::deque<Alert> queue;
};

}  // namespace client::online
