using System.Collections;
using Client;
using QZ_MiniTasks;
using VelMora.Core;

namespace Quorrels.UI.Screens;

/// <summary>The screen of the season pass: the rewards of all levels, the player's progress, and the missions.</summary>
public sealed class PumblePassScreen : PopUp, IListSource
{
    /// <summary>Number of levels that are visible below the first one in view.</summary>
    const int kLevelsBelowFirst = 4;
    const int kLevelsScrolledAtStart = 5;
    const float kRowHeight = 155, kScrollTime = 0.5f, kCelebrationTime = 4.5f;
    const string kBooster = KnownItems.DoublePoints, kHero = "heroId", kTab = "tabIndex", kCallback = "callback", kFomo = "fomo";

    static readonly BattlePassTierType[] sTiers = Enum.GetValues<BattlePassTierType>();

    [Field] Button m_backBtn = null!;
    [Field] Button m_passActiveBtn = null!;
    [Field] Button m_claimAllBtn = null!;
    [Field] Button m_tierSkipBtn = null!;
    [Field] Button m_goCurrentLvlBtn = null!;
    [Field] Button m_goNextLvlBtn = null!;
    [Field] Button m_rank = null!;
    [Field] Button m_introVideoBtn = null!;
    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_pumblePassLevelItem = null!;
    [Field] QZ_ToggleSwitchWithText m_toggleSwitch = null!;
    [Field] Node m_BattlePassTabView = null!;
    [Field] MissionPopup m_MissionTabView = null!;
    [Field] Label myPassTxt = null!;
    [Field] Label m_countDownTimer = null!;
    [Field] Node m_progress = null!;
    [Field] Node m_completed = null!;
    [Field] Slider m_progressIndicator = null!;
    [Field] Label m_currentlevelText = null!;
    [Field] Particles m_lvlFx = null!;
    [Field] Label m_NextlevelText = null!;
    [Field] Label spTxt = null!;
    [Field] Node m_bpBoosterObj = null!;
    [Field] EventCountDownTimer m_bpBooster = null!;
    [Field] BattlePassItemInfo m_battlePassItemInfo = null!;
    [Field] ChasingRewardItem m_chasingRewardItem = null!;
    [Field] Node m_SpFx = null!;

    /// <summary>First level that has cards or a skin for a hero, by the hero's id.</summary>
    readonly Dictionary<string, int> battlePassRewardHeroList = [];

    /// <summary>The pass that the screen shows; null until its data is there.</summary>
    BattlePass? battlePass;
    Action? callback;
    Routine? fxRoutine;

    /// <summary>Level of the milestone that <see cref="m_chasingRewardItem"/> shows.</summary>
    int nNextRewardLevel;

    /// <summary>Level of the row that was filled last.</summary>
    int latestIndex;

    /// <summary>True if the screen was opened to advertise the golden pass, and hasn't done so yet. Players who have the pass see a reward instead.</summary>
    bool showFomo;

    bool mIsBusy;

    /// <summary>The reward in the large view. The player can select another one by a tap.</summary>
    public BattlePassRewardDetails? SelectedReward { get; private set; }

    /// <summary>The pass that the screen shows. Use it only after <see cref="Begin"/>, since there is no pass before its data has been loaded.</summary>
    BattlePass ShownPass => battlePass!;

    int mCurrentPlayerSpLevel => ShownPass.BattlePassStats.BattlePassLevel;

    static GameManager Game => GameManager.GetInstance();
    static IBattlePassManager Passes => Game.BattlePassManager;

    /// <param name="missions">Whether to start with the missions instead of the rewards.</param>
    /// <param name="onBack">Called when the player leaves the screen.</param>
    /// <param name="offersPass">Whether to advertise the golden pass first, if the player hasn't got it.</param>
    /// <param name="hero">Id of a hero. The list starts at the first level with a reward for them.</param>
    public static Task Open(bool missions = false, Action? onBack = null, bool offersPass = false, string? hero = null) =>
        UIManager.Instance.Show(ScreenId.PumblePassScreenId, new() { [kTab] = missions ? 1 : 0, [kCallback] = onBack, [kFomo] = offersPass, [kHero] = hero });

