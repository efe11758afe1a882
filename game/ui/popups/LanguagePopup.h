#pragma once
#include "engine/scene/assets/Assets.h"
#include "game/core/localization/Language.h"
#include "game/ui/popups/BasePopup.h"
#include <functional>

class LanguageBttn;
class Template;

// Offers all languages of the game, the device's own one first.
class LanguagePopup : public BasePopup {
public:
    void SetPopup(bool set) override;
    void Bttn_Back() override;
    void SetBackBttnAction(std::function<void()> action) { onBack = std::move(action); }
    static std::vector<Language> GetSortedSupportedLanguages();

private:
    void Instantiate();
    void SetToCurrentLangauge();
    void SetLanguage(Language language);

    AssetPtr<Template> languageBttnTemplate;
    Ref<Object> languageBttnsParent;
    std::vector<Ref<LanguageBttn>> languageBttns;
    std::function<void()> onBack;

    SCENE_FIELDS(languageBttnTemplate, languageBttnsParent)
};
