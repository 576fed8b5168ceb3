using QZ_MiniTasks;

namespace Client;

/// <summary>Base class for large messages on a ribbon, which close by themselves. They share one place, so each waits for the one before.</summary>
public abstract class BannerPopUp : PopUp
{
    /// <summary>Shortest time for which a message is shown.</summary>
    const float kMinTime = 1.3f;

    const float kCloseTime = 0.15f;

    /// <summary>A message that closes by itself within this time isn't closed early.</summary>
    const float kSoon = kMinTime;

    /// <summary>The open messages. Only the first one can be visible, the others are waiting.</summary>
    static readonly List<BannerPopUp> sQueue = [];
    static Component? sReservedBy;
    static double sReservedUntil;

    [Field] Node mRibbon = null!;
    [Field] float mStays = 2.5f;

    double mShownAt;

    /// <summary>Bounds of the visible message; null if there is none.</summary>
    public static Box? Banner
    {
        get
        {
            if (sQueue.Count == 0) return null;
            Node ribbon = sQueue[0].mRibbon;
            return ribbon.Active ? ribbon.Rect!.Box : null;
        }
    }

    public static bool IsBannerTaken => sQueue.Count > 0 || ReservedSeconds > 0;

    /// <summary>Seconds for which the place of these messages is still reserved for other text; 0 or less if it is free.</summary>
    static float ReservedSeconds => sReservedBy.IsAlive() ? (float)(sReservedUntil - Clock.Now) : 0;

    protected abstract string SoundKey { get; }

    static bool IsMatchOver => UIManager.Instance.GetScreen(ScreenId.GameOverPopupId) is not null;

    /// <summary>Closes all messages, for example at the end of the match.</summary>
    public static void CloseAll()
    {
        // Closing a message begins the next one, with its sound. The loop then closes that one, too.
        foreach (var shout in sQueue.ToArray()) shout.ClosedButtonOnTap();
    }

    /// <summary>Reserves the place of these messages for text of another component. New messages wait for that time. Null ends the reservation.</summary>
    public static void ReserveFor(Component? speaker, float seconds)
    {
        sReservedBy = speaker;
        sReservedUntil = Clock.Now + seconds;
    }

    public abstract void InitializeUI(Data data);

    public override void OnPush(Data data)
    {
        PushFinished();
        OnRefresh(data);
    }

    public override void OnRefresh(Data data)
    {
        InitializeUI(data);
        // The message may already be open. It then queues up again, behind the others.
        Unschedule();
        MakeWayForNext();
        mRibbon.Active = false;
        if (IsMatchOver)
        {
            // Closes in the next frame, since the screen may still be opening.
            Schedule(ClosedButtonOnTap, after: 0);
            return;
        }
        sQueue.Add(this);
        if (sQueue[0] == this) Begin();
        else sQueue[0].CloseEarly();
    }

    public override void OnPop()
    {
        MakeWayForNext();
        PopFinished();
    }

    public void ClosedButtonOnTap()
    {
        MakeWayForNext();
        UIManager.Instance.CloseScreenById(id.name);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        MakeWayForNext();
    }

    void Begin()
    {
        if (ReservedSeconds > 0) Schedule(Shout, ReservedSeconds);
        else Shout();
    }

    void Shout()
    {
        mShownAt = Clock.Now;
        mRibbon.Active = true;
        QZ_SoundManager.Instance.PlayAudioClip(GetAudioClip(SoundKey), shouldUseSecondAudioSource: true);
        mRibbon.Scale = new(1.5f, 1.5f);
        mRibbon.ScaleTo(1, 1, 0.18f);
        CloseAfter(sQueue.Count > 1 ? kMinTime : mStays);
    }

    /// <summary>Closes the message once players have had time to read it, because another one is waiting.</summary>
    void CloseEarly()
    {
        if (!mRibbon.Active) return;
        double shownFor = Clock.Now - mShownAt;
        bool closesSoon = shownFor + kSoon >= mStays;
        if (closesSoon) return;
        float timeToRead = kMinTime - (float)shownFor;
        // However long the message has been shown, the closing animation still needs its time.
        CloseAfter(MathF.Max(kCloseTime, timeToRead));
    }

    void CloseAfter(float seconds)
    {
        Unschedule();
        Schedule(() => mRibbon.ScaleTo(1.2f, 0, kCloseTime).With(Ease.InBack), seconds - kCloseTime);
        Schedule(ClosedButtonOnTap, seconds);
    }

    /// <summary>Removes the message from the queue. If it was the first one, the next one begins.</summary>
    void MakeWayForNext()
    {
        if (!sQueue.Contains(this)) return;
        bool wasFirst = sQueue[0] == this;
        sQueue.Remove(this);
        if (wasFirst && sQueue.Count > 0) sQueue[0].Begin();
    }

    static Sound? GetAudioClip(string key) => PumbleWarSoundManager.Instance?.GetAudioByKey(key);
}
