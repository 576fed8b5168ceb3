using System.Collections;
using Quorrels.UI;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>Rewards of the last match that the player hasn't seen yet, for example after leaving early. The home screen shows them.</summary>
public static class UnseenRewards
{
    const string kLevelUp = "level_up_due", kLastCrate = "last_crate_slot";
    const int kNone = -1;

    static readonly PlayerOwned<int?> sCrateSlot = new();
    static readonly PlayerOwned<GameEndDisplayStats?> sPay = new();

    /// <summary>True if the player has reached a new level that hasn't been shown yet. Survives a restart of the game.</summary>
    public static bool IsLevelUpDue
    {
        get => LocalStorage.Instance.GetBoolOrDefault(kLevelUp);
        set => LocalStorage.Instance.SetBool(kLevelUp, value);
    }

    /// <summary>True if a new level or the crate of the last match hasn't been shown yet.</summary>
    public static bool IsAnyDue => IsLevelUpDue || sCrateSlot.Value != null;

    /// <summary>True while the gold and experience of the last match haven't been shown, for example because the player left early.</summary>
    public static bool AreRewardsMissed => sPay.Value != null;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Remembers the rewards of a match that has just ended, until they have been shown.</summary>
    public static void Remember(GameEndResponse response)
    {
        var stats = new GameEndDisplayStats(response);
        if (LevelManager.Instance.DidPlayerLevelUp(stats.GetAllEarned(MatchRewards.kXPKey))) IsLevelUpDue = true;
        // Lost trophies have already been stored by the handler that received the response.
        if (stats.GetTrophies() > 0) Game.ProfileManager.LastMatchTrophyCount = stats.GetTrophies();
        sCrateSlot.Value = Game.CrateManager?.GetCrateSlotRewardInfo(response).FirstOrDefault()?.SlotIndex;
        LocalStorage.Instance.SetInt(kLastCrate, sCrateSlot.Value ?? kNone);
        sPay.Value = stats;
    }

    /// <summary>Shows the gold and experience of the last match as a short message, if no results screen has listed them.</summary>
    public static void ShowMissedRewards()
    {
        if (sPay.Value is { } pay)
        {
            int gold = pay.GetAllEarned(MatchRewards.kCoinKey);
            int experience = pay.GetAllEarned(MatchRewards.kXPKey);
            if (gold > 0) ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Format("LAST_MATCH_PAID", gold, experience));
        }
        MarkRewardsShown();
    }

    public static void MarkRewardsShown() => sPay.Value = null;

    /// <summary>Whether a crate comes from the last match, even if the game has been restarted since.</summary>
    public static bool IsFromLastMatch(IBattleCaseSlot crate) => crate.SlotIndex == LocalStorage.Instance.GetInt(kLastCrate, kNone);

    /// <summary>Shows the new level over the results of a match, and waits until the player is back.</summary>
    /// <param name="isBack">Whether the results are in front again.</param>
    public static IEnumerator ShowLevelUp(Func<bool> isBack)
    {
        UIManager.Instance.QueuePush(ScreenId.LevelUpScreenId);
        // The queued screen resets IsLevelUpDue when it opens. Before that, the results are still in front.
        yield return Wait.Until(() => !IsLevelUpDue && isBack());
    }

    public static void OnCrateSeen() => sCrateSlot.Value = null;

    /// <summary>Returns an action that shows the crate of the last match, or null if there is none or it has been seen. Returns it only once.</summary>
    public static Action? TakeCrate(HomeScreen home)
    {
        var crate = Game.CrateManager?.GetCachedCrateSlots().FirstOrDefault(slot => slot.SlotIndex == sCrateSlot.Value && slot.Data != null);
        OnCrateSeen();
        return crate is null ? null : () => home.Crates.ShowCrateReveal(crate).Forget();
    }

    /// <summary>Returns an action that shows the new level, or null if none is due. Has the signature that <see cref="HomeGreetings"/> needs.</summary>
    public static Task<Action?> LevelUpWhenDue(HomeScreen home)
    {
        return Task.FromResult<Action?>(IsLevelUpDue ? ShowLevel : null);

        static void ShowLevel() => UIManager.Instance.QueuePush(ScreenId.LevelUpScreenId);
    }
}
