using Quorrels.UI;

namespace Client;

/// <summary>What a match has brought and the player has not been shown, because he left early: home makes up for it.</summary>
public static class UnseenRewards
{
    const string kLevelUp = "level_up_due";
    const float kLooksEvery = 0.2f;

    static int? sCrateSlot;

    /// <summary>Outlasts the program.</summary>
    public static bool IsLevelUpDue
    {
        get => LocalStorage.Instance.GetBoolOrDefault(kLevelUp);
        set => LocalStorage.Instance.SetBool(kLevelUp, value);
    }

    static GameManager Game => GameManager.GetInstance();

    public static void Note(GameEndResponse response)
    {
        var stats = new GameEndDisplayStats(response);
        if (LevelManager.Instance.DidPlayerLevelUp(stats.GetTotalEarnedPointsFor(MatchRewards.kExperienceKey))) IsLevelUpDue = true;
        if (stats.GetTrophies() > 0) Game.ProfileManager.LastMatchTrophyCount = stats.GetTrophies();
        sCrateSlot = Game.CrateManager?.GetCrateSlotRewardInfo(response).FirstOrDefault()?.SlotIndex;
    }

    public static void OnCrateSeen() => sCrateSlot = null;

    /// <summary>Over when the player is back on the screen with the row.</summary>
    public static async Task ShowAtHome(CrateSlotsView row)
    {
        var home = UIManager.Instance.GetScreen<PopUp>(ScreenId.HomeScreenId);
        if (Game.CrateManager?.GetCachedCrateSlots()?.FirstOrDefault(slot => slot.SlotIndex == sCrateSlot && slot.Data != null) is { } crate)
        {
            OnCrateSeen();
            row.ShowCrateReveal(crate);
            await Closed();
        }
        if (!IsLevelUpDue || !row.IsAlive()) return;
        UIManager.Instance.QueuePush(ScreenId.LevelUpScreenId);
        await Closed();

        async Task Closed()
        {
            do await Clock.Delay(kLooksEvery);
            while (row.IsAlive() && UIManager.Instance.GetTopScreen() != home);
        }
    }
}
