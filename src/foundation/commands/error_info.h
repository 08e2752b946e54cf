#pragma once

#include <exception>
#include <string>

#include "foundation/foundation.h"

namespace foundation {

// How something ended. Failures travel as values of this kind, not as exceptions.
struct ErrorInfo {
  ErrorInfo() = default;
  ErrorInfo(int code, std::exception_ptr exception = nullptr, std::string message = "")
      : Code(code), Exception(std::move(exception)), Message(std::move(message)) {}
  // Has the code of an unexpected exception.
  ErrorInfo(std::exception_ptr exception);

  // Success.
  static const ErrorInfo NONE;

  int Code = 0;
  // What caused the failure, or none.
  std::exception_ptr Exception;
  std::string Message;

  // Neither these nor equality look at the message.
  bool Succeeded() const { return Code == 0 && !Exception; }
  bool Failed() const { return !Succeeded(); }
  friend bool operator==(const ErrorInfo& one, const ErrorInfo& other) {
    return one.Code == other.Code && one.Exception == other.Exception;
  }

  std::string ToString() const;
};
inline const ErrorInfo ErrorInfo::NONE;

// Other parts of the program have codes of their own, in other ranges.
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

// Gets the failures of a service.
class IHandleErrorInfo {
 public:
  virtual ~IHandleErrorInfo() = default;
  virtual void Handle(const ErrorInfo& error) = 0;
};

// Stands in where nobody wants to know.
class ErrorLogger : public IHandleErrorInfo {
 public:
  void Handle(const ErrorInfo&) override {}
};

}  // namespace foundation
