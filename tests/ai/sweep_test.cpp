#include <algorithm>
#include <cstdlib>
#include <functional>
#include <iterator>
#include <span>

#include "ai/challenges.h"
#include "ai/profile/ai_profile.h"
#include "ai/register.h"
#include "engine/actions/cost_action.h"
#include "engine/actions/entity_actions.h"
#include "engine/entities/ability.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/util/shuffle.h"
#include "foundation/util/text.h"
#include "game/battle/battle_phases.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/prompts.h"
#include "game/played_match_test.h"
#include "game/records/playmat_records.h"
#include "game/setup/faction_utils.h"
#include "game/setup/standard_decks.h"
#include "runtime/entropy.h"

// Plays whole matches of persons who answer at random. At every question, the match is left and resumed, or every step
// is undone and done again. Neither may make any difference, and whoever follows only the messages must have the same
// tree of entities as the rules at every question.
//
// The matches are short, and begin with a crowded board. VORN_SWEEP=20 plays twenty longer ones as well. Of each
// challenge only the first round is played.
namespace game {
namespace {

using enum Factions;
using Lines = std::vector<std::string>;

// ---- A game as a player sees it, in lines of text. One warrior is as good as another, and only a deck has an order.

std::string label(const Entity& entity) {
  if (dynamic_cast<const KavonBoardNode*>(&entity) || dynamic_cast<const KavonPlayerEntity*>(&entity)) {
    return Faction(entity) == SecondWendrik ? "Second" + entity.name : entity.name;
  }
  if (!entity.Parent()) return "";
  std::string text = label(*entity.Parent()) + "/" + entity.name;
  if (const auto name = entity.GetAttributeValue(CoreAttributes::Name); name && ArchID(entity)) text += " " + name->id;
  const bool isItem = ItemType(entity) != ItemTypes::Invalid;
  if (Faction(entity) != Invalid && !isItem) text += " of " + EnumUtil::ToString(Faction(entity));
  if (Suit(entity) != Suits::Invalid) text += " " + EnumUtil::ToString(Suit(entity));
  if (isItem) text += " " + EnumUtil::ToString(ItemType(entity));
  if (IsDamaged(entity)) text += " damaged";
  // The cards of a decree are refreshed in birdsong, and again after an undo; until then it makes no difference.
  const bool awaitsRefresh =
      entity.Parent()->name.ends_with("Decree") &&
      entity.Parent()->Parent()->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0) <= Checkpoints::Birdsong;
  return IsExhausted(entity) && !awaitsRefresh ? text + " exhausted" : text;
}

// The JSON text of a value, with labels in place of the identifiers of entities.
std::string withLabels(std::string text, const Match& match, bool withPlaces) {
  constexpr std::size_t length = 36;
  for (std::size_t at = 0; (at = text.find('"', at)) != text.npos; ++at) {
    if (text.find_first_not_of("0123456789abcdef-", at + 1) != at + length + 1) continue;
    if (const Entity* entity = FindEntity(match, JSON::Parse<EntityID>(text.substr(at, length + 2)))) {
      const std::string whole = label(*entity);
      text.replace(at + 1, length, withPlaces ? whole : whole.substr(whole.rfind('/') + 1));
    }
  }
  return text;
}

std::string valueOf(const IAttribute& attribute) {
  const Value members = JSON::Parse<Value>(JSON::ToJSON(std::shared_ptr<IAttribute>(attribute.Clone())));
  const Value* value = members.As<Value::Map>()->Find("value");
  return value ? JSON::ToJSON(*value) : "null";
}

void addAttributes(Lines& lines, Entity& entity) {
  // These belong to a question, or never change.
  static const std::vector<const IAttributeDefinition*> ignored = {
      &TCAttributes::SelectionCounter, &KavonAttributes::NonSelectionPromptText,
      &KavonAttributes::CurrentSelectionPlayer, &KavonAttributes::PlayerMatchInitData};
  // A value that was set back is as good as one that was never set.
  static const Lines nothing = {
      "0", "false", "[]", "{}", "null", R"({"NumberToMove":1})", "\"00000000-0000-0000-0000-000000000000\""};
  const auto attributes = entity.SerializeAttributes();
  for (const IAttribute& attribute : *attributes) {
    if (std::ranges::count(ignored, &attribute.Definition())) continue;
    std::string value = valueOf(attribute);
    if (std::ranges::count(nothing, value)) continue;
    // A set has no order.
    if (&attribute.Definition() == &KavonAttributes::RememberedDominanceCards) std::ranges::sort(value);
    // These attributes hold the cards that were once shown or added, and the sawmills that have worked. Which of two
    // equal ones has been spent or lost since doesn't matter, so their places are left out.
    const bool withPlaces = &attribute.Definition() != &KavonAttributes::OutrageHand &&
                            &attribute.Definition() != &KavonAttributes::RevealedHand &&
                            &attribute.Definition() != &KavonAttributes::DecreesAssignedThisTurn &&
                            &attribute.Definition() != &KavonAttributes::PlacedWoodThisTurnAtSawmills;
    lines.push_back(fmt::format("{} {} = {}", entity.name, attribute.Definition().Name(),
                                withLabels(value, entity.match, withPlaces)));
  }
}

// What lies on the table.
Lines tableOf(const KavonMatch& match) {
  Lines lines;
  for (const KavonPlayerEntity* player : match.players) {
    lines.push_back(fmt::format("{} has {} points", player->name, VictoryPoints(*player)));
  }
  for (const auto& [id, entity] : match.entities) {
    if (PieceType(*entity) != PieceTypes::Invalid || ArchID(*entity)) lines.push_back(label(*entity));
    if (entity->name == EntityNames::RelationshipMarker) {
      lines.push_back(fmt::format("{} in zone {} after {} aids", label(*entity),
                                  entity->GetAttributeValue(KavonAttributes::RelationshipStatus, 0),
                                  entity->GetAttributeValue(KavonAttributes::AidGivenThisTurn, 0)));
    }
  }
  for (int position = 0; const Entity* card : match.playmat->deck->Children()) {
    lines.push_back(fmt::format("{} at {}", label(*card), position++));
  }
  return lines;
}

// Returns what the rules have recorded besides the pieces, cards and points on the table.
Lines notesOf(const KavonMatch& match) {
  Lines lines;
  addAttributes(lines, *match.playmat);
  for (KavonPlayerEntity* player : match.players) addAttributes(lines, *player);
  for (const KavonBoardNode* node : match.playmat->board->nodes) {
    const Factions ruler = node->GetAttributeValue(KavonAttributes::RulingFaction, Invalid);
    lines.push_back(node->name + " is ruled by " + EnumUtil::ToString(ruler));
  }
  std::ranges::sort(lines);
  return lines;
}

// A view without its question.
Lines tableIn(Lines view) {
  std::erase_if(view, [](const std::string& line) { return line.starts_with("~"); });
  return view;
}

testing::AssertionResult areSame(const Lines& expected, const Lines& found) {
  if (expected == found) return testing::AssertionSuccess();
  Lines missing;
  Lines extra;
  std::ranges::set_difference(expected, found, std::back_inserter(missing));
  std::ranges::set_difference(found, expected, std::back_inserter(extra));
  std::string text;
  for (const std::string& line : missing) text += "\n  - " + line;
  for (const std::string& line : extra) text += "\n  + " + line;
  return testing::AssertionFailure() << text;
}

// ---- The matches

struct Game {
  int seed;
  int scoreToWin;
  std::vector<Factions> factions = {OstrelBryx, SkerraDynasties, FenlowAlliance};
  std::vector<WendrikCharacters> characters = {};  // of the first wanderers; the others choose
  int turns = 100;                                 // after which the match is called off
  bool hasTraits = true;                           // automated opponents have all of theirs, or none
  std::string challenge = {};                      // its preset sets everything but the seed and the turns
};

void PrintTo(const Game& game, std::ostream* out) { *out << "seed " << game.seed; }

// The longer matches use these tables in turn.
const std::vector<Factions> tables[] = {
    {OstrelBryx, SkerraDynasties, FenlowAlliance},
    {OstrelBryx, SkerraDynasties, FenlowAlliance, Wendrik},
    {OstrelBryx, FenlowAlliance, Wendrik, SecondWendrik},
    {SkerraDynasties, Wendrik},
    {OstrelBryx, SkerraDynasties, Wendrik, SecondWendrik},
    {OstrelBryx, SkerraDynasties, FenlowAlliance, VessaCult},
    {OstrelBryx, Wendrik, VessaCult},
    {FenlowAlliance, VessaCult},
    {OstrelBryx, FenlowAlliance, Wendrik, EbblingCompany},
    {OstrelBryx, SkerraDynasties, EbblingCompany},
    {SkerraDynasties, VessaCult, EbblingCompany},
    {MechanicalOstrel, FenlowAlliance, Wendrik, VessaCult},
    {OstrelBryx, ElectricSkerra, VessaCult, EbblingCompany},
    {OstrelBryx, AutomatedAlliance, Wendrik},
    {OstrelBryx, FenlowAlliance, Wendbot, VessaCult},
};

std::vector<Game> games(std::vector<Game> always) {
  const char* more = std::getenv("VORN_SWEEP");
  for (int game = 0; more && game < std::atoi(more); ++game) {
    always.push_back({1000 + game, 15 + game % 4 * 5, tables[game % std::size(tables)]});
  }
  return always;
}

class Sweep : public PlayedMatchTest, public testing::WithParamInterface<Game> {
 protected:
  // An answer in terms of labels, so that it fits the same question in any match. If all members are empty, it
  // declines.
  struct Reply {
    std::optional<int> number;
    std::optional<std::string> offering;
    Lines targets;
    EbblingPrices prices;
  };
  // A question, the game as it stands there, and the answer that was given.
  struct Stop {
    std::string prompt;
    Lines view;  // the question with what it offers, and the table
    Lines notes;
    std::vector<std::pair<Entity*, Entity*>> heldCards;  // in their order, each with its pile
    Reply reply;
  };

