#include "foundation/commands/type_tree.h"

#include <cctype>
#include <string_view>
#include <vector>

#include "runtime/type_name.h"

namespace foundation {
namespace {

// Splits a name at "::", and leaves out what is in parentheses or angle brackets:
// "client::Menu::open(int)::{lambda()#1}" has the parts client, Menu, open and {lambda#1}.
std::vector<std::string> partsOf(std::string_view name) {
  std::vector<std::string> parts(1);
  int depth = 0;
  for (std::size_t at = 0; at < name.size(); ++at) {
    const char character = name[at];
    if (character == '(' || character == '<') ++depth;
    if (depth == 0) {
      if (name.substr(at).starts_with("::")) {
        parts.emplace_back();
        ++at;
      } else {
        parts.back() += character;
      }
    }
    if (character == ')' || character == '>') --depth;
  }
  return parts;
}

bool isLambda(const std::string& part) {
  return part.starts_with('{') || part.starts_with('$') || part.starts_with('\'');
}
// Namespaces begin with a small letter. For an anonymous namespace, the part is empty, because partsOf() leaves out the
// name "(anonymous namespace)".
bool isNamespace(const std::string& part) { return part.empty() || std::islower(static_cast<unsigned char>(part[0])); }

}  // namespace

std::string GetTypeTree(const std::type_info& type) {
  std::vector<std::string> parts = partsOf(FullTypeName(type));
  while (parts.size() > 1 && isLambda(parts.back())) parts.pop_back();
  std::string tree = parts.back();
  for (std::size_t at = parts.size() - 1; at-- > 0;)
    if (!isNamespace(parts[at])) tree += " from " + parts[at];
  return tree;
}

}  // namespace foundation
