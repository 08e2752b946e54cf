#pragma once

namespace runtime {

// From now on an exception that nobody catches, on whatever thread, is logged there before it ends the process: so
// whoever listens to the log hears of it.
void LogUnhandledExceptions();

}  // namespace runtime
