namespace Client;

/// <summary>Shows a crosshair instead of the mouse pointer while the local player fights. A ring around it shows the state of the magazine.</summary>
public sealed class Crosshair : Component
{
    const string kCross = "pointer_crosshair", kHit = "pointer_crosshair_hit";
    const float kHitTime = 0.12f;

    [Field] Node mLook = null!;
    [Field] Image mRing = null!;

    double mHitUntil = double.MinValue;

    public static Crosshair? Instance { get; private set; }

    /// <summary>Changes the crosshair for a moment, since the local player has hit somebody.</summary>
    public void Hit() => mHitUntil = Clock.Now + kHitTime;

    protected override void OnEnabled() => Instance = this;

    protected override void OnDisabled()
    {
        Pointer.Picture = "";
        Pointer.StaysInWindow = false;
        mLook.Active = false;
        if (Instance == this) Instance = null;
    }

    protected override void OnLateFrame()
    {
        bool isFighting = !PlayedBy.Touch && ArmsTray.Loaded is not null && !GameKeys.AreCovered;
        // Keeps the mouse in the window, so that no click lands on a second screen.
        Pointer.StaysInWindow = isFighting;
        bool isAiming = isFighting && !Pointer.Main.IsOverInterface;
        mLook.Active = isAiming;
        string crosshair = Clock.Now < mHitUntil ? kHit : kCross;
        string picture = isAiming ? crosshair : "";
        if (Pointer.Picture != picture) Pointer.Picture = picture;
        if (!isAiming || ArmsTray.Loaded is not { } magazine) return;
        Node.WorldPosition = Pointer.Main.Position;
        mRing.Fill = magazine.Share;
        mRing.Color = magazine.Color;
    }
}
