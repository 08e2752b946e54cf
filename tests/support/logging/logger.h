#pragma once

#include <log4cxx/logger.h>

#include <exception>
#include <string>
#include <utility>

#include "foundation/logging/debug.h"

// Logging with Log4cxx, for programs that run long without a window. An XML file says where the log goes. The game
// neither compiles nor links this.

namespace standin {

// Sends the lines of `Debug` to a Log4cxx logger. Log4cxx can't store the object that a line is about, so `context` is
// ignored.
class IContextLoggerImpl final : public foundation::ILog {
 public:
  explicit IContextLoggerImpl(log4cxx::LoggerPtr logger) : logger(std::move(logger)) {}

  void Write(Level level, const std::string& text, const runtime::Destroyable* context) override;
  void Write(const std::exception_ptr& exception, const runtime::Destroyable* context) override;

 private:
  const log4cxx::LoggerPtr logger;
};

// Sends everything that `Debug` logs to the logger "Varne", which `configFile` configures. In that file, ${PortNumber},
// ${environment} and ${pid} stand for the other three arguments. Errors are printed to standard output.
void InitializeLogger(const std::string& configFile, int portNumber, const std::string& environment, int pid);

}  // namespace standin
