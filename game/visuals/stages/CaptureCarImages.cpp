#include "game/visuals/stages/CaptureCarImages.h"
#include "engine/core/threads/Background.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Object.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/NewCarRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/storage/IOHelpers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include <algorithm>

REGISTER_COMPONENT(CaptureCarImages);

// The height at which the stage stands, far from everything else.
static constexpr float StageHeight = 10000;
// Each takes a megabyte, and more on the graphics chip. The others are read again when they are wanted.
static constexpr size_t RememberedImages = 32;
// Since one was wanted last. Cars that are edited, scrapped or seen once leave theirs behind.
static constexpr int FileHours = 336;
// Making it takes as long as a picture does, and pictures come in rows.
static constexpr int FramesToKeepTarget = 120;

// An edited car has another name, and so a new picture.
std::string CaptureCarImages::GetCarTextureName(const BaseCarData& car) {
    return car.gsID() + "_" + car.unicar()->Get3DModelKey() + "_" + std::to_string(car.iteration);
}

// The name holds texts of the backend, which must not lead out of the folder.
static std::string FileOf(std::string name) {
    std::ranges::replace_if(
        name, [](char c) { return c == '/' || c == '\\' || (c >= 0 && c < 32) || c == 127; }, '_');
    return "cars/" + name + ".png";
}

void CaptureCarImages::OnStarted() {
    IOHelpers::DeleteFilesOlderThanHours("cars", "*.png", Files::Depth::Top, FileHours);
    if (!MVManagers::instance) return; // cars are viewed without the backend
    MVGameSparksHandler& backend = MVManagers::Backend();
    backend.newCars->onNewCar.Add(this, [](auto& car) { SaveCarImage(car); });
    backend.playerLoad->onNewVersion.Add(this, ResetAllSavedImages);
}

void CaptureCarImages::GetCarTexture(const BaseCarData& car, OnReturn onReturn) {
    if (!instance->Serve(car, onReturn)) instance->wishes.push_back({car, std::move(onReturn)});
}

void CaptureCarImages::GetCarTexture(const Ptr<Car>& car, OnReturn onReturn) {
    GetCarTexture(*car->carData, std::move(onReturn));
}

void CaptureCarImages::GetUnicarTexture(const std::string& uni_key, OnReturn onReturn) {
    GetCarTexture(*MVCarHandler::GetUnicarCarData(uni_key), std::move(onReturn));
}

void CaptureCarImages::GetCarSprite(const BaseCarData& car, OnSprite onReturn) {
    GetCarTexture(car, [onReturn = std::move(onReturn)](const AssetPtr<Texture>& texture) {
        if (texture && onReturn) onReturn(MakeAsset<Sprite>(texture, Vec2(0.5f, 1)));
    });
}

void CaptureCarImages::GetUnicarSprite(const std::string& uni_key, OnSprite onReturn) {
    GetCarSprite(*MVCarHandler::GetUnicarCarData(uni_key), std::move(onReturn));
}

void CaptureCarImages::SaveCarImage(const Ptr<Car>& car) { instance->SaveSpeceficCar(*car->carData, true); }

// False when this frame has no time left for it.
bool CaptureCarImages::Serve(const BaseCarData& car, const OnReturn& onReturn) {
    std::string name = GetCarTextureName(car);
    auto known = std::ranges::find(carImages, name, [](auto& entry) -> auto& { return entry.first; });
    if (AssetPtr<Texture> image = known == carImages.end() ? nullptr : known->second) {
        Remember(name, image);
        onReturn(image);
        return true;
    }
    if (Clock::FrameCount() <= busyUntil) return false;
    SaveCarlistImage(car, false, nullptr, onReturn);
    return true;
}

void CaptureCarImages::OnUpdate() {
    while (!wishes.empty() && Clock::FrameCount() > busyUntil) {
        Wish wish = std::move(wishes.back());
        wishes.pop_back();
        Serve(wish.car, wish.onReturn);
    }
    if (Clock::FrameCount() > busyUntil + FramesToKeepTarget) target = nullptr;
}

// Without an image it is forgotten.
void CaptureCarImages::Remember(const std::string& name, const AssetPtr<Texture>& image) {
    std::erase_if(carImages, [&](auto& entry) { return entry.first == name; });
    if (image) carImages.emplace_back(name, image);
    if (carImages.size() > RememberedImages) carImages.erase(carImages.begin());
}

static void SaveAside(const std::string& file, Picture picture) {
    Background::Run([file, picture = std::move(picture), folder = Folders::Data()] {
        return std::optional(Files::Write(file, picture.EncodePng(), folder));
    }).Then([file](const Task<bool>& saved) {
        if (!saved.HasValue() || !saved.Value())
            MVDebug::Log("Could not save file. " + file, MVLogType::ERROR, true);
    });
}