  Sweep() { ai::RegisterAI(); }
  ~Sweep() override {
    match.reset();
    IAIProfile::make = nullptr;
  }

  void StartGame() {
    entropy::Fix(GetParam().seed);
    at = 0;
    checkedTurn = 0;
    isCrowded = !GetParam().challenge.empty();
    mirror.emplace();
    Start(isCrowded ? challenge() : randomTable());
  }

  // A step in progress may go on asking after a win, so this isn't IsOver(). Random players who have given up their
  // points for a dominance may need hundreds of turns to win, or never do: such a match is called off.
  bool IsDecided() const { return match->WinnerExists() || match->playmat->OnTurn() >= GetParam().turns; }

  std::string Asking() const { return IsOver() ? "the end" : EnumUtil::ToString(Asked()) + " " + Prompt(); }

  Lines View() const {
    Lines view = tableOf(*match);
    view.push_back("~ " + Asking());
    if (!IsOver() && dynamic_cast<const SelectionWithTargetsRequired*>(&Question())) {
      for (const Entity* offering : Offering()) {
        view.push_back("~ offers " + label(*offering));
        for (const Entity* target : TargetsOf(*offering))
          view.push_back("~ " + offering->name + " at " + label(*target));
      }
    }
    std::ranges::sort(view);
    return view;
  }

