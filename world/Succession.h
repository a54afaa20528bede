#pragma once
#include <string>

// How much of the old force a new one takes over besides people, cities and armies; each includes the one before.
// The stock of items is never inherited.
enum class Inheritance {
    Banner, // its flag and its place in the lists
    Feuds,  // its enemies, and its closeness to others
    Alliances,
};

// Among the ruler's generals who are at liberty: his child, else the ablest. Empty when there is none.
std::string FindHeir(const std::string& kingName);

// The one way in which a force ends. Its generals, prisoners, cities and armies pass to `heir`: to that force if there
// is one (the bandits, say), else to a new one under the general of that name, who must be serving the old and
// takes his throne name. With an empty name they are left to themselves: cities without owner, generals and prisoners
// free.
void TransferForce(std::string kingName, std::string heir, Inheritance inheritance);
