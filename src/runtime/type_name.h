#pragma once

#include <string>
#include <typeinfo>

namespace runtime {

// The name of a type as it stands in the code, for logs: "client::match::BoardView".
std::string FullTypeName(const std::type_info& type);

// Like FullTypeName(), but without namespaces, enclosing types and template arguments: "BoardView".
std::string TypeName(const std::type_info& type);

}  // namespace runtime
