#pragma once
#include "engine/Files.h"
#include "records/RecordHeadInfo.h"
#include "records/RecordSection.h"

#include <pugixml.hpp>

// One saved game: two XML documents in one container. The head is the first three lines; the body holds the sections.
// What cannot be done throws, with a text for the player.
class RecordFile {
public:
    // A snapshot of the current world, which shares nothing with it.
    explicit RecordFile(RecordHeadInfo head);
    // Checks the container and both documents, but not what the sections hold.
    explicit RecordFile(const Bytes& file);

    // Unpacks no more than it must, and so sees no damage further on.
    static RecordHeadInfo PeekHead(const Bytes& file);

    // Of all that a snapshot of the current world would hold: it changes when that does.
    static size_t Fingerprint();

    const RecordHeadInfo& Head() const { return m_head; }
    // The same in all saves of one campaign, those made in its challenges among them.
    std::string Campaign() const;
    bool IsChallenge() const;
    // False until a campaign's first map is shown, when only the orders of one capital would be lost.
    bool HasBegun() const;
    // The slow part of saving; for a worker. It uses the snapshot up, and refuses one that would not load.
    Bytes Pack();
    // Fills the current world, which must be an empty one.
    void Restore() const;

private:
    RecordHeadInfo m_head;
    pugi::xml_document m_body;
    std::vector<std::pair<pugi::xml_node, RecordSection::Writing>> m_copies; // each with the node that keeps its place
};
