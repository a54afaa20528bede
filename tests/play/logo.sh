# The game's logo, whole at the first start of a version, later a glimpse; and its film, unless the player has turned that
# off. What ends one of them does nothing else. At a player's first start the game's poem follows.
source "$(dirname "$0")/scripts/helpers/shell.sh"

play --logo <<'END'
play.wait(5)
assert(play.element("LogoScenePanel") and play.screen() == "")
play.key("Escape")
play.wait_for("Prefabs/UI/Movie", 20)
play.wait(2)
play.shot("film")
play.key("Escape")
play.wait_for("登崇丘兮望四方", 1)
play.wait(8)
play.shot("poem")
play.key("Escape")
play.run("helpers/road.lua").menu() -- and no question whether to quit
END

play --logo <<'END'
play.wait(0.5)
assert(play.element("LogoScenePanel"))
play.wait_for("Prefabs/UI/Movie", 0.6)
play.key("Escape")
play.wait_for("StartMenu", 0.2)
GamePublic.SetIsShowFilm(false)
END

play --logo <<'END'
play.wait(0.5)
assert(play.element("LogoScenePanel"))
play.wait_for("StartMenu", 0.6)
GamePublic.SetIsShowFilm(true)
END

# A finger that rests where the first screen will have a button.
sed -i '/LogoOfVersion/s/value="[^"]*"/value="-1"/' "$DUNMERE_HOME/Dunmere/Preferences.xml"
play --logo <<'END'
play.wait(2)
assert(play.element("LogoScenePanel"), "the logo of a new version")
play.drag(1800, 1010, 1800, 1010, 2)
play.wait_for("Prefabs/UI/Movie")
play.drag(1800, 1010, 1800, 1010, 2)
play.run("helpers/road.lua").menu()
END
