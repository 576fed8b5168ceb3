/*
 * Decides which lobby buttons are visible and usable, and connects each to what it opens. Redraw
 * derives the visibility from the state of the game: whether the local player plays, whether a
 * countdown is running and what kind of event it is. OnLocalize sets labels and tap handlers
 * together, on the first frame and again whenever the texts change. Taps mostly lead to the popup
 * manager, which can be absent; the tap then has no visible result. The chat methods only pass
 * their calls on to the chat button.
 */
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ.Game;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The buttons of the classic lobby: chat, emotes, invitations and sharing, outfits, pets and furniture, and rules, settings and leaving.</summary>
public sealed class LobbySideButtons : Component
{
    [Field] ChatBtnScript mChatBtn = null!;
    [Field] CustomButtonView mEmoteButton = null!, mInventoryBtn = null!, mPetCustomizeBtn = null!, mFurnitureBtn = null!;
    [Field] CustomButtonView mSettingBtn = null!, mQuitGameBtn = null!, m_tutorialBtn = null!;
    /// <summary>
    /// These two can be missing from a layout, so each use has to allow for null.
    /// </summary>
    [Field] CustomButtonView? m_ShareBtn, m_InviteFrndBtn;

    static GameManager Game => GameManager.GetInstance();
    static QZPopUpManager? Popups => QZPopUpManager.Instance;

    protected override void OnEnabled()
    {
        // Removed again in OnDisabled; otherwise the event would keep calling a disabled
        // component.
        Texts.Changed += OnLocalize;
        Redraw();
    }

    protected override void OnFirstFrame()
    {
        // Added here and not in OnEnabled, which would add the handler again each time the
        // component is enabled.
        mChatBtn.Tapped += ChatButtonOnTap;
        OnLocalize();
    }

    protected override void OnDisabled() => Texts.Changed -= OnLocalize;

    /// <summary>
    /// Has to be called again when the player's role or the countdown changes, because nothing here
    /// watches the game state.
    /// </summary>
    public void Redraw()
    {
        // False for a spectator, and also while the local player isn't known.
        bool plays = Game.GameData.GetMyPlayer() is { IsSpectator: false };
        // A next status means that a countdown is running. Without a game this is false, so the
        // lobby is drawn as if waiting.
        bool isStarting = Game.GameData.Game?.NextStatus != null;
        mEmoteButton.Node.Active = mInventoryBtn.Node.Active = mPetCustomizeBtn.Node.Active = plays;
        mChatBtn.Show(plays);
        ShowInviteFriendButton(plays);
        SetButtonsVibisibilityInLobby(isStarting);
        // The stores close in the last part of a countdown, and must stay closed.
        if (!isStarting) AllowStores(true);
    }

    /// <summary>
    /// Changes only whether the store buttons react to taps, not whether they are visible.
    /// </summary>
    public void AllowStores(bool value)
    {
        mInventoryBtn.SetIsInteractable(value);
        mPetCustomizeBtn.SetIsInteractable(value);
        mFurnitureBtn.SetIsInteractable(value);
    }

    /// <summary>Prepares the hidden chat screen, with the earlier messages if the player comes back to the room.</summary>
    public void SetUpChatScreen(bool isBack) => mChatBtn.SetUpChatScreen(show: false, clear: true, catchesUp: isBack);
    public void CloseInGameChatScreen() => mChatBtn.CloseInGameChatScreen();
    public void RedrawChat() => mChatBtn.Redraw();
    public void OnNewChat(PlayerChat chat) => mChatBtn.OnNewChat(chat);

    /// <summary>
    /// A countdown hides both buttons. Otherwise the kind of event decides: at a public event the
    /// share button stays hidden, while the tutorial button depends only on whether it is a game
    /// event.
    /// </summary>
    void SetButtonsVibisibilityInLobby(bool isForceHide)
    {
        ShowTutorialButton(!isForceHide && !Game.IsGameEvent());
        ShowShareButton(!isForceHide && !Game.IsPublicEvent());
    }

    void ShowTutorialButton(bool shouldShow) => m_tutorialBtn.Node.Active = shouldShow;
    void ShowShareButton(bool value) => m_ShareBtn?.Node.Active = value;

    /// <summary>Shows or hides the invite button. Spectators can't invite, so hiding it closes the popup too.</summary>
    void ShowInviteFriendButton(bool value)
    {
        m_InviteFrndBtn?.Node.Active = value;
        // Runs even if the layout has no invite button, since the popup may be open all the same.
        if (!value) Popups?.HideFriendInvitePopup();
    }

    void OnLocalize()
    {
        // Labels are fetched from the current language here, so a change of language needs this
        // whole method again.
        Init(mEmoteButton, "EMOTE", OnEmoteBtnTapped);
        Init(m_InviteFrndBtn, "INVITE", OnInviteBtnClicked);
        Init(m_ShareBtn, "SHARE", OnShareBtnClicked);
        Init(mInventoryBtn, "INVENTORY", OnInventoryBtnTapped);
        Init(mPetCustomizeBtn, "PET", OnPetBtnTapped);
        // The lobby manager is looked up at the tap, not when the button is set up.
        Init(mQuitGameBtn, "QUIT", () => LobbyManager.GetInstance()?.OnQuitGameBtnTapped());
        Init(mSettingBtn, "", OnSettingBtnClicked);
        Init(m_tutorialBtn, "", OnTutorialBtnTapped);

        // Accepts null so that the optional buttons can be listed like the others.
        static void Init(CustomButtonView? button, string term, Action tapped) =>
            button?.Init(ScriptLocalization.Get(term), AudioClipHandler.ClickDefault, tapped);
    }

    /// <summary>Called on a tap. The button itself opens the chat.</summary>
    static void ChatButtonOnTap() => LobbyReport.LogTap("chat");

    static void OnEmoteBtnTapped() => Popups?.ShowEmoteWheel();

    static void OnInviteBtnClicked()
    {
        // The emote wheel is closed first, so that it doesn't stay open together with the popup.
        Popups?.HideEmoteWheel();
        var link = Game.GetMatchRequestDeeplinkData();
        // Names the local player as the one who invites.
        link.SenderId = VLSDKManager.PlayerId;
        // At a public event the popup still opens, but without the option to invite friends.
        Popups?.ShowFriendInvitePopup(link, canInviteFriends: !Game.IsPublicEvent());
    }

    static void OnShareBtnClicked()
    {
        Popups?.HideEmoteWheel();
        // The region name falls back to an empty text if there is no region manager.
        Popups?.ShowRoomInvitePopup(Game.GameData.GetRoomCode(), QZRegionServerManager.Instance?.CurrentGameRegionName ?? "");
    }

    static void OnTutorialBtnTapped() => Popups?.ShowTutorialScreen(Game.Mode, LobbyReport.kPlace);

    static void OnSettingBtnClicked()
    {
        LobbyReport.LogTap("setting_button");
        Popups?.HideEmoteWheel();
        Popups?.ShowSettingUIPopUp();
    }

    static void OnInventoryBtnTapped() =>
        Popups?.ShowInventory(LobbyReport.kPlace, QZGameAnalyticsDataHandler.GetCurrentMatchJoinType(), QZGameAnalyticsDataHandler.GetCurrentMatchMode());

    static void OnPetBtnTapped() => PetShopScript.Open();
}
