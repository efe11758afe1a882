#pragma once
#include "engine/scene/SceneClass.h"

// Data and pictures that scene objects share. Loaded once, by name; see Assets.
class Asset : public Entity {
public:
    std::string name;
    const SceneClass* sceneClass = nullptr; // of data assets

    // Users of a destroyed asset go on as if they had none.
    void Destroy() { MarkDead(UINT32_MAX); }

    template <class V> void VisitSceneFields(V&) {}
    template <class S> void CopySceneFields(const S&) {}
    template <class S> void VisitSceneOperations(OperationCall&, S&) {}
};

class AssetPtrBase {
public:
    explicit operator bool() const { return asset && Entity::IsAlive(asset->GetIdentity()); }
    const std::shared_ptr<Asset>& Shared() const { return asset; }
    void Assign(std::shared_ptr<Asset> newAsset) { asset = std::move(newAsset); }
    friend bool operator==(const AssetPtrBase&, const AssetPtrBase&) = default;

protected:
    std::shared_ptr<Asset> asset;
};

// Shares an asset; reads as none when that was destroyed.
template <class T> class AssetPtr : public AssetPtrBase {
public:
    AssetPtr() = default;
    AssetPtr(std::nullptr_t) {}
    AssetPtr(std::shared_ptr<Asset> newAsset) { asset = std::move(newAsset); }

    T* Get() const { return *this ? static_cast<T*>(asset.get()) : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!*this) throw Error("an asset that is none was used");
        return static_cast<T&>(*asset);
    }
};

template <class T, class... Args> AssetPtr<T> MakeAsset(Args&&... args) {
    return AssetPtr<T>(std::make_shared<T>(std::forward<Args>(args)...));
}
