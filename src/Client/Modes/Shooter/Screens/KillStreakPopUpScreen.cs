namespace Client;

/// <summary>Shows the player's kill streak, or that they have wiped out a squad.</summary>
public sealed class KillStreakPopUpScreen : BannerPopUp
{
    const string KILL_STREAK_KEY = "SpecialKill";

    [Field] Label txtKillStreakCount = null!;
    [Field] Label txtKillStreak = null!;
    [Field] Label txtSquadWipeout = null!;

    protected override string SoundKey => KILL_STREAK_KEY;

    /// <param name="wipedOut">True if the last knock-out has eliminated a whole squad.</param>
    public static void Open(int streak, bool wipedOut) =>
        UIManager.Instance.QueuePush(ScreenId.KillStreakPopUpScreenID, new() { ["ksc"] = streak, ["isswo"] = wipedOut });

    public override void InitializeUI(Data data)
    {
        bool wipedOut = data.Get<bool>("isswo");
        txtSquadWipeout.Text = wipedOut ? ScriptLocalization.Get("SQUAD WIPEOUT") : "";
        txtKillStreakCount.Text = wipedOut ? "" : $"{data.Get<int>("ksc")}X";
        txtKillStreak.Text = wipedOut ? "" : QZ_UI_Screen_Strings.KILL_STREAK.ToUpperInvariant();
    }
}
