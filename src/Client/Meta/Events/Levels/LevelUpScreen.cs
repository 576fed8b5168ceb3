using System.Collections;
using System.Globalization;
using QZ.Core.Maps;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>A new level: the star turns, and the way leads to what it brings.</summary>
public sealed class LevelUpScreen : PopUp
{
    const float kBegins = 0.6f, kFill = 1.4f, kTurns = 8;

    [Field] Label m_levelNumberTxt = null!;
    [Field] Label m_levelUpInfoTxt = null!;
    [Field] Label m_playerNameText = null!;
    [Field] Label m_rewardCountTxt = null!;
    [Field] Node m_rewardIcon = null!;
    [Field] Slider m_currentProgressBar = null!;
    [Field] Skeleton mPlayerAvatar = null!;
    [Field] Node mStar = null!;
    [Field] Node m_glowGO = null!;
    [Field] Particles m_particleEffect = null!;
    [Field] Button m_claimBtn = null!;
    [Field] Button m_backBtn = null!;

    int currentLevel;
    bool mBringsRewards;

    public override void OnSetup()
    {
        m_claimBtn.Tapped += OnClaimBtnClicked;
        m_backBtn.Tapped += OnBackBtnClicked;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        SetupScreen();
    }

    void SetupScreen()
    {
        currentLevel = ProfileStats.Mine.GetPlayerLevel();
        UnseenRewards.IsLevelUpDue = false;
        RememberNewFurniture(currentLevel);
        m_playerNameText.Text = Label.Escape(VLSDKManager.PlayerDisplayName);
        m_levelNumberTxt.Text = $"{currentLevel}";
        int rewards = LevelManager.Instance.LevelConfigData.GetRewardCountFor(currentLevel);
        m_rewardCountTxt.Text = $"x{rewards}";
        m_rewardIcon.Active = mBringsRewards = rewards > 0;
        m_levelUpInfoTxt.Text = mBringsRewards
            ? string.Format(CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.LEVEL_UP_INFO, currentLevel + 1)
            : ScriptLocalization.Format("LEVEL {0}!", currentLevel + 1);
        if (!mBringsRewards) m_claimBtn.Text = QZ_UI_Screen_Strings.OK;
        if (GameManager.GetInstance().CurrentHero is { } hero) AvatarManager.Instance.SetHeroSkin(hero, mPlayerAvatar, null);
        mPlayerAvatar.Play(0, "store_idle", true);
        m_claimBtn.Node.Active = m_backBtn.Node.Active = m_glowGO.Active = false;
        m_currentProgressBar.SetSilently(0);
        LogLevelUp(currentLevel);
        Run(ShowLevelUpTransition());
    }

    public override void OnPop() => PopFinished();

    /// <summary>Until the gifts can be fetched.</summary>
    public override bool WantsQuiet => !m_claimBtn.Node.Active;

    /// <summary>The furniture shop marks what the level has opened there until it has been looked at.</summary>
    static void RememberNewFurniture(int level)
    {
        // a long match can bring more than one
        int before = Math.Min(GameManager.GetCurrentProgressLevel(), level - 1);
        GameManager.SetCurrentProgressLevel(level);
        var furniture = LevelManager.Instance.LevelConfigData.LevelInfo.Where(entry => entry.Level > before && entry.Level <= level)
            .Select(entry => entry.RewardData).OfType<RewardData>().SelectMany(opened => opened.FreeRewards.Concat(opened.PaidRewards))
            .Where(id => LobbyPropManager.Instance.GetLobbyPropInfoFor(id) != null && VLSDKManager.CurrentPlayerGame?.IsItemOwned(id) != true);
        GameManager.SetNewUnlocklobbyItemList([.. GameManager.GetNewUnlocklobbyItemList().Union(furniture)]);
    }

    static void LogLevelUp(int newLevel) => DeltaDNAManager.LogLevelUp(new LevelupRequest
    {
        LevelName = $"lvl_{newLevel + 1}",
        RewardName = GameAnalyticsEventTracker.LevelupTransaction,
        RecvdProds = GameAnalyticsEventTracker.Instance.GetTransactionItems(
            LevelManager.Instance.LevelConfigData.GetFreeRewardsFor(newLevel)?.Select(gift => new Api.Reward { ItemId = gift, Quantity = 1 }),
                GameAnalyticsEventTracker.LevelupTransaction),
    });

    IEnumerator ShowLevelUpTransition()
    {
        yield return Wait.Seconds(kBegins);
        yield return m_currentProgressBar.SlideTo(1, kFill);
        m_levelNumberTxt.Text = $"{currentLevel + 1}";
        m_glowGO.Active = true;
        m_glowGO.TurnTo(360, kTurns, wholeTurns: true).With(Ease.Linear).Loop(-1);
        mStar.Punch(new(0.5f, 0.5f), 0.6f, 2);
        m_particleEffect.Play();
        QZ_SoundManager.Instance.PlayAudioClip("Level_Up");
        mPlayerAvatar.Play(0, "victory", false);
        mPlayerAvatar.Queue(0, "idle", true);
        yield return Wait.Seconds(kBegins);
        m_claimBtn.Node.Active = m_backBtn.Node.Active = true;
        m_claimBtn.Node.Scale = Vector2.Zero;
        m_claimBtn.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
    }

    /// <summary>The road opens over whatever lies below: the results of a match are not cut short.</summary>
    void OnClaimBtnClicked()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        if (mBringsRewards) ProgressRoadScreen.Open();
        UIManager.Instance.CloseScreen(id, !mBringsRewards);
    }

    void OnBackBtnClicked()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        UIManager.Instance.CloseScreen(id);
    }
}
