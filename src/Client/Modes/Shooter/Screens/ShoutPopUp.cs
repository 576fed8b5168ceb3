using QZ_MiniTasks;

namespace Client;

/// <summary>Big words on a ribbon for a special moment; they go by themselves. All share one place, so each waits for the one before.</summary>
public abstract class ShoutPopUp : PopUp
{
    const float kAtLeast = 1.3f, kGoes = 0.15f;

    /// <summary>The first is to be read, the others wait.</summary>
    static readonly List<ShoutPopUp> sLane = [];
    static Component? sKeeper;
    static double sKeptUntil;

    [Field] Node mRibbon = null!;
    [Field] float mStays = 2.5f;

    double mSince;

    /// <summary>Where the words stand now.</summary>
    public static Box? Banner => sLane is [{ mRibbon: { Active: true } ribbon }, ..] ? ribbon.Rect!.Box : null;

    public static bool IsLaneTaken => sLane.Count > 0 || KeptFor > 0;

    /// <summary>For how long yet; words go with the place where they stand.</summary>
    static float KeptFor => sKeeper.IsAlive() ? (float)(sKeptUntil - Clock.Now) : 0;

    protected abstract string SoundKey { get; }

    static bool IsMatchOver => UIManager.Instance.GetScreen(ScreenId.GameOverPopupId) is not null;

    /// <summary>Something greater is to be said: nothing else is.</summary>
    public static void ClearLane()
    {
        foreach (var shout in sLane.ToArray()) shout.ClosedButtonOnTap();
    }

    /// <summary>Words of another kind stand in the lane; without a speaker it is free again.</summary>
    public static void KeepLaneFor(Component? speaker, float seconds) => (sKeeper, sKeptUntil) = (speaker, Clock.Now + seconds);

    public abstract void InitializeUI(Data data);

    public override void OnPush(Data data)
    {
        PushFinished();
        OnRefresh(data);
    }

    public override void OnRefresh(Data data)
    {
        InitializeUI(data);
        Unschedule();
        Leave();
        mRibbon.Active = false;
        if (IsMatchOver)
        {
            Schedule(ClosedButtonOnTap, 0);
            return;
        }
        sLane.Add(this);
        if (sLane[0] == this) Begin();
        else sLane[0].Hurry();
    }

    public override void OnPop()
    {
        Leave();
        PopFinished();
    }

    public void ClosedButtonOnTap()
    {
        Leave();
        UIManager.Instance.CloseScreenById(id.name);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Leave();
    }

    void Begin()
    {
        if (KeptFor > 0) Schedule(Shout, KeptFor);
        else Shout();
    }

    void Shout()
    {
        mSince = Clock.Now;
        mRibbon.Active = true;
        QZ_SoundManager.Instance.PlayAudioClip(GetAudioClip(SoundKey), shouldUseSecondAudioSource: true);
        mRibbon.Scale = new(1.5f, 1.5f);
        mRibbon.ScaleTo(1, 1, 0.18f);
        GoAfter(sLane.Count > 1 ? kAtLeast : mStays);
    }

    /// <summary>Somebody waits: it only stays until it could be read.</summary>
    void Hurry()
    {
        if (mRibbon.Active && Clock.Now - mSince + kAtLeast < mStays) GoAfter(MathF.Max(kGoes, kAtLeast - (float)(Clock.Now - mSince)));
    }

    void GoAfter(float seconds)
    {
        Unschedule();
        Schedule(() => mRibbon.ScaleTo(1.2f, 0, kGoes).With(Ease.InBack), seconds - kGoes);
        Schedule(ClosedButtonOnTap, seconds);
    }

    void Leave()
    {
        if (!sLane.Contains(this)) return;
        bool wasFirst = sLane[0] == this;
        sLane.Remove(this);
        if (wasFirst && sLane.Count > 0) sLane[0].Begin();
    }

    static Sound? GetAudioClip(string key) => PumbleWarSoundManager.Instance?.GetAudioByKey(key);
}
