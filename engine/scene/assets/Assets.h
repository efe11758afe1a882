#pragma once
#include "engine/core/threads/ActionQueue.h"
#include "engine/scene/assets/Asset.h"
#include <functional>

class Object;
class Template;

// Finds assets by name: the path below assets/, or for templates below assets/templates/, without the file's
// ending: "materials/smoke". A file that holds several gives each by its id: "cars/colors#red".
class Assets {
public:
    // Raises an error when it is missing or faulty.
    template <class T> static AssetPtr<T> Load(const std::string& name) {
        return AssetPtr<T>(Load(*ClassKey<T>::info, name));
    }
    static std::shared_ptr<Asset> Load(const SceneClass& type, const std::string& name);
    // All names in a file that holds several assets, in its order.
    static std::vector<std::string> Names(const std::string& file);

    // Full path of a file below assets/.
    static std::string Path(const std::string& name);
    static std::string Read(const std::string& name);
    // What the build has made for the game lies beside the program.
    static std::string BakedPath(const std::string& name);
    static void UnloadUnused();

    // What links have asked for. A frame brings it before its late updates, or its picture would lack it.
    static inline ActionQueue wanted;
};

// Names an asset that is loaded when it is first wanted. Whoever asks meanwhile is called once it is there;
// a failed load logs a line and calls the failure action, if there is one.
class AssetLinkBase {
public:
    std::string name;

    bool IsEmpty() const { return name.empty(); }

protected:
    using Callback = std::function<void(std::shared_ptr<Asset>)>;
    void Load(const SceneClass& type, Callback onLoaded, std::function<void()> onFailed) const;

private:
    friend class Assets;
    struct Request;
    mutable std::shared_ptr<Request> request;
};

template <class T> class AssetLink : public AssetLinkBase {
public:
    AssetLink() = default;
    explicit AssetLink(std::string assetName) { name = std::move(assetName); }

    // Inside the call, whatever it takes; none for an empty link.
    AssetPtr<T> LoadNow() const { return IsEmpty() ? nullptr : Assets::Load<T>(name); }
    // Inside the call when it is loaded already, else soon after it, in the order asked for.
    void Load(std::function<void(AssetPtr<T>)> onLoaded, std::function<void()> onFailed = {}) const {
        AssetLinkBase::Load(
            *ClassKey<T>::info,
            [onLoaded = std::move(onLoaded)](std::shared_ptr<Asset> asset) {
                onLoaded(AssetPtr<T>(std::move(asset)));
            },
            std::move(onFailed));
    }
};

// A copy of a template that is loaded by reference. It arrives soon, never inside the call, and is dropped
// without a callback when the parent has died meanwhile.
void InstantiateLater(const AssetLink<Template>& link, Object& parent, std::function<void(Object&)> onDone,
                      std::function<void()> onFailed = {});
