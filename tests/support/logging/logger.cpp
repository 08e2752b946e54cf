/*
 * Connects the program's own logging to log4cxx. InitializeLogger() installs an adapter around one
 * named logger, whose two Write() methods forward texts by their level and exceptions as fatal.
 * Neither uses the object that is passed along.
 */
#include "support/logging/logger.h"

#include <fmt/format.h>
#include <log4cxx/xml/domconfigurator.h>

#include <cstdlib>
#include <memory>
#include <stdexcept>

#include "runtime/log.h"

namespace standin {

void IContextLoggerImpl::Write(Level level, const std::string& text, const runtime::Destroyable*) {
  switch (level) {
    case Level::Debug:
      return logger->debug(text);
    case Level::Info:
      return logger->info(text);
    case Level::Warn:
      return logger->warn(text);
    case Level::Error:
      return logger->error(text);
    case Level::Fatal:
      return logger->fatal(text);
  }
}

void IContextLoggerImpl::Write(const std::exception_ptr& exception, const runtime::Destroyable*) {
  logger->fatal(runtime::ExceptionText(exception));
}

void InitializeLogger(const std::string& configFile, int portNumber, const std::string& environment, int pid) {
  try {
    // Log4cxx replaces ${NAME} in the file with the environment variable NAME.
    ::setenv("PortNumber", std::to_string(portNumber).c_str(), /*overwrite=*/1);
    ::setenv("environment", environment.c_str(), 1);
    ::setenv("pid", std::to_string(pid).c_str(), 1);
    // The adapter goes in before the file is read, so it stays installed even if configuring
    // fails. getLogger() returns the same logger for the same name, so the settings loaded next
    // apply to it.
    foundation::Debug::InitializeLoggerWithOverride(
        std::make_shared<IContextLoggerImpl>(log4cxx::Logger::getLogger("Varne")));
    if (log4cxx::xml::DOMConfigurator::configure(configFile) != log4cxx::spi::ConfigurationStatus::Configured)
      throw std::runtime_error(configFile + " sets up no log.");
  } catch (const std::exception& error) {
    // A failure is only printed; the caller isn't told and goes on.
    fmt::print("Caught error: {}\n", error.what());
  }
}

}  // namespace standin
