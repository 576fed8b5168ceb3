using System.Collections;
using Quorrels.UI;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>What a match has brought and the player has not been shown, because he left early: home makes up for it.</summary>
public static class UnseenRewards
{
    const string kLevelUp = "level_up_due", kLastCrate = "last_crate_slot";
    const int kNone = -1;

    static readonly PlayerOwned<int?> sCrateSlot = new();
    static readonly PlayerOwned<GameEndDisplayStats?> sPay = new();

    /// <summary>Outlasts the program.</summary>
    public static bool IsLevelUpDue
    {
        get => LocalStorage.Instance.GetBoolOrDefault(kLevelUp);
        set => LocalStorage.Instance.SetBool(kLevelUp, value);
    }

    public static bool IsAnyDue => IsLevelUpDue || sCrateSlot.Value != null;

    /// <summary>No results have counted out what his last match has paid: he had left before.</summary>
    public static bool IsPayDue => sPay.Value != null;

    static GameManager Game => GameManager.GetInstance();

    public static void Note(GameEndResponse response)
    {
        var stats = new GameEndDisplayStats(response);
        if (LevelManager.Instance.DidPlayerLevelUp(stats.GetAllEarned(MatchRewards.kXPKey))) IsLevelUpDue = true;
        if (stats.GetTrophies() > 0) Game.ProfileManager.LastMatchTrophyCount = stats.GetTrophies();
        sCrateSlot.Value = Game.CrateManager?.GetCrateSlotRewardInfo(response).FirstOrDefault()?.SlotIndex;
        LocalStorage.Instance.SetInt(kLastCrate, sCrateSlot.Value ?? kNone);
        sPay.Value = stats;
    }

    /// <summary>In a word, in place of the results that he has not seen. It is told once.</summary>
    public static void TellPay()
    {
        if (sPay.Value is { } pay && pay.GetAllEarned(GameEndDisplayStats.GOLD_KEY) is > 0 and var gold)
            ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Format("LAST_MATCH_PAID", gold, pay.GetAllEarned(MatchRewards.kXPKey)));
        ForgetPay();
    }

    public static void ForgetPay() => sPay.Value = null;

    /// <summary>Also after the program was started anew.</summary>
    public static bool IsFromLastMatch(IBattleCaseSlot crate) => crate.SlotIndex == LocalStorage.Instance.GetInt(kLastCrate, kNone);

    /// <summary>The new level over the results of a match, and what it brings if he wants to see that.</summary>
    /// <param name="isBack">He looks at the results again.</param>
    public static IEnumerator ShowLevelUp(Func<bool> isBack)
    {
        UIManager.Instance.QueuePush(ScreenId.LevelUpScreenId);
        yield return Wait.Until(() => !IsLevelUpDue && isBack());
    }

    public static void OnCrateSeen() => sCrateSlot.Value = null;

    /// <summary>How to show the crate that he hasn't seen yet, if there is one. It is told once.</summary>
    public static Action? TakeCrate(HomeScreen home)
    {
        var crate = Game.CrateManager?.GetCachedCrateSlots().FirstOrDefault(slot => slot.SlotIndex == sCrateSlot.Value && slot.Data != null);
        OnCrateSeen();
        return crate is null ? null : () => home.Crates.ShowCrateReveal(crate).Forget();
    }

    public static Task<Action?> LevelUpWhenDue(HomeScreen home) =>
        Task.FromResult<Action?>(IsLevelUpDue ? () => UIManager.Instance.QueuePush(ScreenId.LevelUpScreenId) : null);
}