  Stop Here() { return {Asking(), View(), notesOf(*match), HeldCards()}; }

  testing::AssertionResult StandsAt(const Stop& expected) {
    const Stop here = Here();
    return expected.view == here.view ? areSame(expected.notes, here.notes) : areSame(expected.view, here.view);
  }

  std::vector<std::pair<Entity*, Entity*>> HeldCards() {
    std::vector<Entity*> piles;
    for (KavonPlayerEntity* player : match->players) {
      piles.push_back(player->hand);
      if (Entity* supporters = player->GetChild(EntityNames::Supporters)) piles.push_back(supporters);
    }
    std::vector<std::pair<Entity*, Entity*>> cards;
    for (Entity* pile : piles) {
      for (Entity* card : pile->Children()) cards.emplace_back(card, pile);
    }
    return cards;
  }

  // Mostly acts, but now and then passes or cancels.
  Reply Decide(VarneRandom& random) {
    if (const auto* number = dynamic_cast<const IntChoiceRequired*>(&Question())) {
      return {.number = random.Next(number->min, number->amount + 1)};
    }
    if (const auto* prices = dynamic_cast<const EbblingPricesRequired*>(&Question())) {
      Reply reply{.prices = prices->currentPrices};
      for (auto& [service, price] : reply.prices) price = random.Next(1, 4);
      return reply;
    }
    if (IsAt(Prompts::BuyServices) && random.Next(3) == 0) return {};
    if (!dynamic_cast<const SelectionWithTargetsRequired*>(&Question())) {
      return {.number = random.Element(EnabledButtons())};
    }
    if (Offered().empty() || (MayDecline() && random.Next(8) == 0)) return {};
    const Entity& offering = *random.Element(Offering());
    std::vector<Entity*> targets = TargetsOf(offering);
    Shuffle(targets, 0, random.Next());
    targets.resize(TargetsNeeded(offering));
    Reply reply{.offering = label(offering)};
    for (const Entity* target : targets) reply.targets.push_back(label(*target));
    return reply;
  }

  // Answers the question of that number.
  void Give(const Reply& reply, int question) {
    at = question + 1;
    beforeAnswer();
    messages.clear();
    if (reply.number) {
      ChooseNumber(*reply.number);
    } else if (!reply.prices.empty()) {
      Answer(Value(Make<ChosenEbblingPrices>(match->gameID, reply.prices, Question().counter)));
    } else if (reply.offering) {
      std::vector<Entity*> offered = Offering();
      const Entity& offering = *take(offered, *reply.offering);
      std::vector<Entity*> valid = TargetsOf(offering);
      std::vector<Entity*> targets;
      for (const std::string& target : reply.targets) targets.push_back(take(valid, target));
      Choose(offering, targets);
    } else {
      Decline();
    }
    const auto setUp = match->playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation);
    if (!isCrowded && setUp == SetupCheckpoints::Complete) crowd();
    Told();
    CheckMirror();
    const bool isFighting = CurrentBattlePhase(*match) != ServerPhases::None;
    if (!IsOver() && !isFighting && match->playmat->OnTurn() > checkedTurn) CheckRulers();
  }

  // Called once a turn, as a step in progress may have moved pieces without updating the rulers yet.
  void CheckRulers() {
    checkedTurn = match->playmat->OnTurn();
    for (KavonBoardNode* node : match->playmat->board->nodes) {
      const Factions told = node->GetAttributeValue(KavonAttributes::RulingFaction, Invalid);
      node->InvalidateCachedFactionCounts();
      if (told == node->GetRulingFaction()) continue;
      throw std::logic_error(fmt::format("{} is ruled by {}, and not by {}, at {}, {}", node->name,
                                         EnumUtil::ToString(node->GetRulingFaction()), EnumUtil::ToString(told), at,
                                         Asking()));
    }
  }

  // Stops the test at the first difference, because all later ones would only follow from it.
  void CheckMirror() {
    if (const auto shows = mirror->Shows(*match->playmat); !shows) {
      throw std::logic_error(
          fmt::format("The messages tell another tree at {}, {}:\n{}", at, Asking(), shows.message()));
    }
  }

  std::string Where(const std::vector<Stop>& stops, int question) const {
    Lines story;
    for (int index = std::max(0, question - 5); index <= question && index < std::ssize(stops); ++index) {
      const Reply& reply = stops[index].reply;
      story.push_back(fmt::format("{} {}: {} {} {}", index, stops[index].prompt, TextOf(reply.number),
                                  reply.offering.value_or(""), JoinString(reply.targets, ", ")));
    }
    return "\nafter\n" + JoinString(story, "\n");
  }

