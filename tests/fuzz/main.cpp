// The entry points of libFuzzer. The last argument is a folder of seeds that is named like a reader (see scripts/fuzz).

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "ai/register.h"
#include "client/menus/startup/client.h"
#include "fuzz/damage.h"
#include "fuzz/readers.h"
#include "runtime/log.h"
#include "support/temporary_folder.h"

namespace {

const fuzz::Reader* reader;
std::size_t inputs = 0, understood = 0;

}  // namespace

extern "C" std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t room);

extern "C" int LLVMFuzzerInitialize(int* count, char*** arguments) {
  const std::string name = std::filesystem::path((*arguments)[*count - 1]).filename();
  const auto found = std::ranges::find(fuzz::Readers(), name, &fuzz::Reader::name);
  if (found == fuzz::Readers().end()) {
    fmt::print(stderr, "The last argument must be a folder that is named like a reader.\n");
    std::exit(2);
  }
  reader = &*found;

  ai::RegisterAI();
  runtime::SetLogToStderr(false);
  static const TemporaryFolder home;
  // Never destroyed, because it couldn't rely on the order in which the process destroys its static objects.
  static auto& client = *new client::menus::Client({.headless = true, .paints = false}, {.home = home.Path()});
  (void)client;
  runtime::Loop::Main().RunUntil([] { return false; }, 1);
  std::atexit([] { fmt::print("{}: {} inputs, {} understood\n", reader->name, inputs, understood); });
  return 0;
}

// Changes half of the inputs so that they stay JSON, which they seldom do after libFuzzer's own changes.
extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t room, unsigned seed) {
  const std::string text(data, data + size);
  const std::string damaged = seed % 2 ? fuzz::Damage(seed).Shape(text) : text;
  if (damaged == text || damaged.size() > room) return LLVMFuzzerMutate(data, size, room);
  std::ranges::copy(damaged, data);
  return damaged.size();
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  ++inputs;
  // With -1, libFuzzer doesn't keep this input to build on. Otherwise most of its inputs would be unreadable.
  if (!reader->read({data, data + size})) return -1;
  ++understood;
  return 0;
}
