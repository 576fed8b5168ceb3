namespace Client;

/// <summary>The flag on a letter box that marks new entries. Swings up when it is shown.</summary>
public sealed class RaisedFlag : Component
{
    const float kRaiseTime = 0.3f, kLoweredAngle = -90;

    protected override void OnEnabled()
    {
        Node.Angle = kLoweredAngle;
        Node.TurnTo(0, kRaiseTime).With(Ease.OutBack);
    }
}
