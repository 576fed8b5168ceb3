using Api;
using QZ_MiniTasks;

namespace Client;

/// <summary>Slides a short message into view, above every screen.</summary>
public sealed class ToastMessageHandler : MonoBehaviourSingletonPersistentOnAwake<ToastMessageHandler>
{
    const float kReadingTime = 1.6f, kAboveWares = 200;

    [Field] FadeGroup m_cgGroup = null!;
    [Field] Label m_MessageTxt = null!;
    [Field] Node m_MessageRect = null!;
    [Field] float m_fadeValue = 0.2f;
    [Field] float m_transitionDuration = 0.75f;
    [Field] float m_startPoint = -200;

    double mReadAt;

    /// <summary>A line stands there; the next one would take its place.</summary>
    public bool IsBeingRead => Clock.AppNow < mReadAt;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_cgGroup.Alpha = 0;
    }

    /// <summary>What came when no screen could show it.</summary>
    public static void Tell(List<Reward> rewards) =>
        Instance?.ShowToastmessage(string.Join('\n', rewards.Select(QZ_UtilityClass.GetRewardEarnedMessage).Where(text => text.Length > 0)));

    /// <summary>Where nothing was at stake an alert would only be in the way.</summary>
    public static void TellFailure() => Instance?.ShowToastmessage(ErrorMessages.GENERIC_ERROR_MESSAGE);

    /// <summary>In wardrobes and shops: their lower edge has the name of the chosen thing, and the button to be pressed again.</summary>
    public static void TellFailureAboveWares() => Instance?.ShowToastmessage(ErrorMessages.GENERIC_ERROR_MESSAGE, kAboveWares);

    /// <param name="above">So much higher than elsewhere: what is to be pressed next lies there.</param>
    public void ShowToastmessage(string msg, float above = 0)
    {
        // Some callers bring a term, others a finished sentence.
        m_MessageTxt.Text = Texts.Find(msg.Trim()) is null ? msg : ScriptLocalization.Get(msg);
        Tween.StopAll(m_MessageRect);
        Tween.StopAll(m_cgGroup.Node);
        m_cgGroup.Alpha = 0;
        mReadAt = Clock.AppNow + m_transitionDuration + kReadingTime;
        var rect = m_MessageRect.Rect!;
        rect.Position = rect.Position with { Y = above + m_startPoint };
        QZ_SoundManager.Instance.PlayUnlessHeard("Hint_Slide");
        rect.SlideTo(null, above, m_transitionDuration)
            .OnStart(() => m_cgGroup.FadeTo(1, m_fadeValue))
            .OnEnd(() => m_cgGroup.FadeTo(0, m_fadeValue).After(kReadingTime));
    }
}
