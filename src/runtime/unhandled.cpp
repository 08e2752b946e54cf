/*
 * Installs a terminate handler that logs the current exception, if there is one, then aborts.
 */
#include "runtime/unhandled.h"

#include <cstdlib>
#include <exception>

#include "runtime/log.h"

namespace runtime {

void LogUnhandledExceptions() {
  std::set_terminate([] {
    if (const std::exception_ptr thrown = std::current_exception()) LogException(thrown);
    std::abort();
  });
}

}  // namespace runtime
