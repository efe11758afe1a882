#include "game/core/storage/LoadHelper.h"

void LoadHelper::LoadStringFromAssert(const std::string& assetFile,
                                      std::function<void(const std::string&)> onResultReady) {
    Files::Load(assetFile).Then([onResultReady = std::move(onResultReady)](const Task<std::string>& task) {
        onResultReady(task.HasValue() ? task.Value() : "");
    });
}
