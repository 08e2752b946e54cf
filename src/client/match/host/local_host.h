#pragma once

#include <memory>

#include "client/core/app/quit_handlers.h"
#include "client/match/host/varne_match.h"

namespace foundation {
struct NetworkMessageEvent;
}
namespace game {
class KavonMatch;
class KavonMatchInitData;
}  // namespace game

namespace client::match {

// The host of a match whose rules run on this device. It saves the match whenever the rules ask for it, and on F5.
class KavonVarneMatch : public VarneMatch, public IApplicationQuitHandler {
 public:
  KavonVarneMatch();
  ~KavonVarneMatch() override;

  // Starts the rules, or continues from the save that `settings` contain. The rules send their first messages during
  // this call.
  void Configure(std::shared_ptr<KavonMatchInitData> settings);
  // The rules are ahead of what the player sees, so views must never read them.
  KavonMatch& Rules() const { return *rules; }

  // Converts the message to JSON text, and gives the rules a copy that is made from this text. So the rules and the
  // client share no object.
  void WriteAnswer(Value message) override;

  void MarkStepDone(const std::string& note) override;

  // Also deletes the save.
  Steps<Wait> Resign() override;
  // Saves, and tells the player if that fails.
  Steps<Wait> LeavePlaymatWithoutResigning() override;

  // SaveGame() and DeleteSaveGame() do nothing if matches of this kind aren't saved. The returned handle ends when the
  // file has been written, or couldn't be.
  virtual RoutineHandle SaveGame();
  void DeleteSaveGame() override;
  // Tells the player that something went wrong, and reloads the match from its save. The rules save the match before
  // each question.
  //
  // If there is no save, leaves the match instead. Also leaves it if it was continued from a save and the player hasn't
  // answered anything since, because it would only get stuck again.
  void HandleStuckMatch() override;
  bool IsStuck() const override { return isStuck; }
  // Saves how much of the match the player has seen since the last question.
  void HandleApplicationQuit() override;
  // Returns whether the match's latest save data has been written to the file.
  bool Saved() const;

 protected:
  // Passes a message from the rules to the client, unless it is meant for another seat.
  virtual void dispatch(AccountID recipient, const std::shared_ptr<NetworkMessageEvent>& message);

 private:
  void onUpdate() override;
  void onDestroy() override;
  void leaveOrReload() override;
  void noteWhatWasSeen();

  std::unique_ptr<KavonMatch> rules;
  AccountID localAccountID;  // empty if the device shows every seat
  bool keepsSave = false;
  bool saveIsStale = true;
  bool isStuck = false;
  bool goesOnFromSave = false;  // whether the match was continued from a save, and nothing was answered since
  RoutineHandle saveIcon;
  std::shared_ptr<const void> claim;  // keeps other running copies of the program from saving this match
};

}  // namespace client::match
