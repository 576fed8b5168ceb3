using QZ_MiniTasks;

namespace JB_MiniTasks.CrackTheVault;

/// <summary>A dial: its ring is turned until the marker meets the pointer.</summary>
public sealed class CV_RotatingDail : Component
{
    const float kStep = 36, kMeets = 5, kTurnsGreen = 0.5f, kFades = 0.2f;
    static readonly Color sRed = new(1, 0, 0), sGreen = new(0, 1, 0), sLocked = new(0.2f, 0.2f, 0.2f);

    [Field] List<CV_Dash> DashList = [];
    [Field] Image RingOutline = null!, DialBG = null!, HandColorCenter = null!;
    [Field] Node HandImage = null!;

    Winding mWinding;
    float wheelAngle;
    int Target;

    public bool CanRotate { get; private set; }

    /// <summary>Within it a turn does not count.</summary>
    public float RotationSensitivity { get; set; } = 20;
    public Action? Aligned { get; set; }
    public Action<bool>? Turning { get; set; }

    /// <summary>How far the ring must still be turned, clockwise counted up.</summary>
    public float Left => MathF.IEEERemainder(-kStep * Target - wheelAngle, 360);

    public void Build(Sprite background, float scale)
    {
        DialBG.Sprite = background;
        Node.Scale = new Vector2(scale);
        HandImage.Active = false;
        foreach (var dash in DashList)
        {
            dash.SetTarget(false, sRed);
            dash.Paint(sLocked, 0);
        }
    }

    public void Initialize()
    {
        // straight up it would be open, straight down is where the hand hides it
        Target = App.Random.Next(DashList.Count);
        if (Target % 5 == 0) Target += 2;
        for (var i = 0; i < DashList.Count; i++)
        {
            DashList[i].Paint(Color.White, 0);
            DashList[i].SetTarget(i == Target, sRed);
        }
        HandImage.Active = true;
        HandImage.Angle = kStep * Target;
        CanRotate = true;
    }

    public void ChangeColorToGreen()
    {
        HandColorCenter.TintTo(sGreen, kTurnsGreen);
        RingOutline.TintTo(sGreen, 2 * kTurnsGreen).OnEnd(() => Node.ScaleTo(0, 0, kFades));
    }

    protected override void OnPointerDown(Pointer p) => mWinding.Begin(Node.WorldPosition, p.Position);

    protected override void OnDragStart(Pointer p) => Turning?.Invoke(true);

    protected override void OnDragEnd(Pointer p) => Turning?.Invoke(false);

    protected override void OnDrag(Pointer p)
    {
        if (!CanRotate) return;
        var before = Left;
        wheelAngle += mWinding.Turn(Node.WorldPosition, p.Position, RotationSensitivity);
        var isPast = before * Left < 0 && MathF.Abs(before - Left) < 90;
        if (isPast || MathF.Abs(Left) < kMeets)
        {
            wheelAngle += Left;
            CanRotate = false;
            Aligned?.Invoke();
        }
        RingOutline.Node.Angle = -wheelAngle;
    }
}
