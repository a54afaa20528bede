#pragma once
#include "editors/mod/rules/EditType.h"
#include "editors/mod/rules/EditedTables.h"
#include "world/Pointers.h"

using FieldDescriptions = OrderedMap<std::string, FieldDescription>; // by Property

FieldDescriptions DescriptionsOf(const std::string& configName);
// Hardly anybody edits it: forms fold it away.
bool IsRare(const FieldDescription& description);
// A copy to begin a new record with, without what belongs to that one person or thing.
TableRecord WithoutPersonal(const TableRecord& record, const FieldDescriptions& descriptions);
// The fields of a whole copy that still tell the life of its model. Not the face: without one he would be a stranger.
Names LifeCopiedFrom(const TableRecord& model, const TableRecord& copy, const FieldDescriptions& descriptions);

// A record while it is edited: a copy, with a field for all that is described, and which of them are shown.
// An objection is what the player is told; the empty one is none.
class RecordForm {
public:
    // Without a `keyName` the first field that is shown is the key.
    RecordForm(const std::string& configName, std::string keyName, TableRecord record, TableMapPtr table);

    TableRecord Data;

    const std::string& ConfigName() const { return m_configName; }
    const std::string& KeyName() const { return m_keyName; }
    const std::string& OldKey() const { return m_oldKey; } // empty for a record that is being added
    TableMap& Table() const { return *m_table; }
    const Names& Fields() const { return m_fields; } // the rare ones last
    size_t CountRare() const;
    const FieldDescription& DescriptionOf(const std::string& field) const;
    // The items of a list are numbered.
    std::string LabelOf(const std::string& field) const;
    // Of a list that may grow and shrink: the game reads an XML file's list to its end.
    bool IsSlot(const std::string& field) const;
    // Among the items of its list, from 1.
    int PlaceOf(const std::string& field) const;

    // The least that no record of the table has for its key.
    std::string FreeNumber() const;

    std::string ObjectionToName(const std::string& name) const;
    std::string ObjectionToNumber(const std::string& field, const std::string& text) const;
    std::string Objection() const;
    // A magic's description with its new power in the place of the former one; empty when that doesn't stand there.
    std::string NoteWithNewPower() const;
    // Puts the record into the table, in the place of its old key. Answers the new one.
    std::string Commit();

private:
    const EditedColumn* ColumnOf(const std::string& field) const;
    void AddField(const std::string& property, const TableRecord& record);
    std::string ObjectionToField(const std::string& field, const std::string& value) const;

    std::string m_configName, m_keyName, m_oldKey;
    const EditedTable* m_about; // none for a form that belongs to no table
    TableMapPtr m_table;
    std::string m_formerPower;
    FieldDescriptions m_descriptions;
    Names m_fields;
};
