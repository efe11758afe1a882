#pragma once

class Object;

// Gives screen objects the sizes and places that their groups and fitters ask for. What has changed is laid
// out once a frame, before it is drawn; who needs the result earlier asks for it.
class Layout {
public:
    // Sizes and places in this subtree are final on return.
    static void Rebuild(Object& object);
    // The same for everything that has changed, canvases included.
    static void RebuildAll();

private:
    static void FitSizes(Object& object, int axis);
    // True when a width was changed after the widths had been settled.
    static bool Place(Object& object, int axis);
};
