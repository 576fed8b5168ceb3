namespace Client;

/// <summary>The needle over the rope: which way it goes, and how fast.</summary>
public sealed class TOWArrowScript : Component
{
    const float kMost = 90, kPerUnit = 360, kRests = 0.1f;

    [Field] Node mRotate = null!, mDial = null!;

    Graphic sprtArrow = null!;

    protected override void OnCreated() => sprtArrow = mRotate.GetBelow<Graphic>()!;

    /// <param name="fDiff">Above 0 it goes to the left.</param>
    /// <param name="fUpdateRopeIn">Seconds until it will be told again.</param>
    public void StartArrowTween(float fDiff, float fUpdateRopeIn)
    {
        float time = fUpdateRopeIn - kRests;
        mRotate.TurnTo(Math.Clamp(fDiff * kPerUnit, -kMost, kMost), time);
        sprtArrow.TintTo(fDiff > 0 ? SquidColors.LeftGains : fDiff < 0 ? SquidColors.RightGains : Color.White, time);
    }

    public void ShowArrow() => mRotate.Active = mDial.Active = true;

    /// <summary>Nothing moves now.</summary>
    public void HideArrow() => mRotate.Active = mDial.Active = false;
}