  int at = 0;  // the number of the question that is open, or comes next
  virtual void beforeAnswer() {}
  // Whether computers play in the challenges. Else persons take their seats.
  virtual bool computersPlay() const { return true; }
  virtual void beforeSeating(KavonMatchInitData&) const {}

 private:
  std::shared_ptr<KavonMatchInitData> challenge() const {
    const auto presets = ai::AllChallenges();
    const auto settings = ai::GameOf(
        **std::ranges::find(presets, GetParam().challenge, &KavonMatchInitData::scenarioName), GetParam().seed);
    for (const auto& seat : settings->kavonPlayers) {
      if (!computersPlay() && !FactionUtils::IsTickwellFaction(seat->faction)) seat->isHuman = true;
    }
    return settings;
  }

  std::shared_ptr<KavonMatchInitData> randomTable() const {
    auto [seed, scoreToWin, factions, characters, turns, hasTraits, none] = GetParam();
    Shuffle(factions, 0, seed);
    const auto settings = Settings(factions);
    settings->randomSeed = seed;
    settings->scoreToWin = scoreToWin;
    settings->chosenMap = seed % 3 ? MapLayout::Fall : MapLayout::Winter;
    settings->options["matchType"] = seed % 2 ? "Solo" : "PassAndPlay";
    for (const auto& seat : settings->kavonPlayers) seat->advancedMode = seed % 4 < 2;
    for (std::size_t seat = 0; seat < factions.size(); ++seat) {
      const std::size_t wanderer = factions[seat] == SecondWendrik;
      if (!FactionUtils::IsWanderer(factions[seat]) || wanderer >= characters.size()) continue;
      settings->kavonPlayers[seat]->startingCharacter = characters[wanderer];
    }
    for (const auto& seat : settings->kavonPlayers) {
      if (!FactionUtils::IsTickwellFaction(seat->faction)) continue;
      seat->isHuman = false;
      seat->tickwellConfig = Make<TickwellConfig>();
      seat->tickwellConfig->traits.assign(hasTraits ? 4 : 0, archetypes::VornboticRandomTrait);
      seat->tickwellConfig->character = StandardDecks::WendbotsDeck[seed % 3];
    }
    beforeSeating(*settings);
    return settings;
  }

  static Entity* take(std::vector<Entity*>& entities, const std::string& wanted) {
    const auto found = std::ranges::find(entities, wanted, [](const Entity* entity) { return label(*entity); });
    if (found == entities.end()) throw std::logic_error(wanted + " isn't offered any more");
    Entity* entity = *found;
    entities.erase(found);
    return entity;
  }

  // Sets up what random players would need many turns to reach: cards in play, enemies at close quarters, a base, and a
  // deck that is about to run out.
  void crowd() {
    using namespace archetypes;
    isCrowded = true;
    VarneRandom random(GetParam().seed);
    std::vector<ArchetypeID> cards = {SharedDrawRabbit, DuskMoveRabbit, DawnBattleRabbit, HitWardBird,   PricedHitBird,
                                      HandPeekMouse,    CounterHitBird, WarriorTitheFox,  RuleTallyBird, CardSnatchFox};
    Shuffle(cards, 0, random.Next());
    for (std::size_t card = 0; card < cards.size(); ++card) {
      KavonPlayerEntity& owner = *match->players[card % match->players.size()];
      if (!owner.IsAI()) PutCard(cards[card], *owner.persistentArea);
    }
    for (KavonPlayerEntity* player : match->players) {
      if (player->faction == Wendbot) continue;
      if (!player->IsAI()) PutCard(AmbushBird, *player->hand);
      if (auto* wanderer = dynamic_cast<WendrikPlayer*>(player)) {
        equip(*wanderer, random);
        continue;
      }
      Create<KavonItem>(*match, ItemTypes::Sword).MoveTo(player->itemArea);
      for (int group = 0; group < 2; ++group) PutWarriors(player->faction, 2, Node(random.Next(3, 8)));
    }
    if (match->GetPlayerForFaction(FenlowAlliance)) {
      KavonBoardNode& home = Node(random.Next(3, 8));
      PutToken(FenlowAlliance, TokenTypes::Sympathy, home);
      PutBuilding(FenlowAlliance, BuildingTypes::Base, home);
      PutWarriors(FenlowAlliance, 2, *Player(FenlowAlliance).GetChild(EntityNames::OfficerPile));
    }
    if (const KavonPlayerEntity* cult = match->GetPlayerForFaction(VessaCult)) {
      PutWarriors(VessaCult, 7, *cult->GetChild(EntityNames::Acolytes));
      for (int index : {3, 5, 6, 7, 9}) PutBuilding(VessaCult, BuildingTypes::Garden, Node(index));
    }
    if (auto* trader = match->GetPlayerOfType<EbblingCompanyPlayer>()) enrich(*trader, random);
    const std::vector<Entity*>& deck = match->playmat->deck->Children();
    while (deck.size() > 12) deck.back()->MoveTo(match->playmat->GetDiscardFor(*deck.back()));
    JumpTo(match->CurrentPlayer()->faction);
  }