    public override void OnSetup()
    {
        m_backBtn.Tapped += OnBackBtnClicked;
        PressOnline(m_passActiveBtn, "golden_pass", () => PumblePassPopup.Open("BattlePass_Activate").Forget());
        m_claimAllBtn.WhenPressed(() => ClaimAll().Forget());
        PressOnline(m_tierSkipBtn, AudioClipHandler.ClickDefault, () => ShowTierSkipPopup().Forget());
        m_goCurrentLvlBtn.WhenPressed(AudioClipHandler.ClickPositive, () => MoveScrollToLevel(mCurrentPlayerSpLevel));
        m_goNextLvlBtn.WhenPressed(AudioClipHandler.ClickPositive, () => MoveScrollToLevel(nNextRewardLevel));
        m_introVideoBtn.WhenPressed(AudioClipHandler.ClickPositive, PlayIntroVideo);
        m_bpBooster.Ended = Show;
        PressOnline(m_rank, AudioClipHandler.ClickDefault, () => QZ_UIScreens.LeaderBoardScreen.Open(ofSeason: true, "BattlePass_Screen"));
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet(kCallback, out callback);
        data.TryGet(kHero, out string? hero);
        data.TryGet(kTab, out int tab);
        data.TryGet(kFomo, out showFomo);
        MenuMusic.PlaySeason();
        Closed += MenuMusic.EndSeason;
        bool isRewards = tab == 0;
        m_toggleSwitch.InitializeToggle(ScriptLocalization.Get("REWARDS"), ScriptLocalization.Get("MISSIONS"), OnTabSwitch, isRewards);
        OnTabSwitch(isRewards);
        // The tutorial must not point at the tab that is open already.
        BattlePassTutorialObject.Skip(isRewards ? BattlePassTutroialSteps.RewardButtonTap : BattlePassTutroialSteps.QuestPoint);
        LoadBattlePass(hero).Forget();
    }

    public override void OnPop() => PopFinished();

    public override bool HoldsNotifications => true;

    public override void OnFocus()
    {
        UIManager.Instance.SetBaseScreen("BattlePass_Screen");
        MenuMusic.Resume();
    }

    protected override void OnEnabled()
    {
        GameActionManager.PumblePassUIAction.UpdateBattlePassBtnOnPurchase += OnGoldenPassBought;
        Passes.OnBattlePassMissionRefreshed += OnRefreshed;
        Passes.OnBattlePassEnd += OnBattlePassEnd;
    }

    protected override void OnDisabled()
    {
        GameActionManager.PumblePassUIAction.UpdateBattlePassBtnOnPurchase -= OnGoldenPassBought;
        Passes.OnBattlePassMissionRefreshed -= OnRefreshed;
        Passes.OnBattlePassEnd -= OnBattlePassEnd;
    }

