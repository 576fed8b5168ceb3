namespace Client;

/// <summary>Makes a node, such as a tapping hand, grow and shrink while it is shown.</summary>
public sealed class Throb : Component
{
    [Field] float mTo = 1.15f, mBeat = 0.5f;

    Tween? mBeats;

    protected override void OnEnabled()
    {
        Node.Scale = Vector2.One;
        mBeats = Node.ScaleTo(mTo, mTo, mBeat).Loop(times: -1, LoopKind.Back);
    }

    protected override void OnDisabled() => mBeats?.Stop();
}