  // A wanderer stands in the thick of it, with an ally and more items than its satchel holds.
  void equip(WendrikPlayer& wanderer, VarneRandom& random) {
    using enum ItemTypes;
    wanderer.Wendrik()->MoveTo(Node(random.Next(3, 8)));
    random.Element(wanderer.tokensArea->Children())
        ->SetAttribute(KavonAttributes::RelationshipStatus, WendrikPlayer::AlliedZone);
    for (ItemTypes type : {Boot, Sword, Crossbow, Hammer, Torch, TeaPot, GoldStack}) {
      Create<KavonItem>(*match, type).MoveTo(wanderer.GetItemHome(type));
    }
    wanderer.satchel->Children().front()->SetAttribute(KavonAttributes::StatusList, {Statuses::Damaged});
  }

  // The trader has posts to craft with and to lose, cards to craft, and funds of all who have warriors.
  void enrich(EbblingCompanyPlayer& trader, VarneRandom& random) {
    for (int index : {3, 4, 5}) {
      const auto suitOf = [](const Entity* post) { return Suit(*post); };
      (*std::ranges::find(trader.tokensArea->Children(), Suit(Node(index)), suitOf))->MoveTo(Node(index));
    }
    PutCard(archetypes::ForgeHammerFox, *trader.hand);
    for (KavonPlayerEntity* player : match->players) {
      const int funds = std::min<int>(random.Next(2, 4), player->warriorArea->Children().size());
      PutWarriors(player->faction, funds, *trader.funds);
    }
  }

  bool isCrowded = false;
  int checkedTurn = 0;
};

// ---- Leaving and coming back

class ResumeSweep : public Sweep {
 protected:
  // The last state that was saved, the question that came after it, and the dice as they stood there.
  Stored<SerializedGameState> savedState;
  int savedAt = 0;
  VarneRandom savedDice{0};

  Lines Story() const {
    Lines lines = Log();
    std::ranges::sort(lines);
    return lines;
  }

  // After one card has been mobilized, the player is asked for more. That question is a mere shortcut, and a resumed
  // match offers all of daylight in its place.
  void MobilizeAgain(Reply reply) {
    if (!reply.offering) {
      savedAt = ++at;
      return;
    }
    reply.offering = label(*OfferedAbility(abilities::MobilizeAbility));
    Give(reply, at);
  }

 private:
  // Shuffles use the same random source as new identifiers, of which a resumed match needs more. So each message seeds
  // the source by the number of the question, and by the number of entities made since, which keeps their identifiers
  // apart.
  void afterMessage(const MessagePtr& message) override {
    const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
    if (sequence && dynamic_cast<const EntityDestroyed*>(sequence->msg.get())) ++destroyed;
    const std::uint64_t made = match->entities.size() + destroyed - madeBefore[at];
    entropy::Fix((std::uint64_t(GetParam().seed) << 40) + (std::uint64_t(at) << 20) + made);
  }

  void beforeAnswer() override { madeBefore[at] = match->entities.size() + destroyed; }
  // Computers might decide otherwise when a resumed match asks them again.
  bool computersPlay() const override { return false; }

  void afterSave(const SaveData& record) override {
    if (savedState == record.currentState) return;
    savedState = record.currentState;
    savedAt = at;
    savedDice = match->random;
    savedDestroyed = destroyed;
  }

  void beforeStart() override {
    destroyed = match->saveData ? savedDestroyed : 0;
    if (!match->saveData) return;
    savedState = match->saveData->currentState;
    match->random = savedDice;
  }

  OrderedMap<int, std::size_t> madeBefore;  // by the question that an answer leads to
  std::size_t destroyed = 0;
  std::size_t savedDestroyed = 0;
};

