using QZ_MiniTasks;

namespace Client;

/// <summary>A field for a friend's room code inside another screen.</summary>
public sealed class RoomCodeEntryViewConfig : Component
{
    [Field] InputField m_roomCodeEntryField = null!;
    [Field] Label m_errorMessage = null!;
    [Field] Label? m_placeHolderTxt;
    [Field] Button m_joinRoomBtn = null!;

    /// <summary>Clears the field, and lets its button join the room.</summary>
    public void Init()
    {
        Reset();
        m_roomCodeEntryField.Limit = RoomCode.kRoomCodeLength;
        m_joinRoomBtn.Tapped += OnJoinRoomBtnClicked;
    }

    /// <summary>Clears the field. Its button does nothing until the next <see cref="Init"/>.</summary>
    public void Reset()
    {
        m_joinRoomBtn.Tapped -= OnJoinRoomBtnClicked;
        m_roomCodeEntryField.SetSilently("");
        m_errorMessage.Text = "";
        if (m_placeHolderTxt != null) m_placeHolderTxt.Text = QZ_UI_Screen_Strings.ENTER_ROOM_CODE;
    }

    public void OnJoinRoomBtnClicked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(
        m_joinRoomBtn.Node, AudioClipHandler.ClickPositive, () => RoomCode.Join(m_roomCodeEntryField.Text, SetErrorMessage));

    public void SetErrorMessage(string message) => RoomCode.ShowError(m_errorMessage, message, m_roomCodeEntryField);
}
