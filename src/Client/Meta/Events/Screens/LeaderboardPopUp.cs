/*
 * Shows a message popup whose text travels from DisplayPopup to OnPush in the screen's data, and
 * whose OK button closes this popup and then the event leaderboard screen.
 */
using Client;
using QZ_MiniTasks;

namespace QZ_UI;

/// <summary>Shows a message above a leaderboard. The OK button closes both. Unused.</summary>
public sealed class LeaderboardPopUp : PopUp
{
    /// <summary>
    /// DisplayPopup stores the message under this key and OnPush reads it back, so both must use
    /// the same one.
    /// </summary>
    const string kMessage = "message";

    public static readonly Id PopUpId_Leaderboard = new("LeaderboardPopUp", "ExamplePopupScreen");

    [Field] Label mMessage = null!;
    [Field] Button mOkBtn = null!;

    public static void DisplayPopup(string message) => UIManager.Instance.QueuePush(PopUpId_Leaderboard, new() { [kMessage] = message });

    public override void OnSetup() => mOkBtn.Tapped += () =>
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        UIManager.Instance.CloseScreen(id);
        UIManager.Instance.CloseScreen(ScreenId.EventLeaderBoardScreenId);
    };

    public override void OnPush(Data data)
    {
        PushFinished();
        // A null message becomes an empty text.
        mMessage.Text = data.Get<string>(kMessage) ?? "";
    }

    public override void OnPop() => PopFinished();
}
