using Protocol.Rooms;

namespace Client;

/// <summary>The ways into the shooter scenes that need no room, and out of them.</summary>
public static class OfflineEntry
{
    const string rumbleFtueKey = "rmbl", kArena = "zombie_scene";

    extension(GameManager game)
    {
        /// <summary>The player has not begun the lesson of the rumble yet.</summary>
        public bool ShowRumbleFtueOnPlayTap
        {
            get => !LocalStorage.Instance.HasKey(rumbleFtueKey) || LocalStorage.Instance.GetBool(rumbleFtueKey);
            set => LocalStorage.Instance.SetBool(rumbleFtueKey, value);
        }

        /// <summary>What is played alone has no room that could name it.</summary>
        public GameMap OfflineMap => game.IsZombieMode ? GameMap.ZOMBIE_MAP : GameMap.FTUE_MAP;

        public void QuorrelTutorialScene(bool isTryHero, bool isRumble)
        {
            (game.IsTryHeroTutorial, game.IsRumbleOnboarding) = (isTryHero, isRumble);
            if (!isTryHero)
            {
                game.GoToPumbleWarTutorialScene();
                return;
            }
            game.BeginOfflineScene();
            UIManager.Instance.PushLoadingScreen(isScene: true);
            // who plays the arena again comes back to the arena
            QZUIManager.Instance.LoadSceneAndShowScreen(kArena, false, forceLoadScene: true);
        }

        /// <summary>The lesson, which is also an event that anybody can enter again.</summary>
        public void GoToPumbleWarTutorialScene()
        {
            game.BeginOfflineScene();
            UIManager.Instance.PushLoadingScreen(isScene: true);
            QZUIManager.Instance.LoadGameScene(GameMap.FTUE_MAP);
        }

        public void QuorrelTryHeroScene()
        {
            game.BeginOfflineScene();
            (game.IsTryHeroTutorial, game.IsRumbleOnboarding) = (true, false);
            UIManager.Instance.PushLoadingScreen(isScene: true, game.OfflineMap);
            QZUIManager.Instance.LoadSceneAndShowScreen(kArena, false);
        }

        /// <summary>What is played alone takes neither name nor controls nor camera from the last room.</summary>
        void BeginOfflineScene()
        {
            game.IsPWTutorial = true;
            game.ResetGameData();
        }

        /// <summary>From now on matches have a room again.</summary>
        public void EndOfflineScene()
        {
            game.IsPWTutorial = game.IsTryHeroTutorial = game.IsRumbleOnboarding = game.IsZombieMode = false;
            game.pWPlayerConfig = null;
        }
    }
}
