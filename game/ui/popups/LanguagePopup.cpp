#include "game/ui/popups/LanguagePopup.h"
#include "engine/core/Device.h"
#include "engine/scene/assets/Template.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/ui/popups/LanguageBttn.h"

REGISTER_COMPONENT(LanguagePopup, BasePopup);

void LanguagePopup::SetPopup(bool set) {
    if (set) {
        if (languageBttns.empty()) Instantiate();
        SetToCurrentLangauge();
    }
    BasePopup::SetPopup(set);
}

void LanguagePopup::Instantiate() {
    for (Language language : GetSortedSupportedLanguages()) {
        auto& button = *languageBttnTemplate->Instantiate(languageBttnsParent.Get()).Get<LanguageBttn>();
        button.SetToLanguage(language);
        button.AddActionOnPress([=, this] { SetLanguage(language); });
        languageBttns.emplace_back(&button);
    }
}

void LanguagePopup::SetToCurrentLangauge() {
    for (auto& button : languageBttns) button->SetSelected();
}

std::vector<Language> LanguagePopup::GetSortedSupportedLanguages() {
    std::vector<Language> languages = GameVersionHelper::GetVersionHelper().SupportedLanguages();
    if (auto own = LocalizationManager::MapSystemLanguageToGameLanguage(Device::Language())) {
        std::erase(languages, *own);
        languages.insert(languages.begin(), *own);
    }
    return languages;
}

void LanguagePopup::SetLanguage(Language language) {
    LocalizationManager::instance->SetLanguage(language, MVManagers::Backend().backendSettingsForGameSparks);
    Bttn_Back();
}

void LanguagePopup::Bttn_Back() {
    BasePopup::Bttn_Back();
    if (onBack) onBack();
}
