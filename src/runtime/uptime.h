#pragma once

namespace runtime {

// In seconds: for what runs on elsewhere, come what may here. It goes on while the device sleeps, and nobody can set it
// as they can the wall clock. A simulated clock has only its own time.
double Uptime();

}  // namespace runtime
