#pragma once

class Mortal;
class Object;

// Scripts come with MODs, so whatever happens at their call is not the player's own doing.
class Untrusted {
public:
    // Around a call of a script.
    Untrusted() { ++s_depth; }
    Untrusted(const Untrusted&) = delete;
    ~Untrusted() { --s_depth; }

    // Also in the native code that the script calls.
    static bool IsRunning() { return s_depth > 0; }

    // From now on only the player can read or work this object and all below it.
    static void KeepOut(Object& object);
    // Whether a script runs, and this object or component is kept from it.
    static bool IsKeptFrom(const Mortal* mortal);

    // For a new object: remembers whether a script has asked for it.
    static void NoteMaker(Object& object);
    // Also what lies below such an object, but nothing that is the player's own.
    static bool HasMade(const Object& object);

private:
    static inline constinit thread_local int s_depth = 0; // workers run no scripts
};
