#include "game/shop/MVShop.h"
#include "game/shop/catalogue/ShopCatalogue.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/PlayedGame.h"

static double InOpenShop(double (*measure)()) {
    PlayedGame game;
    MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby);
    PlayedGame::Frames(300);
    MVShop::ShowMVShop("lobby");
    PlayedGame::Frames(300);
    return measure();
}

static const Figure shopOpens("the shop opens and makes all its cards", "ms", [] {
    return InOpenShop([] {
        return ShortestOf(10, [] {
            MVShop::instance->catalogue->DropAll();
            MVShop::ShowMVShop("lobby");
            PlayedGame::Frames(1);
        });
    });
});

static const Figure shopFrame("game work of a frame in the shop", "ms", [] {
    return InOpenShop([] { return ShortestOf(20, [] { PlayedGame::Frames(60); }) / 60; });
});
