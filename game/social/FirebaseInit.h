#pragma once

// Prepares the analytics service.
class FirebaseInit {
public:
    static void SetAutoLogAppEvents(bool set);
};
