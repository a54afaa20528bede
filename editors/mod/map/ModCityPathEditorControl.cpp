/*
 * Runs the editing of an era's cities and roads: it turns presses, drags, taps and the panel's
 * buttons into changes of one EraMap. After a change, Refresh notes an undo step and shows map and
 * panel anew, usually by way of Select. Two states steer the input: what is selected, and what is
 * held and so moves with the pointer. While something is held no step is noted, which makes a
 * whole drag one step. Forms and questions answer later through callbacks, so these carry their
 * own copies of names and numbers.
 */
#include "editors/mod/map/ModCityPathEditorControl.h"

#include "campaign/map/MapCameraControl.h"
#include "core/pack/ResourcesManager.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/ModEditorPanel.h"
#include "editors/mod/map/ModCityPathEditorUIPanel.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/ModConfigEditPropertyPanel.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"
#include "ui/mods/MainMenuPanel.h"
#include "ui/toolkit/FadePanel.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/QuitGuard.h"
#include "ui/toolkit/ScrollViewPanel.h"

#include <fmt/format.h>

namespace {

constexpr float FadeSeconds = 0.4f; // the map's picture is decoded meanwhile

void BackToWorkshop() {
    MainBG::Show();
    ModEditorPanel::Show();
}

} // namespace

void ModCityPathEditorControl::Initialize(int era) {
    // Before the scene is opened, which takes the era for its tables and picture from here.
    EditedEra::Instance().TimesIndex = era;
    std::optional<EraMap> map = EraMap::Load();
    if (!map) {
        BackToWorkshop();
        return MessageBox::Show(fmt::format(
            "本时期的城市表 Times{0}_City 或道路表 Times{0}_Path 缺失或已损坏。\n请还原备份，或重新导入。", era));
    }
    EditedMapScene& scene = EditedMapScene::Open();
    // On the scene's root, so that closing the scene ends this component as well.
    scene.Owner().AddComponent<ModCityPathEditorControl>(std::move(*map), scene);
    FadePanel::Instance().FadeIn(FadeSeconds);
}

void ModCityPathEditorControl::Created() {
    QuitGuard::Instance().Watch(this, "地图的修改", [this] { return m_map.HasChanges(); });
    InputManager& input = InputManager::Instance();
    input.AddOnPressEvent(Owner(), {this, [this](Ref<Object>, bool isDown) { OnPress(isDown); }});
    input.AddOnDragEvent(Owner(), {}, {this, [this](Ref<Object>, Vec3 way) { OnDrag(way); }}, {});
    input.AddOnClickEvent(Owner(), {this, &ModCityPathEditorControl::OnTap});
    m_panel = ModCityPathEditorUIPanel::Show(*this);
    m_scene->FitCamera(m_map);
    // Before the first Refresh: NoteStep would otherwise find the map different from the empty
    // m_latest, and offer an undo to a map with nothing in it.
    ForgetSteps();
    Refresh();
    OfferToDeleteStrayRoads();
}

void ModCityPathEditorControl::UnInitialize() {
    ModCityPathEditorUIPanel::DestroyView();
    // This destroys the object the component lives on, so nothing after it may touch a member.
    m_scene->Close();
    BackToWorkshop();
    ResourcesManager::Instance().UnloadUnusedAssets();
}

void ModCityPathEditorControl::LateStep() {
    if (!m_panel) return m_scene->Close(); // another screen has taken all views away
    const auto isUndo = [](const Stroke& stroke) { return stroke.control && stroke.key == Key('z'); };
    if (std::ranges::any_of(Input::Strokes(), isUndo) && Views::IsWithinReach(m_panel->Owner())) Undo();
    // Forms can save or stage changes without passing through Refresh, so the mark is compared in
    // each frame.
    if (IsSaved() != m_showsSaved) Refresh();
    const bool isOnMap = Input::PointerIsInWindow() && !Views::ScreenCovers(Input::Pointer());
    // A new city follows the pointer with no button down; a point that was already there moves by
    // OnDrag.
    if (m_held && m_held->isNew && isOnMap) MoveHeld();

    std::optional<EditedMapScene::Hit> hit;
    // No hit is looked for during a drag, so no other grip lights up as the pointer passes over
    // it.
    if (isOnMap && !InputManager::Instance().IsMouseMove()) hit = m_scene->HitAt(m_scene->PlaceUnder(Input::Pointer()));
    m_scene->ShowHovered(hit ? std::optional(hit->point) : std::nullopt);
    m_panel->ShowHint(Hint(hit));
}

