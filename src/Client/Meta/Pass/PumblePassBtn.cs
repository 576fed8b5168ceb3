using QZ_MiniTasks;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>The pass on the home screen: level and points, and the way in once some matches were played.</summary>
public sealed class PumblePassBtn : Component
{
    const float kBetweenRefreshes = 10;

    [Field] CustomButtonView btn = null!;
    [Field] Label currentSplevel = null!;
    [Field] Slider m_progressIndicator = null!;
    [Field] Node m_progress = null!;
    [Field] Label spTxt = null!;

    BattlePass? mShown;
    bool mIsRefreshing;

    /// <summary>Says how many matches are missing, if any are.</summary>
    public static void Enter(bool missions)
    {
        var game = GameManager.GetInstance();
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (game.UnlockBattelPass()) PumblePassScreen.Open(missions).Forget();
        else ToastMessageHandler.Instance?.ShowToastmessage(
            ScriptLocalization.Format("Play {0} Matches to Unlock Tazzle Pass", GameSettingsManager.ConfigDetails.BattlePassFTUECount));
    }

    protected override void OnFirstFrame()
    {
        btn.Init("", AudioClipHandler.ClickDefault, () => Enter(missions: false));
        Schedule(UpdateUI, 0, 1);
    }

    /// <summary>The next pass runs already; what was left in the old one is handed over.</summary>
    async Task BeginSeason()
    {
        mIsRefreshing = true;
        if (await PumblePassEndReward.WhenDue().For(this) is { } open && UIManager.Instance.GetTopScreen() is HomeScreen) open();
        await Clock.Delay(kBetweenRefreshes).For(this);
        mIsRefreshing = false;
    }

    void UpdateUI()
    {
        if (GameManager.GetInstance().BattlePassManager.Current is not { } pass) return;
        if (pass.HasEnded && !mIsRefreshing) BeginSeason().Forget();
        if (pass == mShown) return;
        mShown = pass;
        m_progress.Active = true;
        var level = pass.Levels[Math.Min(pass.Level, pass.Levels.Count) - 1];
        int whole = level.EndPoints - level.StartPoints + 1, reached = Math.Clamp(pass.Points - level.StartPoints, 0, whole);
        currentSplevel.Text = $"{pass.Level}";
        spTxt.Text = pass.IsAtTop ? ScriptLocalization.Get("COMPLETED") : $"{reached}/{whole}";
        m_progressIndicator.SetSilently(pass.IsAtTop ? 1 : (float)reached / whole);
    }
}
