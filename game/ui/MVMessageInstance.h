#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Asset.h"
#include "game/ui/loading/MVSceneloader.h"
#include <functional>
#include <string>
#include <vector>

class CarTag;
class InputField;
class Material;
class Object;
class Sprite;
class Template;
class Texture;
struct MetadataCollectionAchievement;
class ToolboxCredit;
struct Toolbox;
struct ToolboxContentAmount;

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
    APPLE,
    QUESTION // takes the place of DEFAULT when there are answers to choose from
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

enum class TextAlignment { CENTER, LEFT };
enum class RenderTextureAnchor { TOP, BUTTOM }; // edge of the panel

// A message on its way to the player, built by a chain of calls:
//     MVMessage::ShowQuestion(headline, text)
//         .AddButton(yes, [] { … }, ButtonStyle::NORMAL)
//         .AddButton(no, {}, ButtonStyle::SMALL)
//         .EnqeueMVMessageInstance();
// "{IMAGE}" in a text marks the place of the message's picture. Its longer operations stand in MVMessage.cpp.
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
    // Another page of the message, behind a tab of its own.
    struct AddedHeaders {
        std::string headling, message;
        MessageIcons icon = MessageIcons::DEFAULT;
        AssetPtr<Sprite> messageImageContent;
    };

    // Three at most.
    MVMessageInstance& AddButton(std::string text, Action action, ButtonStyle style) {
        buttons.push_back({std::move(text), std::move(action), style});
        return *this;
    }
    MVMessageInstance& AddOk(Action action = {});
    // Runs when the message closes without an answer, also when it is taken back.
    MVMessageInstance& AddFunctionToBackBttn(Action action) { return Set(backOnPress, std::move(action)); }
    MVMessageInstance& SetBackBttnIcon(MVSceneloader::BTTNBACK_ICON icon) { return Set(backBttnIcon, icon); }
    MVMessageInstance& SetCanPressBackground(bool can) { return Set(canPressBackground, can); }
    // Closes by itself after that time.
    MVMessageInstance& SetDisableAfter(float seconds) { return Set(disableAfter, seconds); }
    // Shown before all others, also where the player is not to be disturbed.
    MVMessageInstance& SetForceMessage(bool force) { return Set(forceMessage, force); }
    // It answers something that the player has just asked for: shown in a race's scene, too, while nobody
    // drives.
    MVMessageInstance& SetIsAnswer(bool is) { return Set(isAnswer, is); }
    // Lets a new car, a result or a new division be seen first.
    MVMessageInstance& SetCanWait(bool can) { return Set(canWait, can); }
    // Messages can be taken back by their key.
    MVMessageInstance& SetMessageKey(std::string key) { return Set(messageKey, std::move(key)); }

    MVMessageInstance& SetMessageIcon(MessageIcons icon) { return Set(messageIcon, icon); }
    MVMessageInstance& SetShowMessageIcon(bool show) { return Set(showMessageIcon, show); }
    // The picture of a social network's user in place of the icon.
    MVMessageInstance& SetFacebookImageHeader(std::string id) { return Set(fbId, std::move(id)); }
    // Two at most.
    MVMessageInstance& AddAdditionalHeader(const std::string& headline, std::string text, MessageIcons icon,
                                           AssetPtr<Sprite> image);
    MVMessageInstance& SetTextAligment(TextAlignment alignment) { return Set(textAlignment, alignment); }
    MVMessageInstance& AddMessageContentImage(AssetPtr<Sprite> image) {
        return Set(contentImage, std::move(image));
    }
    // A line to type in: MVMessage::instance->inputField has its text. The action hears of each change.
    MVMessageInstance& SetInputField(std::string placeholder, std::string text, int characterLimit,
                                     std::function<void(InputField&)> onChange) {
        fieldBlankText = std::move(placeholder);
        fieldFilledText = std::move(text);
        fieldLimit = characterLimit;
        return Set(onInputfieldChange, std::move(onChange));
    }

    MVMessageInstance& SetYOffset(float offset) { return Set(yOffset, offset); }
    MVMessageInstance& SetButtomCenterAnchor(bool isAtBottom) { return Set(buttomCenterAnchor, isAtBottom); }
    MVMessageInstance& AddButtomBotton(AssetPtr<Template> buttonTemplate,
                                       std::function<void(Object&)> onSpawn) {
        buttomButtons.push_back({std::move(buttonTemplate), std::move(onSpawn)});
        return *this;
    }
    MVMessageInstance& SetRessourcesToShow(RessourcesToShow counters) {
        return Set(ressourcesToShow, counters);
    }

    // Something filmed elsewhere.
    MVMessageInstance& SetRenderTexture(AssetPtr<Texture> texture, float offset) {
        imageRenderTextureYOffset = offset;
        return Set(imageRenderTexture, std::move(texture));
    }
    MVMessageInstance& SetRenderTextureAnchor(RenderTextureAnchor anchor) {
        return Set(renderTextureAnchor, anchor);
    }
    MVMessageInstance& SetRenderTextureMaterial(AssetPtr<Material> material, const Color& color) {
        imageRenderTextureMaterialColor = color;
        return Set(imageRenderTextureMaterial, std::move(material));
    }
    MVMessageInstance& SetRays(const Color& color) {
        rayColor = color.WithAlpha(0.5f);
        return Set(showRays, true);
    }
    MVMessageInstance& AddTagBackground(const AssetPtr<CarTag>& tag) { return Set(tagBackground, tag); }
    MVMessageInstance& SetToolboxContent(Ptr<ToolboxContentAmount> content, Ref<Object> card) {
        toolboxContentBttn = std::move(card);
        return Set(toolboxContent, std::move(content));
    }
    // Shows its goals as stars.
    MVMessageInstance& SetAchievement(const MetadataCollectionAchievement& newAchievement);

    void EnqeueMVMessageInstance() const;

    int messageID = 0; // given out as messages are queued
    std::string headline, message, messageKey;
    std::vector<MessageButton> buttons;
    std::vector<ButtomButton> buttomButtons;
    std::vector<AddedHeaders> addedHeaders;
    Action backOnPress;
    MVSceneloader::BTTNBACK_ICON backBttnIcon = MVSceneloader::BTTNBACK_ICON::DEFAULT;
    std::optional<float> disableAfter;
    bool canPressBackground = true, forceMessage = false, canWait = false, isAnswer = false;
    MessageIcons messageIcon = MessageIcons::DEFAULT;
    bool showMessageIcon = true;
    std::string fbId;
    TextAlignment textAlignment = TextAlignment::CENTER;
    AssetPtr<Sprite> contentImage;
    std::string fieldBlankText, fieldFilledText;
    int fieldLimit = 0;
    std::function<void(InputField&)> onInputfieldChange;
    float yOffset = 0;
    bool buttomCenterAnchor = false;
    RessourcesToShow ressourcesToShow = RessourcesToShow::NONE;
    AssetPtr<Texture> imageRenderTexture;
    AssetPtr<Material> imageRenderTextureMaterial;
    Color imageRenderTextureMaterialColor;
    float imageRenderTextureYOffset = 0;
    RenderTextureAnchor renderTextureAnchor = RenderTextureAnchor::TOP;
    bool showRays = false;
    Color rayColor;
    AssetPtr<CarTag> tagBackground;
    Ptr<ToolboxContentAmount> toolboxContent;
    std::optional<Color> toolboxContentColor;
    Ref<Object> toolboxContentBttn; // the card of a bundle
    Ptr<MetadataCollectionAchievement> achievement;

    Ptr<Toolbox> toolbox; // the message is its opening
    Ptr<ToolboxCredit> toolboxCredit;
    Action toolboxOnPress;

private:
    template <class T, class V> MVMessageInstance& Set(T& field, V&& value) {
        field = std::forward<V>(value);
        return *this;
    }
};
