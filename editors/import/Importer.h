#pragma once
#include "engine/Geometry.h"
#include "engine/Job.h"

#include <optional>
#include <string>
#include <vector>

// One of the player's files on its way into a MOD.
struct ImportFile {
    enum class Kind {
        Picture, // see ShpHandler.h
        Tables,  // see INIHandler.h
        Text,
        Archive, // an entry as it is
        Loose,   // copied into the MOD's folder
    };

    Kind kind;
    std::string path;
    std::string target; // its key in the pack; of tables its name, and of a loose one its path in the MOD's folder
    Vec2 size, foot;    // of a picture that must have just this size; see ShpHandler.h
};

struct ImportReport {
    bool isSaved = false;
    int imported = 0;
    std::vector<std::string> leftOut; // "file: why", each also in the log
    std::vector<std::string> emptied; // tables for which their INI file has no section
    int fitted = 0;                   // tables; see BuiltInTables.h

    bool HaveAllFailed() const { return imported == 0 && !leftOut.empty(); }
    // For the player: how many files came in, and what was left out.
    std::string Text() const;
};

namespace Dm02ToModHandler {

// Imports a player's folder, at any depth, into the open pack and saves that in the MOD's folder `destDir`:
//   .ini             tables; only those at the top
//   .shp .png .jpg   pictures, named by their path without its extension
//   .xml .txt        texts, likewise; not those at the top, nor the pictures' ".info.txt"
//   .assetbundle     as they are
//   .mp3 .wav        copied into the MOD's "Music" and "Sound"
//   .lua             copied to the same path, and so are view templates
// A link that leads out of the folder is left out. It works on all cores behind the progress view. A file that fails is
// left out; when all do, nothing is saved. A save that fails is told, and what has been read waits in the open pack for
// the next one, as it does when the job is stopped.
Job Import(std::string srcDir, std::string destDir, bool isCompressed, ImportReport& report);
// The same for these files. Of two with one target the later holds.
Job Import(std::vector<ImportFile> files, std::string destDir, bool isCompressed, ImportReport& report);

// What Import would make of the file with this path below the folder; none for one that it passes over.
std::optional<ImportFile> PlanImport(const std::string& srcDir, const std::string& name);

} // namespace Dm02ToModHandler
