#include "game/social/inbox/MVShowAnnouncements.h"
#include "game/ui/message/FeatureDisabled.h"

REGISTER_COMPONENT(MVShowAnnouncements);

void MVShowAnnouncements::SetAnnouncementsScreen(bool open, Tab) {
    if (open) FeatureDisabled::Show();
}
