using Protocol.Rooms;

namespace Client;

/// <summary>Opens the shooter scenes that are played alone, without a room on the server, and resets the game after them.</summary>
public static class OfflineEntry
{
    const string rumbleFtueKey = "rmbl";

    /// <summary>Scene in which heroes can be tried. The zombie mode uses it, too.</summary>
    const string kArena = "zombie_scene";

    extension(GameManager game)
    {
        /// <summary>True until the player has started the rumble tutorial.</summary>
        public bool ShowRumbleFtueOnPlayTap
        {
            get => !LocalStorage.Instance.HasKey(rumbleFtueKey) || LocalStorage.Instance.GetBool(rumbleFtueKey);
            set => LocalStorage.Instance.SetBool(rumbleFtueKey, value);
        }

        /// <summary>Map of the scene that is played without a room.</summary>
        public GameMap OfflineMap => game.IsZombieMode ? GameMap.ZOMBIE_MAP : GameMap.FTUE_MAP;

        /// <summary>Opens the shooter tutorial or, if <paramref name="isTryHero"/> is true, the arena where heroes can be tried.</summary>
        public void QuorrelTutorialScene(bool isTryHero, bool isRumble)
        {
            game.IsTryHeroTutorial = isTryHero;
            game.IsRumbleOnboarding = isRumble;
            if (!isTryHero)
            {
                game.GoToPumbleWarTutorialScene();
                return;
            }
            game.BeginOfflineScene();
            UIManager.Instance.PushLoadingScreen(isScene: true);
            // The player may start the arena again while it is the current scene.
            QZUIManager.Instance.LoadSceneAndShowScreen(kArena, showLoadingAnim: false, forceLoadScene: true);
        }

        public void GoToPumbleWarTutorialScene()
        {
            game.BeginOfflineScene();
            UIManager.Instance.PushLoadingScreen(isScene: true);
            QZUIManager.Instance.LoadGameScene(GameMap.FTUE_MAP);
        }

        /// <summary>Opens the arena where heroes can be tried, from the menus. Within the arena, <c>QuorrelTutorialScene</c> starts it again.</summary>
        public void QuorrelTryHeroScene()
        {
            game.IsTryHeroTutorial = true;
            game.IsRumbleOnboarding = false;
            game.BeginOfflineScene();
            UIManager.Instance.PushLoadingScreen(isScene: true, game.OfflineMap);
            QZUIManager.Instance.LoadSceneAndShowScreen(kArena, showLoadingAnim: false);
        }

        /// <summary>Marks the next scene as offline, and forgets the last room. Otherwise, name, controls and camera would come from that room.</summary>
        void BeginOfflineScene()
        {
            game.IsPWTutorial = true;
            game.ResetGameData();
        }

        /// <summary>Resets the flags of offline scenes: the next match has a room again.</summary>
        public void EndOfflineScene()
        {
            game.IsPWTutorial = game.IsTryHeroTutorial = game.IsRumbleOnboarding = game.IsZombieMode = false;
            game.pWPlayerConfig = null;
        }
    }
}
