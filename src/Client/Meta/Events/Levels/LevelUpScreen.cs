using System.Collections;
using System.Globalization;
using QZ.Core.Maps;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>
/// Celebrates a new level: a gift box throws out cards of the items that the level unlocks. A button leads to the screen where the player claims them.
/// </summary>
public sealed class LevelUpScreen : PopUp
{
    const float kStepDelay = 0.6f, kFillTime = 1.4f, kGlowTurnTime = 8;
    const float kShakeTime = 0.35f, kThrowTime = 0.45f, kThrowInterval = 0.12f, kLidFlyTime = 0.5f;

    /// <summary>Units by which the level is moved down, and its scale, if there are no rewards below it.</summary>
    const float kNoRewardsOffset = 130, kNoRewardsScale = 1.5f;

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
    bool mHasRewards;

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
        // Levels are stored from 0 on, but shown from 1. So this is still the previous level, until the bar has filled.
        m_levelNumberTxt.Text = $"{currentLevel}";
        int rewards = LevelManager.Instance.LevelConfigData.GetRewardCountFor(currentLevel);
        m_rewardCountTxt.Text = $"x{rewards}";
        mHasRewards = rewards > 0;
        m_rewardIcon.Active = mHasRewards;
        bool hasFreeRewards = LevelManager.Instance.LevelConfigData.GetFreeRewardsFor(currentLevel) is { Count: > 0 };
        if (hasFreeRewards) m_levelUpInfoTxt.Text = string.Format(CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.LEVEL_UP_INFO, currentLevel + 1);
        else if (mHasRewards) m_levelUpInfoTxt.Text = ScriptLocalization.Format("LEVEL_UP_SALE", currentLevel + 1);
        else m_levelUpInfoTxt.Text = ScriptLocalization.Format("LEVEL {0}!", currentLevel + 1);
        if (!mHasRewards)
        {
            m_claimBtn.Text = QZ_UI_Screen_Strings.OK;
            mLevel.Position -= new Vector2(0, kNoRewardsOffset);
            mLevel.Scale = new(kNoRewardsScale);
        }
        ShowPrizes();
        if (GameManager.GetInstance().CurrentHero is { } hero) AvatarManager.Instance.SetHeroSkin(hero, mPlayerAvatar, worldFigure: null);
        mPlayerAvatar.Play(track: 0, "store_idle", loop: true);
        m_claimBtn.Node.Active = m_backBtn.Node.Active = m_glowGO.Active = false;
        m_currentProgressBar.SetSilently(0);
        LogLevelUp(currentLevel);
        Run(ShowLevelUpTransition());
    }

    /// <summary>Fills the cards and reserves their places. They are hidden until the gift box throws them out.</summary>
    void ShowPrizes()
    {
        var rewards = LevelManager.Instance.LevelConfigData.GetRewardElementsFor(currentLevel);
        for (int i = 0; i < mPrizes.Count; i++)
        {
            mPrizes[i].Node.Parent!.Active = i < rewards.Count;
            if (i >= rewards.Count) continue;
            var detail = LevelProgressRewardItem.Show(mPrizes[i], rewards[i].Id, currentLevel);
            LevelProgressRewardItem.ShowKind(mKinds[i], detail);
            // Some of the items are for sale. The price is shown, so that nobody takes them for gifts.
            LevelProgressRewardItem.ShowTerms(rewards[i], currentLevel, mTerms[i]);
        }
    }

    public override void OnPop() => PopFinished();

    public override bool HoldsNotifications => true;

    /// <summary>Marks the furniture that the level has unlocked as new in the furniture shop.</summary>
    static void RememberNewFurniture(int level)
    {
        int lastCelebrated = GameManager.GetCurrentProgressLevel();
        // A long match can bring more than one level. The new level's furniture counts in any case.
        int before = Math.Min(lastCelebrated, level - 1);
        GameManager.SetCurrentProgressLevel(level);
        var furniture = LevelManager.Instance.LevelConfigData.LevelInfo
            .Where(entry => entry.Level > before && entry.Level <= level)
            .Select(entry => entry.RewardData)
            .OfType<RewardData>()
            .SelectMany(rewards => rewards.FreeRewards.Concat(rewards.PaidRewards))
            .Where(id => LobbyPropManager.Instance.GetLobbyPropInfoFor(id) != null && VLSDKManager.CurrentPlayerGame?.IsItemOwned(id) != true);
        GameManager.SetNewUnlocklobbyItemList([.. GameManager.GetNewUnlocklobbyItemList().Union(furniture)]);
    }

    static void LogLevelUp(int newLevel)
    {
        var rewards = LevelManager.Instance.LevelConfigData.GetFreeRewardsFor(newLevel)?.Select(itemId => new Api.Reward { ItemId = itemId, Quantity = 1 });
        DeltaDNAManager.LogLevelUp(new LevelupRequest
        {
            LevelName = $"lvl_{newLevel + 1}",
            RewardName = GameAnalyticsEventTracker.LevelupTransaction,
            RecvdProds = GameAnalyticsEventTracker.Instance.GetTransactionItems(rewards, GameAnalyticsEventTracker.LevelupTransaction),
        });
    }

    IEnumerator ShowLevelUpTransition()
    {
        yield return Wait.Seconds(kStepDelay);
        yield return m_currentProgressBar.SlideTo(1, kFillTime);
        m_levelNumberTxt.Text = $"{currentLevel + 1}";
        m_glowGO.Active = true;
        m_glowGO.TurnTo(360, kGlowTurnTime, wholeTurns: true).With(Ease.Linear).Loop(times: -1);
        mStar.Punch(new(0.5f, 0.5f), time: 0.6f, swings: 2);
        m_particleEffect.Play();
        QZ_SoundManager.Instance.PlayAudioClip("Level_Up");
        mPlayerAvatar.Play(track: 0, "victory", loop: false);
        mPlayerAvatar.Queue(track: 0, "idle", loop: true);
        yield return Wait.Seconds(kStepDelay);
        if (mHasRewards) yield return OpenGift();
        m_claimBtn.Node.Active = m_backBtn.Node.Active = true;
        m_claimBtn.Node.Scale = Vector2.Zero;
        m_claimBtn.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
    }

    IEnumerator OpenGift()
    {
        m_rewardIcon.Punch(new(0.15f, -0.15f), kShakeTime, swings: 3);
        yield return Wait.Seconds(kShakeTime);
        mLid.Rect!.SlideTo(x: 520, y: 240, kLidFlyTime);
        mLid.TurnTo(-140, kLidFlyTime);
        mLid.ScaleTo(0, 0, kLidFlyTime).With(Ease.InQuad);
        foreach (var card in mPrizes.Select(prize => prize.Node).Where(card => card.Parent!.Active))
        {
            Throw(card);
            QZ_SoundManager.Instance.PlayBeside("Card_Stack");
            yield return Wait.Seconds(kThrowInterval);
        }
        yield return Wait.Seconds(kThrowTime);
    }

    /// <summary>Moves a card out of the gift box to its place.</summary>
    void Throw(Node card)
    {
        float angle = card.Angle;
        card.Active = true;
        card.WorldPosition = m_rewardIcon.WorldPosition;
        card.Scale = new(0.2f);
        card.Angle = angle - 180;
        card.Rect!.SlideTo(0, 0, kThrowTime).With(Ease.OutBack);
        card.ScaleTo(1, 1, kThrowTime).With(Ease.OutBack);
        card.TurnTo(angle, kThrowTime);
    }

    /// <summary>Closes the screen, and opens the level's rewards if there are any.</summary>
    void OnClaimBtnClicked()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        if (mHasRewards) ProgressRoadScreen.Open();
        // If there are rewards, their screen takes the place of this one at once.
        UIManager.Instance.CloseScreen(id, playAnimation: !mHasRewards);
    }

    void OnBackBtnClicked()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        UIManager.Instance.CloseScreen(id);
    }
}
