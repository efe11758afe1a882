#pragma once
#include "engine/core/Log.h"
#include "engine/core/Ptr.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/Files.h"

// Reads the files that ship with the game. They arrive in a later frame, also when the screen that asked has
// gone meanwhile.
namespace LoadHelper {

// An empty text when there is no such file.
void LoadStringFromAssert(const std::string& assetFile,
                          std::function<void(const std::string&)> onResultReady);

// T has a Read(BinaryReader&). None when the bytes are anything but a T.
template <class T> Ptr<T> CastBytesToObject(std::string_view bytes) {
    try {
        BinaryReader reader(bytes);
        auto record = Make<T>();
        record->Read(reader);
        if (reader.IsAtEnd()) return record;
    } catch (const Error& error) {
        Log::Warning(std::string("a record could not be read: ") + error.what());
    }
    return nullptr;
}

template <class T>
void LoadBinaryFromAsset(const std::string& assetFile, std::function<void(Ptr<T>)> onResultReady) {
    Files::Load(assetFile).Then([onResultReady = std::move(onResultReady)](const Task<std::string>& task) {
        onResultReady(task.HasValue() ? CastBytesToObject<T>(task.Value()) : nullptr);
    });
}

}
