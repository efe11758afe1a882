#include "engine/files/Folders.h"
#include "engine/scene/Loop.h"
#include "game/data/LanguageFile.h"
#include "game/data/MVAccessoryManager.h"
#include "game/data/MVAchievementManager.h"
#include "game/data/MVDriverProgressionManager.h"
#include "game/data/MVToolboxManager.h"
#include "game/data/MVTrackManager.h"
#include "game/data/MVUnicarManager.h"
#include "game/data/MVVehiclePerformanceSettingsManager.h"
#include "tools/figures/Figure.h"

// Each reads its stored copy while it is made.
struct Collections {
    MVUnicarManager unicars;
    MVAchievementManager achievements;
    MVAccessoryManager accessories;
    MVToolboxManager toolboxes;
    MVDriverProgressionManager levels;
    MVVehiclePerformanceSettingsManager performance;
    MVTrackManager tracks;
};

static const Figure data("all collections and one language file are read", "ms", [] {
    Folders::SetHome(std::filesystem::temp_directory_path() / "kestrow-figures");
    // The first time the built-in copies come, and are stored.
    Collections first;
    Loop::Frame(1.0 / 60);
    Loop::Frame(1.0 / 60);
    double shortest = ShortestOf(10, [] {
        Collections again;
        std::string text = Files::ReadText("localization/ru_localization.json", Folders::BuiltIn()).value();
        JsonHelper::SafeDeserializeObject<LanguageFile>(text);
    });
    std::filesystem::remove_all(Folders::Home());
    return shortest;
});
