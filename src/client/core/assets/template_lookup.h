#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/assets/flavors.h"
#include "platform/scene/template.h"

namespace client::core {

// Finds the best template for given keywords, called flavors. A lookup is loaded by the path of a folder in content/,
// and searches the templates in and below that folder. A template is only found if its own file has a
// TemplateByFlavorMetadata for the top object:
//
//   {"template": "match/pieces/warrior",
//    "components": [{"type": "TemplateByFlavorMetadata", "flavors": ["Warrior", "Local", "!Hidden"]}]}
//
// A template matches if the given keywords include all of its flavors, but none marked with "!". Of the templates that
// match, the one with the most flavors wins; if several have equally many, the first by its path. So a template without
// flavors is used when no other one matches.
class TemplateByFlavorLookup final : public Resource {
 public:
  struct Entry {
    std::string ResourcePath;
    TemplateFlavorsMetaData Metadata;
  };

  TemplateByFlavorLookup() = default;
  explicit TemplateByFlavorLookup(std::vector<Entry> entries);

  // In the order in which they are tried.
  const std::vector<Entry>& Entries() const { return entries; }
  // Returns nullptr if no template matches.
  const Entry* TryGetFirst(const TemplateFlavorContext& wanted) const;

  // Returns nullptr if no template matches. If one matches but its file is missing, also returns nullptr, and logs a
  // warning.
  TemplatePtr GetTemplate(const TemplateFlavorContext& wanted) const;
  SceneObject* GetAndInstantiateTemplate(const TemplateFlavorContext& wanted, SceneObject* parent,
                                         const Template::Prepare& prepare = {}) const;

 private:
  std::vector<Entry> entries;
};
// In JSON, a TemplateLookupPtr is written as the path of the folder that contains the templates.
using TemplateLookupPtr = std::shared_ptr<const TemplateByFlavorLookup>;

// Holds a TemplateByFlavorLookup that several components can share: {"type": "TemplateByFlavorLoader", "lookup": PATH}.
class TemplateByFlavorLoader final : public Component {
 public:
  TemplateLookupPtr lookup;

  TemplatePtr GetTemplate(const TemplateFlavorContext& wanted) const {
    return lookup ? lookup->GetTemplate(wanted) : nullptr;
  }
  SceneObject* GetAndInstantiateTemplate(const TemplateFlavorContext& wanted, SceneObject* parent,
                                         const Template::Prepare& prepare = {}) const {
    return lookup ? lookup->GetAndInstantiateTemplate(wanted, parent, prepare) : nullptr;
  }

  RECORD(TemplateByFlavorLoader);
};

}  // namespace client::core

template <>
struct platform::ContentType<client::core::TemplateByFlavorLookup> {
  static constexpr std::string_view name = "template lookup";
  static std::shared_ptr<client::core::TemplateByFlavorLookup> Read(Content& content, const std::string& path);
  static std::shared_ptr<client::core::TemplateByFlavorLookup> Fallback();
};
