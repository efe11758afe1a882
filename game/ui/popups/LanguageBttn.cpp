#include "game/ui/popups/LanguageBttn.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/buttons/MVButton.h"

REGISTER_COMPONENT(LanguageBttn);

void LanguageBttn::SetToLanguage(Language language) {
    ThisLanguage = language;
    auto* visuals = MVManagers::instance->colorHandler->GetLanguageVisuals(language);
    if (!visuals) return;
    _languageBttn->SetButtonText(visuals->languageName);
    if (_flagUpper) _flagUpper->SetSprite(visuals->flagUpper);
    if (_flagLower) _flagLower->SetSprite(visuals->flagLower);
}

void LanguageBttn::SetSelected() { SetSelected(ThisLanguage == LocalizationManager::currentLanguage); }

void LanguageBttn::SetSelected(bool set) {
    _selectedBackground->SetEnabled(set);
    SetSelectedColor(set);
}

void LanguageBttn::SetSelectedColor(bool set) {
    ColorHandler& colors = *MVManagers::instance->colorHandler;
    _languageBttn->SetColor(set ? *colors.buttonColorWhite : *colors.buttonColorGray);
}

void LanguageBttn::AddActionOnPress(std::function<void()> onPressAction) {
    _languageBttn->OnAnimateUpCompleted.Replace(std::move(onPressAction));
}
