/*
 * Decides whether a template's required flavors fit the flavors that a view asks for. A
 * TemplateFlavorContext passes its set to IsMatch(), which tests each requirement against it.
 */
#include "client/core/assets/flavors.h"

#include <algorithm>
#include <string_view>

#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "runtime/log.h"

namespace client::core {

// The test is for emptiness, so setting an empty list doesn't use up the one assignment.
void TemplateFlavorsMetaData::SetFlavors(std::vector<std::string> newFlavors) {
  if (!flavors.empty())
    return LogError("Cannot assign flavors to TemplateFlavorsMetaData because flavors already exist [{}]", ToString());
  flavors = std::move(newFlavors);
}

bool TemplateFlavorsMetaData::IsMatch(const OrderedSet<std::string>& wanted) const {
  // With the requirements "Hand" and "!Hidden", the set {Hand, Local} matches, but {Hand, Hidden}
  // fails at the second one.
  return std::ranges::all_of(flavors, [&](std::string_view flavor) {
    return flavor.starts_with('!') ? !wanted.contains(flavor.substr(1)) : wanted.contains(flavor);
  });
}

std::string TemplateFlavorsMetaData::ToString() const { return JoinString(flavors, ", "); }

TemplateFlavorContext TemplateFlavorContext::WithFlavors(const std::vector<std::string>& more) const {
  TemplateFlavorContext copy = *this;
  for (const std::string& flavor : more) copy.Flavors.insert(flavor);
  return copy;
}

std::string TemplateFlavorContext::ToString() const { return JoinString(Flavors, ", "); }

DESCRIBE_RECORD(TemplateByFlavorMetadata, void, PROPERTY(flavors, setFlavors, "flavors"))

}  // namespace client::core
