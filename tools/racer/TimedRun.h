#pragma once

class Content;
class Json;

// The seconds that somebody who knows it needs by hand, on average, for a race of the backend with a type of
// car at a level, with its points spread evenly; infinite when it does not finish.
float TimedRun(const Content& content, const Json& plan, const Json& type, int level);
