#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/assets/flavors.h"
#include "platform/scene/template.h"

namespace client::core {

// Which template serves which flavours. It is loaded by the path of a folder of content/, and holds each template in or
// below that folder whose own file gives its top object a TemplateByFlavorMetadata:
//
//   {"template": "match/pieces/warrior",
//    "components": [{"type": "TemplateByFlavorMetadata", "flavors": ["Warrior", "Local", "!Hidden"]}]}
//
// Of the templates that match, the one with most flavours wins; of equals, the first by its path. One without flavours
// matches everything, and so stands in where no other does.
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
  // None when nothing matches.
  const Entry* TryGetFirst(const TemplateFlavorContext& wanted) const;

  // None when nothing matches, without a word; and with a warning when the template doesn't exist.
  TemplatePtr GetTemplate(const TemplateFlavorContext& wanted) const;
  SceneObject* GetAndInstantiateTemplate(const TemplateFlavorContext& wanted, SceneObject* parent,
                                         const Template::Prepare& prepare = {}) const;

 private:
  std::vector<Entry> entries;
};
// As the member of a component, it is read from its path.
using TemplateLookupPtr = std::shared_ptr<const TemplateByFlavorLookup>;

// A lookup that several components share by referring to this one: {"type": "TemplateByFlavorLoader", "lookup": PATH}.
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
