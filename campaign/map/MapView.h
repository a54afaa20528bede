#pragma once
#include "engine/Object.h"
#include "engine/draw/Picture.h"

#include <map>
#include <optional>

class Countryside;
class Dashes;
class FlagFloatControl;
class MapGround;
class RealmLand;
class SpriteRenderer;

// A map with its roads and places. It shows what it is told, and knows no campaign. Its object is turned over, so that
// what stands on it has the map's own coordinates: from the upper left corner, y downwards.
class MapView : public Component {
public:
    // Sorting orders. Within one, what stands further south is drawn later.
    enum Layer { GroundLayer, CloudLayer, PlaceLayer, ArmyLayer, NameLayer };

    struct Place {
        std::string name;
        Vec2 position;
        std::string shape; // its own picture, or those of its land by level; else the one of its level
        int level = 0;
        std::optional<int> flag;     // none without owner
        Color land = Palette::Clear; // his; clear: that of the flag
        bool isHidden = false;
        bool isFaint = false; // nobody can go there
        bool isFree = false;  // for anybody to take, as its plate says
        bool operator==(const Place&) const = default;
    };

    // Below the "Scene Root". Without a picture the ground is plain.
    static MapView& Build(PicturePtr picture, Vec2 size);
    static std::vector<PicturePtr> PlacePictures();

    Vec2 Size() const { return m_size; }
    void SetPicture(PicturePtr picture);
    // Each is a line through its points.
    void SetRoads(const std::vector<std::vector<Vec3>>& roads);
    // Of armies, over the roads.
    Dashes& Ways();
    // Adds it or changes it; cheap when it is as it was, or has only moved.
    void SetPlace(size_t index, const Place& place);
    void SetPlaceCount(size_t count);
    // Between owners, by the colours of their land.
    void SetWars(const std::vector<std::pair<Color, Color>>& wars);
    void SetOwnLand(Color color);
    // Over all land; water, places and names keep their colours.
    void SetSeason(Color color);
    // On peaks and roofs. It falls and melts slowly, but lies there at once on a new map.
    void SetSnowy(bool isSnowy) { m_isSnowy = isSnowy; }
    // By its picture, flag or name.
    std::optional<size_t> PlaceAt(Vec2 point) const;
    std::optional<size_t> NameAt(Vec2 point) const;
    // In the middle of each picture, in the scene.
    std::vector<Vec3> Places() const;
    void SetFlagsStill(bool isStill);
    // It rises a little and is lit, and the note stands behind its name; the one before sinks back.
    void SetPointed(std::optional<size_t> index, const std::string& note = {});
    void SetOnFire(size_t index, float seconds);

    // A new child that stands upright.
    Object& AddUpright(std::string name);
    // A plate like those of the places, for whatever else has a name. Its owner puts it where it belongs, each frame.
    Ref<Object> AddPlate();
    // Below that point, clear of the names of places and of whatever has had its plate before.
    void PutPlate(Object& plate, Vec2 above) const;
    static bool IsOnPlate(const Object& plate, Vec2 point);
    // Waving, with the frames of that row of ThingsFlags, or else with the bandits'.
    static FlagFloatControl& AddFlag(Object& parent, int number, Layer layer);
    // Whether a sprite on the map covers the point, counted as at least so wide and high.
    bool Covers(const SpriteRenderer& sprite, Vec2 point, float leastUnits = 0) const;

private:
    struct Shown {
        Place place;
        Ref<SpriteRenderer> picture;
        Ref<FlagFloatControl> flag;
        Rect flagBox; // on the map, from the place
        Ref<Object> label;
        Ref<SpriteRenderer> light; // while it is raised
        Ref<SpriteRenderer> snow;  // none before the first winter
        float raised = 0;          // from 0 to 1
    };

    void LateStep() override;
    void Remove(Shown& shown);
    Color Add(Shown& shown); // answers its owner's colour
    void AddLabel(Shown& shown, Color owner);
    void ShowNote(const std::string& note) const; // of the place that is pointed at
    static void PutPlate(Object& plate, Vec2 above, float scale);
    void Put(Shown& shown, float nameScale) const;
    void UncoverFlags(const Shown& shown) const;
    static void Raise(Shown& shown, bool isPointed);
    void LetSnow();

    Vec2 m_size;
    Ref<MapGround> m_ground;
    Ref<Countryside> m_land;
    Ref<RealmLand> m_realms;
    Ref<Object> m_names;
    std::vector<Shown> m_places;
    std::map<PicturePtr, PicturePtr> m_snowOn; // the pictures of places
    bool m_isSnowy = false;
    std::optional<float> m_snow; // as it is shown, from 0 to 1
    std::optional<size_t> m_pointed;
    std::string m_note;
};
