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

    protected override void OnDisabled() => Game.ReleaseMe(this);

    void ShowDialog(string Message, float fAutoCloseTimer)
    {
        Game.HoldMe(this);
        DialogBodyTxt.Text = Message;
        if (fAutoCloseTimer != kForGood) Schedule(InvokeCloseDialog, fAutoCloseTimer);
    }

    void InvokeCloseDialog() => UIManager.Instance.CloseScreen(id);
}
