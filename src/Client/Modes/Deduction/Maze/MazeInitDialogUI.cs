/*
 * Queues the announcement with its text and time as keyed data, which OnPush reads back under the
 * same keys. From then on the dialog is registered with the GameManager as a holder, until it is
 * disabled.
 */
namespace Client;

/// <summary>Announces that everybody is about to be sent into a maze.</summary>
public sealed class MazeInitDialogUI : PopUp
{
    /// <summary>Timer value for a dialog that doesn't close by itself.</summary>
    const float kNoTimer = -1;

    [Field] Label DialogBodyTxt = null!;

    protected override bool StopsPlayers => true;

    static GameManager Game => GameManager.GetInstance();

    public static void ShowMazeSaboatgeScreen(string msg, float timer)
    {
        QZ_InGameUIManager.ClosePopupsForOverlay();
        UIManager.Instance.QueuePush(ScreenId.MazeSabotageUIId, new() { ["msg"] = msg, ["timer"] = timer });
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        ShowDialog(data.Get<string>("msg") ?? "", data.Get<float>("timer"));
    }

    public override void OnPop() => PopFinished();

    /// <summary>
    /// Counterpart of HoldMe in ShowDialog; without it the hold would outlast the dialog.
    /// </summary>
    protected override void OnDisabled() => Game.ReleaseMe(this);

    void ShowDialog(string Message, float fAutoCloseTimer)
    {
        Game.HoldMe(this);
        DialogBodyTxt.Text = Message;
        // Only exactly -1 skips the timer; 5, for example, schedules the close with a delay of 5.
        if (fAutoCloseTimer != kNoTimer) Schedule(InvokeCloseDialog, fAutoCloseTimer);
    }

    void InvokeCloseDialog() => UIManager.Instance.CloseScreen(id);
}
