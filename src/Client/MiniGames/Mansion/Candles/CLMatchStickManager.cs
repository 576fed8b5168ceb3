namespace QZ_MiniTasks.Candles;

/// <summary>The striking strip of the matchbox.</summary>
public sealed class CLMatchStickManager : Component
{
    const float kStrikeDistance = 80;
    const string MatchFlameStart = "matchstick_lightup", MatchFlameIdle = "matchstick_light_idle";

    [Field] CLMatch MatchStick = null!;
    [Field] Sound mMatchStrikeClip = null!;
    [Field] HintRing mHere = null!;

    Vector2 mContactPosition;

    /// <summary>Shows or hides the ring that marks where to strike the match.</summary>
    public bool IsWanted { set => mHere.IsOn = value; }

    /// <summary>True once the player has struck the match.</summary>
    public bool mHasTriedMatchingStick { get; private set; }

    /// <summary>Shows a flame that flares up and goes on burning, and plays its sound.</summary>
    public void ShowFlameIgniteAnim(Skeleton flame)
    {
        QZ_SoundManager.Instance.PlayAudioClip(mMatchStrikeClip);
        flame.Node.Active = true;
        flame.Play(track: 0, MatchFlameStart, loop: false);
        flame.Queue(track: 0, MatchFlameIdle, loop: true);
    }

    protected override void OnEnabled() => mHasTriedMatchingStick = false;

    protected override void OnTriggerEnter(Collider other) => mContactPosition = MatchStick.Node.WorldPosition;

    /// <summary>Also strikes a match that has been rubbed along the strip far enough, without waiting until it leaves the strip.</summary>
    protected override void OnTriggerStay(Collider other)
    {
        if (Vector2.Distance(mContactPosition, MatchStick.Node.WorldPosition) > kStrikeDistance) Strike(other);
    }

    protected override void OnTriggerLeave(Collider other) => Strike(other);

    void Strike(Collider other)
    {
        if (other.Node != MatchStick.Node || !MatchStick.isDragged || MatchStick.IsMatchStickLit) return;
        MatchStick.Strike(this);
        mHasTriedMatchingStick = true;
    }
}
