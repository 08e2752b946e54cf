/*
 * Keeps rigs by name and switches their parts on and off as a group. Each NamedRigging registers
 * itself with KeyGrip when it starts, and a default one becomes the current rig. From then on,
 * ActivateRig() switches the current rig off and the named one on.
 */
#include "client/match/camera/rigs.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// Skips null entries, so a list may contain parts that were left unset or have been destroyed.
template <class Parts>
void switchAll(const Parts& parts, bool on) {
  for (const auto& part : parts)
    if (part) part->SetEnabled(on);
}

}  // namespace

void NamedRigging::onStart() {
  // Without a KeyGrip, the rig isn't registered, and its parts stay as they are.
  if (auto* grip = Finder::TryFind<KeyGrip>()) grip->Register(*this);
}

void NamedRigging::Activate(bool active, bool skipMain) {
  switchAll(lights, active);
  switchAll(cameras, active);
  if (includeMainCamera && !skipMain)
    if (Camera* main = KeyGrip::Get().MainCamera.Get()) main->SetEnabled(active);
  switchAll(canvases, active);
  switchAll(fogAnimators, active);
  // A second pass, made when all animators already have their new state. It also runs when the rig
  // is switched off.
  for (const Ref<AnimateFogSettings>& fog : fogAnimators)
    if (fog) fog->ForceUpdate();
}

Camera* NamedRigging::RigClearCamera() const {
  const auto clears = [](const Ref<Camera>& camera) { return camera && camera->clear == ClearMode::Color; };
  // Searches from the end: if the first and the third of three cameras clear with a color, the
  // third is returned. Whether a camera is enabled doesn't matter.
  const auto last = std::find_if(cameras.rbegin(), cameras.rend(), clears);
  if (last != cameras.rend()) return last->Get();
  return includeMainCamera ? KeyGrip::Get().MainCamera.Get() : nullptr;
}

KeyGrip& KeyGrip::Get() { return Finder::FindOrThrow<KeyGrip>(); }

void KeyGrip::Register(NamedRigging& rig) {
  // GetRig() returns null for an entry whose rig has been destroyed, so such a name passes this
  // check and its entry is overwritten below.
  if (GetRig(rig.rigName)) throw std::logic_error("There is a NamedRigging with name " + rig.rigName + " already");
  namedRigs[rig.rigName] = &rig;
  if (rig.isDefault) currentRig = &rig;
  // Several rigs may include the same main camera, so none of them touches it here. Otherwise, a
  // rig that isn't the default but starts later would switch it off.
  rig.Activate(rig.isDefault, /*skipMain=*/true);
}

NamedRigging* KeyGrip::GetRig(const std::string& rigName) const {
  const auto found = namedRigs.find(rigName);
  return found == namedRigs.end() ? nullptr : found->second.Get();
}

void KeyGrip::ActivateRig(const std::string& rigName) {
  NamedRigging* rig = GetRig(rigName);
  if (!rig) return LogError("No NamedRigging found with name {}", rigName);
  // Off comes before on, so that parts which both rigs share, such as the main camera, end up on.
  // This also makes it possible to activate the current rig again.
  if (currentRig) currentRig->Activate(false, false);
  rig->Activate(true, false);
  currentRig = rig;
}

DESCRIBE_RECORD(NamedRigging, void, MEMBER(rigName, "rigName"), MEMBER(lights, "lights"), MEMBER(cameras, "cameras"),
                MEMBER(canvases, "canvases"), MEMBER(fogAnimators, "fogAnimators"),
                MEMBER(includeMainCamera, "includeMainCamera"), MEMBER(isDefault, "isDefault"))
DESCRIBE_RECORD(KeyGrip, void, MEMBER(MainCamera, "mainCamera"))
DESCRIBE_RECORD(AnimationActivatedRigging, void, OPERATION(Event_ActivateRig, "Event_ActivateRig"))

}  // namespace client::match
