#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/match/nodes/answer_writer.h"
#include "client/online/session/session_writer.h"
#include "foundation/ids/typed_id.h"
#include "runtime/component.h"
#include "runtime/steps.h"
#include "runtime/wait.h"

namespace client::match {

// The host of the running match: the service that stands between the client and whoever runs the rules. All that the
// client says leaves through it, and it puts on the session hub all that the rules tell the local player. It goes with
// the match's scene.
class VarneMatch : public Component, public ISessionWriter, public IAnswerWriter {
 public:
  void Write(ObjectPtr message) final { WriteAnswer(std::move(message)); }
  EventHandlers& Listeners() final;
  // The rules want each message of a match to have a counter.
  void WriteSimpleMessage(std::string name) override;

  // The two ways to part from a match that isn't over. The scene stays until the steps have ended.
  virtual Steps<Wait> Resign() = 0;
  virtual Steps<Wait> LeavePlaymatWithoutResigning() = 0;
  // The match is over, and can't be continued.
  virtual void DeleteSaveGame() {}
  // The client has been told something that it can't follow, so that the match would stand still.
  virtual void HandleStuckMatch() = 0;
  // Whether the match can't go on as it is. Whoever is still entering it sees to that; later, the host does.
  virtual bool IsStuck() const = 0;
  // Whether somebody leaves: see LeaveMatch().
  bool Leaving() const { return !departure.expired(); }

  // Whether the game service knows as much as this device. Only then the match counts as over.
  virtual bool ServiceIsUpToDate() const { return true; }
  // Whose seat it is in a match at the game service. None in one of this device, where whoever is there plays.
  virtual AccountID User() const { return {}; }
  // The player has been through that step of a lesson, and isn't told it again when the match is continued.
  virtual void MarkStepDone(const std::string& /*note*/) {}
  // Whether all players are there at once, and nobody is waited for.
  virtual bool IsLive() const { return false; }
  // The service has notified the user that they are asked in a game, or that it is over. Answers false where that has
  // to wait, as whoever reads or writes at the table ends that first.
  virtual bool Notified(GameID) { return true; }

 protected:
  void onUpdate() override;
  // Leaves the match that has been given up, or loads it anew.
  virtual void leaveOrReload() = 0;

 private:
  friend RoutineHandle LeaveMatch(Steps<Wait> way);

  // Lives in the steps that lead away, however they end.
  std::weak_ptr<void> departure;
};

// Tells the host so, if there is one.
void ReportStuckMatch();

}  // namespace client::match
