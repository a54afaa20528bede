/*
 * Picks a portrait by year from a general's row of faces, or keeps his usual face. PresentFace
 * starts from the general, SavedFace from a face alone, by the first row that lists it.
 */
#include "world/OwnFaces.h"

#include "config/LuaDataManager.h"
#include "world/GamePublic.h"

namespace {

// The last one listed whose year has come; before that, the first.
std::string FaceOfYear(const Shared<XMLDataGeneralFace>& row, const std::string& usualFace, int year) {
    // Years and faces pair up by place, so lists of unequal length are ignored.
    if (!row || row->Year.size() < 2 || row->Face.size() != row->Year.size()) return usualFace;
    std::string face = row->Face[0];
    // With years 190, 200 and 210, the year 205 gives the second face.
    for (size_t i = 0; i < row->Year.size(); ++i)
        if (year >= row->Year[i] && !row->Face[i].empty()) face = row->Face[i];
    return face.empty() ? usualFace : face;
}

} // namespace

std::string Utility::PresentFace(const GeneralInfo& general) {
    if (Holds(OwnFaces::Instance().Generals, general.Name)) return general.Face;
    return FaceOfYear(general.RowIn(LuaDataManager::GeneralFace), general.Face, GamePublic::Instance().CurrentYear);
}

std::string Utility::SavedFace(const std::string& face, int year) {
    for (const auto& [name, row] : LuaDataManager::GeneralFace)
        if (Holds(row->Face, face)) return FaceOfYear(row, face, year);
    return face;
}
