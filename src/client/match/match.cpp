#include "client/match/match.h"

#include "client/match/battle/register.h"
#include "client/match/board/register.h"
#include "client/match/camera/register.h"
#include "client/match/effects/register.h"
#include "client/match/factions/ebbling/register.h"
#include "client/match/factions/fenlow/outrage.h"
#include "client/match/factions/ostrel/ostrel_commands.h"
#include "client/match/factions/skerra/skerra_commands.h"
#include "client/match/factions/vessa/vessa_views.h"
#include "client/match/factions/wendrik/wendrik_commands.h"
#include "client/match/hud/register.h"
#include "client/match/input/register.h"
#include "client/match/lessons/register.h"
#include "client/match/log/register.h"
#include "client/match/magnifier/register.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/requests.h"
#include "client/match/nodes/selection.h"
#include "client/match/online/register.h"
#include "client/match/prompts/register.h"
#include "client/match/pump/register.h"
#include "client/match/renderers/register.h"
#include "client/match/results/register.h"
#include "client/match/selection/register.h"
#include "client/match/sequences/register.h"
#include "client/match/shop/register.h"
#include "client/match/tooltips/register.h"
#include "client/match/views/views.h"
#include "platform/scene/components.h"

namespace client::match {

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
