namespace QZ_MiniTasks.Candles;

/// <summary>The striking strip of the matchbox.</summary>
public sealed class CLMatchStickManager : Component
{
    const float kRubs = 80;
    const string MatchFlameStart = "matchstick_lightup", MatchFlameIdle = "matchstick_light_idle";

    [Field] CLMatch MatchStick = null!;
    [Field] Sound mMatchStrikeClip = null!;
    [Field] HintRing mHere = null!;

    Vector2 mTouchedAt;

    /// <summary>Here the match wants to be struck.</summary>
    public bool IsWanted { set => mHere.IsOn = value; }

    /// <summary>The player knows by now how it is done.</summary>
    public bool mHasTriedMatchingStick { get; private set; }

    /// <summary>A flame flares up and goes on burning.</summary>
    public void ShowFlameIgniteAnim(Skeleton flame)
    {
        QZ_SoundManager.Instance.PlayAudioClip(mMatchStrikeClip);
        flame.Node.Active = true;
        flame.Play(0, MatchFlameStart, false);
        flame.Queue(0, MatchFlameIdle, true);
    }

    protected override void OnEnabled() => mHasTriedMatchingStick = false;

    protected override void OnTriggerEnter(Collider other) => mTouchedAt = MatchStick.Node.WorldPosition;

    /// <summary>Rubbed along the strip it catches there already.</summary>
    protected override void OnTriggerStay(Collider other)
    {
        if (Vector2.Distance(mTouchedAt, MatchStick.Node.WorldPosition) > kRubs) Strike(other);
    }

    protected override void OnTriggerLeave(Collider other) => Strike(other);

    void Strike(Collider other)
    {
        if (other.Node != MatchStick.Node || !MatchStick.isDragged || MatchStick.IsMatchStickLit) return;
        MatchStick.Strike(this);
        mHasTriedMatchingStick = true;
    }
}
