#include "client/core/assets/template_lookup.h"

#include <algorithm>
#include <functional>
#include <sstream>
#include <utility>

#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::core {

TemplateByFlavorLookup::TemplateByFlavorLookup(std::vector<Entry> given) : entries(std::move(given)) {
  std::ranges::stable_sort(entries, std::greater(), [](const Entry& entry) { return entry.Metadata.Flavors().size(); });
}

const TemplateByFlavorLookup::Entry* TemplateByFlavorLookup::TryGetFirst(const TemplateFlavorContext& wanted) const {
  for (const Entry& entry : entries)
    if (wanted.Match(entry.Metadata)) return &entry;
  return nullptr;
}

TemplatePtr TemplateByFlavorLookup::GetTemplate(const TemplateFlavorContext& wanted) const {
  const Entry* entry = TryGetFirst(wanted);
  if (!entry) return nullptr;
  TemplatePtr found = Content::Main().Find<Template>(entry->ResourcePath);
  if (!found) LogWarning("Could not load template: {} of type Template.", entry->ResourcePath);
  return found;
}

SceneObject* TemplateByFlavorLookup::GetAndInstantiateTemplate(const TemplateFlavorContext& wanted, SceneObject* parent,
                                                               const Template::Prepare& prepare) const {
  const TemplatePtr found = GetTemplate(wanted);
  return found ? &found->Instantiate(parent, prepare) : nullptr;
}

DESCRIBE_RECORD(TemplateByFlavorLoader, void, MEMBER(lookup, "lookup"))

}  // namespace client::core

namespace platform {

using FlavorLookup = client::core::TemplateByFlavorLookup;

std::shared_ptr<FlavorLookup> ContentType<FlavorLookup>::Read(Content& content, const std::string& path) {
  const std::filesystem::path file = content.File(path, {".lookup"});
  if (file.empty()) return nullptr;
  std::vector<FlavorLookup::Entry> entries;
  std::istringstream text(Content::ReadFile(file));
  for (std::string line; std::getline(text, line);) {
    std::istringstream words(line.substr(0, line.find('#')));
    std::string templatePath;
    if (!(words >> templatePath)) continue;
    std::vector<std::string> flavors;
    for (std::string flavor; words >> flavor;) flavors.push_back(flavor);
    entries.push_back({std::move(templatePath), client::core::TemplateFlavorsMetaData(std::move(flavors))});
  }
  return std::make_shared<FlavorLookup>(std::move(entries));
}

std::shared_ptr<FlavorLookup> ContentType<FlavorLookup>::StandIn() { return std::make_shared<FlavorLookup>(); }

}  // namespace platform
