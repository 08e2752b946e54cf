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

// The host of a match whose rules run on this device. It saves the match whenever they ask, and at F5.
class KavonVarneMatch : public VarneMatch, public IApplicationQuitHandler {
 public:
  KavonVarneMatch();
  ~KavonVarneMatch() override;

  // Starts the rules, or has them go on from the save that the settings hold. Messages flow from inside this call.
  void Configure(std::shared_ptr<KavonMatchInitData> settings);
  // They are ahead of what is shown. Views never look here.
  KavonMatch& Rules() const { return *rules; }

  // The rules get what its JSON text says, as they would from afar, and share no object with the client.
  void WriteAnswer(Value message) override;

  void MarkStepDone(const std::string& note) override;

  // Also deletes the save.
  Steps<Wait> Resign() override;
  // Saves, and tells the player if that fails.
  Steps<Wait> LeavePlaymatWithoutResigning() override;

  // These do nothing in a kind of match that isn't kept. The answer ends when the file is written or has failed.
  virtual RoutineHandle SaveGame();
  void DeleteSaveGame() override;
  // Tells the player, and goes on from the save: the rules make one before each question. Where that has been tried and
  // nothing was answered since, the match is left.
  void HandleStuckMatch() override;
  bool IsStuck() const override { return isStuck; }
  // Saves how far the player has come since the last question.
  void HandleApplicationQuit() override;
  // Whether the file holds all that the rules have handed over.
  bool Saved() const;

 protected:
  // From the rules to the client, unless it is meant for another seat.
  virtual void dispatch(AccountID recipient, const std::shared_ptr<NetworkMessageEvent>& message);

 private:
  void onUpdate() override;
  void onDestroy() override;
  void leaveOrReload() override;
  void noteWhatWasSeen();

  std::unique_ptr<KavonMatch> rules;
  AccountID localAccountID;  // none where the device shows every seat
  bool keepsSave = false;
  bool saveIsStale = true;
  bool isStuck = false;
  bool goesOnFromSave = false;  // and nothing has been answered yet
  RoutineHandle saveIcon;
  std::shared_ptr<const void> claim;  // so that no other window saves this match
};

}  // namespace client::match
