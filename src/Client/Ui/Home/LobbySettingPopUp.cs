/*
 * Lets the player in a lobby pick another mode or enter the code of another room, in a panel that
 * slides in and out. Opening it takes the session from the passed data and listens to it until the
 * popup is popped. Changes of settings redraw the mode button, while a disconnection, the close
 * button or the join code's callback lead to Hide, which closes the screen only after the slide.
 */
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;
using QZ.Game;

namespace Quorrels.UI.Screens;

/// <summary>The host's drawer in the lobby: another mode for this room, or another room.</summary>
public sealed class LobbySettingPopUp : PopUp
{
    const float kSlideTime = 0.25f;

    [Field] Node m_screenRect = null!;
    [Field] Button m_closeBtn = null!;
    [Field] Button mModeBtn = null!;
    [Field] Image mModePicture = null!;
    [Field] Label mModeName = null!;
    [Field] InputField mCode = null!;
    [Field] Button mJoinBtn = null!;
    [Field] Label mError = null!;
    [Field] float slideOffsetX = 10;

    IGameSessionManager? gameSessionManager;

    public override void OnSetup()
    {
        m_closeBtn.Tapped += Hide;
        mModeBtn.Tapped += OnModeBtnTap;
        mJoinBtn.Tapped += () => RoomCode.Join(mCode.Text, SetErrorMessage, Hide);
        mCode.Limit = RoomCode.kLength;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        gameSessionManager = data.Get<IGameSessionManager>("mgr");
        mCode.SetSilently("");
        mError.Text = "";
        // Without a session the panel still opens, but nothing updates it later.
        if (gameSessionManager != null)
        {
            gameSessionManager.OnSettingChanged += RefreshButtons;
            gameSessionManager.OnDisconnected += OnDisconnected;
        }
        // The event reports only later changes, so the first state is drawn here.
        RefreshButtons();
        m_screenRect.Rect!.Position = new(Away, 0);
        m_screenRect.Rect.SlideTo(0, null, kSlideTime).With(Ease.OutQuad).InAppTime();
    }

    public override void OnPop()
    {
        // The field still holds the session from OnPush, so the handlers leave the same object
        // they were added to.
        if (gameSessionManager != null)
        {
            gameSessionManager.OnSettingChanged -= RefreshButtons;
            gameSessionManager.OnDisconnected -= OnDisconnected;
        }
        PopFinished();
    }

    /// <summary>
    /// Horizontal position when hidden: a width of 400 and an offset of 10 give 410.
    /// </summary>
    float Away => m_screenRect.Rect!.Size.X + slideOffsetX;

    public void Hide() => m_screenRect.Rect!.SlideTo(Away, null, kSlideTime).With(Ease.InQuad).InAppTime()
        .OnEnd(() => UIManager.Instance.CloseScreen(ScreenId.LobbySettingPopupId, false));

    void RefreshButtons()
    {
        // With no session the lookup gets an empty id; if no event is found, title and picture are
        // passed on as null.
        var current = GameEventManager.GetInstance()?.GetEventDetails(gameSessionManager?.PlayerSetGameSettingValues?.eventId ?? "");
        mModeName.Text = ScriptLocalization.Get(current?.eventEntry?.Title).ToUpperInvariant();
        IconManager.Instance.DownloadAndSetIconSprite(current?.eventCustomData?.eventTileBgImg, mModePicture);
    }

    void OnModeBtnTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        var settings = gameSessionManager?.PlayerSetGameSettingValues;
        var data = new Data();
        data.Add("mode", settings?.eventId ?? "");
        data.Add("type", settings?.isPublic ?? false);
        data.Add("lobby", true);
        // Uses only the map and event id of the choice. The lock comes from the settings fetched
        // at the tap, or is false without them.
        data.Add("callback", (Action<int, bool, GameMap, string>)((_, _, map, eventId) =>
            GameManager.GetInstance().GameData.State.SetGeneralSettings(eventId, RoomDetailView.GetMap(map), settings?.LockRoom ?? false)));
        UIManager.Instance.QueuePush(ScreenId.ModeSelectionScreen, data);
    }

    void SetErrorMessage(string message) => RoomCode.ShowError(mError, message.ToUpperInvariant());

    void OnDisconnected(DisconnectionReason reason) => Hide();
}
