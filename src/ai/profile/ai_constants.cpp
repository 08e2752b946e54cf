#include "ai/profile/ai_constants.h"

#include "foundation/json/json.h"

namespace ai {

#define ROW(Type, Name, novice, normal, hard) MEMBER(Name, #Name),
DESCRIBE_RECORD(AIConstantsRef, void, AI_CONSTANTS(ROW))
#undef ROW

const AIConstantsRef& AIConstants::ForLevel(int level) {
#define NOVICE(Type, Name, novice, normal, hard) .Name = novice,
#define NORMAL(Type, Name, novice, normal, hard) .Name = normal,
  static constexpr AIConstantsRef tables[] = {{AI_CONSTANTS(NOVICE)}, {AI_CONSTANTS(NORMAL)}, {}};
#undef NOVICE
#undef NORMAL
  return tables[level == Normal || level == Hard ? level : Novice];
}

}  // namespace ai
