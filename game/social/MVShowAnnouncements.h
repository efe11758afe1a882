#pragma once
#include "engine/scene/Component.h"

// The panel with news and private messages.
class MVShowAnnouncements : public Component {
public:
    static inline Ref<MVShowAnnouncements> instance;

    // To be built anew.
    void ClearMessagesAndAnnouncements() {}
};
