#pragma once

class Material;
class Object;

// What anybody may ask of the race or test drive that is there, without knowing how it is run.
class CurrentRace {
public:
    static inline CurrentRace* instance = nullptr; // none outside of races

    virtual ~CurrentRace() {
        if (instance == this) instance = nullptr;
    }
    // The track comes after the scene, if it can be loaded.
    virtual bool HasTrack() const = 0;
    virtual bool HasTrackFailed() const = 0;
    virtual bool IsReversedRun() const = 0;
    // The player has no eyes for anything else.
    virtual bool IsDriving() const = 0;
    // None before they are there.
    virtual Object* PlayersCar() const = 0;
    virtual Object* Eye() const = 0;
    virtual const Material& GhostMaterial() const = 0;
    // Draws unseen what would be new to the graphics chip.
    virtual void Rehearse() const = 0;
};
