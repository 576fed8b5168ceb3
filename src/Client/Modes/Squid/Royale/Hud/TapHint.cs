namespace Client;

/// <summary>A hand that taps where the player should.</summary>
public sealed class TapHint : Component
{
    const float kPress = 0.25f, kDown = 0.8f;

    Tween? mPress;

    protected override void OnEnabled()
    {
        Node.Scale = Vector2.One;
        mPress = Node.ScaleTo(kDown, kDown, kPress).Loop(-1, LoopKind.Back);
    }

    protected override void OnDisabled() => mPress?.Stop();
}
