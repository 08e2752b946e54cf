/*
 * Translates computer seats to and from the text that the lobby stores. Packing goes from the list
 * of seats to one named option each, and from there to the value of a single seat; unpacking takes
 * the same path backwards, with the key choosing the seat. IDs travel as their positions in the
 * three arrays below. The order of these arrays is therefore part of the format, and a new ID can
 * only go at the end.
 */
#include "game/setup/player_match_init_data_packer.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>

#include "foundation/util/text.h"
#include "game/content/archetype_ids.h"
#include "game/setup/game_options.h"
#include "game/setup/packer_utils.h"
#include "runtime/log.h"

namespace game::PlayerMatchInitDataPacker {
namespace {

using namespace archetypes;

// The IDs that a field of a seat can have. When a seat is packed into a text, each ID is replaced by its index in this
// list, which is called its code.
using Codes = std::span<const ArchetypeID>;

// clang-format off
constexpr ArchetypeID tickwellDifficulties[] = {
    RandomVornbotEasy,     RandomVornbotNormal,     RandomVornbotChallenging,     RandomVornbotNightmare,
    MechanicalOstrelEasy,  MechanicalOstrelNormal,  MechanicalOstrelChallenging,  MechanicalOstrelNightmare,
    ElectricSkerraEasy,    ElectricSkerraNormal,    ElectricSkerraChallenging,    ElectricSkerraNightmare,
    AutomatedAllianceEasy, AutomatedAllianceNormal, AutomatedAllianceChallenging, AutomatedAllianceNightmare,
    WendbotEasy,           WendbotNormal,           WendbotChallenging,           WendbotNightmare,
};
// ElectricSkerraPursuit, for example, has the code 5. An entry inserted before it would make other
// programs take a 5 for a different trait.
constexpr ArchetypeID tickwellTraits[] = {
    VornboticRandomTrait,
    MechanicalOstrelQuickMarch, MechanicalOstrelDoubleMuster, MechanicalOstrelInfirmary, MechanicalOstrelSturdy,
    ElectricSkerraPursuit, ElectricSkerraDropIn, ElectricSkerraPointToll, ElectricSkerraTurmoilGain,
    AutomatedAllianceNoBounty, AutomatedAllianceLookouts, AutomatedAllianceHighGround, AutomatedAllianceEveningSpread,
    WendbotSeeker, WendbotDoubleAid, WendbotSharpshot, WendbotRampage,
};
// clang-format on
constexpr ArchetypeID wendbotCharacters[] = {WendbotPilfererArchetype, WendbotSalvagerArchetype,
                                             WendbotMenderArchetype};

// Returns the number that stands for an ID in the options, or nullopt if it has none.
std::optional<int> codeOf(const ArchetypeID& id, Codes codes) {
  // An empty ID is in none of the lists, so it has no code either.
  const auto found = std::ranges::find(codes, id);
  if (found == codes.end()) return std::nullopt;
  return static_cast<int>(found - codes.begin());
}

// Reverses codeOf(): returns the ID for which the number in `text` stands, or an empty ID if there is none.
ArchetypeID tryArchIDFromInt(Codes codes, std::string_view text) {
  // The bound matters because the text may come from a program with a longer list. With three
  // characters, "2" is the last valid code, and "3" gives an empty ID.
  const std::optional<std::size_t> code = TryParseNumber<std::size_t>(text);
  return code && *code < codes.size() ? codes[*code] : ArchetypeID();
}

// Unlike the option "BannedFactions", this accepts no names, only numbers.
std::optional<Factions> readFaction(std::string_view text) {
  const std::optional<int> number = TryParseNumber<int>(text);
  return number ? EnumUtil::TryFromInt<Factions>(*number) : std::nullopt;
}

}  // namespace

PackerUtils::Options PackPlayerMatchInitData(const Seats& seats) {
  PackerUtils::Options packed;
  // The number in an option's name is the seat's position in this list, whoever sits there. The
  // caller has to pass computer seats only, because `isHuman` isn't looked at and isn't packed.
  PackerUtils::PackArraylike(KavonGameOptions::AIPlayerMetadata, seats, packed,
                             [](const std::string& name, const auto& seat, PackerUtils::Options& options) {
                               options[name] = PackPlayerMatchInitDatum(*seat);
                             });
  return packed;
}

bool UnpackPlayerMatchInitData(Seats& seats, std::string_view key, std::string_view value) {
  const std::vector<std::string_view> segments = Split(key, '.');
  // A key that is only the prefix passes this test, but UnpackList() then refuses it for want of
  // an index.
  if (segments.front() != KavonGameOptions::AIPlayerMetadata) return false;
  // Options may arrive in any order. If AIPlayerMetadata.2 comes first, three seats are created
  // and only the last is filled; the other two keep their defaults until their own options are
  // read.
  const auto makeSeat = [] {
    auto seat = std::make_shared<KavonPlayerMatchInitData>();
    seat->isHuman = false;
    return seat;
  };
  // Dropping the prefix leaves the index in front, where UnpackList() expects it. An index of 32
  // or more is refused before any seat is added.
  return PackerUtils::UnpackList(PackerUtils::Segments(segments).subspan(1), value, seats, makeSeat,
                                 [](PackerUtils::Segments, std::string_view text, const auto& seat) {
                                   return UnpackPlayerMatchInitDatum(text, *seat);
                                 });
}

std::string PackPlayerMatchInitDatum(const KavonPlayerMatchInitData& seat) {
  // A seat without a config is packed like one with an empty config: difficulty 0, no traits,
  // character 0. On reading, these zeros stand for the first entries of their lists.
  const TickwellConfig config = seat.tickwellConfig ? *seat.tickwellConfig : TickwellConfig();
  std::vector<int> traits;
  for (const ArchetypeID& trait : config.traits) {
    // A trait without a code is left out, as a 0 in its place would be read as the random trait.
    if (const auto code = codeOf(trait, tickwellTraits)) traits.push_back(*code);
  }
  // The mask comes from the method and not from the field, so a seat without a list of its own
  // names every released faction explicitly.
  return fmt::format("{};{};{};{};{};{};{}", static_cast<int>(seat.faction), Replace(seat.name, ";", ","), seat.aiLevel,
                     codeOf(config.difficulty, tickwellDifficulties).value_or(0), JoinString(traits, ","),
                     codeOf(config.character, wendbotCharacters).value_or(0),
                     PackerUtils::EnumCollectionToInt32HexString(seat.AllowedRandomFactions()));
}

bool UnpackPlayerMatchInitDatum(std::string_view value, KavonPlayerMatchInitData& seat) {
  const std::vector<std::string_view> fields = Split(value, ';');
  // The mask is optional: six fields are enough, and any after the seventh are ignored.
  if (fields.size() < 6) return false;

  const std::optional<Factions> faction = readFaction(fields[0]);
  if (!faction) {
    LogError("Could not parse faction while unpacking KavonPlayerMatchInitData! {}", fields[0]);
    return false;
  }
  seat.faction = *faction;
  seat.name = fields[1];

  const std::optional<int> level = TryParseNumber<int>(fields[2]);
  if (!level) {
    LogError("Could not parse aiLevel while unpacking KavonPlayerMatchInitData! {}", fields[2]);
    return false;
  }
  seat.aiLevel = *level;

  // Clones of a seat share their config, so a new one is made here instead of overwriting the old
  // one, which would change the other seats as well.
  seat.tickwellConfig = std::make_shared<TickwellConfig>();
  seat.tickwellConfig->difficulty = tryArchIDFromInt(tickwellDifficulties, fields[3]);
  // Codes without a trait are dropped and don't make the seat fail: "5,99" gives just
  // ElectricSkerraPursuit.
  for (std::string_view code : Split(fields[4], ',')) {
    if (const ArchetypeID trait = tryArchIDFromInt(tickwellTraits, code)) seat.tickwellConfig->traits.push_back(trait);
  }
  seat.tickwellConfig->character = tryArchIDFromInt(wendbotCharacters, fields[5]);

  if (fields.size() > 6) {
    // In a mask, bit n stands for the faction with the number n. The mask 9 is 1001 in binary, so
    // it selects the numbers 0 and 3.
    auto allowed = PackerUtils::Int32HexStringToEnumCollection<Factions>(fields[6]);
    // A mask that is zero or unreadable leaves the seat's list as it was.
    if (!allowed.empty()) seat.allowedRandomFactions = std::move(allowed);
  }
  // The text carries no account. A seat whose faction or level couldn't be read never gets here
  // and keeps the account that it had.
  seat.accountID = AccountID::New();
  return true;
}

}  // namespace game::PlayerMatchInitDataPacker
