#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Asset.h"
#include <functional>
#include <string>
#include <vector>

class Object;
class Template;
struct Toolbox;

enum class MessageIcons {
    DEFAULT,
    ALPHA,
    RACE_WITH_CAR,
    SCRAP_CAR,
    DELETE_RACE,
    MISSION_COLLECT,
    TOOLBOX_COLLECT,
    LEVEL_UP,
    CAR_PAINT,
    CAR_PLATE,
    INVENTORY_FULL,
    BATTERY_RECHARGE,
    BATTERY_OUTOFPOWER,
    RACE_TIMEBEATEN,
    RACE_CLOSED,
    CHEATER,
    PARKING,
    FACEBOOK,
    ANONYMITY,
    CAMERA,
    CUSTOMIZE,
    WALLET,
    CAMERAPHONE,
    GOOGLEPLAY,
    GAMECENTER,
    APPLE
};

enum class ButtonStyle { NORMAL, SMALL, HIGHLIGHT, SHOP, FACEBOOK, SCAN };

// Counters that stay visible over a message, as bits.
enum class RessourcesToShow {
    NONE = 0,
    TOOLS = 1,
    GREENS = 2,
    CARS = 4,
    PROFILE = 8,
    STANDARD = 7,
    ALL = 15
};

// A message on its way to the player, built by a chain of calls:
//     MVMessage::ShowQuestion(headline, text)
//         .AddButton(yes, [] { … }, ButtonStyle::NORMAL)
//         .AddButton(no, {}, ButtonStyle::SMALL)
//         .EnqeueMVMessageInstance();
class MVMessageInstance {
public:
    using Action = std::function<void()>;

    struct MessageButton {
        std::string buttonText;
        Action buttonAction; // besides closing the message
        ButtonStyle buttonStyle = ButtonStyle::NORMAL;
    };
    // Something placed under the panel.
    struct ButtomButton {
        AssetPtr<Template> buttonTemplate;
        std::function<void(Object&)> onSpawn;
    };

    MVMessageInstance& AddButton(std::string text, Action action, ButtonStyle style) {
        buttons.push_back({std::move(text), std::move(action), style});
        return *this;
    }
    // Runs when the message is closed in any way but by a button.
    MVMessageInstance& AddFunctionToBackBttn(Action action) { return Set(backOnPress, std::move(action)); }
    MVMessageInstance& SetCanPressBackground(bool can) { return Set(canPressBackground, can); }
    // Shown before all others, also where the player is not to be disturbed.
    MVMessageInstance& SetForceMessage(bool force) { return Set(forceMessage, force); }
    // Messages can be taken back by their key.
    MVMessageInstance& SetMessageKey(std::string key) { return Set(messageKey, std::move(key)); }
    MVMessageInstance& SetMessageIcon(MessageIcons icon) { return Set(messageIcon, icon); }
    // The picture of a social network's user in place of the icon.
    MVMessageInstance& SetFacebookImageHeader(std::string id) { return Set(fbId, std::move(id)); }
    MVMessageInstance& SetYOffset(float offset) { return Set(yOffset, offset); }
    MVMessageInstance& SetRessourcesToShow(RessourcesToShow counters) {
        return Set(ressourcesToShow, counters);
    }
    MVMessageInstance& AddButtomBotton(AssetPtr<Template> buttonTemplate,
                                       std::function<void(Object&)> onSpawn) {
        buttomButtons.push_back({std::move(buttonTemplate), std::move(onSpawn)});
        return *this;
    }

    void EnqeueMVMessageInstance() const;

    int messageID = 0; // given out as messages are queued
    std::string headline, message, messageKey;
    std::vector<MessageButton> buttons;
    std::vector<ButtomButton> buttomButtons;
    Action backOnPress;
    bool canPressBackground = true, forceMessage = false;
    MessageIcons messageIcon = MessageIcons::DEFAULT;
    std::string fbId;
    float yOffset = 0;
    RessourcesToShow ressourcesToShow = RessourcesToShow::NONE;

    Ptr<Toolbox> toolbox; // the message is its opening
    Action toolboxOnPress;

private:
    template <class T> MVMessageInstance& Set(T& field, T value) {
        field = std::move(value);
        return *this;
    }
};
