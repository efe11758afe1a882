#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class FriendMarkers;
class Image;
class RaceGroup;
class RaceGroupLayout3DElement;
class ScrollView;
class Template;
class Text;
class Texture;

// The ladder of divisions: one row each, the highest at the top, beside the bar of the player's points.
class MVRaceGroups : public Component {
public:
    static constexpr float raceGroupVisualHeight = 1000;

    // From the ladder's foot.
    static float HeightOfPoints(float points);

    void OnScroll();
    void Bttn_Back();
    void Bttn_CurrentPoints();

    void OnStarted() override;
    void OnDestroyed() override;

private:
    struct Stage {
        Ref<RaceGroupLayout3DElement> lineUp;
        bool hasCars = false; // they come when it is first near the view
    };

    void ShowPoints();
    // Answers the player's own; none when the ladder has none.
    Object* CreateRows();
    // Answers its picture.
    AssetPtr<Texture> CreateCarCamera(int index, const RaceGroup& group);
    void MoveToRectTransform(const Object& target, float yOffset);

    std::vector<Stage> stages; // in the order of the ranks

    Ref<ScrollView> scrollView;
    Ref<Object> rowsParent, stagesParent, _progressionSlider;
    AssetPtr<Template> rowTemplate;
    Ref<FriendMarkers> friendMarkers;
    Ref<Text> _progressionText;
    Ref<Image> topImage, bottomImage; // seen when the ladder is pulled past its ends

    SCENE_FIELDS(scrollView, rowsParent, stagesParent, _progressionSlider, rowTemplate, friendMarkers,
                 _progressionText, topImage, bottomImage)
    SCENE_OPERATIONS(OnScroll, Bttn_Back, Bttn_CurrentPoints)
};
