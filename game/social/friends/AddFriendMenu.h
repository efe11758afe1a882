#pragma once
#include "engine/scene/Component.h"

class Image;
class InputField;
class MVButton;
class MVInputfield;

// Where the player asks somebody for friendship by their friend ID, and passes on the own one.
class AddFriendMenu : public Component {
public:
    // Brings what is typed into the form ABCD-EFGH-IJKL.
    void OnTypeFriendID(InputField& idInputfield);
    void OnFriendRequestError(const std::string& error);

    // Opens or closes it.
    void Bttn_AddBurgerMenu();
    void Bttn_SendFriendRequest();
    void Bttn_NativeSocial();

    void OnStarted() override;

private:
    static constexpr size_t _spacePosition[] = {4, 9}, _idLength = 14;

    void OnRequestSent();

    Ref<Object> _addBurgerMenu, _addBurgerMenuIcon, _backBttn, shareBttn;
    Ref<Image> _addBurgerBackground;
    Ref<MVButton> _addFriendBttn;
    Ref<MVInputfield> _idInputField;
    bool _isInAddMenu = false;
    std::optional<double> _addWait; // when the last request was sent

    SCENE_FIELDS(_addBurgerMenu, _addBurgerMenuIcon, _backBttn, shareBttn, _addBurgerBackground,
                 _addFriendBttn, _idInputField)
    SCENE_OPERATIONS(Bttn_AddBurgerMenu, Bttn_SendFriendRequest, Bttn_NativeSocial)
};