TEST_P(ResumeSweep, AMatchThatIsLeftAtEveryQuestionEndsAsIfItNeverWas) {
  VarneRandom random(GetParam().seed);
  std::vector<Stop> straight;
  OrderedMap<int, Lines> logs;  // at the first question of each turn
  for (StartGame(); !IsDecided(); Give(straight.back().reply, at)) {
    straight.push_back(Here());
    if (match->playmat->OnTurn() > std::ssize(logs)) logs[at] = Story();
    straight.back().reply = Decide(random);
  }
  const Stop end = Here();
  const Lines story = Story();

  // Coming back takes long: the challenges are left now and then, each at other questions.
  const int stride = GetParam().challenge.empty() ? 1 : 6;
  StartGame();
  for (int left = (std::ssize(straight) - 1) % stride; left < std::ssize(straight); left += stride) {
    // Only a player who plays alone is shown again what came before. Reading that takes long, so most saves are loaded
    // without it.
    const KavonPlayerEntity* alone = match->IsSolo() && left % 4 == 0 ? match->GetHumanPlayer() : nullptr;
    erase_if(savedFile->playerStates, [&](const auto& view) { return !alone || view.first != alone->accountID; });
    const Stop& leftAt = straight[at];
    at = savedAt;
    Reload();
    CheckMirror();
    // Nobody gets back what they have paid, or chooses again after a look at what was hidden. Only a card that was set
    // aside for the question comes back, as if the player had canceled, and a recruitment that ran out of warriors is
    // made again.
    if (std::ranges::none_of(Lines{"OverworkAbility", "SingleTrainAbility", "notEnoughWarriors"},
                             [&](const std::string& ending) { return leftAt.prompt.ends_with(ending); })) {
      ASSERT_TRUE(areSame(tableIn(leftAt.view), tableIn(View())))
          << "left at " << leftAt.prompt << Where(straight, left);
    }
    // The match goes on from its last save, which may be some questions back.
    while (at <= left) {
      if (straight[at].prompt.ends_with("MobilizeAbility") && !IsAt("MobilizeAbility")) {
        MobilizeAgain(straight[at].reply);
        continue;
      }
      // A battle that was left before its sides were settled is dropped, and so is a training that lacks a card. The
      // player chooses it again.
      for (const char* prompt : {"ChooseAlliedAttacker", "SingleTrainAbility"}) {
        if (straight[at].prompt.ends_with(prompt) && !IsAt(prompt)) Give(straight[at - 1].reply, at - 1);
      }
      ASSERT_TRUE(areSame(straight[at].view, View())) << "at " << at << Where(straight, left);
      // Within a turn, a resumed match may record things a step sooner or later.
      if (logs.contains(at)) {
        ASSERT_TRUE(StandsAt(straight[at])) << "at " << at << Where(straight, left);
        ASSERT_TRUE(areSame(logs[at], Story())) << "at " << at << Where(straight, left);
      }
      Give(straight[at].reply, at);
    }
  }
  EXPECT_TRUE(StandsAt(end));
  EXPECT_TRUE(areSame(story, Story()));
}

// ---- By mail

// The player who is asked goes on at their own device, from the last save that the player before has sent.
class MailSweep : public Sweep {
 protected:
  // The question, by its number, and the table.
  Lines Call() const {
    Lines call = View();
    call.push_back(fmt::format("~ number {}", Question().counter));
    return call;
  }

  void Open(SaveData record) {
    savedFile = std::move(record);
    savedFile->playerStates.clear();
    Reload();
  }

  // `leaver` may be the player who is asked. Then the computer answers, and somebody else is asked.
  void GiveUp(Factions leaver) {
    const Lines call = Call();
    const bool isAsked = Asked() == leaver;
    match->HandleResignGameAsync(Player(leaver).accountID, KavonMatch::ResignationType::Resign);
    Open(*match->saveData);
    ASSERT_TRUE(Player(leaver).IsAI());
    ASSERT_THAT(LogKeys(), Contains("Log.AISwap.Resign"));
    ASSERT_TRUE(isAsked || areSame(call, Call()));
  }

 private:
  void beforeStart() override { match->matchInitData->options["matchType"] = "Casual"; }
  // Some matches have a computer player. A person who is asked in its turn must find the same question after a resume,
  // although the computer would decide again.
  void beforeSeating(KavonMatchInitData& settings) const override {
    if (settings.kavonPlayers.size() > 2 && GetParam().seed % 2) settings.kavonPlayers.front()->isHuman = false;
  }
};

TEST_P(MailSweep, WhoeverIsAskedNextFindsThatVeryQuestion) {
  VarneRandom random(GetParam().seed);
  std::vector<Stop> stops;
  for (StartGame(); !IsDecided();) {
    const Factions before = Asked();
    stops.push_back(Here());
    stops.back().reply = Decide(random);
    Give(stops.back().reply, at);
    if (IsDecided() || Asked() == before) continue;

    const Lines call = Call();
    const SaveData handedIn = *match->saveData;
    std::vector<KavonPlayerEntity*> persons = match->players;
    std::erase_if(persons, std::mem_fn(&KavonPlayerEntity::IsAI));
    if (random.Next(4) == 0 && persons.size() > 1) {
      const Factions leaver = random.Element(persons)->faction;
      ASSERT_NO_FATAL_FAILURE(GiveUp(leaver)) << EnumUtil::ToString(leaver) << " gives up" << Where(stops, at);
    }
    Open(handedIn);
    ASSERT_TRUE(areSame(call, Call())) << Where(stops, at);
  }
}

// ---- Beside computers

// The first faction is a person's. In the turns of the others, the match is only saved when that person is asked.
class SoloSweep : public Sweep {
  void beforeSeating(KavonMatchInitData& settings) const override {
    settings.options["matchType"] = "Solo";
    for (const auto& seat : settings.kavonPlayers) seat->isHuman = seat->faction == GetParam().factions.front();
  }
};

TEST_P(SoloSweep, WhoIsAskedInTheTurnOfAComputerComesBackToThatVeryQuestion) {
  VarneRandom random(GetParam().seed);
  bool isOutsideOfBattle = false;
  for (StartGame(); !IsDecided(); Give(Decide(random), at)) {
    if (Asked() == match->CurrentPlayer()->faction) continue;
    isOutsideOfBattle |= IsAt("ChooseFundsToLose") || IsAt("FieldHospitalSelection");
    const Lines view = View();
    savedFile->playerStates.clear();
    Reload();
    ASSERT_TRUE(areSame(view, View())) << "at " << at << ", " << Asking();
  }
  EXPECT_TRUE(isOutsideOfBattle) << "This seed tests nothing any more.";
}

// ---- Taking back

