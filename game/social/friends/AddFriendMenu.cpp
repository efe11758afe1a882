#include "game/social/friends/AddFriendMenu.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/core/text/Utf8.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/InputField.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/Configuration.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/social/friends/MVSocial.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/widgets/MVInputfield.h"
#include "services/Services.h"
#include "services/platform/NativeHelpers.h"
#include <algorithm>
#include <regex>

REGISTER_COMPONENT(AddFriendMenu);

void AddFriendMenu::OnStarted() {
    InputField& field = _idInputField->GetInputField();
    field.OnEndEdit.Add(this, [this, &field] {
        if (Input::WasConfirmed() && Utf8::Length(field.GetText()) == _idLength) Bttn_SendFriendRequest();
    });
    _idInputField->SetOnInputChange(WhileAlive(this, &AddFriendMenu::OnTypeFriendID));
    _idInputField->SetColor(MVManagers::instance->colorHandler->buttonColorBlue->baseColor);
    field.Placeholder()->SetColor(Color(1, 1, 1, 0.5f)); // it would vanish in the field's own colour
}

void AddFriendMenu::OnTypeFriendID(InputField& idInputfield) {
    std::string typed = Culture::Invariant().ToUpper(idInputfield.GetText());
    // Out of a whole invitation that was pasted, its code is taken.
    static const std::regex code(R"(\b\w{4}-\w{4}-\w{4}\b)");
    if (std::smatch found; std::regex_search(typed, found, code)) typed = found.str();
    std::u32string id = Utf8::Decode(typed);
    std::ranges::replace(id, U' ', U'-');
    size_t removable = std::size(_spacePosition);
    for (size_t pass = 0; pass < removable; ++pass)
        for (size_t at = id.size(); at-- > 0;)
            if (id[at] == '-' && std::ranges::count(_spacePosition, at) == 0) {
                id.erase(at, 1);
                break;
            }
    bool isCaretAtEnd = size_t(idInputfield.Caret()) >= id.size();
    for (size_t at : _spacePosition)
        if (id.size() > at && id[at] != '-') id.insert(at, 1, '-');
    id.resize(std::min(id.size(), _idLength));
    int caret = isCaretAtEnd ? int(id.size()) : idInputfield.Caret();
    idInputfield.SetText(Utf8::Encode(id));
    idInputfield.SetCaret(caret);

    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    bool isUnfinished = !id.empty() && id.size() < _idLength;
    _addFriendBttn->SetColor(isUnfinished ? *colors.buttonColorGray : *colors.buttonColorHighlight);
    TooltipsHandler::HideTooltips();
}

void AddFriendMenu::Bttn_SendFriendRequest() {
    constexpr double Pause = 2.5;
    InputField& field = _idInputField->GetInputField();
    std::string id = field.GetText();
    if (id.empty()) return field.Focus();
    if (Utf8::Length(id) != _idLength) return OnFriendRequestError(Localized("error_uuid_too_short"));
    if (id == MVManagers::MyPlayer()->uuid) return OnFriendRequestError(Localized("error_your_uuid"));
    if (_addWait && *_addWait + Pause > Clock::Time()) return;
    _addWait = Clock::Time();
    MVManagers::Backend().social->RequestFriendFromUUID(
        id, WhileAlive(this, &AddFriendMenu::OnRequestSent),
        WhileAlive(this, &AddFriendMenu::OnFriendRequestError));
    TooltipsHandler::HideTooltips();
}

void AddFriendMenu::OnRequestSent() {
    _idInputField->GetInputField().SetText("");
    if (_isInAddMenu) Bttn_AddBurgerMenu();
}

void AddFriendMenu::OnFriendRequestError(const std::string& error) {
    _addWait.reset(); // the corrected code may go at once
    if (!error.empty() && _idInputField->object->IsActiveInScene()) _idInputField->OnError(error);
}

void AddFriendMenu::Bttn_AddBurgerMenu() {
    bool open = _isInAddMenu = !_isInAddMenu;
    Tweens::Cancel(*_addBurgerMenu);
    _addBurgerMenu->SetActive(true);
    _addBurgerMenuIcon->SetActive(true);
    if (open) {
        _addBurgerMenu->transform.SetLocalScale(0.2f);
        _idInputField->GetInputField().Focus();
    }
    Tweens::Scale(*_addBurgerMenu, open ? 1 : 0.2f, 0.1f)
        .With(open ? Ease::Spring : Ease::QuadIn)
        .OnComplete([=, this] {
            _addBurgerMenu->SetActive(open);
            _addBurgerMenuIcon->SetActive(open);
        });

    _backBttn->SetActive(open);
    MVSceneloader::instance->ShowBackButton(!open);
    Image& shade = *_addBurgerBackground;
    shade.Get<Button>()->SetInteractable(open);
    shade.object->SetActive(true);
    shade.SetAlpha(open ? 0 : 0.5f);
    Tweens::Cancel(shade);
    shade.FadeTo(open ? 0.5f : 0, 0.1f).OnComplete([&shade, open] { shade.object->SetActive(open); });
    TooltipsHandler::HideTooltips();
}

void AddFriendMenu::Bttn_NativeSocial() {
    MVDebug::Log("Open native social", MVLogType::LOG);
    std::string website = MVManagers::Settings()->general_settings.social_website;
    if (website.empty()) website = Configuration::Get().webPage;
    Services::NativeHelpers().Share(
        Localized("share_title"),
        ExtensionMethods::Trim(FillText(Localized("share_text"), website, MVManagers::MyPlayer()->uuid)));
    // This platform shares through the clipboard, which shows nothing by itself.
    TooltipsHandler::ShowTooltip(Localized("social", "invitation_copied"), *shareBttn)
        .SetAnchor(ToolTipAnchor::LEFT) // below it a request may wait for its answer
        .SetAutodisable(3)
        .Start();
}
