#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/core.h"
#include "foundation/commands/command.h"
#include "runtime/ref.h"

namespace client::core {

// Data that has to be asked for, and comes some time later.
class IAsyncData {
 public:
  virtual ~IAsyncData() = default;
  virtual bool Initialized() const = 0;
  virtual void Request() = 0;
};

class IHasProgress {
 public:
  virtual ~IHasProgress() = default;
  // From 0 to 1.
  virtual float GetPercent() const = 0;
};

// Calls Request() for each IAsyncData in a list, and completes when all of them are Initialized(). There is no time
// limit. If one of them is a component and is destroyed in the meantime, the command stops waiting for it. Objects that
// aren't components must outlive the command.
class LoadAsyncData : public Command, public IHasProgress {
 public:
  // A set that is given twice counts once.
  explicit LoadAsyncData(const std::vector<IAsyncData*>& sets);

  int Total() const { return total; }
  int Remaining() const { return static_cast<int>(pending.size()); }
  float GetPercent() const override;
  std::string ToString() const override;

 protected:
  Steps<Wait> execute() override;

 private:
  struct Pending {
    IAsyncData* data;
    std::string name;
    std::optional<Ref<Destroyable>> component;

    bool Gone() const { return component && !*component; }
  };

  std::vector<Pending> pending;
  int total;
};

}  // namespace client::core
