/*
 * Formats an error as text from its code and any exception; Message never appears in it.
 */
#include "foundation/commands/error_info.h"

#include <fmt/format.h>

#include "runtime/log.h"

namespace foundation {

std::string ErrorInfo::ToString() const {
  if (!Exception) return fmt::format("[ErrorInfo: Code={}]", Code);
  return fmt::format("[ErrorInfo: Code={}, Exception={}]", Code, ExceptionText(Exception));
}

}  // namespace foundation
