using QZ_MiniTasks;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>Button on the home screen that opens the season pass. Shows its level and points.</summary>
public sealed class PumblePassBtn : Component
{
    [Field] CustomButtonView btn = null!;
    [Field] Label currentSplevel = null!;
    [Field] Slider m_progressIndicator = null!;
    [Field] Node m_progress = null!;
    [Field] Label spTxt = null!;
    [Field] FadeGroup pumblePass_CG = null!;
    [Field] Node comingSoon_panel = null!;
    [Field] Node mLock = null!;

    /// <summary>The pass that the button has shown last; null if it hasn't shown any.</summary>
    BattlePass? battlePass;

    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;
    static bool IsPassOpen => GameManager.GetInstance().UnlockBattelPass();

    /// <summary>Opens the pass, or tells the player how many matches unlock it.</summary>
    public static void Enter(bool missions)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (IsPassOpen)
        {
            PumblePassScreen.Open(missions, offersPass: true).Forget();
            return;
        }
        string text = missions ? "Play {0} Matches to Unlock Missions" : "Play {0} Matches to Unlock Tazzle Pass";
        ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Format(text, GameSettingsManager.ConfigDetails.BattlePassFTUECount));
    }

    protected override void OnFirstFrame()
    {
        btn.Init(text: "", AudioClipHandler.ClickDefault, OnPumblePassBtnClicked);
        mLock.Active = !IsPassOpen;
        Schedule(UpdateUI, after: 0, every: 1);
        // The player may have earned points in a match.
        if (Passes.Current != null) Passes.FetchCurrentBattlePass(fetchCached: false).Forget();
    }

    static void OnPumblePassBtnClicked() => Enter(missions: false);

    protected override void OnEnabled() => Passes.OnBattlePassFetched += OnBattlePassFetched;
    protected override void OnDisabled() => Passes.OnBattlePassFetched -= OnBattlePassFetched;

    void OnBattlePassFetched(BattlePass pass) => UpdateUI();

    /// <summary>Lets the player claim the rewards that are left in an ended pass.</summary>
    async Task ShowBattlePassEndPop()
    {
        var open = await PumblePassEndReward.WhenDue().For(this);
        if (UIManager.Instance.GetTopScreen() is HomeScreen) open?.Invoke();
    }

    void UpdateUI()
    {
        bool isRunning = Passes.Current is { HasEnded: false };
        pumblePass_CG.Interactable = isRunning;
        bool isAnnounced = Passes.Current is null && GameSettingsManager.ConfigDetails.ShowBattlePassBtn;
        pumblePass_CG.Alpha = isRunning || isAnnounced ? 1 : 0;
        comingSoon_panel.Active = !isRunning;
        m_progress.Active = isRunning;
        if (!isRunning || Passes.Current is not { } pass) return;
        bool hasPassChanged = battlePass != null && battlePass.Id != pass.Id;
        // The end of the previous pass is announced only while the home screen is in front. Until then, the next update tries again.
        if (hasPassChanged && UIManager.Instance.GetTopScreen() is not HomeScreen) return;
        if (hasPassChanged) ShowBattlePassEndPop().Forget();
        battlePass = pass;
        SetLevelProgressBar(pass);
    }

    void SetLevelProgressBar(BattlePass pass)
    {
        var stats = pass.BattlePassStats;
        var level = pass.Levels[Math.Min(stats.BattlePassLevel, pass.Levels.Count) - 1];
        // EndPoints is the last number of points that still belongs to the level.
        int needed = level.EndPoints - level.StartPoints + 1;
        int reached = Math.Clamp(stats.BattlePassPoints - level.StartPoints, 0, needed);
        currentSplevel.Text = $"{stats.BattlePassLevel}";
        spTxt.Text = pass.IsAtTop ? QZ_UI_Screen_Strings.COMPLETED : $"{reached}/{needed}";
        m_progressIndicator.SetSilently(pass.IsAtTop ? 1 : (float)reached / needed);
    }
}
