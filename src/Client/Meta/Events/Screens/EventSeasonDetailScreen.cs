using System.Globalization;
using Api;
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using Tarsel.Core;
using static Api.PlayerEventEntryStatus;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>One event on a large telly: what happens there, what it costs and brings, and the way in.</summary>
public sealed class EventSeasonDetailScreen : PopUp
{
    const string kData = "data";
    const float kOff = 0.5f;

    /// <summary>The event that begins with the first lesson, and repeats it for who wants it again.</summary>
    const string kPractice = "ESRPW";

    [Field] Button m_backBtn = null!;
    [Field] Image mCase = null!;
    [Field] List<Color> mCases = [];
    [Field] Node m_leftContentHolder = null!;
    [Field] Label m_eventSeasonName = null!;
    [Field] Label m_eventSeasonDesc = null!;
    [Field] Label m_eventWinDesc = null!;
    [Field] Label m_rewardDesc = null!;
    [Field] Node mCountdown = null!;
    [Field] EventCountDownTimer m_EventCountDownTimer = null!;
    [Field] Image m_detailBg = null!;
    [Field] Node m_lodingHolder = null!;
    [Field] Button m_rewardsBtn = null!;
    [Field] Button m_leaderBoardBtn = null!;
    [Field] Button m_tutorialBtn = null!;
    [Field] Node mPrizes = null!;
    [Field] Node m_currencyRewardContainer = null!;
    [Field] Label m_mainRewardTxt = null!;
    [Field] Image m_mainRewardCurrencyIcon = null!;
    [Field] List<AvatarHolderWithBase> m_exclusiveRewardHolder = [];
    [Field] Button m_entryBtn = null!;
    [Field] FadeGroup m_entryBtnCG = null!;
    [Field] Label m_entryFeeTxt = null!;
    [Field] Image m_entryCurrencyIcon = null!;
    [Field] List<Sprite> m_entryCurrencyIcons = [];
    [Field] Button m_registerBtn = null!;
    [Field] Label m_registerTxt = null!;
    [Field] Label m_entryStatusTxt = null!;
    [Field] Button m_earlyAccessBtn = null!;
    [Field] Button m_squadUpBtn = null!;
    [Field] Skeleton mGhost = null!;
    [Field] Skeleton mUsher = null!;
    /// <summary>Who is short of gold is offered some for his gems.</summary>
    [Field] bool showDefaultExchangeAlert;

    GameEventEntryDetail? mGameEventEntryDetail;
    EventPopupSetting? eventPopupSetting;
    PopUp.Id? previousScreenId, listPreviousScreenId;
    bool mIsEntering, mIsRegistering;

    static GameManager Game => GameManager.GetInstance();

    bool AsksToSignUp => mGameEventEntryDetail?.eventEntry?.Eligibility?.EventEligibilityType == EventEligibilityType.Preregistration;
    string ListId => mGameEventEntryDetail?.eventEntry?.Eligibility?.EventEligibilityTypeId ?? "";

    /// <param name="previous">Where the way back leads, if not to the list of the events.</param>
    /// <param name="listLeadsBackTo">Where that list leads back to.</param>
    /// <param name="plays">Straight into the match, if nothing is in the way.</param>
    public static void Open(string eventId, PopUp.Id? previous = null, PopUp.Id? listLeadsBackTo = null, bool plays = false)
    {
        var input = new EventScreenInputData { Id = eventId, PreviousScreenId = previous, ListPreviousScreenId = listLeadsBackTo, MainMenuCall = plays };
        UIManager.Instance.QueuePush(ScreenId.EventSeasonDetailsScreenId, new() { [kData] = input }, shouldHideCurrentScreen: true);
    }

    public override void OnSetup()
    {
        m_backBtn.Tapped += OnBackBtnClicked;
        m_rewardsBtn.WhenPressed(OnSeeRewardsDetailBtnClicked);
        m_leaderBoardBtn.WhenPressed(OnLeadboardBtnClicked);
        m_tutorialBtn.WhenPressed(OnTutorialBtnClicked);
        m_entryBtn.WhenPressed(OnGameEnterBtnClicked);
        m_registerBtn.WhenPressed(OnRegisterBtnClick);
        m_earlyAccessBtn.WhenPressed(OnEarlyAccessBtnClicked);
        m_squadUpBtn.WhenPressed(OnSquadUpBtnClicked);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        if (!data.TryGet(kData, out EventScreenInputData? input) || input == null) input = new();
        (previousScreenId, listPreviousScreenId) = (input.PreviousScreenId, input.ListPreviousScreenId);
        mGameEventEntryDetail = input.EventEntryDetails.Find(detail => detail.eventEntry?.Id == input.Id)
            ?? GameEventManager.GetInstance()?.GetEventDetails(input.Id);
        if (mGameEventEntryDetail is not { eventEntry: { } entry } detail)
        {
            // a link may name an event that is no longer listed
            OnBackBtnClicked();
            return;
        }
        ShowEvent(detail, entry);
        CheckAndSetUIForPlayerEntryState();
        RefetchEventDetails().Forget();
        if (input.MainMenuCall) OnGameEnterBtnClicked();
    }