void CaptureCarImages::SaveSpeceficCar(const BaseCarData& car, bool overwrite, OnReturn onReturn) {
    SaveCarlistImage(car, overwrite, nullptr, std::move(onReturn));
}

void CaptureCarImages::SaveSpeceficCarWithOverwriteModel(const BaseCarData& car, bool overwrite,
                                                         const AssetLink<Template>& model,
                                                         OnReturn onReturn) {
    SaveCarlistImage(car, overwrite, &model, std::move(onReturn));
}

void CaptureCarImages::SaveCarImages() {
    for (auto& car : MVCarHandler::playerCarlist) SaveCarlistImage(*car->carData, false, nullptr, {});
}

void CaptureCarImages::ResetAllSavedImages() {
    if (instance) {
        for (auto& [name, image] : instance->carImages)
            if (image) image->Destroy();
        instance->carImages.clear();
    }
    Files::DeleteFolder("cars");
}

void CaptureCarImages::SaveCarlistImage(const BaseCarData& car, bool overwrite,
                                        const AssetLink<Template>* model, OnReturn onReturn) {
    std::string name = GetCarTextureName(car);
    auto bytes = overwrite ? std::nullopt : Files::ReadBytes(FileOf(name));
    if (auto picture = bytes ? Picture::Decode(*bytes) : std::nullopt) {
        Files::Touch(FileOf(name));
        auto image = MakeAsset<Texture>(std::move(*picture));
        busyUntil = std::max(busyUntil, Clock::FrameCount());
        Remember(name, image);
        if (onReturn) onReturn(image);
        return;
    }
    busyUntil = Clock::FrameCount() + 1; // the next frame is left to what moves
    Remember(name, nullptr);
    CarSpawner::SpawnCarModelRaw(model ? *model : carHandler->Get3DModelRefrence(car), *carParent,
                                 [this, car, name, onReturn = std::move(onReturn)](Car3DModel& spawned) {
                                     AssetPtr<Texture> image = TakePicture(spawned, car);
                                     Remember(name, image);
                                     SaveAside(FileOf(name), image->Read());
                                     if (onReturn) onReturn(image);
                                 });
}

AssetPtr<Texture> CaptureCarImages::TakePicture(Car3DModel& model, const BaseCarData& car) {
    struct Cleanup {
        CaptureCarImages& stage;
        Object& model;
        ~Cleanup() {
            stage.captureCamera->target = nullptr;
            stage.captureCamera->background = Camera::Background::Sky;
            stage.captureCamera->SetEnabled(false);
            model.DestroyNow();
            stage.cameraSetupObj->SetActive(false);
        }
    } cleanup{*this, *model.object};
    if (!target)
        target = MakeAsset<RenderTexture>(RenderTexture::Settings{
            .width = imageWidth, .height = imageHeight, .samples = 8, .name = "CaptureCar"});
    captureCamera->background = Camera::Background::Color;
    captureCamera->backgroundColor = Color(0, 0, 0, 0);
    model.ScaleBy(model.largeCar ? 75 : 100);
    cameraSetupObj->SetActive(true);
    model.SetCar(car);
    model.SetShouldCheckTrackVariant(false);
    model.CreateShadow(false);
    captureCamera->target = target;
    LeftCornorCar(model);
    captureCamera->Render();
    return MakeAsset<Texture>(target->Read());
}

// All cars stand on one line, whatever their size.
void CaptureCarImages::LeftCornorCar(Car3DModel& model) {
    const Renderer& body = model.GetCarBodyRenderer();
    Bounds bodyBounds = body.MeshBounds();
    float lowHeight = model.largeCar ? 0 : model.renders.at(3)->MeshBounds().Size().y;
    Transform& eye = captureCamera->GetTransform();
    model.GetTransform().SetLocalPosition(Vec3(0));
    eye.SetLocalPosition(captureCamLocalpos);
    captureCamera->viewport = {{0, 0}, {1, 1}};
    Vec3 place = body.GetTransform().Position();
    Vec3 size = bodyBounds.Size() * Vec3(1, -1, 1), reach = carParent->transform.Rotation() * size;
    float ground = std::min(model.renders.at(3)->GetTransform().Position().y,
                            model.renders.at(2)->GetTransform().Position().y) -
                   lowHeight / 2;
    Vec3 corner(place.x - bodyBounds.center.x + reach.x / 2, ground,
                place.z - bodyBounds.center.z + reach.z / 2);
    float depth = captureCamera->ToViewport(corner).z;
    model.GetTransform().SetLocalPosition({0, 0, corner.z / 2});
    eye.SetLocalPosition({captureCamLocalpos.x + 0.1f * depth,
                          captureCamLocalpos.y - 0.375f * (ground - StageHeight), captureCamLocalpos.z});
}
