#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Template;

// Makes a scene that can be opened in place of the first one. It has the game started, and shows its contents
// once the game's data are there. All this happens without the backend, so no account is ever touched.
class DeveloperScene : public Component {
public:
    static constexpr std::string_view Names[] = {"CarViewer", "SignInTester", "RaceTester"};

    void OnStarted() override;

private:
    Routine ShowIE();

    std::vector<AssetPtr<Template>> contents;

    SCENE_FIELDS(contents)
};
