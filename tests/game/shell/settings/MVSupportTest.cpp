#include "game/shell/settings/MVSupport.h"
#include "engine/ui/widgets/InputField.h"
#include "tests/EngineTest.h"

namespace {

class MVSupportTest : public EngineTest {};

TEST_F(MVSupportTest, ARecoveryCodeTakesItsFormWhileItIsTyped) {
    auto& field =
        *Place(R"(<template><object name="Field" anchor="center"><InputField/></object></template>)")
             .Get<InputField>();
    const std::pair<const char*, const char*> cases[] = {
        {"abcd", "ABCD"},    {"abcd ", "ABCD-"}, {"abcd efgh", "ABCD-EFGH"},
        {"abcde", "ABCD-E"}, {"AB-CD", "ABCD"},  {"abcdefghijklmnopqrstuvwxyz", "ABCD-EFGH-IJKL-MNOP-QRST"},
    };
    for (auto& [typed, code] : cases) {
        field.SetText(typed);
        field.SetCaret(100);
        MVSupport::OnInputChange(field);
        EXPECT_EQ(field.GetText(), code);
        EXPECT_EQ(field.Caret(), int(field.GetText().size()));
    }
    field.SetText("ABxCD-E"); // typed in the middle
    field.SetCaret(3);
    MVSupport::OnInputChange(field);
    EXPECT_EQ(field.GetText(), "ABXC-DE");
    EXPECT_EQ(field.Caret(), 3);
}

}
