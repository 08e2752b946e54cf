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

// The user's cards and decks, as the game server keeps them. What is known of cards shows before that answers.
class CardsDialog final : public DialogRenderer, public IHandleErrorInfo {
 public:
  Ref<ProviderInstantiator> cardRows, deckRows;
  // Each toggle has the name of a suit. Of any other name, it shows all cards.
  Ref<ToggleGroup> suits;
  // All cards of the user's, those to craft, for an item, for an effect, or those that the user lacks.
  Ref<Dropdown> kinds;
  Ref<TextInput> deckName;
  // How it stands with the deck; and why there are no cards.
  Ref<Label> remark, nothing;
  Ref<DeckTable> table;
  Ref<DraggedCard> dragged;
  Ref<CardSource> source;
  // It flies to the first card of a deck that has just been saved.
  TemplatePtr seal;

  // ---- For the views of cards

  std::vector<ArchetypePtr> CardsInDeck() const;
  // As many as are left, at most. They come from where this view is.
  void Add(const ArchetypeComponent& card, int copies, SceneObject& from);
  void TakeOut(const ArchetypeComponent& card, int copies);
  void Drag(DataCompositionPtr card, PressPtr press, SceneObject& from);
  bool IsOverTable(vec2 screenPoint) const;

  // ---- For the buttons. Before changes are lost that aren't saved, the user is asked.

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
  void onDestroy() override;
  Steps<Wait> show() override;
  void reactToBackKey() override { Leave(); }
  void refresh();
  ArchetypeDB::Archetypes ofKind(ArchetypeDB& database) const;
  void followServer(const OrderedMap<DeckID, DeckPtr>& decks);
  void tellSize(const std::string& key);
  void open(const DeckComponent& chosen);
  void beginDeck();
  // Until the server has told of others.
  void clearDeck();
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
  // Whose deck it is.
  AccountID owner;
  std::uint64_t openedVersion = 0;
  // The deck is a new one.
  bool isBegun = false;
  RoutineHandle running;
};

// One of the user's decks in their list: opens it.
class DeckRow final : public VersionedSubscriber<DeckComponent> {
 public:
  Ref<Label> name;
  // Its first card, once the server has made that the deck's cover.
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
