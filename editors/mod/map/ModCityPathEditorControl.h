#pragma once
#include "editors/mod/map/EditedMapScene.h"
#include "engine/Handler.h"

class ModCityPathEditorUIPanel;

// The editor of an era's cities and roads. It lives on the root of its map. Each action changes the EraMap, and Refresh
// shows all of it anew.
class ModCityPathEditorControl : public Component {
public:
    // Takes the whole screen, and shows the main panel again when it ends or cannot begin. era: from 1.
    static void Initialize(int era);
    // Saves nothing.
    void UnInitialize();

    ModCityPathEditorControl(EraMap map, EditedMapScene& scene) : m_map(std::move(map)), m_scene(scene) {}

    Names CityNames() const { return m_map.Cities()->Keys(); }
    bool IsSaved() const; // on the disk
    bool IsShowPath() const { return m_isShowPath; }
    // Empty when none is selected.
    std::string SelectedCity() const { return m_selected ? m_selected->city : ""; }

    void Save(Callback onSaving = {});
    void AddCity();
    void AddCityLike(const std::string& model);
    void ChooseCityToDelete();
    void DeleteCity(std::string name); // asks first
    void RestoreCity();
    void FindCity();
    // The last step since the map was opened or saved. A drag is one.
    void Undo();
    bool CanUndo() const { return !m_steps.empty(); }
    bool HasRoadBetween(const std::string& one, const std::string& other) const {
        return m_map.HasRoadBetween(one, other);
    }
    Names WithoutRoadTo(const std::string& city) const { return m_map.WithoutRoadTo(city); }
    void AddPath(const std::string& fromCity, const std::string& toCity);
    void ImportPath(int era);
    void ShowPath(bool isShow);
    // On what is selected. For a city the first opens its form, and the second deletes one of its roads.
    void AddPoint();
    void DeletePoint();
    // False when nothing was selected.
    bool ReleaseSelection();

private:
    // What moves with the pointer.
    struct Held {
        PointInfo point;
        Vec2 offset;        // from the pointer
        bool isNew = false; // a city that waits for a tap to be put down
    };

    void Created() override;
    void LateStep() override;
    void Select(std::optional<PointInfo> point);
    void Refresh();
    void NoteStep();
    void ForgetSteps();
    std::string Hint(const std::optional<EditedMapScene::Hit>& hit) const;

    void OnPress(bool isDown);
    void OnDrag(Vec3 way);
    void OnTap();
    void MoveHeld();

    void StageAndSave(Callback onSaving);
    void EditCity(std::string name);
    void OnCityEditOK(const std::string& oldName, const std::string& name);
    void ChooseRoadToDelete(const std::string& city);
    void DeletePath(int sequence);
    void OfferToDeleteStrayRoads();

    EraMap m_map;
    EraMap::Drawing m_latest;
    std::vector<EraMap::Drawing> m_steps; // what each has changed
    Ref<EditedMapScene> m_scene;
    Ref<ModCityPathEditorUIPanel> m_panel;
    std::optional<PointInfo> m_selected;
    std::optional<Held> m_held;
    bool m_isShowPath = true, m_showsSaved = true;
};
