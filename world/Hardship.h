#pragma once

class KingInfo;

// How hard a force of an era that has just begun is to lead.
enum class Hardship { Light, Fair, Heavy, Crushing };
Hardship HardshipOf(const KingInfo& king);