std::string ModCityPathEditorControl::Hint(const std::optional<EditedMapScene::Hit>& hit) const {
    // What is in hand comes before what is under the pointer: a new city lies right there and
    // would otherwise be described as a hit.
    if (m_held && m_held->isNew) {
        const std::string &city = m_held->point.city, king = m_map.KingOf(city);
        return "点击地图，放下「" + city + "」" + (king.empty() ? "" : "，它属于「" + king + "」");
    }
    if (m_held && InputManager::Instance().IsMouseMove()) {
        const Vec2 place = m_map.PlaceOf(m_held->point);
        return fmt::format("位置 {}, {}", int(place.x), int(place.y));
    }
    if (!hit)
        return m_isShowPath ? "拖动平移，滚轮缩放；点选圆点后可拖动它" : "道路已隐藏；拖动平移，滚轮缩放";
    const std::string what = hit->point.IsCity() ? "「" + hit->point.city + "」" : "路径点";
    if (m_selected == hit->point) return "拖动以移动" + what + (hit->isOnGrip ? "" : "，点击以修改其信息");
    return hit->isOnGrip ? "点击以选中" + what + "，再拖动它" : "点击以修改" + what + "的信息";
}

void ModCityPathEditorControl::Select(std::optional<PointInfo> point) {
    m_selected = std::move(point);
    // Let go before Refresh, which notes no step while something is held.
    m_held.reset();
    // A selection is marked by the overlay, which is off while roads are hidden.
    if (m_selected) m_isShowPath = true;
    Refresh();
}

bool ModCityPathEditorControl::ReleaseSelection() {
    const bool hadOne = bool(m_selected);
    Select({});
    return hadOne;
}

void ModCityPathEditorControl::NoteStep() {
    EraMap::Drawing now = m_map.Drawn();
    // m_latest is the map after the last step, m_steps what came before. After changes from A to B
    // to C, the steps are A and B and the latest is C; Undo then restores B and leaves A.
    if (now != m_latest) m_steps.push_back(std::exchange(m_latest, std::move(now)));
}

void ModCityPathEditorControl::ForgetSteps() {
    m_latest = m_map.Drawn();
    m_steps.clear();
}

void ModCityPathEditorControl::Undo() {
    NoteStep(); // a new city that is still in hand
    if (m_steps.empty()) return;
    // The restored drawing becomes the latest before Select refreshes, so the undo isn't noted as
    // a step itself.
    m_latest = std::move(m_steps.back());
    m_steps.pop_back();
    m_map.Restore(m_latest);
    Select({});
}

void ModCityPathEditorControl::Refresh() {
    if (!m_held) NoteStep();
    m_scene->Show(m_map, m_selected, m_isShowPath);
    m_showsSaved = IsSaved();
    m_panel->ShowState(m_map, m_showsSaved);
    m_panel->ShowPathButton(m_map, m_held ? std::nullopt : m_selected); // or they might be in the way
    if (m_selected) m_panel->KeepClear(m_scene->OnCanvas(m_map.PlaceOf(*m_selected)));
}

void ModCityPathEditorControl::OnPress(bool isDown) {
    // A new city stays in hand through press and release, also while the map is dragged; OnTap
    // puts it down.
    if (m_held && m_held->isNew) return;
    // A release, or a new press, ends the drag. It is let go before Refresh runs, so the whole way
    // is noted as one step.
    if (std::exchange(m_held, {})) Refresh();
    if (!isDown) return;
    const Vec2 place = m_scene->PlaceUnder(Input::PressedAt());
    const auto hit = m_scene->HitAt(place);
    // Only what is already selected can be dragged; otherwise the drag moves the map. The offset
    // keeps the point from jumping: at 100, pressed at 103, it is -3, and a pointer at 113 moves
    // the point to 110.
    if (hit && m_selected == hit->point) m_held = {hit->point, m_map.PlaceOf(hit->point) - place};
}

void ModCityPathEditorControl::OnDrag(Vec3 way) {
    // The camera goes against the pointer, so that the map seems to go with it.
    m_held && !m_held->isNew ? MoveHeld() : MapCameraControl::Instance().OnMouseMove(way * -1);
}

// What lies beside the picture may come nearer, but nothing leaves it.
void ModCityPathEditorControl::MoveHeld() {
    const Vec2 from = m_map.PlaceOf(m_held->point), to = m_scene->PlaceUnder(Input::Pointer()) + m_held->offset;
    const auto within = [](float at, float before, float length) {
        // With a width of 1000, a point at 1200 may go down to 0 but not above 1200. Once it is at
        // 900, the upper limit is 1000. Places are kept as whole numbers.
        return std::clamp(std::round(at), std::min(before, 0.0f), std::max(before, length));
    };
    m_map.Move(m_held->point, {within(to.x, from.x, m_scene->Size().x), within(to.y, from.y, m_scene->Size().y)});
    m_selected = m_held->point;
    Refresh();
}

