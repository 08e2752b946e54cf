/*
 * Gathers the registration of the match's classes into one call, RegisterMatch(), which runs the
 * registration function of one folder after another, starting with the shell that client::match
 * builds on. Many of these functions have no header included here and are only declared below.
 * Such a declaration must agree with its definition in name and namespace, or the program fails to
 * link.
 */
#include "client/match/match.h"

#include "client/match/factions/fenlow/outrage.h"
#include "client/match/factions/ostrel/ostrel_commands.h"
#include "client/match/factions/skerra/skerra_commands.h"
#include "client/match/factions/vessa/vessa_views.h"
#include "client/match/factions/wendrik/wendrik_commands.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/requests.h"
#include "client/match/nodes/selection.h"
#include "client/match/views/views.h"
#include "platform/scene/components.h"

namespace client::match {

// Each of these functions is defined in the register.cpp of its folder.
void RegisterPump();
void RegisterOnlineMatch();
void RegisterBattle();
void RegisterEffects();
void RegisterSequences();
void RegisterResults();
void RegisterCamera();
void RegisterBoard();
void RegisterRenderers();
void RegisterHud();
void RegisterActionLog();
void RegisterMagnifier();
void RegisterTooltips();
void RegisterShop();
void RegisterLessons();
void RegisterSelection();
void RegisterMatchInput();
void RegisterEbblingViews();
void RegisterMatchPrompts();

// A new folder needs its call here as well as a declaration. With the declaration alone, the
// program still builds, but the classes of that folder stay unregistered.
void RegisterMatch() {
  RegisterShell();
  components::Register<KavonEntitiesProvider, Selection>();
  RegisterRequests();
  RegisterPump();
  RegisterOnlineMatch();
  RegisterBattle();
  RegisterMatchViews();
  RegisterEffects();
  RegisterSequences();
  RegisterResults();
  RegisterCamera();
  RegisterBoard();
  RegisterRenderers();
  RegisterHud();
  RegisterActionLog();
  RegisterMagnifier();
  RegisterTooltips();
  RegisterShop();
  RegisterLessons();
  RegisterSelection();
  RegisterMatchInput();
  RegisterEbblingViews();
  RegisterVessaViews();
  RegisterMatchPrompts();
  RegisterWendrikCommands();
  RegisterOstrelCommands();
  RegisterSkerraCommands();
  RegisterOutrage();
}

}  // namespace client::match
