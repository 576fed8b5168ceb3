using VelMora;

namespace Client;

/// <summary>Which parts of the game a new player may meet already, and what he was shown of his missions.</summary>
public static class FirstTimes
{
    static readonly PlayerOwned<Dictionary<string, int>> updateMissionList = new(() => []);

    /// <summary>Whoever wins something in each match would hear of the season only days later.</summary>
    const int kFewMatches = 3;

    static int Played => ProfileStats.Mine.GetTotalMatchesPlayed();

    extension(GameManager game)
    {
        public bool IsFirstMatch() => Played < 1;

        /// <summary>Before that nobody is told of a season or sold anything unasked.</summary>
        public bool KnowsTheGame() => Played >= kFewMatches;

        /// <summary>The season pass is open.</summary>
        public bool UnlockBattelPass() => Played >= GameSettingsManager.ConfigDetails.BattlePassFTUECount;
        public bool ShowMissionAutoClaim() => game.UnlockBattelPass();

        /// <summary>Only somebody with his first hero, hardly improved, is shown how crates open.</summary>
        public bool CanCrateFTUEPlay(bool checkCrate) =>
            !CrateTutorial.IsOff && game.HeroManager?.CurrentHeroInventory is { } heroes && heroes.GetCurrentHero() is { } current
            && heroes.GetUnlockedHeros().Count == 1 && current.Configuration.StarLevel <= GameSettingsManager.ConfigDetails.UpgradeFtueLevel
            && (!checkCrate || game.CrateManager?.GetCrateSlotToUnlock() != null);

        /// <summary>The pass has its lesson when no other one is given: nobody is taught two things at once.</summary>
        public bool CanBattlePassFTUEPlay() => !CrateTutorial.IsSkipped && game.UnlockBattelPass() && !game.CanCrateFTUEPlay(true)
            && CrateTutorial.Instance?.IsTutorialPlaying() != true && TutorialManager.Instance?.IsTutorialInProgress() != true;

        public Dictionary<string, int> UpdateMissionList => updateMissionList.Value;
        public void UpdateMissionsInfo(string missionId, int value) => updateMissionList.Value[missionId] = value;
        public int GetMissionValue(string missionId) => updateMissionList.Value.GetValueOrDefault(missionId);
    }
}
