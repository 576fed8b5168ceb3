using System.Collections;
using Client;
using QZ_MiniTasks;

namespace QZ.UI;

/// <summary>Shows hints one after the other, during a player's first matches.</summary>
public sealed class IngameOnboardingMsgPopup : PopUp
{
    /// <summary>Seconds for which a message is shown.</summary>
    internal const float kReadingTime = 3;

    /// <summary>Canvas units by which the messages are raised for touch players, since their joystick is in the same corner.</summary>
    const float kJoystickSpace = 256;

    const float kButtonGap = 8;

    [Field] Node mSpeechBubbleContainer = null!;
    [Field] Label txtMsg = null!;
    [Field] FadeGroup msgCanvasGroup = null!;

    /// <param name="delay">Seconds before the first message.</param>
    public static void Open(List<string> lines, float delay) =>
        UIManager.Instance.QueuePush(ScreenId.IngameOnboardingMsgId, new() { ["msgList"] = lines, ["delay"] = delay });

    public override void OnPush(Data data)
    {
        PushFinished();
        StopRoutines();
        Run(ShowMessages(data.Get<List<string>>("msgList") ?? [], data.Get<float>("delay")));
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        StopRoutines();
        // When the bubble is active, its ShowsFoes component fades it in.
        msgCanvasGroup.Alpha = 0;
        mSpeechBubbleContainer.Active = false;
    }

    /// <summary>
    /// Moves the speech bubble above the joystick of touch players, and above the buttons of the voice chat if it would cover them. Must be called only
    /// once for each popup, since a second call would move the bubble again.
    /// </summary>
    static void AvoidOverlaps(Rect bubble)
    {
        if (PlayedBy.Touch) bubble.Position += new Vector2(0, kJoystickSpace);
        if (VoiceChatUIManager.Buttons is { } buttons && bubble.Box.Overlaps(buttons))
            bubble.Position += new Vector2(0, buttons.High.Y + kButtonGap - bubble.Box.Y);
    }

    IEnumerator ShowMessages(List<string> messages, float delay)
    {
        yield return Wait.Seconds(delay);
        AvoidOverlaps(mSpeechBubbleContainer.Rect!);
        foreach (string message in messages)
        {
            txtMsg.Text = message;
            float shownTime = 0;
            while (shownTime < kReadingTime)
            {
                // The popup that shows who has killed the player covers the same corner.
                bool isFree = UIManager.Instance.GetScreen(ScreenId.KillCamePopUpScreenId) is null;
                if (isFree && shownTime == 0) QZ_SoundManager.Instance.PlayBeside("Voice_Low_Babble_1");
                mSpeechBubbleContainer.Active = isFree;
                yield return null;
                if (isFree) shownTime += Clock.Delta;
            }
        }
        UIManager.Instance.CloseScreenById(id.name);
    }
}
