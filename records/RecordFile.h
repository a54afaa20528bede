#pragma once
#include "engine/Files.h"
#include "engine/Geometry.h"
#include "records/RecordHeadInfo.h"
#include "records/RecordSection.h"

#include <pugixml.hpp>

// Who held what in a saved game, for a map of it.
struct SavedRealms {
    struct Force {
        std::string Name;
        int FlagNum = 0, Index = 0;
    };
    struct Place {
        std::string Name, King;
        int Rate = 0;
        Vec3 Pos;
        bool IsHide = false;
    };
    int era = 0;
    std::vector<Force> forces;
    std::vector<Place> places;
};
DESCRIBE(SavedRealms::Force, Name, FlagNum, Index)
DESCRIBE(SavedRealms::Place, Name, King, Rate, Pos, IsHide)

// One saved game: two XML documents in one container. The head is the first three lines; the body holds the sections.
// What cannot be done throws, with a text for the player.
class RecordFile {
public:
    static constexpr size_t MostBytes = 16 << 20;

    // A snapshot of the current world, which shares nothing with it.
    explicit RecordFile(RecordHeadInfo head);
    // Checks the container and both documents, but not what the sections hold.
    explicit RecordFile(const Bytes& file);

    // Unpacks no more than it must, and so sees no damage further on.
    static RecordHeadInfo PeekHead(const Bytes& file);

    // Of all that a snapshot of the current world would hold: it changes when that does.
    static size_t Fingerprint();

    const RecordHeadInfo& Head() const { return m_head; }
    SavedRealms Realms() const;
    // The same in all saves of one campaign.
    std::string Campaign() const;
    // Tells one automatic save from all others; empty in those of former releases.
    std::string AutomaticSave() const;
    // Since its era began, or in the campaign that waits for the end of a challenge, if that is more; in the saves of
    // former releases endless.
    int YearsPlayed() const;
    // False for the save that founds a campaign: nobody has played it yet.
    bool HasBegun() const;
    // Of a file: that the player has got no further since.
    bool HoldsPresent() const;
    // The slow part of saving; for a worker. It uses the snapshot up, and refuses one that would not load.
    Bytes Pack();
    // Fills the current world, which must be an empty one.
    void Restore() const;

private:
    void WriteCopies();

    RecordHeadInfo m_head;
    pugi::xml_document m_body;
    std::vector<std::pair<pugi::xml_node, RecordSection::Writing>> m_copies; // each with the node that keeps its place
};
