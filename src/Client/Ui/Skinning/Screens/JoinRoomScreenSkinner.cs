namespace Client;

/// <summary>Applies the skin to the screen for entering a room code.</summary>
public sealed class JoinRoomScreenSkinner : UISkinner
{
    [Look("JoinRoomData.RoomCodeInputBG")] Graphic? roomCodeInputBG;
    [Look("JoinRoomData.RoomCodeInputOutline")] Graphic? roomCodeInputOutline;
    [Look("JoinRoomData.HeaderText")] Label? headerTxt;
    [Look("JoinRoomData.RoomCodeInputText")] Label? roomCodeInputTxt;
    [Look("JoinRoomData.RoomCodeErrorMsgText")] Label? roomCodeErrorTxt;
    [Look("JoinRoomData.JoinErrorMsgText")] Label? joinRoomErrorTxt;
}
