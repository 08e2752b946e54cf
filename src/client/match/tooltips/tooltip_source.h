#pragma once

#include <string>

namespace client::match {

// A component that has something to say while the pointer rests on its object.
class IKavonTooltipSource {
 public:
  virtual ~IKavonTooltipSource() = default;

  // As a person reads it; empty where there is nothing to say. It is asked when the tooltip opens.
  virtual std::string GetLocalizedTooltip() = 0;
};

}  // namespace client::match
