#include "game/ui/popups/MVSupport.h"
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
    // Typed in the middle, and a dash taken away.
    for (auto [typed, caret, code] :
         {std::tuple("ABxCD-EFGH", 3, "ABXC-DEFG-H"), {"ABCDEFGH", 4, "ABCD-EFGH"}}) {
        field.SetText(typed);
        field.SetCaret(caret);
        MVSupport::OnInputChange(field);
        EXPECT_EQ(field.GetText(), code);
        EXPECT_EQ(field.Caret(), caret);
    }
}

}
