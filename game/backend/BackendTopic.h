#pragma once

class MVGameSparksHandler;

// Base of what the backend client keeps together by topic. Its parts live as long as the client, which is as
// long as the game.
class BackendTopic {
public:
    explicit BackendTopic(MVGameSparksHandler& backend) : backend(backend) {}
    BackendTopic(const BackendTopic&) = delete;

protected:
    MVGameSparksHandler& backend;
};
