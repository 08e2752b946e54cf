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

// The host of the running match. It passes the client's messages to the rules, wherever they run. The rules' messages
// for the local player go to the session hub. The host is destroyed with the match's scene.
class VarneMatch : public Component, public ISessionWriter, public IAnswerWriter {
 public:
  void Write(ObjectPtr message) final { WriteAnswer(std::move(message)); }
  EventHandlers& Listeners() final;
  // Adds a counter to the message, because the rules want one in each message of a match.
  void WriteSimpleMessage(std::string name) override;

  // Resign() and LeavePlaymatWithoutResigning() are called when the player leaves a match that isn't over. The scene
  // stays loaded until the returned steps have ended.
  virtual Steps<Wait> Resign() = 0;
  virtual Steps<Wait> LeavePlaymatWithoutResigning() = 0;
  // Called when the match is over and can't be continued.
  virtual void DeleteSaveGame() {}
  // Called when the match can't go on, for example because the client can't handle a message.
  virtual void HandleStuckMatch() = 0;
  // Returns whether the match can't go on as it is. While the match is being entered, the command that enters it deals
  // with that; later, the host does.
  virtual bool IsStuck() const = 0;
  // Returns whether the match is being left: see LeaveMatch().
  bool Leaving() const { return !departure.expired(); }

  // Returns whether the game service knows everything that has happened on this device. While this returns false, the
  // match doesn't count as over, even if its last move has been made.
  virtual bool ServiceIsUpToDate() const { return true; }
  // Returns the user's account in a match of the game service. Empty in a local match, which anybody at the device may
  // play.
  virtual AccountID User() const { return {}; }
  // Records that the player has completed this step of a lesson, so that it isn't shown again when the match is
  // continued.
  virtual void MarkStepDone(const std::string& /*note*/) {}
  // Returns whether all players are present at the same time, so that the match waits for nobody.
  virtual bool IsLive() const { return false; }
  // Called when the service has notified the user that a game waits for their answer, or that it is over. Returns false
  // if the notification has to wait, because the user is reading or writing in a dialog.
  virtual bool Notified(GameID) { return true; }

 protected:
  void onUpdate() override;
  // Called when the match is stuck. Reloads it, or leaves it if that doesn't help.
  virtual void leaveOrReload() = 0;

 private:
  friend RoutineHandle LeaveMatch(Steps<Wait> way);

  // Exists while the match is being left. Its only owner is the coroutine that leaves the match, so the pointer expires
  // when that coroutine ends, for whatever reason.
  std::weak_ptr<void> departure;
};

// Tells the match's host, if there is one, that the match can't go on.
void ReportStuckMatch();

}  // namespace client::match
