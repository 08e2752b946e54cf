/*
 * Builds a lookup from the template files of a folder and picks templates from it by flavor.
 * Read() collects an entry for each file that has flavor metadata, the constructor sorts the
 * entries by number of requirements, and TryGetFirst() takes the first match. Template content is
 * looked up only in GetTemplate(), so building the lookup reads just the JSON.
 */
#include "client/core/assets/template_lookup.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <utility>

#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::core {

TemplateByFlavorLookup::TemplateByFlavorLookup(std::vector<Entry> given) : entries(std::move(given)) {
  // Entries with 0, 2, 1 and 2 flavors end up as 2, 2, 1, 0. The sort must be stable, so that the
  // two with equal counts stay in the order given. Flavors with "!" count as well.
  std::ranges::stable_sort(entries, std::greater(), [](const Entry& entry) { return entry.Metadata.Flavors().size(); });
}

const TemplateByFlavorLookup::Entry* TemplateByFlavorLookup::TryGetFirst(const TemplateFlavorContext& wanted) const {
  // The first match is the best one only because the constructor has sorted the entries.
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
namespace {

using FlavorLookup = client::core::TemplateByFlavorLookup;
using client::core::TemplateFlavorsMetaData;

// Reads on to the value of the member `name` in the next object. Returns false if there is none.
bool seekMember(JsonReader& reader, std::string_view name) {
  // On success, the reader stands at the member's value, and the caller must read or skip it.
  // Otherwise, the whole object has been consumed.
  reader.BeginObject();
  for (std::string_view member; reader.NextMember(member); reader.Skip())
    if (member == name) return true;
  return false;
}

// Returns the flavors that the template in the file requires, or nullopt if it has no TemplateByFlavorMetadata. A
// broken file is only logged, so that the others can still be used.
std::optional<TemplateFlavorsMetaData> flavorsIn(const std::filesystem::path& file) {
  try {
    const std::string text = Content::ReadFile(file);
    JsonReader reader(text);
    if (!seekMember(reader, "components")) return std::nullopt;
    for (reader.BeginArray(); reader.NextItem(); reader.Skip()) {
      // The type is checked before the item is entered, because seekMember() or Skip() then has to
      // read the same object from its start.
      if (std::string_view type; !reader.FindText("type", type) || type != "TemplateByFlavorMetadata") continue;
      std::vector<std::string> flavors;
      // Metadata without this member yields an empty list, which matches everything. That differs
      // from nullopt, which keeps the template out of the lookup.
      if (seekMember(reader, "flavors")) Json<std::vector<std::string>>::Read(reader, flavors);
      return TemplateFlavorsMetaData(std::move(flavors));
    }
  } catch (const std::exception& error) {
    LogError("The flavours of {} can't be read: {}", file.string(), error.what());
  }
  return std::nullopt;
}

}  // namespace

std::shared_ptr<FlavorLookup> ContentType<FlavorLookup>::Read(Content& content, const std::string& path) {
  const std::vector<std::string> paths = content.Paths(path + "/");
  // Without any paths, the lookup counts as not found. A folder whose templates all lack metadata
  // still gives a lookup, but an empty one.
  if (paths.empty()) return nullptr;
  std::vector<FlavorLookup::Entry> entries;
  for (const std::string& each : paths)
    if (const std::filesystem::path file = content.File(each, {".json"}); !file.empty())
      if (auto flavors = flavorsIn(file)) entries.push_back({each, std::move(*flavors)});
  return std::make_shared<FlavorLookup>(std::move(entries));
}

// An empty lookup matches nothing, so its GetTemplate() returns nullptr.
std::shared_ptr<FlavorLookup> ContentType<FlavorLookup>::Fallback() { return std::make_shared<FlavorLookup>(); }

}  // namespace platform
