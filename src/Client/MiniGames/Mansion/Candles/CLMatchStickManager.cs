namespace QZ_MiniTasks.Candles;

/// <summary>The striking strip of the matchbox.</summary>
public sealed class CLMatchStickManager : Component
{
    [Field] CLMatch MatchStick = null!;
    [Field] Sound mMatchStrikeClip = null!;

    /// <summary>The player knows by now how it is done.</summary>
    public bool mHasTriedMatchingStick { get; private set; }

    public void PlayStrike() => QZ_SoundManager.Instance.PlayAudioClip(mMatchStrikeClip);

    protected override void OnEnabled() => mHasTriedMatchingStick = false;

    protected override void OnTriggerLeave(Collider other)
    {
        if (other.Node != MatchStick.Node || !MatchStick.isDragged || MatchStick.IsMatchStickLit) return;
        PlayStrike();
        MatchStick.Strike();
        mHasTriedMatchingStick = true;
    }
}
