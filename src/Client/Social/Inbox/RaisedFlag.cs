namespace Client;

/// <summary>The flag of a letter box: it swings up when it is shown.</summary>
public sealed class RaisedFlag : Component
{
    const float kTime = 0.3f, kDown = -90;

    protected override void OnEnabled()
    {
        Node.Angle = kDown;
        Node.TurnTo(0, kTime).With(Ease.OutBack);
    }
}
