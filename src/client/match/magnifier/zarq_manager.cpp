#include "client/match/magnifier/zarq_manager.h"

#include <algorithm>
#include <string>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/board/board_pointer.h"
#include "client/match/input/playmat_input.h"
#include "client/match/layouts/layout_pile.h"
#include "client/match/magnifier/beside.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/selection/offers.h"
#include "client/match/sequences/watching.h"
#include "client/match/tooltips/tooltip_source.h"
#include "client/match/views/flavors.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/tooltips/tooltip_activator.h"
#include "client/ui/views/unit_view.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "game/attributes.h"
#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/window/window.h"
#include "runtime/clock.h"
#include "runtime/object_path.h"

namespace client::match {
namespace {

// A lesson may forbid tooltips, but not while the player may choose freely.
bool lessonForbidsTooltips() {
  const KavonEntities* entities = TryMatchEntities();
  const bool isFree = Selection::Get().CurrentChoice() && !ActiveSelectionFilters();
  return entities && !isFree &&
         std::ranges::count(entities->Playmat()->GetAttributeValue(KavonAttributes::TutorialDisabledActions, {}),
                            "Tooltips");
}

std::string tooltipOf(const SceneObject& object) {
  for (IKavonTooltipSource* source : object.FindAll<IKavonTooltipSource>())
    if (std::string text = source->GetLocalizedTooltip(); !text.empty()) return text;
  return {};
}

SceneObject* subjectAbove(SceneObject* object) {
  while (object && !object->Find<CardZarq>() && tooltipOf(*object).empty()) object = object->Parent();
  return object;
}

// Returns whether the card is large enough to be read without the magnifier. An enlarged copy would only cover the
// cards next to it.
bool isLarge(const SceneObject& card) {
  constexpr float part = 0.3f;
  return ScreenAreaOf(card).height > part * static_cast<float>(Window::Main().Size().y);
}

// Returns whether the object is a button on a pile, such as the one that shows the names in a wanderer's satchel.
bool isButtonOnPile(const SceneObject& object) {
  return object.Find<Selectable>() && object.Parent() && object.Parent()->Find<KavonLayoutPile>();
}

EntityID entityShownBy(const SceneObject* object) {
  const auto* view = object ? object->FindAbove<EntityView>() : nullptr;
  return view ? view->EntityId() : EntityID();
}

}  // namespace

EntityComponent* CardZarq::CardAtRest() const {
  const auto* view = Object().Find<EntityView>();
  const auto* unit = dynamic_cast<const UnitView*>(view);
  const UnitPosition* position = unit ? unit->CurrentPosition() : nullptr;
  return view && (!position || position->MoveLayer <= MoveLayers::Default) ? view->Data() : nullptr;
}

void ZarqManager::onUpdate() {
  const Attention& attention = InputManager::Find().CurrentAttention();
  const bool isSelection = attention.By == Attention::Means::Selection;
  SceneObject* const object = attention.Objects.empty() ? nullptr : attention.Objects.front().Get();
  toggled = toggled && isSelection && object;
  if (isSelection && !attention.Rests) pressedAt = Clock::Main().UnscaledTime();
  turnTo(isSelection && object ? selectionToShow(*object) : opensByItself() ? object : nullptr);
  if (!subject) return;

  const double now = Clock::Main().UnscaledTime();
  const auto* card = subject->Find<CardZarq>();
  wasClicked = wasClicked || !attention.Rests;
  const bool acts = !attention.Rests || Platform::Main().Input().wheel != vec2(0);
  if (acts || (card && !card->CardAtRest())) {
    close();
    showZarqTime = now + (acts ? resetDelay : zarqDelay);
  } else if (showZarqTime && now >= *showZarqTime) {
    showZarqTime.reset();
    open();
  } else if (shown && !card && tooltipOf(*subject) != text) {
    close();
    open();
  }
}

bool ZarqManager::opensByItself() const { return IsZarqEnabled() && !HoverBlocked(); }

SceneObject* ZarqManager::selectionToShow(SceneObject& selected) const {
  const auto* below = selected.FindBelow<CardZarq>();
  SceneObject* const shown = below ? &below->Object() : &selected;
  const SceneObject* about = subjectAbove(shown);
  const bool isCard = about && about->Find<CardZarq>();
  const bool isReadable = isCard && isLarge(*shown);
  return (opensByItself() && !isReadable && !isUnasked(selected, isCard)) != toggled ? shown : nullptr;
}

// Returns whether the magnifier must stay closed for the selected object, because it could hide what the player's last
// press has done, or what other players do. There are two such cases:
// - The object is a button that can't be used.
// - The object is a card, and the player only watches others play.
//
// But if the player has moved the selection to the object since their last press, this returns false, because they want
// to know more about the object.
bool ZarqManager::isUnasked(const SceneObject& selected, bool isCard) const {
  const auto* control = selected.Find<Selectable>();
  const auto* keys = FindOnEventSystem<AxialSelectionNavigator>();
  if (!control || !keys) return false;
  if (control->IsInteractable() && (!isCard || IsOwnTurn() || Selection::Get().CurrentOffer())) return false;
  return keys->LastMove().to.Get() != control || keys->LastMove().at < pressedAt;
}

void ZarqManager::DisableZarq() {
  ++disabled;
  turnTo(nullptr);
}

void ZarqManager::PutAway() {
  close();
  wasClicked = true;
  OnPutAway.Raise();
}

void ZarqManager::turnTo(SceneObject* object) {
  SceneObject* const next = object && object == hit.Get() ? subject.Get() : subjectAbove(object);
  hit = object;
  const EntityID entity = entityShownBy(next);
  if (next && next == subject.Get() && entity == subjectEntity) return;
  close();
  subject = next;
  wasClicked = false;
  subjectEntity = entity;
  const bool isFinger = InputManager::Find().CurrentAttention().By == Attention::Means::Finger;
  const float delay = isFinger ? HoldToRead : zarqDelay;
  showZarqTime = Clock::Main().UnscaledTime() + (toggled ? 0 : delay);
}

void ZarqManager::open() {
  // A player who has pressed the object needs no explanation, and it might cover a new question.
  if (wasClicked) return;
  if (const auto* card = subject->Find<CardZarq>()) {
    shown = &Enlarge(*card->CardAtRest());
  } else if (text = tooltipOf(*subject); !text.empty() && !lessonForbidsTooltips()) {
    shown = &WriteTooltip(OrThrow(tooltipTemplate.get()), Object(), text);
  } else {
    return;
  }
  KeepFingersFromClicking();
  // The root object of a card's face has no size, so use the part under the pointer. The tooltip of a button on a pile
  // is about the pile, so it must not cover that.
  PlaceBeside(*shown, subject->Find<UnitView>() ? *hit : isButtonOnPile(*subject) ? *subject->Parent() : *subject);
  if (subjectEntity) OnZarqBegin.Raise(subjectEntity);
}

void ZarqManager::close() {
  if (!shown) return;
  std::exchange(shown, nullptr)->Destroy();
  if (subjectEntity) OnZarqEnd.Raise(subjectEntity);
}

SceneObject& ZarqManager::Enlarge(EntityComponent& card) {
  SceneObject& container = OrThrow(zarqContainerTemplate.get()).Instantiate(&Object());
  ShowFaceOf(card, OrThrow(FindChild(container, "Place")));
  return container;
}

UnitView& ShowFaceOf(EntityComponent& entity, SceneObject& place) {
  const TemplatePtr face = ChooseTemplate(ViewManager::Get(), "match/faces", WithEntityContext({}, entity));
  auto& copy = OrThrow(OrThrow(face.get()).Instantiate(&place).Find<UnitView>());
  copy.Layer = ViewLayers::Zarq;
  copy.Init(&entity, nullptr);
  return copy;
}

void DisableZarq::onEnable() {
  manager = Finder::TryFind<ZarqManager>();
  if (manager) manager->DisableZarq();
}

void DisableZarq::onDisable() {
  if (manager) manager->EnableZarq();
}

bool EnableZarqOnButtonPress::executeFunction(float) {
  OrThrow(Object().Find<ZarqManager>()).ToggleForSelection();
  return true;
}

DESCRIBE_RECORD(CardZarq, void)
DESCRIBE_RECORD(ZarqManager, void, MEMBER(tooltipTemplate, "tooltipTemplate"),
                MEMBER(zarqContainerTemplate, "zarqContainerTemplate"), MEMBER(zarqDelay, "zarqDelay"),
                MEMBER(resetDelay, "resetDelay"))
DESCRIBE_RECORD(DisableZarq, void)
DESCRIBE_RECORD(EnableZarqOnButtonPress, RegisterInputFunction)

}  // namespace client::match
