#pragma once

#include <coroutine>
#include <exception>
#include <iterator>
#include <optional>
#include <utility>

namespace runtime {

// `co_yield Each(other());` yields all values of other steps, or of a list, one by one and in their order. If those
// steps throw, the exception comes out of this statement.
template <class Values>
struct Each {
  explicit Each(Values values) : values(std::move(values)) {}
  Values values;
};

// A piece of work that is done in steps: a coroutine that hands out a value at each `co_yield`.
//
// Nothing runs until the first Step(). A coroutine must take its parameters by value, because its frame doesn't copy
// what a reference refers to. Neither does it copy the captures of a lambda, so a lambda that is a coroutine must
// outlive its steps.
template <class T>
class [[nodiscard]] Steps {
 public:
  struct promise_type {
    std::optional<T> value;
    std::exception_ptr thrown;
    Steps* inner = nullptr;  // the steps that a `co_yield Each()` is going through

    Steps get_return_object() { return Steps(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    std::suspend_always yield_value(T next) {
      value.emplace(std::move(next));
      return {};
    }
    auto yield_value(Each<Steps> each) { return HandingOn{*this, std::move(each.values)}; }
    template <class List>
    auto yield_value(Each<List> each) {
      return HandingOn{*this, walk(std::move(each.values))};
    }
    void return_void() {}
    void unhandled_exception() { thrown = std::current_exception(); }
    // Forbids `co_await` in these coroutines. Only a call of Step() may resume them.
    template <class U>
    std::suspend_never await_transform(U&&) = delete;

    // Takes the next value of `inner`. Returns false once these steps have ended or thrown.
    bool StepInner() noexcept {
      try {
        if (inner->Step()) {
          value.emplace(std::move(inner->Current()));
          return true;
        }
      } catch (...) {
        thrown = std::current_exception();
      }
      inner = nullptr;
      return false;
    }
  };

  Steps() = default;
  Steps(Steps&& other) noexcept : frame(std::exchange(other.frame, nullptr)) {}
  Steps& operator=(Steps&& other) noexcept {
    std::swap(frame, other.frame);
    return *this;
  }
  ~Steps() {
    if (frame) frame.destroy();
  }

  // Runs the coroutine to its next value. Returns false once it has ended. An exception of the coroutine comes out of
  // this call, and the coroutine has then ended.
  bool Step() {
    if (!frame || frame.done()) return false;
    promise_type& promise = frame.promise();
    if (promise.inner && promise.StepInner()) return true;
    frame.resume();
    if (promise.thrown) std::rethrow_exception(std::exchange(promise.thrown, nullptr));
    return !frame.done();
  }

  // The value of the last step. There is none before the first `co_yield`.
  bool HasCurrent() const { return frame && frame.promise().value.has_value(); }
  T& Current() const { return *frame.promise().value; }

  bool Ended() const { return !frame || frame.done(); }
  explicit operator bool() const { return static_cast<bool>(frame); }

  // Steps can be walked once: `for (const auto& value : steps)`.
  class Iterator {
   public:
    using iterator_concept = std::input_iterator_tag;
    using difference_type = std::ptrdiff_t;
    using value_type = T;

    Iterator() = default;
    explicit Iterator(Steps* steps) : steps(steps) {}
    T& operator*() const { return steps->Current(); }
    Iterator& operator++() {
      steps->Step();
      return *this;
    }
    void operator++(int) { ++*this; }
    bool operator==(std::default_sentinel_t) const { return steps->Ended(); }

   private:
    Steps* steps = nullptr;
  };
  Iterator begin() {
    Step();
    return Iterator(this);
  }
  std::default_sentinel_t end() const { return {}; }

 private:
  // Keeps the inner steps in the frame of the outer coroutine, which stays suspended until they have ended.
  struct HandingOn {
    promise_type& outer;
    Steps inner;

    bool await_ready() noexcept {
      outer.inner = &inner;
      return !outer.StepInner();
    }
    void await_suspend(std::coroutine_handle<>) noexcept {}
    void await_resume() {
      if (outer.thrown) std::rethrow_exception(std::exchange(outer.thrown, nullptr));
    }
  };

  template <class List>
  static Steps walk(List list) {
    for (auto& value : list) co_yield std::move(value);
  }

  explicit Steps(std::coroutine_handle<promise_type> frame) : frame(frame) {}

  std::coroutine_handle<promise_type> frame;
};

}  // namespace runtime
