using System.Collections;
using System.Globalization;
using QZ.Core.Maps;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>A new level: the star turns, a gift throws out what it brings, and the way leads there.</summary>
public sealed class LevelUpScreen : PopUp
{
    const float kBegins = 0.6f, kFill = 1.4f, kTurns = 8;
    const float kShakes = 0.35f, kThrow = 0.45f, kBetween = 0.12f, kLidFlies = 0.5f;

    /// <summary>Where the star stands, and how large, if no gift needs room below.</summary>
    const float kAloneDown = 130, kAloneScale = 1.5f;

    [Field] Label m_levelNumberTxt = null!;
    [Field] Label m_levelUpInfoTxt = null!;
    [Field] Label m_playerNameText = null!;
    [Field] Label m_rewardCountTxt = null!;
    [Field] Node m_rewardIcon = null!;
    [Field] Slider m_currentProgressBar = null!;
    [Field] Skeleton mPlayerAvatar = null!;
    [Field] Node mStar = null!;
    [Field] Node mLevel = null!;
    [Field] Node mLid = null!;
    [Field] List<RewardCard> mPrizes = [];
    [Field] List<Button> mTerms = [];
    [Field] List<Label> mKinds = [];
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
        bool isGiven = LevelManager.Instance.LevelConfigData.GetFreeRewardsFor(currentLevel) is { Count: > 0 };
        m_levelUpInfoTxt.Text = isGiven
            ? string.Format(CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.LEVEL_UP_INFO, currentLevel + 1)
            : ScriptLocalization.Format(mBringsRewards ? "LEVEL_UP_SALE" : "LEVEL {0}!", currentLevel + 1);
        if (!mBringsRewards)
        {
            m_claimBtn.Text = QZ_UI_Screen_Strings.OK;
            mLevel.Position -= new Vector2(0, kAloneDown);
            mLevel.Scale = new(kAloneScale);
        }
        ShowPrizes();
        if (GameManager.GetInstance().CurrentHero is { } hero) AvatarManager.Instance.SetHeroSkin(hero, mPlayerAvatar, null);
        mPlayerAvatar.Play(0, "store_idle", true);
        m_claimBtn.Node.Active = m_backBtn.Node.Active = m_glowGO.Active = false;
        m_currentProgressBar.SetSilently(0);
        LogLevelUp(currentLevel);
        Run(ShowLevelUpTransition());
    }

    /// <summary>Each has its room from the start; the gift still holds them.</summary>
    void ShowPrizes()
    {
        var rewards = LevelManager.Instance.LevelConfigData.GetRewardElementsFor(currentLevel);
        for (int i = 0; i < mPrizes.Count; i++)
        {
            mPrizes[i].Node.Parent!.Active = i < rewards.Count;
            if (i >= rewards.Count) continue;
            LevelProgressRewardItem.ShowKind(mKinds[i], LevelProgressRewardItem.Show(mPrizes[i], rewards[i].Id, currentLevel));
            // not all that a level opens is a gift: a thing on sale says so before anybody takes it for one
            LevelProgressRewardItem.ShowTerms(rewards[i], currentLevel, mTerms[i]);
        }
    }

    public override void OnPop() => PopFinished();

    public override bool WantsQuiet => true;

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
        if (mBringsRewards) yield return OpenGift();
        m_claimBtn.Node.Active = m_backBtn.Node.Active = true;
        m_claimBtn.Node.Scale = Vector2.Zero;
        m_claimBtn.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
    }

    IEnumerator OpenGift()
    {
        m_rewardIcon.Punch(new(0.15f, -0.15f), kShakes, 3);
        yield return Wait.Seconds(kShakes);
        mLid.Rect!.SlideTo(520, 240, kLidFlies);
        mLid.TurnTo(-140, kLidFlies);
        mLid.ScaleTo(0, 0, kLidFlies).With(Ease.InQuad);
        foreach (var card in mPrizes.Select(prize => prize.Node).Where(card => card.Parent!.Active))
        {
            Throw(card);
            QZ_SoundManager.Instance.PlayBeside("Card_Stack");
            yield return Wait.Seconds(kBetween);
        }
        yield return Wait.Seconds(kThrow);
    }

    /// <summary>From inside the gift to the card's own place.</summary>
    void Throw(Node card)
    {
        float angle = card.Angle;
        card.Active = true;
        card.WorldPosition = m_rewardIcon.WorldPosition;
        (card.Scale, card.Angle) = (new(0.2f), angle - 180);
        card.Rect!.SlideTo(0, 0, kThrow).With(Ease.OutBack);
        card.ScaleTo(1, 1, kThrow).With(Ease.OutBack);
        card.TurnTo(angle, kThrow);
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
