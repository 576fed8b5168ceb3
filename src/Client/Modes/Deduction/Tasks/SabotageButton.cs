namespace Client;

/// <summary>A sabotage on the plan, and the time until it can be used again.</summary>
public sealed class SabotageButton : Component
{
    const float kTurn = 20;

    [Field] Button mButton = null!;
    [Field] Image mRing = null!, mSign = null!, mWait = null!;

    public void Take(Sprite sign, Vector2 place, Action tapped)
    {
        mSign.Sprite = sign;
        Rect.Position = place;
        mButton.Tapped += tapped;
    }

    public void SetWait(float share)
    {
        mWait.Fill = share;
        mRing.Node.Active = mButton.Interactable = share <= 0;
    }

    protected override void OnFrame() => mRing.Node.Angle += kTurn * Clock.Delta;
}
