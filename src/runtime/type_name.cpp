/*
 * Turns mangled type names into readable ones, falling back to the raw name if demangling fails.
 */
#include "runtime/type_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace runtime {

std::string FullTypeName(const std::type_info& type) {
  int status = 0;
  const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                         &std::free);
  return name ? name.get() : type.name();
}

std::string TypeName(const std::type_info& type) {
  std::string name = FullTypeName(type);
  // Template arguments go first, since they may contain "::" themselves: "a::Box<b::Item>" becomes
  // "a::Box", then "Box". Counting the depth finds the matching '<' of nested arguments.
  if (name.ends_with('>')) {
    int depth = 0;
    std::size_t at = name.size();
    do {
      --at;
      if (name[at] == '>') ++depth;
      if (name[at] == '<') --depth;
    } while (depth > 0 && at > 0);
    name.resize(at);
  }
  const std::size_t scope = name.rfind("::");
  return scope == std::string::npos ? name : name.substr(scope + 2);
}

}  // namespace runtime
