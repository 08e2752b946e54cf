#include "foundation/attributes/attribute_definitions.h"

#include <fmt/format.h>

#include <map>
#include <mutex>
#include <stdexcept>

#include "foundation/attributes/core_attributes.h"
#include "foundation/attributes/define_attributes.h"

namespace foundation {
namespace {

const AttributeDefinitions* installed = nullptr;

}  // namespace

AttributeDefinitions::AttributeDefinitions(std::vector<const IAttributeDefinition*> definitions)
    : list(std::move(definitions)) {
  for (std::size_t i = 0; i < list.size(); ++i) {
    if (const IAttributeDefinition* other = Find(list[i]->Key())) {
      throw std::logic_error(fmt::format("The attribute keys {} and {} have the same number, {}", other->Name(),
                                         list[i]->Name(), other->Key()));
    }
    index.Append(list[i]->Key(), i);
  }
}

void AttributeDefinitions::Initialize(const AttributeDefinitions& definitions) {
  if (!installed) installed = &definitions;
}

const AttributeDefinitions& AttributeDefinitions::Definitions() {
  if (installed) return *installed;
  static const AttributeDefinitions core(
      {CoreAttributes::DefinitionsList().begin(), CoreAttributes::DefinitionsList().end()});
  return core;
}

const ObjectKey<Object>& AttributeDefinitions::Missing(int key) {
  static std::mutex mutex;
  static std::map<int, ObjectKey<Object>> definitions;
  std::lock_guard lock(mutex);
  // The key may come from a message, and another program could send any number of different keys. So that they can't
  // fill the memory, the map has a limit. All further keys share one definition.
  if (definitions.size() >= 1000 && !definitions.contains(key)) return definitions.begin()->second;
  return definitions.try_emplace(key, key, "").first->second;
}

}  // namespace foundation
