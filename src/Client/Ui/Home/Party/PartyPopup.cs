using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Lets the player open a room for friends, or join a friend's room by its code.</summary>
public sealed class PartyPopup : PopUp
{
    [Field] Label m_headerTxt = null!;
    [Field] CustomButtonView m_closeBtn = null!;
    [Field] CustomButtonView m_createPartyBtn = null!;
    [Field] CustomButtonView m_joinPartyBtn = null!;
    [Field] CustomButtonView mAgain = null!;
    [Field] InputField m_roomCodeEntryField = null!;
    [Field] Label m_errorMessage = null!;
    [Field] Label m_placeHolderTxt = null!;

    public override void OnSetup()
    {
        m_headerTxt.Text = ScriptLocalization.Get("SQUAD UP").ToUpperInvariant();
        m_closeBtn.Init(text: "", AudioClipHandler.ClickDefault, Close);
        m_createPartyBtn.Init(ScriptLocalization.Get("CREATE PARTY"), AudioClipHandler.ClickPositive, OnCreatePartyBtnTapped);
        m_joinPartyBtn.Init(ScriptLocalization.Get("JOIN VIA CODE"), AudioClipHandler.ClickPositive, OnJoinPartyBtnTapped);
        string names = LastParty.Names;
        mAgain.Node.Active = names.Length > 0;
        mAgain.Init(ScriptLocalization.Format("PARTY_AGAIN", names), AudioClipHandler.ClickPositive, OnAgainTapped);
        GameManager.GetInstance().MultiTouchEnable(false);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeScreen();
        if (RoomCode.OfLink(data) is not { } room) return;
        // A link to a room has the same effect as typing its code and tapping the button.
        m_roomCodeEntryField.Text = room;
        m_joinPartyBtn.Press(AudioClipHandler.ClickPositive, OnJoinPartyBtnTapped);
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => GameManager.GetInstance().RaiseEvent += OnEventRaisedByGameManager;

    protected override void OnDisabled() => GameManager.GetInstance().RaiseEvent -= OnEventRaisedByGameManager;

    public void Close() => UIManager.Instance.CloseScreenById(id.name);

    public void SetErrorMessage(string message) => RoomCode.ShowError(m_errorMessage, message.ToUpperInvariant(), m_roomCodeEntryField);

    /// <summary>Joins the room with the typed code. The popup stays open until that succeeds, so that the player can correct the code.</summary>
    public void OnJoinPartyBtnTapped()
    {
        if (QZ_UtilityClass.CheckForInternetSpeed()) RoomCode.Join(m_roomCodeEntryField.Text, SetErrorMessage);
    }

    public void OnCreatePartyBtnTapped() => RequestRoom(LastParty.OpenNewRoom);

    /// <summary>Goes back to the friends of the last party.</summary>
    void OnAgainTapped() => RequestRoom(LastParty.RejoinFriends);

    static void RequestRoom(Action sendRequest)
    {
        if (!RoomEntry.CheckConnectionOrShowAlert()) return;
        QZUIManager.SelectedGameOption = QZGameOptions.eHostGame;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        sendRequest();
    }

    void InitializeScreen()
    {
        m_roomCodeEntryField.Limit = RoomCode.kRoomCodeLength;
        m_roomCodeEntryField.SetSilently("");
        m_placeHolderTxt.Text = QZ_UI_Screen_Strings.ENTER_ROOM_CODE.ToUpperInvariant();
        m_errorMessage.Text = "";
        QZPopUpManager.Instance?.HideInAppNotification();
    }

    void OnEventRaisedByGameManager(string eventName, CoreEvent? gameEvent)
    {
        if (gameEvent is DisconnectedEvent lost) SetErrorMessage(RoomCode.EndWaitAndExplain(lost));
    }
}