    public int GetNumberOfCells(ScrollList list) => ShownPass.Levels.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (PumblePassLevelItem)list.GetCell(m_pumblePassLevelItem);
        var level = ShownPass.Levels[dataIndex];
        row.Init(this, new(ShownPass, level));
        UpdateMilestone(filledLevel: level.Level);
        return row;
    }

    /// <summary>
    /// Shows the next milestone from the last visible level on. How far the list is scrolled is derived from the row that the list has just filled.
    /// </summary>
    void UpdateMilestone(int filledLevel)
    {
        // When the list scrolls up, the new row is the first visible one instead of the last.
        bool isScrollingUp = filledLevel < latestIndex;
        int lastVisibleLevel = isScrollingUp ? filledLevel + kLevelsBelowFirst : filledLevel;
        CheckForChasingItem(lastVisibleLevel);
        latestIndex = filledLevel;
    }

    /// <summary>Whether an earlier level has a reward for the hero.</summary>
    /// <param name="level">A level that has a reward for the hero.</param>
    public bool DoesContainsHero(string heroId, int level) => battlePassRewardHeroList.TryGetValue(heroId, out int first) && first != level;

    /// <summary>
    /// Returns the hero to whom the reward's cards belong. Null if the reward isn't cards, or if an earlier level of the pass already has a reward for the same
    /// hero.
    /// </summary>
    public IHeroConfig? HeroUnlockedBy(BattlePassRewardDetails details)
    {
        if (OfferGoods.HeroOf(details.LevelReward.ItemId) is not { } hero) return null;
        bool hasEarlierReward = DoesContainsHero(hero.BaseId, details.Level);
        return hasEarlierReward ? null : hero;
    }

    public void OnClickShowInfo(BattlePassRewardDetails details)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        SetBattlePassItemInfo(details);
        // The rows mark the selected reward.
        m_scrollView.Reload();
    }

    public async Task ClaimReward(BattlePassRewardDetails details, Node ticket)
    {
        var skin = OfferGoods.SkinOf(details.LevelReward.ItemId);
        // Cards that would unlock the hero of a skin must be claimed before the skin.
        var cards = skin != null ? UnclaimedCardsOf(skin.BaseHeroId) : null;
        if (cards != null)
        {
            string hero = OfferGoods.HeroOf(cards.LevelReward.ItemId)!.HeroName.ToUpperInvariant();
            ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Format("PLEASE CLAIM THE FIRST {0} REWARDS", hero));
            MoveScrollToLevel(cards.Level);
            return;
        }
        var from = ticket.WorldPosition;
        await Claim(() => Passes.ClaimBattlePassLevelRewards(details), from, details.LevelReward.ItemId).For(this);
    }

    /// <summary>Fetches pass, missions and rewards again.</summary>
    public Task RefreshData() => Passes.FetchCurrentBattlePass(fetchCached: false).For(this);

    void OnRefreshed(BattlePassMissionType type, List<IMission> missions)
    {
        if (battlePass != null) Show();
    }

    void OnBattlePassEnd(string passId)
    {
        if (battlePass?.Id != passId) return;
        UIManager.Instance.CloseScreen(ScreenId.TierSkipPopupId, playAnimation: false);
        OnBackBtnClicked();
    }

    async Task LoadBattlePass(string? hero)
    {
        // Known data is shown at once. OnRefreshed updates it when the server has responded.
        if (Passes.Current is { HasEnded: false } known) Begin(known, hero);
        await MissionManager.Instance.EvaluateAllValidMissions(syncMissions: true).For(this);
        await Passes.FetchCurrentBattlePass(fetchCached: false).For(this);
        if (Passes.Current is not { } pass)
        {
            QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            OnBackBtnClicked();
            return;
        }
        if (battlePass is null) Begin(pass, hero);
    }

    void Begin(BattlePass pass, string? hero)
    {
        battlePass = pass;
        m_scrollView.Source = this;
        foreach (var reward in pass.LevelDetails.SelectMany(RewardsOf))
        {
            string itemId = reward.LevelReward.ItemId;
            string? heroId = OfferGoods.HeroOf(itemId)?.BaseId ?? OfferGoods.SkinOf(itemId)?.BaseHeroId;
            if (heroId != null) UpdateRewardHero(heroId, reward.Level);
        }
        int firstLevel = hero is null ? -1 : GetHeroRewardLevel(hero);
        if (firstLevel < 0) firstLevel = mCurrentPlayerSpLevel;
        SetBattlePassItemInfo(MilestoneRewardFrom(mCurrentPlayerSpLevel));
        Show();
        Run(MoveToRequiredLevel(firstLevel));
        Schedule(SetBattlePassCounterTime, after: 0, every: 1);
    }

    void Show()
    {
        battlePass = Passes.Current ?? battlePass;
        myPassTxt.Text = ScriptLocalization.Get(ShownPass.Title).ToUpperInvariant();
        m_scrollView.Reload();
        SetCurrentProgressValue();
        m_passActiveBtn.Node.Active = !ShownPass.BattlePassStats.IsGoldPassUser;
        m_tierSkipBtn.Node.Active = !ShownPass.IsAtTop;
        m_introVideoBtn.Node.Active = ShownPass.GetBattlePassLevels().PromoData.WebActivationURL.Length > 0;
        m_claimAllBtn.Node.Active = Passes.HasBattlePassRewardsToClaim(ShownPass.Id);
        if (!m_claimAllBtn.Node.Active) BattlePassTutorialObject.Skip(BattlePassTutroialSteps.RewardTap);
        CheckForBattlePointBooster();
        m_MissionTabView.Show(this, ShownPass);
    }

    void SetCurrentProgressValue()
    {
        var level = ShownPass.Levels[Math.Min(mCurrentPlayerSpLevel, ShownPass.Levels.Count) - 1];
        // EndPoints is the last number of points that still belongs to the level.
        int needed = level.EndPoints - level.StartPoints + 1;
        int reached = Math.Clamp(ShownPass.BattlePassStats.BattlePassPoints - level.StartPoints, 0, needed);
        m_progress.Active = !ShownPass.IsAtTop;
        m_completed.Active = ShownPass.IsAtTop;
        if (m_currentlevelText.Text != $"{mCurrentPlayerSpLevel}") m_currentlevelText.Node.Punch(new(0.3f, 0.3f), time: 0.4f, swings: 2);
        m_currentlevelText.Text = $"{mCurrentPlayerSpLevel}";
        m_NextlevelText.Text = $"{mCurrentPlayerSpLevel + 1}";
        spTxt.Text = $"{reached}/{needed}";
        m_progressIndicator.SetSilently((float)reached / needed);
    }

    void CheckForBattlePointBooster()
    {
        var mod = Game.GetAppliedRewardMode(kBooster);
        m_bpBoosterObj.Active = mod != null && mod.ExpiryTime > VLSDKManager.ServerTimestamp;
        if (m_bpBoosterObj.Active) m_bpBooster.SetEventCountDownTimer(mod!.ExpiryTime, EventCountDownTimer.kNoCaption);
    }

    void SetBattlePassCounterTime()
    {
        long left = ShownPass.EndTime - VLSDKManager.ServerTimestamp;
        if (left < 1)
        {
            m_countDownTimer.Text = "";
            return;
        }
        // The duration ends in a space.
        string duration = Util.GetTimeDurationString(TimeSpan.FromSeconds(left), requiredSectionCount: 3);
        m_countDownTimer.Text = $"{ScriptLocalization.Get("SEASON ENDS IN")}: {duration}".Trim();
    }

    /// <summary>
    /// The golden reward of the next milestone that the player hasn't reached yet, at the given level or later. If there is none, the golden reward of the
    /// last level.
    /// </summary>
    BattlePassRewardDetails? MilestoneRewardFrom(int level)
    {
        var next = ShownPass.Levels.FirstOrDefault(info => info.Milestone && info.Level >= level && info.Level > mCurrentPlayerSpLevel);
        return ShownPass.GetRewardDetails(next?.Level ?? ShownPass.Levels.Count, BattlePassTierType.GOLDEN);
    }

    /// <summary>Shows the next milestone at the last visible level or later.</summary>
    void CheckForChasingItem(int lastVisibleLevel)
    {
        var reward = ShownPass.IsAtTop ? null : MilestoneRewardFrom(lastVisibleLevel);
        m_goNextLvlBtn.Node.Active = reward != null;
        if (reward is null || reward.Level == nNextRewardLevel) return;
        nNextRewardLevel = reward.Level;
        m_chasingRewardItem.SetRewardInfo(reward);
    }

    /// <summary>Unclaimed cards that would unlock the hero; null if the hero is unlocked or there are none.</summary>
    BattlePassRewardDetails? UnclaimedCardsOf(string heroId)
    {
        if (Game.HeroManager?.BuildHeroConfigWithBaseId(heroId) is not { } hero) return null;
        bool isLocked = Game.HeroManager.CurrentHeroInventory?.IsHeroUnlocked(hero) == false;
        if (!isLocked) return null;
        return ShownPass.LevelDetails.SelectMany(ClaimableRewardsOf).FirstOrDefault(IsForHero);

        static IEnumerable<BattlePassRewardDetails> ClaimableRewardsOf(BattlePassLevelDetails level) =>
            RewardsOf(level).Where(reward => level.CanClaimReward(reward.TierType));

        bool IsForHero(BattlePassRewardDetails reward) => OfferGoods.HeroOf(reward.LevelReward.ItemId)?.BaseId == heroId;
    }

    /// <summary>The free and the golden reward of a level, as far as there are any.</summary>
    static IEnumerable<BattlePassRewardDetails> RewardsOf(BattlePassLevelDetails level)
    {
        foreach (var tier in sTiers)
            if (level.GetRewardDetails(tier) is { } reward) yield return reward;
    }

    /// <summary>The first level with a reward for the hero, or -1 if there is none in this season.</summary>
    int GetHeroRewardLevel(string heroId) => battlePassRewardHeroList.GetValueOrDefault(heroId, -1);

    void UpdateRewardHero(string heroId, int level) => battlePassRewardHeroList.TryAdd(heroId, level);

    void SetBattlePassItemInfo(BattlePassRewardDetails? details)
    {
        if (details is null) return;
        SelectedReward = details;
        m_battlePassItemInfo.SetBattleRewardInfo(details, showFomo && !ShownPass.BattlePassStats.IsGoldPassUser);
        showFomo = false;
    }

    IEnumerator MoveToRequiredLevel(int level)
    {
        yield return null;
        // Starts a few levels earlier, so that the player sees the list scroll.
        m_scrollView.JumpTo(Math.Max(0, level - 1 - kLevelsScrolledAtStart));
        yield return Wait.Seconds(0.05f);
        MoveScrollToLevel(level);
    }

    void MoveScrollToLevel(int level) => m_scrollView.JumpTo(level - 1, viewShare: 0.5f, cellShare: 0.5f, time: kScrollTime);

    void PlayIntroVideo() => MilestoneScripts.Open(ShownPass.GetBattlePassLevels().PromoData.WebActivationURL).Forget();

    Task ClaimAll() => Claim(() => Passes.ClaimAllUnclaimedBattlePassRewards(ShownPass.Id), m_claimAllBtn.Node.WorldPosition);

    /// <param name="promised">The item to claim, or null for all rewards. If gold is paid in place of the item, the player is told why.</param>
    async Task Claim(Func<Task<VLAPIResponse<List<Api.Reward>>>> claim, Vector2 from, string? promised = null)
    {
        if (mIsBusy || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        mIsBusy = true;
        var wallet = StoreHUDUI.Instance;
        wallet?.Hold();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLAPIResponse<List<Api.Reward>> response;
        try
        {
            response = await claim().For(this);
        }
        finally
        {
            mIsBusy = false;
            UIManager.Instance.PopLoadingScreen();
            wallet?.Release();
        }
        await OnRewardsClaimed(response, from, promised);
    }

    async Task OnRewardsClaimed(VLAPIResponse<List<Api.Reward>> response, Vector2 from, string? promised)
    {
        Show();
        if (response is not { IsSuccess: true, Response: { Count: > 0 } rewards })
        {
            QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("Something went wrong"));
            return;
        }
        // Gold and gems fly to the currency display. Other rewards are listed in a popup.
        bool areFlying = WalletFlight.Show(rewards, from);
        if (!areFlying)
        {
            await BattlePassRewardScript.Open(rewards);
            return;
        }
        // If gold or gems came instead of a promised item, the player needs no more of that item.
        bool wasItemPromised = promised is not (null or GameElementCurrencyType.Gold or GameElementCurrencyType.Gem);
        if (wasItemPromised) ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("OWNED_ALREADY"));
    }

    async Task ShowTierSkipPopup()
    {
        if (!await TierSkipPopup.Open(ShownPass).For(this)) return;
        QZ_SoundManager.Instance.PlayAudioClip("tier_upgrade");
        await UpdateInfoAfterUpgrade();
    }

    async Task UpdateInfoAfterUpgrade()
    {
        await RefreshData().For(this);
        BattlePassRewardPopup.MarkLevelAsSeen();
        m_lvlFx.Node.Active = true;
        m_lvlFx.Play();
        MoveScrollToLevel(mCurrentPlayerSpLevel);
    }

    void OnGoldenPassBought()
    {
        Show();
        if (SelectedReward != null) m_battlePassItemInfo.SetBattleRewardInfo(SelectedReward, showBattlePassFomo: false);
        if (fxRoutine is not { IsRunning: true }) fxRoutine = Run(PlayPumblePassFx());
    }

    IEnumerator PlayPumblePassFx()
    {
        yield return Wait.Seconds(0.5f);
        QZ_SoundManager.Instance.PlayAudioClip("Doge Reveal");
        m_SpFx.Active = true;
        yield return Wait.Seconds(kCelebrationTime);
        m_SpFx.Active = false;
        OfferPopupManager.ShowMileStone().Forget();
    }

    void OnTabSwitch(bool isRewards)
    {
        m_BattlePassTabView.Active = isRewards;
        m_MissionTabView.Node.Active = !isRewards;
        if (isRewards && battlePass != null) MoveScrollToLevel(mCurrentPlayerSpLevel);
        // The player has found the missions, so no guided tour has to lead there from the home screen any more.
        if (!isRewards) VelMora.TutorialManager.Instance?.OnFound("home.missions");
    }

    void OnBackBtnClicked()
    {
        UIManager.Instance.CloseScreenById(id.name);
        if (callback is null) WayBack.ToMenu();
        else callback();
    }

    static void PressOnline(Button button, string clip, Action act) => button.WhenPressed(clip, () =>
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) act();
    });
}
