using QZ_MiniTasks;

namespace JB_MiniTasks.CrackTheVault;

/// <summary>A dial whose ring the player turns until its marker meets the pointer.</summary>
public sealed class CV_RotatingDail : Component
{
    const float kDashAngle = 36, kSnapAngle = 5, kGreenTintTime = 0.5f, kShrinkTime = 0.2f;
    static readonly Color sRed = new(1, 0, 0), sGreen = new(0, 1, 0), sLocked = new(0.2f, 0.2f, 0.2f);

    [Field] List<CV_Dash> DashList = [];
    [Field] Image RingOutline = null!, DialBG = null!, HandColorCenter = null!;

    /// <summary>The pointer, which shows the target.</summary>
    [Field] Node HandImage = null!;

    Winding mWinding;
    float wheelAngle;
    int Target;

    public bool CanRotate { get; private set; }

    /// <summary>Distance from the centre within which turning doesn't count, in canvas units.</summary>
    public float RotationSensitivity { get; set; } = 20;
    public Action? Aligned { get; set; }

    /// <summary>Called with true when the player begins to drag the ring, and with false when they let go.</summary>
    public Action<bool>? Turning { get; set; }

    /// <summary>Degrees that the ring must still be turned. Clockwise is positive.</summary>
    float AngleLeft
    {
        get
        {
            // The ring's marker starts at mark 0, at the top. From there, the marks are numbered counter-clockwise.
            float targetAngle = -kDashAngle * Target;
            return MathF.IEEERemainder(targetAngle - wheelAngle, 360);
        }
    }

    public void Build(Sprite background, float scale)
    {
        DialBG.Sprite = background;
        Node.Scale = new Vector2(scale);
        HandImage.Active = false;
        foreach (var dash in DashList)
        {
            dash.SetTarget(isTarget: false, sRed);
            dash.Paint(sLocked, time: 0);
        }
    }

    public void Initialize()
    {
        Target = App.Random.Next(DashList.Count);
        // Marks 0 and 5 can't be the target: at the top the dial would be open already, and at the bottom the hand of the hint would hide the pointer.
        if (Target % 5 == 0) Target += 2;
        for (var i = 0; i < DashList.Count; i++)
        {
            DashList[i].Paint(Color.White, time: 0);
            DashList[i].SetTarget(i == Target, sRed);
        }
        HandImage.Active = true;
        HandImage.Angle = kDashAngle * Target;
        CanRotate = true;
    }

    public void ChangeColorToGreen()
    {
        HandColorCenter.TintTo(sGreen, kGreenTintTime);
        RingOutline.TintTo(sGreen, 2 * kGreenTintTime).OnEnd(() => Node.ScaleTo(0, 0, kShrinkTime));
    }

    protected override void OnPointerDown(Pointer p) => mWinding.Begin(Node.WorldPosition, p.Position);

    protected override void OnDragStart(Pointer p) => Turning?.Invoke(true);

    protected override void OnDragEnd(Pointer p) => Turning?.Invoke(false);

    protected override void OnDrag(Pointer p)
    {
        if (!CanRotate) return;
        var before = AngleLeft;
        wheelAngle += mWinding.Turn(Node.WorldPosition, p.Position, RotationSensitivity);
        // The sign also changes opposite the target, but there the angle jumps by a whole turn.
        var hasPassedTarget = before * AngleLeft < 0 && MathF.Abs(before - AngleLeft) < 90;
        if (hasPassedTarget || MathF.Abs(AngleLeft) < kSnapAngle)
        {
            wheelAngle += AngleLeft;
            CanRotate = false;
            Aligned?.Invoke();
        }
        RingOutline.Node.Angle = -wheelAngle;
    }
}
