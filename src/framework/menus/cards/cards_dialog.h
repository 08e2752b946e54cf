#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/core/assets/provider_instantiator.h"
#include "client/core/data/subscriber.h"
#include "client/ui/input/press.h"
#include "foundation/commands/error_info.h"
#include "framework/menus/cards/open_deck.h"
#include "framework/online/cards/archetype_db.h"
#include "framework/ui/assets/published_picture.h"
#include "framework/ui/cards/card_views.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "game/enums.h"

namespace platform {
class Dropdown;
class Label;
class TextInput;
class ToggleGroup;
}  // namespace platform

namespace framework::menus {

class DeckTable;
class DraggedCard;

// The user's cards and decks, which the game server keeps. Known cards are shown before it answers.
class CardsDialog final : public DialogRenderer, public IHandleErrorInfo {
 public:
  Ref<ProviderInstantiator> cardRows, deckRows;
  // Each toggle has the name of the suit that it shows. A toggle with another name shows all cards.
  Ref<ToggleGroup> suits;
  // Chooses which cards are shown: all that the user has, only those that can be crafted, only those that are crafted
  // for an item or for an effect, or the cards that the user doesn't have.
  Ref<Dropdown> kinds;
  Ref<TextInput> deckName;
  // `remark` informs about the open deck, and `nothing` says why no cards are shown.
  Ref<Label> remark, nothing;
  Ref<DeckTable> table;
  Ref<DraggedCard> dragged;
  Ref<CardSource> source;
  // An effect that flies to the first card of a deck when the deck has been saved.
  TemplatePtr seal;

  // ---- For the views of cards

  std::vector<ArchetypePtr> CardsInDeck() const;
  // Adds copies to the deck being edited, but no more than the user has left. Their views first appear at `from`.
  void Add(const ArchetypeComponent& card, int copies, SceneObject& from);
  void TakeOut(const ArchetypeComponent& card, int copies);
  void Drag(DataCompositionPtr card, PressPtr press, SceneObject& from);
  bool IsOverTable(vec2 screenPoint) const;

  // ---- For the buttons. If unsaved changes would be lost, the user is asked first.

  void Leave();
  void ChooseDeck(const DeckPtr& chosen);
  void ChooseNewDeck();
  void SaveDeck();
  void DeleteDeck();
  void Rename(std::string name) { deck.Rename(std::move(name)); }

  const DeckID& OpenedDeck() const { return deck.Deck().deckID; }
  void Handle(const ErrorInfo& error) override;

  RECORD(CardsDialog);

 private:
  void onStart() override;
  void onUpdate() override;
  void onDestroy() override { keepUnsaved(); }
  Steps<Wait> show() override;
  void reactToBackKey() override { Leave(); }
  void refresh();
  ArchetypeDB::Archetypes ofKind(ArchetypeDB& database) const;
  void followServer(const OrderedMap<DeckID, DeckPtr>& decks);
  void tellSize(const std::string& key);
  void open(const DeckComponent& chosen);
  void beginDeck();
  // Opens an empty deck until the server has sent the user's decks.
  void clearDeck();
  void keepUnsaved() const;
  void openUnsaved();
  void unlessUnsaved(std::function<void()> then);
  Steps<Wait> askWhetherToLose(std::function<void()> then);
  Steps<Wait> save();
  Steps<Wait> remove();

  ArchetypeDB::Archetypes known;
  std::uint64_t knownVersion = 0, shownVersion = 0;
  std::optional<Suits> suit;
  int kind = 0;
  OpenDeck deck;
  // The user whose deck is open.
  AccountID owner;
  std::uint64_t openedVersion = 0;
  // Whether the open deck is a new one, which the server doesn't have yet.
  bool isBegun = false;
  RoutineHandle running;
};

// A row in the list of the user's decks, which opens its deck.
class DeckRow final : public VersionedSubscriber<DeckComponent> {
 public:
  Ref<Label> name;
  // The deck's cover: the picture of its first card. Hidden until the server has set it.
  Ref<PublishedPicture> cover;
  Ref<SceneObject> mark;

  void OpenDeck();

  RECORD(DeckRow);

 private:
  void dirtyUpdate() override;
  std::uint64_t currentModelVersion() const override;
  void update() override;
};

}  // namespace framework::menus