class UndoSweep : public Sweep {
 protected:
  // Returns the latest of the stops that are most like `wanted`. Notes only break ties, because what a step leaves
  // there may be overwritten before anybody reads it.
  static int MostAlike(std::span<const Stop> stops, const Stop& wanted) {
    const auto likeness = [&](const Stop& stop) {
      // After a march there and back, only the notes differ. As undoing it leaves a note too, the fewest differences
      // count.
      Lines differing;
      if (stop.view == wanted.view) {
        std::ranges::set_symmetric_difference(stop.notes, wanted.notes, std::back_inserter(differing));
      }
      return std::tuple(stop.view == wanted.view, stop.prompt == wanted.prompt, -std::ssize(differing));
    };
    return static_cast<int>(stops.rend() - std::ranges::max_element(stops.rbegin(), stops.rend(), {}, likeness)) - 1;
  }

  // At each question, undoes up to `mostInARow` steps in a row, and does them again.
  void TakeBack(int mostInARow) {
    VarneRandom random(GetParam().seed);
    std::vector<Stop> stops;
    for (StartGame(); !IsDecided();) {
      const int question = at;
      stops.push_back(Here());
      int then = question;
      for (int steps = 0; steps < mostInARow && CanUndo(); ++steps) {
        ++undone;
        const std::string from = Asking();
        Undo();
        CheckMirror();
        // The undo leads to a question that was answered before, with everything as it was then.
        const Stop back = Here();
        ASSERT_GT(then, 0);
        then = MostAlike(std::span(stops).first(then), back);
        ASSERT_TRUE(areSame(stops[then].view, back.view))
            << "from " << from << " to " << back.prompt << ", not as at " << then << Where(stops, question);
      }
      if (then < question) {
        // Cards come back behind the others, but the rules may choose the first of equal ones. So this restores their
        // order.
        for (const auto& [card, pile] : stops[then].heldCards) {
          if (card->Parent() == pile) match->Run("sorting", Make<Move>(*card, *pile, *match));
        }

        for (int again = then; again < question; ++again) Give(stops[again].reply, again);
        ASSERT_TRUE(StandsAt(stops.back())) << Where(stops, question);
      }
      stops.back().reply = Decide(random);
      Give(stops.back().reply, question);
    }
  }

  int undone = 0;
};

TEST_P(UndoSweep, AStepThatIsTakenBackLeavesNoTraceAndCanBeDoneAgain) {
  TakeBack(1);
  EXPECT_GT(undone, 10);
}

TEST_P(UndoSweep, StepsThatAreTakenBackInARowEachLeadToATableThatThereWas) {
  TakeBack(15);
  EXPECT_GT(undone, 10);
}

class ChallengeUndoSweep : public UndoSweep {};
TEST_P(ChallengeUndoSweep, AStepThatIsTakenBackLeavesNoTraceAndCanBeDoneAgain) {
  TakeBack(1);
  EXPECT_GT(undone, 0);
}

// After each undo the match goes on from its file, with other answers than before.
TEST_P(UndoSweep, AStepThatIsTakenBackStaysSoInTheFile) {
  VarneRandom random(GetParam().seed);
  for (StartGame(); !IsDecided() && undone < 25; Give(Decide(random), at)) {
    if (!CanUndo() || random.Next(2) > 0) continue;
    ++undone;
    const std::string from = Asking();
    Undo();
    const Lines back = View();
    savedFile->playerStates.clear();
    Reload();
    ASSERT_TRUE(areSame(back, View())) << "taken back at " << at << ", " << from;
  }
  EXPECT_GT(undone, 0);
}

// ---- Looking

using LookingSweep = Sweep;

TEST_P(LookingSweep, AskingWhatAbilitiesCostAndOfferChangesNothing) {
  VarneRandom random(GetParam().seed);
  for (StartGame(); !IsDecided(); Give(Decide(random), at)) {
    const auto stand = [&] { return std::tuple(State(), VarneRandom(match->random).Next(), match->entities.size()); };
    const auto before = stand();
    for (Entity* entity : match->CurrentPlayer()->Descendents()) {
      auto* ability = dynamic_cast<AbilityDefinition*>(entity);
      Context context(*match->CurrentPlayer());
      if (ability && ability->Cost(context)->CanBePaid(context)) ability->Targets(context);
    }
    ASSERT_TRUE(stand() == before) << "at " << at;
  }
}

std::string nameOf(const testing::TestParamInfo<Game>& game) { return "Seed" + std::to_string(game.param.seed); }

INSTANTIATE_TEST_SUITE_P(Random, ResumeSweep, testing::ValuesIn(games({{1, 7}, {2, 9}})), nameOf);
INSTANTIATE_TEST_SUITE_P(Random, MailSweep, testing::ValuesIn(games({{6, 7}, {7, 9}})), nameOf);
INSTANTIATE_TEST_SUITE_P(Random, UndoSweep, testing::ValuesIn(games({{3, 7}, {4, 10}})), nameOf);
INSTANTIATE_TEST_SUITE_P(Random, LookingSweep, testing::Values(Game{5, 7}), nameOf);

