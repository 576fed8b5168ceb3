using QZ_MiniTasks;
using Tarsel.Analytics;
using Tarsel.Core;
using VelMora;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The entry menu, with the player's name, daily rewards and the way to the hidden-role modes.</summary>
public sealed class QZ_EntryScreen : PopUp
{
    const string kNewUnlockKey = "nw_itm_un", kCustomizeView = "customize", kHostView = "create";
    const float kTutorialDelay = 0.4f, kWideAspect = 1.7778f, kRejoinInterval = 3, kOffsetBesidePet = -100;
    const int kShownCharacters = 10;
    static readonly float[] sHolderOffsets = [45, 55, 65, 80, 45, 55, 65, 80];

    [Field] PlayerUserNameField mUserNameField = null!;
    [Field] Button mPlayBtn = null!;
    [Field] Button mSettingBtn = null!;
    [Field] Button m_socialBtn = null!;
    [Field] Button m_homeBtn = null!;
    [Field] Button m_shopBtn = null!;
    [Field] Button m_inviteFriendBtn = null!;
    [Field] Button m_customLobbyBtn = null!;
    [Field] FeaturedEventButton m_event = null!;
    [Field] List<Node> m_buttonHolders = [];
    [Field] Skeleton mPlayerAvatar = null!;
    [Field] Button m_centrePlayerAvatar = null!;
    [Field] PetUIController mPet = null!;
    [Field] Button m_PetBtn = null!;
    [Field] PetRewardScript m_petRewardScript = null!;
    [Field] LevelInfoItem m_levelInfoItem = null!;

    readonly List<string> mNewUnlockedItems = [];

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True while a guided tour is running.</summary>
    static bool IsGuided => TutorialManager.Instance?.IsTutorialInProgress() == true;

    public override void OnSetup()
    {
        Game.MultiTouchEnable(false);
        mPlayBtn.Tapped += OnPlayBtnClicked;
        mSettingBtn.Tapped += OnSettingBtnClicked;
        m_socialBtn.Tapped += OnSocialBtnClicked;
        m_homeBtn.Tapped += () => Press(m_homeBtn, GoToNewHomeScreen);
        m_shopBtn.Tapped += OnShopBtnClicked;
        m_inviteFriendBtn.Tapped += OnInviteBtnTap;
        m_customLobbyBtn.Tapped += OnCustomLobbyBtnTapped;
        m_centrePlayerAvatar.Tapped += PlayerUserNameField.ShowMyProfile;
        m_PetBtn.Tapped += ShowPetPerofileScreen;
        m_event.CanLeave = mUserNameField.IsValidNameInput;
        AdjustButtonsBasedOnPosition();
    }

