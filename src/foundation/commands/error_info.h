#pragma once

#include <exception>
#include <string>

#include "foundation/foundation.h"

namespace foundation {

// Says whether something succeeded or how it failed. Failures are passed on as such values, not as exceptions.
struct ErrorInfo {
  ErrorInfo() = default;
  ErrorInfo(int code, std::exception_ptr exception = nullptr, std::string message = "")
      : Code(code), Exception(std::move(exception)), Message(std::move(message)) {}
  // Sets the code to UNEXPECTED_EXCEPTION.
  ErrorInfo(std::exception_ptr exception);

  // Success.
  static const ErrorInfo NONE;

  int Code = 0;
  // The exception that caused the failure, or nullptr.
  std::exception_ptr Exception;
  std::string Message;

  // The message is ignored by these functions and by operator==.
  bool Succeeded() const { return Code == 0 && !Exception; }
  bool Failed() const { return !Succeeded(); }
  friend bool operator==(const ErrorInfo& one, const ErrorInfo& other) {
    return one.Code == other.Code && one.Exception == other.Exception;
  }

  std::string ToString() const;
};
inline const ErrorInfo ErrorInfo::NONE;

// Values of ErrorInfo::Code. Other parts of the program have their own, in other ranges.
struct CoreErrors {
  static constexpr int NONE = 0;
  static constexpr int UNEXPECTED_EXCEPTION = -1;
  static constexpr int GENERIC_INTERRUPTION = -2;
  static constexpr int GENERIC_DISCONNECTED = -3;
};

struct MatchErrors {
  static constexpr int INFINITE_LOOP_DETECTED = 3000010;
  static constexpr int SEQUENCE_COULD_NOT_BE_PARSED = 3000020;
  static constexpr int SERVER_CRASH = 3000030;
};

inline ErrorInfo::ErrorInfo(std::exception_ptr exception)
    : ErrorInfo(CoreErrors::UNEXPECTED_EXCEPTION, std::move(exception)) {}

// Receives the failures of a service.
class IHandleErrorInfo {
 public:
  virtual ~IHandleErrorInfo() = default;
  virtual void Handle(const ErrorInfo& error) = 0;
};

// Ignores all failures. Despite its name, it logs nothing.
class ErrorLogger : public IHandleErrorInfo {
 public:
  void Handle(const ErrorInfo&) override {}
};

}  // namespace foundation
