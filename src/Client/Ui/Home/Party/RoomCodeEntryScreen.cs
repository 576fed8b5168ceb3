/*
 * Takes a room code from the field or from a deeplink and passes it to RoomCode.Join, which checks
 * it and reports problems through SetErrorMessage. OnPush resets the screen, and if there is a
 * link, it goes the same way as a tap on the join button. While enabled, the screen also listens
 * to the GameManager, to explain a connection that has ended.
 */
using QZ_MiniTasks;
using Tarsel.Core;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Lets a player type the code of a friend's room and joins it.</summary>
public sealed class RoomCodeEntryScreen : PopUp
{
    [Field] InputField mRoomCodeEntryField = null!;
    [Field] Label mErrorMessage = null!;
    [Field] Label? mPlaceHolderTxt;
    [Field] Button mJoinRoomBtn = null!;
    [Field] QZ_RoundBtn mBackScreenBtn = null!;

    /// <summary>
    /// Makes a second tap on the back button do nothing while the screen closes. OnPush clears it
    /// for the next visit.
    /// </summary>
    bool isBackButtonTapped;

    /// <param name="link">If it contains a room code, that room is joined at once.</param>
    public static void Open(VLDeeplinkData? link) => UIManager.Instance.QueuePush(ScreenId.RoomCodeEntryScreenId, new() { [RoomCode.kLink] = link });

    public override void OnSetup()
    {
        if (mPlaceHolderTxt != null) mPlaceHolderTxt.Text = ENTER_ROOM_CODE;
        mJoinRoomBtn.Tapped += OnJoinRoomBtnClicked;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        isBackButtonTapped = false;
        mBackScreenBtn.InitializeButton(text: "", normalStateAnimKey: "", pressStateAnimKey: "", OnBackBtnTapped, audioClipName: AudioClipHandler.ClickBack);
        mRoomCodeEntryField.Limit = RoomCode.kRoomCodeLength;
        mRoomCodeEntryField.SetSilently("");
        mErrorMessage.Text = "";
        mRoomCodeEntryField.Focus();
        if (RoomCode.OfLink(data) is not { } room) return;
        // Has to follow the reset above, which would erase the code.
        mRoomCodeEntryField.Text = room;
        OnJoinRoomBtnClicked();
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => GameManager.GetInstance().RaiseEvent += OnEventRaised;

    protected override void OnDisabled() => GameManager.GetInstance().RaiseEvent -= OnEventRaised;

    /// <summary>
    /// The field is read when the callback runs, not at the moment of the tap.
    /// </summary>
    public void OnJoinRoomBtnClicked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(
        mJoinRoomBtn.Node, AudioClipHandler.ClickDefault, () => RoomCode.Join(mRoomCodeEntryField.Text, SetErrorMessage));

    public void SetErrorMessage(string message) => RoomCode.ShowError(mErrorMessage, message, mRoomCodeEntryField);

    public void OnBackBtnTapped()
    {
        if (isBackButtonTapped) return;
        isBackButtonTapped = true;
        // RoomCode.Join may have set the flag. A player who leaves must not have a later match
        // counted as joined by code.
        RoomCode.SetJoinedViaCodeFlag(false);
        UIManager.Instance.CloseScreen(ScreenId.RoomCodeEntryScreenId);
        UIManager.Instance.PlayScreenAnimation(ScreenId.GameOptionScreenId, preId: ScreenId.RoomCodeEntryScreenId, animationState: "POPOUT");
    }

    void OnEventRaised(string eventName, CoreEvent? gameEvent)
    {
        // EndWaitAndExplain runs first, so the loading screen is closed before the error appears.
        if (gameEvent is DisconnectedEvent lost) SetErrorMessage(RoomCode.EndWaitAndExplain(lost));
    }
}
