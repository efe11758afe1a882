/*
 * Shows a car's picture, which CaptureCarImages hands over by callback, on a tinted ground with an
 * optional level display. The image stays disabled until a picture comes, and the latest request
 * alone may fill it.
 */
#include "game/garage/widgets/CarImage.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/visuals/Grayscale.h"
#include "game/visuals/stages/CaptureCarImages.h"

REGISTER_COMPONENT(CarImage);

void CarImage::SetToCar(const Ptr<Car>& car) {
    if (_carLevel) _carLevel->SetToCar(car, true);
    SetRawImage(nullptr); // rows are used again: the last car must not stand in for this one
    CaptureCarImages::GetCarTexture(car, shown.Only(this, &CarImage::SetRawImage));
}

void CarImage::SetRawImage(const AssetPtr<Texture>& image) {
    // Gives up a request that still waits, so that a late answer can't replace a picture set
    // directly.
    shown.Drop();
    _carImage->SetTexture(image);
    _carImage->SetEnabled(bool(image));
    if (!image) return;
    _carImage->SetNativeSize();
    // A new picture undoes the tint of SetCarColor but keeps the material, so grayscale lasts.
    _carImage->SetColor(Color());
}

void CarImage::SetBackgroundColor(const Color& color) { _carBackgroundImage->SetColor(color); }
void CarImage::SetCarColor(const Color& color) { _carImage->SetColor(color); }
void CarImage::SetCarMaterial(const AssetPtr<Material>& material) { _carImage->SetMaterial(material); }

void CarImage::SetGrayscale(bool set) {
    if (_carLevel) _carLevel->SetGrayscale(set);
    _carBackgroundImage->SetMaterial(GrayscaleMaterial(set));
    _carImage->SetMaterial(GrayscaleMaterial(set));
}
