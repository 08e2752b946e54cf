/*
 * Builds beats as closures that look up their entity only when they are performed, so a lesson can
 * be written without a match at hand. Hiding and disabling append names to a list attribute of the
 * entity, and their opposites take them out again. Both hand a complete new list to
 * ChangeAttribute() instead of editing the stored one.
 */
#include "tutorials/script/directions.h"

#include <algorithm>

#include "engine/undo/undo_node.h"
#include "game/attributes.h"
#include "game/lessons/offered_abilities.h"
#include "game/match/kavon_match.h"
#include "game/rules/presentation.h"

namespace tutorials {
namespace {

Beat addNames(Subject whose, const ListKey<std::string>& list, Names names) {
  // The key is captured by reference, so it must outlive the beat. The names are copied.
  return [=, &list](const Stage& stage) {
    Entity& entity = Require(whose, stage);
    Names all = entity.GetAttributeValue(list, {});
    all.insert(all.end(), names.begin(), names.end());
    return ChangeAttribute(entity, list, std::move(all));
  };
}

Beat removeNames(Subject whose, const ListKey<std::string>& list, Names names) {
  return [=, &list](const Stage& stage) {
    Entity& entity = Require(whose, stage);
    Names rest = entity.GetAttributeValue(list, {});
    // Erases all copies, because addNames() doesn't look for duplicates: {Undo, Tooltips, Undo}
    // without Undo leaves {Tooltips}.
    std::erase_if(rest, [&](const std::string& name) { return std::ranges::count(names, name) > 0; });
    return ChangeAttribute(entity, list, std::move(rest));
  };
}

Beat look(Subject place, CameraOptions options) {
  return [=](const Stage& stage) -> ActionPtr {
    Entity* entity = place(stage);
    // A place that isn't found yields no action, whereas the list beats insist on their entity
    // through Require().
    return entity ? MoveCameraTo(*entity, options) : nullptr;
  };
}

}  // namespace

Beat HideVisualElements(Subject player, Names elements) {
  return addNames(std::move(player), KavonAttributes::HiddenVisualElements, std::move(elements));
}
Beat ShowVisualElements(Subject player, Names elements) {
  return removeNames(std::move(player), KavonAttributes::HiddenVisualElements, std::move(elements));
}

Beat Disable(Subject whose, Names actions) {
  return addNames(std::move(whose), KavonAttributes::TutorialDisabledActions, std::move(actions));
}
Beat Reenable(Subject whose, Names actions) {
  return removeNames(std::move(whose), KavonAttributes::TutorialDisabledActions, std::move(actions));
}

Beat Offer(std::vector<AbilityID> abilities) {
  return [=](const Stage& stage) { return AddOverwriteAbility(stage.learner, abilities); };
}

ActionPtr ForgetUndo(const Stage& stage) { return ClearUndoStack(stage.match); }

Beat FixRoll(Subject player, int roll) { return Set(std::move(player), KavonAttributes::OverrideRollAmount, roll); }

Beat Camera(Subject place, std::string flavor) { return look(std::move(place), {.flavor = std::move(flavor)}); }
Beat CameraKept(Subject place, std::string flavor) {
  return look(std::move(place), {.flavor = std::move(flavor), .recordPosition = true});
}

}  // namespace tutorials
