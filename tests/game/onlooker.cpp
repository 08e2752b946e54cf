/*
 * Turns the messages of a match into short lines, and keeps the last question with the account it
 * went to. See unwraps a message and lets describe find words for it; whatever gets none is
 * dropped. Describing a log line also checks that it can be read, so a missing text fails the test
 * as soon as the line is sent. The localizer is shared by the whole program and lasts as long as
 * the Onlooker.
 */
#include "game/onlooker.h"

#include <gtest/gtest.h>

#include "engine/entities/game_log.h"
#include "engine/tc_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/attributes.h"
#include "game/english_texts.h"
#include "game/records/game_messages.h"
#include "game/records/playmat_records.h"

namespace game {
namespace {

// Players go by their faction, which tells them apart. An id that isn't found gives "nothing".
std::string nameOf(const KavonMatch& match, const EntityID& id) {
  Entity* entity = FindEntity(match, id);
  if (!entity) return "nothing";
  return dynamic_cast<KavonPlayerEntity*>(entity) ? EnumUtil::ToString(Faction(*entity)) : entity->name;
}

// Returns a message in short, or an empty text if it isn't to be recorded.
std::string describe(KavonMatch& match, const IGameMessage& message) {
  const auto name = [&](const EntityID& id) { return nameOf(match, id); };
  if (const auto* sequence = dynamic_cast<const StartSequence*>(&message)) return sequence->name + " {";
  if (dynamic_cast<const StopSequence*>(&message)) return "}";
  if (const auto* move = dynamic_cast<const EntityMoved*>(&message)) {
    return name(move->entityID) + " to " + name(move->destinationID);
  }
  const auto* played = dynamic_cast<const EffectPlayed*>(&message);
  // Null unless an effect was played. The casts below then fail, and the message gets an empty
  // text.
  const EffectMessage* effect = played ? played->effectMessage.get() : nullptr;
  if (const auto* fx = dynamic_cast<const KavonPlayFX*>(effect)) return fx->fxName + " at " + name(fx->locationID);
  if (const auto* fx = dynamic_cast<const KavonBattlePlayFX*>(effect)) {
    const auto text =
        fx->attributes ? fx->attributes->GetAttributeValue(KavonAttributes::NonSelectionPromptText) : nullptr;
    // Without a prompt text, the line ends in a space.
    return fx->fxName + " at " + name(fx->player) + " in " + name(fx->battleArea) + " " +
           (text ? text->DisplayText() : "");
  }
  if (const auto* camera = dynamic_cast<const CameraMoved*>(effect)) {
    const KavonPlayerEntity* suppressed = match.GetPlayerEntity(camera->suppressForPlayer);
    return name(camera->locationID) + " " + camera->flavor +
           (suppressed ? " but for " + EnumUtil::ToString(suppressed->faction) : "");
  }
  if (const auto* hand = dynamic_cast<const RevealHand*>(effect)) {
    return "the hand of " + EnumUtil::ToString(match.GetPlayerEntity(hand->player)->faction);
  }
  if (const auto* entry = dynamic_cast<const GameLogEffect*>(effect)) {
    const auto text = entry->log.attributes->GetAttributeValue(TCAttributes::LogText);
    ExpectReadable(*text);
    // The key doesn't change with the wording or with the names filled in.
    return text->id;
  }
  return "";
}

// A variable may as well be a name or an icon, which has no text.
bool looksLikeKey(const std::string& word) {
  // "Log.Build" looks like a key. "Log. Build" doesn't, because of its space.
  return word.find('.') != word.npos && word.find_first_of(" <") == word.npos;
}

}  // namespace

Onlooker::Onlooker() {
  auto texts = std::make_shared<LocalizationLookup>();
  texts->SetPairs(EnglishTexts());
  L::SetLocalizer(texts);
}

// Only one Onlooker can exist at a time, as the first to go takes the texts from all.
Onlooker::~Onlooker() { L::SetLocalizer(nullptr); }

void Onlooker::See(KavonMatch& match, const AccountID& account, const MessagePtr& message) {
  const auto sequence = std::dynamic_pointer_cast<SequenceMessage>(message);
  if (!sequence) return;
  if (const auto selection = std::dynamic_pointer_cast<SelectionMessage>(sequence->msg)) {
    question = selection;
    asked = account;
  } else if (const std::string shown = describe(match, *sequence->msg); !shown.empty()) {
    // A message that goes to two players gives two lines, one for each faction. For an account
    // without a player, the line stands alone.
    const KavonPlayerEntity* player = match.GetPlayerEntity(account);
    told.push_back(player ? EnumUtil::ToString(player->faction) + " sees " + shown : shown);
  }
}

void ExpectReadable(const LocalizableText& text) {
  if (text.id.empty()) return;
  EXPECT_TRUE(L::Has(text.id)) << "There is no text for " << text.id;
  const std::string shown = text.DisplayText();
  // A bracket left in the sentence counts as a placeholder that nothing has filled.
  EXPECT_EQ(shown.find('['), shown.npos) << text.id << " reads: " << shown;
  if (const auto* filled = dynamic_cast<const LocalizableTextVariables*>(&text)) {
    for (const auto& [placeholder, key] : filled->textVars.stringMap) {
      // Fails only if a key without a text really shows in the sentence; an unused variable does
      // no harm.
      EXPECT_FALSE(looksLikeKey(key) && !L::Has(key) && shown.find(key) != shown.npos)
          << text.id << " reads: " << shown;
    }
  }
}

std::string PlainText(const LocalizableText& text) {
  std::string plain = text.DisplayText();
  // Each pass replaces one tag. A tag with name="Fox" leaves Fox, and one without quotes leaves
  // nothing.
  for (std::size_t open; (open = plain.find('<')) != plain.npos;) {
    const std::string tag = plain.substr(open, plain.find('>', open) + 1 - open);
    // Without a quote, find gives npos, and npos + 1 is 0. So 0 means that there is no name.
    const std::size_t name = tag.find('"') + 1;
    plain.replace(open, tag.size(), name ? tag.substr(name, tag.rfind('"') - name) : "");
  }
  return plain;
}

}  // namespace game
