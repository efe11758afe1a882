#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Image;
class Text;
class Texture;
struct Announcement;

// A piece of news in the inbox. A tap unfolds its long text.
class AnnouncementButton : public Component {
public:
    void SetToAnnouncement(const Announcement& announcement);
    void HideNewMarker();

    void ToggleShowAnnouncement();
    void Update_Bttn();
    void ReadMove_Bttn();

private:
    void OnGetImage(const AssetPtr<Texture>& texture);
    // Lays out the part that unfolds, and answers its height.
    float SetExtraBGSize();
    void SetHeight(float extraHeight);
    void SetSize();
    void SetButtons();
    static void SetNewWidth(Object& button, float width);
    void FadeInText();

    Ref<Text> headline_text, date_text, type_text, announcement_text, announcement_long_text, read_move_text;
    Ref<Image> backgroundImage;
    Ref<Object> loadingObj, announcementExtraObj, buttonsObj, updateButtonObj, facebookLinkObj, newObj;
    Ref<Object> calenderObj, extraBG, extraBGImage, popoutImage;
    std::string readMoveLink;
    bool showingAnnouncement = false;

    SCENE_FIELDS(headline_text, date_text, type_text, announcement_text, announcement_long_text,
                 read_move_text, backgroundImage, loadingObj, announcementExtraObj, buttonsObj,
                 updateButtonObj, facebookLinkObj, newObj, calenderObj, extraBG, extraBGImage, popoutImage)
    SCENE_OPERATIONS(ToggleShowAnnouncement, Update_Bttn, ReadMove_Bttn)
};
