#pragma once

#include <log4cxx/logger.h>

#include <exception>
#include <string>
#include <utility>

#include "foundation/logging/debug.h"

// Log4cxx for programs that run long without a window: an XML file says where their log goes. The game neither compiles
// nor links it.

namespace standin {

// Sends the lines of `Debug` to a logger of that library, which knows no objects that a line may be about.
class IContextLoggerImpl final : public foundation::ILog {
 public:
  explicit IContextLoggerImpl(log4cxx::LoggerPtr logger) : logger(std::move(logger)) {}

  void Write(Level level, const std::string& text, const runtime::Destroyable* context) override;
  void Write(const std::exception_ptr& exception, const runtime::Destroyable* context) override;

 private:
  const log4cxx::LoggerPtr logger;
};

// Sends all that `Debug` is told to the logger "Varne", which the file sets up. There ${PortNumber}, ${environment} and
// ${pid} stand for the other three. What fails is told on the standard output.
void InitializeLogger(const std::string& configFile, int portNumber, const std::string& environment, int pid);

}  // namespace standin