void ModCityPathEditorControl::OnTap() {
    if (m_held) { // still held after the release: a new city
        // Once more, for the exact place of the tap; then let go before Refresh, so that adding
        // and placing the city are one step.
        MoveHeld();
        m_held.reset();
        return Refresh();
    }
    const auto hit = m_scene->HitAt(m_scene->PlaceUnder(Input::Pointer()));
    // A tap on a city's picture or name opens its form, one on a grip selects, and one on nothing
    // clears the selection.
    if (hit && !hit->isOnGrip) return EditCity(hit->point.city);
    Select(hit ? std::optional(hit->point) : std::nullopt);
}

void ModCityPathEditorControl::EditCity(std::string name) {
    // The name is taken by value because this clears m_selected, from which AddPoint passes it.
    Select({});
    ModConfigEditPropertyPanel::Show("City", "NAME", m_map.Cities()->ValueOr(name), m_map.Cities(),
                                     {this, [this, name](std::string newName) { OnCityEditOK(name, newName); }},
                                     !IsSaved());
}

// After a rename the form saves the pack, with all cities as they are now: the roads must go along.
void ModCityPathEditorControl::OnCityEditOK(const std::string& oldName, const std::string& name) {
    if (name != oldName) {
        m_map.FollowRename(oldName, name);
        m_map.Stage();
        // Undo can't go back past a rename, as the earlier drawings were made under the old name.
        ForgetSteps();
    }
    Refresh();
}

void ModCityPathEditorControl::AddCity() {
    // The first city serves as the model; with no cities there is none, and nothing happens.
    if (!m_map.Cities()->empty()) AddCityLike(m_map.Cities()->begin()->first);
}

void ModCityPathEditorControl::AddCityLike(const std::string& model) {
    // Runs once the form is confirmed. The city is held with no offset, so it sits right under the
    // pointer until OnTap puts it down.
    const auto takeInHand = [this](std::string name) {
        m_selected = PointInfo{name};
        m_held = {{name}, {}, true};
        m_isShowPath = true;
        Refresh();
    };
    ModConfigEditPropertyPanel::Show("City", "NAME", m_map.NewCityLike(model), m_map.Cities(), {this, takeInHand},
                                     false, model);
    Select({});
}

void ModCityPathEditorControl::ChooseCityToDelete() {
    // With none left, AddCity would have no model to start from.
    if (m_map.Cities()->size() < 2) return MessageBox::Show("最后的城市不能删除!");
    ScrollViewPanel::Show("选择删除的城市", CityNames(), {this, &ModCityPathEditorControl::DeleteCity});
    ScrollViewPanel::TypeToSearch();
}

void ModCityPathEditorControl::DeleteCity(std::string name) {
    const auto remove = [this, name] {
        m_map.DeleteCity(name);
        Select({});
    };
    const size_t roads = m_map.CountRoadsOf(name);
    const std::string withRoads = roads ? fmt::format("\n通往它的 {} 条道路会一起删除。", roads) : "";
    MessageBox::Warn("确定要删除城市「" + name + "」吗？" + withRoads, {this, remove}, {"删除", ""});
}

void ModCityPathEditorControl::RestoreCity() {
    const Names lost = m_map.LostCities();
    if (lost.empty()) return MessageBox::Show("没有可恢复的城市：游戏原有的都在。");
    const auto restore = [this](std::string name) {
        m_map.BringBackCity(name);
        Select(PointInfo{name});
        m_scene->GlideTo(m_map.PlaceOf(*m_selected));
    };
    ScrollViewPanel::Show("恢复删掉的城市", lost, {this, restore});
    ScrollViewPanel::TypeToSearch();
}

void ModCityPathEditorControl::FindCity() {
    const auto show = [this](std::string name) {
        Select(PointInfo{name});
        m_scene->GlideTo(m_map.PlaceOf(*m_selected));
    };
    ScrollViewPanel::Show("寻城", CityNames(), {this, show});
    ScrollViewPanel::TypeToSearch();
}

void ModCityPathEditorControl::AddPath(const std::string& fromCity, const std::string& toCity) {
    // Selects what the map returns for the new road; the next line needs that selection for the
    // place to glide to.
    Select(m_map.AddPath(fromCity, toCity));
    m_scene->GlideTo(m_map.PlaceOf(*m_selected));
}

