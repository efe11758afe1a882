#pragma once
#include "engine/core/math/Math.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"
#include <functional>
#include <optional>

class Image;
class Text;
class Tween;

enum class ToolTipAnchor { NOSET, TOP, BUTTOM, RIGHT, LEFT };
ENUM_NAMES(ToolTipAnchor, NOSET, TOP, BUTTOM, RIGHT, LEFT)

// Shows a word beside a thing, in a box whose arrow points at it:
//     TooltipsHandler::ShowTooltip(text, *button).SetAnchor(ToolTipAnchor::TOP).SetOffset(50).Start();
// There is one box: a new tooltip takes the place of the old one. It goes with its target, and when that is
// covered or the player scrolls it. Where the screen ends too soon it lies on the other side.
class TooltipsHandler : public Component {
public:
    class Tooltip {
    public:
        Tooltip(std::string text, Object& target) : tooltipString(std::move(text)), target(&target) {}

        // On which side of the target, and how far from its middle: at least so far that all of it is seen.
        // The second offset leads across.
        Tooltip& SetAnchor(ToolTipAnchor anchor) { return Set(tooltipAnchor, anchor); }
        Tooltip& SetOffset(float distance) { return Set(offset, distance); }
        Tooltip& SetSecondAxisOffset(float distance) { return Set(secondAxisOffset, distance); }
        Tooltip& SetDelay(float seconds) { return Set(delay, seconds); }
        Tooltip& SetFollowTargetPosition(bool follow, bool hideIfOffscreen) {
            hideIfTagetIsOffscreen = hideIfOffscreen;
            return Set(followTargetPosition, follow);
        }
        // Hides by itself after that time.
        Tooltip& SetAutodisable(float seconds) { return Set(autoDisableTime, seconds); }
        Tooltip& SetTooltipSprite(AssetPtr<Sprite> sprite, float scale = 1) {
            tooltipSpriteScale = scale;
            return Set(tooltipSprite, std::move(sprite));
        }
        // A tap anywhere hides it, and does nothing else.
        Tooltip& SetFullScreenClick(bool catches) { return Set(fullScreenClick, catches); }
        Tooltip& SetOnHideAction(std::function<void()> action) {
            return Set(onTooltipHide, std::move(action));
        }
        // An empty row beside the target, which is as high as the box while that is there, so that it covers
        // no other row.
        Tooltip& SetRoom(Object& row) { return Set(room, &row); }
        // One that goes where it is needed: below another row of its list.
        Tooltip& SetRoomBelow(const Object& other, Object& row);
        void Start() const;
        // For three seconds, as an answer to a tap. It follows its target, as far as the screen if not told
        // else.
        void StartBriefly() {
            if (!followTargetPosition) SetFollowTargetPosition(true, true);
            SetAutodisable(3).Start();
        }

    private:
        friend class TooltipsHandler;
        template <class T, class V> Tooltip& Set(T& field, V&& value) {
            field = std::forward<V>(value);
            return *this;
        }

        std::string tooltipString;
        Ref<Object> target, room;
        ToolTipAnchor tooltipAnchor = ToolTipAnchor::NOSET;
        float offset = 0, secondAxisOffset = 0, delay = 0;
        bool followTargetPosition = false, hideIfTagetIsOffscreen = false, fullScreenClick = false;
        std::optional<float> autoDisableTime;
        AssetPtr<Sprite> tooltipSprite;
        float tooltipSpriteScale = 1;
        std::function<void()> onTooltipHide;
    };

    // Nothing is shown before Start.
    static Tooltip ShowTooltip(const std::string& text, Object& target) { return {text, target}; }
    static void HideTooltips();
    static bool IsShowingTooltip();

    static inline std::function<void()> OnHideTooltip; // when a box has shrunk away

    void HideTooltip();
    bool IsShowingTip() const { return bool(_currentTooltip); }

    // What tooltips lie in. Screens that are held sideways turn it.
    Object& ToolTipParentRT() const { return *_tooltipRT; }
    void ResetRotation();

    void OnCreated() override;
    void OnLateUpdate() override;
    void OnResized() override;

private:
    void ShowTooltip(const Tooltip& tooltip);
    void OpenRoom(Object& row) const;
    void SetContent();
    // For the width of a box that lies to its right or left.
    float RoomBesideTarget() const;
    // The wanted one, or the opposite one if only that has room.
    void ChooseSide();
    bool FitsOn(ToolTipAnchor newSide);
    void SetSide(ToolTipAnchor newSide);
    Vec2 ToLayer(const Vec3& pixel) const;
    Vec2 PlaceOfTarget() const;
    float DistanceOn(ToolTipAnchor wantedSide) const;
    Vec2 WayToBox() const;
    // The share of the way that the box goes.
    void SetClampPosition(float share);
    void SetArrowPosition(Vec2 target, float share);
    Vec2 ClampPosition(Vec2 position) const;

    std::optional<Tooltip> _currentTooltip;
    unsigned coverAtStart = 0;
    ToolTipAnchor side = ToolTipAnchor::NOSET;
    Ref<Tween> autoHide;
    Vec2 imageSize{0, 0};

    Ref<Object> _tooltipRT, _tooltipObj, _tooltipArrow, _fullScreenBttnObj;
    Ref<Text> _tooltipTMP;
    Ref<Image> _toopTipImage;

    SCENE_FIELDS(_tooltipRT, _tooltipObj, _tooltipArrow, _fullScreenBttnObj, _tooltipTMP, _toopTipImage)
    SCENE_OPERATIONS(HideTooltip)
};
