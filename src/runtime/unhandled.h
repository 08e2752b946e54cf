#pragma once

namespace runtime {

// From now on, an exception that nobody catches is logged before it ends the process, so that the log's listeners
// receive it. This works for every thread, and the entry is written on the thread that threw.
void LogUnhandledExceptions();

}  // namespace runtime
