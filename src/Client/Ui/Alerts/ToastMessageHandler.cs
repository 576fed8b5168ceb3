using Api;
using QZ_MiniTasks;

namespace Client;

/// <summary>Slides a short message into view, in front of all screens. It fades by itself.</summary>
public sealed class ToastMessageHandler : MonoBehaviourSingletonPersistentOnAwake<ToastMessageHandler>
{
    const float kReadingTime = 1.6f, kHeightAboveItems = 200;

    [Field] FadeGroup m_cgGroup = null!;
    [Field] Label m_MessageTxt = null!;
    [Field] Node m_MessageRect = null!;

    /// <summary>Seconds in which the message fades in or out.</summary>
    [Field] float m_fadeValue = 0.2f;
    [Field] float m_transitionDuration = 0.75f;
    [Field] float m_startPoint = -200;

    double mReadingEnd;

    /// <summary>True while a message is shown. Another one would replace it.</summary>
    public bool IsShowingMessage => Clock.AppNow < mReadingEnd;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_cgGroup.Alpha = 0;
    }

    /// <summary>Shows a message about rewards that no screen presents.</summary>
    public static void ShowRewards(List<Reward> rewards)
    {
        var messages = rewards.Select(QZ_UtilityClass.GetRewardEarnedMessage).Where(message => message.Length > 0);
        Instance?.ShowToastmessage(string.Join('\n', messages));
    }

    /// <summary>Reports a failure. For actions that are too minor for an alert.</summary>
    public static void ShowFailure() => Instance?.ShowToastmessage(ErrorMessages.GENERIC_ERROR_MESSAGE);

    /// <summary>Reports a failure in wardrobes and shops, above the name of the selected item and the button at the lower edge.</summary>
    public static void ShowFailureAboveItems() => Instance?.ShowToastmessage(ErrorMessages.GENERIC_ERROR_MESSAGE, kHeightAboveItems);

    /// <param name="above">Distance above the usual position, so that the message covers nothing that the player needs next.</param>
    public void ShowToastmessage(string msg, float above = 0)
    {
        // Some callers pass a term, others a finished sentence.
        m_MessageTxt.Text = Texts.Find(msg.Trim()) is null ? msg : ScriptLocalization.Get(msg);
        Tween.StopAll(m_MessageRect);
        Tween.StopAll(m_cgGroup.Node);
        m_cgGroup.Alpha = 0;
        mReadingEnd = Clock.AppNow + m_transitionDuration + kReadingTime;
        var rect = m_MessageRect.Rect!;
        rect.Position = rect.Position with { Y = above + m_startPoint };
        QZ_SoundManager.Instance.PlayUnlessHeard("Hint_Slide");
        rect.SlideTo(x: null, y: above, m_transitionDuration)
            .OnStart(() => m_cgGroup.FadeTo(1, m_fadeValue))
            .OnEnd(() => m_cgGroup.FadeTo(0, m_fadeValue).After(kReadingTime));
    }
}