using enum WendrikCharacters;
const Game gamesOfWanderers[] = {
    {11, 6, {OstrelBryx, FenlowAlliance, Wendrik, SecondWendrik}, {Agitator, Warden}},
    {12, 6, {SkerraDynasties, Wendrik, SecondWendrik}, {Firebrand, Mender}},
    {16, 7, {OstrelBryx, Wendrik, SecondWendrik}, {Pilferer, Salvager}},
};
// Resuming takes long, so these matches end after the first round.
std::vector<Game> firstRoundsOf(std::span<const Game> whole) {
  std::vector<Game> rounds(whole.begin(), whole.end());
  for (Game& game : rounds) game.turns = static_cast<int>(game.factions.size());
  return rounds;
}
INSTANTIATE_TEST_SUITE_P(Wanderers, ResumeSweep, testing::ValuesIn(firstRoundsOf(gamesOfWanderers)), nameOf);
INSTANTIATE_TEST_SUITE_P(Wanderers, UndoSweep, testing::ValuesIn(gamesOfWanderers), nameOf);
INSTANTIATE_TEST_SUITE_P(Wanderers, LookingSweep, testing::Values(gamesOfWanderers[0]), nameOf);

const Game gamesOfTheCult[] = {{21, 7, {OstrelBryx, SkerraDynasties, FenlowAlliance, VessaCult}},
                               {22, 9, {OstrelBryx, Wendrik, VessaCult}}};
INSTANTIATE_TEST_SUITE_P(Cult, ResumeSweep, testing::ValuesIn(gamesOfTheCult), nameOf);
INSTANTIATE_TEST_SUITE_P(Cult, MailSweep, testing::ValuesIn(gamesOfTheCult), nameOf);
INSTANTIATE_TEST_SUITE_P(Cult, UndoSweep, testing::ValuesIn(gamesOfTheCult), nameOf);
INSTANTIATE_TEST_SUITE_P(Cult, LookingSweep, testing::Values(gamesOfTheCult[0]), nameOf);

const Game gamesOfTraders[] = {
    {31, 8, {OstrelBryx, FenlowAlliance, Wendrik, EbblingCompany}},
    {32, 10, {OstrelBryx, SkerraDynasties, VessaCult, EbblingCompany}},
};
INSTANTIATE_TEST_SUITE_P(Traders, ResumeSweep, testing::ValuesIn(gamesOfTraders), nameOf);
INSTANTIATE_TEST_SUITE_P(Traders, MailSweep, testing::ValuesIn(gamesOfTraders), nameOf);
INSTANTIATE_TEST_SUITE_P(Traders, UndoSweep, testing::ValuesIn(gamesOfTraders), nameOf);
INSTANTIATE_TEST_SUITE_P(Traders, LookingSweep, testing::Values(gamesOfTraders[0]), nameOf);

// The person loses trade posts in the first match, and warriors at the keep in the second.
const Game gamesAgainstComputers[] = {
    {76, 15, {EbblingCompany, OstrelBryx, SkerraDynasties, FenlowAlliance}, {}, 20},
    {198, 25, {OstrelBryx, Wendrik, VessaCult, FenlowAlliance}, {}, 20},
};
INSTANTIATE_TEST_SUITE_P(Computers, SoloSweep, testing::ValuesIn(gamesAgainstComputers), nameOf);

// Persons are asked in the midst of their scripts: for cards in battle, losses and damaged items.
const Game gamesOfAutomatedOpponents[] = {
    {41, 30, {MechanicalOstrel, Wendrik, VessaCult}, {}, 4},
    {42, 30, {OstrelBryx, ElectricSkerra, VessaCult}, {}, 4},
    {43, 30, {AutomatedAlliance, Wendrik}, {}, 8},
    {44, 30, {OstrelBryx, Wendbot}, {}, 6},
    {45, 30, {MechanicalOstrel, ElectricSkerra, Wendbot, VessaCult}, {}, 8, /*hasTraits=*/false},
};
INSTANTIATE_TEST_SUITE_P(Automated, ResumeSweep, testing::ValuesIn(gamesOfAutomatedOpponents), nameOf);
INSTANTIATE_TEST_SUITE_P(Automated, MailSweep,
                         testing::Values(Game{48, 30, {ElectricSkerra, VessaCult, EbblingCompany}, {}, 6}), nameOf);

std::vector<Game> firstRoundsOfChallenges() {
  std::vector<Game> rounds;
  for (const auto& preset : ai::AllChallenges()) {
    rounds.push_back({.seed = static_cast<int>(rounds.size()),
                      .scoreToWin = 0,
                      .turns = static_cast<int>(preset->kavonPlayers.size()),
                      .challenge = preset->scenarioName});
  }
  return rounds;
}
std::string challengeOf(const testing::TestParamInfo<Game>& game) { return game.param.challenge; }
INSTANTIATE_TEST_SUITE_P(Challenges, ResumeSweep, testing::ValuesIn(firstRoundsOfChallenges()), challengeOf);
INSTANTIATE_TEST_SUITE_P(, ChallengeUndoSweep, testing::ValuesIn(firstRoundsOfChallenges()), challengeOf);
// Warriors craft in this challenge, so an undo must return the right ones. That only matters once there are several.
const Game partisans{.seed = 70, .scoreToWin = 0, .turns = 9, .challenge = "WinterCampaign10"};
INSTANTIATE_TEST_SUITE_P(Partisans, ChallengeUndoSweep, testing::Values(partisans), nameOf);

}  // namespace
}  // namespace game
