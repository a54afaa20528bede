/*
 * Gathers the words by which a picture can be found: each picture's key leads to the names of the
 * people, kings, items or skills that use it. NamesOfPictures picks one of three collectors by the
 * edit type. Each reads its tables anew and mostly appends to the text already under a key, so
 * that records which share a picture are all found by it. Faces and flags are collected over the
 * eras from 1 to `eras`; icons don't depend on them.
 */
#include "editors/mod/tables/PictureNames.h"

#include "config/LuaDataManager.h"
#include "editors/mod/ModPictures.h"
#include "editors/mod/rules/EditedTables.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/EditKinds.h"

namespace {

// A table that can't be loaded counts as empty, so the names from the others are still collected.
TableMap Read(const std::string& path, const std::string& key) {
    return ModEditorHelper::LoadConfig(path, key).value_or(TableMap{});
}

// The picture "a1" of "Bo" adds "Bo " under "SHAPE/A1". Upper case lets differently spelled
// references meet in one entry.
void Note(TextMap& names, const std::string& picture, const std::string& name) {
    if (!picture.empty() && !name.empty()) names[ToUpper("Shape/" + picture)] += name + " ";
}

TextMap OfFaces(int eras) {
    TextMap names;
    for (int era = 1; era <= eras; ++era)
        for (const auto& [name, general] : Read(LuaDataManager::EraFile(era, "General"), "NAME"))
            Note(names, general.ValueOr("FACE"), name);
    const EditedTable& facesByYear = EditedTable::Named("GeneralFace");
    for (const auto& [name, row] : Read(facesByYear.path, facesByYear.key))
        for (const auto& [field, face] : row)
            if (ListNameOf(field) == "Face") Note(names, face, name);
    // Those of people who are in no era.
    for (const auto& [face, name] : ModEditorHelper::BuiltInNames("portraits")) names.Add(face, name);
    return names;
}

// What is written on each, and whose it is.
TextMap OfFlags(int eras) {
    TextMap names, pictures; // pictures: by the flag's number
    // The flags must come first: a king's row holds only a flag number, which `pictures` turns
    // into the key. A number without a flag is passed over below.
    for (const auto& [number, flag] : Read("Config/dm02/Things_Flags", "Sequence")) {
        const std::string picture = GetAnimPath(flag.ValueOr("Wait"), flag.ValueOr("Directory"));
        pictures.Add(number, picture);
        names[picture] += flag.ValueOr("FLAGS") + " ";
    }
    for (int era = 1; era <= eras; ++era)
        for (const auto& [king, row] : Read(LuaDataManager::EraFile(era, "King"), "NAME"))
            if (const std::string* picture = pictures.Find(row.ValueOr("FLAGNUM"))) names[*picture] += king + " ";
    return names;
}

TextMap OfIcons() {
    TextMap names;
    for (const auto& [name, item] : Read("Config/dm02/Item", "Name")) Note(names, item.ValueOr("Sprite"), name);
    // These rows are keyed by number, so the name comes from a field, unlike that of an item.
    for (const char* table : {"Config/dm02/Magic", "Config/dm02/Wise"})
        for (const auto& [id, skill] : Read(table, "Sequence"))
            Note(names, skill.ValueOr("Icon"), skill.ValueOr("NAME"));
    return names;
}

} // namespace

TextMap NamesOfPictures(EditType type, int eras) {
    switch (type) {
    case EditType::GeneralFace: return OfFaces(eras);
    case EditType::KingFlag: return OfFlags(eras);
    case EditType::ObjectIcon: return OfIcons();
    default: return {};
    }
}
