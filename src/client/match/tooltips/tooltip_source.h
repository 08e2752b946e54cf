#pragma once

#include <string>

namespace client::match {

// A component that provides a text to show while the pointer rests on its object.
class IKavonTooltipSource {
 public:
  virtual ~IKavonTooltipSource() = default;

  // Returns the localized text, or an empty string if there is nothing to show. Called often, also while the tooltip is
  // open, because the text may change.
  virtual std::string GetLocalizedTooltip() = 0;
};

}  // namespace client::match
