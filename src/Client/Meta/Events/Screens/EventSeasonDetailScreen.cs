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

/// <summary>Page of a game event: description, entry fee, rewards, and the buttons to register or play.</summary>
public sealed class EventSeasonDetailScreen : PopUp
{
    const string kData = "data";
    const float kDisabledAlpha = 0.5f;

    /// <summary>Id of the event in which new players first play the tutorial. Others can repeat it there.</summary>
    const string kTutorialEventId = "ESRPW";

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

    /// <summary>The icons of gold and gems.</summary>
    [Field] List<Sprite> m_entryCurrencyIcons = [];
    [Field] Button m_registerBtn = null!;
    [Field] Label m_registerTxt = null!;
    [Field] Label m_entryStatusTxt = null!;
    [Field] Button m_earlyAccessBtn = null!;
    [Field] Button m_squadUpBtn = null!;
    [Field] Skeleton mGhost = null!;
    [Field] Skeleton mUsher = null!;
    /// <summary>True if players who lack gold are only offered an exchange of gems. Otherwise they may also be offered an ad or the shop.</summary>
    [Field] bool showDefaultExchangeAlert;

    GameEventEntryDetail? mGameEventEntryDetail;
    EventPopupSetting? eventPopupSetting;
    PopUp.Id? previousScreenId, listPreviousScreenId;
    bool mIsEntering, mIsRegistering;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True if the event requires registration, whether or not the player has registered.</summary>
    bool RequiresRegistration => mGameEventEntryDetail?.eventEntry?.Eligibility?.EventEligibilityType == EventEligibilityType.Preregistration;
    string PreRegistrationId => mGameEventEntryDetail?.eventEntry?.Eligibility?.EventEligibilityTypeId ?? "";

