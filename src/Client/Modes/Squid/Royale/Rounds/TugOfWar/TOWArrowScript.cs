namespace Client;

/// <summary>The needle above the rope, which shows in which direction the rope moves, and how fast.</summary>
public sealed class TOWArrowScript : Component
{
    const float kMaxAngle = 90, kAnglePerUnit = 360, kPause = 0.1f;

    [Field] Node mRotate = null!, mDial = null!;

    Graphic sprtArrow = null!;

    protected override void OnCreated() => sprtArrow = mRotate.GetBelow<Graphic>()!;

    /// <param name="fDiff">Movement of the rope since the last call; positive to the left.</param>
    /// <param name="fUpdateRopeIn">Seconds until the next call.</param>
    public void StartArrowTween(float fDiff, float fUpdateRopeIn)
    {
        float time = fUpdateRopeIn - kPause;
        mRotate.TurnTo(Math.Clamp(fDiff * kAnglePerUnit, -kMaxAngle, kMaxAngle), time);
        var color = fDiff switch
        {
            > 0 => SquidColors.LeftGains,
            < 0 => SquidColors.RightGains,
            _ => Color.White,
        };
        sprtArrow.TintTo(color, time);
    }

    public void ShowArrow() => mRotate.Active = mDial.Active = true;

    public void HideArrow() => mRotate.Active = mDial.Active = false;
}
