namespace Client;

/// <summary>Follows the mouse while I fight: the window's own cursor becomes a cross, and a ring round it tells how full my weapon is.</summary>
public sealed class Crosshair : Component
{
    const string kCross = "pointer_crosshair", kHit = "pointer_crosshair_hit";
    const float kFlash = 0.12f;

    [Field] Node mLook = null!;
    [Field] Image mRing = null!;

    double mHitUntil = double.MinValue;

    public static Crosshair? Instance { get; private set; }

    /// <summary>I have hit somebody.</summary>
    public void Hit() => mHitUntil = Clock.Now + kFlash;

    protected override void OnEnabled() => Instance = this;

    protected override void OnDisabled()
    {
        Pointer.Picture = "";
        Pointer.Stays = false;
        mLook.Active = false;
        if (Instance == this) Instance = null;
    }

    protected override void OnLateFrame()
    {
        // big words and hints are screens too, but nobody stops aiming for them
        Pointer.Stays = !PlayedBy.Touch && ArmsTray.Loaded is not null && !GameKeys.AreCovered;
        bool aims = Pointer.Stays && !Pointer.Main.IsOverInterface;
        mLook.Active = aims;
        string picture = !aims ? "" : Clock.Now < mHitUntil ? kHit : kCross;
        if (Pointer.Picture != picture) Pointer.Picture = picture;
        if (!aims) return;
        Node.WorldPosition = Pointer.Main.Position;
        (mRing.Fill, mRing.Color) = ArmsTray.Loaded!.Value;
    }
}