    public override void OnPop() => PopFinished();

    /// <summary>The player is back from an alert or from a loading picture that led nowhere.</summary>
    public override void OnFocus()
    {
        mIsEntering = false;
        if (mGameEventEntryDetail != null) CheckAndSetUIForPlayerEntryState();
    }

    protected override void OnEnabled()
    {
        Game.AcsEventsSystem.GameEntered += OnACSGameEntered;
        Game.RaiseEvent += OnEventRaisedByGameManager;
        QZ_GameEventHandler.Instance().OnTimerEndForGameEvent += OnTimerEndForGameEvent;
        if (PreRegistrationManager.GetInstance() is { } lists) lists.OnPreRegistrationApproved += OnPreRegistrationApproved;
    }

    protected override void OnDisabled()
    {
        Game.AcsEventsSystem.GameEntered -= OnACSGameEntered;
        Game.RaiseEvent -= OnEventRaisedByGameManager;
        QZ_GameEventHandler.Instance().OnTimerEndForGameEvent -= OnTimerEndForGameEvent;
        if (PreRegistrationManager.GetInstance() is { } lists) lists.OnPreRegistrationApproved -= OnPreRegistrationApproved;
    }

    void ShowEvent(GameEventEntryDetail detail, EventEntry entry)
    {
        var look = detail.eventCustomData;
        int place = GameEventManager.GetInstance()?.GetGameEventEntryDetails(VLConstants.ClientGameId)?.FindIndex(known => known.eventEntry?.Id == entry.Id)
            ?? 0;
        mCase.Color = mCases[Math.Max(0, place) % mCases.Count];
        m_eventSeasonName.Text = ScriptLocalization.Get(entry.Title).ToUpperInvariant();
        m_eventSeasonDesc.Text = detail.Description.EventGameDesc.Trim();
        m_eventWinDesc.Text = detail.Description.RewardHeaderDesc;
        SetEntryFeeDetail(look?.eventFee);
        SetRewardDetail(look?.rewards?.FirstOrDefault());
        DownLoadSeasonBgImage(look?.detailScreenBGImg);
        ShowUnlockableRewards(look);
        m_rewardsBtn.Node.Active = look?.unlocked is { Count: > 0 };
        m_tutorialBtn.Node.Active = entry.Id == kPractice
            ? look is { IsTutorialAvaiable: true } && Game.ProfileManager.IsFirstTimeTutorialShowed
            : look is { IsTutorialAvaiable: true } or { TutorialUrl.Length: > 0 };
    }

    void SetEntryFeeDetail(GameElementCurrency? feeDetails)
    {
        m_entryCurrencyIcon.Sprite = IconOf(feeDetails);
        m_entryFeeTxt.Text = feeDetails?.Value.ToString(CultureInfo.InvariantCulture) ?? "";
        m_entryCurrencyIcon.Node.Parent!.Active = feeDetails is { Value: > 0 };
        m_entryBtn.Ring = feeDetails is null;
    }

    void SetRewardDetail(GameElementCurrency? rewardDeatils)
    {
        m_currencyRewardContainer.Active = rewardDeatils != null;
        m_mainRewardCurrencyIcon.Sprite = IconOf(rewardDeatils);
        m_mainRewardTxt.Text = rewardDeatils?.Value.ToString(CultureInfo.InvariantCulture) ?? "";
    }

    void ShowUnlockableRewards(GameEventCustomData? look)
    {
        var items = look?.unlockedToDisplay is { Count: > 0 } chosen ? chosen : look?.unlocked ?? [];
        for (int i = 0; i < m_exclusiveRewardHolder.Count; i++)
        {
            m_exclusiveRewardHolder[i].Node.Parent!.Active = i < items.Count;
            if (i < items.Count) m_exclusiveRewardHolder[i].InitializeAvatarWithBase(Store.GetCustomizeStoreItems().Find(item => item.Id == items[i]), true);
        }
        m_rewardDesc.Text = ScriptLocalization.Get(items.Count > 0 ? "UNLOCK_EXCLUSIVE_SKINS" : "For your first win");
        mPrizes.Active = m_currencyRewardContainer.Active || items.Count > 0;
    }

    void DownLoadSeasonBgImage(string? address)
    {
        m_lodingHolder.Active = true;
        m_leftContentHolder.Active = m_detailBg.Node.Active = false;
        if (string.IsNullOrEmpty(address)) OnImage(false);
        else IconManager.Instance.DownloadAndSetIconSprite(address, m_detailBg, OnImage);

        void OnImage(bool isThere)
        {
            if (!this.IsAlive()) return;
            m_lodingHolder.Active = false;
            m_detailBg.Node.Active = isThere;
            m_leftContentHolder.Active = true;
        }
    }

