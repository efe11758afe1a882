#include "game/ui/popups/PoliciesViewer.h"
#include "tests/game/PlayerTest.h"

namespace {

class PoliciesViewerTest : public PlayerTest {
protected:
    // The backend names newer texts than those that ship with the game, and no privacy policy.
    PoliciesViewerTest() {
        SignIn();
        services.backend.onAnswer = [this](const BackendRequest& request, Json& answer) {
            if (request.data["eventKey"] == Json("policies_accept")) accepted = request.data;
            Json named{{"tos", {{"url", "policies/tos.txt"}, {"version", 7}}}};
            if (request.data["eventKey"] == Json("policies_get")) answer["scriptData"]["policies"] = named;
            if (request.scriptData["action"] == Json("get_policies")) answer["error"]["Policies"] = named;
        };
    }
    void Show(bool signedIn) {
        viewer = MVMessage::instance->ShowTermsAndConditions();
        viewer->ShowTerms(false, true, true, signedIn);
        viewer->SetBack(false);
    }
    Object& Part(const char* name) { return *viewer->object->Find("Panel")->Find(name); }
    bool WaitForText() {
        return WaitUntil([&] { return !Part("Wait").IsActive(); });
    }
    void Accept() {
        viewer->Bttn_Accept_Terms();
        ASSERT_TRUE(WaitUntil([&] { return !viewer; }));
        EXPECT_FALSE(PoliciesViewer::IsShowingTerms);
    }

    Ref<PoliciesViewer> viewer;
    Json accepted;
};

TEST_F(PoliciesViewerTest, TheVersionOfTheTextThatWasShownIsAccepted) {
    Switches::Run("web Files status 500");
    Show(false);
    ASSERT_TRUE(WaitForText());
    Accept();
    EXPECT_EQ(accepted["tos_version"], Json(1)); // the built-in one stood in
    Switches::Run("web Files well");
    Show(true);
    ASSERT_TRUE(WaitForText());
    Accept();
    EXPECT_EQ(accepted["tos_version"], Json(7));
    EXPECT_EQ(accepted["pp_version"], Json(1)); // as the player record has it
}

TEST_F(PoliciesViewerTest, WithoutATextThereIsAWayBack) {
    for (const char* fault : {"lose 1", "web Files status 500"}) {
        Switches::Run(fault);
        Show(true);
        Pass(9);
        EXPECT_FALSE(Part("Back").IsActive()) << fault;
        Pass(2);
        EXPECT_TRUE(Part("Back").IsActive()) << fault;
    }
}

TEST_F(PoliciesViewerTest, AFailedAcceptanceCanBeTriedAgainOrLeft) {
    Show(true);
    ASSERT_TRUE(WaitForText());
    Switches::Run("refuse Broken");
    viewer->Bttn_Accept_Terms();
    Pass(1);
    ASSERT_TRUE(viewer);
    EXPECT_TRUE(Part("Back").IsActive());
    Accept();
}

}
