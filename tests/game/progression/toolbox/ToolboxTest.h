#pragma once
#include "engine/files/Records.h"
#include "engine/ui/text/Text.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/CarData.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/buttons/MVButton.h"
#include "tests/ScreenCheck.h"
#include "tests/game/shell/lobby/LobbyTest.h"

// A player in the lobby, over which rewards are shown.
class ToolboxTest : public LobbyTest {
protected:
    ToolboxTest() {
        MVMessage::canShowPlayerMessages = true;
        for (Pass(2); MVMessage::IsShowingMessage(); Pass(0.5)) Hub().HideMessageBackBttn();
    }

    static MVMessage& Hub() { return *MVMessage::instance; }
    // All that can be read in it, each text before a "|".
    static std::string Texts(const Object& object) {
        std::string all;
        for (auto* label : object.GetAllInChildren<TextLabel>())
            if (!label->GetText().empty()) all += label->GetText() + "|";
        return all;
    }
    static std::string Tooltip() { return Texts(*Hub().tooltipsHandler->object); }
    void Press(const Object& button) {
        ButtonHold& hold = *button.Get<ButtonHold>();
        if (hold.IsInteractable())
            button.Get<MVButton>()->OnAnimateUpCompleted.Raise();
        else
            hold.OnInactivePress();
        Pass(0.5);
    }
    void Speak(Language language) {
        LocalizationManager::currentLanguage = language;
        LocalizationManager::instance->SetLanguage(false);
        Pass(0.5);
    }
};
