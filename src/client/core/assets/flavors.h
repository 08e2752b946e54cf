#pragma once

#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "runtime/component.h"

// Views don't name the template that they want. They describe it with keywords, called flavors, such as the kind of an
// entity, its owner and its pile. Each template requires certain flavors. If several templates match the description,
// the view gets the one with the most requirements.

namespace client::core {

// The keywords that a template requires. A keyword that begins with "!" must be absent.
class TemplateFlavorsMetaData {
 public:
  TemplateFlavorsMetaData() = default;
  explicit TemplateFlavorsMetaData(std::vector<std::string> flavors) : flavors(std::move(flavors)) {}

  const std::vector<std::string>& Flavors() const { return flavors; }
  // Flavors can only be set once. If there are some already, they are kept, and an error is logged.
  void SetFlavors(std::vector<std::string> newFlavors);
  // Returns whether `wanted` has all flavors that the template requires, and none that must be absent. Additional
  // flavors in `wanted` don't matter, but letter case does. A template without flavors matches everything.
  bool IsMatch(const OrderedSet<std::string>& wanted) const;
  std::string ToString() const;

 private:
  std::vector<std::string> flavors;
};

// The keywords that describe the template that a view wants.
struct TemplateFlavorContext {
  TemplateFlavorContext() = default;
  TemplateFlavorContext(std::initializer_list<std::string> flavors) : Flavors(flavors) {}
  TemplateFlavorContext(const std::vector<std::string>& flavors) : Flavors(flavors.begin(), flavors.end()) {}

  // Returns a copy with additional flavors.
  TemplateFlavorContext WithFlavors(const std::vector<std::string>& more) const;
  bool Match(const TemplateFlavorsMetaData& metadata) const { return metadata.IsMatch(Flavors); }
  std::string ToString() const;

  OrderedSet<std::string> Flavors;
};

// Holds the keywords that a template requires. It belongs on the template's top object:
//
//   {"type": "TemplateByFlavorMetadata", "flavors": ["Hand", "!Hidden"]}
class TemplateByFlavorMetadata final : public Component {
 public:
  TemplateFlavorsMetaData metadata;

  RECORD(TemplateByFlavorMetadata);

 private:
  const std::vector<std::string>& flavors() const { return metadata.Flavors(); }
  void setFlavors(std::vector<std::string> flavors) { metadata = TemplateFlavorsMetaData(std::move(flavors)); }
};

}  // namespace client::core
