using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>The menu behind the home screen: the player's name in lights, the daily gift and the way to play.</summary>
public sealed class QZ_EntryScreen : PopUp
{
    const float kShowEvent = 0.4f, kWide = 1.7778f;
    const int kShownCharacters = 10;
    static readonly float[] sHolderRise = [45, 55, 65, 80, 45, 55, 65, 80];

    [Field] PlayerUserNameField mUserNameField = null!;
    [Field] Button mPlayBtn = null!;
    [Field] Button mSettingBtn = null!;
    [Field] Button m_socialBtn = null!;
    [Field] Button m_shopBtn = null!;
    [Field] Button m_inviteFriendBtn = null!;
    [Field] Button m_calenderRewardBtn = null!;
    [Field] Button m_customLobbyBtn = null!;
    [Field] Button m_spinRewardBtn = null!;
    [Field] Button m_GetGoldBtn = null!;
    [Field] Button? m_GameEventBtn;
    [Field] List<Node> m_buttonHolders = [];
    [Field] Skeleton? mPlayerAvatar;
    [Field] Button? m_centrePlayerAvatar;
    [Field] Label? mLevelText;
    [Field] Slider? mLevelBar;

    public override void OnSetup()
    {
        Bind(mPlayBtn, OnPlayBtnClicked);
        Bind(mSettingBtn, () => QZPopUpManager.Instance?.ShowSettingUIPopUp());
        Bind(m_socialBtn, () => Open(ScreenId.SocialScreenId));
        Bind(m_shopBtn, () => Open(ScreenId.CustomizationScreenId));
        Bind(m_inviteFriendBtn, () => Open(ScreenId.ReferFirendScreenId));
        Bind(m_calenderRewardBtn, () => QZPopUpManager.Instance?.ShowCalenderPopup());
        Bind(m_customLobbyBtn, () => Open(ScreenId.CustomLobbyShopScreenId));
        Bind(m_spinRewardBtn, () => QZPopUpManager.Instance?.ShowSpinPopup());
        Bind(m_GetGoldBtn, () => Open(ScreenId.StarShopScreen));
        if (m_GameEventBtn != null) Bind(m_GameEventBtn, OnGameEventBtnClicked);
        if (m_centrePlayerAvatar != null) m_centrePlayerAvatar.Tapped += () => Open(ScreenId.PlayerProfileScreenId);
        AdjustButtonsBasedOnPosition();
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_SoundManager.Instance.PlayBgClip();
        GameManager.GetInstance().ProfileManager.IsAbandoned = false;
        mUserNameField.InitializeUserNameField(null, kShownCharacters);
        m_calenderRewardBtn.Node.Active = GameSettingsManager.ConfigDetails.ShowDailyLogin;
        m_inviteFriendBtn.Node.Active = GameSettingsManager.ConfigDetails.ShowEarnGems;
        ShowHero();
        ShowLevel();
        Schedule(() => GameActionManager.UIActions.OnReadyToShowTutorial?.Invoke("home"), kShowEvent);
    }

    public override void OnPop() => PopFinished();

    public override void OnRefresh(Data data)
    {
        GameManager.GetInstance().ProfileManager.IsAbandoned = false;
        mUserNameField.InitializeUserNameField(null, kShownCharacters);
    }

    /// <summary>A name that is wrong or can't be saved keeps the player here, unless he has one already.</summary>
    public void OnPlayBtnClicked()
    {
        if (!mUserNameField.IsValidNameInput()) return;
        GameManager.GetInstance().UpdateName(mUserNameField.GetInputText(), (success, _) =>
        {
            if (success || VLSDKManager.IsRegisteredDevice)
                UIManager.Instance.QueuePush(ScreenId.GameOptionScreenId, shouldHideCurrentScreen: true);
            else
                QZPopUpManager.Instance?.ShowDefaultAlertDialog(ErrorMessages.PLAYER_NOT_REGISTERED, onClickOfPosBtn: () => { }, posBtnText: QZ_UI_Screen_Strings.OK);
        });
    }

    public void OnGameEventBtnClicked()
    {
        if (mUserNameField.IsValidNameInput() && QZ_UtilityClass.CheckForInternetOrShowAlert())
            UIManager.Instance.QueuePush(ScreenId.GameModeScreenId, shouldHideCurrentScreen: true);
    }

    /// <summary>On wide windows the side buttons stand a little higher.</summary>
    public void AdjustButtonsBasedOnPosition()
    {
        if (Screen.Aspect <= kWide) return;
        foreach (var (holder, rise) in m_buttonHolders.Zip(sHolderRise)) holder.Position += new Vector2(0, rise);
    }

    void ShowHero()
    {
        if (mPlayerAvatar == null || GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.GetCurrentHero() is not { } hero) return;
        AvatarManager.Instance.SetHeroSkin(hero, mPlayerAvatar, null);
        mPlayerAvatar.Play(0, "store_idle", true);
    }

    void ShowLevel()
    {
        var player = new ProfileStats(VLSDKManager.CurrentPlayerGame);
        var levels = new LevelConfigData();
        levels.Load();
        int level = Math.Max(1, player.GetPlayerLevel()), start = levels.GetStartXPValueFor(level), end = levels.GetEndXPValueFor(level);
        if (mLevelText != null) mLevelText.Text = level.ToString(CultureInfo.InvariantCulture);
        mLevelBar?.SetSilently(end > start ? (player.GetXPPoints() - start) / (float)(end - start) : 0);
    }

    static void Bind(Button button, Action action) =>
        button.Tapped += () => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickDefault, action);

    static void Open(Id screen) => UIManager.Instance.QueuePush(screen);
}
