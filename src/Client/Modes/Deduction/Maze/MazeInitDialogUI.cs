using Protocol.Rooms;

namespace Client;

/// <summary>A breath to take it in: in a moment everybody is in the maze.</summary>
public sealed class MazeInitDialogUI : PopUp
{
    /// <summary>Stays until somebody else closes it.</summary>
    const float kForGood = -1;

    [Field] Label DialogBodyTxt = null!;

    protected override bool StopsPlay => true;

    static GameManager Game => GameManager.GetInstance();

    public static void ShowMazeSaboatgeScreen(string msg, float timer)
    {
        QZ_InGameUIManager.MakeRoomForNews();
        UIManager.Instance.QueuePush(ScreenId.MazeSabotageUIId, new() { ["msg"] = msg, ["timer"] = timer });
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        ShowDialog(data.Get<string>("msg") ?? "", data.Get<float>("timer"));
    }

    public override void OnPop() => PopFinished();

    void ShowDialog(string Message, float fAutoCloseTimer)
    {
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        DialogBodyTxt.Text = Message;
        if (fAutoCloseTimer != kForGood) Schedule(InvokeCloseDialog, fAutoCloseTimer);
    }

    void InvokeCloseDialog()
    {
        if (Game.GameData.Game is { GameStatus: GameStatus.IN_PROGRESS }) Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        UIManager.Instance.CloseScreen(id);
    }
}