    /// <summary>What the player can do about the event now. Only some ask to sign up first.</summary>
    void CheckAndSetUIForPlayerEntryState()
    {
        var detail = mGameEventEntryDetail!;
        var status = detail.eventEntryStatus;
        bool isIn = status == PlayerEventApproved, canSignUp = detail.MustSignUp && !detail.HasEventEnded;
        ShowOrDisableEntryBtn(ShouldShowEntryBtn(status), !mIsEntering);
        m_registerBtn.Node.Active = canSignUp;
        m_registerBtn.Interactable = !mIsRegistering;
        m_registerTxt.Text = mIsRegistering ? REGISTERING + "..." : REGISTER;
        CheckAndShowEarlyAccessButton(AsksToSignUp && !isIn);
        m_entryStatusTxt.Text = detail.HasEventEnded ? EVENT_ENDED
            : m_entryBtnCG.Node.Active || canSignUp ? ""
            : status == PlayerEventWaitlisted ? WAITLISTED
            : status == PlayerEventPreregistered ? WILL_BE_IN_TOUCH
            : COMING_SOON;
        m_leaderBoardBtn.Node.Active = detail.eventEntry!.TournamentId != "" && detail.IsEventRunning;
        mCountdown.Active = detail.IsEventYetToStart || detail is { IsEventRunning: true, IsIndefiniteEvent: false };
        m_EventCountDownTimer.SetEventCountDownTimer(mCountdown.Active ? detail : null);
        // on the sofa they cheer, or hide from what is to come
        mGhost.Play(0, m_entryBtnCG.Node.Active ? "idle_victory" : "scare3", true);
        mUsher.Play(0, m_entryBtnCG.Node.Active ? "robber_win_loop" : "scare2", true);
    }

    bool ShouldShowEntryBtn(PlayerEventEntryStatus playerEventEntryStatus) =>
        mGameEventEntryDetail!.IsEventActive && (!AsksToSignUp || playerEventEntryStatus == PlayerEventApproved);

    /// <summary>Squads gather from home; here their button stays away.</summary>
    void ShowOrDisableEntryBtn(bool shouldShowBtn, bool canInteract)
    {
        m_squadUpBtn.Node.Active = false;
        m_entryBtnCG.Node.Active = shouldShowBtn;
        (m_entryBtnCG.Alpha, m_entryBtnCG.Interactable) = (canInteract ? 1 : kOff, canInteract);
    }

    /// <summary>The way to it leads over a list of things to do, so there is none before that list is there.</summary>
    void CheckAndShowEarlyAccessButton(bool isWanted)
    {
        var rules = GameSettingsManager.ConfigDetails.EventPopupSettings;
        eventPopupSetting = rules.GetEventPopupSetting(mGameEventEntryDetail!.eventEntry!.Id, EventPopupType.EarlyAccess);
        m_earlyAccessBtn.Node.Active = isWanted && eventPopupSetting != null;
    }

    void OnGameEnterBtnClicked()
    {
        if (ShouldShowEntryBtn(mGameEventEntryDetail!.eventEntryStatus) && RoomEntry.IsLineGood()) CheckForSufficientCurrency(mGameEventEntryDetail);
    }

    void CheckForSufficientCurrency(GameEventEntryDetail detail)
    {
        if (detail.eventCustomData?.eventFee is { Value: > 0 } fee
            && PurchaseManager.Instance.GetCurrencyAmountRequired(fee.Type, Math.Ceiling(fee.Value)) is >= 1 and var missing)
        {
            ShowInsufficientCurrencyAlert((int)missing, fee.Type);
            return;
        }
        if (detail is { eventEntry.Id: kPractice, eventCustomData.IsTutorialAvaiable: true } && !Game.ProfileManager.IsFirstTimeTutorialShowed)
        {
            Game.QuorrelTutorialScene(false, false);
            return;
        }
        mIsEntering = true;
        ShowOrDisableEntryBtn(true, false);
        UIManager.Instance.PushLoadingScreen(isScene: true);
        Game.QuickPlay(detail);
    }

    void ShowInsufficientCurrencyAlert(int amountNeeded, string currencyTypestring)
    {
        if (currencyTypestring != GameElementCurrencyType.Gold) InsufficientFundsPopup.Open(currencyTypestring);
        else if (showDefaultExchangeAlert) GoldRequestHandler.Instance.ShowGemCurrencyExchangePopup(amountNeeded, null);
        else ShowFreeGoldAlert(amountNeeded);
    }

