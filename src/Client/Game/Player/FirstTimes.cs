using VelMora;

namespace Client;

/// <summary>Tells which parts of the game a new player is ready for, and keeps the earlier progress of missions.</summary>
public static class FirstTimes
{
    static readonly PlayerOwned<Dictionary<string, int>> updateMissionList = new(() => []);

    const int kFewMatches = 3;

    static int MatchesPlayed => ProfileStats.Mine.GetTotalMatchesPlayed();

    extension(GameManager game)
    {
        public bool IsFirstMatch() => MatchesPlayed < 1;

        /// <summary>True once the player has finished a few matches.</summary>
        public bool KnowsTheGame() => MatchesPlayed >= kFewMatches;

        /// <summary>True once the season pass is open to the player.</summary>
        public bool UnlockBattelPass() => MatchesPlayed >= GameSettingsManager.ConfigDetails.BattlePassFTUECount;

        /// <summary>Whether to show missions and their rewards. True once the season pass is open to the player.</summary>
        public bool ShowMissionAutoClaim() => game.UnlockBattelPass();

        /// <summary>Whether to show the tutorial for crates. It is only for players who still have a single hero with hardly any upgrades.</summary>
        /// <param name="checkCrate">True to show it only if there is a crate to unlock.</param>
        public bool CanCrateFTUEPlay(bool checkCrate)
        {
            if (CrateTutorial.IsOff) return false;
            if (game.HeroManager?.CurrentHeroInventory is not { } heroes || heroes.GetCurrentHero() is not { } current) return false;
            bool hasSingleHero = heroes.GetUnlockedHeros().Count == 1;
            bool hasFewUpgrades = current.Configuration.StarLevel <= GameSettingsManager.ConfigDetails.UpgradeFtueLevel;
            if (!hasSingleHero || !hasFewUpgrades) return false;
            return !checkCrate || game.CrateManager?.GetCrateSlotToUnlock() != null;
        }

        /// <summary>Whether to show the tutorial for the season pass. It waits for other tutorials to end.</summary>
        public bool CanBattlePassFTUEPlay()
        {
            if (CrateTutorial.IsSkipped || !game.UnlockBattelPass() || game.CanCrateFTUEPlay(checkCrate: true)) return false;
            bool isOtherRunning = CrateTutorial.Instance?.IsTutorialPlaying() == true || TutorialManager.Instance?.IsTutorialInProgress() == true;
            return !isOtherRunning;
        }

        /// <summary>Earlier progress of missions by id. The results of a match show how far the missions have advanced since.</summary>
        public Dictionary<string, int> UpdateMissionList => updateMissionList.Value;
        public void UpdateMissionsInfo(string missionId, int value) => updateMissionList.Value[missionId] = value;
        public int GetMissionValue(string missionId) => updateMissionList.Value.GetValueOrDefault(missionId);
    }
}