void ModCityPathEditorControl::ImportPath(int era) {
    if (!m_map.ImportPath(era))
        return MessageBox::Show(fmt::format("该时期的道路表 Times{}_Path 缺失或已损坏，道路未作改动。", era));
    // Refreshes, which makes the import one step for Undo. The camera is fitted after it, as the
    // new roads may reach beside the picture.
    ShowPath(true);
    m_scene->FitCamera(m_map);
    OfferToDeleteStrayRoads();
}

// They have no grip to be deleted by.
void ModCityPathEditorControl::OfferToDeleteStrayRoads() {
    const auto remove = [this] {
        m_map.DeleteStrayRoads();
        Refresh();
    };
    if (const size_t count = m_map.CountStrayRoads())
        MessageBox::Warn(fmt::format("有 {} 条道路通往本时期没有的城市，无法显示。\n删除它们吗？", count),
                         {this, remove}, {"删除", "原样保留"});
}

void ModCityPathEditorControl::ShowPath(bool isShow) {
    // Clearing the selection keeps the flag just set, while a later selection turns the roads on
    // again.
    m_isShowPath = isShow;
    Select({});
}

void ModCityPathEditorControl::AddPoint() {
    if (!m_selected) return;
    if (m_selected->IsCity()) return EditCity(m_selected->city);
    m_map.AddPointAfter(*m_selected);
    Refresh();
}

void ModCityPathEditorControl::DeletePoint() {
    if (!m_selected) return;
    if (m_selected->IsCity()) return ChooseRoadToDelete(m_selected->city);
    // The map refuses to take a road's last point; then the whole road is offered. Its number is
    // copied, as the selection may have changed by the time of the answer.
    if (m_map.DeletePoint(*m_selected)) return Select({});
    MessageBox::Warn("该点不能删除!\n一条路至少要有一个路径点。\n要删除整条路吗？",
                     {this, [this, road = m_selected->road] { DeletePath(road); }}, {"删除道路", ""});
}

void ModCityPathEditorControl::ChooseRoadToDelete(const std::string& city) {
    OrderedMap<std::string, int> numbers; // by the row's name
    TextMap notes;
    for (const PathInfo& road : m_map.Roads()) {
        if (!road.Touches(city)) continue;
        const std::string end = "通往 " + (road.Start == city ? road.End : road.Start);
        std::string row = end;
        // Rows are keys, so they must differ: a second road to the same city gets （第 2 条） after
        // its name, a third （第 3 条）.
        for (int twin = 2; numbers.Contains(row); ++twin) row = fmt::format("{}（第 {} 条）", end, twin);
        numbers.Add(row, road.Sequence);
        notes.Add(row, fmt::format("Sequece {}. 从 {} 到 {}", road.Sequence, road.Start, road.End));
    }
    const auto ask = [this, numbers](std::string row) {
        // The list gives back only the row's text, and this finds the road's number again.
        const int number = numbers.ValueOr(row);
        const PathInfo& road = m_map.Road(number);
        MessageBox::Warn("确定要删除「" + road.Start + "」到「" + road.End + "」的道路吗？",
                         {this, [this, number] { DeletePath(number); }}, {"删除", ""});
    };
    ScrollViewPanel::Show("请选择要删除的路径", numbers.Keys(), {this, ask}, {},
                          [notes](const std::string& row) { return notes.ValueOr(row); });
}

void ModCityPathEditorControl::DeletePath(int sequence) {
    m_map.DeletePath(sequence);
    Select({});
}

void ModCityPathEditorControl::Save(Callback onSaving) {
    const Names cutOff = m_map.NewlyCutOff();
    // onSaving is passed along and not called here, so returning from the warning neither saves
    // nor runs it.
    if (cutOff.empty()) return StageAndSave(onSaving);
    MessageBox::Warn("「" + Join(cutOff, "」「") + "」没有道路，军队进不去，也出不来。\n仍要保存吗？",
                     {this, [this, onSaving] { StageAndSave(onSaving); }}, {"仍要保存", "返回修改"});
}

void ModCityPathEditorControl::StageAndSave(Callback onSaving) {
    // A copy of the whole map from before Stage, so that takeBack can put back everything that
    // staging changed.
    const auto takeBack = [this, map = m_map] {
        m_map = map;
        Refresh();
    };
    const auto save = [this, onSaving] {
        ForgetSteps(); // the generals of a deleted city are free now
        // Last, because it may be UnInitialize, which destroys this component.
        onSaving();
    };
    ModEditorHelper::StageAndSave([this] { return m_map.Stage(); }, save, {this, takeBack});
}

bool ModCityPathEditorControl::IsSaved() const {
    // Changes can wait in two places: in the map, not staged yet, or staged but not saved.
    return !m_map.HasChanges() && !ModEditorHelper::HasUnsaved();
}