    static void ShowFreeGoldAlert(int amountRequired) => GoldRequestHandler.Instance.ShowLowWalletAlert(
        amountRequired, GameElementCurrencyType.Gold, "MatchStart_Screen", info => info.HdrText = GET_MORE_GOLD);

    void OnRegisterBtnClick()
    {
        if (!mIsRegistering && PreRegistrationManager.GetInstance() is { } lists && QZ_UtilityClass.CheckForInternetOrShowAlert())
            RegisterPlayerForEventAndReftchDetails(lists).Forget();
    }

    async Task RegisterPlayerForEventAndReftchDetails(PreRegistrationManager lists)
    {
        mIsRegistering = true;
        CheckAndSetUIForPlayerEntryState();
        try
        {
            var status = await lists.JoinPreRegistration(ListId).For(this);
            if (status == PlayerPreRegistrationStatus.PlayerPreregisterNoStatus) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            else QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
            await RefetchEventDetails().For(this);
        }
        finally
        {
            mIsRegistering = false;
        }
        CheckAndSetUIForPlayerEntryState();
    }

    void OnPreRegistrationApproved(string preRegistrationId, string eventId)
    {
        if (preRegistrationId == ListId) TakeOver(GameEventManager.GetInstance()?.GetGameEventEntryDetails(VLConstants.ClientGameId));
    }

    void OnTimerEndForGameEvent(List<GameEventEntryDetail> events)
    {
        TakeOver(events);
        RefetchEventDetails().Forget();
    }

    /// <summary>Whoever signed up is let in when the event begins; only the server knows it.</summary>
    async Task RefetchEventDetails()
    {
        if (ListId == "" || GameEventManager.GetInstance() is not { } events) return;
        if ((await events.FetchGameEventDetail(mGameEventEntryDetail!.eventEntry!.Id, false).For(this)).Response is { } anew) TakeOver([anew]);
    }

    /// <summary>The same event, as it stands now.</summary>
    void TakeOver(List<GameEventEntryDetail>? events)
    {
        if (!this.IsAlive() || events?.Find(detail => detail.eventEntry?.Id == mGameEventEntryDetail?.eventEntry?.Id) is not { } anew) return;
        mGameEventEntryDetail = anew;
        CheckAndSetUIForPlayerEntryState();
    }

    /// <summary>A room of the player's own, whose lobby knows to which event it belongs.</summary>
    public void OnSquadUpBtnClicked()
    {
        if (mGameEventEntryDetail is not { eventEntry: { } entry, eventCustomData: { } look } || !RoomEntry.IsLineGood()) return;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        QZGameAnalyticsDataHandler.SetCurrentMatchType(QZGameOptions.eHostGame);
        Game.SFS.HostGame(GetMode(look), GetMap(look), null);
        Game.SquadEventId = entry.Id;
    }

    static GameMode GetMode(GameEventCustomData look) => (GameMode)look.Mode is GameMode.DEVIL_PLAYGROUND ? GameMode.HIDE_N_SEEK : (GameMode)look.Mode;
    static GameMap GetMap(GameEventCustomData look) => (GameMode)look.Mode is GameMode.DEVIL_PLAYGROUND ? GameMap.DEVIL_PLAYGROUND : (GameMap)look.Map;

    void OnSeeRewardsDetailBtnClicked() => EventRewardsScreen.Open(mGameEventEntryDetail!, previousScreenId, listPreviousScreenId);
    void OnLeadboardBtnClicked() => LeaderBoardScreen.OpenOfEvent(mGameEventEntryDetail!);
    void OnEarlyAccessBtnClicked() => QZPopUpManager.Instance?.ShowEarlyAccessPopup(eventPopupSetting!);

    void OnTutorialBtnClicked()
    {
        var look = mGameEventEntryDetail!.eventCustomData!;
        if (look.IsTutorialAvaiable && mGameEventEntryDetail.eventEntry!.Id == kPractice) Game.QuorrelTutorialScene(false, false);
        else if (look.IsTutorialAvaiable) QZPopUpManager.Instance?.ShowTutorialScreen((GameMode)look.Mode);
        else TarselNativeAlertUtils.ShowWebView(look.TutorialUrl);
    }

    void OnEventRaisedByGameManager(string sender, CoreEvent? told)
    {
        if (sender == nameof(GameEnteredEvent)) RoomEntry.GoToLobby();
    }

    static void OnACSGameEntered(object? sender, EventArgs args) => RoomEntry.GoToLobby();

    void OnBackBtnClicked()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        if (previousScreenId != null) UIManager.Instance.QueuePush(previousScreenId, shouldHideCurrentScreen: true);
        else EventSeasonsScreen.Open(listPreviousScreenId);
    }

    Sprite? IconOf(GameElementCurrency? money) => m_entryCurrencyIcons[money?.Type == GameElementCurrencyType.Gem ? 1 : 0];
}
