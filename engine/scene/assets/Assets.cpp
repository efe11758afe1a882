/*
 * Loads assets by name and shares them through one cache. Assets::Load looks there first, then
 * reads a data file or asks the class, and keeps the result. Links and InstantiateLater put jobs
 * into Assets::wanted instead, and their callbacks run with the job. The cache holds a share of
 * each asset until UnloadUnused finds that nobody else does.
 */
#include "engine/scene/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/SceneFile.h"
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

// Copies of a link made after its first Load share this, and with it the asset and those waiting.
struct AssetLinkBase::Request {
    std::shared_ptr<Asset> asset;
    struct Waiter {
        Callback onLoaded;
        std::function<void()> onFailed;
    };
    // They belong to the load that is under way, and go with it when the queue is cleared.
    std::weak_ptr<std::vector<Waiter>> waiters;
};

namespace {

// Data assets are known by name alone: a field may ask for one by its class or by a base class.
using AssetKey = std::pair<const SceneClass*, std::string>;

struct Cache {
    std::map<AssetKey, std::shared_ptr<Asset>> loaded;
    // Keys of the loads now on the call stack, to notice an asset that needs itself.
    std::set<AssetKey> loading;
};

Cache& GetCache() {
    // Not deleted at exit, so that static objects destroyed late can still reach it.
    static Cache& cache = *new Cache;
    return cache;
}

std::shared_ptr<Asset> Find(const AssetKey& key) {
    auto found = GetCache().loaded.find(key);
    // A destroyed asset counts as missing, so the next Load reads it anew.
    if (found == GetCache().loaded.end() || !Entity::IsAlive(found->second->GetIdentity())) return nullptr;
    return found->second;
}

// Files every asset of the file at once: the id "red" in "cars/colors" becomes "cars/colors#red",
// and one without an id takes the file's name.
void LoadDataFile(const std::string& file) {
    for (auto& [id, asset] : SceneFile::ReadAssets(Assets::Read(file + ".xml"), file)) {
        asset->name = id.empty() ? file : file + "#" + id;
        // A living entry stays, so that earlier and later users share the same object.
        if (!Find({nullptr, asset->name})) GetCache().loaded[{nullptr, asset->name}] = asset;
    }
}

}

std::string Assets::Path(const std::string& name) {
    static const std::filesystem::path folder = [] {
        // Beside the sources of the build, wherever the program is started from.
        for (auto place = std::filesystem::canonical("/proc/self/exe").parent_path();
             place != place.root_path(); place = place.parent_path())
            if (std::filesystem::is_directory(place / "assets")) return place / "assets";
        throw Error("the folder assets is missing");
    }();
    return (folder / name).lexically_normal();
}

static std::string ReadFile(const std::filesystem::path& path, const std::string& name) {
    std::ifstream stream(path, std::ios::binary);
    std::error_code problem;
    // With an error code this doesn't throw, and a missing file gets the message below.
    auto size = std::filesystem::file_size(path, problem);
    if (!stream || problem) throw Error("there is no file " + name);
    std::string content(size_t(size), '\0');
    if (!stream.read(content.data(), std::streamsize(size))) throw Error(name + " cannot be read");
    return content;
}

std::string Assets::Read(const std::string& name) { return ReadFile(Path(name), name); }
std::string Assets::BakedPath(const std::string& name) {
    static const auto folder = std::filesystem::canonical("/proc/self/exe").parent_path() / "baked";
    return folder / name;
}

// Ends the error message with the names the file does hold, such as ", only cars/colors#red
// cars/colors#blue".
static std::string Others(const SceneClass& type, const std::string& name) {
    if (!type.IsDataAsset()) return "";
    std::string others;
    for (const std::string& other : Assets::Names(name.substr(0, name.find('#')))) others += " " + other;
    return ", only" + others;
}

std::shared_ptr<Asset> Assets::Load(const SceneClass& type, const std::string& name) {
    AssetKey key(type.IsDataAsset() ? nullptr : &type, name);
    std::shared_ptr<Asset> asset = Find(key);
    if (!asset) {
        // If a needs b and b needs a, the second Load of a finds its key here and stops the
        // endless loop.
        if (!GetCache().loading.insert(key).second) throw Error(name + " contains itself");
        struct Done {
            const AssetKey& key;
            // Runs when loading throws as well; otherwise a later try would be taken for a cycle.
            ~Done() { GetCache().loading.erase(key); }
        } done{key};
        if (type.IsDataAsset()) {
            LoadDataFile(name.substr(0, name.find('#')));
            asset = Find(key);
        } else if ((asset = type.LoadAsset(name))) {
            asset->name = name;
            GetCache().loaded[key] = asset;
        }
    }
    // Data assets are filed without their class, so one of an unrelated class can turn up under
    // the name and is refused here.
    if (!asset || (asset->sceneClass && !asset->sceneClass->IsKindOf(type)))
        throw Error("there is no " + type.name + " named " + name + Others(type, name));
    return asset;
}

std::vector<std::string> Assets::Names(const std::string& file) {
    std::vector<std::string> names;
    for (auto& [id, asset] : SceneFile::ReadAssets(Assets::Read(file + ".xml"), file))
        names.push_back(file + "#" + id);
    return names;
}

// A use count of 1 means that only the cache holds it. If a texture is passed before the material
// that holds it, the first round frees the material and the next one the texture.
void Assets::UnloadUnused() {
    // What one of them held may be free only after it has gone.
    while (std::erase_if(GetCache().loaded, [](auto& entry) { return entry.second.use_count() == 1; }) > 0) {
    }
}

void AssetLinkBase::Load(const SceneClass& type, Callback onLoaded, std::function<void()> onFailed) const {
    if (!request) request = std::make_shared<Request>();
    if (request->asset && Entity::IsAlive(request->asset->GetIdentity())) return onLoaded(request->asset);
    Request::Waiter asker{std::move(onLoaded), std::move(onFailed)};
    // Joins the load under way. If the queue was cleared, its list is gone and a new job is added.
    if (auto earlier = request->waiters.lock()) return earlier->push_back(std::move(asker));
    auto waiters = std::make_shared<std::vector<Request::Waiter>>(1, std::move(asker));
    request->waiters = waiters;
    // The job holds the request, the list and a copy of the name, so the link itself may go
    // meanwhile.
    Assets::wanted.Add([request = request, waiters, &type, name = name] {
        Log::Guarded("asset", [&] { request->asset = Assets::Load(type, name); });
        // Closed before the callbacks run: one that calls Load again must not add to the list
        // being walked.
        request->waiters.reset();
        for (auto& waiter : *waiters) {
            // Guarded one by one, so that an error in one callback doesn't keep the others from
            // theirs.
            Log::Guarded("asset", [&] {
                if (request->asset)
                    waiter.onLoaded(request->asset);
                else if (waiter.onFailed)
                    waiter.onFailed();
            });
        }
    });
}

void InstantiateLater(const AssetLink<Template>& link, Object& parent, std::function<void(Object&)> onDone,
                      std::function<void()> onFailed) {
    // One queue for all, so that copies arrive in the order asked for.
    Assets::wanted.Add([name = link.name, parent = Ref(&parent), onDone = std::move(onDone),
                        onFailed = std::move(onFailed)] {
        // Stays empty when loading throws inside the guard, which leads to onFailed. A dead parent
        // returns before anything is loaded.
        AssetPtr<Template> loaded;
        if (!parent) return;
        Log::Guarded("template", [&] { loaded = Assets::Load<Template>(name); });
        if (loaded)
            onDone(loaded->Instantiate(parent.Get()));
        else if (onFailed)
            onFailed();
    });
}
