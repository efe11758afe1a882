#pragma once

// The social network whose login players may link to their account.
class FacebookHandler {
public:
    static void SetAutoLogAppEvents(bool set);
};
