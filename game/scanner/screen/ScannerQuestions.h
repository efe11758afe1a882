#pragma once
#include "engine/scene/assets/Asset.h"

class Sprite;

// The messages of the scanner's screen.
namespace ScannerQuestions {

// All charges for greens, or one for a video.
void Refill_Question();
// One that is given now counts at the next visit.
void AskForPermission();
void ShowHowToSpot(const AssetPtr<Sprite>& picture);

}
