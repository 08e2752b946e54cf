#include "foundation/commands/decorators.h"

#include <gmock/gmock.h>

#include "foundation/commands/command_test_fixture.h"

namespace foundation {
namespace {

class Login : public IFailable {
 public:
  Login(std::string user, ErrorInfo status) : Screenname(std::move(user)), status(std::move(status)) {}
  ErrorInfo Status() const override { return status; }
  std::string Screenname;

 private:
  Steps<Wait> execute() override { co_yield Seconds{5}; }
  ErrorInfo status;
};

class DecoratorsTest : public CommandTest {
 protected:
  Steps<Wait> loadNotifications() {
    co_yield RealSeconds{10};
    notes.push_back("loaded");
  }
  void show(int code) { notes.push_back("error " + std::to_string(code)); }

  CommandPtr flow(int code) {
    return std::make_shared<Login>("ann", code) |
           ThenMaybe([this](const auto& login) { notes.push_back("save " + login->Screenname); }) |
           ThenMaybe(loadNotifications()) | InterruptAfter(12) |
           OrElse([this](const ErrorInfo& error) { show(error.Code); }) | Then([this] { notes.push_back("close"); });
  }
  CommandPtr reconnect() {
    return RepeatWhile([] { return std::make_shared<Login>("", 0); },
                       [](const auto& check) { return check->Screenname.empty(); },
                       [](const auto&) { return Seconds{5}; }) |
           DelayFor(10) | WithInterruptOnAction([this] { return notes.size() == 5; }) | InterruptAfter(45);
  }
};

TEST_F(DecoratorsTest, Flow) {
  Execute(flow(0));
  loop.RunUntil([] { return false; });
  for (auto& n : TakeNotes()) std::puts(n.c_str());
  Execute(flow(7));
  loop.RunUntil([] { return false; });
  for (auto& n : TakeNotes()) std::puts(n.c_str());
  CommandPtr c = reconnect();
  double t = loop.Time().UnscaledTime();
  Execute(c);
  loop.RunUntil([&] { return c->Completed(); });
  std::printf("%g %s\n", loop.Time().UnscaledTime() - t, StatusOf(c).ToString().c_str());
}

}  // namespace
}  // namespace foundation