    /// <param name="previous">Screen that opens when the player leaves this page; null for the list of all events.</param>
    /// <param name="listLeadsBackTo">Screen that opens when the player leaves the list of all events.</param>
    /// <param name="plays">If true, the player enters a match at once, unless something prevents it.</param>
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
        previousScreenId = input.PreviousScreenId;
        listPreviousScreenId = input.ListPreviousScreenId;
        // Open passes only the id of the event, but the data may also contain the event itself.
        mGameEventEntryDetail = input.EventEntryDetails.Find(detail => detail.eventEntry?.Id == input.Id)
            ?? GameEventManager.GetInstance()?.GetEventDetails(input.Id);
        if (mGameEventEntryDetail is not { eventEntry: { } entry } detail)
        {
            // A link may name an event that is no longer listed.
            OnBackBtnClicked();
            return;
        }
        ShowEvent(detail, entry);
        CheckAndSetUIForPlayerEntryState();
        RefetchEventDetails().Forget();
        if (input.MainMenuCall) OnGameEnterBtnClicked();
    }

    public override void OnPop() => PopFinished();

    /// <summary>Called when the player returns to this page, for example after entering has failed. They can then try again.</summary>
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
        if (PreRegistrationManager.GetInstance() is { } preRegistrations) preRegistrations.OnPreRegistrationApproved += OnPreRegistrationApproved;
    }

    protected override void OnDisabled()
    {
        Game.AcsEventsSystem.GameEntered -= OnACSGameEntered;
        Game.RaiseEvent -= OnEventRaisedByGameManager;
        QZ_GameEventHandler.Instance().OnTimerEndForGameEvent -= OnTimerEndForGameEvent;
        if (PreRegistrationManager.GetInstance() is { } preRegistrations) preRegistrations.OnPreRegistrationApproved -= OnPreRegistrationApproved;
    }

    void ShowEvent(GameEventEntryDetail detail, EventEntry entry)
    {
        var custom = detail.eventCustomData;
        // The case has the same colour as the event's card in the list of events. An event that isn't listed gets the first colour.
        int index = GameEventManager.GetInstance()?.GetGameEventEntryDetails(VLConstants.ClientGameId)?.FindIndex(known => known.eventEntry?.Id == entry.Id)
            ?? 0;
        mCase.Color = mCases[Math.Max(0, index) % mCases.Count];
        m_eventSeasonName.Text = ScriptLocalization.Get(entry.Title).ToUpperInvariant();
        m_eventSeasonDesc.Text = detail.Description.EventGameDesc.Trim();
        m_eventWinDesc.Text = detail.Description.RewardHeaderDesc;
        SetEntryFeeDetail(custom?.eventFee);
        SetRewardDetail(custom?.rewards?.FirstOrDefault());
        DownLoadSeasonBgImage(custom?.detailScreenBGImg);
        ShowUnlockableRewards(custom);
        m_rewardsBtn.Node.Active = custom?.unlocked is { Count: > 0 };
        bool hasTutorial = custom is { IsTutorialAvaiable: true };
        if (entry.Id == kTutorialEventId) m_tutorialBtn.Node.Active = hasTutorial && Game.ProfileManager.IsFirstTimeTutorialShowed;
        else m_tutorialBtn.Node.Active = hasTutorial || custom is { TutorialUrl.Length: > 0 };
    }

    void SetEntryFeeDetail(GameElementCurrency? feeDetails)
    {
        m_entryCurrencyIcon.Sprite = IconOf(feeDetails);
        m_entryFeeTxt.Text = feeDetails?.Value.ToString(CultureInfo.InvariantCulture) ?? "";
        m_entryCurrencyIcon.Node.Parent!.Active = feeDetails is { Value: > 0 };
        // Enter and Space press a button that has a ring. A button that costs a fee must not be pressed that easily.
        m_entryBtn.Ring = feeDetails is null;
    }

    void SetRewardDetail(GameElementCurrency? rewardDeatils)
    {
        m_currencyRewardContainer.Active = rewardDeatils != null;
        m_mainRewardCurrencyIcon.Sprite = IconOf(rewardDeatils);
        m_mainRewardTxt.Text = rewardDeatils?.Value.ToString(CultureInfo.InvariantCulture) ?? "";
    }

    void ShowUnlockableRewards(GameEventCustomData? custom)
    {
        var unlocked = custom?.unlocked ?? [];
        var items = custom?.unlockedToDisplay is { Count: > 0 } chosen ? chosen : unlocked;
        for (int i = 0; i < m_exclusiveRewardHolder.Count; i++)
        {
            m_exclusiveRewardHolder[i].Node.Parent!.Active = i < items.Count;
            if (i >= items.Count) continue;
            var reward = Store.GetCustomizeStoreItems().Find(item => item.Id == items[i]);
            m_exclusiveRewardHolder[i].InitializeAvatarWithBase(reward, loop: true);
        }
        m_rewardDesc.Text = ScriptLocalization.Get(items.Count > 0 ? "UNLOCK_EXCLUSIVE_SKINS" : "For your first win");
        mPrizes.Active = m_currencyRewardContainer.Active || items.Count > 0;
    }

    void DownLoadSeasonBgImage(string? address)
    {
        m_lodingHolder.Active = true;
        m_detailBg.Node.Active = false;
        m_leftContentHolder.Active = false;
        if (string.IsNullOrEmpty(address)) OnImage(isLoaded: false);
        else IconManager.Instance.DownloadAndSetIconSprite(address, m_detailBg, OnImage);

        void OnImage(bool isLoaded)
        {
            if (!this.IsAlive()) return;
            m_lodingHolder.Active = false;
            m_detailBg.Node.Active = isLoaded;
            m_leftContentHolder.Active = true;
        }
    }

    /// <summary>Shows what the player can do now: play, register or wait. Only some events require registration.</summary>
    void CheckAndSetUIForPlayerEntryState()
    {
        var detail = mGameEventEntryDetail!;
        var status = detail.eventEntryStatus;
        bool isApproved = status == PlayerEventApproved;
        bool canRegister = detail.MustRegister && !detail.HasEventEnded;
        bool canEnter = ShouldShowEntryBtn(status);
        ShowOrDisableEntryBtn(canEnter, canInteract: !mIsEntering);
        m_registerBtn.Node.Active = canRegister;
        m_registerBtn.Interactable = !mIsRegistering;
        m_registerTxt.Text = mIsRegistering ? REGISTERING + "..." : REGISTER;
        CheckAndShowEarlyAccessButton(RequiresRegistration && !isApproved);
        m_entryStatusTxt.Text = GetStatusText(detail, hasButton: canEnter || canRegister);
        m_leaderBoardBtn.Node.Active = detail.eventEntry!.TournamentId != "" && detail.IsEventRunning;
        mCountdown.Active = detail.IsEventYetToStart || detail is { IsEventRunning: true, IsIndefiniteEvent: false };
        m_EventCountDownTimer.SetEventCountDownTimer(mCountdown.Active ? detail : null);
        // The figures on the sofa cheer if the player can enter, and are scared otherwise.
        mGhost.Play(track: 0, canEnter ? "idle_victory" : "scare3", loop: true);
        mUsher.Play(track: 0, canEnter ? "robber_win_loop" : "scare2", loop: true);
    }

    /// <param name="hasButton">Whether the player can enter or register now. Then no text is needed.</param>
    static string GetStatusText(GameEventEntryDetail detail, bool hasButton)
    {
        if (detail.HasEventEnded) return EVENT_ENDED;
        if (hasButton) return "";
        return detail.eventEntryStatus switch
        {
            PlayerEventWaitlisted => WAITLISTED,
            PlayerEventPreregistered => WILL_BE_IN_TOUCH,
            _ => COMING_SOON,
        };
    }

    bool ShouldShowEntryBtn(PlayerEventEntryStatus playerEventEntryStatus) =>
        mGameEventEntryDetail!.IsEventActive && (!RequiresRegistration || playerEventEntryStatus == PlayerEventApproved);

    /// <summary>Updates the entry button. Squads are formed on the home screen, so their button stays hidden here.</summary>
    void ShowOrDisableEntryBtn(bool shouldShowBtn, bool canInteract)
    {
        m_squadUpBtn.Node.Active = false;
        m_entryBtnCG.Node.Active = shouldShowBtn;
        m_entryBtnCG.Alpha = canInteract ? 1 : kDisabledAlpha;
        m_entryBtnCG.Interactable = canInteract;
    }

    /// <summary>Shows the button for early access, if the event has a checklist for it.</summary>
    void CheckAndShowEarlyAccessButton(bool isWanted)
    {
        var rules = GameSettingsManager.ConfigDetails.EventPopupSettings;
        eventPopupSetting = rules.GetEventPopupSetting(mGameEventEntryDetail!.eventEntry!.Id, EventPopupType.EarlyAccess);
        m_earlyAccessBtn.Node.Active = isWanted && eventPopupSetting != null;
    }

    /// <summary>Enters a match of the event, or begins the tutorial if it must come first. A player who can't pay the fee gets an alert instead.</summary>
    void OnGameEnterBtnClicked()
    {
        var detail = mGameEventEntryDetail!;
        if (!ShouldShowEntryBtn(detail.eventEntryStatus) || !RoomEntry.CheckConnectionOrShowAlert()) return;
        if (!CheckForSufficientCurrency(detail.eventCustomData?.eventFee)) return;
        bool isTutorialEvent = detail is { eventEntry.Id: kTutorialEventId, eventCustomData.IsTutorialAvaiable: true };
        if (isTutorialEvent && !Game.ProfileManager.IsFirstTimeTutorialShowed) Game.QuorrelTutorialScene(isTryHero: false, isRumble: false);
        else EnterMatch(detail);
    }

    /// <summary>Whether the player can pay the fee. If not, shows an alert.</summary>
    bool CheckForSufficientCurrency(GameElementCurrency? fee)
    {
        if (fee is not { Value: > 0 }) return true;
        double missing = PurchaseManager.Instance.GetCurrencyAmountRequired(fee.Type, Math.Ceiling(fee.Value));
        if (missing < 1) return true;
        ShowInsufficientCurrencyAlert((int)missing, fee.Type);
        return false;
    }

    void EnterMatch(GameEventEntryDetail detail)
    {
        mIsEntering = true;
        ShowOrDisableEntryBtn(shouldShowBtn: true, canInteract: false);
        UIManager.Instance.PushLoadingScreen(isScene: true);
        Game.QuickPlay(detail);
    }

    void ShowInsufficientCurrencyAlert(int amountNeeded, string currencyTypestring)
    {
        if (currencyTypestring != GameElementCurrencyType.Gold) InsufficientFundsPopup.Open(currencyTypestring);
        else if (showDefaultExchangeAlert) GoldRequestHandler.Instance.ShowGemCurrencyExchangePopup(amountNeeded, purchaseCallback: null);
        else ShowFreeGoldAlert(amountNeeded);
    }

    static void ShowFreeGoldAlert(int amountRequired) => GoldRequestHandler.Instance.ShowLowWalletAlert(
        amountRequired, GameElementCurrencyType.Gold, "MatchStart_Screen", info => info.HdrText = GET_MORE_GOLD);

    void OnRegisterBtnClick()
    {
        if (!mIsRegistering && PreRegistrationManager.GetInstance() is { } preRegistrations && QZ_UtilityClass.CheckForInternetOrShowAlert())
            RegisterPlayerForEventAndReftchDetails(preRegistrations).Forget();
    }

    async Task RegisterPlayerForEventAndReftchDetails(PreRegistrationManager preRegistrations)
    {
        mIsRegistering = true;
        CheckAndSetUIForPlayerEntryState();
        try
        {
            var status = await preRegistrations.JoinPreRegistration(PreRegistrationId).For(this);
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
        if (preRegistrationId == PreRegistrationId) UpdateEvent(GameEventManager.GetInstance()?.GetGameEventEntryDetails(VLConstants.ClientGameId));
    }

    void OnTimerEndForGameEvent(List<GameEventEntryDetail> events)
    {
        UpdateEvent(events);
        RefetchEventDetails().Forget();
    }

    /// <summary>Fetches the event again if it requires registration. The server approves registered players when the event starts.</summary>
    async Task RefetchEventDetails()
    {
        if (PreRegistrationId == "" || GameEventManager.GetInstance() is not { } events) return;
        var response = await events.FetchGameEventDetail(mGameEventEntryDetail!.eventEntry!.Id, fetchCached: false).For(this);
        if (response.Response is { } updated) UpdateEvent([updated]);
    }

    /// <summary>Shows the event as it is in a newer list. Does nothing if the list doesn't contain the event.</summary>
    void UpdateEvent(List<GameEventEntryDetail>? events)
    {
        if (!this.IsAlive()) return;
        var updated = events?.Find(detail => detail.eventEntry?.Id == mGameEventEntryDetail?.eventEntry?.Id);
        if (updated == null) return;
        mGameEventEntryDetail = updated;
        CheckAndSetUIForPlayerEntryState();
    }

    /// <summary>Hosts a private room for the event. The lobby reads the event from <see cref="GameManager.SquadEventId"/>.</summary>
    public void OnSquadUpBtnClicked()
    {
        if (mGameEventEntryDetail is not { eventEntry: { } entry, eventCustomData: { } custom } || !RoomEntry.CheckConnectionOrShowAlert()) return;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        QZGameAnalyticsDataHandler.SetCurrentMatchType(QZGameOptions.eHostGame);
        Game.SFS.HostGame(GetMode(custom), GetMap(custom), eventId: null);
        // Set last, since HostGame clears it.
        Game.SquadEventId = entry.Id;
    }

    // A Pool Party event is hosted as Hide & Seek, on the map of Pool Party.
    static GameMode GetMode(GameEventCustomData custom) => (GameMode)custom.Mode is GameMode.DEVIL_PLAYGROUND ? GameMode.HIDE_N_SEEK : (GameMode)custom.Mode;
    static GameMap GetMap(GameEventCustomData custom) => (GameMode)custom.Mode is GameMode.DEVIL_PLAYGROUND ? GameMap.DEVIL_PLAYGROUND : (GameMap)custom.Map;

    void OnSeeRewardsDetailBtnClicked() => EventRewardsScreen.Open(mGameEventEntryDetail!, previousScreenId, listPreviousScreenId);
    void OnLeadboardBtnClicked() => LeaderBoardScreen.OpenOfEvent(mGameEventEntryDetail!);
    void OnEarlyAccessBtnClicked() => QZPopUpManager.Instance?.ShowEarlyAccessPopup(eventPopupSetting!);

    void OnTutorialBtnClicked()
    {
        var custom = mGameEventEntryDetail!.eventCustomData!;
        if (custom.IsTutorialAvaiable && mGameEventEntryDetail.eventEntry!.Id == kTutorialEventId)
            Game.QuorrelTutorialScene(isTryHero: false, isRumble: false);
        else if (custom.IsTutorialAvaiable) QZPopUpManager.Instance?.ShowTutorialScreen((GameMode)custom.Mode);
        else TarselNativeAlertUtils.ShowWebView(custom.TutorialUrl);
    }

    void OnEventRaisedByGameManager(string eventName, CoreEvent? gameEvent)
    {
        if (eventName == nameof(GameEnteredEvent)) RoomEntry.GoToLobby();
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
