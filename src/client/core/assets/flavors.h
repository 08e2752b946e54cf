#pragma once

#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "runtime/component.h"

// Views don't name the template that they want: they describe it by flavours, such as the kind of an entity, its owner
// and its pile, and take the template that asks for most of them.

namespace client::core {

// The flavours that a template asks for. One that begins with "!" must be absent.
class TemplateFlavorsMetaData {
 public:
  TemplateFlavorsMetaData() = default;
  explicit TemplateFlavorsMetaData(std::vector<std::string> flavors) : flavors(std::move(flavors)) {}

  const std::vector<std::string>& Flavors() const { return flavors; }
  // Only once: where there are flavours already, they stay and an error is logged.
  void SetFlavors(std::vector<std::string> newFlavors);
  // Other flavours that are wanted make no difference; letter case does. Without flavours it matches everything.
  bool IsMatch(const OrderedSet<std::string>& wanted) const;
  std::string ToString() const;

 private:
  std::vector<std::string> flavors;
};

// The flavours that describe what is wanted.
struct TemplateFlavorContext {
  TemplateFlavorContext() = default;
  TemplateFlavorContext(std::initializer_list<std::string> flavors) : Flavors(flavors) {}
  TemplateFlavorContext(const std::vector<std::string>& flavors) : Flavors(flavors.begin(), flavors.end()) {}

  // A copy with more.
  TemplateFlavorContext WithFlavors(const std::vector<std::string>& more) const;
  bool Match(const TemplateFlavorsMetaData& metadata) const { return metadata.IsMatch(Flavors); }
  std::string ToString() const;

  OrderedSet<std::string> Flavors;
};

// The flavours of a template, at its top: {"type": "TemplateByFlavorMetadata", "flavors": ["Hand", "!Hidden"]}.
class TemplateByFlavorMetadata final : public Component {
 public:
  TemplateFlavorsMetaData metadata;

  RECORD(TemplateByFlavorMetadata);

 private:
  const std::vector<std::string>& flavors() const { return metadata.Flavors(); }
  void setFlavors(std::vector<std::string> flavors) { metadata = TemplateFlavorsMetaData(std::move(flavors)); }
};

}  // namespace client::core
