namespace Client;

/// <summary>A loudspeaker that pumps while the wheel turns.</summary>
public sealed class FLSpeakerScript : Component
{
    protected override void OnFirstFrame() => StopAnim();

    public void PlayAnim() => Play("pump");
    public void StopAnim() => Play("idle");

    void Play(string clip) => Node.GetBelow<Skeleton>(includeInactive: true)?.Play(track: 0, clip, loop: true);
}
