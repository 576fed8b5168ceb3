using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Animation of a collected token: it appears, flies to its target and vanishes in a spark.</summary>
public class TokenCollectScript : Component
{
    const float kTrailRate = 30, kFlightTime = 0.75f;
    // Seconds between the steps of the animation.
    const float kAppearTime = 0.25f, kTrailTime = 0.25f, kTimeBeforeSpark = 0.35f, kSparkTime = 0.15f, kVanishTime = 0.25f;

    [Field] protected Node m_collectTokenInit = null!;
    [Field] protected Node m_collectTokenMove = null!;
    [Field] protected Particles m_moveToken = null!;
    [Field] Node m_showTokenSpark = null!;
    [Field] Node m_showTokenCollect = null!;
    [Field] Node m_tokenHolder = null!;
    Vector2 m_endPoint;
    Action? m_callback;
    Routine? mCollecting;

    public void PlayTokenCollectionAnimation(Vector2 endPoint, Action? callback)
    {
        m_endPoint = endPoint;
        m_callback = callback;
        m_tokenHolder.Active = true;
        // An animation that is still running would hide the new one when it ends.
        Stop(mCollecting);
        mCollecting = Run(Collect());
    }

    public void ResetUI()
    {
        HideParts();
        m_tokenHolder.Active = false;
    }

    protected virtual IEnumerator Collect()
    {
        HideParts();
        yield return null;
        m_collectTokenInit.Active = true;
        yield return Wait.Seconds(kAppearTime);
        m_collectTokenMove.Active = true;
        m_moveToken.Node.Active = true;
        m_moveToken.Rate = kTrailRate;
        yield return Wait.Seconds(kTrailTime);
        yield return Fly(
            onSpark: () => m_moveToken.Rate = 0,
            onArrival: () => QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip));
    }

    protected IEnumerator Fly(Action? onSpark = null, Action? onArrival = null)
    {
        m_collectTokenInit.Active = false;
        QZ_UtilityClass.ShowTransformCollectionAnim(m_collectTokenMove, start: Vector2.Zero, m_endPoint, minTime: kFlightTime, maxTime: kFlightTime);
        // The token slows down towards the end of its flight, so it is almost there long before the time is over.
        yield return Wait.Seconds(kTimeBeforeSpark);
        onSpark?.Invoke();
        m_showTokenSpark.Active = true;
        yield return Wait.Seconds(kSparkTime);
        onArrival?.Invoke();
        m_showTokenCollect.Active = true;
        yield return Wait.Seconds(kVanishTime);
        m_tokenHolder.Active = false;
        m_callback?.Invoke();
    }

    protected void HideParts()
    {
        Node[] parts = [m_collectTokenInit, m_collectTokenMove, m_moveToken.Node, m_showTokenSpark, m_showTokenCollect];
        foreach (var part in parts) part.Active = false;
    }
}
