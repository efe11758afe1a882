#pragma once
#include "engine/core/Fields.h"
#include "engine/core/Ptr.h"
#include "engine/core/math/Curve.h"
#include "engine/scene/Component.h"
#include "engine/ui/canvas/TopMargin.h"
#include "game/data/Enums.h"
#include "game/ui/MVMessageInstance.h"

class Canvas;
class Image;
class PlayerNameAndImage;
class PlayerRessources;
class RessourceFlights;
class XPBar;
struct GenericReward;
struct GSPlayer;
struct UpgradeLevel;

// Pictures in texts, by their numbers.
enum class SpriteIcons {
    greensIcon = 10,
    toolsIcon,
    parkingIcon,
    partsIcon,
    toolboxesIcon,
    workshopIcon = 21,
    raceGroupIcon = 34,
    xpIcon = 42
};

// The strip of counters over all menus: what the player owns. It counts up to any change of the record,
// whoever has made it, and shows itself while it does.
class MVResources : public Component {
public:
    static inline Ref<MVResources> instance;

    // On the player's record at once; negative amounts are spent. The counters follow, after the wait if
    // there is one; onDone runs when they have come to rest.
    using Action = std::function<void()>;
    static void AddGreensToPlayer(int amount, std::optional<float> wait = {}, Action onDone = {});
    static void AddToolsToPlayer(int amount, std::optional<float> wait = {}, Action onDone = {});
    static void AddToolboxToPlayer(const Toolbox& toolbox, std::optional<float> wait = {},
                                   Action onDone = {});
    void AddActionToCountUp(Action onDone);
    void SkipCountUp();
    // And until it was seen.
    bool IsCounting() const;
    // What still flies to the counters is gone; they count on.
    void BreakAddToRessources();
    // The first balances after a sign-in are not counted up to.
    void SetInitialResources();
    void ResetInitialRessources();

    void SetRessourcesCanvas(bool set);
    // Whose name and picture stand beside the counters.
    void SetPlayer(const GSPlayer& player);
    void PopRessource(RessourcesIcons icon);
    // Where things of that kind fly to.
    Object& GetRessourcesTransform(RessourcesIcons icon) const;

    Ref<RessourceFlights> flights; // rewards on their way into the counters
    Ref<XPBar> xpBar;

    void Bttn_RessourcesTooltip(int which); // 0 cars, 1 tools, 2 greens
    void Bttn_ShowPlayer();

    static std::string GetRessourcesIconAndAmount(const std::string& amount, SpriteIcons sprite,
                                                  int spriteAdd = 0);
    static std::string GetRessourcesAmountAndIcon(int amount, SpriteIcons sprite, int spriteAdd = 0);
    static std::string GetRessourcesAmountAndIconFormatted(int amount, SpriteIcons sprite, int spriteAdd = 0);
    static std::string GetGreensString(int greens);
    // "5,000", and "12K" above the limit.
    static std::string FormatAsDigits(int amount, int maxBeforeK);
    static SpriteIcons RessourcesToShowToSpriteIcons(RessourcesToShow ressource);
    // What scrapping a car brings, and what its next level costs.
    static std::string GetRessourcesStringScrap(const UpgradeLevel& level);
    static std::string GetRessourcesStringScrapMultipleLines(const UpgradeLevel& level);
    static std::string GetRessourcesStringUpgrade(const UpgradeLevel& level,
                                                  std::optional<int> currentParts = {});
    static std::string GetRessourcesStringUpgradeWithZero(const UpgradeLevel& level);
    static std::string GetToolboxName(int id);
    static std::string GetRewardString(const GenericReward& reward);

    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate() override;

private:
    // A number on its way from what was shown to what the player has.
    struct Counter {
        double shown = 0, start = 0;
        float time = -1, wait = 0; // -1: at rest

        void Restart(std::optional<float> newWait);
        void SetTo(int balance);
    };
    bool CountUp(Counter& counter, int balance, RessourcesIcons icon);
    void CountUpAll();
    void WriteCounters();

    void ShowOrHide();
    static bool IsWanted();
    void ShowSet(int set);
    void Slide(bool isShown);
    // Screens without a place for the counters move down while they show all the same.
    void MakeRoom(bool forCounters);

    Counter greens, tools;
    int lastCars = -1, lastGarage = -1;
    bool isCountingUp = false, haveSetInitialResources = false;
    double countingUpWait = -10; // until then it stays
    std::vector<Action> onCountUpDone;
    int currentShowRessources = 0;
    TopMargin room;
    std::array<double, 9> popWait{}; // by RessourcesIcons

    Ref<Canvas> _resourcesCanvas;
    Ref<Object> ressourcesSmallObjRight, _playerBttnObj, _playerFillerObj;
    Ref<Image> _ressourcesWhiteBackground;
    Ref<Object> place, band, hintRoom;
    Ref<PlayerNameAndImage> _playerNameAndImage;
    Ref<PlayerRessources> playerRessources;
    Curve _countUpAnimation;               // share of the way after so many seconds; reaches 1
    std::vector<std::string> toolboxNames; // text keys

    SCENE_FIELDS(flights, xpBar, _resourcesCanvas, ressourcesSmallObjRight, _playerBttnObj, _playerFillerObj,
                 _ressourcesWhiteBackground, place, band, hintRoom, _playerNameAndImage, playerRessources,
                 _countUpAnimation, toolboxNames)
    SCENE_OPERATIONS(Bttn_RessourcesTooltip, Bttn_ShowPlayer)
};
