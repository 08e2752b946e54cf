/*
 * Checks that a tutorial step survives the way through attributes and JSON, and what reading makes
 * of a step that gives little more than its kind. Steps are compared by their JSON text, and a few
 * fields are looked at one by one where that text would not be proof enough.
 */
#include "game/lessons/tutorial_step.h"

#include <gtest/gtest.h>

#include "engine/tutorial/tutorial_script.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "game/register.h"

namespace game {
namespace {

std::string asText(const KavonTutorialAction& step) { return JSON::ToJSON(step.ToAttributes().SerializeAttributes()); }

TEST(TutorialStep, ArrivesAsItWasSent) {
  RegisterGame();
  const KavonTutorialAction sent{.id = 7,
                                 .text = Make<LocalizableTextVariables>("some.text", TextVariables("[count]", 2)),
                                 .dialogType = TutorialDialogType::Continuable,
                                 .scope = TutorialDialogScope::AboveReveals,
                                 .blocking = false,
                                 .image = "Wendrik",
                                 .faction = Factions::SecondWendrik,
                                 .tags = {"One", "Two"},
                                 .name = "RuleBanner",
                                 .index = 9,
                                 .targetEntityName = "Riverboats",
                                 .entity = EntityID::New(),
                                 .description = Make<LocalizableText>("some.flag"),
                                 .selectionStepTwoOnly = true};
  // From() reads attributes, not text, so the JSON is parsed into attributes first.
  const auto arrived = KavonTutorialAction::From(*JSON::Parse<std::shared_ptr<MutableAttributes>>(asText(sent)));
  ASSERT_TRUE(arrived);
  // Equal texts would also come from a field that is lost on both ways, so the checks below look
  // for particular values.
  EXPECT_EQ(asText(*arrived), asText(sent));
  EXPECT_NE(asText(sent).find("\"Continuable\""), std::string::npos);
  // The text has to come back as the type that holds variables, or "[count]" would have nothing to
  // be filled with.
  EXPECT_TRUE(std::dynamic_pointer_cast<LocalizableTextVariables>(arrived->text));
  EXPECT_EQ(arrived->entity, sent.entity);
}

TEST(TutorialStep, BlocksUnlessItSaysOtherwiseAndIsNoneOfAnUnknownKind) {
  const auto read = [](const char* kind) {
    return KavonTutorialAction::From(ObjectAttributes().Has(CoreAttributes::TutorialScriptType, kind));
  };
  EXPECT_TRUE(read("Dialog").value().blocking);
  EXPECT_FALSE(read("HideTutorialAction").value().id);
  // An unknown kind gives an empty result, not a step with some default kind.
  EXPECT_FALSE(read("Fireworks"));
}

}  // namespace
}  // namespace game
