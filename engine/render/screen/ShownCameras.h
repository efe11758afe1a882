#pragma once
#include "engine/core/Ref.h"
#include <vector>

class Camera;
class DrawList;
class Fingerprint;
struct View;

// The cameras whose pictures show in the present frame.
class ShownCameras {
public:
    static inline std::vector<Camera*> switchedOn;

    // interface: what is drawn over their pictures.
    static void Choose(const DrawList& interface, const View& screen);
    static const std::vector<Ref<Camera>>& InOrder() { return chosen; }
    static void Draw();
    // On the screen, whether they show or not.
    static void DrawAll();
    // Whether one draws on the screen; whether that is not blurred.
    static bool AreOnScreen();
    static bool ShowEdges();

    // From where one looks; what it sees.
    static void AddPlace(Fingerprint& print, const Camera& camera);
    static void AddScene(Fingerprint& print, const Camera& camera);

private:
    static inline std::vector<Ref<Camera>> chosen;
};
