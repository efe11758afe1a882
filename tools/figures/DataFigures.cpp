/*
 * Times how long it takes to make all the collections and to read and parse one language file. A
 * first set is made untimed in a fresh home, and two frames follow it. Only then do the ten timed
 * runs begin, each of which makes a set of its own.
 */
#include "engine/files/Folders.h"
#include "engine/files/PassingHome.h"
#include "engine/scene/Loop.h"
#include "game/data/LanguageFile.h"
#include "game/data/collections/MVAccessoryManager.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/data/collections/MVToolboxManager.h"
#include "game/data/collections/MVTrackManager.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/collections/MVVehiclePerformanceSettingsManager.h"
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
    PassingHome home;
    // The first time the built-in copies come, and are stored.
    Collections first;
    Loop::Frame(1.0 / 60);
    Loop::Frame(1.0 / 60);
    return ShortestOf(10, [] {
        // The set is also destroyed within the timed run, while the first one lives on outside.
        // The language text is read from its file each time, so reading counts as well as parsing.
        Collections again;
        std::string text = Files::ReadText("localization/ru_localization.json", Folders::BuiltIn()).value();
        JsonHelper::SafeDeserializeObject<LanguageFile>(text);
    });
});
