using System.Collections;
using Client;
using QZ_MiniTasks;

namespace QZ.UI;

/// <summary>Says a few things one after the other during the first matches.</summary>
public sealed class IngameOnboardingMsgPopup : PopUp
{
    /// <summary>For each line.</summary>
    internal const float kReading = 3;

    /// <summary>Over a finger's stick, which has his corner.</summary>
    const float kHigher = 256;

    const float kOverButtons = 8;

    [Field] Node mSpeechBubbleContainer = null!;
    [Field] Label txtMsg = null!;
    [Field] FadeGroup msgCanvasGroup = null!;

    /// <param name="delay">In seconds, before the first line.</param>
    public static void Open(List<string> lines, float delay) =>
        UIManager.Instance.QueuePush(ScreenId.IngameOnboardingMsgId, new() { ["msgList"] = lines, ["delay"] = delay });

    public override void OnPush(Data data)
    {
        PushFinished();
        StopRoutines();
        Run(Speak(data.Get<List<string>>("msgList") ?? [], data.Get<float>("delay")));
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        StopRoutines();
        msgCanvasGroup.Alpha = 0;
        mSpeechBubbleContainer.Active = false;
    }

    /// <summary>In a high window the voice buttons leave him his corner.</summary>
    static void FindRoom(Rect bubble)
    {
        if (PlayedBy.Touch) bubble.Position += new Vector2(0, kHigher);
        if (VoiceChatUIManager.Buttons is { } buttons && bubble.Box.Overlaps(buttons))
            bubble.Position += new Vector2(0, buttons.High.Y + kOverButtons - bubble.Box.Y);
    }

    IEnumerator Speak(List<string> messages, float delay)
    {
        yield return Wait.Seconds(delay);
        FindRoom(mSpeechBubbleContainer.Rect!);
        foreach (string message in messages)
        {
            txtMsg.Text = message;
            for (float read = 0; read < kReading;)
            {
                // whoever got me is shown in the same corner
                bool isFree = UIManager.Instance.GetScreen(ScreenId.KillCamePopUpScreenId) is null;
                if (isFree && read == 0) QZ_SoundManager.Instance.PlayBeside("Voice_Low_Babble_1");
                mSpeechBubbleContainer.Active = isFree;
                yield return null;
                if (isFree) read += Clock.Delta;
            }
        }
        UIManager.Instance.CloseScreenById(id.name);
    }
}
