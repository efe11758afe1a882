/*
 * Fills a card and carries it from the box to its place before the camera. SetPositionCamera has
 * to come before MoveUp, because the resting place is worked out from the camera and the screen
 * object stored there. MoveUp lifts the card in world space and ends in MoveToPosition, which
 * attaches it to the camera and calls OnMovedUp, the hook where derived cards start their own
 * show. Hurry cuts the rise short, and MoveOut lifts the card away and switches it off.
 */
#include "game/progression/toolbox/cards/ToolboxCard.h"
#include "engine/animation/Animator.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/render/Camera.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/progression/toolbox/AmountPop.h"
#include "game/shop/ShopArt.h"
#include "game/ui/items/ItemLook.h"

REGISTER_COMPONENT(ToolboxCard);

// Serves both as the depth at which the screen position is projected and as the card's local z
// under the camera.
static constexpr float RestingDistance = 6;

void ToolboxCard::SetPositionCamera(Camera& camera, Object& place) {
    _positionCamera = &camera;
    _positionRT = &place;
}

void ToolboxCard::SetToAccessory(const std::string& accessory) {
    object->name = "ToolboxCard " + accessory;
    auto* item = MVManagers::instance->mvPlayerinventory->GetAccessory(accessory);
    // For an unknown key the texts, colours and picture stay as they were.
    if (!item) return;
    _cardName->SetText(ItemLook::NameOf(*item));
    SetRarity(item->Rareness());
    // The icon may arrive after the card is gone, so the callback is tied to the life of the
    // image.
    item->GetSpriteIcon(WhileAlive(_cardImage.Get(), &Image::SetSprite));
}

void ToolboxCard::SetToParts(const std::string& unikey, int amount) {
    object->name = FillText("ToolboxCard {0}x{1}", unikey, amount);
    SetAmount(amount, "x");
}

void ToolboxCard::SetToRessource(RessourcesIcons type, int amount, std::optional<int>) {
    object->name = FillText("ToolboxCard {0}x{1}", NameOf(type), amount);
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    AssetPtr<ShopArt> art = ShopArt::Get();
    // Any type other than TOOLS gets the colour and picture of greens.
    bool isTools = type == RessourcesIcons::TOOLS;
    SetColor(isTools ? colors.toolsRedColor : colors.greensGreenColor);
    _cardImage->SetSprite((isTools ? art->toolsSprites : art->greensSprites).at(1));
    SetAmount(amount, "x");
}

void ToolboxCard::SetRarity(int rarity) {
    _cardRarity->SetText(ItemLook::RarityName(rarity));
    SetColor(ItemLook::RarityColor(rarity));
}

void ToolboxCard::SetColor(const Color& color) {
    for (auto& image : _rarityImages) image->SetColor(color);
}

void ToolboxCard::SetAmount(int amount, const std::string& preText) {
    for (auto& label : _amountTMP) label->SetText(preText + std::to_string(amount));
}

void ToolboxCard::PopAmount() { PopFirstAmount(_amountTMP); }

void ToolboxCard::SetToToolbox() {
    _scaler->transform.SetLocalScale(0.15f);
    _scaler->transform.SetLocalEuler({0, 200, 0});
}

void ToolboxCard::ScaleUp(float scaleModifier) {
    // Kept because the extra canvas and a hurried card need the same final scale later.
    _scaleModifier = scaleModifier;
    // With a modifier of 2 the card starts at 0.5, springs to 1.5 and ends at 2. The second tween
    // waits 0.3 seconds, the delay and length of the first together, so the two never pull at the
    // scale at once.
    GetTransform().SetLocalScale(0.25f * scaleModifier);
    Tweens::Scale(*object, 0.75f * scaleModifier, 0.2f).Delay(0.1f).With(Ease::Spring).Unscaled();
    Tweens::Scale(*object, scaleModifier, 0.5f).Delay(0.3f).Unscaled();
}

Vec3 ToolboxCard::RestingPlace() const {
    // The object's screen position becomes a world point at the resting depth and then a point in
    // camera space. Only its height is used; x stays 0, so the card rests in the middle.
    Vec3 place = _positionCamera->FromPixels(Vec3(Vec2(_positionRT->transform.Position()), RestingDistance));
    return {0, _positionCamera->GetTransform().PointToLocal(place).y, RestingDistance};
}

void ToolboxCard::MoveUp(Object& lookAt) {
    object->SetParent(object->Ancestor(2));
    if (extraCanvasRT) {
        extraCanvasRT->SetParent(_positionCamera->object);
        extraCanvasRT->transform.SetLocalRotation(NoRotation);
        extraCanvasRT->transform.SetLocalPosition(RestingPlace());
        // Under the camera the canvas no longer inherits the card's scale, so that scale is
        // multiplied in here.
        extraCanvasRT->transform.SetLocalScale(0.1f * _scaler->transform.LocalScale().x * _scaleModifier);
    }
    // The camera is on its way too.
    auto rise = [this, start = GetTransform().Position()](float share) {
        Vec3 end = _positionCamera->GetTransform().PointToWorld(RestingPlace());
        // A springing share can run past 1, and the clamp keeps the card from overshooting its
        // place.
        GetTransform().SetPosition(Lerp(start, end, Clamp01(share)));
        // In the last quarter of the rise Hurry returns false and the card finishes by itself.
        if (share > 0.75f) _canFastForward = false;
    };
    // The tween belongs to the object, so the Cancel in OnFastForward reaches it.
    Tweens::Value(object, 0, 1, 0.75f, rise).Delay(0.1f).With(Ease::Spring).Unscaled().OnComplete([this] {
        MoveToPosition(1);
    });
    _lookAtTransform = &lookAt;
    _animator->Trigger("moveUp");
}

void ToolboxCard::MoveToPosition(float time) {
    _canFastForward = false;
    object->SetParent(_positionCamera->object);
    Tweens::MoveLocal(*object, RestingPlace(), time).With(Ease::QuadOut).Unscaled();
    // Called as soon as the settling starts, not when it ends, so a derived card's show overlaps
    // the last movement.
    OnMovedUp();
}

void ToolboxCard::OnFastForward() {
    // Must be set before MoveToPosition, whose call to OnMovedUp leads derived cards to read it
    // through Hurried.
    _didFastForward = true;
    _animator->Trigger("skip");
    Tweens::Cancel(*object);
    // Cancel has also stopped the tweens from ScaleUp, so the way to the full scale is started
    // anew, now within 0.075 seconds.
    Tweens::Scale(*object, _scaleModifier, SKIP_TIME).Unscaled();
    MoveToPosition(SKIP_TIME);
}

bool ToolboxCard::Hurry() {
    // Read before the jump, because MoveToPosition clears the flag.
    bool isRising = _canFastForward;
    if (isRising) OnFastForward();
    return isRising;
}

void ToolboxCard::MoveOut() {
    // MoveUp hung the canvas on the camera; back under the card it leaves together with it.
    if (extraCanvasRT) extraCanvasRT->SetParent(_scaler.Get());
    // A count that is still due can see from this that the card has left.
    _movedOut = true;
    Tweens::Cancel(*object);
    Tweens::MoveLocalAxis(*object, 1, GetTransform().LocalPosition().y + 5, 0.2f)
        .With(Ease::QuadIn)
        .Unscaled()
        .OnComplete([this] { object->SetActive(false); });
}

void ToolboxCard::OnUpdate() {
    if (_lookAtTransform) GetTransform().LookAt(_lookAtTransform->transform.Position());
}