    protected override void OnFirstFrame()
    {
        if (IsGuided) GameAnalyticsEventTracker.Instance.LogFTUEFunnel("Home_Shown");
        if (Game.CheckIfRejoinAvailable())
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(REJOIN_GAME, onClickOfPosBtn: RejoinGame, posBtnText: REJOIN, canCloseViaBackButton: false);
    }

    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += ShowAvatar;
        GameActionManager.SDKActions.OnPlayerGameFetched += OnPlayerGameFetched;
        GameActionManager.PetShopUIAction.OnPetChange += SetPetAnimation;
    }

    protected override void OnDisabled()
    {
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= ShowAvatar;
        GameActionManager.SDKActions.OnPlayerGameFetched -= OnPlayerGameFetched;
        GameActionManager.PetShopUIAction.OnPetChange -= SetPetAnimation;
        // The screen may close during the press animation.
        mPlayBtn.Node.Scale = Vector2.One;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        VoiceChatUIManager.Init();
        QZ_SoundManager.Instance.PlayBgClip();
        MarkMatchAsOver();
        ShowPlayer();
        ShowAvatar();
        SetPetAnimation();
        GameManager.ClearNewlyUnlockedItemList();
        m_event.CheckAndShowEventsBtn().Forget();
        GameAnalyticsEventTracker.Instance.CheckAndLogTimeSpent();
        m_inviteFriendBtn.Node.Active = GameSettingsManager.ConfigDetails.ShowEarnGems;
        Schedule(() => GameActionManager.UIActions.OnReadyToShowTutorial?.Invoke("home"), kTutorialDelay);
        HandleScreenData(data);
    }

    public override void OnPop() => PopFinished();

    public override void OnFocus() => WayBack.Remember(id);

    public override void OnRefresh(Data data)
    {
        MarkMatchAsOver();
        ShowPlayer();
        SetPetAnimation();
        HandleScreenData(data);
    }

    /// <summary>Shows the equipped pet, if any, and its next gift. The player's avatar moves aside for it.</summary>
    void SetPetAnimation()
    {
        var pet = Game.PlayerPetManager?.GetCurrentEquippedPet();
        mPet.Node.Active = pet != null;
        m_PetBtn.Node.Active = pet != null;
        float avatarOffset = pet != null ? kOffsetBesidePet : 0;
        mPlayerAvatar.Rect.Position = mPlayerAvatar.Rect.Position with { X = avatarOffset };
        if (pet == null) return;
        mPet.Show(pet);
        ShowPetPerofileScreen();
    }

    /// <summary>Lets the pet cheer, and shows its next gift in a speech bubble.</summary>
    void ShowPetPerofileScreen()
    {
        m_PetBtn.Interactable = false;
        mPet.Cheer();
        m_petRewardScript.OpenPopup(() => m_PetBtn.Interactable = true);
    }

    /// <summary>Checks and saves the name, then opens the screen with the ways to play. If saving fails, only registered players get to that screen.</summary>
    public void OnPlayBtnClicked()
    {
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents("play", PlayerUserNameField.kEntryLocation);
        Press(mPlayBtn, () =>
        {
            if (mUserNameField.IsValidNameInput()) SaveName(mUserNameField.GetInputText()).Forget();
        });
    }

    public void OnSettingBtnClicked() => Press(mSettingBtn, () => QZPopUpManager.Instance?.ShowSettingUIPopUp(), playSound: false);

    public void OnSocialBtnClicked() => Press(m_socialBtn, () =>
    {
        UIManager.Instance.QueuePush(ScreenId.SocialScreenId);
        LogClick("Social");
    }, playSound: false);

    public void OnShopBtnClicked() => Press(m_shopBtn, ShowWardrobe, playSound: false);

    public void OnInviteBtnTap() => Press(m_inviteFriendBtn, () =>
    {
        QZPopUpManager.Instance?.ShowReferFriendView();
        LogClick("Refer_Friend");
    });

    public void OnCustomLobbyBtnTapped() => Press(m_customLobbyBtn, () => DeeplinkManager.ProcessDeeplinkData(new VLDeeplinkData { View = kHostView }));

    /// <summary>Closes the entry screen, and opens the home screen unless it is already open behind it.</summary>
    public static void GoToNewHomeScreen()
    {
        UIManager.Instance.CloseScreen(ScreenId.MainEntryScreenId, playAnimation: false);
        UIManager.Instance.QueuePush(ScreenId.HomeScreenId);
    }

    public void LoadScene(string scene)
    {
        Scenes.Load(scene);
        UIManager.Instance.PushLoadingScreen(isScene: false);
    }

    /// <summary>Whether the player has unlocked modes or maps that haven't been announced yet. Also stores their ids.</summary>
    public bool IsAnyNewItemUnlocked()
    {
        mNewUnlockedItems.Clear();
        if (Game.configData?.featureData is not { } features) return false;
        // Despite its name, IsAnyFeatureUnlocked returns the ids of the new features.
        mNewUnlockedItems.AddRange(QZ_UtilityClass.IsAnyFeatureUnlocked(features.GetAllGameModeFeatures(), kNewUnlockKey));
        mNewUnlockedItems.AddRange(QZ_UtilityClass.IsAnyFeatureUnlocked(features.GetAllGameMapFeatures(), kNewUnlockKey));
        return mNewUnlockedItems.Count > 0;
    }

    /// <summary>Moves the side buttons up a little in wide windows.</summary>
    public void AdjustButtonsBasedOnPosition()
    {
        if (Screen.Aspect <= kWideAspect) return;
        foreach (var (holder, offset) in m_buttonHolders.Zip(sHolderOffsets)) holder.Position += new Vector2(0, offset);
    }

    public void RejoinGame()
    {
        if (Util.IsInternetReachable) Game.CheckAndRejoinGame();
    }

    /// <summary>Rejoins the room as soon as the network is back. Until then, checks again every few seconds. Does nothing if the room has ended.</summary>
    public void TryRejoinGameWhenNoInternetConnecation()
    {
        Unschedule(TryRejoinGameWhenNoInternetConnecation);
        if (Game.MustWaitToRejoin) Schedule(TryRejoinGameWhenNoInternetConnecation, kRejoinInterval);
        else Game.CheckAndRejoinGame();
    }

    internal static void Press(Button button, Action action, bool playSound = true) =>
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickDefault, action, playSound);

    internal static void LogClick(string name) => QZGameAnalyticsDataHandler.LogUIInteractionEvent("Click", ScreenId.HomeScreenId.name, name, "Home_Screen_UI");

    void HandleScreenData(Data data)
    {
        if (data.TryGet("data", out object? input) && input is ScreenInputData { DeepLinkData.View: kCustomizeView }) ShowWardrobe();
        // If the data asks for it, the loading screen replaces this one and signs the player in again.
        QZ_LoadingScreen.TryTakeOver(id, data);
    }

    // Despite its name, the flag is set while a match is running.
    static void MarkMatchAsOver() => Game.ProfileManager.IsAbandoned = false;

    void ShowPlayer()
    {
        mUserNameField.InitializeUserNameField(maxDisplayedCharacters: kShownCharacters);
        var player = ProfileStats.Mine;
        m_levelInfoItem.InitializeLevelInfoUI(player.GetPlayerLevel(), player.GetXPPoints());
    }

    void ShowAvatar() => Game.SetInitialPlayerAvatar(mPlayerAvatar, "store_idle", loop: true);

    void OnPlayerGameFetched(VLPlayerGame _) => ShowAvatar();

    /// <summary>Saves the name. A loading screen blocks other buttons in the meantime, since the next screen would replace whatever they open.</summary>
    static async Task SaveName(string name)
    {
        var saved = new TaskCompletionSource<bool>();
        Game.UpdateName(name, (success, _) => saved.SetResult(success));
        // If the name hasn't changed, the callback has already run.
        if (!saved.Task.IsCompleted)
        {
            UIManager.Instance.PushLoadingScreen(isScene: false);
            await saved.Task;
            UIManager.Instance.PopLoadingScreen();
        }
        OnNameSaved(success: await saved.Task);
    }

    static void OnNameSaved(bool success)
    {
        if (success || VLSDKManager.IsRegisteredDevice) GameOptionsScreen.Open();
        else QZPopUpManager.Instance?.ShowNotice(ErrorMessages.PLAYER_NOT_REGISTERED);
    }

    static void ShowWardrobe() => QZPopUpManager.Instance?.ShowCustomizeStore(eventLoc: null,
        QZGameAnalyticsDataHandler.GetPropertyKeyForGameOption(QZGameOptions.eNone),
        QZGameAnalyticsDataHandler.GetPropertyKeyForGameMode(Protocol.Rooms.GameMode.NONE));
}
