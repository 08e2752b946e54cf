#pragma once

#include "client/core/core.h"
#include "foundation/util/enum_names.h"

namespace client::core {

// A language, named like its text file. Preferences store its number. xx_XX means that no language was chosen.
VORN_ENUM(Locale, xx_XX = -1, en_US, en_PH, en_SG, pt_BR, de_DE, dk_DK, el_GR, es_ES, es_MX, fr_FR, fi_FI, it_IT, ko_KR,
          nl_NL, no_NO, pl_PL, ro_RO, ru_RU, se_SE, th_TH, tr_TR, vn_VN, zh_CN, zh_MY, zh_TW, ja_JP, cs_CZ);

}  // namespace client::core
