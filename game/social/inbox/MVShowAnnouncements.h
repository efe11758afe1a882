#pragma once
#include "engine/scene/Component.h"

// The panel with news and private messages. The game doesn't have it yet, and says so.
class MVShowAnnouncements : public Component {
public:
    enum class Tab { ANNOUNCEMENTS, PRIVATEMESSAGES };

    static inline Ref<MVShowAnnouncements> instance;

    void SetAnnouncementsScreen(bool open, Tab tab);
    // The badges of its tabs.
    void SetHighlight(int /*announcements*/, int /*messages*/) {}
    void OnAnnouncementsChanged() {}
    // To be built anew.
    void ClearMessagesAndAnnouncements() {}
};
