#pragma once
#include "engine/render/screen/Screen.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/shop/MVShop.h"
#include "game/shop/buttons/ShopButton.h"
#include "game/shop/catalogue/ShopCatalogue.h"
#include "game/ui/MVMessage.h"
#include "game/ui/buttons/MVButton.h"
#include "services/Switches.h"
#include "tests/game/garage/profile/ShownCarTest.h"

// A new player in the lobby, with 100 greens and 200 tools, whose shop has made its cards.
class ShopTest : public ShownCarTest {
protected:
    ShopTest() {
        MVMessage::canShowPlayerMessages = true;
        for (Pass(3); MVMessage::IsShowingMessage(); Pass(0.5)) MVMessage::instance->HideMessageBackBttn();
    }

    static MVShop& Shop() { return *MVShop::instance; }
    static ShopRequests& Offers() { return *Backend().shop; }
    static ShopButton& Card(const std::string& key) { return *Ref(Shop().catalogue->FindCard(key)); }
    static std::string Deal() { return Offers().VirtualGoodsDailyList.at(0).key; }
    static std::string Parts() { return Offers().VirtualGoodsPartsList.at(0).uni_key; }
    static bool IsInView(const std::string& key) {
        float height = Card(key).GetTransform().Position().y / float(Screen::Height());
        return Card(key).object->IsActiveInScene() && height > 0.1f && height < 0.75f;
    }

    void Grant(const std::string& what) {
        Switches::Run("grant " + what);
        Reload();
    }
    void OpenShop() {
        MVShop::ShowMVShop("lobby");
        Pass(1.5);
    }
    void CloseShop() {
        Shop().HideMVShop();
        Pass(0.5);
    }
    // Wherever the card lies.
    void Press(const std::string& key) {
        Card(key).Get<MVButton>()->OnAnimateUpCompleted.Raise();
        Pass(0.3);
    }
    static void Answer(size_t button) {
        MVMessage::instance->HideMessage(Messages().at(0).buttons.at(button).buttonAction);
    }
    void Buy(const std::string& key, double wait = 6) {
        Press(key);
        Answer(0);
        Pass(wait);
    }
    // Here and at the backend.
    void ExpectBalance(int greens, int tools) {
        EXPECT_EQ(std::pair(Player().greens, Player().tools), std::pair(greens, tools));
        EXPECT_EQ(std::pair(*Stored()["greens"].Int(), *Stored()["tools"].Int()), std::pair(greens, tools));
    }
};
