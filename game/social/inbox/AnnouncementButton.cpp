#include "game/social/inbox/AnnouncementButton.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/MVGetImage.h"
#include "game/backend/account/KillSwitch.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/Configuration.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/collections/MVAnnouncementManager.h"
#include "game/data/player/GSPlayer.h"

REGISTER_COMPONENT(AnnouncementButton);

static constexpr float UnfoldTime = 0.15f;

void AnnouncementButton::SetToAnnouncement(const Announcement& announcement) {
    auto* found = LocalizationManager::GetLocalizedAnnouncement(announcement);
    AnnouncementLanguage texts = found ? *found : AnnouncementLanguage();
    headline_text->SetText(texts.Headline);
    announcement_text->SetText(texts.DescriptionShort);
    announcement_long_text->SetText(texts.DescriptionLong);
    readMoveLink = announcement.LinkUrl;
    bool leadsSomewhere = !readMoveLink.empty() || !Configuration::Get().socialPage.empty();
    read_move_text->SetText(leadsSomewhere ? texts.LinkText : "");
    type_text->SetText(
        Localized("announcement_type_" + Culture::Invariant().ToLower(NameOf(announcement.Type))));
    date_text->SetText(announcement.StartTime ? MVTimeHandler::FormatDateTime(*announcement.StartTime) : "");
    calenderObj->SetActive(announcement.StartTime.has_value());

    auto seen = MVTimeHandler::ConvertNullableEpoch(MVManagers::MyPlayer()->latest_seen_announcement_time);
    newObj->SetActive(!seen || *seen < announcement.ShowTime());
    bool offersUpdate =
        GameVersionHelper::GetVersionHelper().buildNumber < announcement.UpdateBuildNumber.value_or(0);
    buttonsObj->SetActive(offersUpdate);
    updateButtonObj->SetActive(offersUpdate);

    if (!announcement.BackgroundFilename.empty()) {
        loadingObj->SetActive(true);
        MVManagers::instance->mvGetImage->GetCachedImageFromURL(
            MVAnnouncementManager::GetCdnImagePath(announcement.BackgroundFilename),
            WhileAlive(this, &AnnouncementButton::OnGetImage));
    }
    SetHeight(SetExtraBGSize());
}

void AnnouncementButton::OnGetImage(const AssetPtr<Texture>& texture) {
    loadingObj->SetActive(false);
    if (!texture) return MVDebug::Log("Could not get image for announcementBttn", MVLogType::SAVELOAD, true);
    backgroundImage->SetSprite(MakeAsset<Sprite>(texture));
    backgroundImage->SetColor(Color());
}

void AnnouncementButton::HideNewMarker() { newObj->SetActive(false); }
void AnnouncementButton::Update_Bttn() { MVManagers::Backend().killSwitch->OpenUpdateStore(); }
void AnnouncementButton::ReadMove_Bttn() { MVManagers::OpenFacebooklink(readMoveLink); }

void AnnouncementButton::ToggleShowAnnouncement() {
    showingAnnouncement = !showingAnnouncement;
    announcementExtraObj->SetActive(showingAnnouncement);
    FadeInText();
    Tweens::Cancel(*popoutImage);
    Tweens::Rotate(*popoutImage, Euler({0, 0, showingAnnouncement ? 0 : 180}), UnfoldTime);
    SetButtons();
    SetSize();
}

void AnnouncementButton::SetButtons() {
    bool showsLink = showingAnnouncement && !read_move_text->GetText().empty();
    buttonsObj->GetRect().SetSize({100, showingAnnouncement ? 70 : 40});
    buttonsObj->SetActive(showsLink || updateButtonObj->IsActive());
    facebookLinkObj->SetActive(showsLink);
    SetNewWidth(*updateButtonObj, showsLink ? 330 : 600);
    if (!showsLink) return;
    facebookLinkObj->transform.SetLocalScale(0);
    Tweens::Scale(*facebookLinkObj, 1, UnfoldTime);
}

void AnnouncementButton::SetNewWidth(Object& button, float width) {
    Tweens::Cancel(button);
    Tweens::Size(button, {width, button.GetRect().Size().y}, UnfoldTime);
}

void AnnouncementButton::FadeInText() {
    Tweens::Cancel(*announcement_long_text);
    announcement_long_text->SetAlpha(0);
    announcement_long_text->FadeTo(1, UnfoldTime).Delay(0.05f);
}

float AnnouncementButton::SetExtraBGSize() {
    bool isFilled = announcementExtraObj->IsActive() || buttonsObj->IsActive();
    extraBG->Get<LayoutGroup>()->SetPadding({0, 45, 0, isFilled ? 35 : 0});
    Layout::Rebuild(*extraBG);
    return extraBG->GetRect().Size().y;
}

void AnnouncementButton::SetHeight(float extraHeight) {
    constexpr float HeadHeight = 411, Overlap = 15;
    extraBGImage->GetRect().SetHeight(extraHeight);
    object->GetRect().SetHeight(extraHeight + HeadHeight - Overlap);
}

void AnnouncementButton::SetSize() {
    Tweens::Cancel(*this);
    Tweens::Value(this, extraBGImage->GetRect().Size().y, SetExtraBGSize(), UnfoldTime,
                  [this](float height) { SetHeight(height); })
        .With(Ease::QuadOut)
        .OnComplete([this] {
            if (showingAnnouncement) ScrollView::GlideToGrown(*object);
        });
}
